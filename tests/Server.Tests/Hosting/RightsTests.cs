/*
 * Checks over HTTP what a running server refuses, limits or pays: sign-ins, locked areas, skipped
 * stages, rewards, battle logs and uploads. xUnit makes a new instance for each test, so the
 * fields are shared only within one test. InitializeAsync starts a server on an empty folder and
 * signs in one player, whose client most tests then use, and DisposeAsync takes both away again.
 * Tests that move the clock or write to the database go through a LonePlayer instead. A refusal
 * shows either in the status code or in the text that Error reads from the reply.
 */
using System.Net;
using System.Net.Http.Json;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using SkiaSharp;

namespace Dorvane.Server.Tests.Hosting;

/// <summary>What players may do, and how often.</summary>
public sealed class RightsTests : IAsyncLifetime
{
    /// <summary>
    /// Two tests write a settings.json in here while the server is already running, so it has to
    /// heed the file without a restart.
    /// </summary>
    readonly string _folder = Directory.CreateTempSubdirectory("dorvane").FullName;
    GameServer _server = null!;
    HttpClient _http = null!;

    /// <summary>
    /// A constructor can't await, so the two fields above stay null until xUnit has called this,
    /// which it does before the test.
    /// </summary>
    public async Task InitializeAsync()
    {
        _server = await GameServer.StartAsync(new ServerOptions { DataFolder = _folder });
        _http = await _server.SignIn('r');
    }

    /// <summary>
    /// The server has to stop first, because the folder holds its data.
    /// </summary>
    public async Task DisposeAsync()
    {
        await _server.DisposeAsync();
        Directory.Delete(_folder, recursive: true);
    }

    /// <summary>
    /// Null means that the reply names no error. The status code isn't looked at, so tests that
    /// care about it have to check it themselves.
    /// </summary>
    static async Task<string?> Error(HttpResponseMessage reply) => (await reply.Read<CommonResponse>()).error;

    [Fact]
    public async Task Requests_without_a_valid_token_are_refused()
    {
        _http.DefaultRequestHeaders.Authorization = new("Bearer", "guessed");
        Assert.Equal(HttpStatusCode.Unauthorized, (await _http.GetAsync("game/user/wallet")).StatusCode);
    }

    /// <summary>
    /// The request on day 29 also shows that using a sign-in doesn't prolong it: the next one comes
    /// only two days later, on day 31, and is refused.
    /// </summary>
    [Fact]
    public async Task A_sign_in_ends_by_itself_after_a_month()
    {
        await using var player = await LonePlayer.SignIn();
        player.Time.Pass(TimeSpan.FromDays(29));
        Assert.Equal(HttpStatusCode.OK, (await player.Http.GetAsync("game/user/wallet")).StatusCode);
        player.Time.Pass(TimeSpan.FromDays(2));
        Assert.Equal(HttpStatusCode.Unauthorized, (await player.Http.GetAsync("game/user/wallet")).StatusCode);
    }

    [Fact]
    public async Task Signing_out_ends_only_the_devices_own_session()
    {
        // The same letter as in InitializeAsync, so this is a second session of the same player.
        var other = await _server.SignIn('r');
        await _http.PostAsJsonAsync("authen/end", new { });
        Assert.Equal(HttpStatusCode.Unauthorized, (await _http.GetAsync("game/user")).StatusCode);
        // Another device stays signed in.
        Assert.Equal(HttpStatusCode.OK, (await other.GetAsync("game/user")).StatusCode);
    }

    /// <summary>A game that gets no answer to its first sign-in asks again, while the server may still be at work on it, and again when the server is too busy.</summary>
    [Fact]
    public async Task A_new_name_can_sign_in_several_times_at_once()
    {
        var replies = await Task.WhenAll(Enumerable.Range(0, 8).Select(_ => _http.PostAsJsonAsync("authen", new TokenLoginRequest("somebody", new string('a', 64)))));
        // Without this line, eight refusals would pass, as the next check also accepts a busy
        // server.
        Assert.Contains(replies, static reply => reply.IsSuccessStatusCode);
        Assert.All(replies, static reply => Assert.Contains(reply.StatusCode, (HttpStatusCode[])[HttpStatusCode.OK, HttpStatusCode.ServiceUnavailable]));
    }

