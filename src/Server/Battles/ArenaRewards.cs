using Dorvane.Rules.Battle;
using Dorvane.Server.Arena;
using Dorvane.Server.Arena.Relay;
using Dorvane.Server.Players;
using Dorvane.Server.Quests;

namespace Dorvane.Server.Battles;

/// <summary>What a fight in the arena changes for its players: rank, rewards and the log.</summary>
static class ArenaRewards
{
    // Kept per pair of players, so that a single attacker can't fill another player's log. Fights against bots stand only in the player's own.
    const int KeptFights = 3, KeptFightsAgainstBots = 30;

    sealed record Standing(long pvp_score, long arena_shield);

    /// <summary>Closing the game during an arena fight counts as a defeat. Live battles are settled by the relay.</summary>
    public static void LoseLeftFight(this GameRequest request)
    {
        var left = request.Find<OpenBattle>($"DELETE FROM battle WHERE user_id = @UserId AND game_mode = @arena AND live_game = '' RETURNING {OpenBattle.Columns}",
            new { request.UserId, arena = (int)PlayCore.GameMode.PVP });
        if (left is not null) Settle(request, (int)left.opponent_id, left.IsPaid, isWon: false, isFlawless: false, left.BegunSeconds);
    }

    public static Reward EndArena(this GameRequest request, OpenBattle battle, PvpEndRequest end, Course? course, ServerOptions options)
    {
        var (opponent, isWon) = ((int)battle.opponent_id, end.battle_result == BattleLog.Won);
        if (isWon && course is null && battle.terms is not null)
        {
            // The report is refused below, and a fight that wasn't won is lost.
            if (options.IsShared) Settle(request, opponent, battle.IsPaid, isWon: false, isFlawless: false, battle.BegunSeconds);
            request.RefuseUnproven(battle, end.choices, options);
        }
        return Settle(request, opponent, battle.IsPaid, isWon, isWon && (course?.IsFlawless ?? end.is_flawless_victory != 0), battle.BegunSeconds);
    }

    /// <summary>Pays both players by the relay's result with the first report, so that nobody can avoid a defeat by not reporting it.</summary>
    public static IReadOnlyDictionary<int, Reward> EndLive(this GameRequest request, LiveRecord live)
    {
        if (live.Rewards is { } known) return known;
        var (asker, rewards) = (request.UserId, new Dictionary<int, Reward>());
        // A winner without energy gains nothing, so the other player loses nothing.
        var winner = live.UserOf(live.End.Result);
        request.ActAs(winner);
        var isPractice = live.IsIdleVictory || live.IsTired(winner) || request.GetEnergy() < UserStatus.EnergyOfBattle;
        foreach (var player in (int[])[1, 2])
        {
            var (user, isWon) = (live.UserOf(player), player == live.End.Result);
            request.ActAs(user);
            // An opponent who gives up at once can be a friend, so only a few such victories are paid each day.
            var counts = !isPractice && !live.IsTired(user) && (!isWon || live.IsFought || request.TryCountGift());
            // A defeat counts without energy too.
            var isPaid = counts && (request.PayForBattle(Mission.StartArena) || !isWon);
            rewards[user] = Settle(request, live.OpponentOf(user), isPaid, isWon, isWon && live is { IsFought: true, IsFlawless: true });
        }
        request.ActAs(asker);
        request.Stored += () => live.Rewards = rewards;
        return rewards;
    }

    /// <summary>Changes the rank of one player, pays and logs. Whether the fight was won is decided before.</summary>
    /// <param name="begun">When the battle began, in seconds; 0 when unknown.</param>
    static Reward Settle(GameRequest request, int opponent, bool isPaid, bool isWon, bool isFlawless, long begun = 0)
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
                request.Count(Mission.WinArena);
                reward = request.AwardVictory(Ladder.PayForVictory((int)before));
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
        result = isWon ? BattleLog.Won : 0,
        points,
        isFlawless,
        // The log names bots by the time at which the fight began.
        time = opponent == 0 && begun > 0 ? begun : request.Now.ToUnixTimeSeconds(),
        kept = opponent == 0 ? KeptFightsAgainstBots : KeptFights,
    });
}
