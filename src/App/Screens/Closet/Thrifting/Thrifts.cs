using Moxaris.Closet;
using Moxaris.Social;

namespace Moxaris.Thrifting;

/// <summary>Takes designs of others into the user's closet, and gives them back.</summary>
public static class Thrifts
{
    /// <summary>Said where people meet the word first.</summary>
    public const string Meaning = "Thrift a design, and it's in your closet, too.";

    private const string UserPrefix = "USER#";

    /// <summary>False when nothing has changed.</summary>
    /// <param name="shownUserId">On whose page the design was found.</param>
    public static async Task<bool> Set(ThriftedItemData item, bool isThrifted, string? shownUserId)
    {
        var closet = ServiceManager.Need<IClosetService>();
        try
        {
            if (isThrifted) await closet.AddWearableToCloset(item.WearableId, item.FullAssetName, item.CreatorId);
            else await closet.RemoveWearableFromCloset(item.WearableId, item.FullAssetName, item.CreatorId);
        }
        catch (Exception exception)
        {
            CrashReporter.LogError($"A design could not be {(isThrifted ? "thrifted" : "given back")}: {exception}");
            return false;
        }
        item.IsThrifted = isThrifted;
        if (!isThrifted) return true;
        AnalyticsReporter.LogEvent(AnalyticEvents.ItemIsThrifted,
            ("CreatorType", WithoutPrefix(item.CreatorId) == WithoutPrefix(shownUserId) ? "Original" : "External"));
        return true;
    }

    /// <summary>Lists name users with a prefix, profiles without.</summary>
    public static string WithoutPrefix(string? userId) =>
        userId?.StartsWith(UserPrefix, StringComparison.Ordinal) == true ? userId[UserPrefix.Length..] : userId ?? "";
}
