/*
 * Builds the wheel as a tree of nodes and ties its components together. Wheel lays out the ground,
 * the item lists and the header row, adds the components that steer them, and then has the private
 * helpers add the notice, the buttons and the cell templates. Many of these components refer to
 * one another, so the root stays inactive until all references are set and is activated last. The
 * AssetsWheelPanel that comes back is the caller's hold on the finished wheel.
 */
using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Text;
using Moxaris.Models;
using Moxaris.UI.Gestures;
using Moxaris.UI.Widgets;
using Moxaris.WardrobeAssets;

namespace Moxaris.UI.WheelPanelComponents;

/// <summary>Adds the customisation wheel to a screen.</summary>
public static class WheelTemplates
{
    /// <summary>
    /// HeaderHeight and CarouselHeight shape both the layout and the second entry of sizes, so a
    /// change here moves the panel's resting height along with its contents.
    /// </summary>
    private const int HeaderHeight = 56, CarouselHeight = 148, GridHeight = 440, Gap = StyleSheet.Gap, Give = 40, ActionButton = 56;

    // The cells beside the middle one hang lower, and the buttons for designs stand below them.
    private const float Foot = StyleSheet.Gap + StyleSheet.Touch + StyleSheet.Gap;

    // Bent, the cells come nearer to each other at their lower corners.
    private const int CarouselGap = 22;

    /// <summary>
    /// Heights given to ExpandablePanel as its States. The second fits the header row and the
    /// carousel, 56 + 148 = 204, and Foot below them; the last is the full height of the reference
    /// screen.
    /// </summary>
    private static readonly float[] sizes = [120, HeaderHeight + CarouselHeight + Foot, GridHeight, VirtualScreen.ReferenceResolution.Y];

    // What is bent hangs down at the sides.
    private static readonly Edges bentRoom = new(-StyleSheet.Margin, -StyleSheet.Margin, -StyleSheet.Margin, -80);

