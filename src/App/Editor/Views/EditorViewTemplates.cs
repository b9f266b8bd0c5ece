/*
 * Assembles two editor layouts, a drawer that is pulled up over the screen and one that fills it,
 * from plain rects, bars and item pickers. Each method builds its nodes from back to front,
 * because later siblings lie over earlier ones, then gives them to a view component and lastly
 * wraps that view in a Customizer through Shell. Parts that come and go are made by Part, which
 * works out the pivots they slide between and adds a layer on either side for pictures of old
 * content. Both layouts supply the same five layers, where other views are put later.
 */
using System.Numerics;
using Moxaris.Customization.Framework.Actions;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.Engine.Input;
using Moxaris.UI.Gestures;
using Moxaris.UI.Scroller;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Framework;

/// <summary>Adds editors to screens. What lies behind them shows where they leave room.</summary>
public static class EditorViewTemplates
{
    /// <summary>
    /// HandleHeight is only the part of the handle inside the drawer; the area that takes drags is
    /// StyleSheet.Touch high.
    /// </summary>
    private const float HandleHeight = 32, SecondaryHeight = 72, CrumbsHeight = StyleSheet.Touch;

    /// <summary>An editor in a drawer below the avatar.</summary>
    public static Customizer DrawerEditor(this Area screen, string name)
    {
        var editor = screen.Free(name);
        editor.Rect.Fill();
        var preview = editor.Free("Preview");
        // The upper margin is the action bar's inset and height, as ActionPart places it, and a
        // gap. Change them together or the bar covers the preview.
        preview.Rect.Fill(StyleSheet.Margin, StyleSheet.TopInset + StyleSheet.Touch + StyleSheet.Gap, StyleSheet.Margin);
        // Made before the backdrop and the drawer, so it lies behind both.
        var whole = editor.WholeScreenPart("Whole");

        var backdrop = editor.Box("Backdrop", editor.Colors.Raised);
        backdrop.Rect.Fill();
        backdrop.Node.IsActive = false;
        var drawer = editor.Free("Drawer");
        // The height of -100 is the first of the panel's three states below, so the drawer starts
        // in that one.
        drawer.Rect.StandOnBottom(0, -100);
        drawer.SheetBack(StyleSheet.Shadow);
        // SheetBack has to come first, as it makes the child that is looked up here.
        var back = drawer.Node.Child("Back")!.Get<Panel>()!;
        var background = back.Node.Add<CustomizerBackgroundElement>(set => set._bg = back);
        var handle = drawer.Free("Handle");
        // A finger may also take it a little above the drawer.
        handle.Rect.HangFromTop(HandleHeight - StyleSheet.Touch, StyleSheet.Touch);
        // Nothing is to be seen of this image, but it gives the handle a surface that can be
        // touched.
        handle.Node.Add<Image>(set => set.Color = Color.Clear);
        // The handle reaches from Touch - 32 above the drawer's edge to 32 below it. Moving the
        // grip down from its middle by (Touch - 32) / 2 puts it 16 below the edge, in the middle
        // of the part inside the drawer.
        var grip = handle.Box("Bar", drawer.Colors.Line, 3).Rect;
        (grip.SizeDelta, grip.AnchoredPosition) = (new(44, 6), new(0, (HandleHeight - StyleSheet.Touch) / 2));
        var drag = handle.Node.Add<DragInputHandler>();
        // The view receives this panel too, as _panel. The last state, 118, is also the height
        // that the content starts with.
        var panel = drawer.Node.Add<ExpandablePanel>(set => (set.dragHandler, set.States, set.maxElasticity) = (drag, [-100, 60, 118], 40));

        var content = drawer.Free("Content");
        content.Rect.HangFromTop(0, 118);
        // Fades everything in the drawer's content, with gallery and navigation. The room's own
        // group further down reaches only the steps, so the view can fade those alone.
        var contentCanvas = content.Node.Add<CanvasGroup>();
        // Between the handle and the bar.
        var room = content.Free("Room");
        room.Rect.Fill(0, HandleHeight, 0, StyleSheet.BottomInset + EditorBarTemplates.NavBarHeight);
        // Cuts off the steps where they slide or grow beyond the room, so they don't run over the
        // handle or the bar.
        room.Node.Add<RectMask>();
        var roomCanvas = room.Node.Add<CanvasGroup>();
        // The height is zero until the view, which gets this rect as _customizationEditorContent,
        // gives it one.
        var steps = room.Part("Steps", slide: 0.15f, rect => rect.HangFromTop(0, 0));
        var primary = new Area(steps.Node, editor.Colors).ItemStrip("Items");
        // Drags across the strip's own direction go to the handle, which carries the panel's drag
        // handler. So the drawer can also be pulled by its items.
        primary.Node.GetBelow<ScrollView>(includeInactive: true)!.Node.Add<CrosswiseDrag>(set => set.Receiver = handle.Node);
        // A sibling of the room, not a child, so the room's mask and canvas group leave it alone.
        var gallery = content.ItemGallery("Gallery");
        // Its first row is where the strip is.
        const float GalleryTop = HandleHeight + StyleSheet.Gap;
        gallery.Node.Rect!.Fill(0, GalleryTop, 0, StyleSheet.BottomInset + EditorBarTemplates.NavBarHeight);

        // In the corner above the gallery, beside the handle.
        var collapse = gallery.CollapseButton = drawer.IconButton("Collapse", "keyboard_arrow_down").PressedBy(Key.Escape);
        // The handle's upper end is Touch - HandleHeight above the drawer; this sits half a gap
        // lower.
        collapse.Node.Rect!.Pin(Vector2.One, new(-StyleSheet.Gap, StyleSheet.Touch - HandleHeight - StyleSheet.Gap / 2));
        collapse.Node.IsActive = false;

        var way = content.Row("Way", 0, new(StyleSheet.Gap, StyleSheet.Gap, 0, 0));
        way.Rect.StandOnBottom(StyleSheet.BottomInset, EditorBarTemplates.NavBarHeight);
        var backButton = way.BackButton();
        var bar = way.Free("Bar").Stretched().Sized(-1, EditorBarTemplates.NavBarHeight);
        // The places slide by their whole height, and without the mask they would be seen outside
        // the bar while they do.
        bar.Node.Add<RectMask>();
        var places = bar.Part("Places", slide: 1, rect => rect.StandOnBottom(0, EditorBarTemplates.NavBarHeight));
        var navBar = new Area(places.Node, editor.Colors).EditorNavBar();
        navBar.Node.Rect!.Fill();

        // Stands on the drawer's upper edge and reaches up from it, so it moves with the drawer.
        // Part reads the pivot after this has run, so the pivot has to be set in here.
        var beside = drawer.Part("Beside", slide: 0.15f, rect =>
        {
            (rect.AnchorMin, rect.AnchorMax, rect.SizeDelta) = (new(0, 1), Vector2.One, new(0, SecondaryHeight));
            rect.Pivot = new(0.5f, 0);
        });
        var secondary = new Area(beside.Node, editor.Colors).ItemStrip("SecondItems", isOverPicture: true);
        var (left, right) = (drawer.Corner("TopLeft", 0), drawer.Corner("TopRight", 1));
        var actions = editor.ActionPart(out var actionBar);
        var colorButtons = editor.ColorButtons();
        // Comes after everything else in the editor, so that popups cover the bars and the drawer.
        var overlays = editor.Free("Overlays");
        overlays.Rect.Fill();

        var view = editor.Node.Add<CustomizerDrawerView>(set =>
        {
            (set._navBar, set._actionBar, set._primaryItemPicker, set._secondaryItemPicker) = (navBar, actionBar, primary, secondary);
            (set._editOrDeleteCustomColorController, set._backButton) = (colorButtons, backButton);
            (set._galleryItemPicker, set._galleryTop) = (gallery, GalleryTop);
            (set.navBarViewComponents, set.actionBarViewComponents) = (places, actions);
            (set.customizationEditorViewComponents, set.secondaryItemPickerViewComponents, set.fullscreenCustomizationEditorViewComponents) =
                (steps, beside, whole);
            set._panel = panel;
            set._panelHandle = handle.Node;
            set._content = content.Rect;
            set._contentCanvas = contentCanvas;
            set._previewArea = preview.Rect;
            set._backdrop = backdrop;
            (set._customizationEditorContent, set._customizationEditorCanvas) = (steps.Rect, roomCanvas);
            set._galleryItemPickerCanvas = gallery.Node.GetOrAdd<CanvasGroup>();
            set._primaryItemPickerCanvas = primary.Node.GetOrAdd<CanvasGroup>();
            set._secondaryItemPickerCanvas = secondary.Node.GetOrAdd<CanvasGroup>();
            // The bar gets a group of its own below the one ActionPart made, so the two can be
            // faded independently. The pickers above have theirs below their parts' groups in the
            // same way.
            set._actionBarCanvas = actionBar.Node.GetOrAdd<CanvasGroup>();
            set._moxariEditingRect = preview.MoxariEditingRect();
            (set._backgrounds, set._backgroundDefaultColor) = ([background], back.Color);
            set._layers = Layers(steps.Rect, overlays.Rect, whole.Rect, right, left);
        });
        // Needs the finished view, so it comes last.
        return editor.Shell(view);
    }

