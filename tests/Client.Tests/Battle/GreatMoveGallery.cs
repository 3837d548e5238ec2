using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Tests.Battle;

/// <summary>Pictures of how fighters use their whole body, from the banner to the last blow.</summary>
[Collection(ScreenCollection.Name)]
public sealed class GreatMoveGallery(ScreenFixture screen)
{
    /// <param name="start">Seconds until the first picture.</param>
    /// <param name="step">Seconds between two pictures.</param>
    [Theory]
    [InlineData("SKI_DTY_004", 0, .05f)]
    [InlineData("SKI_BRL_002", 0, .05f)]
    [InlineData("SKI_STK_001", 0, .05f)]
    [InlineData("SKI_CRD_009", 1.7f, .05f)]
    [InlineData("SKI_CRD_026", 1.7f, .05f)]
    [InlineData("SKI_DUL_001_ULT", 1.5f, .1f)]
    [InlineData("SKI_STK_001_ULT", 1.5f, .1f)]
    public void Great_move(string id, float start, float step) => screen.Play(player =>
    {
        var scene = player.AwaitChoice();
        var fighter = scene.Battle.GetNowTurnFighter()!;
        var skill = id.EndsWith("_ULT", StringComparison.Ordinal) ? fighter.ultimateSkill! : GameContent.BuiltIn.GetSkill(id)!.Clone();
        (skill.accuracy, skill.positionCanUseSkill, fighter.SP) = (300, "oooo", 100);
        // An ultimate has to look great also against a single enemy.
        if (skill == fighter.ultimateSkill)
            foreach (var enemy in scene.Battle.player2.fighterList.Skip(1).ToList())
            {
                enemy.lastStand = true;
                enemy.DamagedWithOutAttack(999);
            }
        else fighter.skillList.Insert(0, skill);
        player.Wait(2);
        var aim = Aim.Of(fighter, skill);
        Assert.Equal("", scene.Battle.player1.UseSkill(fighter, skill, aim.Group.Count > 0 ? aim.Group : aim.Singles[..1]));
        player.Wait(start);
        for (var at = 1; at <= 20; at++) player.Picture($"great {id} {at:00}", after: step);
    }, scene: "Play", before: game =>
    {
        BattleScreenTests.Prepare(game, "STG001_5");
        var kind = GameContent.BuiltIn.GetSkill(id)!.characterType;
        for (var slot = 0; slot < Team.Size; slot++) game.Session.teams![0].fighters[slot] = Fighter.Create(kind, 1001 + slot, 6);
        game.Session.fighters = [.. game.Session.teams![0].fighters.OfType<Fighter>()];
    });

    /// <summary>The first team combination that a player makes: on a leader with so many HP.</summary>
    [Theory]
    [InlineData(100)]
    [InlineData(40)]
    public void Team_combination(int health) => screen.Play(player =>
    {
        var scene = player.AwaitChoice();
        var battle = scene.Battle;
        player.Wait(2);
        var fighter = battle.GetNowTurnFighter()!;
        var target = battle.player2.fighterList.Find(scene.World.Cast.IsLeader)!;
        (target.maxHP, target.HP, target.dodge, fighter.SP) = (100, health, 0, 60);
        var mate = battle.player1.fighterList.Find(other => other != fighter)!;
        target.AddBuff(Buff.BuffType.Weakened, 2, mate.ID);
        var skill = GameContent.BuiltIn.GetSkill("SKI_CRD_006")!.Clone();
        (skill.accuracy, skill.positionCanUseSkill) = (300, "oooo");
        fighter.skillList.Insert(0, skill);
        Assert.Equal("", battle.player1.UseSkill(fighter, skill, [target]));
        player.Wait(1.6f);
        for (var at = 1; at <= 48; at++) player.Picture($"combination {health} {at:00}", after: .1f);
    }, scene: "Play", before: game =>
    {
        BattleScreenTests.Prepare(game, "STG001_1");
        game.Battle = game.Battle! with { StartAtWave = 2 };
    });
}
