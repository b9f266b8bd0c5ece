namespace Moxaris.CustomWearables.Service;

/// <summary>A kind of clothes that a gallery can be narrowed to.</summary>
/// <param name="filterText">What the providers of clothes call it; empty for everything.</param>
public readonly record struct TemplateFilter(string displayText, string filterText)
{
    /// <summary>Everything, and each kind that people can design.</summary>
    public static IReadOnlyList<TemplateFilter> Garments { get; } =
    [
        new("All", ""), new("Tees", "shirt"), new("Hoodies", "hoodie"), new("Jackets", "jacket"), new("Tank tops", "underwearTop"),
        new("Dresses", "dress"), new("Trousers", "pants"), new("Skirts", "skirt"), new("Shoes", "shoes"), new("Hats", "hat"),
    ];
}
