/*
 * Tests the arena's rewards, ranks, matchmaking and leaderboard, mostly through requests to a
 * server, while the rules in Ladder and Bots are called directly. LonePlayer.SignIn gives a test
 * its player. Write then changes the database by SQL to reach a state that would take many fights,
 * and the replies to later requests are compared with it. An UPDATE without WHERE hits all rows of
 * its table, which matters as soon as a test adds a second account. The expected scores rest on 3
 * points for a victory and 3 lost for a defeat that the shield doesn't absorb.
 */
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Server.Arena;

namespace Dorvane.Server.Tests.Arena;

public class ArenaTests
{
    static Task<UserStatusResponse> GetStatus(LonePlayer player) => player.Get<UserStatusResponse>("game/user/status");

    [Fact]
    public async Task Ten_arena_fights_against_absent_players_are_rewarded_each_day()
    {
        await using var player = await LonePlayer.SignIn();
        // The energy suffices for all twelve fights, so only the daily limit can stop the rewards.
        // With an empty wallet, the final balance is the sum of the rewards.
        player.Write("UPDATE player SET energy = 1000, qel = 0");
        for (var fight = 0; fight < 12; fight++) await player.Http.WinAgainst(0);
        Assert.Equal(10 * 80, (await player.Get<Wallet>("game/user/wallet")).qel);
        var status = (await GetStatus(player)).user_status!;
        // Ten of the twelve fights count: each takes 10 energy and gives 3 points and 5 tokens.
        // The last two change none of these values.
        Assert.Equal((900, 0, 30, 50), (status.current_energy, status.pvp.pvp_energy, status.pvp.pvp_score, status.pvp.pvp_token));

        player.Time.Pass(seconds: 24 * 3600);
        Assert.Equal(10, (await GetStatus(player)).user_status!.pvp.pvp_energy);
        // Typing a stage's name in place of a room's code starts a practice fight.
        Assert.Equal("0", (await (await player.Http.Start(new(2, "PVP", 0, 0, 0, "STG001_1"))).Read<GameStartResponse>()).session_token.use_enegy);
    }

    [Fact]
    public async Task Closing_the_game_during_an_arena_fight_counts_as_a_defeat()
    {
        await using var player = await LonePlayer.SignIn();
        // Without a shield, a defeat shows in the score at once.
        player.Write("UPDATE player SET pvp_score = 30, arena_shield = 0");
        await player.Http.Open(new(2, "PVP", 0, 0, 0, ""));
        // A refused start doesn't end the current fight.
        await player.Http.Start(new(1, "STG001_9", 0, 0, 0, ""));
        Assert.Equal(30, await GetScore());
        // Starting another fight ends the open one as a defeat, so the score falls from 30 to 27.
        // The stage itself gives no arena points.
        await player.Http.Win("STG001_1");
        Assert.Equal(27, await GetScore());
        await player.Http.WinAgainst(0);
        Assert.Equal(30, await GetScore());
        // The victory has added to the shield, which could hide the next defeat.
        player.Write("UPDATE player SET arena_shield = 0");
        await player.Http.Open(new(2, "PVP", 0, 0, 0, ""));
        // Signing in twice must count the abandoned fight only once: 27, not 24.
        for (var start = 0; start < 2; start++) await player.SignInAgain();
        Assert.Equal(27, await GetScore());

        async Task<int> GetScore() => (await GetStatus(player)).user_status!.pvp.pvp_score;
    }

    /// <summary>The log would praise it in gold.</summary>
    [Fact]
    public async Task A_defeat_is_never_flawless()
    {
        await using var player = await LonePlayer.SignIn();
        var token = await player.Http.Open(new(2, "PVP", 0, 0, 0, ""));
        // The report contradicts itself on purpose: a lost battle that claims to be flawless.
        await player.Http.Tell(Reports.Seal(new PvpEndRequest(token, 2, 0, battle_result: 0, [], 0, is_flawless_victory: 1)));
        Assert.False(Assert.Single((await player.Get<BattleLogResponse>("pvp/battle-log")).battle_log).is_flawless_victory);
    }

