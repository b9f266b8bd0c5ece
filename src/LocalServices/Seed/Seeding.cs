using Dapper;
using Microsoft.Data.Sqlite;
using Moxaris.LocalServices.Storage;

namespace Moxaris.LocalServices.Seed;

/// <summary>Brings the database back to a known state.</summary>
internal static class Seeding
{
    public static void Fill(SqliteConnection db, Backend backend, string seed, long now)
    {
        if (seed is not ("full" or "empty")) throw Http.Refusal.Unreadable($"Unknown seed '{seed}'");
        db.Execute("pragma defer_foreign_keys = on");
        foreach (var table in db.Query<string>("select name from sqlite_master where type = 'table' and name not like 'sqlite_%'").ToList())
            db.Execute($"delete from {table}");
        backend.Media.Clear();
        Settings.Set(db, "seeded", seed);
        if (seed == "full") SeedUsers.Add(db, now);
    }
}
