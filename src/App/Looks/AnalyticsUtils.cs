/*
 * Sends analytics events for reported feeds and for saved and published looks. For a published
 * look, Worn parses the avatar's JSON and yields one property for the outfit, one per tattoo and
 * one per kind of makeup, which are sent along with the look's ids. The makeup table drives the
 * last of these: Value looks its field names up by reflection, so they must match the public
 * properties of MakeupDefinition exactly.
 */
using System.Globalization;
using Moxaris.Components.Avatars;
using Newtonsoft.Json;

namespace Moxaris.Looks;

/// <summary>What product analytics learn of looks and posts.</summary>
public static class AnalyticsUtils
{
    /// <summary>The first field says whether somebody wears it.</summary>
    private static readonly (string Property, string[] Fields)[] makeup =
    [
        ("freckles", ["Freckles", "FrecklesColor", "FrecklesOpacity"]),
        ("blush", ["Blush", "BlushColor1", "BlushColor2", "BlushColor3", "BlushOpacity"]),
        ("lipstick", ["Lipstick", "LipstickColor1", "LipstickColor2", "LipstickColor3"]),
        ("eyeshadow", ["Eyeshadow", "EyeshadowColor1", "EyeshadowColor2", "EyeshadowColor3"]),
        ("faceGems", ["FaceGems", "FaceGemsColor1", "FaceGemsColor2", "FaceGemsColor3", "FaceGemsOpacity"]),
        ("stickers", ["Stickers"]),
    ];

    public static void LogReportedFeedAnalytics(string? feedId, string? feedVideoUrl) =>
        AnalyticsReporter.LogEvent(AnalyticEvents.ReportFeed, ("feedId", feedId), ("feedVideoUrl", feedVideoUrl));

    /// <summary>
    /// Three separate events; the ids travel with the first two, and the last has no properties.
    /// </summary>
    public static void LogLooksSavedAnalytics(LookData look)
    {
        AnalyticsReporter.LogEvent(AnalyticEvents.PosesApplied, ("poseId", look.AnimationId));
        AnalyticsReporter.LogEvent(AnalyticEvents.SceneApplied, ("sceneId", look.SceneId));
        AnalyticsReporter.LogEvent(AnalyticEvents.LookSavedEvent);
    }

    /// <param name="externalThriftedItemCount">How much of it was designed by others.</param>
    public static void LogLookPublishedAnalytics(LookData look, int externalThriftedItemCount) =>
        CrashReporter.Guard(() => AnalyticsReporter.LogEvent(AnalyticEvents.LookPublished,
        [
            .. Worn(look.AvatarDefinition),
            ("externalThriftedItems", externalThriftedItemCount.ToString(CultureInfo.InvariantCulture)),
            ("sceneId", look.SceneId), ("poseId", look.AnimationId),
        ]));

    /// <summary>
    /// Runs lazily, while LogLookPublishedAnalytics builds its list inside Guard, so JSON that
    /// can't be parsed throws there and not at the call.
    /// </summary>
    private static IEnumerable<(string, string?)> Worn(string? avatarDefinition)
    {
        // A missing definition becomes empty text, for which JsonConvert returns null, so nothing
        // is yielded.
        if (JsonConvert.DeserializeObject<AvatarDefinition>(avatarDefinition ?? "") is not { } definition) yield break;
        // Takes the first outfit alone, and skips it when it is empty: ids a and b become "a, b".
        if (definition.Outfits is [{ Length: > 0 } outfit, ..]) yield return ("wearableIds", string.Join(", ", outfit));
        if (!definition.AvatarFeatures.ContainsKey(AvatarFeatureType.DecoratedSkin)
            || !definition.TryGetAvatarFeature<DecoratedSkinDefinition>(AvatarFeatureType.DecoratedSkin, out var skin)) yield break;
        // The body part is the property's name, so two tattoos on the same part yield that name
        // twice.
        foreach (var tattoo in skin!.Tattoos ?? [])
            if (tattoo != null) yield return (tattoo.BodyPartId!, tattoo.Name);
        // Without makeup the table is replaced by an empty one, so Value is never called on null.
        foreach (var (property, fields) in skin.Makeup == null ? [] : makeup)
            if (Value(skin.Makeup!, fields[0]) != "")
                yield return (property, string.Join(", ", fields.Select(field => $"{field}: {Value(skin.Makeup!, field)}")));
    }

    /// <summary>
    /// A name that is no property throws here. The invariant culture writes 0.5 with a point,
    /// whatever the device's language.
    /// </summary>
    private static string? Value(MakeupDefinition makeup, string field) =>
        typeof(MakeupDefinition).GetProperty(field)!.GetValue(makeup) is { } value ? Convert.ToString(value, CultureInfo.InvariantCulture) : null;
}