    [Fact]
    public async Task An_eleventh_device_signs_out_the_oldest_one()
    {
        await using var player = await LonePlayer.SignIn();
        var devices = new List<HttpClient> { player.Http };
        while (devices.Count < 11)
        {
            // Time has to pass between the sign-ins, or it wouldn't be clear which one is the
            // oldest.
            player.Time.Pass(60);
            await player.SignInAgain();
            devices.Add(player.Http);
        }
        var isIn = await Task.WhenAll(devices.Select(async device => (await device.GetAsync("game/user")).IsSuccessStatusCode));
        // The list is in order of sign-in, so the first of the eleven has to be out and the other
        // ten in.
        Assert.Equal([false, .. Enumerable.Repeat(true, 10)], isIn);
    }

    [Fact]
    public async Task An_access_code_unlocks_its_area_permanently()
    {
        await File.WriteAllTextAsync(Path.Combine(_folder, "settings.json"), """{ "ACCESS_CODES": { "TOVREK": "Moonlight" } }""");
        var start = new GameStartRequest(1, "STG_FSOR", 0, 0, 0, "");
        Assert.Contains("access code", await Error(await _http.Start(start)));
        Assert.Equal("Password is not correct!", await Error(await _http.PostAsJsonAsync("game/access", new AccessRequest("TOVREK", "sunlight"))));
        // Capital letters are accepted, though the settings spell the code differently.
        Assert.Null(await Error(await _http.PostAsJsonAsync("game/access", new AccessRequest("TOVREK", "MOONLIGHT"))));
        // The start may still fail for another reason, or succeed with a null error. Only the
        // demand for a code must be gone.
        Assert.DoesNotContain("access code", await Error(await _http.Start(start)) ?? "");
        // The first letter is left out, so that the code is found with a small or a capital one.
        Assert.DoesNotContain("oonlight", await _http.GetStringAsync("/static-api/consul.json"));
    }

    [Fact]
    public async Task Maintenance_blocks_only_new_sign_ins()
    {
        await File.WriteAllTextAsync(Path.Combine(_folder, "settings.json"), """{ "IS_MAINTENANCE": true, "MAINTENANCE_MESSAGE": "Back at noon." }""");
        Assert.Equal("Back at noon.", await Error(await _http.PostAsJsonAsync("authen", new TokenLoginRequest("", "", new string('n', 40)))));
        // This player signed in before the maintenance began, and can play on.
        Assert.Null(await Error(await _http.Win("STG001_1")));
    }

    [Fact]
    public async Task Skipping_a_stage_needs_its_stars_and_uses_a_skip_pass()
    {
        await using var player = await LonePlayer.SignIn();
        var skip = new GameStartRequest(1, "STG001_1", 0, 0, 0, "", is_skip: true);
        await player.Http.Win("STG001_1");
        // The victory before this has made the row. Without it, the update would change nothing.
        player.Write("UPDATE score SET stars = 2");
        Assert.Equal("Win three stars here before skipping it.", await Error(await player.Http.Start(skip)));
        player.Write("UPDATE score SET stars = 3");
        // A new player has two skip passes.
        for (var pass = 0; pass < 2; pass++) Assert.Null(await Error(await player.Http.Skip("STG001_1")));
        // Compared again after the refusal, which must not cost or pay anything.
        var money = await player.Http.GetStringAsync("game/user/wallet");
        Assert.Equal("You need a skip pass.", await Error(await player.Http.Start(skip)));
        Assert.Equal(money, await player.Http.GetStringAsync("game/user/wallet"));
    }

