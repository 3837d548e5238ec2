using System.Text.Json;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages;
using Dorvane.Server.Arena.Relay;
using Microsoft.AspNetCore.Http;

namespace Dorvane.Server.Battles;

/// <summary>Reads how a battle has ended, and lets it be paid once.</summary>
static class BattleReports
{
    /// <summary>The last move of a live battle may arrive after the report, and an opponent who is cut off has 15 seconds to come back.</summary>
    static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(20);

    /// <summary>Tells a report of a stage from one of the arena.</summary>
    sealed record Header(int game_mode);

    /// <summary>Reads a sealed body, which needs the same checks as any other.</summary>
    public static T Read<T>(string report) where T : class
    {
        var read = GameJson.ReadStrictly<T>(report) ?? throw new JsonException();
        return Bounds.FindFault(read) is { } fault ? throw new Refusal(fault) : read;
    }

    public static async Task<GameEndResponse> End(
        SealedRequest body, GameRequest request, ServerOptions options, RelayHub relay, Limits limits, HttpContext http, CancellationToken stop)
    {
        var report = Cryptography.Decrypt(body.zip, options.PayloadCipherKey);
        var isStage = Read<Header>(report).game_mode == (int)PlayCore.GameMode.Stage;
        var stage = isStage ? Read<StageEndRequest>(report) : null;
        var arena = isStage ? null : Read<PvpEndRequest>(report);
        var claim = stage is not null ? Claim.Of(stage) : Claim.Of(arena!);
        // Every check that can refuse the report comes before the battle is repeated. Otherwise a program could have its choices tried out and go on fighting:
        // even the time that the repetition takes tells how it went.
        request.LookForAnswer();
        // Null when the battle is over already.
        var open = FindReported();
        if (open is not null && stage is not null) CheckReport(stage, open);
        var live = open is { live_game.Length: > 0 } ? await FindLive(request, open.live_game, relay, stop) : null;
        var course = live is null ? await request.Repeat(claim, http, options, limits) : null;

        // A repeated battle is over, even if the client has disconnected.
        await request.Begin(open is null ? stop : default);
        var battle = FindReported() ?? throw new Refusal("This battle is over.");
        // Nothing is stored then, so the same report can come again later.
        if (options.IsShared && course?.IsTooSoon(request.Now, battle.begun) == true) throw new Refusal("This battle can't be won that fast.");
        request.Execute("DELETE FROM battle WHERE user_id = @UserId", new { request.UserId });
        if (live is not null) return new() { rewards = request.EndLive(live)[request.UserId] };
        if (course is not null) request.TakeUsedItems(course, battle.terms!);
        return new() { rewards = stage is not null ? request.EndStage(battle, stage, course, options) : request.EndArena(battle, arena!, course, options) };

        OpenBattle? FindReported() => request.Find<OpenBattle>($"SELECT {OpenBattle.Columns} FROM battle WHERE user_id = @UserId AND token = @Token AND game_mode = @Mode",
            new { request.UserId, claim.Token, claim.Mode });
    }

    static void CheckReport(StageEndRequest end, OpenBattle open)
    {
        if (end.stage_id != open.stage_id) throw new Refusal("This battle was fought somewhere else.");
        // Only the tutorial can be won without points, by leaving it.
        if (end is { is_passed: true, score: 0, choices: null } && !open.IsSkip && !StageLibrary.Create(open.stage_id)!.hasTutorial)
            throw new Refusal("You can only skip a fight before it starts.");
    }

    /// <summary>The relay knows a live battle no more, or it counts for nobody.</summary>
    public static Refusal LostTrack() => new("The fight was cut off, so nothing is won or lost.");

    /// <summary>The live battle that a report is about, once it is decided.</summary>
    static async Task<LiveRecord> FindLive(GameRequest request, string game, RelayHub relay, CancellationToken stop)
    {
        // Only the relay knows who has won. It forgets that at a restart, and then another battle can have the same room.
        if (relay.FindBattle(game) is not { } live || live.PlayerOf(request.UserId) == 0) throw LostTrack();
        if (live.GetWinner() is null)
        {
            request.ReleaseConnection();
            await Task.WhenAny(live.End, Task.Delay(LongestWait, stop));
        }
        if (live.End.IsCanceled) throw LostTrack();
        return live.GetWinner() is not null ? live : throw new Refusal("This battle isn't over yet.");
    }
}