    /// <summary>25 defeats in the lowest rank, 8 in the diamond ranks.</summary>
    [Theory]
    [InlineData(10, 25)]
    [InlineData(150, 8)]
    public void The_shield_absorbs_some_defeats_before_the_score_drops(int score, int defeats)
    {
        var (now, shield) = (score, PVP.FullShield);
        // Each result is fed into the next call, so the shield runs down while the score stays.
        // One defeat more then costs 3 points.
        for (var defeat = 0; defeat < defeats; defeat++) (now, shield) = Ladder.After(isWon: false, now, shield);
        Assert.Equal(score, now);
        Assert.Equal(score - 3, Ladder.After(isWon: false, now, shield).Score);
        Assert.Equal((score + 3, shield + 450), Ladder.After(isWon: true, now, shield));
        // A victory adds 450 to a worn shield, but never lifts it above the full one.
        Assert.Equal(PVP.FullShield, Ladder.After(isWon: true, now, PVP.FullShield).Shield);
    }

    [Fact]
    public async Task Matchmaking_finds_a_similar_score_and_uses_the_opponents_defence_team()
    {
        await using var player = await LonePlayer.SignIn();
        var fighter = await player.GetFighter();
        // The score puts the player on top of the board. The attacking team has two fighters and
        // the defending one a single fighter, so their number tells which team was used. The
        // second fighter is assumed to have the id after the first.
        player.Write($"""
            UPDATE player SET pvp_score = 100000;
            INSERT INTO team (team_id, user_id, name, fighter_1, fighter_2)
            VALUES (1, {player.Id}, '', {fighter.fighter_id}, {fighter.fighter_id + 1}), (2, {player.Id}, '', {fighter.fighter_id}, NULL);
            UPDATE player SET current_team_id = 1, defender_team_id = 2
            """);
        // Index 0 is the player, so index 1 is the nearest score below.
        var next = (await player.Get<PVPLeaderboardResponse>("pvp/leaderboard")).scores[1];
        Assert.Equal(next.user, (await Find(null)).opponent_user_id);
        var own = $"player{player.Id}@dorvane.local";
        Assert.Single((await player.Ask<MatchMakingResponse>("pvp/match-making", new MatchMakingRequest(own, $"player{next.user}@dorvane.local"))).attacker!.fighters);
        // Both sides would be the same fighters.
        Assert.Equal("A team can't fight itself.", (await Find(own)).error);
        Assert.Equal("A team can't fight itself.", await player.Refusal("pvp/match-making", new MatchMakingRequest(own, own)));

        Task<FindMatchResponse> Find(string? email) => player.Ask<FindMatchResponse>("pvp/find-match", new FindMatchRequest(email));
    }

    /// <summary>A single fighter may reach nobody, so that fight couldn't be lost.</summary>
    [Fact]
    public async Task Matchmaking_leaves_out_players_with_a_single_fighter()
    {
        await using var player = await LonePlayer.SignIn();
        using var http = await Requests.SignIn(new Uri(player.Http.BaseAddress!, "/"), new string('r', 40));
        var rival = (await http.Get<UserInfo>("game/user")).userId;
        var fighter = (await http.Get<FightersResponse>($"game/user/inventory/{rival}")).fighters[0].fighter_id;
        // The update gives both accounts the same score, so the rival would be the nearest
        // opponent if the team had enough fighters.
        player.Write($"""
            UPDATE player SET pvp_score = 100000;
            DELETE FROM team WHERE user_id = {rival};
            INSERT INTO team (user_id, name, fighter_1) VALUES ({rival}, '', {fighter});
            """);
        Assert.NotEqual(rival, await FindNearest());
        // Only the second fighter is added, so nothing but the size of the team can explain the
        // different result.
        player.Write($"UPDATE team SET fighter_2 = {fighter + 1} WHERE user_id = {rival}");
        Assert.Equal(rival, await FindNearest());

        async Task<int> FindNearest() => (await player.Ask<FindMatchResponse>("pvp/find-match", new FindMatchRequest(null))).opponent_user_id;
    }

