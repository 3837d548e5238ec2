using System.Net;
using System.Security.Cryptography;
using System.Text;
using Dorvane.Server.Arena.Relay;
using Dorvane.Server.Battles;
using Dorvane.Server.Quests;
using Dorvane.Server.Settings;
using Microsoft.AspNetCore.Http;

namespace Dorvane.Server.Accounts;

/// <summary>
/// Signs players in, and creates the account at the first visit. A device signs in with a random key of its own;
/// a name with a password works on any device.
/// </summary>
static class SignInEndpoints
{
    const int ShortestKey = 32, PasswordDigest = 64, Iterations = 100_000, MostDevices = 10;
    static readonly TimeSpan SignedInFor = TimeSpan.FromDays(30);

    /// <summary>A wrong password for an account. The owner still gets in from another address.</summary>
    public sealed record Guess(string Account, IPAddress Home);

    sealed record Account(long user_id, string secret);

    public static void Map(IEndpointRouteBuilder api)
    {
        // The body has room for three long tokens of other services.
        api.MapPost("/authen", SignIn).WithMetadata(new OpenToAll(), new BeginsLater(), new LongestBody(2 * LongestBody.Usual));
        api.MapPost("/authen/end", (GameRequest request, RelayHub relay) =>
        {
            request.Execute("DELETE FROM token WHERE hash = @Token", new { request.Token });
            // In the background: the relay may be busy, and other writers shouldn't wait for it.
            request.Stored += () => Task.Run(() => relay.HangUp(request.Token));
            return new CommonResponse();
        }).WithMetadata(new HarmlessTwice());
    }

    static async Task<LoginResponse> SignIn(
        TokenLoginRequest body, GameRequest request, SettingsDocument settings, Limits limits, RecentCounts<Guess> guesses, NewPlayers newPlayers, HttpContext http)
    {
        // The game checks this too, but other programs could sign in without it.
        if (settings.Settings.IS_MAINTENANCE) throw new Refusal(settings.Settings.MAINTENANCE_MESSAGE, StatusCodes.Status503ServiceUnavailable);
        (string Kind, string Key)[] keys = [("device", body.elixirToken), ("google", body.googleIdToken), ("google-oauth", body.googleOAuthToken)];
        var given = Array.FindAll(keys, key => key.Key.Length > 0);
        var (name, secret) = given.Length switch
        {
            0 => (body.username, await CheckPassword(request, body, limits, guesses, newPlayers, http)),
            1 => (NameOf(given[0].Kind, given[0].Key), ""),
            _ => throw Refused("Please sign in one way at a time."),
        };

        await request.Begin(http.RequestAborted);
        var account = Find(request, name);
        // Another request has created this account in the meantime, with a salt of its own. By this status the game asks again.
        if (account is not null && account.secret != secret) throw new Refusal("Please sign in again.", StatusCodes.Status503ServiceUnavailable);
        if (account is not null) request.ActAs((int)account.user_id);
        else
        {
            newPlayers.Add(Home.Of(http), body.GetEffortKey(), body.effort);
            Open(request, name, secret);
        }
        request.CountSignIn();
        // A game that signs in has left its last arena fight. It is settled now, so that the player sees the new score at once.
        request.LoseLeftFight();
        return GiveToken(request);
    }

    static LoginResponse GiveToken(GameRequest request)
    {
        var token = AccessToken.Create();
        var expires = request.Now + SignedInFor;
        // A few at a time: thousands of tokens can expire together, and deleting them all would hold up other writers.
        request.Execute("DELETE FROM token WHERE hash IN (SELECT hash FROM token WHERE expires <= @now LIMIT 100)", new { now = request.Now.ToUnixTimeSeconds() });
        request.Execute("""
            INSERT INTO token (hash, user_id, expires) VALUES (@hash, @UserId, @expires);
            DELETE FROM token WHERE user_id = @UserId AND hash <> @hash AND hash NOT IN (SELECT hash FROM token WHERE user_id = @UserId ORDER BY expires DESC LIMIT @MostDevices)
            """, new { hash = AccessToken.Hash(token), request.UserId, expires = expires.ToUnixTimeSeconds(), MostDevices });
        return new LoginResponse { access_token = token, token_expire_date = expires.ToString("O") };
    }

    static Refusal Refused(string reason) => new(reason, StatusCodes.Status403Forbidden);

    static Refusal WrongPassword() => Refused("Your user ID or password is incorrect.");

    /// <summary>The account name of a key. Only the key's hash is stored.</summary>
    static string NameOf(string kind, string key) =>
        key.Length < ShortestKey ? throw Refused("This key is too short to protect an account.") : $"{kind}:{AccessToken.Hash(key)}";

    /// <summary>Returns the salted hash that the account has stored, or that a new account will store. Hashing is slow, so it runs before the transaction.</summary>
    static async Task<string> CheckPassword(GameRequest request, TokenLoginRequest body, Limits limits, RecentCounts<Guess> guesses, NewPlayers newPlayers, HttpContext http)
    {
        var (name, digest, home) = (body.username, body.password, Home.Of(http));
        // Every real digest has this length. The placeholders that a game with a key sends as name and password don't, so they open no account.
        if (name.Length is < 3 or > 60 || name.Contains(':') || digest.Length != PasswordDigest) throw WrongPassword();
        var stored = Find(request, name)?.secret;
        request.ReleaseConnection();
        if (stored is null)
        {
            newPlayers.Check(home, name, body.effort);
            return await limits.Passwords.Do(http, () => Protect(digest, RandomNumberGenerator.GetBytes(16)));
        }
        // Counted one after the other, so that parallel tries can't exceed the limit.
        return await limits.Passwords.Do(http, () =>
        {
            var guess = new Guess(name, home);
            if (guesses.AreTooMany(guess)) throw new Refusal("Too many wrong passwords. Please wait a few minutes.", StatusCodes.Status429TooManyRequests);
            var secret = Protect(digest, Convert.FromHexString(stored.Split(':')[0]));
            if (CryptographicOperations.FixedTimeEquals(Encoding.ASCII.GetBytes(secret), Encoding.ASCII.GetBytes(stored))) return secret;
            guesses.Add(guess);
            throw WrongPassword();
        });
    }

    static string Protect(string digest, byte[] salt) =>
        $"{Convert.ToHexString(salt)}:{Convert.ToHexString(Rfc2898DeriveBytes.Pbkdf2(digest, salt, Iterations, HashAlgorithmName.SHA256, 32))}";

    static Account? Find(GameRequest request, string name) => request.Find<Account>("SELECT user_id, secret FROM user WHERE username = @name", new { name });

    static void Open(GameRequest request, string username, string secret)
    {
        var user = request.Value<int>("INSERT INTO user (username, secret, created) VALUES (@username, @secret, @now) RETURNING user_id",
            new { username, secret, now = request.Now.ToUnixTimeSeconds() });
        request.ActAs(user);
        request.GiveStartingKit();
    }
}