    /// <param name="viewport">Where the avatar is seen. Its lower edge follows the wheel.</param>
    public static AssetsWheelPanel Wheel(this Area screen, string name, RectTransform? viewport)
    {
        var colors = screen.Colors;
        var wheel = screen.Free(name);
        // Its parts know each other before the first of them begins.
        wheel.Node.IsActive = false;
        // Starts at the first of the panel's States, 120 high.
        wheel.Rect.StandOnBottom(0, sizes[0]);

        var ground = wheel.Free("Ground");
        ground.Rect.Pin(new(0.5f, 1));
        ground.Node.Add<Image>();
        // Anchored along the whole upper edge with its pivot at the bottom, so it grows upwards
        // out of the wheel. The zero SizeDelta makes it as wide as the wheel and leaves it without
        // height for now.
        var notch = wheel.Box("Notch", colors.Background);
        (notch.Rect.AnchorMin, notch.Rect.AnchorMax, notch.Rect.Pivot, notch.Rect.SizeDelta) = (Vector2.UnitY, Vector2.One, new(0.5f, 0), Vector2.Zero);

        var items = wheel.Free("Items");
        // Leaves the upper 56 free for the header row, which hangs on the wheel itself and not on
        // this node.
        items.Rect.Fill(0, HeaderHeight);
        // The cell size passed in includes the gap that Spacing puts between cells, so both have
        // to use the same Gap; the carousel does likewise with CarouselGap.
        var grid = items.Collection<GridLayout>("Grid", CellTemplates.Size + Gap, set =>
            (set.Spacing, set.Padding, set.ChildAlignment, set.LoadedBufferOffset) =
                (new(Gap), new(0, 0, 12, StyleSheet.BottomInset), ChildAlignment.UpperCenter, 2));
        grid.RectTransform.Fill();
        // The grid is not bent, so its mask ends at its own edges, unlike the masks of the
        // carousel and the headers, which get bentRoom.
        grid.Get<RectMask>()!.Padding = default;
        var carousel = items.Collection<CarouselLayout>("Carousel", CellTemplates.Size + CarouselGap,
            set => (set.Spacing, set.LoadedBufferOffset) = (CarouselGap, 4), scrolling => scrolling.SnappingEnabled = true);
        carousel.RectTransform.HangFromTop(0, CarouselHeight);
        carousel.Get<RectMask>()!.Padding = bentRoom;

        var circle = wheel.CustomizeCircle(out var expand);
        // The items of a tapped header come when the row has come to rest, so that has to be soon.
        var headers = wheel.Collection<DynamicCarouselLayout>("Headers", 100, set => set.Spacing = 28,
            scrolling => (scrolling.SnappingEnabled, scrolling.TransitionSmoothTime) = (true, 0.06f));
        headers.RectTransform.HangFromTop(0, HeaderHeight);
        headers.Get<RectMask>()!.Padding = bentRoom;
        // Headers that only pass the middle are selected too, and must not hold the row there.
        var group = headers.Node.Add<ToggleGroup>(set => (set.CollectionView, set.AutoFocusSelection) = (headers, false));
        // Not a header that is shown, but the inactive template that WheelPanel gets as
        // ItemTemplate.
        var header = wheel.Header();

        // Made before the panel, which takes it as dragHandler. Its own WheelPanel and its three
        // inputs exist only later and are filled in below; its OnCreated writes to those inputs,
        // so it must not run before then.
        var drag = wheel.Node.Add<WheelPanelDragInputHandler>();
        // Give is the elasticity at both ends, 40 below the lowest state and 40 above the highest.
        var panel = wheel.Node.Add<ExpandablePanel>(set => (set.dragHandler, set.States, set.minElasticity, set.maxElasticity) = (drag, sizes, Give, Give));
        var views = items.Node.Add<MultiCollectionView>(set => set.InitialViews = [carousel, grid]);
        var background = ground.Node.Add<BackgroundController>(set =>
        {
            (set.NotchBackground, set.BorderColor) = (notch, colors.Line);
            (set.AssetsBackgroundColor, set.BackgroundColor) = (colors.Background, colors.Background);
        });
        // The background and the drag handler were made first and need the WheelPanel, while the
        // WheelPanel needs the background. The chained assignment closes that circle once the new
        // component exists.
        var core = background.WheelPanel = drag.WheelPanel = wheel.Node.Add<WheelPanel>(set =>
        {
            set.Panel = panel;
            set.ItemsView = views;
            set.Background = background;
            set.CustomizeCircle = circle.Rect;
            // May be null, when the screen passes no viewport.
            set.Viewport = viewport;
            (set.Headers, set.HeadersView, set.ItemTemplate) = (group, headers, header);
            (set.HeaderHeight, set.CarouselHeight, set.NotchHeight) = (HeaderHeight, CarouselHeight, StyleSheet.TopInset);
        });
        (drag.HeaderInput, drag.CarouselInput, drag.GridInput) =
            (headers.Get<DragInputHandler>()!, carousel.Get<DragInputHandler>()!, grid.Get<DragInputHandler>()!);
        // Comes after the WheelPanel and the background because it takes both. The curve falls
        // from 1 at 0 to 0 at 1.
        circle.Node.Add<CustomizeCircleController>(set =>
            (set.WheelPanel, set.BackgroundController, set.TapToExpandButton, set.FadeCurve) =
                (core, background, expand, new(new CurveKey(0, 1), new CurveKey(1, 0))));

        wheel.Notice(core);
        var collapse = wheel.CollapseButton();
        // Above it, so that what was opened last closes first.
        var colorButton = wheel.ColorButton();
        wheel.Node.Add<ColorPickerForWheelPanel>(set => (set.wheelPanel, set.colorPickerButton) = (core, colorButton));
        wheel.Cells();
        var assets = wheel.Node.Add<AssetsWheelPanel>(set => (set.wheelPanel, set.collapseButton) = (core, collapse));
        // From here on the parts may begin. Whatever is added above must have its references by
        // now, or an OnCreated that uses them meets null.
        wheel.Node.IsActive = true;
        return assets;
    }

    /// <summary>
    /// Hands the button out beside the area, because CustomizeCircleController needs it as
    /// TapToExpandButton while WheelPanel takes the circle's rect.
    /// </summary>
    private static Area CustomizeCircle(this Area wheel, out Button expand)
    {
        var circle = wheel.Free("Customize");
        circle.Rect.Pin(new(0.5f, 1));
        circle.Node.Add<CanvasGroup>();
        circle.Node.Add<Panel>(set => (set.Color, set.CornerRadius) = (wheel.Colors.Tint, 2000));
        // A scale of 1 keeps the circle at its size while it is pressed.
        expand = circle.Node.Add<Button>(set => set.PressedScale = 1);
        var label = circle.Row("Label", 4, alignment: ChildAlignment.MiddleCenter);
        label.Rect.HangFromTop(0, StyleSheet.Touch);
        label.Icon("Icon", "arrow_upward", wheel.Colors.AccentText, 20);
        label.Label("Words", "Customize", StyleSheet.Strong, wheel.Colors.AccentText);
        return circle;
    }

