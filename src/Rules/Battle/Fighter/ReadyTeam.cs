using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Battle;

/// <summary>Fighters with the stats that they have in battle, equipment and the element bonuses of their team included.</summary>
public static class ReadyTeam
{
    /// <summary>All members of a team, the front one first. Each is as when its turn begins, because some stones only help then.</summary>
    /// <param name="settings">The levels that unlock skills.</param>
    public static IReadOnlyList<Character> Of(IEnumerable<Fighter?> lineUp, GameContent content, Consul settings)
    {
        // Copies, because a battle changes the stats in the records that it gets, while screens and background searches use the same fighters.
        var team = new PlayCore(new BattleSetup { Seed = 0, Content = content, Team = [.. lineUp.OfType<Fighter>().Select(static fighter => fighter.Copy())], Settings = settings }).player1.fighterList;
        foreach (var member in team) member.OnSelfTurnEffect(isTurnBegin: true, []);
        return team;
    }

    /// <summary>One fighter.</summary>
    /// <param name="lineUp">The team, for its element bonuses. If the fighter itself is in it, it keeps its place there.</param>
    /// <inheritdoc cref="Of(IEnumerable{Fighter?}, GameContent, Consul)"/>
    public static Character Of(Fighter fighter, IEnumerable<Fighter?> lineUp, GameContent content, Consul settings)
    {
        var team = lineUp.OfType<Fighter>().ToList();
        var place = team.FindIndex(member => member.fighter_id == fighter.fighter_id);
        if (place < 0) team.Insert(place = 0, fighter);
        else team[place] = fighter;
        return Of(team, content, settings)[place];
    }
}
