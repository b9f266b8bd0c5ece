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

    /// <summary>Damaged data would keep the app from starting for good, so it is put aside, with the media that belong to it.</summary>
    private static Database OpenDatabase(ServerOptions options)
    {
        try
        {
            return new Database(options.DataFolder);
        }
        catch (InvalidDataException error)
        {
            var aside = Path.Combine(options.DataFolder, $"damaged-{DateTime.UtcNow:yyyyMMdd-HHmmss-fff}");
            var damaged = Directory.GetFileSystemEntries(options.DataFolder, Path.GetFileName(Database.In("")) + "*")
                .Append(MediaFolder.In(options.DataFolder));
            Directory.CreateDirectory(aside);
            foreach (var path in damaged.Where(Path.Exists)) Directory.Move(path, Path.Combine(aside, Path.GetFileName(path)));
            options.Log($"The data could not be read ({error.Message}). It is kept in {aside}, and the services begin anew.");
            options.BegunAnew(aside);
            return new Database(options.DataFolder);
        }
    }
}

internal static class Clock
{
    /// <summary>Whole seconds since 1970, as all services tell the time.</summary>
    public static long Now => DateTimeOffset.UtcNow.ToUnixTimeSeconds();
}
