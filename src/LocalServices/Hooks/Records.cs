using Dapper;
using Moxaris.LocalServices.Http;

namespace Moxaris.LocalServices.Hooks;

/// <summary>What the app's analytics and crash reporting would send outside.</summary>
internal static class Records
{
    public static void Add(Call call, string kind, string name, string? properties) => call.Db.Execute(
        "insert into records (kind, name, properties, created) values (@kind, @name, @properties, @now)",
        new { kind, name, properties, now = call.Now });
}
