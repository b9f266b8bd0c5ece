using System.Collections.Concurrent;
using Dapper;
using Microsoft.Data.Sqlite;
using Moxaris.LocalServices.Accounts;

namespace Moxaris.LocalServices.Storage;

/// <summary>
/// The one SQLite file. Readers run side by side, writers one after the other. What a writer has committed
/// survives the end of the process at any moment.
/// </summary>
internal sealed class Database : IDisposable
{
    /// <summary>SQLite's numbers for files that it can't read. A damaged header may also seem to be of another version, or not to be written to.</summary>
    private const int Unsupported = 1, NotWritten = 8, Damaged = 11, NoDatabase = 26;

    /// <summary>How SQLite, Unix and Windows call a disk that has no room left.</summary>
    private const int Full = 13, NoSpace = 28, NoSpaceOnWindows = unchecked((int)0x80070070);

    /// <summary>The columns that hold times.</summary>
    public static readonly IReadOnlySet<string> Times = new HashSet<string> { "created", "lastModified", "updated", "completed", "exportedAt" };

    private readonly string connectionString;
    private readonly ConcurrentBag<SqliteConnection> readers = [];
    private readonly SqliteConnection writer;
    private readonly SemaphoreSlim writing = new(1, 1);
    private readonly List<Action<SqliteConnection>> afterwards = [];

    /// <exception cref="InvalidDataException">The file is damaged.</exception>
    public Database(string folder)
    {
        // The media come after the first people.
        if (new FileInfo(In(folder)) is not { Exists: true, Length: > 0 } && Directory.Exists(MediaFolder.In(folder)))
            throw new InvalidDataException("It is empty.");
        connectionString = new SqliteConnectionStringBuilder { DataSource = In(folder), Pooling = false, DefaultTimeout = 10 }.ToString();
        writer = new SqliteConnection(connectionString);
        try
        {
            Prepare(writer);
            writer.Execute("pragma journal_mode = wal");
            if (writer.ExecuteScalar<string>("pragma quick_check(1)") is not "ok" and var fault) throw new InvalidDataException(fault?.ReplaceLineEndings(" "));
            InTransaction(writer, "begin immediate", BringUpToDate);
        }
        catch (Exception error)
        {
            writer.Dispose();
            if (error is SqliteException { SqliteErrorCode: Unsupported or NotWritten or Damaged or NoDatabase })
                throw new InvalidDataException(error.Message, error);
            throw;
        }
    }

    public static string In(string folder) => Path.Combine(folder, "services.db");

    /// <summary>Whether that went wrong since the disk has no room left, for the database or for other files.</summary>
    public static bool IsDiskFull(Exception error) =>
        error is SqliteException { SqliteErrorCode: Full } or IOException { HResult: NoSpace or NoSpaceOnWindows };

    public static List<string> Tables(SqliteConnection db) =>
        db.Query<string>("select name from sqlite_master where type = 'table' and name not like 'sqlite_%'").ToList();

    /// <summary>Adds those that aren't there yet.</summary>
    public static void AddTables(SqliteConnection db)
    {
        using var schema = new StreamReader(typeof(Database).Assembly.GetManifestResourceStream("schema.sql")!);
        db.Execute(schema.ReadToEnd());
    }

    /// <summary>What was deleted can still be read there. Waits a second for those who read now.</summary>
    public static void EmptyLog(SqliteConnection db) => db.Execute("pragma busy_timeout = 1000; pragma wal_checkpoint(truncate)");

    public T Read<T>(Func<SqliteConnection, T> work)
    {
        if (!readers.TryTake(out var connection)) connection = Open();
        try
        {
            return InTransaction(connection, "begin deferred", work);
        }
        finally
        {
            readers.Add(connection);
        }
    }

    public async Task<T> WriteAsync<T>(Func<SqliteConnection, T> work)
    {
        await writing.WaitAsync();
        return WriteNow(work);
    }

    public void Write(Action<SqliteConnection> work)
    {
        writing.Wait();
        WriteNow(db =>
        {
            work(db);
            return true;
        });
    }

    /// <summary>
    /// For what can't be taken back, such as deleting files: runs once the present writer's work is committed, before the next one begins.
    /// </summary>
    public void Afterwards(Action<SqliteConnection> work) => afterwards.Add(work);

    public void Dispose()
    {
        writing.Wait();
        foreach (var reader in readers) reader.Dispose();
        writer.Dispose();
    }

    private SqliteConnection Open()
    {
        var connection = new SqliteConnection(connectionString);
        Prepare(connection);
        return connection;
    }

    private static void Prepare(SqliteConnection connection)
    {
        connection.Open();
        connection.Execute("pragma synchronous = normal; pragma foreign_keys = on; pragma secure_delete = on");
        connection.CreateFunction("nameKey", (string name) => Users.Key(name), isDeterministic: true);
    }

    private static int BringUpToDate(SqliteConnection db)
    {
        var before = Tables(db);
        AddTables(db);
        if (before.Count == 0) return 0;
        // Texts were searched for names.
        if (!before.Contains("names"))
        {
            Names.ReadAll(db);
            db.Execute(
                """
                create table if not exists leftovers (userId, path);
                insert into names select 'users/' || userId || '/' || path, null, userId from leftovers;
                drop table leftovers;
                drop table if exists post_wearables
                """);
        }
        // Their pictures and videos go by their names.
        return Settings.Text(db, Settings.DeletedLooks) != null ? 0 : db.Execute(
            """
            delete from looks where status = 'published' and lookId not in (select lookId from posts);
            insert into settings values (@DeletedLooks, 'gone')
            """, new { Settings.DeletedLooks });
    }

    private T WriteNow<T>(Func<SqliteConnection, T> work)
    {
        try
        {
            var result = InTransaction(writer, "begin immediate", work);
            foreach (var next in afterwards) next(writer);
            return result;
        }
        finally
        {
            afterwards.Clear();
            writing.Release();
        }
    }

    private static T InTransaction<T>(SqliteConnection connection, string begin, Func<SqliteConnection, T> work)
    {
        connection.Execute(begin);
        try
        {
            var result = work(connection);
            connection.Execute("commit");
            return result;
        }
        catch
        {
            // After some failures, such as a full disk, that has happened already.
            if (SQLitePCL.raw.sqlite3_get_autocommit(connection.Handle) == 0) connection.Execute("rollback");
            throw;
        }
    }
}
