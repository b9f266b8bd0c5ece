namespace Moxaris.Social;

/// <summary>Lists that the back end gives page by page.</summary>
internal static class Pages
{
    /// <summary>The first entry that is meant, however far behind. Null when there is none.</summary>
    /// <param name="read">Gets the cursor of a page; null for the first.</param>
    public static async Task<T?> Find<T>(Func<string?, Task<(List<T>? Entries, string? NextCursor)>> read, Predicate<T> isMeant) where T : class
    {
        string? cursor = null;
        while (true)
        {
            var (entries, next) = await read(cursor);
            if (entries?.Find(isMeant) is { } found) return found;
            if (string.IsNullOrEmpty(next) || next == cursor) return null;
            cursor = next;
        }
    }
}
