/*
 * Builds the navigation graphs through which people dress and shape an avatar or put together a
 * look. MakeAvatarGraph and MakeLookGraph choose the places and their order, and Make turns them
 * into a graph with the common actions. The small helpers below each pair a page with the step
 * that runs it, its room and, where there is one, the page it leads on to. Nothing here touches an
 * avatar: that is left to the steps.
 */
using Moxaris.ColorPresetManager;
using Moxaris.Components.Avatars;
using Moxaris.Customization.Designer;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.MakeupPresets;
using Moxaris.Models;
using Moxaris.Stage;
using Moxaris.UiDataProviders.ColorPresets;
using static Moxaris.Customization.Framework.Navigation.Contents;

namespace Moxaris.Customization.PluroEditor;

/// <summary>The contents of the editors in which people shape and dress avatars.</summary>
public static class LookEditor
{
    /// <summary>What the page on which a colour is mixed leaves free below, for the avatar.</summary>
    internal const float ColorRoom = 344;

    /// <summary>
    /// Title of the place and also what MakeAvatarGraph looks for when it sorts, so both have to
    /// stay the same text.
    /// </summary>
    private const string BodyPlace = "Body";
    /// <summary>
    /// ColorWindow follows ColorRoom: 344 - 118 = 226. CustomColorStep passes ColorRoom to the
    /// avatar's preview, so a change there moves both.
    /// </summary>
    private const float Pictures = 128, Colors = 112, Drafts = 214, Slider = 72, ColorWindow = ColorRoom - 118;
    private const CustomizerViewFlags Usual = CustomizerViewFlags.NavBar | CustomizerViewFlags.ActionBar | CustomizerViewFlags.Breadcrumbs;
    /// <summary>
    /// For the colours of eyes, brows, beard and make-up. The steps for the shapes of the face name
    /// the same camera themselves.
    /// </summary>
    private const MoxarisVirtualCameraCatalog Head = MoxarisVirtualCameraCatalog.HeadFrontFocusCamera;

    /// <summary>For the user's own avatar.</summary>
    /// <param name="isFirst">It begins with the body, of which everybody has the same one by then.</param>
    public static NavigationGraph MakeAvatarGraph(bool isFirst = false)
    {
        BaseNavigationNode[] places = [Outfit(), .. BodyPlaces()];
        // False sorts before true, so the body moves to the front. OrderBy is stable, so the
        // others keep their order: Outfit, Hair, Face, Skin, Body becomes Body, Outfit, Hair,
        // Face, Skin.
        return Make(isFirst ? [.. places.OrderBy(place => place.Name != BodyPlace)] : places);
    }

    /// <summary>For a look. What makes it one comes first, and what people have of their own avatar last.</summary>
    public static NavigationGraph MakeLookGraph() => Make(
    [
        Outfit(),
        Page("Pose", "emoji_people", New<AnimationCustomizationController>(), Pictures),
        Page("Scene", "landscape", New<SceneCustomizationController>(), Pictures),
        Page("Drafts", "photo_library", New<DraftsCustomizationController>(), Drafts),
        .. BodyPlaces(),
    ]);

    /// <summary>
    /// These actions are for the graph as a whole. The page for an own colour asks for fewer, in
    /// WithOwnColors.
    /// </summary>
    private static NavigationGraph Make(BaseNavigationNode[] places) =>
        Graph("Moxari", null, places).Offering(ActionBarFlags.Undo | ActionBarFlags.Redo | ActionBarFlags.Save | ActionBarFlags.Exit);

    /// <summary>
    /// Shared by both graphs, so a change here shows in the avatar's editor and in that of looks.
    /// Eyelashes stand under the face but are a wardrobe kind, so they go through Clothes instead
    /// of Feature. A tattoo's slot must contain a text that Tattoo can turn into the name of a
    /// camera in MoxarisVirtualCameraCatalog. Without such a camera Enum.Parse throws, and the
    /// whole graph fails to build, not just that page.
    /// </summary>
    private static BaseNavigationNode[] BodyPlaces() =>
    [
        Place("Hair", "content_cut", new FirstPageStep(),
            WithOwnColors(Page("Hairstyle", null, New<HairCustomizationController>(), Pictures), New<CustomHairColorCustomizationController>()),
            FacialHair()),
        Place("Face", "mood", new FirstPageStep(),
            Page("Faces", null, New<FacePresetCustomizationController>(), Pictures),
            Feature("Eyes", AvatarDnaAssetSubcategory.Eyes), FeatureColor("Eye color", ColorPresetCategory.EyeColor),
            Feature("Brows", AvatarDnaAssetSubcategory.Brow), FeatureColor("Brow color", ColorPresetCategory.EyeBrowColor),
            Feature("Nose", AvatarDnaAssetSubcategory.Nose), Feature("Lips", AvatarDnaAssetSubcategory.Lips), Feature("Jaw", AvatarDnaAssetSubcategory.Jaw),
            Clothes(WearableKind.Of(WardrobeSubcategory.eyelashes).Title, WardrobeSubcategory.eyelashes)),
        WithOwnColors(Page("Skin", "palette", New<SkinColorCustomizationController>()).Showing(Usual | CustomizerViewFlags.CustomizationEditor),
            New<CustomSkinColorCustomizationController>()),
        Place(BodyPlace, "accessibility_new", new FirstPageStep(),
            Page("Figures", null, new BodyPresetCustomizationController(), Pictures),
            Place("Shape", null, new BodyShapeCustomizationController(),
                Measure("Height", "Height"), Measure("Head", "HeadSize"), Measure("Arms", "ArmLength"), Measure("Legs", "LegLength"),
                Measure("Shoulders", "Shoulders"), Measure("Chest", "Chest"), Measure("Waist", "Waist"), Measure("Hips", "Hips"))),
        Place("Make-up", "lips", new FirstPageStep(),
            Makeup("Lips", MakeupPresetCategory.Lipstick), Makeup("Eyes", MakeupPresetCategory.Eyeshadow), Makeup("Blush", MakeupPresetCategory.Blush),
            Makeup("Freckles", MakeupPresetCategory.Freckles), Makeup("Gems", MakeupPresetCategory.FaceGems),
            Makeup("Stickers", MakeupPresetCategory.Stickers)),
        Place("Tattoos", "local_florist", new FirstPageStep(),
            Tattoo("Forearm", UnifiedTattooSlot.LeftTopForearm), Tattoo("Upper arm", UnifiedTattooSlot.LeftTopOuterArm),
            Tattoo("Lower back", UnifiedTattooSlot.LowerBack), Tattoo("Stomach", UnifiedTattooSlot.LowerStomach),
            Tattoo("Thigh", UnifiedTattooSlot.RightSideThigh), Tattoo("Above the knee", UnifiedTattooSlot.RightSideAboveTheKnee),
            Tattoo("Below the knee", UnifiedTattooSlot.LeftSideBelowKnee), Tattoo("Calf", UnifiedTattooSlot.LeftSideCalf)),
    ];

