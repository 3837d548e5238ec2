using System.Text.Json;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages;
using Dorvane.Server.Accounts;
using Dorvane.Server.Arena;
using Dorvane.Server.Arena.Relay;
using Dorvane.Server.Players;
using Dorvane.Server.Quests;
using Dorvane.Server.Settings;
using Dorvane.Server.Stages;
using Microsoft.AspNetCore.Http;

namespace Dorvane.Server.Battles;

/// <summary>Starts battles for energy and pays their rewards, once.</summary>
static class BattleEndpoints
{
    const int Won = 2;

    // Kept per pair of players, so that a single attacker can't fill another player's log. Fights against bots stand only in the player's own.
    const int KeptFights = 3, KeptFightsAgainstBots = 30;

    /// <summary>The last move of a live battle may arrive after the report.</summary>
    static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(15);

    const string BattleColumns = "stage_id, opponent_id, is_paid, live_game, is_skip, begun, terms, course";

    /// <param name="begun">In milliseconds.</param>
    /// <param name="terms">What the battle is repeated with. Null for battles that aren't repeated: their report is trusted.</param>
    /// <param name="course">The result of a repeated victory whose report came too soon.</param>
    sealed record Battle(string stage_id, long opponent_id, long is_paid, string live_game, long is_skip, long begun, string? terms, string? course)
    {
        public bool IsPaid => is_paid != 0;

        /// <summary>The player has skipped the fight and only asked for the rewards.</summary>
        public bool IsSkip => is_skip != 0;
        public long BegunSeconds => begun / 1000;
    }

    sealed record Standing(long pvp_score, long arena_shield);

    /// <summary>What the reports of stages and arena fights have in common.</summary>
    sealed record Header(string session_token, int game_mode);

    public static void Map(IEndpointRouteBuilder api)
    {
        api.MapPost("/game/gamestart", Start);
        api.MapPost("/game/gameend", End).WithMetadata(new BeginsLater(), new LongestBody(SealedRequest.Longest + 1000));
    }

    /// <summary>Reads a sealed body, which needs the same checks as any other.</summary>
    static T Read<T>(string report) where T : class
    {
        var read = GameJson.ReadStrictly<T>(report) ?? throw new JsonException();
        return Bounds.FindFault(read) is { } fault ? throw new Refusal(fault) : read;
    }

    static GameStartResponse Start(SealedRequest body, GameRequest request, ServerOptions options, SettingsDocument settings, RelayHub relay)
    {
        var start = Read<GameStartRequest>(Cryptography.Decrypt(body.zip, options.PayloadCipherKey));
        var isStage = start.game_mode == (int)PlayCore.GameMode.Stage;
        // In the arena the stage is only the scenery.
        if (isStage) CheckStage(request, start, settings.Settings);
        else CheckOpponents(request, start);
        if (start.is_skip && !isStage) throw new Refusal("A fight in the arena can't be skipped.");
        var isOwnTeam = start.team_id < 1 || request.Value<bool>("SELECT EXISTS (SELECT 1 FROM team WHERE team_id = @team_id AND user_id = @UserId)", new { start.team_id, request.UserId });
        if (!isOwnTeam) throw Refusal.NotFound("This team");

        var live = isStage ? null : relay.FindBattle(start.pvp_battle_id);
        if (live is not null && live.IsPast(request.UserId)) live = null;
        // Spectators pay nothing and get nothing.
        if (live?.PlayerOf(request.UserId) == 0) return new() { session_token = new() { game_token = AccessToken.Create(), use_enegy = "0" } };

        // A live battle can be over, and paid for, before the player's own client opens it.
        var isPaid = live?.IsPaid(request.UserId) ?? (isStage ? Pay(request, Deeds.StartStage) : live is not null ? Pay(request, Deeds.StartArena) : PayForAbsent(request, start));
        // Arena fights without energy are allowed, but bring no rewards.
        if (isStage && !isPaid) throw new Refusal($"You need {UserStatus.EnergyOfBattle} energy for a battle.");

        // Unpaid fights needn't be checked, and live battles are checked by the relay.
        var terms = isPaid && live is null && !start.is_skip ? request.DrawUp(start, settings.Settings) : null;
        request.LoseLeftFight();
        var token = AccessToken.Create();
        var opponent = live?.OpponentOf(request.UserId) ?? start.FindOpponent();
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
        request.Stored += () =>
        {
            // Not stored when it isn't paid: the player may have used up the energy to save a rank.
            if (isPaid) live?.Pay(request.UserId, true);
            live?.Enter(request.UserId);
        };
        var energy = isPaid ? UserStatus.EnergyOfBattle : 0;
        return new()
        {
            energy_use = energy,
            pvp_battle_id = opponent == 0 ? (int)(request.Now.ToUnixTimeSeconds() % BattleLog.NamesOfBots) : request.UserId,
            session_token = new() { game_token = token, use_enegy = energy.ToString() },
            terms = terms,
        };
    }