    /// <summary>An editor that takes the whole screen, with its preview in the middle.</summary>
    public static Customizer FullScreenEditor(this Area screen, string name)
    {
        var editor = screen.Free(name);
        editor.Rect.Fill();
        // An empty rect that starts out equal to the preview. The view gets both, one as the area
        // itself and one as its full-screen measure, so this must keep its size when the preview
        // changes.
        var full = editor.Free("FullPreview");
        full.Rect.Fill(0, StyleSheet.TopInset, 0, StyleSheet.BottomInset);
        var preview = editor.Free("Preview");
        preview.Rect.Fill(0, StyleSheet.TopInset, 0, StyleSheet.BottomInset);
        // Hangs below the preview, down to the end of the screen.
        var ground = preview.Box("Ground", editor.Colors.Floating, StyleSheet.CardCorner, StyleSheet.Shadow);
        (ground.Rect.AnchorMin, ground.Rect.AnchorMax, ground.Rect.Pivot, ground.Rect.SizeDelta) = (Vector2.Zero, Vector2.UnitX, new(0.5f, 1), new(0, 896));
        // A child of the preview, so the ground follows its lower edge. Its colour is also given
        // to the view as the default for backgrounds.
        var background = ground.Node.Add<CustomizerBackgroundElement>(set => set._bg = ground);
        var whole = editor.WholeScreenPart("Whole");

        var below = StyleSheet.BottomInset;
        var bar = editor.Free("Bar");
        bar.Rect.StandOnBottom(below, EditorBarTemplates.NavBarHeight);
        bar.Node.Add<RectMask>();
        var places = bar.Part("Places", slide: 1, rect => rect.StandOnBottom(0, EditorBarTemplates.NavBarHeight));
        var navBar = new Area(places.Node, editor.Colors).EditorNavBar();
        navBar.Node.Rect!.Fill(StyleSheet.Gap, 0, StyleSheet.Gap);
        // From below upwards come the inset, the navigation bar, this row and then the steps, so
        // each offset is the sum of the heights under it. With no slide its three pivots are equal
        // and it only fades.
        var crumbs = editor.Part("Way", slide: 0, rect => rect.StandOnBottom(below + EditorBarTemplates.NavBarHeight, CrumbsHeight));
        var way = new Area(crumbs.Node, editor.Colors).Row("Row", 0, new(StyleSheet.Gap, StyleSheet.Margin, 0, 0));
        way.Rect.Fill();
        var backButton = way.BackButton();
        var breadcrumbs = way.Breadcrumbs("Breadcrumbs");
        new Area(breadcrumbs.Node, editor.Colors).Stretched();
        // Stands on the row above the bar and grows upwards from a height of zero.
        var steps = editor.Part("Steps", slide: 0.15f, rect => rect.StandOnBottom(below + EditorBarTemplates.NavBarHeight + CrumbsHeight, 0));
        var primary = new Area(steps.Node, editor.Colors).ItemStrip("Items");
        // Here the second strip lies inside the preview, along its lower edge, where the drawer
        // carries it on top.
        var beside = preview.Part("Beside", slide: 0.15f, rect => rect.StandOnBottom(0, SecondaryHeight));
        var secondary = new Area(beside.Node, editor.Colors).ItemStrip("SecondItems", isOverPicture: true);
        var actions = editor.ActionPart(out var actionBar);
        var colorButtons = editor.ColorButtons();
        var overlays = editor.Free("Overlays");
        overlays.Rect.Fill();

        var view = editor.Node.Add<CustomizerFullScreenView>(set =>
        {
            (set._navBar, set._actionBar, set._primaryItemPicker, set._secondaryItemPicker) = (navBar, actionBar, primary, secondary);
            (set._editOrDeleteCustomColorController, set._backButton, set._breadCrumbs) = (colorButtons, backButton, breadcrumbs);
            (set.navBarViewComponents, set.actionBarViewComponents, set.breadCrumbsViewComponents) = (places, actions, crumbs);
            (set.customizationEditorViewComponents, set.secondaryItemPickerViewComponents, set.fullscreenCustomizationEditorViewComponents) =
                (steps, beside, whole);
            (set._previewAreaTransform, set._previewAreaFullScreen) = (preview.Rect, full.Rect);
            set._moxariEditingRect = preview.MoxariEditingRect();
            (set._backgrounds, set._backgroundDefaultColor) = ([background], ground.Color);
            // The two corners are made here, as children of the preview, so they move with it.
            set._layers = Layers(steps.Rect, overlays.Rect, whole.Rect, preview.Corner("TopRight", 1), preview.Corner("TopLeft", 0));
        });
        return editor.Shell(view);
    }

