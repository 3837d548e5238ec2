/*
 * Sends bad requests as one signed-in player and checks that each is refused and that the server's
 * answers about both players stay the same. The requests come from two sources: the embedded
 * table, whose placeholders Fill replaces with the players' real numbers, and bodies that are
 * built by reflection from the parameters of the server's endpoints. Another test compares the
 * two, so that an endpoint with input can't be left out of the table. xunit makes a new instance
 * for each test, so each has its own server, folder and players.
 */
using System.Collections;
using System.Net;
using System.Net.Http.Headers;
using System.Net.Http.Json;
using System.Reflection;
using System.Text.RegularExpressions;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Server.Hosting;
using Microsoft.AspNetCore.Routing;
using SkiaSharp;

namespace Dorvane.Server.Tests.Hosting;

/// <summary>Two players on one server, one of whom tries everything that is in wrong-requests.txt.</summary>
public sealed partial class WrongRequestTests : IAsyncLifetime
{
    static readonly string Key = new('k', 64);

    readonly string _folder = Directory.CreateTempSubdirectory("dorvane").FullName;
    GameServer _server = null!;
    Player _me = null!, _other = null!;

    sealed record Wrong(int Status, string Method, string Address, string Body)
    {
        /// <summary>
        /// Leaves out the expected status, because the failure message puts the received one in
        /// front.
        /// </summary>
        public override string ToString() => $"{Method} {Address} {Body}";
    }

    static IEnumerable<Wrong> Table
    {
        get
        {
            using var reader = new StreamReader(Assembly.GetExecutingAssembly().GetManifestResourceStream("wrong-requests.txt")!);
            // Splits into at most four parts, so a body keeps its own spaces: "400 POST quest
            // {"a": 1}" has the body {"a": 1}. A line of three parts gets an empty body. For the
            // same reason a placeholder with a space, such as {rid 5}, works only in a body; in an
            // address it would be cut in two.
            return [.. reader.ReadToEnd().Split('\n').Where(line => line.Length > 0 && line[0] != '#').Select(line => line.Split(' ', 4))
                .Select(parts => new Wrong(int.Parse(parts[0]), parts[1], parts[2], parts.ElementAtOrDefault(3) ?? ""))];
        }
    }

    public async Task InitializeAsync()
    {
        // On a clock that stands still, because returning energy would look like a gain.
        _server = await GameServer.StartAsync(new ServerOptions { DataFolder = _folder, Time = new SetClock() });
        _other = await Player.SignIn(_server, 'o');
        _me = await Player.SignIn(_server, 'm');
        using var stranger = new HttpClient { BaseAddress = new Uri(_server.Address, "api/") };
        // The same name and password are sent again by An_unknown_encoding_causes_no_server_error,
        // which expects them to be accepted.
        await stranger.PostAsJsonAsync("authen", new LoginRequest("known", new string('a', 64)));
    }