    /// <summary>Takes the energy of a battle and counts the deed for quests. False when there is too little energy.</summary>
    static bool Pay(GameRequest request, string deed)
    {
        if (!request.TrySpendEnergy(UserStatus.EnergyOfBattle)) return false;
        request.Count(deed);
        return true;
    }

    /// <summary>Fights against bots and absent players are paid a few times a day. Typing a stage's name in place of a room's code is practice.</summary>
    static bool PayForAbsent(GameRequest request, GameStartRequest start)
    {
        var isPractice = StageLibrary.Create(start.pvp_battle_id) is not null;
        if (isPractice || request.GetArenaEnergy() < 1 || !Pay(request, Deeds.StartArena)) return false;
        request.SpendArenaEnergy();
        return true;
    }

    /// <summary>The game reports that the fight has begun. Before that, the player may never have seen it and can't lose it.</summary>
    public static void SeeFight(this GameRequest request) => request.Execute("UPDATE battle SET is_seen = 1 WHERE user_id = @UserId", new { request.UserId });

    /// <summary>Closing the game during an arena fight counts as a defeat. Live battles are settled by the relay.</summary>
    public static void LoseLeftFight(this GameRequest request)
    {
        var left = request.Find<Battle>($"DELETE FROM battle WHERE user_id = @UserId AND game_mode = @arena AND live_game = '' AND is_seen RETURNING {BattleColumns}",
            new { request.UserId, arena = (int)PlayCore.GameMode.PVP });
        if (left is not null) EndArena(request, (int)left.opponent_id, left.IsPaid, isWon: false, isFlawless: false, left.BegunSeconds);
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
        if (start.is_skip) FindPass(request, stage);
    }

    /// <summary>Closed to everybody, by the server's settings.</summary>
    static bool IsClosed(StagePlace place, Consul settings) => place.Stage switch
    {
        "STG_TNM" => !settings.IS_MINI_TOURNAMENT_ENABLE,
        "STG_FSOR" => !settings.IS_PARTNER_TOURNAMENT_ENABLE,
        _ => !place.IsEvent && place.Index >= settings.FIRST_CLOSED_STAGE,
    };

    static void CheckOpponents(GameRequest request, GameStartRequest start)
    {
        if (start.attacker_id != 0) request.Own(start.attacker_id);
        if (start.defender_id > 0 && start.rival_id > 0 && start.defender_id != start.rival_id) throw new Refusal("You can fight only one opponent at a time.");
        var isKnown = start.defender_id == 0 || Bots.Exist(start.defender_id)
            || request.Value<bool>("SELECT EXISTS (SELECT 1 FROM player WHERE user_id = @defender_id)", new { start.defender_id });
        if (!isKnown) throw Refusal.NotFound("This player");
    }

