using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages;
using Dorvane.Server.Settings;

namespace Dorvane.Server.Arena.Relay;

/// <summary>Checks whether a team can fight live.</summary>
static class LiveTeam
{
    /// <summary>Why a team can't fight live, as a sentence for its player; null when it can.</summary>
    /// <param name="team">Null when it is empty.</param>
    public static string? FindFault(MatchData? team) => team switch
    {
        null => "Add a fighter to your team first.",
        { fighters: [var alone] } when !CanReachAnybody(alone) => $"{alone.name} can't reach any enemy alone. Add another fighter to your team.",
        _ => null,
    };

    /// <summary>In the arena, a last fighter whose attacks reach no enemy has lost. With such a team, the battle would be over before it begins.</summary>
    static bool CanReachAnybody(Fighter alone) => Open(new()
    {
        Seed = 1,
        Content = ContentTable.Content,
        Team = [alone.Copy()],
        Opponents = [.. Bots.Rivals[^1].Fighters.Select(fighter => fighter.Copy())],
        Stage = StageLibrary.Create("STG001_1"),
        Kind = new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_HUMAN),
    }).Stranded is null;

    /// <summary>Plays a battle up to the first choice.</summary>
    public static PlayCore Open(BattleSetup setup)
    {
        const int LongestEntrance = 60;
        var battle = new PlayCore(setup with { Failed = static _ => { } });
        for (var seconds = 0; seconds < LongestEntrance && battle.Choices.Count == 0 && !battle.IsWaitingForChoice && !battle.Run(longest: 1); seconds++) { }
        return battle;
    }
}
