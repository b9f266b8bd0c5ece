using System.Globalization;
using System.Text.RegularExpressions;

namespace Moxaris.Components.Avatars;

/// <summary>Figures as text, so that designers can pass them on and make presets of them.</summary>
public static partial class ChaosModeReport
{
    /// <summary>A line for each modifier.</summary>
    public static string CreateReport(BodyVariationController controller) =>
        string.Join('\n', controller.GetMxSkelValues().Select(entry => string.Create(CultureInfo.InvariantCulture, $"{entry.Key}: {entry.Value}"))
            .Prepend("Chaos Mode report--"));

    /// <summary>One preset for each text. Names lose their blanks.</summary>
    public static List<ParsedPreset> ParsePresetsFromReport(string[] presetsToParse) =>
        [.. presetsToParse.Select(text => new ParsedPreset([.. WeightPattern.Matches(text).Select(Parse)]))];

    private static ParsedWeight Parse(Match match)
    {
        var parts = match.Value.Replace(" ", "").Split(':');
        return new(parts[0], float.Parse(parts[1], CultureInfo.InvariantCulture));
    }

    [GeneratedRegex(@"[a-zA-Z\d ]+: [\d.E+-]+")]
    private static partial Regex WeightPattern { get; }
}

public readonly record struct ParsedPreset(ParsedWeight[] ParsedWeights);

public readonly record struct ParsedWeight(string Name, float Value);
