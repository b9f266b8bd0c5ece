using System.Numerics;
using Moxaris.CustomWearables.Service;

namespace Moxaris.CustomWearables.Model;

/// <summary>What people may do to a garment when they design one.</summary>
public sealed class WearableTemplate
{
    public string TemplateId { get; set; } = "";

    /// <summary>One for each piece of the garment.</summary>
    public List<SplitTemplate> SplitTemplates { get; set; } = [];

    /// <summary>One piece in one shape: there is nothing to choose but its styles.</summary>
    public bool IsBasic { get; set; }
}

/// <summary>The shapes that a piece can have, which are known when the template is made.</summary>
public sealed class SplitTemplate(List<string> elementIds)
{
    private readonly HashSet<string> availableElementIds = [.. elementIds];

    public string MaterialVersion { get; set; } = "";

    /// <summary>Such as "Collar".</summary>
    public string? Name { get; set; }

    public List<string> ElementIds { get; } = elementIds;

    public Dictionary<string, List<RegionTemplate>> ElementRegionTemplates { get; set; } = [];

    public bool IsElementIdAvailable(string? elementId) => elementId != null && availableElementIds.Contains(elementId);
}

public sealed class RegionTemplate
{
    /// <summary>From 1 on.</summary>
    public int RegionNumber { get; set; }

    /// <summary>Such as "Cuffs".</summary>
    public string? Name { get; set; }

    public StyleTemplate StyleTemplate { get; set; } = new();
}

public sealed class StyleTemplate
{
    public string MaterialVersion { get; set; } = "";

    public ICategorizedItems<string> MaterialIds { get; set; } = PlaceholderCategorizedItems<string>.Instance;

    public PatternTemplate PatternTemplate { get; set; } = new();
}

public sealed class PatternTemplate
{
    public ICategorizedItems<string> PatternIds { get; set; } = PlaceholderCategorizedItems<string>.Instance;

    public ValueRange Scale { get; set; }

    public Vector2ValueRange Offset { get; set; }

    public ValueRange Rotation { get; set; }

    public ValueRange Hue { get; set; }

    public ValueRange Saturation { get; set; }

    public ValueRange Gain { get; set; }

    public ValueRange DuoContrast { get; set; }
}

public readonly record struct ValueRange(float Default, float Min, float Max)
{
    /// <summary>What is no number stays so.</summary>
    public float Clamp(float value) => value < Min ? Min : value > Max ? Max : value;

    public bool IsInRange(float value) => value >= Min && value <= Max;
}

public readonly record struct Vector2ValueRange(Vector2 Default, Vector2 Min, Vector2 Max)
{
    public Vector2ValueRange(float defaultX, float defaultY, float minX, float minY, float maxX, float maxY)
        : this(new(defaultX, defaultY), new(minX, minY), new(maxX, maxY)) { }

    private ValueRange X => new(Default.X, Min.X, Max.X);

    private ValueRange Y => new(Default.Y, Min.Y, Max.Y);

    public Vector2 Clamp(Vector2 value) => new(X.Clamp(value.X), Y.Clamp(value.Y));

    public bool IsInRange(Vector2 value) => X.IsInRange(value.X) && Y.IsInRange(value.Y);
}
