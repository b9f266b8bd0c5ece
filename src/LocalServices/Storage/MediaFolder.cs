using System.Text;
using Moxaris.LocalServices.Http;

namespace Moxaris.LocalServices.Storage;

/// <summary>The users' pictures and videos, as files under users/{userId}/.</summary>
internal sealed class MediaFolder(string folder)
{
    private const string Users = "users", Arriving = "arriving";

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
        File.Move(arrival, target, overwrite: true);
    }

    public void Save(string target, byte[] content)
    {
        var arrival = NewArrival();
        File.WriteAllBytes(arrival, content);
        Place(arrival, target);
    }

    public void DeleteUser(string userId)
    {
        if (IsPlain(userId)) Delete(Path.Combine(folder, Users, userId));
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

    public void Clear() => Delete(Path.Combine(folder, Users));

    /// <summary>Deletes unfinished uploads, and the objects of users that are gone.</summary>
    public void Tidy(IReadOnlySet<string> users)
    {
        Delete(Path.Combine(folder, Arriving));
        if (!Directory.Exists(Path.Combine(folder, Users))) return;
        foreach (var path in Directory.GetDirectories(Path.Combine(folder, Users)))
            if (!users.Contains(Path.GetFileName(path))) Delete(path);
    }

    private static void Delete(string path)
    {
        try
        {
            if (Directory.Exists(path)) Directory.Delete(path, recursive: true);
        }
        catch (IOException)
        {
            // Somebody still reads there, which some systems don't allow. What is left over goes at the next start.
        }
    }

    private static bool IsPlain(string segment) =>
        segment.Trim('.', ' ') != "" && Encoding.UTF8.GetByteCount(segment) <= LongestName
            && segment.IndexOfAny(['\\', ':', '\0', '%', '?', '*', '"', '<', '>', '|']) < 0;
}
