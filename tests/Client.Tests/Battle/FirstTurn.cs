/*
 * Plays a battle without a screen and hands the first Trickster who has to choose to a callback,
 * which can examine or change the battle at that point. Look sets up the team and runs the battle,
 * which comes back to Ask for choices. Ask passes after the callback too, so the battle goes on.
 */
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using Dorvane.Server.Settings;

namespace Dorvane.Client.Tests.Battle;

/// <summary>The first turn of the Trickster, in a battle without a screen.</summary>
sealed class FirstTurn(Action<Character> look) : IBattleView
{
    bool _wasAsked;

    /// <param name="item">The item that all fighters have packed; 0 for none.</param>
    public static void Look(string stage, Action<Character> look, int level = 2, int wave = 1, int item = 0)
    {
        var team = BattleScreenTests.Team(level).OfType<Fighter>().ToList();
        if (MasterItemData.Find(item) is { } packed)
            foreach (var fighter in team) fighter.SetEquipment(Fighter.CombatItemSlot, packed);
        var view = new FirstTurn(look);
        new PlayCore(new()
        {
            Seed = 1,
            Content = ContentTable.Content,
            Team = team,
            Stage = StageLibrary.Create(stage)!,
            StartAtWave = wave,
            Settings = new() { ULTIMATE_SKILL_UNLOCK_LEVEL = Fighter.HighestLevel },
            View = view,
        }).Run(longest: 60);
        // Without this check, a battle in which no Trickster gets to choose would pass without
        // running the callback's assertions.
        Assert.True(view._wasAsked);
    }

    void IBattleView.Ask(Player player, Character fighter)
    {
        if (!_wasAsked && fighter.characterType == Fighter.Class.Trickster)
        {
            _wasAsked = true;
            look(fighter);
        }
        player.Pass(fighter);
    }
}