    /// <summary>
    /// The folder goes last, because the server keeps its data there until it has stopped.
    /// </summary>
    public async Task DisposeAsync()
    {
        _me.Http.Dispose();
        _other.Http.Dispose();
        await _server.DisposeAsync();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public async Task Wrong_requests_are_refused_and_change_nothing()
    {
        var before = (await _me.Everything(), await _other.Everything());
        // Collects the failures instead of stopping at the first, so one run shows every line that
        // needs attention.
        List<string> accepted = [];
        foreach (var wrong in Table)
        {
            using var request = new HttpRequestMessage(new HttpMethod(wrong.Method), Fill(wrong.Address));
            // Fill has to come before Seal, because placeholders can't be found any more once the
            // body is encrypted. An empty body sends no content at all.
            if (wrong.Body.Length > 0) request.Content = new StringContent(Seal(Fill(wrong.Body)), new MediaTypeHeaderValue("application/json"));
            using var reply = await _me.Http.SendAsync(request);
            var reason = await reply.Content.ReadAsStringAsync();
            // The exact status isn't enough: the reply must also contain an "error" field with a
            // text.
            if ((int)reply.StatusCode != wrong.Status || !reason.Contains("\"error\":\""))
                accepted.Add($"{(int)reply.StatusCode} for {wrong}: {reason[..Math.Min(reason.Length, 200)]}");
        }
        Assert.True(accepted.Count == 0, string.Join('\n', accepted));
        Assert.Equal(before, (await _me.Everything(), await _other.Everything()));
    }

    /// <summary>Every endpoint with input needs lines in wrong-requests.txt about what it has to refuse.</summary>
    [Fact]
    public void Every_endpoint_with_input_is_in_the_table_of_wrong_requests()
    {
        // Brings the table's addresses into the form of the endpoints' names: "quest?x=1" with GET
        // becomes "GET /api/quest", while "/ip" stays outside of api and becomes "GET /ip".
        // Placeholders aren't filled here; they count as one part of the address.
        var known = Table.Select(wrong => $"{wrong.Method} /{(wrong.Address[0] == '/' ? "" : "api/")}{wrong.Address.Split('?')[0].TrimStart('/')}").ToList();
        var missing = Inputs().Select(one => one.Name).Where(name => !known.Exists(line => Pattern(name).IsMatch(line)));
        Assert.Empty(missing);

        // Turns "GET /api/game/team/{user}" into "^GET /api/game/team/[^/]+$", so a place matches
        // exactly one part of an address. The anchors keep a longer address from standing in for a
        // shorter one.
        static Regex Pattern(string endpoint) => new("^" + PlaceInAddress().Replace(endpoint, "[^/]+") + "$");
    }

    /// <summary>Tries every field of every endpoint as missing, too small and too large. New endpoints are included.</summary>
    [Fact]
    public async Task Every_field_is_checked_for_its_bounds()
    {
        var before = (await _me.Everything(), await _other.Everything());
        List<string> accepted = [];
        foreach (var (name, body) in Inputs().Where(one => one.Body is not null))
        {
            // Each place in the address gets the player's own number, whatever the place is
            // called.
            var (method, address) = (name.Split(' ')[0], PlaceInAddress().Replace(name.Split(' ')[1], _me.Id.ToString()));
            foreach (var (field, text) in Broken(body!))
            {
                // A cut connection is forgiven only for the text of 100,000 letters. The one of
                // 5000 stays below the limit in the catch, so there a cut fails the test.
                try
                {
                    using var reply = await _me.Http.SendAsync(new(new(method), address) { Content = new StringContent(text, new MediaTypeHeaderValue("application/json")) });
                    // Only 400 and 413 count as a check of the bounds. Another refusal, such as
                    // 404 or 409, is reported like an accepted request.
                    if (reply.StatusCode is not (HttpStatusCode.BadRequest or HttpStatusCode.RequestEntityTooLarge)) accepted.Add($"{(int)reply.StatusCode} for {name} with {field}: {text[..Math.Min(text.Length, 200)]}");
                }
                // The server can refuse a long text, and close the connection, before all of it has been sent.
                catch (HttpRequestException cut) when (cut.InnerException is IOException && text.Length > 10_000) { }
            }
        }
        Assert.True(accepted.Count == 0, string.Join('\n', accepted));
        Assert.Equal(before, (await _me.Everything(), await _other.Everything()));
    }

    /// <summary>Each unhandled error writes a page into the server's log, which strangers could fill.</summary>
    [Fact]
    public async Task An_unknown_encoding_causes_no_server_error()
    {
        using var stranger = new HttpClient { BaseAddress = new Uri(_server.Address, "api/") };
        // The bytes are ordinary UTF-8 and only the label is unknown, so the server can still read
        // the login and has to answer 200.
        var body = new StringContent(GameJson.Write(new LoginRequest("known", new string('a', 64))), MediaTypeHeaderValue.Parse("application/json; charset=nonsense"));
        Assert.Equal(200, (int)(await stranger.PostAsync("authen", body)).StatusCode);
    }

    [Fact]
    public async Task Players_endpoints_refuse_invalid_tokens()
    {
        using var http = new HttpClient { BaseAddress = _server.Address };
        // Leaves out endpoints that are marked with OpenToAll, lie outside of /api or have
        // "referral" in their address.
        foreach (var endpoint in _server.Endpoints.Where(one => one.Metadata.GetMetadata<OpenToAll>() is null && one.RoutePattern.RawText!.StartsWith("/api") && !one.RoutePattern.RawText.Contains("referral")))
        {
            var method = endpoint.Metadata.GetMetadata<HttpMethodMetadata>()!.HttpMethods[0];
            // The query is added to every address, whether or not the endpoint reads it.
            using var request = new HttpRequestMessage(new(method), PlaceInAddress().Replace(endpoint.RoutePattern.RawText!, _me.Id.ToString()) + "?stage_id=STG001_1");
            // Sends a body without a wrong field, so that the answer depends on the token.
            if (BodyOf(endpoint) is { } body) request.Content = new StringContent(Example(body), new MediaTypeHeaderValue("application/json"));
            request.Headers.Authorization = new("Bearer", "guessed");
            // The address is part of both sides only to name the endpoint when the statuses
            // differ.
            Assert.Equal((endpoint.RoutePattern.RawText, 401), (endpoint.RoutePattern.RawText, (int)(await http.SendAsync(request)).StatusCode));
        }
    }

    /// <summary>Endpoints with input, by method and address, and the record that they read.</summary>
    IEnumerable<(string Name, Type? Body)> Inputs() => _server.Endpoints
        .Where(endpoint => endpoint.Metadata.GetMetadata<MethodInfo>() is { } method && method.GetParameters().Any(IsInput))
        .Select(endpoint => ($"{endpoint.Metadata.GetMetadata<HttpMethodMetadata>()!.HttpMethods[0]} {endpoint.RoutePattern.RawText}", BodyOf(endpoint)));

    static Type? BodyOf(RouteEndpoint endpoint) => endpoint.Metadata.GetMetadata<MethodInfo>()?.GetParameters().Select(parameter => parameter.ParameterType).FirstOrDefault(IsRecord);

    /// <summary>
    /// Goes by the assembly alone, so any type that is declared beside Bounds counts as a record
    /// that comes from the client.
    /// </summary>
    static bool IsRecord(Type type) => type.Assembly == typeof(Bounds).Assembly;

    /// <summary>
    /// Decides which endpoints need lines in the table. Parameters of other types, such as services
    /// or the request's context, don't count, and neither do nullable numbers, which .NET doesn't
    /// regard as primitive.
    /// </summary>
    static bool IsInput(ParameterInfo parameter) => parameter.ParameterType == typeof(string) || parameter.ParameterType.IsPrimitive || IsRecord(parameter.ParameterType);

    /// <summary>Bodies in which one field is wrong.</summary>
    static IEnumerable<(string Field, string Body)> Broken(Type body)
    {
        foreach (var field in body.GetProperties())
            foreach (var value in Wrongs(field.PropertyType))
                yield return (field.Name, Example(body, field.Name, value));
    }

    /// <summary>
    /// The values are raw JSON, which is why the texts bring their own quotes. Both numbers still
    /// fit into an int, so it is the bounds that have to refuse them and not the parser. The last
    /// value in each case has the wrong type.
    /// </summary>
    static string[] Wrongs(Type type) => type == typeof(string) ? [$"\"{new string('x', 5000)}\"", $"\"{new string('x', 100_000)}\"", "7"] : type == typeof(bool) ? ["7"] : ["-2000000000", "2000000000", "\"seven\""];

    /// <summary>
    /// Writes the JSON by hand, because a serializer couldn't put a text into a number's field.
    /// With fields A (a string) and B (an int), breaking B gives {"A":"a","B":-2000000000}. Without
    /// a broken field all values are sound. A ProfileRequest holds nothing but the broken field, so
    /// its sound example is {}.
    /// </summary>
    static string Example(Type body, string broken = "", string value = "") => "{" + string.Join(',', body.GetProperties()
        .Where(field => field.Name == broken || body != typeof(ProfileRequest))
        .Select(field => $"\"{field.Name}\":{(field.Name == broken ? value : Sound(field.PropertyType))}")) + "}";

    static string Sound(Type type) => type == typeof(string) ? "\"a\"" : type == typeof(bool) ? "false" : type.IsAssignableTo(typeof(IList)) ? "[]" : "1";

    /// <summary>
    /// Replaces {me} by a number and {rid 5} by the rid of the player's item 5; an item that the
    /// player doesn't own throws. Unknown words stay as they are. Half a picture is 80 letters of
    /// Base64, which decode to 60 whole bytes, so the text is valid and only the picture is broken.
    /// </summary>
    string Fill(string text) => Placeholder().Replace(text, found => found.Groups[1].Value.Split(' ') switch
    {
        ["me"] => _me.Id.ToString(),
        ["other"] => _other.Id.ToString(),
        ["mine"] => _me.Fighter.ToString(),
        ["theirs"] => _other.Fighter.ToString(),
        ["team"] => _me.Team.ToString(),
        ["theirteam"] => _other.Team.ToString(),
        ["battle"] => _me.Battle,
        ["theirbattle"] => _other.Battle,
        ["rid", var item] => _me.Rids[int.Parse(item)].ToString(),
        ["their", var item] => _other.Rids[int.Parse(item)].ToString(),
        ["key"] => Key,
        ["long"] => new string('x', 5000),
        ["huge"] => new string('x', 150_000),
        ["png"] => Picture(64),
        ["half", "png"] => Picture(64)[..80],
        ["wide", "png"] => Picture(4000),
        ["heavy", "png"] => Picture(120, isNoise: true),
        _ => found.Value,
    });

    /// <summary>
    /// A line's body "sealed {...}" is sent as a SealedRequest around the encrypted rest; other
    /// bodies pass unchanged.
    /// </summary>
    static string Seal(string body) =>
        body.StartsWith("sealed ") ? GameJson.Write(new SealedRequest(Cryptography.Encrypt(body["sealed ".Length..], ServerOptions.SharedPayloadCipherKey))) : body;

    static string Picture(int side, bool isNoise = false)
    {
        using var bitmap = new SKBitmap(side, side);
        // Noise hardly compresses, so a small picture becomes a long file. The fixed seed makes it
        // the same in each run.
        if (isNoise) new Random(1).NextBytes(bitmap.GetPixelSpan());
        return Convert.ToBase64String(bitmap.Encode(SKEncodedImageFormat.Png, 100).ToArray());
    }

    /// <summary>
    /// Matches one lower-case word, with at most one more after a space. JSON objects aren't
    /// touched, because a quote follows their brace.
    /// </summary>
    [GeneratedRegex(@"\{([a-z]+(?: \w+)?)\}")]
    private static partial Regex Placeholder();

    [GeneratedRegex(@"\{[^}]+\}")]
    private static partial Regex PlaceInAddress();

    sealed record Player(HttpClient Http, int Id, int Fighter, int Team, string Battle, Dictionary<int, int> Rids)
    {
        public static async Task<Player> SignIn(GameServer server, char key)
        {
            var http = await server.SignIn(key);
            var user = (await http.Get<UserInfo>("game/user")).userId;
            var fighter = (await http.Get<FightersResponse>($"game/user/inventory/{user}")).fighters[0].fighter_id;
            // The battle below needs a team, so one is made from the first fighter.
            var teams = await (await http.PutAsJsonAsync($"game/team/{user}", new Team.AddTeamRequest("First", fighter))).Read<Rules.Messages.Teams>();
            var battle = await http.Open(new(1, "STG001_1", teams.teams![0].teamId, 0, 0, ""));
            var items = (await http.Get<ItemsResponse>("game/user/inventory/item")).items;
            // A player can own an item more than once. The first of each kind is kept, because
            // ToDictionary throws on a repeated key.
            return new(http, user, fighter, teams.teams[0].teamId, battle, items.DistinctBy(item => item.item_id).ToDictionary(item => item.item_id, item => item.rid!.Value));
        }

        /// <summary>Everything that the server tells about the player, to find changes.</summary>
        public async Task<string> Everything()
        {
            string[] addresses = ["game/user", "game/user/wallet", "game/user/status", "game/user/inventory/item", $"game/user/inventory/{Id}", $"game/team/{Id}", "quest", "frame", "pvp/battle-log"];
            // WhenAll returns the answers in the order of the addresses and not of their arrival,
            // so an unchanged player gives the same text each time.
            return string.Join('\n', await Task.WhenAll(addresses.Select(Http.GetStringAsync)));
        }
    }
}
