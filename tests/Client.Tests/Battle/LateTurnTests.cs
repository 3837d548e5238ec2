/*
 * Checks single turns by setting up a rare situation in a running battle and reading what the
 * panel and the screen make of it. Most tests get their scene from Begin, change fighters, skills
 * or the attack queue directly, and then either reopen the skill panel or let the enemies act. The
 * panel chooses when it is opened, so changes to the battle have to come before that call. Results
 * are read from the chosen skill, the words on the screen and the list of choices, where those
 * made by a script are left out.
 */
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Battle;

/// <summary>What Space does, and what the screen says, for players who know the game.</summary>
[Collection(ScreenCollection.Name)]
public sealed class LateTurnTests(ScreenFixture screen)
{
    [Fact]
    public void Spirit_that_would_be_lost_is_spent_and_its_button_says_so() => screen.Fight("STG010_1", player =>
    {
        var scene = Begin(player);
        player.PassUntil(scene, Fighter.Class.Duelist);
        var fighter = scene.Battle.GetNowTurnFighter()!;
        // With equal HP, no enemy stands out as nearly beaten and draws the choice to itself.
        foreach (var enemy in scene.Battle.player2.fighterList) (enemy.maxHP, enemy.HP) = (500, 500);
        fighter.IncreaseFS(fighter.maxSP);
        // A full spirit can wait while Rage lasts 3 more turns, so no card is chosen. With 1 turn
        // left it would be lost, so a card has to be chosen and the button has to say so.
        foreach (var (turns, spends) in ((int, bool)[])[(3, false), (1, true)])
        {
            // Without this, the Rage of 3 turns from the first pass would still be there in the
            // second.
            fighter.passiveBuffList.Clear();
            fighter.AddPassiveBuff(PassiveBuff.PassiveBuffType.Rage, turns, 20);
            scene.Panel.OpenPanelSkillAttack(scene.Battle.player1, fighter);
            Assert.Equal(spends, scene.Panel.Chosen is { magnitue4: > 0 });
            Assert.Equal(spends, player.Sees("USE NOW"));
        }
        player.Picture("late turn burns out", after: .5f);
        player.Press(Keys.Space);
        player.WaitFor(() => scene.Battle.Choices.Any(static choice => !choice.ByScript && choice.Skill.Length > 0));
        Assert.True(fighter.FindSkill(scene.Battle.Choices.Last(static choice => !choice.ByScript).Skill)!.magnitue4 > 0);
    });

    /// <summary>At the back, two steps from where its skills work. The card helps at once.</summary>
    [Theory]
    [InlineData(100)]
    [InlineData(0)]
    public void A_fighter_two_steps_from_its_place_uses_a_card_if_it_can(int spirit) => screen.Fight("STG010_1", player =>
    {
        var scene = Begin(player);
        var (own, fighter) = (scene.Battle.player1, scene.Battle.GetNowTurnFighter()!);
        foreach (var enemy in scene.Battle.player2.fighterList) (enemy.maxHP, enemy.HP) = (500, 500);
        // With the enemies out of the queue, no coming blow of theirs can sway what the panel
        // suggests.
        scene.Battle.fighterAttackQueueList.RemoveAll(static other => other.side == 2);
        fighter.Swap(own.fighterList[^1]);
        foreach (var mate in own.fighterList)
        {
            // The places are changed on copies, so that other holders of the same skill objects
            // keep theirs.
            mate.skillList = [.. mate.skillList.Select(static skill => skill.Clone())];
            // The places read from back to front: "xxoo" allows the front and the 2nd place. The
            // fighter has just been swapped to the back, so it needs two steps. The others can act
            // from anywhere.
            foreach (var skill in mate.skillList) skill.positionCanUseSkill = mate == fighter ? "xxoo" : "oooo";
        }
        (fighter.SP, fighter.HP) = (spirit, fighter.maxHP);
        scene.Panel.OpenPanelSkillAttack(own, fighter);
        player.Picture($"late turn two steps {spirit}", after: .5f);
        Assert.Equal(spirit > 0, scene.Panel.Chosen is { magnitue4: > 0 });
        // Without a card it sets out, and the panel doesn't call that good news.
        Assert.Equal(spirit == 0, player.Sees("A step toward the front or 2nd place"));
        player.Press(Keys.Space);
        player.WaitFor(() => !scene.Panel.IsOpen);
        // 100 spirit pays for a card, so a skill is used. With 0 the same key makes the fighter
        // move.
        Assert.Equal(spirit > 0 ? SkillDecision.DecisionType.USE_SKILL : SkillDecision.DecisionType.MOVE, scene.Battle.Choices.Last(static choice => !choice.ByScript).Type);
    });

