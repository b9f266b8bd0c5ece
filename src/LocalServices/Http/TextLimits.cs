using Moxaris.Limits;

namespace Moxaris.LocalServices.Http;

/// <summary>How long the texts may be that others' apps show, by the names that all services give them.</summary>
internal static class TextLimits
{
    private static readonly Dictionary<string, int> Longest = new(StringComparer.OrdinalIgnoreCase)
    {
        ["firstName"] = Most.Name, ["lastName"] = Most.Name, ["bio"] = Most.Bio, ["instagram"] = Most.Instagram,
        ["displayName"] = Most.DesignName, ["description"] = Most.DesignDescription, ["tags"] = Most.DesignName,
        ["animationId"] = Most.Address, ["sceneId"] = Most.Address, ["thumbnail"] = Most.Address, ["videoClip"] = Most.Address, ["path"] = Most.Address,
        ["baseAssetName"] = Most.Address, ["fullAssetName"] = Most.Address, ["category"] = Most.Address,
        ["email"] = Most.Address, ["custom:birthday"] = Most.Address, ["gameFeatureId"] = Most.Address,
        ["avatarDefinition"] = Most.Document, ["dollDefinition"] = Most.Document, ["definition"] = Most.Document,
        ["wearableDefinition"] = Most.Document, ["gameFeatureDefinitionJson"] = Most.Document,
        ["icon"] = Most.ListedFile / 3 * 4, // letters for its bytes
    };

    /// <exception cref="Refusal">It is longer, or has several lines where the app has a field for one.</exception>
    public static void Check(string name, string? text)
    {
        if (text == null || !Longest.TryGetValue(name, out var most)) return;
        // Only the words about oneself have several lines.
        var line = most == Most.Bio ? text.Replace("\n", "") : text;
        if (most <= Most.Bio && line.Any(letter => char.IsControl(letter) || letter is '\u2028' or '\u2029'))
            throw Refusal.Unreadable($"'{name}' has signs that break its lines");
        // Written backwards, a name would show as another.
        if (most <= Most.Bio && text.Any(letter => letter is '\u202D' or '\u202E')) throw Refusal.Unreadable($"'{name}' can't turn its letters round");
        if (text.Length > most)
            throw Refusal.Unreadable(most >= Most.Document ? "It has more details than there is room for" : $"'{name}' has {most} letters at most");
    }
}