    /// <summary>
    /// An empty child that takes the preview's size, and so changes along with it.
    /// </summary>
    private static RectTransform MoxariEditingRect(this Area preview) => preview.Free("Stage").Rect.Fill();

    private static MoxarisButton BackButton(this Area area)
    {
        var (on, off) = (area.Colors.Text, area.Colors.Disabled);
        var button = area.IconButton("Back", "arrow_back", on);
        // Looks for the child by the name "Icon", which IconButton has to give it; otherwise
        // building the editor fails here.
        button.InteractableChanged.Bind(button.Node.Find("Icon")!.Get<Icon>()!, (icon, isOn) => icon.Color = isOn ? on : off);
        return button;
    }

    /// <summary>
    /// Puts the Customizer on the editor's own node, with a canvas group over the whole editor that
    /// it gets as _inputGroup.
    /// </summary>
    private static Customizer Shell(this Area editor, CustomizerViewBase view)
    {
        var input = editor.Node.Add<CanvasGroup>();
        return editor.Node.Add<Customizer>(set => (set._view, set._inputGroup) = (view, input));
    }

    /// <summary>
    /// All five parameters have the same type, so the compiler won't notice two that are swapped.
    /// Right comes before left.
    /// </summary>
    private static Dictionary<CustomizerViewLayer, RectTransform> Layers(RectTransform editor,
        RectTransform overlays, RectTransform whole, RectTransform right, RectTransform left) => new()
        {
            [CustomizerViewLayer.CustomizationEditor] = editor,
            [CustomizerViewLayer.PopupsAndOverlays] = overlays,
            [CustomizerViewLayer.CustomizationEditorFullScreen] = whole,
            [CustomizerViewLayer.DrawerTopRight] = right,
            [CustomizerViewLayer.DrawerTopLeft] = left,
        };

