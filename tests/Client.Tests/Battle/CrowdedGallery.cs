using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Tests.Battle;

/// <summary>Films of moments in which many numbers, words and effects come together over the fighters.</summary>
[Collection(ScreenCollection.Name)]
public sealed class CrowdedGallery(ScreenFixture screen)
{
    const float Step = 1 / 15f;

    /// <param name="name">"shields": a blow on two shielded fighters. "power": a blow that takes more HP than any fighter has. "poison": the same right after poison. "critical": a critical blow, and then another fighter's spell. "group": critical blows on the whole team at once.</param>
    [Theory]
    [InlineData("shields", "SKI_ENE004_001", "xxcc")]
    [InlineData("poison", "SKI_ENE002_002_DEM", "oooo")]
    [InlineData("power", "SKI_ENE002_002_DEM", "oooo")]
    [InlineData("critical", "SKI_ENE002_001", "oooo")]
    [InlineData("group", "SKI_ENE002_001", "cccc")]
    public void Enemy(string name, string id, string reach) => screen.Fight("STG001_5", (player, scene) =>
    {
        var (battle, own) = (scene.Battle, scene.Battle.player1.fighterList);
        var (enemy, skill) = (battle.player2.fighterList[0], GameContent.BuiltIn.GetSkill(id)!.Clone());
        (skill.accuracy, skill.positionCanUseSkill, skill.positionSkillTarget, enemy.SP, enemy.criRate) = (300, "oooo", reach, name == "power" ? enemy.maxSP : 0, name is "critical" or "group" ? 1000 : -1000);
        enemy.skillList = [skill];
        foreach (var fighter in own)
        {
            fighter.dodge = 0;
            if (name == "shields") fighter.AddBuff(Buff.BuffType.Shield, 1, fighter.ID);
            if (name == "shields") fighter.AddBuff(Buff.BuffType.Dazed, 1, fighter.ID);
        }
        player.Wait(3);
        player.Press(Microsoft.Xna.Framework.Input.Keys.Z);
        List<Character> targets = [.. own.Take(reach.Count(static place => place == 'c') is > 0 and var together ? together : 1)];
        var choice = Choice.Use(enemy, skill, targets) with { ByScript = true };
        player.WaitFor(() => battle.GetNowTurnFighter() == enemy);
        if (name == "poison")
            foreach (var fighter in own.Concat(battle.player2.fighterList)) scene.World.Find(fighter)!.Look.ShowLoss(9, IFighterLook.LossKind.Poison);
        if (name == "poison") player.Wait(.8f);
        player.WaitFor(() => battle.Choose(choice).Length == 0);
        for (var at = 1; at <= 36; at++) player.Picture($"crowded {name} {at:00}", after: Step);
    });
}
