namespace Moxaris.LocalServices.Storage;

/// <summary>The users' pictures and videos, as files under users/{userId}/.</summary>
internal sealed class MediaFolder(string folder)
{
    public static string In(string dataFolder) => Path.Combine(dataFolder, "media");

    /// <summary>The path of a stored or future object; null when the name would leave the user's own folder.</summary>
    public string? Find(string userId, string name)
    {
        var segments = name.Split('/');
        if (!IsPlain(userId) || !segments.All(IsPlain)) return null;
        return Path.Combine([folder, "users", userId, .. segments]);
    }

    /// <summary>A path for bytes that are still arriving, on the same disk as the objects.</summary>
    public string NewArrival()
    {
        var arrivals = Directory.CreateDirectory(Path.Combine(folder, "arriving"));
        return Path.Combine(arrivals.FullName, Guid.NewGuid().ToString());
    }

    /// <summary>Readers see the old object or the new one, never a part.</summary>
    public static void Place(string arrival, string target)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(target)!);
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
        if (IsPlain(userId)) Delete(Path.Combine(folder, "users", userId));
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

    public void Clear() => Delete(folder);

    private static void Delete(string path)
    {
        if (Directory.Exists(path)) Directory.Delete(path, recursive: true);
    }

    private static bool IsPlain(string segment) =>
        segment.Trim('.', ' ') != "" && segment.IndexOfAny(['\\', ':', '\0', '%', '?', '*', '"', '<', '>', '|']) < 0;
}
