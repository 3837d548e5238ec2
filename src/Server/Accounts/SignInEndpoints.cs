using System.Security.Cryptography;
using System.Text;
using Dorvane.Server.Arena.Relay;
using Dorvane.Server.Battles;
using Dorvane.Server.Players;
using Dorvane.Server.Quests;
using Dorvane.Server.Settings;
using Microsoft.AspNetCore.Http;

namespace Dorvane.Server.Accounts;

/// <summary>
/// Opens an account, and makes one at the first visit. A device signs in with a key that it has made itself and that nobody could guess;
/// a name with a password works on any device.
/// </summary>
static class SignInEndpoints
{
    const int ShortestKey = 32, PasswordDigest = 64, Iterations = 100_000, MostDevices = 10;
    static readonly TimeSpan SignedInFor = TimeSpan.FromDays(30);

    sealed record Account(long user_id, string secret);

    public static void Map(IEndpointRouteBuilder api)
    {
        // Three tokens of others.
        api.MapPost("/authen", SignIn).WithMetadata(new OpenToAll(), new BeginsLater(), new LongestBody(2 * LongestBody.Usual));
        api.MapPost("/authen/end", (GameRequest request, RelayHub relay) =>
        {
            request.Execute("DELETE FROM token WHERE hash = @Token", new { request.Token });
            // The relay may have much to do, and nobody shall wait for it with the turn to write.
            request.Stored += () => Task.Run(() => relay.HangUp(request.Token));
            return new CommonResponse();
        });
    }

    static async Task<LoginResponse> SignIn(
        TokenLoginRequest body, GameRequest request, SettingsDocument settings, Limits limits, Guesses guesses, NewPlayers newPlayers, HttpContext http)
    {
        // The game says so itself, but others could come in with a program of their own.
        if (settings.Settings.IS_MAINTENANCE) throw new Refusal(settings.Settings.MAINTENANCE_MESSAGE, StatusCodes.Status503ServiceUnavailable);
        (string Kind, string Key)[] keys = [("device", body.elixirToken), ("google", body.googleIdToken), ("google-oauth", body.googleOAuthToken)];
        var given = Array.FindAll(keys, key => key.Key.Length > 0);
        var (name, secret) = given.Length switch
        {
            0 => (body.username, await CheckPassword(request, body.username, body.password, limits, guesses, http)),
            1 => (NameOf(given[0].Kind, given[0].Key), ""),
            _ => throw Refused("Please sign in one way at a time."),
        };

        await request.Begin(writes: true, http.RequestAborted);
        if (Find(request, name) is { } account)
        {
            // Somebody else may have taken the name a moment ago.
            if (account.secret != secret) throw WrongPassword();
            request.ActAs((int)account.user_id);
        }
        else
        {
            newPlayers.Add(Home.Of(http), given is [var one] ? one.Key : body.username, body.effort);
            Open(request, name, secret);
        }
        request.PutEnergyTimeRight();
        request.PutDaysRight();
        request.CountSignIn();
        // A game that signs in has no fight any more, and its player sees from the beginning what the last one has cost.
        request.LoseLeftFight();
        var token = AccessToken.Create();
        var expires = request.Now + SignedInFor;
        // A few at a time: a crowd that has come at once ends at once, and nobody shall wait until all are gone.
        request.Execute("DELETE FROM token WHERE hash IN (SELECT hash FROM token WHERE expires <= @now LIMIT 100)", new { now = request.Now.ToUnixTimeSeconds() });
        request.Execute("""
            INSERT INTO token (hash, user_id, expires) VALUES (@hash, @UserId, @expires);
            DELETE FROM token WHERE user_id = @UserId AND hash <> @hash AND hash NOT IN (SELECT hash FROM token WHERE user_id = @UserId ORDER BY expires DESC LIMIT @MostDevices)
            """, new { hash = AccessToken.Hash(token), request.UserId, expires = expires.ToUnixTimeSeconds(), MostDevices });
        return new LoginResponse { access_token = token, token_expire_date = expires.ToString("O") };
    }

    static Refusal Refused(string reason) => new(reason, StatusCodes.Status403Forbidden);

    static Refusal WrongPassword() => Refused("Your user ID or password is incorrect.");

    /// <summary>The key itself is kept nowhere.</summary>
    static string NameOf(string kind, string key) =>
        key.Length < ShortestKey ? throw Refused("This key is too short to protect an account.") : $"{kind}:{AccessToken.Hash(key)}";

    /// <summary>Gives what the account has stored, or what a new one is to store. It takes long, so nobody else may wait for it.</summary>
    static async Task<string> CheckPassword(GameRequest request, string name, string digest, Limits limits, Guesses guesses, HttpContext http)
    {
        // No real digest has another length, so the words that fill the form of a key's sign-in open nothing.
        if (name.Length is < 3 or > 60 || name.Contains(':') || digest.Length != PasswordDigest) throw WrongPassword();
        var account = Find(request, name);
        var stored = account?.secret;
        var isOwnDevice = account is not null && limits.FindPlayer(http) == account.user_id;
        var salt = stored is null ? RandomNumberGenerator.GetBytes(16) : Convert.FromHexString(stored.Split(':')[0]);
        request.Rest();
        var home = Home.Of(http);
        // One after the other: those that come at the same time are counted too.
        return await limits.Hash(http, name, () =>
        {
            guesses.CountPassword(home, name, isOwnDevice);
            var secret = Protect(digest, salt);
            if (stored is not null && !CryptographicOperations.FixedTimeEquals(Encoding.ASCII.GetBytes(secret), Encoding.ASCII.GetBytes(stored)))
            {
                guesses.CountWrongPassword(home, name, isOwnDevice);
                throw WrongPassword();
            }
            guesses.CountRightPassword(home, name);
            return secret;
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
