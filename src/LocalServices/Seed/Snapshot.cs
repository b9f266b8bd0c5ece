using Dapper;
using Microsoft.Data.Sqlite;
using Moxaris.LocalServices.Storage;

namespace Moxaris.LocalServices.Seed;

/// <summary>
/// The seed that comes with the content: a data folder of these services, filled by using the app. Its times are
/// moved so that it looks as fresh as on the day when it was made.
/// </summary>
internal static class Snapshot
{
    /// <summary>What belongs to the run that made the snapshot.</summary>
    private static readonly string[] LeftOut = ["settings", "gates", "pending", "records", "codes", "sign_ins", "tokens", "upload_keys"];

    public static bool Exists(string folder) => File.Exists(Database.In(folder));

    public static void Restore(SqliteConnection db, string folder, long now)
    {
        // Immutable, so that nothing is written beside it: the content may be installed read only.
        var file = new Uri(Path.GetFullPath(Database.In(folder))).AbsoluteUri + "?immutable=1";
        using var source = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = file, Pooling = false }.ToString());
        source.Open();
        var shift = now - long.Parse(Settings.Text(source, "seededAt")!);
        foreach (var table in Database.Tables(source).Except(LeftOut))
        {
            using var reader = source.ExecuteReader($"select * from {table}");
            var columns = Enumerable.Range(0, reader.FieldCount).Select(reader.GetName).ToArray();
            using var insert = db.CreateCommand();
            insert.CommandText = $"insert into {table} ({string.Join(", ", columns)}) values ({string.Join(", ", columns.Select(name => "@" + name))})";
            var values = columns.Select(name => insert.Parameters.AddWithValue("@" + name, null)).ToArray();
            while (reader.Read())
            {
                for (var i = 0; i < columns.Length; i++)
                    values[i].Value = reader.GetValue(i) is long time && Database.Times.Contains(columns[i]) ? time + shift : reader.GetValue(i);
                insert.ExecuteNonQuery();
            }
        }
    }
}
