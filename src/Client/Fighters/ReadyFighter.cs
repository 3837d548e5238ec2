using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Fighters;

/// <summary>The player's fighters with the stats that they have in battle, equipment included.</summary>
public static class ReadyFighter
{
    /// <summary>A fighter as in its next battle, with the element bonuses of its team. Every screen takes the stats from here, so that all show the same.</summary>
    public static Character Of(GameHost game, Fighter fighter) => Of(game, fighter, TeamMates(game, fighter));

    /// <param name="lineUp">The team, for its element bonuses. If the fighter itself is in it, it keeps its place there.</param>
    public static Character Of(GameHost game, Fighter fighter, IEnumerable<Fighter?> lineUp) => ReadyTeam.Of(fighter, lineUp, game.Content, game.Session.consul ?? new());

    /// <inheritdoc cref="ReadyTeam.Of(IEnumerable{Fighter?}, Rules.Tables.GameContent, Consul)"/>
    public static IReadOnlyList<Character> Team(GameHost game, IEnumerable<Fighter?> lineUp) => ReadyTeam.Of(lineUp, game.Content, game.Session.consul ?? new());

    /// <summary>Whether a member of the team has the card of a team combination.</summary>
    public static bool CanCombine(GameHost game, IEnumerable<Fighter?> lineUp) =>
        Team(game, lineUp).Any(static fighter => fighter.player.GetOfferedSkills(fighter).Exists(static skill => skill.skillProcess.isTeamCombo));

    /// <summary>Whether a fighter has a skill that heals others.</summary>
    public static bool HealsOthers(GameHost game, Fighter fighter) => fighter.skills?.Exists(skill => game.Content.GetSkill(skill.skill_code)?.HealsOthers == true) == true;

    /// <summary>The current team if the fighter is in it, otherwise an empty list.</summary>
    public static IReadOnlyList<Fighter?> TeamMates(GameHost game, Fighter fighter) =>
        game.Backend.Teams.getCurrentTeam()?.fighters is { } team && team.Exists(member => member?.fighter_id == fighter.fighter_id) ? team : [];
}
