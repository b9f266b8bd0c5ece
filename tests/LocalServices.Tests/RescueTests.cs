using Dapper;
using Microsoft.Data.Sqlite;
using Moxaris.LocalServices.Storage;

namespace Moxaris.LocalServices.Tests;

/// <summary>What is left of a damaged database.</summary>
public sealed class RescueTests : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("moxaris-rescue-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    /// <summary>Whichever it is. Everybody stays signed in.</summary>
    [Fact]
    public void ADamagedPageTakesNoMoreThanStoodOnIt()
    {
        const int Page = 4096, MostOnOne = 40;
        var whole = Fill();
        var before = Count(whole);
        var bytes = File.ReadAllBytes(whole);
        var path = Database.In(folder);
        for (var place = 0; place < bytes.Length; place += Page)
        {
            File.WriteAllBytes(path, bytes);
            using (var file = File.OpenWrite(path)) RandomAccess.Write(file.SafeFileHandle, new byte[Page], place);
            var lost = Rescue.Mend(path)!;
            var after = Count(path);
            Assert.Equal((before["users"], before["tokens"]), (after["users"], after["tokens"]));
            Assert.InRange(before.Sum(table => table.Value - after[table.Key]), 0, MostOnOne);
        }
    }

    private static Dictionary<string, long> Count(string path)
    {
        using var db = new SqliteConnection($"Data Source={path};Pooling=False");
        db.Open();
        return Database.Tables(db).ToDictionary(table => table, table => db.ExecuteScalar<long>($"select count(*) from {table}"));
    }

    private string Fill()
    {
        var place = Directory.CreateDirectory(Path.Combine(folder, "whole")).FullName;
        using (var database = new Database(place))
        {
            database.Write(db =>
            {
                db.Execute("insert into settings values ('seededAt', '5')");
                const string Numbers = "with recursive n(n) as (select 1 union all select n + 1 from n where n < @count)";
                void Add(int count, string table, string values) => db.Execute($"{Numbers} insert into {table} select {values} from n", new { count });
                Add(150, "users (userId, phoneNumber, name, nameKey, created, lastModified)", "'user-' || n || hex(zeroblob(12)), '+1202555' || (1000 + n), 'Name' || n, 'name' || n, 1000 + n, 1000 + n");
                db.Execute("insert into tokens select hex(randomblob(32)), userId, 'refresh', 9999999999 from users");
                db.Execute("insert into avatars select 'avatar-' || userId, userId, 'x', 'f', 't', hex(zeroblob(100)), 1, 1 from users");
                db.Execute("insert into follows select a.userId, b.userId, 7 from users a join users b on a.userId < b.userId where a.rowid % 30 = 0");
                db.Execute("insert into blocks select b.userId, a.userId, 7 from users a join users b on a.userId < b.userId where a.rowid % 50 = 0");
                Add(40, "looks (lookId, userId, animationId, sceneId, avatarDefinition, status, created, lastModified)", "'look-' || n, (select userId from users where rowid = 1 + n % 150), 'a', 's', hex(randomblob(300 * (n % 10))), 'published', n, n");
                db.Execute("insert into posts (feedId, lookId, creatorId, animationId, sceneId, avatarDefinition, created) select 'post' || lookId, lookId, userId, 'a', 's', avatarDefinition, created from looks");
                db.Execute("insert into likes (feedId, userId, created) select feedId, userId, 7 from posts join users where users.rowid < 5");
            });
        }
        return Database.In(place);
    }
}
