using Moxaris.Models;

namespace Moxaris.CustomWearables.Service;

/// <summary>A kind of clothes that a gallery can be narrowed to.</summary>
/// <param name="filterText">What the providers of clothes call it; empty for everything.</param>
public readonly record struct TemplateFilter(string displayText, string filterText, Sprite icon)
{
    private TemplateFilter(string displayText, WardrobeSubcategory kind) : this(displayText, kind.ToString(), WardrobeIcons.Of(kind)) { }

    /// <summary>Everything, and each kind that people can design.</summary>
    public static IReadOnlyList<TemplateFilter> Garments { get; } =
    [
        new("All", "", Icon.ToSprite("checkroom")), new("Tees", WardrobeSubcategory.shirt), new("Hoodies", WardrobeSubcategory.hoodie),
        new("Jackets", WardrobeSubcategory.jacket), new("Tank tops", WardrobeSubcategory.underwearTop), new("Dresses", WardrobeSubcategory.dress),
        new("Trousers", WardrobeSubcategory.pants), new("Skirts", WardrobeSubcategory.skirt),
        new("Shoes", WardrobeSubcategory.shoes), new("Hats", WardrobeSubcategory.hat),
    ];
}
