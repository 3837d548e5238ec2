/*
 * Starts one great attack per case directly through UseSkill and takes twelve pictures of its
 * announcement. Buffs that team-mates put on the target beforehand call them to a combination.
 */
using Dorvane.Rules.Battle;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Tests.Battle;

/// <summary>Pictures of how great attacks are announced: super moves, ultimates, and combinations of two and three fighters.</summary>
[Collection(ScreenCollection.Name)]
public sealed class CutInGallery(ScreenFixture screen)
{
    /// <summary>What calls a team-mate to a combination. A target has each only once.</summary>
    static readonly Buff.BuffType[] Marks = [Buff.BuffType.Weakened, Buff.BuffType.Locked];

    [Theory]
    [InlineData("super move", 1)]
    [InlineData("ultimate", 1)]
    [InlineData("combination", 2)]
    [InlineData("combination", 3)]
    public void Announcement(string kind, int strikers) => screen.Fight("STG001_5", (player, scene) =>
    {
        var (battle, fighter) = (scene.Battle, scene.Battle.GetNowTurnFighter()!);
        player.Wait(1);
        var skill = kind == "ultimate" ? fighter.ultimateSkill! : GameContent.BuiltIn.GetSkill(kind == "combination" ? "SKI_CRD_006" : "SKI_CRD_075")!.Clone();
        (skill.accuracy, skill.positionCanUseSkill, fighter.SP) = (300, "oooo", 100);
        if (skill != fighter.ultimateSkill) fighter.skillList.Insert(0, skill);
        var aim = Aim.Of(fighter, skill);
        // A group attack takes its whole group, any other just the first possible target.
        var targets = aim.Group.Count > 0 ? aim.Group : aim.Singles[..1];
        // Zip gives each helper a different mark: three strikers need two, a single striker none.
        foreach (var (mate, mark) in battle.player1.fighterList.Where(mate => mate != fighter).Take(strikers - 1).Zip(Marks)) targets[0].AddBuff(mark, 2, mate.ID);
        Assert.Equal("", battle.player1.UseSkill(fighter, skill, targets));
        // Five pictures at .06 seconds catch the quick beginning, seven at .2 the rest.
        for (var at = 1; at <= 12; at++) player.Picture($"cut-in {kind} {strikers} {at:00}", after: at < 6 ? .06f : .2f);
    });
}