    private static CategoryView Header(this Area wheel)
    {
        var header = wheel.Free("Header");
        // Stays inactive, since it serves as a template for the row.
        header.Node.IsActive = false;
        var words = header.Label("Words", "", StyleSheet.Strong, align: HorizontalAlign.Center);
        words.Rect.Fill();
        words.Wraps = false;
        words.Node.Add<TextBender>();
        var touch = header.Box("Touch", Color.Clear);
        // Reaches 14 beyond the words on each side. Headers stand 28 apart, so the touch areas of
        // two neighbours meet in the middle, 14 + 14, without overlapping; change the spacing and
        // this together.
        touch.Rect.Fill(-14, -14, -14, -14);
        var button = touch.Node.Add<Button>(set => set.PressedScale = 1);
        return header.Node.Add<CategoryView>(
            set => (set.Text, set.Button, set.SelectedColor, set.UnselectedColor) = (words, button, wheel.Colors.AccentText, wheel.Colors.SecondText));
    }

    private static void Notice(this Area wheel, WheelPanel core)
    {
        var notice = wheel.Column("Notice", 0, new(StyleSheet.Margin, StyleSheet.Margin, 0, 0), ChildAlignment.MiddleCenter);
        // Covers the carousel's place: it begins below the headers at 56 and ends at 56 + 148 =
        // 204.
        notice.Rect.HangFromTop(HeaderHeight, CarouselHeight);
        var spinner = notice.Spinner("Spinner");
        var icon = notice.Free("Icon", StyleSheet.IconSize, StyleSheet.IconSize).Node
            .Add<Image>(set => (set.Color, set.IsHitTarget) = (wheel.Colors.SecondText, false));
        var words = notice.Label("Words", "These could not be loaded.", StyleSheet.Body, wheel.Colors.SecondText, HorizontalAlign.Center);
        var again = notice.AgainButton();
        // Gets the spinner as a node, and the icon, words and button as components, so that it can
        // handle them one by one.
        notice.Node.Add<ItemsNotice>(set =>
        {
            set.wheelPanel = core;
            set.Spinner = spinner.Node;
            set.Icon = icon;
            set.Words = words;
            set.Again = again;
        });
    }

    private static WheelActionButton ColorButton(this Area wheel)
    {
        var button = wheel.Free("Colors", ActionButton, ActionButton);
        // The lower right corner, moved inwards by the margin on both axes.
        button.Rect.Pin(Vector2.UnitX, new(-StyleSheet.Margin, StyleSheet.Margin));
        // Half of the button's 56 as radius, 28, makes it a circle.
        button.Node.Add<Panel>(set => (set.Color, set.CornerRadius, set.Shadow) = (wheel.Colors.Accent, ActionButton / 2f, wheel.Colors.Shadow));
        var icon = button.Free("Icon").Node.Add<Image>(set => (set.Color, set.IsHitTarget) = (wheel.Colors.OnAccent, false));
        button.Node.Add<Button>();
        return button.Node.Add<WheelActionButton>(set =>
        {
            (set.Image, set.SelectSprite, set.CloseSprite) = (icon, Icon.ToSprite("palette"), Icon.ToSprite("close"));
            set.SelectImageSize = set.CloseImageSize = StyleSheet.IconSize;
        });
    }

    /// <summary>Above the headers, so that it covers none of them.</summary>
    private static MoxarisButton CollapseButton(this Area wheel)
    {
        var button = wheel.FloatingButton("Collapse", "keyboard_arrow_down", out _).PressedBy(Key.Escape);
        button.Node.Rect!.Pin(Vector2.One, new(-StyleSheet.Margin, 0));
        // The pivot is the button's lower right corner while the anchor is the wheel's upper right
        // one, so the button stands on top of the wheel's edge.
        button.Node.Rect.Pivot = Vector2.UnitX;
        // Starts hidden; AssetsWheelPanel receives it as collapseButton.
        button.Node.IsActive = false;
        return button;
    }

    private static void Cells(this Area wheel)
    {
        // Kept in a variable because this cell gets two badges before it is handed over, unlike
        // the other templates.
        var piece = wheel.PictureCell<WardrobeAssetView, WardrobeAsset>("Piece", "checkroom");
        (piece.NftBadge, piece.EditableBadge) = (piece.Badge("Rare", "diamond"), piece.Badge("Own", "edit"));
        // One template for each kind of item that AvatarWheelCategoryCreator knows here; a new
        // kind needs its own cell in this list.
        wheel.Node.Add<AvatarWheelCategoryCreator>(set =>
        {
            (set.WardrobeAssetTemplate, set.ColorPresetTemplate) = (piece, wheel.ColorCell("Color"));
            set.BlendShapeTemplate = wheel.PictureCell<BlendShapeView, BlendShapeDataContainer>("Shape", "mood");
            set.FacePresetTemplate = wheel.PictureCell<FacePresetView, BlendshapeDataFacePresetContainer>("Face", "mood");
            set.MakeupPresetTemplate = wheel.PictureCell<MakeupPresetView, MakeupTemplate>("Makeup", "lips");
            set.TattooPresetTemplate = wheel.PictureCell<TattooPresetView, TattooTemplate>("Tattoo", "local_florist");
        });
    }
}
