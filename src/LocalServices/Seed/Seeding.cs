using System.Globalization;
using Dapper;
using Microsoft.Data.Sqlite;
using Moxaris.LocalServices.Helpdesk;
using Moxaris.LocalServices.Storage;

namespace Moxaris.LocalServices.Seed;

/// <summary>Brings the database and the media back to a known state.</summary>
internal static class Seeding
{
    /// <summary>A setting that is there as long as the media are those of the time before. It says whether those of the snapshot follow.</summary>
    private const string OldMedia = "oldMedia";

    public static void Fill(SqliteConnection db, Backend backend, string seed, long now)
    {
        if (seed is not ("full" or "empty" or "people")) throw Http.Refusal.Unreadable($"Unknown seed '{seed}'");
        db.Execute("pragma defer_foreign_keys = on");
        foreach (var table in Database.Tables(db)) db.Execute($"delete from {table}");
        Settings.Set(db, "seededAt", now.ToString(CultureInfo.InvariantCulture));
        Settings.Set(db, Settings.DeletedLooks, "gone");
        var snapshot = SnapshotOf(backend);
        var hasSnapshot = seed == "full" && Snapshot.Exists(snapshot);
        if (hasSnapshot)
        {
            Snapshot.Restore(db, snapshot, now);
        }
        else if (seed != "empty")
        {
            People.Add(db, now);
            Unlockables.Add(db, backend.Content, now);
        }
        Settings.Set(db, OldMedia, hasSnapshot.ToString());
        backend.Database.Afterwards(committed => ReplaceMedia(committed, backend));
    }

    /// <summary>Ends what the last run of the services left half done.</summary>
    public static void TidyMedia(SqliteConnection db, Backend backend)
    {
        ReplaceMedia(db, backend);
        backend.Media.DeleteUnfinished();
        Names.DeleteDesigns(db);
        Names.DeleteUnnamed(db, backend.Media);
        HelpdeskService.DeleteReports(db, backend.Media);
        Database.EmptyLog(db);
    }

    private static void ReplaceMedia(SqliteConnection db, Backend backend)
    {
        if (Settings.Text(db, OldMedia) is not { } hasSnapshot) return;
        backend.Media.Clear();
        if (bool.Parse(hasSnapshot)) backend.Media.CopyFrom(MediaFolder.In(SnapshotOf(backend)));
        db.Execute("delete from settings where name = @OldMedia", new { OldMedia });
    }

    private static string SnapshotOf(Backend backend) => Path.Combine(backend.Options.ContentFolder, "seed");
}