    /// <summary>A part between the two layers for pictures of its old content.</summary>
    /// <param name="slide">How far it comes and goes, in heights of its own.</param>
    private static SwappableCustomizerViewComponent Part(this Area area, string name, float slide, Action<RectTransform> place)
    {
        // The order of these three makes the layers: old pictures can lie behind the part or in
        // front of it. Both layers fill the parent and stay where they are while the part slides.
        var behind = area.Free(name + "Behind");
        var part = area.Free(name);
        var before = area.Free(name + "Before");
        behind.Rect.Fill();
        before.Rect.Fill();
        place(part.Rect);
        // Read only after place has run, since that may set the pivot. A lower pivot lifts the
        // part: with pivot 0, slide 0.15 and height 72, the upper one is -0.15, which puts the
        // part 10.8 higher, and the lower one 0.15 puts it as much lower.
        var pivot = part.Rect.Pivot.Y;
        return new()
        {
            Rect = part.Rect,
            Group = part.Node.Add<CanvasGroup>(),
            backSwapLayer = behind.Rect,
            frontSwapLayer = before.Rect,
            inYPivot = pivot,
            outTopYPivot = pivot - slide,
            outBottomYPivot = pivot + slide,
        };
    }

    /// <summary>It only fades.</summary>
    private static SwappableCustomizerViewComponent WholeScreenPart(this Area area, string name) => area.Part(name, slide: 0, rect => rect.Fill());

