using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Battle;

/// <summary>A team that fights automatically can be sent against an enemy.</summary>
[Collection(ScreenCollection.Name)]
public sealed class HuntTests(ScreenFixture screen)
{
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_automatic_team_strikes_the_enemy_that_the_player_has_chosen(bool byClick) => screen.Fight("STG010_1", (player, scene) =>
    {
        var battle = scene.Battle;
        // No enemy falls, so the script would never choose this one, who has the most HP.
        foreach (var enemy in battle.player2.fighterList) enemy.HP = enemy.maxHP = 5000;
        var last = battle.player2.fighterList[^1];
        last.HP = last.maxHP = 6000;
        player.Press(Keys.Z);
        if (byClick) player.Click(scene.Panel.Find("order")!.Value.Location + new Point(40 + 86 * battle.fighterAttackQueueList.IndexOf(last), 40));
        else player.Press(Keys.Left);
        player.WaitFor(() => battle.round > 3);

        var own = battle.Choices.Where(choice => !choice.ByScript).ToList();
        Assert.True(own.Count >= 3);
        Assert.All(own, choice => Assert.Contains(last.ID, choice.Targets));
    });

    /// <summary>The scripts never use cards, so automatic play has to do it.</summary>
    [Fact]
    public void An_automatic_team_spends_a_full_spirit_before_it_is_lost() => screen.Fight("STG010_1", player =>
    {
        var battle = player.AwaitChoice().Battle;
        foreach (var fighter in battle.player1.fighterList.Concat(battle.player2.fighterList)) fighter.HP = fighter.maxHP = 5000;
        foreach (var fighter in battle.player1.fighterList) fighter.SP = fighter.maxSP;
        player.Press(Keys.Z);
        player.WaitFor(() => battle.round > 3);
        Assert.Contains(battle.Choices, choice => !choice.ByScript && battle.GetCharacterByID(choice.Fighter) is { side: 1 } own && own.FindSkill(choice.Skill) is { } skill && own.Spends(skill));
    });
}
