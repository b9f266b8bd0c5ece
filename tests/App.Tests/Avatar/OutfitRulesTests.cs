/*
 * Checks the rules that decide which wearables can be worn together, by applying each rule to a
 * set of assets and reading what is left. Outfit and Asset turn a short text into such a set, and
 * Slots turns the result back into text. The rules change the set they are given, so a test can
 * apply several to it in a row.
 */
using Moxaris.Components.Avatars;

namespace Moxaris.App.Tests.Avatar;

public class OutfitRulesTests
{
    private static readonly OutfitSlotsData slots = UnifiedOutfitSlotsData.Instance;

    /// <summary>Wearables are written as slot, layer, and "closed" or "open".</summary>
    [Theory]
    [InlineData("shirt 1 open, hoodie 2 open", "jacket 3 closed", "")]
    [InlineData("shirt 1 open, hoodie 2 open", "jacket 3 open", "shirt, hoodie")]
    [InlineData("hoodie 4 closed, shoes", "jacket 3 open", "shoes")]
    [InlineData("dress 1 closed, hat", "legs", "hat")]
    [InlineData("shirt 1 closed, legs, shoes", "dress 1 closed", "shoes")]
    [InlineData("hat, glasses", "hat", "glasses")]
    public void Putting_something_on_takes_off_what_does_not_go_with_it(string worn, string put, string left)
    {
        var outfit = Outfit(worn);
        // An open jacket on layer 3 leaves the open shirt and hoodie on layers 1 and 2, but takes
        // off a closed hoodie on layer 4.
        new RemoveIncompatibleAssets(slots).Apply(outfit, Outfit(put).Single());
        Assert.Equal(left, Slots(outfit));
    }

    [Theory]
    [InlineData("dress 1 closed, shirt 1 closed", "shirt")]
    [InlineData("dress 1 closed, legs", "dress")]
    [InlineData("dress 1 closed, shirt 1 closed, legs", "shirt, legs")]
    [InlineData("jacket 2 open, hoodie 2 open, shirt 2 open", "shirt")]
    [InlineData("shirt 1 open, hoodie 2 closed, jacket 3 open", "hoodie, jacket")]
    public void A_whole_outfit_keeps_what_goes_together(string worn, string left)
    {
        var outfit = Outfit(worn);
        // Nothing new is put on here, so the worn things are judged against each other. The dress
        // wins over legs alone, but with a shirt after it the dress goes, and the legs stay.
        new EnsureAllAssetsAreCompatible(slots).Apply(outfit);
        Assert.Equal(left, Slots(outfit));
    }

    [Fact]
    public void Of_two_in_one_slot_the_last_one_stays_and_masks_hide_what_is_under_them()
    {
        var outfit = Outfit("hat, hat, hair, mask, shoes");
        new EnsureAllAssetsAreCompatible(slots).Apply(outfit);
        // Ids end in the position within the text, which shows that "hat 0" went and "hat 1"
        // stayed.
        Assert.Equal(["hat 1", "hair 2", "mask 3", "shoes 4"], outfit.Select(asset => asset.Id));
        new RemoveSuppressedSlots(slots).Apply(outfit);
        Assert.Equal("mask, shoes", Slots(outfit));
        new RemoveSuppressingSlots(slots).Apply(outfit, Outfit("hat").Single());
        Assert.Equal("shoes", Slots(outfit));
    }

    [Theory]
    [InlineData("hair-0008-afro_skin0003", false)]
    [InlineData("hair-0008-afroPuffs_skin0000", true)]
    [InlineData("hair-0008-afro", true)]
    public void Withdrawn_hairstyles_stay_hidden(string id, bool isShown)
    {
        var outfit = new HashSet<OutfitAsset>([Asset(id, "hair")]);
        new ResolveDeprecatedHairs().Apply(outfit);
        Assert.Equal(isShown, outfit.Count == 1);
    }

    private static HashSet<OutfitAsset> Outfit(string text) => new(text.Split(", ").Select((wearable, i) =>
    {
        var words = wearable.Split(' ');
        // A wearable without a layer gets default collision data. With a layer the third word is
        // required, and whatever isn't "closed" counts as open.
        return Asset($"{words[0]} {i}", words[0], words.Length > 1
            ? new(int.Parse(words[1]), words[2] == "closed" ? OutfitCollisionType.Closed : OutfitCollisionType.Open, default, default) : default);
    }), new AssetEqualityComparer<OutfitAsset>());

    private static OutfitAsset Asset(string id, string slot, OutfitCollisionData data = default) =>
        new("mid", new(null, null) { Id = id, Slot = slot, CollisionData = data }, new() { Name = id, WardrobeSlot = slot, Entries = [] }, [], []);

    /// <summary>
    /// Slots come in the order in which the set yields them, so the expected texts depend on order
    /// too.
    /// </summary>
    private static string Slots(HashSet<OutfitAsset> outfit) => string.Join(", ", outfit.Select(asset => asset.Metadata.Slot));
}
