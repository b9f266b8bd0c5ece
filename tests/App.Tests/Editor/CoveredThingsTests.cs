/*
 * Tests which worn pieces an avatar stops showing while somebody chooses something below them, and
 * that they come back afterwards. The constructor puts a look on stage and opens the editor on the
 * look graph. The tests then equip pieces through Outfit, walk with GoTo and compare Seen, which
 * reads what the avatar is built from. What is equipped and what is seen may differ, and most
 * checks are about that difference. GoTo and Press end in Settle, which has to run before Seen is
 * read.
 */
using Moxaris.App.Tests.Accounts;
using Moxaris.Components.Avatars;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.Customization.PluroEditor;
using Moxaris.Looks;
using Moxaris.Stage;

namespace Moxaris.App.Tests.Editor;

/// <summary>Somebody chooses things that lie below others.</summary>
public sealed class CoveredThingsTests : WholeAppTest
{
    private readonly LookOnStage look;
    private readonly EditorOnScreen editor;
    private readonly NavigationGraph graph;

    public CoveredThingsTests()
    {
        (look, editor, graph) = (new(), new(), LookEditor.MakeLookGraph());
        Run(look.ShowAsync(new(People.All[1].SerializeDefinition()) { SceneId = SceneController.DefaultSceneId }));
        Run(editor.Customizer.StartCustomization(graph));
    }

    private IAssetsController<OutfitAsset> Outfit => look.Avatar.Outfit!;

    /// <summary>
    /// Subcategories of the pieces in the built avatar, such as "hat" or "mask". A piece that is
    /// equipped but covered is missing here, and changes show only after a rebuild.
    /// </summary>
    private string[] Seen => [.. look.Avatar.Moxari.OutfitAssets.Select(piece => piece.Metadata.Subcategory!)];

    /// <summary>
    /// The editor is closed while the things the base class disposes of are still there.
    /// </summary>
    public override void Dispose()
    {
        Run(editor.Customizer.StopCustomization());
        base.Dispose();
    }

    [Fact]
    public void What_lies_over_what_people_choose_steps_aside_and_nothing_else()
    {
        // Each row gives the pieces worn, the way to a page, and the subcategories that must
        // vanish there, in alphabetical order and separated by spaces. An empty text means that
        // nothing may vanish.
        foreach (var (worn, place, aside) in ((string, string, string)[])
        [
            ("mask-0001-cloth hat-0001-cap hair-0001-bob glasses-0001-round", "Hair/Hairstyle", "mask"),
            ("hat-0001-cap hair-0001-bob glasses-0002-shades earrings-0001-hoops", "Hair/Hairstyle", "hat"),
            ("mask-0001-cloth facialHair-0002-fullBeard", "Hair/Facial hair", "mask"),
            ("mask-0002-party", "Face/Nose", "mask"),
            ("mask-0002-party", "Make-up/Lips", "mask"),
            ("glasses-0002-shades", "Make-up/Lips", ""),
            ("glasses-0002-shades", "Make-up/Eyes", "glasses"),
            ("glasses-0002-shades", "Face/Eye color", "glasses"),
            ("glasses-0001-round hat-0001-cap", "Face/Brows", "hat"),
            ("glasses-0001-round hat-0002-beanie", "Face/Brows", ""),
            ("mask-0001-cloth", "Outfit/Masks", ""),
            ("mask-0001-cloth", "Outfit/Hats", ""),
            ("hat-0001-cap", "Outfit/Hats", ""),
            ("hat-0003-headscarf hair-0001-bob earrings-0001-hoops", "Outfit/Earrings", "hat"),
            ("shirt-0001-tee jacket-0002-denim bag-0001-backpack", "Outfit/Shirts", "jacket"),
            ("jacket-0002-denim", "Outfit/Shirts", ""),
            ("shirt-0001-tee jacket-0002-denim", "Outfit/Jackets", ""),
            ("shirt-0002-oxford pants-0001-jeans shoes-0002-boots", "Outfit/Trousers", ""),
            ("shirt-0002-oxford pants-0001-jeans shoes-0002-boots", "Outfit/Shoes", ""),
            ("pants-0001-jeans socks-0002-striped shoes-0002-boots", "Outfit/Socks", "pants shoes"),
            ("shorts-0001-denim socks-0002-striped shoes-0002-boots", "Outfit/Socks", "shoes"),
            ("pants-0001-jeans underwearBottom-0001-boxers", "Outfit/Underwear", "pants"),
        ])
        {
            // Starts each row from a page where nothing steps aside, so that the page of the
            // previous row has no influence on what is seen before.
            GoTo("Skin");
            Run(Outfit.LoadAndSetEquippedAssetsAsync(worn.Split(' ').Select(piece => piece + "_skin0000")));
            Run(look.Avatar.RebuildMoxariAsync());
            var (before, definition) = (Seen, look.Avatar.GetDefinition());
            GoTo(place);
            // Place and worn are on both sides only to name the row when the check fails. For
            // jeans, socks and boots at Outfit/Socks, what was seen before without what is seen
            // now leaves "pants shoes".
            Assert.Equal((place, worn, aside), (place, worn, string.Join(' ', before.Except(Seen).Order())));
            // Stepping aside is a matter of display: the definition of the avatar must not change
            // by it.
            Assert.Equal(definition, look.Avatar.GetDefinition());
            GoTo("Skin");
            Assert.Equal(before.Order(), Seen.Order());
        }
    }

