using System.Buffers;

namespace Moxaris.Utils;

public static class FileSystemUtils
{
    private static readonly SearchValues<char> invalidFileNameChars = SearchValues.Create(Path.GetInvalidFileNameChars());

    /// <summary>The name without what no file may have in its name.</summary>
    public static string RemoveInvalidFileNameChars(string name) =>
        string.Concat(name.Where(character => !invalidFileNameChars.Contains(character)));
}
