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
    private readonly string _connectionString;
    private readonly ConcurrentBag<SqliteConnection> _readers = [];
    private readonly SqliteConnection _writer;
    private readonly SemaphoreSlim _writing = new(1, 1);

    public Database(string folder)
    {
        var file = In(Directory.CreateDirectory(folder).FullName);
        _connectionString = new SqliteConnectionStringBuilder { DataSource = file, Pooling = false, DefaultTimeout = 10 }.ToString();
        _writer = Open();
        _writer.Execute("pragma journal_mode = wal");
        using var schema = new StreamReader(typeof(Database).Assembly.GetManifestResourceStream("schema.sql")!);
        _writer.Execute(schema.ReadToEnd());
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
        try
        {
            return InTransaction(_writer, "begin immediate", work);
        }
        finally
        {
            _writing.Release();
        }
    }

    public void Write(Action<SqliteConnection> work)
    {
        _writing.Wait();
        try
        {
            InTransaction(_writer, "begin immediate", db =>
            {
                work(db);
                return true;
            });
        }
        finally
        {
            _writing.Release();
        }
    }

    public void Dispose()
    {
        _writing.Wait();
        foreach (var reader in _readers) reader.Dispose();
        _writer.Dispose();
    }

    private SqliteConnection Open()
    {
        var connection = new SqliteConnection(_connectionString);
        connection.Open();
        connection.Execute("pragma synchronous = normal; pragma foreign_keys = on");
        return connection;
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
