using Dapper;
using Microsoft.Data.Sqlite;

namespace Moxaris.LocalServices.Storage;

/// <summary>Copies all that can be read of a damaged database into a new one.</summary>
internal sealed class Rescue
{
    private static readonly string[] schemaKinds = ["table", "index"];

    /// <summary>What people would miss, and how they call it. The rest is of no use without it, or comes again.</summary>
    private static readonly (string Table, string One, string Many)[] missed =
    [
        ("users", "account", "accounts"), ("avatars", "avatar", "avatars"), ("looks", "look", "looks"), ("wearables", "design", "designs"),
        ("game_features", "style or color", "styles and colors"), ("closet_wearables", "thing in a closet", "things in closets"),
        ("follows", "follow", "follows"), ("blocks", "block", "blocks"), ("likes", "like", "likes"), ("tags", "rating", "ratings"),
    ];

    private readonly DatabasePages pages;
    private readonly SqliteConnection db;
    private readonly Dictionary<string, int> roots;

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
        using (var db = new SqliteConnection(new SqliteConnectionStringBuilder { DataSource = mended, Pooling = false }.ToString()))
        {
            db.Open();
            db.Execute("pragma foreign_keys = off; begin");
            Database.AddTables(db);
            lost = Copy(path, db);
            // Without this one, everything would be filled anew.
            db.Execute("insert or ignore into settings select 'seededAt', created from users limit 1");
            db.Execute("commit");
            if (!Settings.IsSeeded(db)) return null;
        }
        foreach (var log in new[] { "-wal", "-shm" }) File.Delete(path + log);
        File.Move(mended, path, overwrite: true);
        return lost;
    }

    public static string Describe(Dictionary<string, int> lost)
    {
        var kinds = missed.Select(kind => (Count: lost[kind.Table], kind.One, kind.Many)).Where(kind => kind.Count > 0);
        return string.Join(", ", kinds.Select(kind => kind.Count == 1 ? $"1 {kind.One}" : $"{kind.Count} {kind.Many}"));
    }

    /// <param name="db">Has all tables, and nothing in them.</param>
    private static Dictionary<string, int> Copy(string damaged, SqliteConnection db)
    {
        using var pages = new DatabasePages(damaged);
        var rescue = new Rescue(pages, db);
        var lost = Database.Tables(db).ToDictionary(table => table, rescue.CopyTable);
        rescue.CopyCounters();
        // It is there twice, once in small letters.
        db.Execute("update users set name = nameKey where name is null");
        // What belongs to something that is lost goes with it, and then what belongs to that.
        while (db.Query<(string Table, long Id)>("select distinct \"table\", rowid from pragma_foreign_key_check").ToList() is { Count: > 0 } left)
        {
            foreach (var (table, id) in left) lost[table] += db.Execute($"delete from {table} where rowid = @id", new { id });
        }
        return lost;
    }

    /// <summary>Where each table and index begins.</summary>
    private Dictionary<string, int> FindRoots()
    {
        var schema = pages.Find(1, isIndex: false);
        if (schema.IsTorn) Adopt(schema, [1], row => row.Values is [string kind, string, string, long, string or null] && schemaKinds.Contains(kind));
        var found = new Dictionary<string, int>();
        foreach (var (_, values) in pages.Rows(schema))
            if (values is [string kind, string name, _, long root, ..] && schemaKinds.Contains(kind)) found[name] = (int)root;
        if (!schema.IsTorn) return found;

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

    private int CopyTable(string table)
    {
        if (!roots.TryGetValue(table, out var root)) return 0;
        var columns = db.Query<Column>("select name, type, pk > 0 as isKey, \"notnull\" as isNeeded from pragma_table_info(@table)", new { table }).ToList();
        var tree = pages.Find(root, isIndex: false);
        var entries = ReadIndexes(table, columns.Count);
        if (tree.IsTorn) Adopt(tree, [1, .. roots.Values], row => entries.TryGetValue(row.Id, out var entry) && IsOf(entry, row.Values));

        using var insert = db.CreateCommand();
        insert.CommandText = Insertion(table, ["rowid", .. columns.Select(column => column.Name)]);
        var id = insert.Parameters.AddWithValue("@rowid", 0L);
        var values = columns.Select(column => insert.Parameters.AddWithValue("@" + column.Name, DBNull.Value)).ToArray();
        foreach (var row in pages.Rows(tree))
        {
            id.Value = row.Id;
            for (var i = 0; i < values.Length; i++) values[i].Value = columns[i].IsId ? row.Id : row.Values.ElementAtOrDefault(i) ?? DBNull.Value;
            if (insert.ExecuteNonQuery() > 0) entries.Remove(row.Id);
        }
        return entries.Count(entry => !Rebuild(table, columns, entry.Key, entry.Value));
    }

    /// <summary>What the indexes know of the rows.</summary>
    private SortedDictionary<long, object?[]> ReadIndexes(string table, int width)
    {
        var entries = new SortedDictionary<long, object?[]>();
        foreach (var index in db.Query<string>("select name from pragma_index_list(@table)", new { table }))
        {
            if (!roots.TryGetValue(index, out var root)) continue;
            var places = db.Query<int>("select cid from pragma_index_info(@index)", new { index }).ToList();
            foreach (var (_, values) in pages.Rows(pages.Find(root, isIndex: true)))
            {
                if (values.Length != places.Count + 1 || values[^1] is not long id) continue;
                if (!entries.TryGetValue(id, out var entry)) entries[id] = entry = new object?[width];
                for (var i = 0; i < places.Count; i++) entry[places[i]] = values[i];
            }
        }
        return entries;
    }

    /// <summary>Makes a row of what the indexes know, if that is enough. Its times are about those of its neighbour.</summary>
    private bool Rebuild(string table, List<Column> columns, long id, object?[] values)
    {
        var known = new DynamicParameters();
        known.Add("rowid", id);
        foreach (var (column, value) in columns.Zip(values))
        {
            if (value != null) known.Add(column.Name, value);
            else if (column.IsNeeded && Database.Times.Contains(column.Name))
                known.Add(column.Name, db.QueryFirstOrDefault<long>($"select {column.Name} from {table} order by abs(rowid - @id) limit 1", new { id }));
        }
        return db.Execute(Insertion(table, [.. known.ParameterNames]), known) > 0;
    }

    private static string Insertion(string table, string[] columns) =>
        $"insert or ignore into {table} ({string.Join(", ", columns)}) values ({string.Join(", ", columns.Select(name => "@" + name))})";

    /// <summary>Adds the rows that a damaged page led to: nothing tells any more whose they are.</summary>
    private void Adopt(DatabasePages.Tree torn, IEnumerable<int> others, Func<(long Id, object?[] Values), bool> isOwn)
    {
        foreach (var root in pages.Tops.Except(others))
        {
            var tree = pages.Find(root, isIndex: false);
            if (pages.Rows(tree).Any(isOwn)) torn.Pages.AddRange(tree.Pages);
        }
    }

    private static bool IsOf(object?[] entry, object?[] row) => entry.Length == row.Length
        && entry.Zip(row).All(pair => pair.First is null || pair.Second is null || pair.First.Equals(pair.Second));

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
        public bool IsId => IsKey && Type.Equals("integer", StringComparison.OrdinalIgnoreCase);
    }
}
