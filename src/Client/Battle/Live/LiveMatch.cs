using Dorvane.Rules.Battle;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;

namespace Dorvane.Client.Battle.Live;

/// <summary>A live battle as the relay has set it up. Players and spectators all fight it from this record.</summary>
/// <param name="PlayerNo">The number of the player here: 1 or 2, and 0 or -1 for a spectator.</param>
/// <param name="First">Player 1, who is side 1 on every machine.</param>
public sealed record LiveMatch(string GameId, int PlayerNo, long Seed, MatchData First, MatchData Second)
{
    /// <summary>The settings for both players. Those of this game's sign-in could differ.</summary>
    public Consul Settings { get; init; } = new();

    public bool IsWatched => PlayerNo is not (1 or 2);

    /// <summary>The side that stands on the left of this screen.</summary>
    public int Side => PlayerNo == 2 ? 2 : 1;

    public MatchData Own => Side == 1 ? First : Second;
    public MatchData Opponent => Side == 1 ? Second : First;

    /// <summary>Prepares the battle that the relay's "start" message begins. Null when one of the players has left.</summary>
    /// <param name="game">From the relay's last message. Only its fighters are the same on all computers.</param>
    public static Encounter? Meet(WebSocketClient relay, Rules.Messages.Game game, StartMessage start)
    {
        if (Find(1) is not { } first || Find(2) is not { } second) return null;
        var stage = $"STG{start.stageId:000}_1";
        // The stage is only the background. A district that this version doesn't know is replaced by the first one.
        if (StageLibrary.Create(stage) is null) stage = "STG001_1";
        return new(stage)
        {
            Kind = new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_HUMAN),
            District = District.All.FirstOrDefault(district => stage.StartsWith(district.Id)) ?? District.All[0],
            Team = first.fighters,
            Opponents = second.fighters,
            Live = new(game.id, relay.playerNo, start.seed, first, second) { Settings = new() { SKILL4_UNLOCK_LEVEL = start.skill4Level, ULTIMATE_SKILL_UNLOCK_LEVEL = start.ultimateLevel } },
            ResultScene = "PVPResult",
        };

        MatchData? Find(int number) => game.clients.Find(client => client.playerNo == number)?.userData;
    }
}