    static async Task<GameEndResponse> End(
        SealedRequest body, GameRequest request, ServerOptions options, RelayHub relay, Limits limits, HttpContext http, CancellationToken stop)
    {
        var report = Cryptography.Decrypt(body.zip, options.PayloadCipherKey);
        var header = Read<Header>(report);
        var isStage = header.game_mode == (int)PlayCore.GameMode.Stage;
        var (stage, arena) = (isStage ? Read<StageEndRequest>(report) : null, isStage ? null : Read<PvpEndRequest>(report));
        var claim = stage is not null ? new Claim(stage.session_token, stage.game_mode, stage.is_passed, stage.seed, stage.choices)
            : new Claim(arena!.session_token, arena.game_mode, arena.battle_result == Won, arena.seed, arena.choices);
        // Every check that can refuse the report comes before the battle is repeated. Otherwise a program could have its choices tried out and go on fighting:
        // even the time that the repetition takes tells how it went.
        request.LookForAnswer();
        // Null when the battle is over already.
        var open = FindReported();
        if (open is not null && stage is not null) CheckReport(stage, open);
        var live = open is { live_game.Length: > 0 } ? await FindLive(request, open.live_game, relay, stop) : null;
        var course = live is null ? await request.Repeat(claim, http, options, limits) : null;

        // A repeated battle is over, even if the client has disconnected.
        await request.Begin(writes: true, open is null ? stop : default);
        var battle = FindReported() ?? throw new Refusal("This battle is over.");
        if (claim.IsWon && battle.course is { } known) course = GameJson.Read<Course>(known);
        if (options.IsAlone && course?.IsTooSoon(request.Now, battle.begun) == true)
        {
            request.Execute("UPDATE battle SET course = @course WHERE user_id = @UserId", new { course = GameJson.Write(course), request.UserId });
            request.Commit();
            throw new Refusal("Nobody wins this battle in so short a time.");
        }
        request.Execute("DELETE FROM battle WHERE user_id = @UserId", new { request.UserId });
        if (live is not null) return new() { rewards = EndLive(request, live)[request.UserId] };
        if (course is not null) TakeUsedItems(request, course, battle.terms!);
        return new() { rewards = stage is not null ? EndStage(request, battle, stage, course, options) : EndArena(request, battle, arena!, course, options) };

        Battle? FindReported() => request.Find<Battle>($"SELECT {BattleColumns} FROM battle WHERE user_id = @UserId AND token = @Token AND game_mode = @Mode",
            new { request.UserId, claim.Token, claim.Mode });
    }

    static void CheckReport(StageEndRequest end, Battle open)
    {
        if (end.stage_id != open.stage_id) throw new Refusal("This battle was fought somewhere else.");
        // Only the tutorial can be won without points, by leaving it.
        if (end is { is_passed: true, score: 0, choices: null } && !open.IsSkip && !StageLibrary.Create(open.stage_id)!.hasTutorial)
            throw new Refusal("A fight can be skipped only before it begins.");
    }

    /// <summary>When the player has sold them during the battle, the victory doesn't count and can't be reported again.</summary>
    static void TakeUsedItems(GameRequest request, Course course, string terms)
    {
        try
        {
            request.TakeUsedItems(course, terms);
        }
        catch (Refusal)
        {
            request.Commit();
            throw;
        }
    }

    /// <summary>
    /// Refuses a victory that the server can't repeat, and ends the battle. The game's built-in server accepts it all the same:
    /// it has a single player, so nobody else loses by it, and the difference is a fault of the game.
    /// </summary>
    static void Doubt(GameRequest request, Battle battle, string? choices, ServerOptions options)
    {
        if (!options.IsAlone)
        {
            Console.Error.WriteLine($"The server can't repeat this victory on {battle.stage_id}: {choices ?? "the report tells of no choices"}. It counts all the same.");
            return;
        }
        request.Commit();
        throw new Refusal(choices is null ? "Your game doesn't tell how this battle was won, so it doesn't count. Please update the new version."
            : "The server has repeated this battle, and it wasn't won. So it doesn't count.");
    }

    /// <summary>The live battle that a report is about, once it is decided.</summary>
    static async Task<LiveRecord> FindLive(GameRequest request, string game, RelayHub relay, CancellationToken stop)
    {
        // Only the relay knows who has won. It forgets that at a restart, and then another battle can have the same room.
        if (relay.FindBattle(game) is not { } live || live.PlayerOf(request.UserId) == 0) throw new Refusal("The server has lost sight of this battle. It counts for nobody.");
        if (live.GetWinner() is null)
        {
            request.Rest();
            await Task.WhenAny(live.End, Task.Delay(LongestWait, stop));
        }
        return live.GetWinner() is not null ? live : throw new Refusal("This battle isn't over yet.");
    }

