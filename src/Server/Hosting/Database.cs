using System.Reflection;
using Dapper;
using Microsoft.Data.Sqlite;

namespace Dorvane.Server.Hosting;

/// <summary>The one file that holds all players' data.</summary>
sealed class Database
{
    const string MigrationFolder = "Migrations/";

    /// <summary>
    /// In seconds: how long to wait while the file is locked. Readers lock it for an instant now and then. SQLite itself tries again after a millisecond.
    /// Without being told to, it would leave that to the library, which sleeps for 150 ms, and all writers with it.
    /// </summary>
    const int Patience = 10;

    /// <summary>How SQLite reports a full disk when it opens the file: as a fault of the disk, because there is no room for the index of its log.</summary>
    const int NoRoomForIndex = 10 | 19 << 8;

    readonly string _connectionString;

    Database(string file) => _connectionString = new SqliteConnectionStringBuilder { DataSource = file, ForeignKeys = true, DefaultTimeout = Patience }.ToString();

    /// <summary>The queue of all writers. SQLite itself would let them sleep and try again.</summary>
    public WaitingLine Writers { get; } = new();

    public static Database Open(string folder)
    {
        Directory.CreateDirectory(folder);
        DefaultTypeMap.MatchNamesWithUnderscores = true;
        // SQLite creates its other files with the same rights.
        foreach (var end in (string[])["", "-wal", "-shm"]) KeepPrivate(FileIn(folder) + end, mayCreate: end.Length == 0);
        var database = new Database(FileIn(folder));
        try
        {
            using var connection = database.Connect();
            // A write-ahead log survives a killed process at any moment, and readers never wait for a writer.
            connection.Execute("PRAGMA journal_mode = WAL");
            Migrate(connection);
            return database;
        }
        catch (SqliteException fault) when (fault.SqliteExtendedErrorCode == NoRoomForIndex)
        {
            throw new IOException("The disk is full.", fault);
        }
        finally
        {
            // The last connection to close empties the log and deletes it, and a killed server can have left a long one.
            // It is never shortened later: all writers would wait while the system frees the space.
            database.Close();
        }
    }

    /// <summary>Only the account that runs the server can read the players' data.</summary>
    static void KeepPrivate(string file, bool mayCreate)
    {
        const UnixFileMode owner = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        if (OperatingSystem.IsWindows()) return;
        if (File.Exists(file)) File.SetUnixFileMode(file, owner);
        else if (mayCreate) new FileStream(file, new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write, UnixCreateMode = owner }).Dispose();
    }

    static string FileIn(string folder) => Path.Combine(folder, "dorvane.db");

    /// <summary>Dispose of the connection soon: that makes it free for others.</summary>
    public SqliteConnection Connect()
    {
        var connection = new SqliteConnection(_connectionString);
        try
        {
            connection.Open();
            connection.Execute($"PRAGMA busy_timeout = {Patience * 1000}; PRAGMA synchronous = NORMAL; PRAGMA wal_autocheckpoint = 0");
            return connection;
        }
        catch
        {
            connection.Dispose();
            throw;
        }
    }

    /// <summary>Closes the file as soon as no connection is in use.</summary>
    public void Close()
    {
        using var connection = new SqliteConnection(_connectionString);
        SqliteConnection.ClearPool(connection);
    }

    /// <summary>Copies all data as of one moment, also while players write. It overwrites no file.</summary>
    public static void Copy(string folder, string file)
    {
        var source = FileIn(folder);
        if (!File.Exists(source)) throw new FileNotFoundException($"{source} is missing.");
        if (File.Exists(file)) throw new IOException($"{file} already exists.");
        // Has its name only when it is complete. An interrupted one could be restored otherwise, and the server would start without any players.
        var part = file + ".part";
        File.Delete(part);
        KeepPrivate(part, mayCreate: true);
        try
        {
            // Without a pool, which would keep the file open: beside a stopped server's data, SQLite would leave its other files.
            using (var connection = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = source, Pooling = false }.ToString()))
                connection.Execute("VACUUM INTO @part", new { part });
            File.Move(part, file);
        }
        finally
        {
            File.Delete(part);
        }
    }

    /// <summary>
    /// Runs the scripts of the folder Migrations that this file has not seen yet. A script's name begins with its number, 001 and on without a gap,
    /// and the file remembers the last one.
    /// </summary>
    static void Migrate(SqliteConnection connection)
    {
        // The transaction begins before the version is read, because a game that was started twice has two servers doing this.
        using var transaction = connection.BeginTransaction();
        var last = connection.ExecuteScalar<int>("PRAGMA user_version", transaction: transaction);
        if (last > Migrations.Count()) throw new IOException("This data is from a newer version of the game. Please use that version.");
        foreach (var (number, script) in Migrations.Where(migration => migration.Number > last))
        {
            using var reader = new StreamReader(Assembly.GetExecutingAssembly().GetManifestResourceStream(script)!);
            connection.Execute(reader.ReadToEnd(), transaction: transaction);
            connection.Execute($"PRAGMA user_version = {number}", transaction: transaction);
        }
        transaction.Commit();
    }

    internal static IEnumerable<(int Number, string Script)> Migrations => Assembly.GetExecutingAssembly().GetManifestResourceNames()
        .Where(name => name.StartsWith(MigrationFolder)).Select(name => (int.Parse(name.AsSpan(MigrationFolder.Length, 3)), name)).Order();
}
