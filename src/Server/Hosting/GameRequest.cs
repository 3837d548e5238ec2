using System.Data;
using System.Net;
using Dapper;
using Microsoft.AspNetCore.Http;
using Microsoft.Data.Sqlite;

namespace Dorvane.Server.Hosting;

/// <summary>One request of one player, with the transaction that all its changes belong to.</summary>
sealed class GameRequest(Database database, TimeProvider time, Luck luck) : IDisposable
{
    /// <summary>Answers kept for each player, beside the newest. Between a change whose answer was lost and its repetition, a player may sell dozens of things.</summary>
    const int KeptBefore = 49;

    SqliteConnection? _connection;
    SqliteTransaction? _transaction;
    IPAddress _home = IPAddress.None;
    IDisposable? _turn;
    DateTimeOffset? _began;

    /// <summary>The game's number for this change; null if it may happen twice.</summary>
    string? _number;

    /// <summary>The signed-in player, taken from the bearer token and from nothing else.</summary>
    public int UserId { get; private set; }

    /// <summary>Stands still from <see cref="Begin"/> on, so that no day ends between a check and what is written after it.</summary>
    public DateTimeOffset Now => _began ?? time.GetUtcNow();

    public Luck Luck => luck;

    /// <summary>The server's address as this player reaches it, for the addresses of pictures.</summary>
    public string Address { get; private set; } = "";

    /// <summary>Opened at its first use: thousands of requests can wait for a turn to write, and need none until then.</summary>
    SqliteConnection Connection => _connection ??= database.Connect();

    public IEnumerable<T> Query<T>(string sql, object? values = null) => Connection.Query<T>(sql, values, _transaction);
    public T? Find<T>(string sql, object? values = null) => Connection.QueryFirstOrDefault<T>(sql, values, _transaction);
    public T Value<T>(string sql, object? values = null) => Connection.ExecuteScalar<T>(sql, values, _transaction)!;
    public int Execute(string sql, object? values = null) => Connection.Execute(sql, values, _transaction);

    /// <summary>Not called where other players read the answer too, because it shows how this player reaches the server.</summary>
    public void ReadAddress(HttpRequest http) => (Address, _home) = ($"{http.Scheme}://{http.Host}", Home.Of(http.HttpContext));

    /// <summary>Returns the database connection before a long wait.</summary>
    public void ReleaseConnection()
    {
        _connection?.Dispose();
        _connection = null;
    }

    /// <summary>Begins the transaction. Writers queue for it, so slow work has to be done before.</summary>
    public async Task Begin(CancellationToken stop, bool writes = true)
    {
        if (writes)
        {
            ReleaseConnection();
            _turn = await database.Writers.Join(_home);
        }
        stop.ThrowIfCancellationRequested();
        _began = time.GetUtcNow();
        // Locks for writing at once, so that two requests of one player can't both read the old balance.
        _transaction = Connection.BeginTransaction(IsolationLevel.Serializable, deferred: !writes);
        if (!writes) _number = null;
        LookForAnswer();
    }

    /// <summary>Throws <see cref="AnsweredBefore"/> if the same change was made before and its answer was lost. An endpoint with slow work calls this before that work, too.</summary>
    public void LookForAnswer()
    {
        if (_number is not null && Find<byte[]>("SELECT answer FROM answered_change WHERE user_id = @UserId AND number = @_number", new { UserId, _number }) is { } answer)
            throw new AnsweredBefore(answer);
    }

    /// <summary>True if the game can ask for the answer again.</summary>
    public bool IsNumbered => _number is not null;

    /// <summary>Keeps the answer to this change, in case it is lost.</summary>
    public void Keep(byte[] answer) => Execute("""
        DELETE FROM answered_change WHERE change_id IN (SELECT change_id FROM answered_change WHERE user_id = @UserId ORDER BY change_id DESC LIMIT -1 OFFSET @KeptBefore);
        INSERT INTO answered_change (user_id, number, answer) VALUES (@UserId, @_number, @answer)
        """, new { UserId, _number, answer, KeptBefore });

    /// <summary>The hash of the token that the player came with.</summary>
    public string Token { get; private set; } = "";

    public void SignIn(HttpRequest http)
    {
        Token = AccessToken.Find(http) ?? throw Refusal.NotSignedIn();
        UserId = Find<int?>("SELECT user_id FROM token WHERE hash = @Token AND expires > @now", new { Token, now = Now.ToUnixTimeSeconds() }) ?? throw Refusal.NotSignedIn();
        // Only a GUID is stored, so that the database can't be filled with long texts.
        _number = Guid.TryParse(http.Headers[RequestHeaders.ChangeNumber], out var number) ? number.ToString() : null;
    }

    /// <summary>Sets the player without a token. The caller has made sure who it is.</summary>
    public void ActAs(int userId) => UserId = userId;

    /// <summary>Checks a player's id in the address of a request: it must be the signed-in player's.</summary>
    public int RequireOwn(int userId) => userId == UserId ? userId : throw Refusal.NotYours();

    /// <summary>Runs after the commit. What the server keeps in memory is changed here, so that it never runs ahead of the database.</summary>
    public event Action? Stored;

    public void Commit()
    {
        _transaction!.Commit();
        Stored?.Invoke();
    }

    public void Dispose()
    {
        _transaction?.Dispose();
        _transaction = null;
        ReleaseConnection();
        _turn?.Dispose();
        _turn = null;
    }
}
