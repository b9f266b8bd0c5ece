namespace Moxaris.Engine.Files;

/// <summary>
/// Puts a finished file in the place of another, on the same disk. Whatever ends the program or the machine, either the old content is there
/// or the new one.
/// </summary>
internal static class FileReplacement
{
    public static void Place(string finished, string path)
    {
        // Without this, a power cut could leave the new name with nothing behind it.
        using (var file = File.OpenHandle(finished, FileMode.Open, FileAccess.ReadWrite)) RandomAccess.FlushToDisk(file);
        File.Move(finished, path, overwrite: true);
    }
}
