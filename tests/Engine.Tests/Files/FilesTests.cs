/*
 * Checks that files, preferences and secrets outlast failed writes, damaged content and a restart.
 * FilesTest points Folders.Data at a temporary folder for the length of a test. The stores are
 * static and keep values in memory, so the tests call Restart before they read, to see what is
 * really on the disk. In between they damage, lock or block the files by hand to bring about the
 * failures.
 */
using Moxaris.Engine.Files;

namespace Moxaris.Engine.Tests.Files;

/// <summary>Gives each test a data folder of its own.</summary>
public abstract class FilesTest : EngineTest
{
    /// <summary>
    /// Field initializers run before the constructor's body, so this still gets the folder from
    /// before the test.
    /// </summary>
    private readonly string former = Folders.Data;

    protected FilesTest() => Folders.Data = Directory.CreateTempSubdirectory("moxaris-").FullName;

    public override void Dispose()
    {
        // Has to come before the former folder is put back, or that one would be deleted with all
        // it holds.
        Directory.Delete(Folders.Data, recursive: true);
        Folders.Data = former;
        base.Dispose();
    }
}

public class FilesTests : FilesTest
{
    [Fact]
    public void A_failed_write_leaves_the_old_file_and_nothing_else()
    {
        var path = Path.Combine(Folders.Data, "notes.txt");
        SafeFile.Write(path, "old");

        // Fails after some bytes are written, so a write straight into the file would leave "half"
        // in it.
        var write = SafeFile.WriteAsync(path, async stream =>
        {
            await stream.WriteAsync("half"u8.ToArray());
            throw new IOException("The connection broke.");
        });
        // What the lambda awaits comes back with a frame.
        Until(() => write.IsCompleted);
        Assert.IsType<IOException>(write.Exception?.InnerException);

        Assert.Equal("old", File.ReadAllText(path));
        // No temporary file may stay behind either.
        Assert.Equal([path], Directory.GetFiles(Folders.Data));
    }

    [Fact]
    public void Preferences_and_secrets_survive_a_restart()
    {
        Preferences.Set("visits", 3);
        // A text that looks like a date has to come back letter for letter.
        Preferences.Set("tag", "2024-01-01T00:00:00Z");
        Preferences.Set("large", 5);
        SecureStore.Write("token", "abc");
        SecureStore.Write("old", "xyz");
        SecureStore.Delete("old");
        var file = Path.Combine(Folders.Data, "preferences.json");
        // The only 5 in the file is the value of "large". Its replacement is beyond int.MaxValue
        // (2,147,483,647), so GetInt must give 0 for it further down instead of a wrapped number
        // or an exception.
        File.WriteAllText(file, File.ReadAllText(file).Replace("5", "5000000000"));
        Restart();

        Assert.Equal(3, Preferences.GetInt("visits"));
        Assert.Equal("2024-01-01T00:00:00Z", Preferences.GetText("tag"));
        Assert.Equal("", Preferences.GetText("visits"));
        Assert.Equal(0, Preferences.GetInt("large"));
        Assert.Equal("abc", SecureStore.Read("token"));
        Assert.Null(SecureStore.Read("old"));
        if (!OperatingSystem.IsWindows())
            Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(Path.Combine(Folders.Data, "secrets.json")));
    }

    [Fact]
    public void An_unreadable_store_is_kept_aside_and_its_content_not_logged()
    {
        SecureStore.Write("token", "abc");
        var path = Path.Combine(Folders.Data, "secrets.json");
        // The value lacks its quotes and the object its closing brace, so this is no JSON.
        File.WriteAllText(path, "{\"token\": hunter2");
        Restart();

        Assert.Null(SecureStore.Read("token"));
        SecureStore.Write("token", "new");

        // Checked after the next write, which must not replace what was put aside.
        Assert.Equal("{\"token\": hunter2", File.ReadAllText(path + ".unreadable"));
        Assert.DoesNotContain("hunter2", Assert.Single(Log));
    }

    [Fact]
    public void A_store_that_could_not_be_read_once_loses_nothing_with_the_next_write()
    {
        SecureStore.Write("token", "abc");
        Restart();
        // While the file is locked the read has to throw. Null would say that there is no token,
        // and the next write could then drop it.
        using (HaveAlone(Path.Combine(Folders.Data, "secrets.json")))
            Assert.Throws<IOException>(() => SecureStore.Read("token"));

        SecureStore.Write("name", "Mira");
        Restart();
        Assert.Equal(("abc", "Mira"), (SecureStore.Read("token"), SecureStore.Read("name")));
    }

    [Fact]
    public void A_secret_that_can_not_be_removed_is_still_there_and_can_be_removed_later()
    {
        SecureStore.Write("token", "abc");
        var path = Path.Combine(Folders.Data, "secrets.json");
        File.Delete(path);
        // A folder under the file's name makes every attempt to write the file fail.
        Directory.CreateDirectory(path);
        Assert.Throws<UnauthorizedAccessException>(() => SecureStore.Delete("token"));
        Assert.Equal("abc", SecureStore.Read("token"));

        Directory.Delete(path);
        File.WriteAllText(path, "{\"token\": \"abc\"}");
        SecureStore.Delete("token");
        Restart();
        Assert.Null(SecureStore.Read("token"));
    }

    [Fact]
    public void A_secret_that_could_not_be_written_is_written_by_the_next_try()
    {
        var path = Path.Combine(Folders.Data, "secrets.json");
        Directory.CreateDirectory(path);
        Assert.ThrowsAny<Exception>(() => SecureStore.Write("token", "abc"));
        Directory.Delete(path);
        // The same value as before must not be skipped as unchanged, since it never reached the
        // disk.
        SecureStore.Write("token", "abc");
        Restart();
        Assert.Equal("abc", SecureStore.Read("token"));
    }

    // The stores read their file again when they find themselves in another folder.
    private static void Restart()
    {
        var folder = Folders.Data;
        Folders.Data = Path.Combine(folder, "elsewhere");
        // These reads have to happen while the folder is another one: they make both stores notice
        // the change and let go of their values.
        Assert.False(Preferences.Has("visits"));
        Assert.Null(SecureStore.Read("token"));
        Folders.Data = folder;
    }
}
