using System.Data;
using Microsoft.Data.Sqlite;

namespace Dorvane.Server.Hosting;

/// <summary>
/// A pooled connection that keeps its prepared statements: preparing one takes longer than running it, and a request has a dozen.
/// Disposing of it returns it to the pool, so it must not be used after that.
/// </summary>
/// <param name="takeBack">Returns the connection to the pool. False when the pool is full: then it is closed.</param>
sealed class DatabaseConnection(string options, Predicate<DatabaseConnection> takeBack) : SqliteConnection(options)
{
    /// <summary>The server has fewer, but a query for a list is another one for each length of the list.</summary>
    const int MostStatements = 300;

    readonly Dictionary<string, SqliteCommand> _statements = [];

    public override SqliteCommand CreateCommand() => new Call(this);

    SqliteCommand Prepare(Call call)
    {
        if (!_statements.TryGetValue(call.CommandText, out var statement))
        {
            if (_statements.Count == MostStatements) Forget();
            _statements[call.CommandText] = statement = base.CreateCommand();
            statement.CommandText = call.CommandText;
        }
        statement.Transaction = Transaction;
        statement.Parameters.Clear();
        foreach (SqliteParameter value in call.Parameters) statement.Parameters.Add(value);
        return statement;
    }

    void Forget()
    {
        foreach (var statement in _statements.Values) statement.Dispose();
        _statements.Clear();
    }

    protected override void Dispose(bool disposing)
    {
        if (disposing && State == ConnectionState.Open && Transaction is null && takeBack(this)) return;
        base.Dispose(disposing);
    }

    /// <summary>Holds a text and parameters. Its prepared statement is looked up when it runs.</summary>
    sealed class Call(DatabaseConnection connection) : SqliteCommand
    {
        public override int ExecuteNonQuery() => connection.Prepare(this).ExecuteNonQuery();
        public override object? ExecuteScalar() => connection.Prepare(this).ExecuteScalar();
        public override SqliteDataReader ExecuteReader(CommandBehavior behavior) => connection.Prepare(this).ExecuteReader(behavior);
    }
}
