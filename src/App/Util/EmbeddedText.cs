using System.Text;

namespace Moxaris.Utils;

/// <summary>Texts that come with the program, by their file names.</summary>
public static class EmbeddedText
{
    /// <summary>Null when there is no such file.</summary>
    public static string? Read(string file)
    {
        using var stream = typeof(EmbeddedText).Assembly.GetManifestResourceStream(file);
        if (stream == null) return null;
        using var reader = new StreamReader(stream, Encoding.UTF8);
        return reader.ReadToEnd();
    }
}
