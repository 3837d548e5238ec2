using System.Security.Cryptography;
using System.Text;
using Dorvane.Server.Players;
using Microsoft.AspNetCore.Http;

namespace Dorvane.Server.Accounts;

/// <summary>
/// Opens an account, and makes one at the first visit. A device signs in with a key that it has made itself and that nobody could guess;
/// a name with a password works on any device.
/// </summary>
static class SignInEndpoints
{
    const int ShortestKey = 32, PasswordDigest = 64, Iterations = 100_000;
    static readonly TimeSpan SignedInFor = TimeSpan.FromDays(30);

    sealed record Account(long user_id, string secret);

    public static void Map(IEndpointRouteBuilder api) => api.MapPost("/authen", SignIn).WithMetadata(new OpenToAll());

    static LoginResponse SignIn(TokenLoginRequest body, GameRequest request)
    {
        (string Kind, string Key)[] keys = [("device", body.elixirToken), ("google", body.googleIdToken), ("google-oauth", body.googleOAuthToken)];
        var given = Array.FindAll(keys, key => key.Key.Length > 0);
        var user = given.Length switch
        {
            0 => ByPassword(request, body.username, body.password),
            1 => ByKey(request, given[0].Kind, given[0].Key),
            _ => throw Refused("Please sign in one way at a time."),
        };

        request.PutEnergyTimeRight(user);
        var token = AccessToken.Create();
        var expires = request.Now + SignedInFor;
        request.Execute("DELETE FROM token WHERE expires <= @now", new { now = request.Now.ToUnixTimeSeconds() });
        request.Execute("INSERT INTO token (hash, user_id, expires) VALUES (@hash, @user, @expires)",
            new { hash = AccessToken.Hash(token), user, expires = expires.ToUnixTimeSeconds() });
        return new LoginResponse { access_token = token, token_expire_date = expires.ToString("O") };
    }

    static Refusal Refused(string reason) => new(reason, StatusCodes.Status403Forbidden);

    static int ByKey(GameRequest request, string kind, string key)
    {
        if (key.Length < ShortestKey) throw Refused("This key is too short to protect an account.");
        // The key itself is kept nowhere.
        var name = $"{kind}:{AccessToken.Hash(key)}";
        return Find(request, name) is { } account ? (int)account.user_id : Open(request, name, "");
    }

    static int ByPassword(GameRequest request, string name, string digest)
    {
        // No real digest has another length, so the words that fill the form of a key's sign-in open nothing.
        if (name.Length is < 3 or > 60 || name.Contains(':') || digest.Length != PasswordDigest) throw Refused("Your user ID or password is incorrect.");
        if (Find(request, name) is not { } account) return Open(request, name, Protect(digest, RandomNumberGenerator.GetBytes(16)));
        var salt = Convert.FromHexString(account.secret.Split(':')[0]);
        var isRight = CryptographicOperations.FixedTimeEquals(Encoding.ASCII.GetBytes(Protect(digest, salt)), Encoding.ASCII.GetBytes(account.secret));
        return isRight ? (int)account.user_id : throw Refused("Your user ID or password is incorrect.");
    }

    static string Protect(string digest, byte[] salt) =>
        $"{Convert.ToHexString(salt)}:{Convert.ToHexString(Rfc2898DeriveBytes.Pbkdf2(digest, salt, Iterations, HashAlgorithmName.SHA256, 32))}";

    static Account? Find(GameRequest request, string name) => request.Find<Account>("SELECT user_id, secret FROM user WHERE username = @name", new { name });

    static int Open(GameRequest request, string username, string secret)
    {
        var user = request.Value<int>("INSERT INTO user (username, secret, created) VALUES (@username, @secret, @now) RETURNING user_id",
            new { username, secret, now = request.Now.ToUnixTimeSeconds() });
        request.ActAs(user);
        request.GiveStartingKit();
        return user;
    }
}
