using Moxaris.Models;

namespace Moxaris.CustomWearables.Service;

/// <summary>A kind of clothes that a gallery can be narrowed to.</summary>
/// <param name="filterText">What the providers of clothes call it; empty for everything.</param>
public readonly record struct TemplateFilter(string displayText, string filterText, Sprite icon)
{
    /// <summary>Everything, and each kind that people can design.</summary>
    public static IReadOnlyList<TemplateFilter> Garments { get; } =
    [
        new("All", "", Icon.ToSprite("checkroom")),
        .. WearableKind.All.Where(kind => kind.IsDesigned)
            .Select(kind => new TemplateFilter(kind.Title, kind.Name.ToString(), Icon.ToSprite(kind.Icon))),
    ];
}
