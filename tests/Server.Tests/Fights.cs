using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Server.Settings;

namespace Dorvane.Server.Tests;

/// <summary>A battle that was really fought with the server's terms, and its report.</summary>
sealed record Fight(GameStartRequest Start, GameStartResponse Opened, long Seed, PlayCore Battle)
{
    public string Choices => PlayedChoices.Write(Battle.Choices);

    public StageEndRequest Stage => new(Opened.session_token.game_token, 1, Start.stage_id, 1, Battle.Result.progress, Battle.Result.wave + 1, Battle.Result.score,
        Battle.HasWon, [], Seed, Choices);

    public PvpEndRequest Arena => new(Opened.session_token.game_token, 2, Opened.pvp_battle_id, Battle.Result.battleResult, [], Battle.Result.score,
        Battle.Result.isFlawlessVictory ? 1 : 0, Seed, Choices);

    public SealedRequest Report => Start.game_mode == 1 ? Reports.Seal(Stage) : Reports.Seal(Arena);

    /// <summary>The report with another seed and other choices.</summary>
    public SealedRequest Changed(long seed, string? choices) =>
        Start.game_mode == 1 ? Reports.Seal(Stage with { seed = seed, choices = choices }) : Reports.Seal(Arena with { seed = seed, choices = choices });

    /// <summary>Plays a battle that the server has opened. A stage is repeated with the next seeds until it is won.</summary>
    /// <param name="person">Makes the player's choices; a <see cref="Planner"/> by default.</param>
    public static Fight Play(GameStartRequest start, GameStartResponse opened, IBattleView? person = null)
    {
        var terms = opened.terms!;
        var kind = new BattleKind((PlayCore.GameMode)start.game_mode, PvpType.HUMAN_VS_AI);
        for (var seed = terms.seed; ; seed++)
        {
            var battle = new PlayCore(terms.SetUp(seed, StageLibrary.Create(terms.stage)!, kind, ContentTable.Content) with { View = person ?? new Planner() });
            battle.Run();
            if (battle.HasWon || !terms.Allows(seed + 1, battle.currentStage!, kind)) return new(start, opened, seed, battle);
        }
    }
}

static class Fights
{
    /// <summary>Fights with the player's first four fighters until a battle is won, and returns it before it is reported.</summary>
    public static async Task<Fight> FightOut(this HttpClient http, GameStartRequest start, IBattleView? person = null)
    {
        var id = (await http.Get<UserInfo>("game/user")).userId;
        var team = (await http.Get<FightersResponse>($"game/user/inventory/{id}")).fighters.Take(Team.Size).Select(static fighter => fighter.fighter_id);
        start = start with { fighters = [.. team] };
        while (true)
        {
            var fight = Fight.Play(start, await (await http.Start(start)).Read<GameStartResponse>(), person);
            if (fight.Battle.HasWon) return fight;
        }
    }

    public static Task<GameEndResponse> Tell(this HttpClient http, SealedRequest report) => http.Ask<GameEndResponse>("game/gameend", report);
}
