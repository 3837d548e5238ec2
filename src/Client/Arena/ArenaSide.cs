using Dorvane.Art.Figures;
using Dorvane.Client.Battle;
using Dorvane.Client.Battle.Live;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Arena;

/// <summary>One side of an arena battle, as all its screens show it.</summary>
/// <param name="Name">The player's name, which can contain any characters.</param>
/// <param name="Team">The fighters by position, the front line first. Empty for bots.</param>
/// <param name="Looks">The looks of the fighters or bots, in the same order.</param>
/// <param name="Elements">Their elements, in the same order.</param>
sealed record ArenaSide(string Name, int Division, int Level, IReadOnlyList<Fighter> Team, IReadOnlyList<FigureLook> Looks, IReadOnlyList<string> Elements)
{
    /// <summary>A player as the relay or the server describes it.</summary>
    public static ArenaSide Of(MatchData player) => new(player.Name, player.pvp_division, player.user_level, player.fighters, [.. player.fighters.Select(FighterLooks.Of)],
        [.. player.fighters.Select(static fighter => fighter.element ?? "")]);

    /// <summary>The player of this game, with the current team.</summary>
    public static ArenaSide Own(GameHost game) => Of(Seats.ConvertToMatchData(game));

    /// <summary>Both sides of a battle, the left one first.</summary>
    public static (ArenaSide Left, ArenaSide Right) Of(GameHost game, Encounter battle)
    {
        if (battle.Live is { } match) return (Of(match.Own), Of(match.Opponent));
        if (battle.Leaders is var (left, right)) return (Of(left), Of(right));
        var own = Own(game);
        // Bots have the player's division and level. Their name depends on the server's answer to the start of the battle.
        var bots = battle.GetStage(game)?.eventBlockList[0].enemyList ?? [];
        return (own, new(BattleLog.NameOfBots(game.Session.pvpBattleId), own.Division, own.Level, [], [.. bots.Select(FighterLooks.Of)], [.. bots.Select(static bot => bot.element)]));
    }
}
