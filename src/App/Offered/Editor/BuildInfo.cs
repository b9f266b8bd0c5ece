using Newtonsoft.Json;

namespace Moxaris.UI.Widgets;

/// <summary>When a catalogue was built, and its file.</summary>
public sealed record BuildInfo(string? timestamp, string? catalogFileName)
{
    public static BuildInfo? FromJson(string json) => JsonConvert.DeserializeObject<BuildInfo>(json);
}
