using Dorvane.Client.Battle;
using Dorvane.Client.Widgets;
using Dorvane.Rules.Battle;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Battle;

[Collection(ScreenCollection.Name)]
public sealed class TipTests(ScreenFixture screen)
{
    [Fact]
    public void Who_has_saved_enough_spirit_hears_how_much_harder_the_great_blow_is() => screen.Play(player =>
    {
        var scene = player.AwaitChoice();
        player.PassUntil(scene, Fighter.Class.Duelist);
        var fighter = scene.Battle.GetNowTurnFighter()!;
        Assert.False(player.Sees("There is enough spirit"));
        fighter.IncreaseFS(fighter.maxSP);
        player.Press(Keys.W);
        player.Press(Keys.Q);
        Assert.True(player.Sees($"{fighter.ultimateSkill!.name}: {SkillDetail.Damage(fighter.ultimateSkill, fighter)} DMG to all, not {SkillDetail.Damage(fighter.skillList[0], fighter)}."));
        player.Press(Keys.F);
        Assert.False(player.Sees("There is enough spirit"));
    }, scene: "Play", before: game => BattleScreenTests.Prepare(game, "STG001_1"));

    [Fact]
    public void Whoever_is_about_to_lose_a_full_spirit_hears_it_on_the_last_turn() => screen.Play(player =>
    {
        var scene = player.AwaitChoice();
        player.PassUntil(scene, Fighter.Class.Duelist);
        var fighter = scene.Battle.GetNowTurnFighter()!;
        fighter.IncreaseFS(fighter.maxSP);
        foreach (var (turns, warns) in ((int, bool)[])[(3, false), (1, true)])
        {
            fighter.passiveBuffList.Clear();
            fighter.AddPassiveBuff(PassiveBuff.PassiveBuffType.Rage, turns, 20);
            player.Press(Keys.W);
            player.Press(Keys.Q);
            Assert.Equal(warns, scene.Battle.TurnsUntilBurnOut(fighter) < 2);
            Assert.Equal(warns, player.Sees("burns out after this turn"));
        }
        player.Picture("tip burn out", after: .5f);
    }, scene: "Play", before: game => BattleScreenTests.Prepare(game, "STG001_1"));

    [Fact]
    public void The_first_strong_skill_that_can_be_paid_calls_once() => screen.Play(player =>
    {
        var scene = player.AwaitChoice();
        var fighter = scene.Battle.player1.fighterList.Find(static fighter => fighter.characterType == Fighter.Class.Duelist)!;
        if (scene.Battle.GetNowTurnFighter() == fighter) player.PassUntil(scene, Fighter.Class.Bodyguard);
        fighter.IncreaseFS(fighter.maxSP);
        player.PassUntil(scene, Fighter.Class.Duelist);
        Assert.True(Calls());
        player.PassUntil(scene, Fighter.Class.Bodyguard);
        fighter.IncreaseFS(fighter.maxSP);
        player.PassUntil(scene, Fighter.Class.Duelist);
        Assert.True(player.Sees("There is enough spirit"));
        Assert.False(Calls());

        bool Calls()
        {
            for (var time = 0f; time < 1; time += .1f, player.Wait(.1f))
                if (player.Widgets().OfType<SkillButton>().Any(static button => button.Scale.X > 1)) return true;
            return false;
        }
    }, scene: "Play", before: game => BattleScreenTests.Prepare(game, "STG001_1"));

    [Fact]
    public void A_player_hears_that_somebody_else_may_draw_the_blow() => screen.Play(player =>
    {
        var scene = player.AwaitChoice();
        var enemy = scene.Battle.player2.fighterList[0];
        player.Press(Keys.Q);
        Assert.False(player.Sees("draws the blow"));
        enemy.AddBuff(Buff.BuffType.Provoked, 3, enemy.ID);
        player.Press(Keys.W);
        player.Press(Keys.Q);
        Assert.True(player.Sees($"{enemy.fighterName} provokes and often draws the blow."));
    }, scene: "Play", before: game => BattleScreenTests.Prepare(game, "STG001_1"));
}
