using System.Globalization;
using Dapper;
using Microsoft.Data.Sqlite;
using Moxaris.LocalServices.Storage;

namespace Moxaris.LocalServices.Seed;

/// <summary>Brings the database back to a known state.</summary>
internal static class Seeding
{
    public static void Fill(SqliteConnection db, Backend backend, string seed, long now)
    {
        if (seed is not ("full" or "empty" or "people")) throw Http.Refusal.Unreadable($"Unknown seed '{seed}'");
        db.Execute("pragma defer_foreign_keys = on");
        foreach (var table in Database.Tables(db)) db.Execute($"delete from {table}");
        backend.Media.Clear();
        Settings.Set(db, "seededAt", now.ToString(CultureInfo.InvariantCulture));
        if (seed == "empty") return;
        var snapshot = Path.Combine(backend.Options.ContentFolder, "seed");
        if (seed == "full" && Snapshot.Exists(snapshot))
        {
            Snapshot.Restore(db, snapshot, backend.Media, now);
            return;
        }
        People.Add(db, now);
        Unlockables.Add(db, backend.Content, now);
    }
}