    static Reward EndStage(GameRequest request, Battle battle, StageEndRequest end, Course? course, ServerOptions options)
    {
        if (!end.is_passed) return new();
        var stage = StageCatalogue.Find(battle.stage_id)!;
        // The tutorial and matches against bots can use the record of a stage, but don't count as winning it.
        var isStageItself = stage.stageId == battle.stage_id;
        var isLesson = StageLibrary.Create(battle.stage_id)!.hasTutorial;
        var isFirstLesson = isLesson && request.Execute("UPDATE player SET has_learned = 1 WHERE user_id = @UserId AND NOT has_learned", new { request.UserId }) > 0;
        if (course is null && battle.terms is not null && !isFirstLesson)
        {
            // The tutorial can be left early, but is paid only once then.
            if (isLesson) return new();
            Doubt(request, battle, end.choices, options);
        }
        var finds = StageCatalogue.GetFinds(stage);
        var reward = new Reward
        {
            user_exp = stage.extReward * (100 + TakeBoost(request)) / 100,
            qel = stage.qelReward,
            grit = stage.gritReward,
            dv = stage.dvReward,
            items = [Awards.Thing(finds.Drops[Random.Shared.Next(finds.Drops.Length)])],
        };
        if (battle.IsSkip && FindPass(request, stage) is { } pass) request.Take(pass, 1);
        // A skipped stage brings no points.
        else if (isStageItself && !battle.IsSkip)
        {
            if (!HasWon(request, stage)) AddFirst(reward, finds.First);
            request.Execute("""
                INSERT INTO score (stage_id, user_id, score, wave_no, progress, reached) VALUES (@stageId, @UserId, @score, @wave, @progress, @now)
                ON CONFLICT DO UPDATE SET score = excluded.score, wave_no = excluded.wave_no, progress = excluded.progress, reached = excluded.reached WHERE excluded.score > score
                """, new
            {
                stage.stageId,
                request.UserId,
                score = course?.Score ?? Math.Min(end.score, StageCatalogue.MostScore(stage)),
                wave = course?.Wave ?? end.wave,
                progress = course?.Progress ?? end.progress,
                now = request.Now.ToUnixTimeSeconds(),
            });
            request.AdvanceStory(StagePlace.Find(stage.stageId)!);
        }

        request.Count(Deeds.ClearStage);
        return Pay(request, reward);
    }

    /// <summary>Pays a battle's reward and counts it for quests.</summary>
    static Reward Pay(GameRequest request, Reward reward)
    {
        request.Count(Deeds.EarnExp, reward.user_exp ?? 0);
        request.Count(Deeds.EarnGrit, (int)(reward.grit ?? 0));
        // At the highest level, experience still counts for quests but isn't paid.
        if (request.GetStatus().level >= UserStatus.HighestLevel) reward.user_exp = null;
        return request.Award(reward);
    }

    static bool HasWon(GameRequest request, Stage stage) =>
        request.Value<bool>("SELECT EXISTS (SELECT 1 FROM score WHERE stage_id = @stageId AND user_id = @UserId)", new { stage.stageId, request.UserId });

    /// <summary>Adds the rewards of a first victory. Money is added to the battle's own, so that the player sees one sum.</summary>
    static void AddFirst(Reward reward, (int Item, int Amount)[] first)
    {
        foreach (var thing in first)
            if (thing.Item == Item.Qel) reward.qel += thing.Amount;
            else if (thing.Item == Item.Dv) reward.dv += thing.Amount;
            else if (thing.Item == Item.Grit) reward.grit += thing.Amount;
            else reward.items.Add(Awards.Thing(thing));
    }

    /// <summary>Checks that the stage can be skipped, and returns the pass that this takes; null when a frame allows it for free.</summary>
    static Item? FindPass(GameRequest request, Stage stage)
    {
        if (StagePlace.Find(stage.stageId)!.IsEvent) throw new Refusal("An event can't be skipped.");
        if (!HasWon(request, stage)) throw new Refusal("Win this stage once before you skip it.");
        if (FrameEndpoints.GetFrames(request).Exists(frame => frame.CanSkip)) return null;
        return request.FindItem(Item.SkipPass) ?? throw new Refusal("You need a skip pass for this.");
    }

    /// <summary>Uses up one battle of a booster and returns what it adds to the experience, in per cent.</summary>
    static int TakeBoost(GameRequest request) => request.Find<int>("""
        UPDATE player SET boost_battles = boost_battles - 1 WHERE user_id = @UserId AND boost_battles > 0 RETURNING boost_percent
        """, new { request.UserId });

