using System.Text;

namespace Moxaris.Engine.Files;

/// <summary>Replaces files as a whole: after a crash or a full disk either the old content is there or the new one.</summary>
public static class SafeFile
{
    private static readonly UTF8Encoding utf8 = new(encoderShouldEmitUTF8Identifier: false);

    /// <summary>Gets the new place of each file that was set aside, on any thread.</summary>
    public static event Action<string>? WasSetAside;

    /// <param name="isPrivate">Nobody but the user may read the file.</param>
    public static void Write(string path, ReadOnlySpan<byte> bytes, bool isPrivate = false)
    {
        var temporary = TemporaryFor(path);
        try
        {
            using (var stream = new FileStream(temporary, Options(isPrivate))) stream.Write(bytes);
            FileReplacement.Place(temporary, path);
        }
        catch
        {
            File.Delete(temporary);
            throw;
        }
    }

    public static void Write(string path, string text, bool isPrivate = false) => Write(path, utf8.GetBytes(text), isPrivate);

    /// <summary>Fills the new content from the stream, for what is too large to hold.</summary>
    public static async Task WriteAsync(string path, Func<Stream, Task> fill)
    {
        var temporary = TemporaryFor(path);
        try
        {
            await using (var stream = new FileStream(temporary, Options(isPrivate: false))) await fill(stream).ConfigureAwait(false);
            FileReplacement.Place(temporary, path);
        }
        catch
        {
            File.Delete(temporary);
            throw;
        }
    }

    /// <summary>Moves a finished file of the same disk to its place.</summary>
    public static void Place(string finished, string path) => FileReplacement.Place(finished, path);

    /// <summary>The path itself, or one with a number behind its name when there is such a file already.</summary>
    public static string Unused(string path)
    {
        var (start, extension) = (path[..^Path.GetExtension(path).Length], Path.GetExtension(path));
        for (var number = 2; File.Exists(path); number++) path = $"{start} {number}{extension}";
        return path;
    }

    /// <summary>Renames a file that can't be read, so that writing a new one loses nothing. Gives its new place.</summary>
    public static string SetAside(string path)
    {
        var aside = path + ".unreadable";
        for (var number = 2; File.Exists(aside); number++) aside = $"{path}.unreadable-{number}";
        File.Move(path, aside);
        WasSetAside?.Invoke(aside);
        return aside;
    }

    // Beside its target, since a rename is only atomic within one disk.
    private static string TemporaryFor(string path)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        return $"{path}.{Guid.NewGuid():N}.tmp";
    }

    private static FileStreamOptions Options(bool isPrivate)
    {
        // Nothing is held back, which would have to be written while a full disk is being told.
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write, Share = FileShare.Read | FileShare.Delete, BufferSize = 0 };
        if (isPrivate && !OperatingSystem.IsWindows()) options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        return options;
    }
}
