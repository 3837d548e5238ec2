/*
 * Checks limits on devices, closed stages, skips, battle logs, pictures and scores through the
 * HTTP interface. xUnit makes a new instance for each test, so each one has its own server, data
 * folder and signed-in player "r", and may spoil them freely. Tests that need more accounts sign
 * in with other keys, and the one about devices uses LonePlayer for its clock. Most results are
 * read through Error, which is null when the reply names no error.
 */
using System.Net;
using System.Net.Http.Json;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using SkiaSharp;

namespace Dorvane.Server.Tests;

/// <summary>What players may do, and how often.</summary>
public sealed class RightsTests : IAsyncLifetime
{
    readonly string _folder = Directory.CreateTempSubdirectory("dorvane").FullName;
    GameServer _server = null!;
    HttpClient _http = null!;

    public async Task InitializeAsync()
    {
        _server = await GameServer.StartAsync(new ServerOptions { DataFolder = _folder });
        _http = await _server.SignIn('r');
    }

    public async Task DisposeAsync()
    {
        await _server.DisposeAsync();
        Directory.Delete(_folder, recursive: true);
    }

    static async Task<string?> Error(HttpResponseMessage reply) => (await reply.Read<CommonResponse>()).error;

    [Fact]
    public async Task Nobody_plays_without_a_valid_token()
    {
        // Replaces the token of this test's own client, so no other test is affected.
        _http.DefaultRequestHeaders.Authorization = new("Bearer", "guessed");
        Assert.Equal(HttpStatusCode.Unauthorized, (await _http.GetAsync("game/user/wallet")).StatusCode);
    }

    [Fact]
    public async Task Who_has_signed_out_has_to_sign_in_again()
    {
        // The same key means the same account, so this is a second device of player "r" with a
        // token of its own.
        var other = await _server.SignIn('r');
        await _http.PostAsJsonAsync("authen/end", new { });
        Assert.Equal(HttpStatusCode.Unauthorized, (await _http.GetAsync("game/user")).StatusCode);
        // Another device stays signed in.
        Assert.Equal(HttpStatusCode.OK, (await other.GetAsync("game/user")).StatusCode);
    }

    [Fact]
    public async Task An_eleventh_device_signs_out_the_one_that_came_first()
    {
        await using var player = await LonePlayer.SignIn();
        var devices = new List<HttpClient> { player.Http };
        // The list starts with one device, and ten more sign in. The minute between them gives
        // each sign-in a time of its own, so it is clear which came first.
        while (devices.Count < 11)
        {
            player.Time.Pass(60);
            await player.SignInAgain();
            // SignInAgain gives the player a new client. The list keeps the earlier ones, so that
            // all eleven tokens can be tried at the end.
            devices.Add(player.Http);
        }
        var isIn = await Task.WhenAll(devices.Select(async device => (await device.GetAsync("game/user")).IsSuccessStatusCode));
        Assert.Equal([false, .. Enumerable.Repeat(true, 10)], isIn);
    }

    [Fact]
    public async Task A_door_opens_to_its_code_once_and_for_all()
    {
        // The server is running already, so this test relies on settings being read after the
        // start.
        await File.WriteAllTextAsync(Path.Combine(_folder, "settings.json"), """{ "ACCESS_CODES": { "TOVREK": "Moonlight" } }""");
        var start = new GameStartRequest(1, "STG_FSOR", 0, 0, 0, "");
        Assert.Contains("access code", await Error(await _http.Start(start)));
        Assert.Equal("Password is not correct!", await Error(await _http.PostAsJsonAsync("game/access", new AccessRequest("TOVREK", "sunlight"))));
        // The code is accepted although its case differs from the settings.
        Assert.Null(await Error(await _http.PostAsJsonAsync("game/access", new AccessRequest("TOVREK", "MOONLIGHT"))));
        // The stage may still be refused for another reason, so this looks only for the words
        // about the code. No error at all counts as well.
        Assert.DoesNotContain("access code", await Error(await _http.Start(start)) ?? "");
        // The settings that everyone can read must not contain the code. The first letter is left
        // out so that both "Moonlight" and "moonlight" would be found.
        Assert.DoesNotContain("oonlight", await _http.GetStringAsync("/static-api/consul.json"));
    }

    [Fact]
    public async Task During_maintenance_nobody_comes_in_and_who_plays_goes_on()
    {
        await File.WriteAllTextAsync(Path.Combine(_folder, "settings.json"), """{ "IS_MAINTENANCE": true, "MAINTENANCE_MESSAGE": "Back at noon." }""");
        // The key "n" is new to this server, so this is a sign-in from outside. Player "r" came in
        // before the maintenance and can still finish a battle.
        Assert.Equal("Back at noon.", await Error(await _http.PostAsJsonAsync("authen", new TokenLoginRequest("", "", new string('n', 40)))));
        Assert.Null(await Error(await _http.Win("STG001_1")));
    }

