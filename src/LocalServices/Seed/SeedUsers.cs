/*
 * Adds a single test phone with the purpose 'main' and no error.
 */
using Dapper;
using Microsoft.Data.Sqlite;

namespace Moxaris.LocalServices.Seed;

internal static class SeedUsers
{
    public static void Add(SqliteConnection db, long now)
    {
        db.Execute("insert into test_phones values ('+12025550100', 'main', null)");
    }
}