    /// <summary>Otherwise the best players could win against the weakest team of all.</summary>
    [Fact]
    public async Task Bots_fight_only_players_of_a_similar_rank()
    {
        await using var player = await LonePlayer.SignIn();
        player.Write("UPDATE player SET energy = 1000, pvp_score = 400");
        // A bot can be named as the opponent or as the rival, and the limit must hold for both
        // ways.
        foreach (var start in (GameStartRequest[])[new(2, "PVP", 0, 0, BotIds.First, ""), new(2, "PVP", 0, 0, 0, "", rival_id: BotIds.First)])
            Assert.Equal("Neon Ferret only fights players of a similar rank.", (await (await player.Http.Start(start)).Read<GameStartResponse>()).error);
        // Whoever the list offers must also be accepted by the start, so both have to agree on
        // which ranks are similar.
        foreach (var opponent in (await player.Get<MatchListResponse>("pvp/find-match-list")).opponent_list)
            Assert.Null((await (await player.Http.Start(new(2, "PVP", 0, 0, opponent.opponent_user_id, ""))).Read<GameStartResponse>()).error);
    }

    [Fact]
    public async Task A_player_found_by_address_has_the_same_rank_as_on_the_board()
    {
        await using var player = await LonePlayer.SignIn();
        player.Write("UPDATE player SET pvp_score = 50");
        var board = (await player.Get<PVPLeaderboardResponse>("pvp/leaderboard")).scores;
        // The fourth on the board is a bot, because the player is alone on the server.
        PVPUserScore[] rows = [board[3], board.Find(score => score.user == player.Id)!];
        var found = await player.Ask<MatchMakingResponse>("pvp/match-making", new MatchMakingRequest($"player{rows[0].user}@dorvane.local", $"player{rows[1].user}@dorvane.local"));
        Assert.Equal(rows.Select(static row => (int?)row.pvp_rank), [found.attacker!.pvp_rank, found.defender!.pvp_rank]);
    }

    [Fact]
    public void The_fighters_of_bots_are_no_rarer_than_others_can_be() =>
        Assert.All(Bots.Rivals.SelectMany(static bot => bot.Fighters), static fighter => Assert.InRange(fighter.rarity_id, (int)Fighter.Rarity.Common, (int)Fighter.Rarity.Legendary));

    /// <summary>Screens that only show names needn't load fifty pictures and teams.</summary>
    [Theory]
    [InlineData("", true)]
    [InlineData("?pictures=false", false)]
    public async Task The_board_has_pictures_and_teams_unless_they_are_not_wanted(string wish, bool hasPictures)
    {
        await using var player = await LonePlayer.SignIn();
        player.Write("UPDATE player SET pvp_score = 100000; UPDATE user SET profile_image = 'picture'");
        var board = (await player.Get<PVPLeaderboardResponse>("pvp/leaderboard" + wish)).scores;
        // The picture is checked on the player's own row, but the teams on the row below.
        Assert.Equal((player.Id, hasPictures, hasPictures), (board[0].user, board[0].profile_image.Length > 0, board[1].teams.Count > 0));
    }

    /// <summary>Scores are counted in a table of their own, which has to follow every change of a player.</summary>
    [Fact]
    public async Task A_players_rank_follows_every_change_of_scores()
    {
        await using var player = await LonePlayer.SignIn();
        player.Write("UPDATE player SET pvp_score = 10000");
        var places = new List<int>();
        foreach (var change in (string[])
        [
            "INSERT INTO user (user_id, username, secret, created) VALUES (97, 'a', '', 0), (98, 'b', '', 0), (99, 'c', '', 0)",
            "INSERT INTO player (user_id, energy, energy_time, pvp_score) VALUES (97, 0, 0, 10000), (98, 0, 0, 10001), (99, 0, 0, 20000)",
            "UPDATE player SET pvp_score = 10002 WHERE user_id = 97",
            "UPDATE player SET pvp_score = 0 WHERE user_id = 98",
            "DELETE FROM user WHERE user_id = 99",
        ])
        {
            player.Write(change);
            places.Add((await GetStatus(player)).user_status!.pvp.pvp_rank);
        }
        // The rank is one more than the number of higher scores. New users without a player row
        // change nothing (1), then 10001 and 20000 are higher, but the equal 10000 isn't (3).
        // Raising 97 adds one (4), and dropping 98 removes one (3). Deleting only the user 99 must
        // also take its player row out of the count (2).
        Assert.Equal([1, 3, 4, 3, 2], places);
    }
}