    /// <summary>Players who have won the first streets have a frame for skipping.</summary>
    [Fact]
    public async Task Skipping_with_a_frame_takes_no_pass_and_pays_no_more_on_a_late_stage()
    {
        await using var player = await LonePlayer.SignIn();
        for (var stage = 1; stage <= 9; stage++) Assert.Null(await Error(await player.Http.Win($"STG001_{stage}")));
        player.Write("UPDATE score SET stars = 3");
        // Read after the victories, which may add items, so that only the skips could change it.
        var bag = await player.Http.GetStringAsync("game/user/inventory/item");
        var rewards = new List<string>();
        foreach (var stage in new[] { "STG001_1", "STG001_9" })
        {
            var reward = (await (await player.Http.Skip(stage)).Read<GameEndResponse>()).rewards!;
            Assert.Empty(reward.items);
            // Kept as JSON, so that the comparison below covers the contents and not the object's
            // identity.
            rewards.Add(GameJson.Write(reward));
        }
        Assert.Equal(rewards[0], rewards[1]);
        Assert.Equal(bag, await player.Http.GetStringAsync("game/user/inventory/item"));
    }

    [Fact]
    public async Task Simultaneous_requests_for_a_reward_pay_it_once()
    {
        var replies = await Task.WhenAll(Enumerable.Range(0, 8).Select(_ => _http.GetAsync("quest/check-in-event/claim-reward")));
        // Single fails for two successes as well as for none.
        Assert.Single(replies, reply => reply.IsSuccessStatusCode);
    }

    [Fact]
    public async Task An_attacker_adds_at_most_three_entries_to_a_players_battle_log()
    {
        var other = await _server.SignIn('o');
        var id = await other.FormTeam();
        // The last ones are fought without energy.
        for (var fight = 0; fight < 15; fight++) Assert.Null(await Error(await _http.WinAgainst(id)));
        Assert.Equal(3, (await other.Get<BattleLogResponse>("pvp/battle-log")).battle_log.Count);
    }

    /// <summary>New accounts cost nothing, so an attacker can use many.</summary>
    [Fact]
    public async Task Fights_by_others_dont_push_a_players_own_out_of_the_battle_log()
    {
        var id = await _http.FormTeam();
        Assert.Null(await Error(await _http.WinAgainst(0)));
        foreach (var key in "klmnopqstu")
        {
            using var attacker = await _server.SignIn(key);
            for (var fight = 0; fight < 3; fight++) Assert.Null(await Error(await attacker.WinAgainst(id)));
        }
        var log = (await _http.Get<BattleLogResponse>("pvp/battle-log")).battle_log;
        // Ten attackers with three fights each make 30 entries, of which 20 remain beside the
        // player's own. That one was fought first and stands last.
        Assert.Equal((21, id), (log.Count, log[^1].attacker_id));
    }

    [Fact]
    public async Task The_server_draws_pictures_of_opponents_fighters()
    {
        var fighter = (await _http.Get<MatchListResponse>("pvp/find-match-list")).opponent_list[0].fighters[0];
        foreach (var picture in (string[])[fighter.image!, fighter.fighter_sheet_url!])
            Assert.Equal("image/png", (await _http.GetAsync(picture)).Content.Headers.ContentType?.MediaType);
    }

    [Fact]
    public async Task Data_appended_to_a_profile_picture_is_removed()
    {
        using var face = new SKBitmap(8, 8);
        var picture = face.Encode(SKEncodedImageFormat.Png, 100).ToArray();
        var id = (await _http.Get<UserInfo>("game/user")).userId;
        // If the 20,000 bytes were kept, the length would far exceed the 20 that are allowed on
        // top.
        var profile = await _http.Ask<UserInfo>($"game/user/{id}", new ProfileRequest { profileImage = Convert.ToBase64String([.. picture, .. new byte[20_000]]) });
        // The copy is a few bytes longer, because it names its colour format.
        Assert.InRange(Convert.FromBase64String(profile.profileImage).Length, picture.Length, picture.Length + 20);
    }

    [Fact]
    public async Task The_demos_scoreboard_limits_scores_to_possible_ones()
    {
        await _http.PutAsJsonAsync("game/gamedemo/submit-score", new DemoScoreRequest("", 1_000_000_000));
        // The billion is lowered, not refused: Single needs one stored entry, and its score must
        // lie in this range.
        Assert.InRange((await _http.Get<List<UserScore>>("game/gamedemo/score")).Single().score, 1000, 100_000);
    }
}
