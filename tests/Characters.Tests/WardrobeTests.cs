/*
 * Checks how text becomes a wardrobe kind or slot: one theory reads whole asset names, the other
 * hands the same bare name to both FromString methods.
 */
using Moxaris.Models;

namespace Moxaris.Characters.Tests;

public class WardrobeTests
{
    /// <summary>
    /// The start of the name decides, in any case and without needing a separator after it:
    /// "allover" gives all. Empty and null give none.
    /// </summary>
    [Theory]
    [InlineData("Hoodie_Blue_01", WardrobeSubcategory.hoodie), InlineData("allover", WardrobeSubcategory.all), InlineData("cap", WardrobeSubcategory.none)]
    [InlineData("underwearTop-0002-tankTop", WardrobeSubcategory.underwearTop), InlineData("", WardrobeSubcategory.none), InlineData(null,
        WardrobeSubcategory.none)]
    public void An_asset_says_what_it_is_by_its_name(string? asset, WardrobeSubcategory kind) =>
        Assert.Equal(kind, WardrobeSubcategoryExtensions.FromAssetName(asset));

    /// <summary>
    /// "7" is there because parsing an enum in .NET also accepts numbers, which must not pass as
    /// names here.
    /// </summary>
    [Theory]
    [InlineData("Shirt", WardrobeSlot.none, WardrobeSubcategory.shirt), InlineData("legs", WardrobeSlot.legs, WardrobeSubcategory.none)]
    [InlineData("7", WardrobeSlot.none, WardrobeSubcategory.none)]
    public void Slots_are_read_to_the_letter_and_kinds_in_any_case(string name, WardrobeSlot slot, WardrobeSubcategory kind) =>
        Assert.Equal((slot, kind), (WardrobeSlotExtensions.FromString(name), WardrobeSubcategoryExtensions.FromString(name)));
}