    static Reward EndArena(GameRequest request, Battle battle, PvpEndRequest end, Course? course, ServerOptions options)
    {
        var (opponent, isWon) = ((int)battle.opponent_id, end.battle_result == Won);
        if (isWon && course is null && battle.terms is not null)
        {
            if (options.IsAlone) EndArena(request, opponent, battle.IsPaid, isWon: false, isFlawless: false, battle.BegunSeconds);
            Doubt(request, battle, end.choices, options);
        }
        return EndArena(request, opponent, battle.IsPaid, isWon, course?.IsFlawless ?? end.is_flawless_victory != 0, battle.BegunSeconds);
    }

    /// <summary>Pays both players by the relay's result with the first report, so that nobody can avoid a defeat by not reporting it.</summary>
    static IReadOnlyDictionary<int, Reward> EndLive(GameRequest request, LiveRecord live)
    {
        if (live.Rewards is { } known) return known;
        var (asker, rewards) = (request.UserId, new Dictionary<int, Reward>());
        foreach (var player in (int[])[1, 2])
        {
            var (user, isWon) = (live.UserOf(player), player == live.End.Result);
            request.ActAs(user);
            // A player whose client hasn't opened the battle yet pays now. A defeat counts without energy too.
            var isPaid = live.IsPaid(user) ?? (Pay(request, Deeds.StartArena) || !isWon);
            if (isWon && isPaid && !live.IsFought) isPaid = PayForUnfought(request);
            rewards[user] = EndArena(request, live.OpponentOf(user), isPaid, isWon, isWon && live.IsFlawless);
            request.Stored += () => live.Pay(user, isPaid);
        }
        request.ActAs(asker);
        request.Stored += () => live.Rewards = rewards;
        return rewards;
    }

    /// <summary>An opponent who gives up at once can be a friend, so only a few such victories are paid each day. Further ones are practice and cost no energy.</summary>
    static bool PayForUnfought(GameRequest request)
    {
        if (request.TryCountGift()) return true;
        request.AddEnergy(UserStatus.EnergyOfBattle);
        return false;
    }

    /// <param name="begun">When the battle began, in seconds; 0 when unknown.</param>
    static Reward EndArena(GameRequest request, int opponent, bool isPaid, bool isWon, bool isFlawless, long begun = 0)
    {
        var (before, shield) = request.Find<Standing>("SELECT pvp_score, arena_shield FROM player WHERE user_id = @UserId", new { request.UserId })!;
        var (score, reward) = (before, new Reward());
        // Unpaid fights are practice and aren't logged.
        if (isPaid)
        {
            (score, shield) = Ladder.After(isWon, (int)before, (int)shield);
            request.Execute("UPDATE player SET pvp_score = @score, arena_shield = @shield WHERE user_id = @UserId", new { score, shield, request.UserId });
            WriteLog(request, opponent, isWon, (int)(score - before), isFlawless, begun);
            if (isWon)
            {
                request.Count(Deeds.WinArena);
                reward = Pay(request, Ladder.PayForVictory((int)before));
            }
        }
        (reward.pvp_score, reward.pvp_rank, reward.pvp_shield) = ((int)score, request.GetArenaRank((int)score), (int)shield);
        return reward;
    }

    static void WriteLog(GameRequest request, int opponent, bool isWon, int points, bool isFlawless, long begun) => request.Execute("""
        INSERT INTO battle_log (attacker_id, defender_id, battle_result, earn_point, is_flawless_victory, time) VALUES (@UserId, @opponent, @result, @points, @isFlawless, @time);
        DELETE FROM battle_log WHERE log_id IN
            (SELECT log_id FROM battle_log WHERE attacker_id = @UserId AND defender_id = @opponent ORDER BY log_id DESC LIMIT -1 OFFSET @kept)
        """, new
    {
        request.UserId,
        opponent,
        result = isWon ? Won : 0,
        points,
        isFlawless,
        // The log names bots by the time at which the fight began.
        time = opponent == 0 && begun > 0 ? begun : request.Now.ToUnixTimeSeconds(),
        kept = opponent == 0 ? KeptFightsAgainstBots : KeptFights,
    });
}
