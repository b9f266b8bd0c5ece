using Moxaris.LocalServices.Content;
using Moxaris.LocalServices.Hooks;
using Moxaris.LocalServices.Storage;

namespace Moxaris.LocalServices;

/// <summary>What every service works on.</summary>
internal sealed class Backend : IDisposable
{
    public Backend(ServerOptions options)
    {
        Options = options;
        MakePrivate(Directory.CreateDirectory(options.DataFolder).FullName);
        Database = OpenDatabase(options);
        Media = new MediaFolder(MediaFolder.In(options.DataFolder));
        Content = new ContentFolder(options.ContentFolder);
        Database.Write(db =>
        {
            if (!Settings.IsSeeded(db)) Seed.Seeding.Fill(db, this, options.Seed, Clock.Now);
            else Database.Afterwards(committed => Seed.Seeding.TidyMedia(committed, this));
        });
    }

    public ServerOptions Options { get; }
    public Database Database { get; }
    public MediaFolder Media { get; }
    public ContentFolder Content { get; }
    public Faults Faults { get; } = new();

    public void Dispose() => Database.Dispose();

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
            var missing = lost == null ? "everything" : Rescue.Describe(lost);
            options.Log($"The data was damaged: {error.Message}. Missing: {missing}. The damaged data is kept in {aside}.");
            options.Mended(missing, aside);
            return new Database(options.DataFolder);
        }
    }
}

internal static class Clock
{
    /// <summary>Whole seconds since 1970, as all services tell the time.</summary>
    public static long Now => DateTimeOffset.UtcNow.ToUnixTimeSeconds();
}
