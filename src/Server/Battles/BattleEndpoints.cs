using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages;
using Dorvane.Server.Accounts;
using Dorvane.Server.Arena;
using Dorvane.Server.Arena.Relay;
using Dorvane.Server.Players;
using Dorvane.Server.Quests;
using Dorvane.Server.Settings;
using Dorvane.Server.Stages;

namespace Dorvane.Server.Battles;

/// <summary>Starts battles for energy.</summary>
static class BattleEndpoints
{
    public static void Map(IEndpointRouteBuilder api)
    {
        api.MapPost("/game/gamestart", Start);
        api.MapPost("/game/gameend", BattleReports.End).WithMetadata(new BeginsLater(), new LongestBody(SealedRequest.Longest + 1000));
    }

    static GameStartResponse Start(SealedRequest body, GameRequest request, ServerOptions options, SettingsDocument settings, RelayHub relay)
    {
        var start = BattleReports.Read<GameStartRequest>(Cryptography.Decrypt(body.zip, options.PayloadCipherKey));
        var isStage = start.game_mode == (int)PlayCore.GameMode.Stage;
        // In the arena the stage is only the scenery.
        if (isStage) CheckStage(request, start, settings.Settings);
        else if (start.is_skip) throw new Refusal("A fight in the arena can't be skipped.");

        var live = isStage ? null : relay.FindBattle(start.pvp_battle_id);
        // The server or its proxy was stopped while the game was loading. This would become a fight against the absent opponent, and the player would lose it with the connection.
        if (live is null && !isStage && start.pvp_battle_id.Length > 0 && !IsPractice(start)) throw BattleReports.LostTrack();
        if (live is not null && live.IsPast(request.UserId)) live = null;
        // Spectators pay nothing and get nothing.
        if (live?.PlayerOf(request.UserId) == 0) return new() { session_token = new() { game_token = AccessToken.Create(), use_enegy = "0" } };

        // Live battles are paid for when they end.
        var isPaid = isStage ? request.PayForBattle(Mission.StartStage) : live is null && PayForAbsent(request, start);
        // Arena fights without energy are allowed, but bring no rewards.
        if (isStage && !isPaid) throw new Refusal($"You need {UserStatus.EnergyOfBattle} energy for a battle.");

        // Unpaid fights needn't be checked, and live battles are checked by the relay.
        var terms = isPaid && !start.is_skip ? request.CreateTerms(start, settings.Settings) : null;
        request.LoseLeftFight();
        var opponent = live?.OpponentOf(request.UserId) ?? start.FindOpponent();
        var token = Store(request, start, opponent, live, isPaid, terms);
        request.Stored += () => live?.Enter(request.UserId);
        var energy = isPaid ? UserStatus.EnergyOfBattle : 0;
        return new()
        {
            energy_use = energy,
            pvp_battle_id = opponent == 0 ? (int)(request.Now.ToUnixTimeSeconds() % BattleLog.NamesOfBots) : request.UserId,
            session_token = new() { game_token = token, use_enegy = energy.ToString() },
            terms = terms,
        };
    }

    /// <summary>Stores the battle in place of the player's last one, and returns the token with which its end is reported.</summary>
    static string Store(GameRequest request, GameStartRequest start, int opponent, LiveRecord? live, bool isPaid, BattleTerms? terms)
    {
        var token = AccessToken.Create();
        request.Execute("""
            INSERT OR REPLACE INTO battle (user_id, token, game_mode, stage_id, opponent_id, is_paid, live_game, is_skip, begun, terms)
            VALUES (@UserId, @token, @game_mode, @stage_id, @opponent, @isPaid, @game, @is_skip, @now, @terms)
            """, new
        {
            request.UserId,
            token,
            start.game_mode,
            start.stage_id,
            opponent,
            isPaid,
            game = live?.Game ?? "",
            start.is_skip,
            now = request.Now.ToUnixTimeMilliseconds(),
            terms = terms is null ? null : GameJson.Write(terms),
        });
        return token;
    }

    /// <summary>Takes the energy of a battle and counts the deed for quests. False when there is too little energy.</summary>
    public static bool PayForBattle(this GameRequest request, string deed)
    {
        if (!request.TrySpendEnergy(UserStatus.EnergyOfBattle)) return false;
        request.Count(deed);
        return true;
    }

    /// <summary>Typing a stage's name in place of a room's code is practice.</summary>
    static bool IsPractice(GameStartRequest start) => StageLibrary.Create(start.pvp_battle_id) is not null;

    /// <summary>Fights against bots and absent players are paid a few times a day.</summary>
    static bool PayForAbsent(GameRequest request, GameStartRequest start)
    {
        if (IsPractice(start) || request.GetArenaEnergy() < 1 || !request.PayForBattle(Mission.StartArena)) return false;
        request.SpendArenaEnergy();
        return true;
    }

    /// <summary>Checks that the stage is open to the player, without trusting the game's map.</summary>
    static void CheckStage(GameRequest request, GameStartRequest start, Consul settings)
    {
        request.CheckDoor(start.stage_id);
        // Some stages are only names on leaderboards and can't be fought.
        var stage = (StageLibrary.Names.Contains(start.stage_id) ? StageCatalogue.Find(start.stage_id) : null) ?? throw Refusal.NotFound("This stage");
        var place = StagePlace.Find(stage.stageId)!;
        if (IsClosed(place, settings)) throw new Refusal($"{place.Name} is not open yet!");
        if (place.IsForExperienced && request.GetStoryIndex() < StagePlace.StagesBeforeHard) throw new Refusal($"Complete Stage 1-{StagePlace.StagesBeforeHard} to unlock.");
        if (!place.IsEvent && place.Index > request.GetStoryIndex(place.Difficulty) + 1) throw new Refusal("Win the stage before this one first.");
        // Checked before any energy is spent.
        if (start.is_skip) request.FindPass(stage);
    }

    /// <summary>Closed to everybody, by the server's settings.</summary>
    static bool IsClosed(StagePlace place, Consul settings) => place.Stage switch
    {
        "STG_TNM" => !settings.IS_MINI_TOURNAMENT_ENABLE,
        "STG_FSOR" => !settings.IS_PARTNER_TOURNAMENT_ENABLE,
        _ => !place.IsEvent && place.Index >= settings.FIRST_CLOSED_STAGE,
    };
}
