using Dapper;
using Moxaris.LocalServices.Content;
using Moxaris.LocalServices.Hooks;
using Moxaris.LocalServices.Storage;

namespace Moxaris.LocalServices;

/// <summary>What every service works on.</summary>
internal sealed class Backend : IDisposable
{
    /// <summary>Milliseconds that other services need to end.</summary>
    private const int LongestEnd = 3000;

    private readonly FileStream claim;

    public Backend(ServerOptions options)
    {
        Options = options;
        MakePrivate(Directory.CreateDirectory(options.DataFolder).FullName);
        claim = Claim(Path.Combine(options.DataFolder, "running"));
        Media = new MediaFolder(MediaFolder.In(options.DataFolder));
        Content = new ContentFolder(options.ContentFolder);
        try
        {
            Database = OpenDatabase(options);
            Database.Write(db =>
            {
                if (!Settings.IsSeeded(db))
                {
                    Seed.Seeding.Fill(db, this, options.Seed, Clock.Now);
                    return;
                }
                // What was posted while the clock was ahead would stay the newest until that time.
                db.Execute("update posts set created = @now where created > @now", new { now = options.Now().ToUnixTimeSeconds() });
                Database.Afterwards(committed => Seed.Seeding.TidyMedia(committed, this));
            });
        }
        catch
        {
            // Whoever starts them finds it free when they try it again.
            Database?.Dispose();
            claim.Dispose();
            throw;
        }
    }

    public ServerOptions Options { get; }
    public Database Database { get; }
    public MediaFolder Media { get; }
    public ContentFolder Content { get; }
    public Faults Faults { get; } = new();

    public void Dispose()
    {
        Database.Dispose();
        claim.Dispose();
    }

    /// <summary>Others on the same folder would take what is under way here for left over, and delete it.</summary>
    private static FileStream Claim(string mark)
    {
        for (var begun = Environment.TickCount64; ;)
        {
            try
            {
                return new(mark, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException error) when (File.Exists(mark))
            {
                // The others may be about to end.
                if (Environment.TickCount64 - begun > LongestEnd) throw new FolderTakenException(Path.GetDirectoryName(mark)!, error);
                Thread.Sleep(50);
            }
        }
    }

    /// <summary>One-time codes and everything that users keep to themselves lie there.</summary>
    private static void MakePrivate(string folder)
    {
        if (!OperatingSystem.IsWindows()) File.SetUnixFileMode(folder, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
    }

    /// <summary>
    /// Damaged data would keep the app from starting for good. The services go on with what can be read of it, and begin anew when there is
    /// nothing. A copy stays.
    /// </summary>
    private static Database OpenDatabase(ServerOptions options)
    {
        try
        {
            return new Database(options.DataFolder);
        }
        catch (InvalidDataException error)
        {
            var aside = Path.Combine(options.DataFolder, $"damaged-{DateTime.UtcNow:yyyyMMdd-HHmmss-fff}");
            Directory.CreateDirectory(aside);
            var damaged = Directory.GetFiles(options.DataFolder, Path.GetFileName(Database.In("")) + "*");
            foreach (var path in damaged) File.Copy(path, Path.Combine(aside, Path.GetFileName(path)));
            var lost = Rescue.Mend(Database.In(options.DataFolder));
            if (lost == null)
            {
                foreach (var path in damaged) File.Delete(path);
                var media = MediaFolder.In(options.DataFolder);
                if (Directory.Exists(media)) Directory.Move(media, Path.Combine(aside, Path.GetFileName(media)));
            }
            var missing = lost == null ? null : Rescue.Describe(lost);
            options.Log($"The data was damaged: {error.Message}. Missing: {missing ?? "everything"}. The damaged data is kept in {aside}.");
            options.Mended(missing, aside);
            return new Database(options.DataFolder);
        }
    }
}

/// <summary>Other services have the folder.</summary>
public sealed class FolderTakenException(string folder, IOException reason) : IOException($"Other services run on {folder}. Is the app open?", reason);

internal static class Clock
{
    /// <summary>Whole seconds since 1970, as all services tell the time.</summary>
    public static long Now => DateTimeOffset.UtcNow.ToUnixTimeSeconds();
}
