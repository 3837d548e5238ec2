using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Fighters;

/// <summary>The player's fighters as they would step into a battle, with all that they wear.</summary>
public static class ReadyFighter
{
    /// <summary>As in its next battle, beside its team-mates. Every screen that tells what a fighter can do asks this one, so that all say the same.</summary>
    public static Character Of(GameHost game, Fighter fighter) => Of(game, fighter, TeamMates(game, fighter));

    /// <param name="fighter">One of the player's.</param>
    /// <param name="lineUp">Its team-mates, whose elements bring something too. The fighter itself may be among them.</param>
    public static Character Of(GameHost game, Fighter fighter, IEnumerable<Fighter?> lineUp) =>
        Team(game, [fighter, .. lineUp.Where(member => member?.fighter_id != fighter.fighter_id)])[0];

    /// <summary>All of a team, the first in front.</summary>
    public static IReadOnlyList<Character> Team(GameHost game, IEnumerable<Fighter?> lineUp) =>
        new PlayCore(new BattleSetup { Seed = 0, Content = game.Content, Team = [.. lineUp.OfType<Fighter>()], Settings = game.Session.consul ?? new() }).player1.fighterList;

    /// <summary>Who goes into the next battle with a fighter; nobody where it stays at home.</summary>
    public static IReadOnlyList<Fighter?> TeamMates(GameHost game, Fighter fighter) =>
        game.Backend.Teams.getCurrentTeam()?.fighters is { } team && team.Exists(member => member?.fighter_id == fighter.fighter_id) ? team : [];
}