    [Fact]
    public void Hair_and_earrings_below_a_headscarf_come_back_without_it()
    {
        string[] covered = ["hair-0002-waves_skin0000", "earrings-0001-hoops_skin0000"];
        Run(Outfit.LoadAndSetEquippedAssetsAsync([.. covered, "hat-0003-headscarf_skin0000"]));
        Run(look.Avatar.RebuildMoxariAsync());
        // Both pieces are still equipped but aren't built while the headscarf is on.
        Assert.Empty(covered.Intersect(Worn()));
        Run(Outfit.UnequipAssetAsync("hat-0003-headscarf_skin0000"));
        Run(look.Avatar.RebuildMoxariAsync());
        // Intersect keeps the order of its first list, so equality means that both pieces are
        // back, whatever their order on the avatar.
        Assert.Equal(covered, covered.Intersect(Worn()));

        IEnumerable<string?> Worn() => look.Avatar.Moxari.OutfitAssets.Select(piece => piece.Id);
    }

    [Fact]
    public void Whoever_goes_from_list_to_list_sees_the_avatar_change_only_where_something_comes_or_goes()
    {
        Run(Outfit.LoadAndSetEquippedAssetsAsync(["hair-0001-bob_skin0000", "mask-0001-cloth_skin0000", "shirt-0001-tee_skin0000"]));
        Run(look.Avatar.RebuildMoxariAsync());
        var builds = 0;
        look.Avatar.Moxari.RootRebuilt += () => builds++;
        // None of these pages hides anything of this outfit. GoTo asks for a rebuild at each of
        // them, and the root must still not be rebuilt when nothing has changed.
        foreach (var place in (string[])["Outfit/Shirts", "Outfit/Masks", "Pose"]) GoTo(place);
        Assert.Equal(0, builds);
        foreach (var place in (string[])["Face/Faces", "Face/Eyes", "Face/Nose", "Face/Lashes"]) GoTo(place);
        // The mask goes once and stays away from one Face page to the next. Bringing it back in
        // between would add builds.
        Assert.Equal(1, builds);
    }

    [Fact]
    public void Of_a_mask_and_a_cap_the_last_one_is_worn_and_hair_takes_no_mask_off()
    {
        Run(Outfit.LoadAndSetEquippedAssetsAsync(["hair-0001-bob_skin0000", "mask-0001-cloth_skin0000"]));
        GoTo("Hair/Hairstyle");
        Assert.True(editor.Customizer.View.SecondaryItemPicker.IsShowing, "Hair below a mask has colors, too.");
        // Another hairstyle is chosen while the mask is out of sight. The mask must stay equipped,
        // since being hidden isn't being taken off.
        PickAnother();
        Assert.True(Outfit.IsAssetEquipped("mask-0001-cloth_skin0000"));
        GoTo("Outfit/Hats");
        Assert.Contains("mask", Seen);
        // Here choosing does replace: the new hat takes the mask out of the outfit, and one undo
        // has to bring it back.
        PickAnother();
        Assert.Contains("hat", Seen);
        Assert.False(Outfit.IsAssetEquipped("mask-0001-cloth_skin0000"));
        editor.Press(bar => bar._undoButton);
        // Pressing undo doesn't wait for the command, so the result is awaited here.
        Until(() => Seen.Contains("mask"));
    }

