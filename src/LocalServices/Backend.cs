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
        Database = new Database(options.DataFolder);
        Media = new MediaFolder(MediaFolder.In(options.DataFolder));
        Content = new ContentFolder(options.ContentFolder);
        Database.Write(db =>
        {
            if (!Settings.IsSeeded(db)) Seed.Seeding.Fill(db, this, options.Seed, Clock.Now);
        });
    }

    public ServerOptions Options { get; }
    public Database Database { get; }
    public MediaFolder Media { get; }
    public ContentFolder Content { get; }
    public Faults Faults { get; } = new();

    public void Dispose() => Database.Dispose();
}

internal static class Clock
{
    /// <summary>Whole seconds since 1970, as all services tell the time.</summary>
    public static long Now => DateTimeOffset.UtcNow.ToUnixTimeSeconds();
}