    [Fact]
    public async Task Each_skip_takes_a_pass_and_without_one_nothing_is_paid()
    {
        await _http.Win("STG001_1");
        // A new player has two skip passes.
        for (var skip = 0; skip < 2; skip++) Assert.Null(await Error(await _http.Skip("STG001_1")));
        // Compares the wallet as plain text, so a change to any amount in it would show. The third
        // skip is refused when the battle starts, before there is a report to pay for.
        var money = await _http.GetStringAsync("game/user/wallet");
        Assert.Equal("You need a skip pass for this.", await Error(await _http.Start(new(1, "STG001_1", 0, 0, 0, "", is_skip: true))));
        Assert.Equal(money, await _http.GetStringAsync("game/user/wallet"));
    }

    [Fact]
    public async Task A_reward_asked_for_many_times_at_once_is_paid_once()
    {
        // Sent together, not one after another, so that the requests can overlap. If the check and
        // the payment could be separated, more than one would succeed.
        var replies = await Task.WhenAll(Enumerable.Range(0, 8).Select(_ => _http.GetAsync("quest/check-in-event/claim-reward")));
        Assert.Single(replies, reply => reply.IsSuccessStatusCode);
    }

    [Fact]
    public async Task Nobody_fills_somebody_elses_log()
    {
        var other = await _server.SignIn('o');
        var id = await other.FormTeam();
        // The last ones are fought without energy.
        for (var fight = 0; fight < 15; fight++) Assert.Null(await Error(await _http.WinAgainst(id)));
        // All 15 victories are accepted, but one opponent leaves no more than three entries in the
        // log.
        Assert.Equal(3, (await other.Get<BattleLogResponse>("pvp/battle-log")).battle_log.Count);
    }

    /// <summary>New accounts cost nothing, so an attacker can use many.</summary>
    [Fact]
    public async Task Nobody_pushes_somebodys_own_fights_out_of_the_log()
    {
        var id = await _http.FormTeam();
        Assert.Null(await Error(await _http.WinAgainst(0)));
        // Ten keys, without "r", which is the player's own. With three fights each they bring 30
        // entries, and the player's own fight makes 31.
        foreach (var key in "klmnopqstu")
        {
            using var attacker = await _server.SignIn(key);
            for (var fight = 0; fight < 3; fight++) Assert.Null(await Error(await attacker.WinAgainst(id)));
        }
        var log = (await _http.Get<BattleLogResponse>("pvp/battle-log")).battle_log;
        // The log holds 30, so one entry had to go. The last one is still the player's own fight,
        // the oldest of all, so a newer one by somebody else was dropped.
        Assert.Equal((30, id), (log.Count, log[^1].attacker_id));
    }

    [Fact]
    public async Task Pictures_are_drawn_for_fighters_that_there_are()
    {
        var fighter = (await _http.Get<MatchListResponse>("pvp/find-match-list")).opponent_list[0].fighters[0];
        foreach (var picture in (string[])[fighter.image!, fighter.fighter_sheet_url!])
            Assert.Equal("image/png", (await _http.GetAsync(picture)).Content.Headers.ContentType?.MediaType);
    }

    [Fact]
    public async Task Nothing_travels_to_others_behind_a_picture()
    {
        using var face = new SKBitmap(8, 8);
        var picture = face.Encode(SKEncodedImageFormat.Png, 100).ToArray();
        var id = (await _http.Get<UserInfo>("game/user")).userId;
        // Appends 20,000 bytes to a valid PNG. Image readers ignore what follows the end of a
        // picture, so the server has to draw it anew to get rid of them.
        var profile = await _http.Ask<UserInfo>($"game/user/{id}", new ProfileRequest { profileImage = Convert.ToBase64String([.. picture, .. new byte[20_000]]) });
        // The copy is a few bytes longer, because it names its colour format.
        Assert.InRange(Convert.FromBase64String(profile.profileImage).Length, picture.Length, picture.Length + 20);
    }

    [Fact]
    public async Task The_demos_board_knows_what_can_be_reached()
    {
        await _http.PutAsJsonAsync("game/gamedemo/submit-score", new DemoScoreRequest("", 1_000_000_000));
        // The score is cut down to a plausible one rather than refused: Single fails if the board
        // is empty or has more than one entry.
        Assert.InRange((await _http.Get<List<UserScore>>("game/gamedemo/score")).Single().score, 1000, 100_000);
    }
}
