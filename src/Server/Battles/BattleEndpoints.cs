using System.Text.Json;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using Dorvane.Server.Arena;
using Dorvane.Server.Players;
using Dorvane.Server.Stages;

namespace Dorvane.Server.Battles;

/// <summary>Opens a battle for energy and pays for its end, once.</summary>
static class BattleEndpoints
{
    const int Won = 2;

    sealed record Battle(long battle_id, string token, long game_mode, string stage_id, long opponent_id, long is_paid)
    {
        public bool IsPaid => is_paid != 0;
    }

    /// <summary>What the reports of both kinds of battle begin with.</summary>
    sealed record Header(string session_token, int game_mode);

    public static void Map(IEndpointRouteBuilder api)
    {
        api.MapPost("/game/gamestart", Start);
        api.MapPost("/game/gameend", End);
    }

    static T Read<T>(string report) where T : class => GameJson.Read<T>(report) ?? throw new JsonException();

    static GameStartResponse Start(SealedRequest body, GameRequest request, ServerOptions options)
    {
        var start = Read<GameStartRequest>(Cryptography.Decrypt(body.zip, options.PayloadCipherKey));
        var isStage = start.game_mode == (int)PlayCore.GameMode.Stage;
        // In the arena the stage is only the ground that people stand on.
        if (isStage && StageCatalogue.Find(start.stage_id) is null) throw Refusal.NotFound("This stage");

        var isPaid = request.TrySpendEnergy(StageCatalogue.EnergyCost);
        // The arena is open to the tired too, but pays them nothing.
        if (isStage && !isPaid) throw new Refusal($"You need {StageCatalogue.EnergyCost} energy for a battle.");

        var token = AccessToken.Create();
        var battle = request.Value<int>("""
            INSERT OR REPLACE INTO battle (user_id, token, game_mode, stage_id, opponent_id, is_paid)
            VALUES (@UserId, @token, @game_mode, @stage_id, @opponent, @isPaid) RETURNING battle_id
            """, new { request.UserId, token, start.game_mode, start.stage_id, opponent = start.defender_id == request.UserId ? 0 : start.defender_id, isPaid });
        var energy = isPaid ? StageCatalogue.EnergyCost : 0;
        return new() { energy_use = energy, pvp_battle_id = battle, session_token = new() { game_token = token, use_enegy = energy.ToString() } };
    }

    static GameEndResponse End(SealedRequest body, GameRequest request, ServerOptions options)
    {
        var report = Cryptography.Decrypt(body.zip, options.PayloadCipherKey);
        var header = Read<Header>(report);
        var battle = request.Find<Battle>("""
            DELETE FROM battle WHERE user_id = @UserId AND token = @session_token AND game_mode = @game_mode
            RETURNING battle_id, token, game_mode, stage_id, opponent_id, is_paid
            """, new { request.UserId, header.session_token, header.game_mode }) ?? throw new Refusal("This battle is over.");
        return new()
        {
            rewards = header.game_mode == (int)PlayCore.GameMode.Stage
                ? EndStage(request, battle, Read<StageEndRequest>(report))
                : EndArena(request, battle, Read<PvpEndRequest>(report)),
        };
    }

    static Reward EndStage(GameRequest request, Battle battle, StageEndRequest end)
    {
        if (end.stage_id != battle.stage_id) throw new Refusal("This battle was fought somewhere else.");
        if (!end.is_passed) return new();
        var stage = StageCatalogue.Find(battle.stage_id)!;
        // A lesson or a match against bots can borrow the record of a stage; it neither counts as that stage nor leads on from it.
        if (stage.stageId == battle.stage_id)
        {
            // Whoever skips the fight brings no points, and must have won it before.
            var isKnown = request.Value<int>("SELECT count(*) FROM score WHERE stage_id = @stageId AND user_id = @UserId", new { stage.stageId, request.UserId }) > 0;
            if (end.score <= 0 && !isKnown) throw new Refusal("Win this stage once before you skip it.");
            request.Execute("""
                INSERT INTO score (stage_id, user_id, score, wave_no, progress) VALUES (@stageId, @UserId, @score, @wave, @progress)
                ON CONFLICT DO UPDATE SET score = excluded.score, wave_no = excluded.wave_no, progress = excluded.progress WHERE excluded.score > score
                """, new { stage.stageId, request.UserId, end.score, end.wave, progress = Math.Clamp(end.progress, 0, 100) });
            request.AdvanceStory(StagePlace.Find(stage.stageId)!);
        }

        var exp = stage.extReward * (100 + TakeBoost(request)) / 100;
        request.EarnExp(exp);
        request.Earn("QEL", stage.qelReward);
        request.Earn("GRIT", stage.gritReward);
        request.Earn("DV", stage.dvReward);
        return new Reward { user_exp = exp, qel = stage.qelReward, grit = stage.gritReward, dv = stage.dvReward, items = [Drop(request, stage)] };
    }

    /// <summary>What a booster adds to the experience of this battle, in per cent.</summary>
    static int TakeBoost(GameRequest request) => request.Find<int>("""
        UPDATE player SET boost_battles = boost_battles - 1 WHERE user_id = @UserId AND boost_battles > 0 RETURNING boost_percent
        """, new { request.UserId });

    /// <summary>One of the things that the stage is known for.</summary>
    static Item Drop(GameRequest request, Stage stage)
    {
        var item = MasterItemData.Find(stage.itemRewards[Random.Shared.Next(stage.itemRewards.Count)])!.Copy();
        item.amount = 1;
        request.Give(item.item_id, 1);
        return item;
    }

    static Reward EndArena(GameRequest request, Battle battle, PvpEndRequest end)
    {
        var isWon = end.battle_result == Won;
        var old = request.Value<int>("SELECT pvp_score FROM player WHERE user_id = @UserId", new { request.UserId });
        var score = battle.IsPaid ? Math.Max(0, old + Ladder.PointsFor(isWon)) : old;
        request.Execute("UPDATE player SET pvp_score = @score WHERE user_id = @UserId", new { score, request.UserId });
        request.Execute("""
            INSERT INTO battle_log (attacker_id, defender_id, battle_result, earn_point, is_flawless_victory, time)
            VALUES (@UserId, @opponent_id, @result, @points, @isFlawless, @now)
            """, new
        {
            request.UserId,
            battle.opponent_id,
            result = isWon ? Won : 0,
            points = score - old,
            isFlawless = end.is_flawless_victory != 0,
            now = request.Now.ToUnixTimeSeconds(),
        });

        var reward = new Reward { pvp_score = score, pvp_rank = request.GetArenaRank(score) };
        if (!isWon || !battle.IsPaid) return reward;
        (reward.qel, reward.user_exp, reward.rewards_point) = (80, 20, 5);
        request.Earn("QEL", 80);
        request.EarnExp(20);
        request.Earn("PVP_TOKEN", 5);
        return reward;
    }
}