    [Fact]
    public void An_enemy_who_never_stops_calling_others_is_named_at_once_and_aimed_at() => screen.Fight("STG_AIPVP26", (player, scene) =>
    {
        var caller = scene.World.Caller!;
        // Makes sure that the stage still provides the expected caller in round 1, as the rest of
        // the test depends on it.
        Assert.Equal(("ENE002_R_RWC", 1), (caller.monsterID, scene.Battle.round));
        player.WaitFor(() => player.Sees($"beat {scene.World.NameOf(caller)} first"));
        player.Picture("late turn caller", after: .5f);
        var fighter = scene.Battle.GetNowTurnFighter()!;
        // Every place can be reached now, so only the panel's own preference decides whom it aims
        // at.
        foreach (var skill in fighter.skillList) skill.positionSkillTarget = "oooo";
        scene.Panel.OpenPanelSkillAttack(scene.Battle.player1, fighter);
        Assert.Equal(scene.World.Find(caller)!.PlaceWithBars, scene.Panel.Find("enemy"));
    }, before: static game => game.Battle = game.Battle! with { Kind = new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_AI) });

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void The_fall_of_an_own_fighter_has_its_moment_at_any_speed(int speed) => screen.Fight("STG001_5", player =>
    {
        var scene = Begin(player);
        scene.SetSpeed(speed);
        // The victim isn't the fighter whose turn it is. It has 0 HP but still stands because of
        // its last stand, so the next hit should fell it.
        var victim = scene.Battle.player1.fighterList.Find(one => one != scene.Battle.GetNowTurnFighter())!;
        (victim.HP, victim.lastStand) = (0, true);
        // High accuracy and free choice of place keep the enemies from missing the victim or being
        // unable to reach it.
        foreach (var enemy in scene.Battle.player2.fighterList)
            foreach (var skill in enemy.skillList) (skill.accuracy, skill.positionSkillTarget) = (300, "oooo");
        // Stealth on everyone else leaves the victim as the natural target.
        foreach (var mate in scene.Battle.player1.fighterList.Where(mate => mate != victim)) mate.AddBuff(Buff.BuffType.Stealth, 9, mate.ID);
        player.WaitFor(() =>
        {
            // The keys are pressed inside the condition, so own turns that come up meanwhile don't
            // hold up the wait.
            if (scene.Panel.IsOpen) player.Press(Keys.A);
            return player.Sees("IS DOWN!");
        });
        player.Picture($"late turn own fall x{speed}", after: .3f);
        // Together with the picture, about 0.8 seconds have passed since the words appeared. They
        // have to be there still, at double speed too.
        player.Wait(.5f);
        Assert.True(player.Sees($"{scene.World.NameOf(victim).ToUpperInvariant()} IS DOWN!"));
    });

    [Fact]
    public void A_fall_is_named_once_it_has_been_seen_what_the_same_blow_has_done_to_the_others() => screen.Fight("STG001_5", player =>
    {
        var scene = Begin(player);
        var victim = scene.Battle.player1.fighterList.Find(one => one != scene.Battle.GetNowTurnFighter())!;
        (victim.HP, victim.lastStand) = (0, true);
        // This test needs one blow that hurts several fighters, so the skills differ from the test
        // above in their target places, work from any place and are all turned against the
        // player's team.
        foreach (var enemy in scene.Battle.player2.fighterList)
            foreach (var skill in enemy.skillList) (skill.accuracy, skill.positionSkillTarget, skill.positionCanUseSkill, skill.useOnSide) = (300, "cccc", "oooo", SkillCore.SideName.Enemy);
        player.WaitFor(() =>
        {
            if (scene.Panel.IsOpen) player.Press(Keys.A);
            return victim.HP < 1 && scene.World.Shown.Dealt.Numbers > 1;
        });
        player.WaitFor(() =>
        {
            var isSaid = player.Sees("IS DOWN!");
            // Checked at every poll, not just at the end: while the fall is announced, no body
            // that looks right may still show a number. TryParse tells the numbers from other
            // words above the heads.
            Assert.False(isSaid && scene.World.Bodies.Any(static body => body.LooksRight && body.Words.Any(static word => int.TryParse(word, out _))));
            return isSaid;
        });
        player.Picture("late turn fall among others", after: .4f);
    });

    [Fact]
    public void Pointing_at_the_sign_of_a_threat_says_what_stops_it() => screen.Fight("STG001_5", player =>
    {
        var scene = Begin(player);
        var (fighter, striker) = (scene.Battle.GetNowTurnFighter()!, scene.Battle.player2.fighterList[0]);
        // With the other enemies gone from the queue, the striker is the next enemy to act, and
        // its skills can aim at one place only. That makes the threat predictable.
        scene.Battle.fighterAttackQueueList.RemoveAll(other => other.side != fighter.side);
        scene.Battle.fighterAttackQueueList.Add(striker);
        foreach (var skill in striker.skillList) (skill.positionSkillTarget, skill.useOnSide) = ("oxxx", SkillCore.SideName.Enemy);
        scene.Panel.OpenPanelSkillAttack(scene.Battle.player1, fighter);
        // The sign moves with the camera at first.
        player.Wait(2);
        var (_, blow, victims) = ComingTurn.FindNext(fighter)!;
        // The sign shows the damage foreseen for the first victim. The test works out the same
        // words to find the spot to point at.
        player.PointAt(SkillWords.Range(blow!.skillProcess.Foresee(striker, victims[0])));
        player.Picture("late turn threat", after: .3f);
        Assert.True(player.Sees("To stop it, beat"));
    });

    /// <summary>Waits for the first choice. Nothing is explained above the heads.</summary>
    static PlayScene Begin(GamePlayer player)
    {
        var scene = player.AwaitChoice();
        scene.World.Explanations = null;
        return scene;
    }
}
