using System.Data;
using Microsoft.Data.Sqlite;

namespace Dorvane.Server.Hosting;

/// <summary>
/// The database file, open, with the statements that were run there: to understand one takes longer than to run it, and a request has a dozen.
/// Whoever disposes of it gives it back as it is. He must forget it, because somebody else has it then.
/// </summary>
/// <param name="takeBack">False when there are enough. Then it is closed.</param>
sealed class DatabaseConnection(string options, Predicate<DatabaseConnection> takeBack) : SqliteConnection(options)
{
    /// <summary>The server has fewer, but some come in as many lengths as the lists that they look for.</summary>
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

    /// <summary>Has a text and values. Which statement it is shows when it is run.</summary>
    sealed class Call(DatabaseConnection connection) : SqliteCommand
    {
        public override int ExecuteNonQuery() => connection.Prepare(this).ExecuteNonQuery();
        public override object? ExecuteScalar() => connection.Prepare(this).ExecuteScalar();
        public override SqliteDataReader ExecuteReader(CommandBehavior behavior) => connection.Prepare(this).ExecuteReader(behavior);
    }
}
