using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Fighters;

/// <summary>The player's fighters as they would step into a battle, with all that they wear.</summary>
public static class ReadyFighter
{
    /// <param name="game">The running game.</param>
    /// <param name="fighter">One of the player's.</param>
    /// <param name="lineUp">Its team-mates, whose elements bring something too. The fighter itself may be among them.</param>
    public static Character Of(GameHost game, Fighter fighter, IEnumerable<Fighter?> lineUp)
    {
        List<Fighter> team = [fighter, .. lineUp.OfType<Fighter>().Where(member => member.fighter_id != fighter.fighter_id)];
        return new PlayCore(new BattleSetup { Seed = 0, Content = game.Content, Team = team, Settings = game.Session.consul ?? new() }).player1.fighterList[0];
    }

    /// <summary>Who goes into the next battle with a fighter; nobody where it stays at home.</summary>
    public static IReadOnlyList<Fighter?> TeamMates(GameHost game, Fighter fighter) =>
        game.Backend.Teams.getCurrentTeam()?.fighters is { } team && team.Exists(member => member?.fighter_id == fighter.fighter_id) ? team : [];
}
