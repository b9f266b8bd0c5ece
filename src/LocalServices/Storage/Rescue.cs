using Dapper;
using Microsoft.Data.Sqlite;
using Moxaris.Engine.Files;
using Entries = System.Collections.Generic.SortedDictionary<long, System.Collections.Generic.Dictionary<string, object?>>;

namespace Moxaris.LocalServices.Storage;

/// <summary>Copies all that can be read of a damaged database into a new one.</summary>
internal sealed class Rescue
{
    /// <summary>A published look and its post have this in common, so that each can be made of the other.</summary>
    private const string OfLookAndPost = "animationId, sceneId, avatarDefinition, dollDefinition";

    private static readonly string[] schemaKinds = ["table", "index"];

    /// <summary>What people would miss, and how they call it. The rest is of no use without it, or comes again.</summary>
    private static readonly (string Table, string One, string Many)[] missed =
    [
        ("users", "account", "accounts"), ("avatars", "avatar", "avatars"), ("looks", "look", "looks"), ("wearables", "design", "designs"),
        ("game_features", "style or color", "styles and colors"),
        ("follows", "follow", "follows"), ("blocks", "block", "blocks"), ("likes", "like", "likes"), ("tags", "rating", "ratings"),
    ];

    /// <summary>In place of a number: nothing at all is left of the table that would tell how many there were.</summary>
    private const int All = -1;

    private readonly DatabasePages pages;
    private readonly SqliteConnection db;
    private readonly Dictionary<string, int> roots;
    private readonly HashSet<string> gone = [], whole = [];

    private Rescue(DatabasePages pages, SqliteConnection db)
    {
        (this.pages, this.db) = (pages, db);
        roots = FindRoots();
    }