    private static CustomizerViewComponents ActionPart(this Area editor, out ActionBar bar)
    {
        var part = editor.Free("Actions");
        part.Rect.HangFromTop(StyleSheet.TopInset, StyleSheet.Touch);
        bar = part.ActionBar();
        bar.Node.Rect!.Fill(StyleSheet.Margin, 0, StyleSheet.Margin);
        // A plain part without layers for pictures, as the action bar's content isn't swapped.
        return new() { Rect = part.Rect, Group = part.Node.Add<CanvasGroup>() };
    }

    /// <summary>Editing and deleting a colour of the user's own.</summary>
    private static EditOrDeleteCustomColorController ColorButtons(this Area editor)
    {
        var place = editor.Free("ColorButtons");
        // Without a size this is just a point, from which the buttons' final positions are
        // measured: 26 to either side and 56 up.
        place.Rect.SizeDelta = Vector2.Zero;
        var (edit, delete) = (Make("Edit", "edit", place.Colors.Text), Make("Delete", "delete", place.Colors.Bad));
        return place.Node.Add<EditOrDeleteCustomColorController>(set =>
        {
            (set.editButton, set.editButtonRT, set.editButtonFinalPosition) = (edit, edit.Node.Rect!, new(-26, 56));
            (set.deleteButton, set.deleteButtonRT, set.deleteButtonFinalPosition) = (delete, delete.Node.Rect!, new(26, 56));
        });

        MoxarisButton Make(string name, string symbol, Color color)
        {
            var button = place.AnimatedButton(name, StyleSheet.Touch, StyleSheet.Touch, group =>
            {
                group.Box("Circle", group.Colors.Floating, StyleSheet.Touch / 2, group.Colors.Shadow).Rect.Fill();
                group.Icon("Icon", symbol, color);
            });
            // Hidden from the start; the controller gets both buttons and their rects.
            button.Node.IsActive = false;
            return button;
        }
    }

    /// <summary>
    /// Gives a point a gap above the area's upper edge and a margin in from one side. For side 0
    /// the offset is (0.5 - 0) * 2 = 1 margin to the right, for side 1 it is -1, so one margin to
    /// the left.
    /// </summary>
    private static RectTransform Corner(this Area area, string name, float side)
    {
        var corner = area.Free(name);
        (corner.Rect.AnchorMin, corner.Rect.AnchorMax, corner.Rect.Pivot) = (new(side, 1), new(side, 1), new(side, 0));
        (corner.Rect.SizeDelta, corner.Rect.AnchoredPosition) = (Vector2.Zero, new((0.5f - side) * 2 * StyleSheet.Margin, StyleSheet.Gap));
        return corner.Rect;
    }
}