    [Fact]
    public void What_a_later_thing_hides_is_not_marked_and_comes_back_when_it_is_pressed()
    {
        // Each row has a piece, a second one that hides it although both are equipped, and the
        // page where the hidden one is listed.
        foreach (var (hidden, over, place) in ((string, string, string)[])
        [
            ("hat-0001-cap", "mask-0001-cloth", "Outfit/Hats"),
            ("glasses-0001-round", "mask-0001-cloth", "Outfit/Glasses"),
            ("earrings-0001-hoops", "mask-0001-cloth", "Outfit/Earrings"),
            ("underwearTop-0003-bra", "dress-0001-summer", "Outfit/Tank tops"),
        ])
        {
            GoTo("Skin");
            Run(Outfit.LoadAndSetEquippedAssetsAsync([hidden + "_skin0000", over + "_skin0000"]));
            Run(look.Avatar.RebuildMoxariAsync());
            var before = Seen;
            GoTo(place);
            // Opening the page takes nothing away here, so the hidden piece stays hidden until its
            // cell is pressed.
            Assert.Equal(before.Order(), Seen.Order());
            ItemPickerCellView? cell = null;
            Until(() => (cell = editor.Cells.FirstOrDefault(cell => cell.Node.Name == hidden + "_skin0000")) != null);
            // A cell is marked for what one sees, not for what is equipped. Otherwise a press on
            // it would look like taking off a piece nobody sees.
            Assert.False(cell!._selectedView.IsActive, $"{hidden} is marked below {over}.");
            Press(cell);
            Assert.True(cell._selectedView.IsActive, $"{hidden} isn't marked.");
            GoTo("Skin");
            // The part before the first hyphen is the subcategory: "underwearTop-0003-bra" gives
            // "underwearTop".
            Assert.Contains(hidden.Split('-')[0], Seen);
            Assert.DoesNotContain(over.Split('-')[0], Seen);
            editor.Press(bar => bar._undoButton);
            Until(() => Seen.Order().SequenceEqual(before.Order()));
        }
    }

    /// <summary>The first that isn't worn.</summary>
    private void PickAnother() => Press(editor.Cells.First(cell => cell._initializedView.IsActive && !cell._selectedView.IsActive));

    /// <summary>
    /// The click only starts the choice. Its answer is awaited before Settle, so that the rebuild
    /// there includes the new piece.
    /// </summary>
    private void Press(ItemPickerCellView cell)
    {
        cell._button.onClick.Invoke();
        Run(editor.Picker.Answered);
        Settle();
    }

    /// <summary>
    /// Takes a place ("Skin") or a place and one of its pages ("Hair/Hairstyle"), by their
    /// breadcrumb names. A name that doesn't exist makes First throw.
    /// </summary>
    private void GoTo(string way)
    {
        var names = way.Split('/');
        var place = graph.GetRootNode()!.Children.First(place => place.Config!.BreadcrumbName == names[0]);
        // Goes back to the start first, with more steps than these ways have, so that it doesn't
        // matter where the last walk ended.
        editor.Customizer.GoBack(9);
        Until(() => !editor.Customizer.CanGoBack());
        Run(editor.Customizer.GoToNodeAsync(place, isGoingBack: false));
        if (names.Length > 1)
        {
            // Entering a place leads on to one of its pages. The wanted page is asked for after
            // that, or the two moves would compete.
            Until(() => place.Children.Contains(editor.Customizer.CurrentNode!));
            Run(editor.Customizer.GoToNodeAsync(place.Children.First(page => page.Config!.BreadcrumbName == names[1]), isGoingBack: false));
        }
        Settle();
    }

    private void Settle()
    {
        // The cells are filled over time. More than one must be ready, so that PickAnother finds
        // one that isn't worn.
        Until(() => !editor.Picker.IsInitializingCount && editor.Cells.Count(cell => cell._initializedView.IsActive) > 1);
        Run(CustomizationContext.Picks.Earlier);
        // Comes last, when earlier picks are done, so that Seen tells the outfit as it now is.
        Run(look.Avatar.RebuildMoxariAsync());
    }
}