    /// <summary>
    /// Puts a database with all that can be read in the place of the damaged one, and tells how many rows of each table are lost. Null when
    /// nobody is left.
    /// </summary>
    public static Dictionary<string, int>? Mend(string path)
    {
        var mended = path + ".mended";
        File.Delete(mended);
        Dictionary<string, int> lost;
        bool isSeeded;
        using (var db = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = mended, Pooling = false }.ToString()))
        {
            db.Open();
            db.Execute("pragma foreign_keys = off; begin");
            Database.AddTables(db);
            lost = Copy(path, db);
            // Without this one, everything would be filled anew.
            db.Execute("insert or ignore into settings select 'seededAt', created from users limit 1");
            // A look whose post is lost isn't a deleted one.
            Settings.Set(db, Settings.DeletedLooks, "gone");
            isSeeded = Settings.IsSeeded(db);
            db.Execute("commit");
        }
        if (!isSeeded)
        {
            File.Delete(mended);
            return null;
        }
        foreach (var log in new[] { "-wal", "-shm" }) File.Delete(path + log);
        FileReplacement.Place(mended, path);
        return lost;
    }

    public static string Describe(Dictionary<string, int> lost)
    {
        var kinds = missed.Select(kind => (Count: lost[kind.Table], kind.One, kind.Many)).Where(kind => kind.Count != 0);
        return string.Join(", ", kinds.Select(kind => kind.Count switch
        {
            All => $"all {kind.Many}",
            1 => $"1 {kind.One}",
            _ => $"{kind.Count} {kind.Many}",
        }));
    }

    /// <param name="db">Has all tables, and nothing in them.</param>
    private static Dictionary<string, int> Copy(string damaged, SqliteConnection db)
    {
        using var pages = new DatabasePages(damaged);
        var rescue = new Rescue(pages, db);
        var unread = Database.Tables(db).Where(table => table != "names").ToDictionary(table => table, rescue.CopyTable);
        rescue.Complete("looks", unread["looks"], $"select {OfLookAndPost}, 'published' as status from posts where lookId = @lookId");
        rescue.Complete("posts", unread["posts"], $"select {OfLookAndPost} from looks where lookId = @lookId");
        rescue.CopyCounters();
        var lost = unread.ToDictionary(table => table.Key, table => rescue.gone.Contains(table.Key) ? All : table.Value.Count);
        // It is there twice, once in small letters.
        db.Execute("update users set name = nameKey where name is null");
        // Nobody has an avatar that is no more than an id; the app makes a new one.
        lost["avatars"] += db.Execute("delete from avatars where definition is null");
        // Designs that are in nobody's closet are deleted. Rather, some that people took out are there again.
        if (!rescue.whole.Contains("closet_wearables")) db.Execute(
            """
            insert or ignore into closet_wearables
            select userId, wearableId, fullAssetName, lastModified from wearables join (
              select wearableId, createdBy as userId from wearables where wearableId not in (select wearableId from earlier_designs)
              union select wearableId, userId from thrifts) using (wearableId)
            """);
        // What belongs to something that is lost goes with it, and then what belongs to that.
        while (db.Query<(string Table, long Id)>("select distinct \"table\", rowid from pragma_foreign_key_check").ToList() is { Count: > 0 } left)
        {
            foreach (var (table, id) in left) lost[table] += db.Execute($"delete from {table} where rowid = @id", new { id });
        }
        // They come after all that is deleted here: pictures of what is lost are still somebody's.
        rescue.CopyTable("names");
        Names.ReadAll(db);
        return lost;
    }

    /// <summary>Where each table and index begins.</summary>
    private Dictionary<string, int> FindRoots()
    {
        var schema = pages.Find(1, isIndex: false);
        if (schema.IsTorn)
            schema.Pages.AddRange(Adopt([1], (_, row) => row is [string kind, string, string, long, string or null] && schemaKinds.Contains(kind)).Pages);
        var found = new Dictionary<string, int>();
        var isWhole = !schema.IsTorn;
        foreach (var (_, values) in pages.Rows(schema))
        {
            if (values is [string kind, string name, _, long root, ..] && schemaKinds.Contains(kind)) found[name] = (int)root;
            else isWhole &= values is ["view" or "trigger", ..];
        }
        if (isWhole && Database.Tables(db).TrueForAll(found.ContainsKey)) return found;

        // In a new database they follow each other in the same order: those between two that are in their places are there, too.
        var isInPlace = true;
        var between = new List<KeyValuePair<string, int>>();
        var usual = db.Query<(string Name, int Root)>("select name, rootpage from sqlite_master where rootpage > 0 order by rootpage");
        foreach (var (name, root) in usual.Append(("", 0)))
        {
            if (name != "" && !found.ContainsKey(name))
            {
                between.Add(new(name, root));
                continue;
            }
            var wasInPlace = isInPlace;
            isInPlace = name == "" || found[name] == root;
            if (wasInPlace && isInPlace) foreach (var (lost, place) in between) found[lost] = place;
            between.Clear();
        }
        return found;
    }

    /// <summary>Gives what is known of the rows that are lost.</summary>
    private Entries CopyTable(string table)
    {
        if (!roots.TryGetValue(table, out var root))
        {
            gone.Add(table);
            return [];
        }
        var columns = ColumnsOf(table);
        var tree = pages.Find(root, isIndex: false);
        var indexes = FindIndexes(table);
        // A page that belongs elsewhere may have no rows at all.
        if (CopyRows(table, columns, tree) && !tree.IsTorn && indexes.Values.All(index => pages.Count(index) <= pages.Count(tree)))
        {
            whole.Add(table);
            return [];
        }

        var entries = ReadIndexes(indexes);
        CopyRows(table, columns, Adopt([1, .. roots.Values], IsKnown));
        var ids = db.Query<long>($"select rowid from {table}").ToList();
        if (ids.Count + entries.Count == 0 && tree.IsTorn && indexes.Values.All(index => index.IsTorn)) gone.Add(table);
        foreach (var id in ids) entries.Remove(id);
        RebuildRows(table, entries);
        return entries;

        bool IsKnown(long id, object?[] row) => row.Length == columns.Count && entries.TryGetValue(id, out var entry)
            && columns.Zip(row).All(pair => pair.First.IsId || !entry.TryGetValue(pair.First.Name, out var known) || Equals(known, pair.Second));
    }

    /// <summary>Tells whether all of them could be read.</summary>
    private bool CopyRows(string table, List<Column> columns, DatabasePages.Tree tree)
    {
        using var insert = db.CreateCommand();
        insert.CommandText = Insertion(table, ["rowid", .. columns.Select(column => column.Name)]);
        var id = insert.Parameters.AddWithValue("@rowid", 0L);
        var values = columns.Select(column => insert.Parameters.AddWithValue("@" + column.Name, DBNull.Value)).ToArray();
        var isWhole = true;
        foreach (var row in pages.Rows(tree))
        {
            // The page may belong elsewhere.
            var isOwn = row.Values?.Length <= values.Length && columns.Zip(row.Values).All(pair => pair.First.Takes(pair.Second));
            isWhole &= isOwn;
            if (!isOwn) continue;
            id.Value = row.Id;
            for (var i = 0; i < values.Length; i++) values[i].Value = columns[i].IsId ? row.Id : row.Values!.ElementAtOrDefault(i) ?? DBNull.Value;
            isWhole &= insert.ExecuteNonQuery() > 0;
        }
        return isWhole;
    }

    private Dictionary<string, DatabasePages.Tree> FindIndexes(string table) =>
        db.Query<string>("select name from pragma_index_list(@table)", new { table }).Where(roots.ContainsKey)
            .ToDictionary(index => index, index => pages.Find(roots[index], isIndex: true));

    /// <summary>What the indexes know of the rows.</summary>
    private Entries ReadIndexes(Dictionary<string, DatabasePages.Tree> indexes)
    {
        var entries = new Entries();
        foreach (var (index, tree) in indexes)
        {
            var names = db.Query<string>("select name from pragma_index_info(@index)", new { index }).ToList();
            foreach (var (_, values) in pages.Rows(tree))
            {
                if (values?.Length != names.Count + 1 || values[^1] is not long id) continue;
                if (!entries.TryGetValue(id, out var entry)) entries[id] = entry = [];
                foreach (var (name, value) in names.Zip(values)) entry[name] = value;
            }
        }
        return entries;
    }

    /// <summary>Makes rows of what is known of them, where that is enough. Their times are about those of their neighbours.</summary>
    private void RebuildRows(string table, Entries entries)
    {
        var times = ColumnsOf(table).Where(column => column.IsNeeded && Database.Times.Contains(column.Name)).Select(column => column.Name).ToList();
        foreach (var (id, entry) in entries.ToList())
        {
            var known = new DynamicParameters(entry.ToDictionary());
            known.Add("rowid", id);
            foreach (var time in times.Where(time => !entry.ContainsKey(time)))
                known.Add(time, db.QueryFirstOrDefault<long>($"select {time} from {table} order by abs(rowid - @id) limit 1", new { id }));
            if (db.Execute(Insertion(table, [.. known.ParameterNames]), known) > 0) entries.Remove(id);
        }
    }

    /// <summary>Makes further rows with what others say of the same.</summary>
    private void Complete(string table, Entries entries, string said)
    {
        foreach (var entry in entries.Values)
        {
            if (db.QueryFirstOrDefault(said, new { lookId = entry.GetValueOrDefault("lookId") }) is not IDictionary<string, object?> more) continue;
            foreach (var (name, value) in more) entry.TryAdd(name, value);
        }
        RebuildRows(table, entries);
    }

    private List<Column> ColumnsOf(string table) =>
        [.. db.Query<Column>("select name, type, pk > 0 as isKey, \"notnull\" as isNeeded from pragma_table_info(@table)", new { table })];

    private static string Insertion(string table, string[] columns) =>
        $"insert or ignore into {table} ({string.Join(", ", columns)}) values ({string.Join(", ", columns.Select(name => "@" + name))})";

    /// <summary>Pages that a damaged one led to: nothing but their rows tells any more whose they are.</summary>
    private DatabasePages.Tree Adopt(IEnumerable<int> others, Func<long, object?[], bool> isOwn)
    {
        var trees = pages.Tops.Except(others).Select(root => pages.Find(root, isIndex: false));
        var own = trees.Where(tree => pages.Rows(tree).Any(row => row.Values != null && isOwn(row.Id, row.Values)));
        return new([.. own.SelectMany(tree => tree.Pages)], false);
    }

    /// <summary>Numbers that were given once aren't given again.</summary>
    private void CopyCounters()
    {
        const string Counters = "sqlite_sequence";
        if (!roots.TryGetValue(Counters, out var root)) return;
        foreach (var (_, values) in pages.Rows(pages.Find(root, isIndex: false)))
        {
            if (values is not [string name, long last]) continue;
            db.Execute($"update {Counters} set seq = max(seq, @last) where name = @name", new { name, last });
            db.Execute($"insert into {Counters} select @name, @last where not exists (select 1 from {Counters} where name = @name)", new { name, last });
        }
    }

    private sealed class Column
    {
        public string Name { get; init; } = "";
        public string Type { get; init; } = "";
        public bool IsKey { get; init; }
        public bool IsNeeded { get; init; }

        /// <summary>The row's own id stands in no other place.</summary>
        public bool IsId => IsKey && IsNumber;

        private bool IsNumber => Type.Equals("integer", StringComparison.OrdinalIgnoreCase);

        public bool Takes(object? value) => value == null || value is long == IsNumber;
    }
}
