/*
 * Holds the table of templates, plain data that Template.Make cuts, sews and paints for a body.
 * Each entry joins a garment with its splits: a split is a row of elements that stand in for one
 * another, and a design takes one from each. Entries with a single element are worn whole, while
 * the jacket, dress and skirt are put together from parts.
 */
using Moxaris.ContentBuilder.Wardrobe;

namespace Moxaris.ContentBuilder.Templates;

/// <summary>Everything that people can design themselves.</summary>
public static class TemplateContent
{
    /// <summary>
    /// Places in the splits count: Template.ElementId builds an id from the index of the split and
    /// that of the element plus one, so reordering elements swaps their ids. HasLock goes into the
    /// ids too and needs a first split of one element, such as the skirt's waist.
    /// </summary>
    public static Template[] All { get; } =
    [
        new()
        {
            // The number is the template's own, not that of the garment: pants-0001 is cut from
            // pants-0002-joggers.
            AssetId = "shirt-0001",
            Name = "Ringer tee",
            Garment = Tops.Tee,
            HasLock = true,
            Splits = [[Designs.Tee]],
        },
        new()
        {
            AssetId = "hoodie-0001",
            Name = "Hoodie",
            Garment = Designs.Cut("hoodie-0001-classic"),
            HasLock = true,
            Splits = [[Designs.Hoodie]],
        },
        new()
        {
            AssetId = "pants-0001",
            Name = "Track pants",
            Garment = Designs.Cut("pants-0002-joggers"),
            HasLock = true,
            Splits = [[Designs.TrackPants]],
        },
        new()
        {
            AssetId = "shoes-0001",
            Name = "Sneakers",
            Garment = Designs.Cut("shoes-0001-sneakers"),
            HasLock = true,
            Splits = [[Designs.Sneakers]],
        },
        new()
        {
            AssetId = "underwearTop-0001",
            Name = "Tank top",
            Garment = Designs.Cut("underwearTop-0002-tankTop"),
            HasLock = true,
            Splits = [[Designs.TankTop]],
        },
        new()
        {
            AssetId = "hat-0001",
            Name = "Collector's cap",
            Garment = Designs.Cut("hat-0001-cap"),
            HasLock = true,
            Splits = [[Designs.Cap]],
            Parent = "hat-0001-cap_skin0002",
        },
        new()
        {
            AssetId = "jacket-0001",
            Name = "Trucker jacket",
            Garment = Designs.Cut("jacket-0002-denim"),
            Splits = [[Designs.YokedBody, Designs.PanelledBody], [Designs.PlainSleeves, Designs.StripedSleeves], [Designs.CanvasCollar, Designs.RibbedCollar]],
        },
        new()
        {
            AssetId = "dress-0001",
            Name = "Swing dress",
            Garment = Designs.Dress,
            Splits = [[Designs.ShortSleeves, Designs.NoSleeves], [Designs.KneeLong, Designs.Mini, Designs.Midi]],
        },
        new()
        {
            AssetId = "skirt-0001",
            Name = "Skirt",
            Garment = Designs.Skirt,
            HasLock = true,
            Splits = [[Designs.Waist], [Designs.Long, Designs.Short, Designs.Tiered]],
        },
    ];
}
