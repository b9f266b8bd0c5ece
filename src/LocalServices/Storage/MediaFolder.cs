using System.IO.Enumeration;
using System.Text;
using Moxaris.Engine.Files;
using Moxaris.LocalServices.Http;

namespace Moxaris.LocalServices.Storage;

/// <summary>The users' pictures and videos, as files under users/{userId}/, and what they sent to the helpdesk.</summary>
internal sealed class MediaFolder(string folder)
{
    private const string Users = "users", Arriving = "arriving", Attachments = "helpdesk";

    /// <summary>Bytes in a name, and letters in a path, that every disk takes.</summary>
    private const int LongestName = 200, LongestPath = 1000;

    public static string In(string dataFolder) => Path.Combine(dataFolder, "media");

    /// <summary>The path of a stored or future object; null when the name would leave the user's own folder.</summary>
    public string? Find(string userId, string name)
    {
        var segments = name.Split('/');
        if (!IsPlain(userId) || !segments.All(IsPlain) || name.Length > LongestPath) return null;
        return Path.Combine([folder, Users, userId, .. segments]);
    }

    /// <summary>At which everybody reads the object.</summary>
    public static string AddressOf(string userId, string name) => $"{HostNames.Media}/users/{userId}/{name}";

    /// <summary>A path for bytes that are still arriving, on the same disk as the objects.</summary>
    public string NewArrival()
    {
        var arrivals = Directory.CreateDirectory(Path.Combine(folder, Arriving));
        return Path.Combine(arrivals.FullName, Guid.NewGuid().ToString());
    }

    /// <summary>Readers see the old object or the new one, never a part.</summary>
    /// <exception cref="Refusal">An object lies where a folder is needed, or the other way round.</exception>
    public static void Place(string arrival, string target)
    {
        var parent = Path.GetDirectoryName(target)!;
        for (var above = parent; above != null && !Directory.Exists(above); above = Path.GetDirectoryName(above))
            if (File.Exists(above)) throw Refusal.Unreadable("An object can't be a folder");
        if (Directory.Exists(target)) throw Refusal.Unreadable("A folder can't be an object");
        Directory.CreateDirectory(parent);
        FileReplacement.Place(arrival, target);
    }

    /// <summary>What came with a ticket is for the helpdesk alone.</summary>
    public void PlaceAttachment(string arrival, long id) => Place(arrival, AttachmentOf(id));

    public void DeleteAttachment(long id)
    {
        if (File.Exists(AttachmentOf(id))) File.Delete(AttachmentOf(id));
    }

    public void Save(string target, byte[] content)
    {
        var arrival = NewArrival();
        File.WriteAllBytes(arrival, content);
        Place(arrival, target);
    }

    /// <summary>With links that somebody put there. What lies behind these is none of the user's.</summary>
    /// <param name="within">A folder of theirs, or all.</param>
    public IReadOnlyCollection<string> ObjectsOf(string userId, string within = "")
    {
        var own = Path.Combine(folder, Users, userId);
        var place = Path.Combine(own, within);
        if (!Directory.Exists(place)) return [];
        static bool IsFolder(in FileSystemEntry entry) => entry.IsDirectory && !entry.Attributes.HasFlag(FileAttributes.ReparsePoint);
        return [.. new FileSystemEnumerable<string>(place, (ref entry) => Path.GetRelativePath(own, entry.ToFullPath()).Replace('\\', '/'),
            new() { RecurseSubdirectories = true, AttributesToSkip = 0 })
        {
            ShouldIncludePredicate = (ref entry) => !IsFolder(entry), ShouldRecursePredicate = (ref entry) => IsFolder(entry),
        }];
    }

    /// <summary>The object, and the folders that are empty without it.</summary>
    /// <returns>False while somebody still reads it, where the system doesn't allow that.</returns>
    public bool TryDelete(string userId, string name)
    {
        if (Find(userId, name) is not { } path || !Path.Exists(path)) return true;
        try
        {
            // A link to a folder. Folders themselves aren't empty, and stay.
            if (Directory.Exists(path)) Directory.Delete(path);
            else File.Delete(path);
            for (var above = Path.GetDirectoryName(path)!; !Directory.EnumerateFileSystemEntries(above).Any(); above = Path.GetDirectoryName(above)!)
                Directory.Delete(above);
            return true;
        }
        catch (IOException)
        {
            return !File.Exists(path);
        }
    }

    public void CopyFrom(string source)
    {
        if (!Directory.Exists(source)) return;
        foreach (var file in Directory.EnumerateFiles(source, "*", SearchOption.AllDirectories))
        {
            var target = Path.Combine(folder, Path.GetRelativePath(source, file));
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            File.Copy(file, target, overwrite: true);
        }
    }

    public void Clear()
    {
        Delete(Path.Combine(folder, Users));
        Delete(Path.Combine(folder, Attachments));
    }

    public void DeleteUnfinished() => Delete(Path.Combine(folder, Arriving));

    private string AttachmentOf(long id) => Path.Combine(folder, Attachments, $"{id}");

    private static void Delete(string path)
    {
        try
        {
            if (Directory.Exists(path)) Directory.Delete(path, recursive: true);
        }
        catch (IOException)
        {
            // Somebody still reads there, which some systems don't allow. What is left over goes the next time.
        }
    }

    private static bool IsPlain(string segment) =>
        segment.Trim('.', ' ') != "" && Encoding.UTF8.GetByteCount(segment) <= LongestName
            && segment.IndexOfAny(['\\', ':', '\0', '%', '?', '*', '"', '<', '>', '|']) < 0;
}