    /// <summary>From each kind one can go on to design something new, or what one designed before.</summary>
    private static NavigationNode Outfit()
    {
        // "All" is put in by hand ahead of the rest. Kinds whose group is None get no page here.
        NavigationNode[] kinds =
        [
            Clothes("All", WardrobeSubcategory.all),
            .. WearableKind.All.Where(kind => kind.Group != WearableGroup.None).Select(kind => Clothes(kind.Title, kind.Name)),
        ];
        // One node serves all the kinds, for editing as well as for creating.
        var designer = WearableDesigner.MakeNode(New<UgcRootCustomizationController>());
        // The result of Leading is dropped, so this relies on it changing the node that is already
        // in the list.
        foreach (var kind in kinds) kind.Leading(toEdit: designer, toCreate: designer);
        return Place("Outfit", "apparel", new FirstPageStep(), kinds);
    }

    private static NavigationNode Clothes(string name, WardrobeSubcategory kind) => Page(name, null, New<OutfitCustomizationController>(kind), Pictures);

    private static NavigationNode FacialHair()
    {
        // Here the colours go into the beard's step as its data source, while eyes and brows have
        // a page of their own for them, made by FeatureColor.
        var colors = New<ColorPresetItemPickerDataSource>(ColorMainTypes.Dna, nameof(ColorPresetCategory.FacialHairColor), Head);
        return Page("Facial hair", null, New<BeardCustomizationController>(colors), Pictures);
    }

    /// <summary>The same page mixes a new colour and changes one that is there.</summary>
    private static NavigationNode WithOwnColors(NavigationNode page, CustomizationControllerBase mixing)
    {
        // Without the navigation bar and breadcrumbs, and without undo and redo, the ways on that
        // are offered are to save or to leave. Both end in CustomColorStep, which gives the avatar
        // back its former colour unless the new one was saved.
        var ownColor = Page("Your color", null, mixing, ColorWindow).Showing(CustomizerViewFlags.ActionBar | CustomizerViewFlags.CustomizationEditor)
            .Offering(ActionBarFlags.Save | ActionBarFlags.Exit);
        ownColor.isStackable = true;
        // The page goes on where the drawer would be.
        var view = ownColor.customizationConfig!._viewConfig;
        (view.hasCustomBackgroundColor, view.backgroundColor) = (true, StyleSheet.Light.Floating.WithAlpha(0));
        // The step tells the two cases apart by CurrentCustomColorViewState, not by the way that
        // led there.
        return page.Leading(ownColor, ownColor);
    }

    /// <summary>
    /// The name is only the label, while the modifier is what the step works with. They may differ,
    /// as "Head" and "HeadSize" do.
    /// </summary>
    private static NavigationNode Measure(string name, string modifier) => Page(name, null, new BodyVectorCustomizationController(modifier), Slider);

    private static NavigationNode Feature(string name, AvatarDnaAssetSubcategory area) =>
        Page(name, null, New<BlendShapeCustomizationController>(area), Pictures);

    /// <summary>
    /// The category is passed on by its enum name, so renaming a member changes what the step asks
    /// for.
    /// </summary>
    private static NavigationNode FeatureColor(string name, ColorPresetCategory colors) =>
        Page(name, null, New<ColorPresetCustomizationController>(ColorMainTypes.Dna, colors.ToString(), Head), Colors);

    /// <summary>A second press on what is worn leads to its colours. Stickers have their own.</summary>
    private static NavigationNode Makeup(string name, MakeupPresetCategory kind)
    {
        // The kind picks the items and, as text, the colours that belong to them: Lipstick opens
        // the make-up colours for "Lipstick".
        var page = Page(name, null, New<MakeupCustomizationController>(kind), Pictures);
        if (kind == MakeupPresetCategory.Stickers) return page;
        var colors = Page("Colors", null, New<ColorPresetCustomizationController>(ColorMainTypes.Makeup, kind.ToString(), Head), Colors);
        colors.isStackable = true;
        // Only toEdit is given, so unlike hair and skin these colours have no page for making a
        // new one.
        return page.Leading(toEdit: colors);
    }

    /// <summary>Each place has a view of its own name.</summary>
    private static NavigationNode Tattoo(string name, string area) =>
        Page(name, null, New<TattooCustomizationController>(area,
            Enum.Parse<MoxarisVirtualCameraCatalog>(area.Replace("Tattoos", "FocusCamera", StringComparison.Ordinal))), Pictures);
}
