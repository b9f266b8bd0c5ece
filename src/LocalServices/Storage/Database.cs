using System.Collections.Concurrent;
using Dapper;
using Microsoft.Data.Sqlite;

namespace Moxaris.LocalServices.Storage;

/// <summary>
/// The one SQLite file. Readers run side by side, writers one after the other. What a writer has committed
/// survives the end of the process at any moment.
/// </summary>
internal sealed class Database : IDisposable
{
    /// <summary>SQLite's numbers for files that it can't read.</summary>
    private const int Damaged = 11, NoDatabase = 26;

    private readonly string _connectionString;
    private readonly ConcurrentBag<SqliteConnection> _readers = [];
    private readonly SqliteConnection _writer;
    private readonly SemaphoreSlim _writing = new(1, 1);
    private readonly List<Action<SqliteConnection>> _afterwards = [];

    /// <exception cref="InvalidDataException">The file is damaged.</exception>
    public Database(string folder)
    {
        _connectionString = new SqliteConnectionStringBuilder { DataSource = In(folder), Pooling = false, DefaultTimeout = 10 }.ToString();
        _writer = new SqliteConnection(_connectionString);
        try
        {
            Prepare(_writer);
            _writer.Execute("pragma journal_mode = wal");
            if (_writer.ExecuteScalar<string>("pragma quick_check(1)") is not "ok" and var fault) throw new InvalidDataException(fault);
            using var schema = new StreamReader(typeof(Database).Assembly.GetManifestResourceStream("schema.sql")!);
            _writer.Execute(schema.ReadToEnd());
        }
        catch (Exception error)
        {
            _writer.Dispose();
            if (error is SqliteException { SqliteErrorCode: Damaged or NoDatabase }) throw new InvalidDataException(error.Message, error);
            throw;
        }
    }

    public static string In(string folder) => Path.Combine(folder, "services.db");

    public static List<string> Tables(SqliteConnection db) =>
        db.Query<string>("select name from sqlite_master where type = 'table' and name not like 'sqlite_%'").ToList();

    public T Read<T>(Func<SqliteConnection, T> work)
    {
        if (!_readers.TryTake(out var connection)) connection = Open();
        try
        {
            return InTransaction(connection, "begin deferred", work);
        }
        finally
        {
            _readers.Add(connection);
        }
    }

    public async Task<T> WriteAsync<T>(Func<SqliteConnection, T> work)
    {
        await _writing.WaitAsync();
        return WriteNow(work);
    }

    public void Write(Action<SqliteConnection> work)
    {
        _writing.Wait();
        WriteNow(db =>
        {
            work(db);
            return true;
        });
    }

    /// <summary>
    /// For what can't be taken back, such as deleting files: runs once the present writer's work is committed, before the next one begins.
    /// </summary>
    public void Afterwards(Action<SqliteConnection> work) => _afterwards.Add(work);

    public void Dispose()
    {
        _writing.Wait();
        foreach (var reader in _readers) reader.Dispose();
        _writer.Dispose();
    }

    private SqliteConnection Open()
    {
        var connection = new SqliteConnection(_connectionString);
        Prepare(connection);
        return connection;
    }

    private static void Prepare(SqliteConnection connection)
    {
        connection.Open();
        connection.Execute("pragma synchronous = normal; pragma foreign_keys = on");
    }

    private T WriteNow<T>(Func<SqliteConnection, T> work)
    {
        try
        {
            var result = InTransaction(_writer, "begin immediate", work);
            foreach (var next in _afterwards) next(_writer);
            return result;
        }
        finally
        {
            _afterwards.Clear();
            _writing.Release();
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
            connection.Execute("rollback");
            throw;
        }
    }
}
