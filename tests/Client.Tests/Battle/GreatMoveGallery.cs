/*
 * Takes series of pictures of moves in real fights on the screen, for somebody to look at; the
 * assertions only make sure that the skill was accepted. Each test prepares the fighters' values
 * so that the wanted scene must come, starts it with UseSkill or waits for an enemy to bring it
 * about, and then calls Picture in a loop. The waits before the loops skip what comes ahead of the
 * interesting part, so they depend on the timing of the animations.
 */
using Dorvane.Rules.Battle;
using Dorvane.Rules.Tables;
using Microsoft.Xna.Framework.Input;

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
    [InlineData("SKI_CRD_080", 2f, .05f)]
    [InlineData("SKI_ACB_001_ULT", 2, .15f)]
    [InlineData("SKI_ARD_001_ULT", 1.5f, .1f)]
    [InlineData("SKI_BDG_001_ULT", 1.5f, .1f)]
    [InlineData("SKI_BRL_001_ULT", 1.5f, .1f)]
    [InlineData("SKI_DTY_001_ULT", 1.5f, .1f)]
    [InlineData("SKI_DUL_001_ULT", 1.5f, .1f)]
    [InlineData("SKI_STK_001_ULT", 1.5f, .1f)]
    [InlineData("SKI_TST_001_ULT", 1.5f, .1f)]
    public void Great_move(string id, float start, float step) => screen.Fight("STG001_5", (player, scene) =>
    {
        var fighter = scene.Battle.GetNowTurnFighter()!;
        // For an ultimate, the id only decides the class of the team, and the fighter's own skill
        // is used. Other skills are cloned, so that the changes below go to the clone.
        var skill = id.EndsWith("_ULT", StringComparison.Ordinal) ? fighter.ultimateSkill! : GameContent.BuiltIn.GetSkill(id)!.Clone();
        (skill.accuracy, skill.positionCanUseSkill, fighter.SP) = (300, "oooo", 100);
        // An ultimate has to look great also against a single enemy.
        if (skill == fighter.ultimateSkill)
            foreach (var enemy in scene.Battle.player2.fighterList.Skip(1).ToList())
            {
                // In last stand already, the enemy falls from the damage. Without the flag, the
                // same damage only brings a leader into last stand, which Rescue relies on.
                enemy.lastStand = true;
                enemy.DamagedWithOutAttack(999);
            }
        else fighter.skillList.Insert(0, skill);
        player.Wait(2);
        var aim = Aim.Of(fighter, skill);
        // An empty answer means that the skill was accepted. A group is hit as a whole; otherwise
        // the first single target is taken, so there has to be one.
        Assert.Equal("", scene.Battle.player1.UseSkill(fighter, skill, aim.Group.Count > 0 ? aim.Group : aim.Singles[..1]));
        player.Wait(start);
        // Twenty pictures cover about one second with a step of .05, and about three with .15.
        for (var at = 1; at <= 20; at++) player.Picture($"great {id} {at:00}", after: step);
    }, before: game =>
    {
        // All slots get the class that the skill belongs to, so it doesn't matter which fighter
        // has the first turn.
        var kind = GameContent.BuiltIn.GetSkill(id)!.characterType;
        for (var slot = 0; slot < Team.Size; slot++) game.Session.teams![0].fighters[slot] = Fighter.Create(kind, 1001 + slot, 6);
        // The session's list of fighters has to hold the same objects as the team. OfType also
        // leaves out empty slots.
        game.Session.fighters = [.. game.Session.teams![0].fighters.OfType<Fighter>()];
    });

    /// <summary>The first team combination that a player makes: on a leader with so many HP.</summary>
    [Theory]
    [InlineData(100)]
    [InlineData(30)]
    public void Team_combination(int health) => screen.Fight("STG001_1", (player, scene) =>
    {
        var battle = scene.Battle;
        player.Wait(2);
        var fighter = battle.GetNowTurnFighter()!;
        var target = battle.player2.fighterList.Find(scene.World.Cast.IsLeader)!;
        (target.maxHP, target.HP, target.dodge, fighter.SP) = (100, health, 0, 60);
        var mate = battle.player1.fighterList.Find(other => other != fighter)!;
        // The buff carries the ID of the mate and not of the striker, because the combination
        // needs a second fighter.
        target.AddBuff(Buff.BuffType.Weakened, 2, mate.ID);
        var skill = GameContent.BuiltIn.GetSkill("SKI_CRD_006")!.Clone();
        (skill.accuracy, skill.positionCanUseSkill) = (300, "oooo");
        fighter.skillList.Insert(0, skill);
        Assert.Equal("", battle.player1.UseSkill(fighter, skill, [target]));
        player.Wait(1.9f);
        for (var at = 1; at <= 30; at++) player.Picture($"combination {health} {at:00}", after: .1f);
    }, wave: 2);

    /// <summary>The fall of a boss: before its gang, and as the last one.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Boss_falls(bool isLast) => screen.Fight("STG001_2", (player, scene) =>
    {
        player.Wait(2);
        var battle = scene.Battle;
        var fighter = battle.GetNowTurnFighter()!;
        var target = battle.player2.fighterList.Find(scene.World.Cast.IsLeader)!;
        // The list is copied before the enemies fall, because a list that changes during a foreach
        // throws.
        if (isLast)
            foreach (var enemy in battle.player2.fighterList.Where(enemy => enemy != target).ToList())
            {
                enemy.lastStand = true;
                enemy.DamagedWithOutAttack(999);
            }
        (target.HP, target.lastStand, target.dodge) = (1, true, 0);
        // With 1 HP, in last stand and without dodge, the target can't outlast this blow.
        var skill = GameContent.BuiltIn.GetSkill("SKI_DUL_003")!.Clone();
        (skill.accuracy, skill.positionCanUseSkill, skill.positionSkillTarget) = (300, "oooo", "oooo");
        fighter.skillList.Insert(0, skill);
        // Gives the falls of the gang time to end, so they don't mix with the fall of the leader.
        player.Wait(isLast ? 3 : 0);
        Assert.Equal("", battle.player1.UseSkill(fighter, skill, [target]));
        player.Wait(.3f);
        for (var at = 1; at <= 24; at++) player.Picture($"fall {isLast} {at:00}", after: .1f);
    }, wave: 2);

    /// <summary>A leader in last stand is healed by one of its gang.</summary>
    [Fact]
    public void Rescue() => screen.Fight("STG001_1", (player, scene) =>
    {
        var (own, enemies) = (scene.Battle.player1.fighterList, scene.Battle.player2.fighterList);
        var leader = enemies.Find(scene.World.Cast.IsLeader)!;
        // The leader isn't in last stand before, so this damage leads into it and not to its fall.
        leader.DamagedWithOutAttack(999);
        while (leader.lastStand)
        {
            player.AwaitChoice();
            // Refilled at each choice, so the team lasts until an enemy heals the leader, however
            // many turns that takes.
            foreach (var fighter in own) (fighter.HP, fighter.SP) = (fighter.maxHP, 40);
            player.Press(Keys.A);
            // Ends with the rescue or with the next choice, whichever comes first; in the second
            // case the loop plays another turn.
            player.WaitFor(() => !leader.lastStand || scene.Panel.IsOpen);
        }
        for (var at = 1; at <= 24; at++) player.Picture($"rescue {at:00}", after: .15f);
    }, wave: 2);

    /// <summary>How fighters slip the blows that miss them.</summary>
    [Theory]
    [InlineData("SKI_ENE001_002")]
    [InlineData("SKI_ENE002_001")]
    [InlineData("SKI_CRD_003")]
    public void Miss(string id) => screen.Fight("STG001_5", (player, scene) =>
    {
        player.Wait(2);
        var fighter = scene.Battle.GetNowTurnFighter()!;
        // An accuracy of -300 rules out a hit, and "oooo" twice lets the skill be used from and on
        // each place.
        var skill = GameContent.BuiltIn.GetSkill(id)!.Clone();
        (skill.accuracy, skill.positionCanUseSkill, skill.positionSkillTarget, fighter.SP) = (-300, "oooo", "oooo", 100);
        fighter.skillList.Insert(0, skill);
        Assert.Equal("", scene.Battle.player1.UseSkill(fighter, skill, [scene.Battle.player2.fighterList[0]]));
        // A super move starts with a longer lead-in, so its pictures begin 1.7 seconds later than
        // those of a plain blow.
        player.Wait(skill.skillProcess.isSuperMove ? 1.9f : .2f);
        for (var at = 1; at <= 12; at++) player.Picture($"miss {id} {at:00}", after: 1 / 15f);
    });
}
