/*
 * Checks what Rescue.Mend saves from a damaged SQLite file. Fill builds a whole database in a
 * subfolder, and Count records the rows of each table. The first test damages a copy once per page
 * and mends it each time, while the second wipes just the closet table in place. Both then count
 * again and compare. Files are damaged as raw bytes, so each connection has to be closed before
 * that.
 */
using Dapper;
using Microsoft.Data.Sqlite;
using Moxaris.LocalServices.Storage;

namespace Moxaris.LocalServices.Tests;

/// <summary>What is left of a damaged database.</summary>
public sealed class RescueTests : IDisposable
{
    /// <summary>
    /// Stands where Count expects a table name. It counts looks whose post still has the same
    /// definition, so a text that was mended wrongly on one side lowers the number.
    /// </summary>
    private const string Alike = "looks join posts using (lookId, avatarDefinition)";

    /// <summary>What they name is deleted.</summary>
    private const string Unnamed = "names where document is null";

    /// <summary>
    /// Each test gets its own, because xUnit creates a new instance of the class for each one.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("moxaris-rescue-").FullName;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    /// <summary>Whichever it is, whether it was emptied or holds what belongs elsewhere. Everybody stays signed in.</summary>
    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void ADamagedPageTakesNoMoreThanStoodOnIt(bool isMixedUp, bool isOlder)
    {
        // Page has to match the page size of the file, or the writes would hit parts of two pages.
        // In SQLite's format, a page that starts with byte 13 is a leaf of a table, so it holds
        // rows.
        const int Page = 4096, MostOnOne = 40, Leaf = 13;
        var whole = Fill(isOlder);
        var before = Count(whole);
        var bytes = File.ReadAllBytes(whole);
        var other = bytes.Chunk(Page).First(page => page[0] == Leaf);
        var path = Database.In(folder);
        // Goes through every page, the first with the file's header included. When the mixed-up
        // page meets its own place, nothing changes.
        for (var place = 0; place < bytes.Length; place += Page)
        {
            // Starts from the whole file again, since the round before damaged and mended this
            // one.
            File.WriteAllBytes(path, bytes);
            using (var file = File.OpenWrite(path)) RandomAccess.Write(file.SafeFileHandle, isMixedUp ? other : new byte[Page], place);
            var lost = Rescue.Mend(path)!;
            var after = Count(path);
            // These have to keep every row whichever page is hit. The place is on both sides so
            // that a failure names the page.
            foreach (var table in (string[])["users", "tokens", "looks", "posts", "names", Alike, Unnamed])
                Assert.Equal((place, table, before[table]), (place, table, after[table]));
            // A design and its place in the closet are kept or lost together.
            Assert.Equal(after["wearables"], after["closet_wearables"]);
            // Adds up the losses of all tables: 5 designs gone with their 5 closet rows make 10. A
            // table that is missing altogether throws, as its key isn't there.
            Assert.InRange(before.Sum(table => table.Value - after[table.Key]), 0, MostOnOne);
        }
    }

    /// <summary>The next start deletes those that nobody has.</summary>
    [Fact]
    public void DesignsAreInTheirMakersClosetsAgainWhenTheseAreLost()
    {
        const int Page = 4096;
        var path = Fill(isOlder: false);
        var before = Count(path);
        int[] roots;
        // The condition on tbl_name finds the table's indexes too, so no copy of the closet's rows
        // can be read from those. Entries without a page of their own are left out.
        using (var db = new SqliteConnection($"Data Source={path};Pooling=False"))
            roots = [.. db.Query<int>("select rootpage from sqlite_master where tbl_name = 'closet_wearables' and rootpage > 0")];
        // SQLite counts pages from 1, so root 2 starts at byte 4096.
        using (var file = File.OpenWrite(path))
            foreach (var root in roots) RandomAccess.Write(file.SafeFileHandle, new byte[Page], (root - 1) * Page);
        Rescue.Mend(path);
        Assert.Equal(before["closet_wearables"], Count(path)["closet_wearables"]);
    }

    /// <summary>
    /// The names go into the SQL as they are, which lets a join or a condition be counted like a
    /// table.
    /// </summary>
    private static Dictionary<string, long> Count(string path)
    {
        using var db = new SqliteConnection($"Data Source={path};Pooling=False");
        db.Open();
        return Database.Tables(db).Concat([Alike, Unnamed]).ToDictionary(table => table, table => db.ExecuteScalar<long>($"select count(*) from {table}"));
    }

    /// <summary>Tables of one page and of several, with texts that go on elsewhere.</summary>
    /// <param name="isOlder">What is new came last there. Tables that are lost are found by their order.</param>
    private string Fill(bool isOlder)
    {
        // A folder of its own, so the first test can write its damaged copies without touching the
        // whole file.
        var place = Directory.CreateDirectory(Path.Combine(folder, "whole")).FullName;
        if (isOlder)
        {
            // The older file is made from the schema without the lines on names_to_check. Opening
            // it as a Database below then adds what is missing after everything else.
            using var schema = new StreamReader(typeof(Database).Assembly.GetManifestResourceStream("schema.sql")!);
            using var db = new SqliteConnection($"Data Source={Database.In(place)};Pooling=False");
            db.Execute(string.Join('\n', schema.ReadToEnd().Split('\n').Where(line => !line.Contains("names_to_check"))));
        }
        using (var database = new Database(place))
        {
            // Users come first, as the other tables select from them. A look's definition has 600
            // times n % 10 characters: 5400 for n = 9, more than one page holds, and none for n =
            // 10.
            database.Write(db => db.Execute("""
                create temp table numbers as with recursive r(n) as (select 1 union all select n + 1 from r where n < 150) select n from r;
                insert or ignore into settings values ('seededAt', '5'), ('deletedLooks', 'gone');
                insert into users (userId, phoneNumber, name, nameKey, created, lastModified)
                  select 'user-' || n || hex(zeroblob(12)), '+1202555' || (1000 + n), 'Name' || n, 'name' || n, n, n from numbers;
                insert into tokens select hex(randomblob(32)), userId, 'refresh', 9999999999 from users;
                insert into avatars select 'avatar-' || userId, userId, 'x', 'f', 't', '{"Outfits":[["design' || rowid || '"]], "a":"' || hex(zeroblob(70)) || '"}', 1, 1
                  from users;
                insert into follows select a.userId, b.userId, 7 from users a join users b on a.userId < b.userId where a.rowid % 30 = 0;
                insert into wearables (wearableId, createdBy, fullAssetName, wearableDefinition, created, lastModified)
                  select 'design' || n, userId, 'Design', hex(zeroblob(200)), n, n from numbers join users on users.rowid = n;
                insert into closet_wearables select createdBy, wearableId, fullAssetName, created from wearables;
                insert into looks (lookId, userId, animationId, sceneId, avatarDefinition, status, created, lastModified)
                  select 'look' || n, userId, 'a', 's', hex(randomblob(300 * (n % 10))), 'published', n, n
                  from numbers join users on users.rowid = n where n <= 40;
                insert into posts (feedId, lookId, creatorId, animationId, sceneId, avatarDefinition, created)
                  select 'post' || lookId, lookId, userId, 'a', 's', avatarDefinition, created from looks;
                insert into likes (feedId, userId, created) select feedId, userId, 7 from posts join users where users.rowid < 5;
                """));
            // Runs in a second write, after the rows above are stored.
            database.Write(Names.ReadAll);
        }
        return Database.In(place);
    }
}
