using System.Data;
using Dapper;
using Microsoft.AspNetCore.Http;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.DependencyInjection;

namespace Dorvane.Server.Hosting;

/// <summary>One request of one player: who asks, and the transaction that everything it changes belongs to.</summary>
sealed class GameRequest(Database database, TimeProvider time) : IDisposable
{
    SqliteConnection? _connection;
    SqliteTransaction? _transaction;
    bool _isWriter;

    /// <summary>The signed-in player, taken from the bearer token and from nothing else.</summary>
    public int UserId { get; private set; }

    public DateTimeOffset Now => time.GetUtcNow();

    /// <summary>The server as this player reaches it, for the addresses of pictures.</summary>
    public string Address { get; private set; } = "";

    public SqliteConnection Connection => _connection ?? throw new InvalidOperationException("The request has not begun.");

    public IEnumerable<T> Query<T>(string sql, object? values = null) => Connection.Query<T>(sql, values, _transaction);
    public T? Find<T>(string sql, object? values = null) => Connection.QueryFirstOrDefault<T>(sql, values, _transaction);
    public T Value<T>(string sql, object? values = null) => Connection.ExecuteScalar<T>(sql, values, _transaction)!;
    public int Execute(string sql, object? values = null) => Connection.Execute(sql, values, _transaction);

    public async Task Begin(HttpRequest http, bool writes)
    {
        if (writes) await database.Writer.WaitAsync(http.HttpContext.RequestAborted);
        _isWriter = writes;
        Address = $"{http.Scheme}://{http.Host}";
        _connection = database.Connect();
        // A writer takes its place at once: two requests of one player can never both read the old balance.
        _transaction = _connection.BeginTransaction(IsolationLevel.Serializable, deferred: !writes);
    }

    public void SignIn(string? authorization)
    {
        const string scheme = "Bearer ";
        if (authorization is null || !authorization.StartsWith(scheme, StringComparison.OrdinalIgnoreCase)) throw Refusal.NotSignedIn();
        UserId = Find<int?>(
            "SELECT user_id FROM token WHERE hash = @hash AND expires > @now",
            new { hash = AccessToken.Hash(authorization[scheme.Length..]), now = Now.ToUnixTimeSeconds() }) ?? throw Refusal.NotSignedIn();
    }

    /// <summary>For the account that this very request has opened.</summary>
    public void ActAs(int newUser) => UserId = newUser;

    /// <summary>Some addresses name the player as well; it must be the one who is signed in.</summary>
    public int Own(int userId) => userId == UserId ? userId : throw Refusal.NotYours();

    public void Commit() => _transaction!.Commit();

    public void Dispose()
    {
        _transaction?.Dispose();
        _connection?.Dispose();
        if (_isWriter) database.Writer.Release();
        _isWriter = false;
    }
}

/// <summary>Gives each endpoint its <see cref="GameRequest"/> and commits it before the answer leaves.</summary>
sealed class GameRequestFilter : IEndpointFilter
{
    public async ValueTask<object?> InvokeAsync(EndpointFilterInvocationContext context, EndpointFilterDelegate next)
    {
        var http = context.HttpContext;
        var endpoint = http.GetEndpoint()!.Metadata;
        var request = http.RequestServices.GetRequiredService<GameRequest>();
        await request.Begin(http.Request, writes: !HttpMethods.IsGet(http.Request.Method) || endpoint.GetMetadata<ChangesData>() is not null);
        object? result;
        // Whoever waits to write shall not wait for this answer to travel.
        using (request)
        {
            if (endpoint.GetMetadata<OpenToAll>() is null) request.SignIn(http.Request.Headers.Authorization);
            result = await next(context);
            request.Commit();
        }
        // The game goes on only after a reply that says so.
        if (result is BaseResponse { responseCode: null } reply) reply.responseCode = BaseResponse.Good;
        return result;
    }
}

/// <summary>Marks an endpoint that needs no token: the sign-in itself.</summary>
sealed class OpenToAll;

/// <summary>Marks a GET that changes data all the same.</summary>
sealed class ChangesData;
