using System.Globalization;
using Dapper;
using Microsoft.Data.Sqlite;

namespace Moxaris.LocalServices.Storage;

/// <summary>The numbers that tests and the developer panel may change while the services run.</summary>
internal static class Settings
{
    public static readonly IReadOnlyDictionary<string, long> Defaults = new Dictionary<string, long>
    {
        ["tokenSeconds"] = 3600,
        ["codeSeconds"] = 300, // how long a code can be used
        ["codeLimit"] = 5, // codes for one phone in ten minutes
        ["wrongCodeLimit"] = 4, // the wrong code of one sign-in that ends it
    };

    /// <summary>Data without it has looks that people deleted: only their posts went.</summary>
    public const string DeletedLooks = "deletedLooks";

    public static long Number(this SqliteConnection db, string name) =>
        Text(db, name) is { } text ? long.Parse(text, CultureInfo.InvariantCulture) : Defaults[name];

    public static string? Text(SqliteConnection db, string name) =>
        db.QueryFirstOrDefault<string>("select value from settings where name = @name", new { name });

    public static void Set(SqliteConnection db, string name, string value) =>
        db.Execute("insert or replace into settings values (@name, @value)", new { name, value });

    public static bool IsSeeded(SqliteConnection db) => Text(db, "seededAt") is not null;
}
