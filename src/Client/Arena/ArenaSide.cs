using Dorvane.Art.Figures;
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Arena;

/// <summary>One side of a battle in the arena, as all its screens show it.</summary>
/// <param name="Name">Of the player; it may hold anything.</param>
/// <param name="Team">By their places, the front line first. Empty for bots.</param>
/// <param name="Looks">The same, as they look; null is an empty place.</param>
sealed record ArenaSide(string Name, int Division, int Level, IReadOnlyList<Fighter?> Team, IReadOnlyList<FigureLook?> Looks)
{
    /// <summary>A player as the relay describes it.</summary>
    public static ArenaSide Of(MatchData player) =>
        Of(player.player_name.Length > 0 ? player.player_name : player.username, player.pvp_division, player.user_level, player.fighters);

    public static ArenaSide Of(string name, int division, int level, IReadOnlyList<Fighter?> team) =>
        new(name, division, level, team, [.. team.Select(static fighter => fighter is null ? null : FighterLooks.Of(fighter))]);

    /// <summary>Who sits before this screen, with the current team.</summary>
    public static ArenaSide Own(GameHost game) =>
        Of(game.Session.userInfo?.playerName ?? "", game.Session.userStatus?.pvp.pvp_division ?? 1, game.Session.userStatus?.level ?? 1, game.Backend.Teams.getCurrentTeam()?.fighters ?? []);

    /// <summary>Both sides of a battle that is about to begin, the left one first.</summary>
    public static (ArenaSide Left, ArenaSide Right) Of(GameHost game, Encounter battle)
    {
        if (battle.Live is { } match) return (Of(match.Own), Of(match.Opponent));
        var own = Own(game);
        // Bots are as good as the player is.
        var bots = battle.GetStage(game)?.eventBlockList[0].enemyList ?? [];
        return (own, new($"DV#{Random.Shared.Next(1000, 10_000)}", own.Division, own.Level, [], [.. bots.Select(FighterLooks.Of)]));
    }
}
