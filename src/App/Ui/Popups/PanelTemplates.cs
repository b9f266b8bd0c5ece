/*
 * Builds menus, unfolding hints, option sheets and bottom panels out of plain nodes, and hands the
 * finished parts to the widget that moves and fills them. Rows that are repeated are made once as
 * inactive templates, which the widget gets along with its other parts. The bottom panels share
 * one builder that runs the caller's callback with the new widget, while the option sheet is laid
 * on top of the sliding popup from NoticeTemplates. The sheet background at the end serves the
 * drawers and sliding cards there too.
 */
using Moxaris.Engine.Text;

namespace Moxaris.UI.Widgets;

/// <summary>Adds menus, hints and sliding panels to templates.</summary>
public static class PanelTemplates
{
    /// <summary>A menu over what is there; the caller says where it stands and shows it. A press beside it leaves it.</summary>
    public static PopupMenu Menu(this Area area, string name, params MenuItemData[] items)
    {
        const float Width = 200, MoreThanTheScreen = 10_000;
        var colors = area.Colors;
        var menu = area.Free(name);
        menu.Node.Add<LayoutElement>(set => set.IsIgnored = true);
        var blocker = menu.Box("Blocker", Color.Clear);
        // The menu can stand anywhere and has no size of the screen to fill, so the blocker is
        // simply made huge: 10,000 across reaches 5,000 each way from its centre.
        blocker.Rect.SizeDelta = new(MoreThanTheScreen);
        var leave = blocker.Node.Add<Button>(set => set.PressedScale = 1).PressedBeside();
        var panel = menu.Free("Frame");
        panel.Rect.Fill();
        var frame = panel.Free("Rows");
        // The height stays 0 here, since the rows are not made yet.
        frame.Rect.SizeDelta = new(Width, 0);
        // The rows stand a little higher than the frame; the panel leaves the same room above and below them.
        var back = frame.Box("Back", colors.Floating, StyleSheet.SmallCorner, colors.Shadow);
        // The negative top lets the back reach above the frame by twice the offset. With an offset
        // of 4 it stands 8 higher: rows raised by 4 then have 4 free below them and 4 above.
        back.Rect.Fill(0, -2 * PopupMenu.EmptyPixelsOffset, 0, 0);
        var content = panel.Free("Items");
        content.Rect.Fill();
        var group = content.Node.Add<CanvasGroup>();
        // This group holds the back and the items together, the one above the items alone, so the
        // two can be faded apart.
        var fade = panel.Node.Add<CanvasGroup>();

        var item = menu.Free("Item");
        item.Rect.SizeDelta = new(Width, StyleSheet.Touch);
        var ground = item.Node.Add<Image>(set => set.Color = Color.Clear);
        var row = item.Row("Row", 12, new(16, 16, 0, 0));
        row.Rect.Fill();
        var icon = row.Free("Icon", StyleSheet.IconSize, StyleSheet.IconSize).Node.Add<Image>(set => (set.Color, set.IsHitTarget) = (colors.Text, false));
        var title = row.Label("Title", "", StyleSheet.Body);
        item.Node.Add<Button>();
        item.Node.Add<PopupMenuItem>(set => (set._icon, set._title, set._background) = (icon, title, ground));
        // A pattern for the rows, not a row itself, so it must not be seen.
        item.Node.IsActive = false;
        return menu.Node.Add<PopupMenu>(set =>
        {
            (set._menuItems, set._menuItemTemplate, set._menuRoot) = ([.. items], item.Node, frame.Node);
            (set.backgroundBlocker, set.panelRectTransform, set.contentGroup, set.fadeGroup) = (blocker, panel.Rect, group, fade);
            set.CoverBars();
            (set.AllowTapToDismiss, set.scaleFactor, set.RowHeight) = (true, 0.9f, StyleSheet.Touch);
            leave.Clicked.Bind(set, menu => menu.Hide());
        });
    }

    /// <summary>A hint behind a small round button. It unfolds to the left.</summary>
    public static TooltipWidget Hint(this Area area, string name, string text)
    {
        const float Height = 36, Corner = Height / 2;
        var colors = area.Colors;
        var hint = area.Free(name, StyleSheet.Touch, StyleSheet.Touch);
        var parent = hint.Free("Bubble");
        (parent.Rect.Pivot, parent.Rect.SizeDelta, parent.Rect.AnchoredPosition) = (new(1, 0.5f), new(35, Height), new(18, 0));
        // Open, it ends where the button does.
        parent.Rect.AnchorMin = parent.Rect.AnchorMax = new(1 - (Corner - 1) / StyleSheet.Touch, 0.5f);
        // The anchor is 17 left of the button's right edge, and the bubble's shift of 18 takes it
        // 1 past that edge. The shift of -18 below brings the back to 17 inside again, so a round
        // end that reaches 17 further stops at the edge. Change one of these numbers and the
        // others have to follow.
        var back = parent.Free("Back");
        (back.Rect.AnchorMin, back.Rect.AnchorMax) = (new(1, 0.5f), new(1, 0.5f));
        (back.Rect.SizeDelta, back.Rect.AnchoredPosition) = (new(0, Height), new(-18, 0));
        var faded = back.Node.Add<CanvasGroup>();
        var middle = back.Free("Middle");
        // The ends reach 17 past either side, so the closed bubble is 1.25 + 34 = 35.25 wide and
        // 36 high, close to a circle. Widening the middle draws it out without bending the
        // corners.
        middle.Rect.SizeDelta = new(1.25f, Height);
        // The ends of the bubble stand beside its middle.
        middle.Box("Ends", colors.Text, Corner).Rect.Fill(-Corner + 1, 0, -Corner + 1, 0);
        var words = back.Label("Text", text, StyleSheet.Small, colors.Background, HorizontalAlign.Center);
        // The words stay on one line and the fitter takes their full width, so a long hint makes a
        // long bubble.
        words.Wraps = false;
        words.Node.Add<SizeFitter>(set => (set.FitsWidth, set.FitsHeight) = (true, true));
        var shown = words.Node.Add<CanvasGroup>();
        (shown.Alpha, faded.Alpha) = (0, 0);
        var closed = hint.Icon("Closed", "info", colors.SecondText);
        // The press does nothing by itself; the widget is given the button below.
        var button = hint.AnimatedButton("Open", StyleSheet.Touch, StyleSheet.Touch, _ => { });
        return hint.Node.Add<TooltipWidget>(set =>
        {
            (set.OpenWidgetButton, set.HintParent, set.HintBg, set.BgMidPartRT) = (button, parent.Rect, back.Rect, middle.Rect);
            (set.BgCanvasGroup, set.WidgetClosedIcon, set.Text, set.HintText) = (faded, closed, shown, text);
        });
    }

    /// <summary>A sheet of things to do. Whoever shows it says which.</summary>
    public static MultiOptionPopupWidget OptionSheet(this Area area, string name)
    {
        var (enabled, disabled, risk) = (area.Colors.AccentText, area.Colors.Disabled, area.Colors.Bad);
        // These are set inside the callback. That works because SlidingPopup runs it before it
        // returns; if it ran later, the lines after the call would meet null.
        Text title = null!, text = null!;
        Area options = default;
        var sheet = area.SlidingPopup(name, 300, panel =>
        {
            // The 300 above is a height to start with; the fitter replaces it by what the content
            // needs. SetOptions measures the sheet again after it has made the rows and sets the
            // hidden position from that.
            panel.Node.Add<SizeFitter>(set => set.FitsHeight = true);
            (title, text) = (panel.Label("Title", "", StyleSheet.Title), panel.Label("Text", "", StyleSheet.Body, panel.Colors.SecondText));
            // This has to stay a direct child of the sliding panel: SetOptions takes the parent of
            // this node for the sheet it measures.
            options = panel.Column("Options", 0);
        });
        // Divider and option lie in the very column that their copies go into. They are switched
        // off below, and SetOptions switches each copy on.
        var divider = options.Box("Divider", options.Colors.Line);
        new Area(divider.Node, options.Colors).Sized(-1, 1);
        var row = options.Free("Option").Sized(-1, 52);
        row.Node.Add<Image>(set => set.Color = Color.Clear);
        var label = row.Label("Label", "", StyleSheet.Strong, enabled);
        label.Rect.Fill();
        var button = row.Node.Add<Button>();
        // The row's colours are left alone here, as SetOptions gives them to each copy according
        // to its risk.
        var template = row.Node.Add<MultiOptionButton>(set => (set.text, set.button) = (label, button));
        (divider.Node.IsActive, row.Node.IsActive) = (false, false);
        return sheet.Node.Add<MultiOptionPopupWidget>(set =>
        {
            (set.popupRectTransform, set.headerText, set.descriptionText, set._slidingPopupWidget) = (options.Rect, title, text, sheet);
            (set.buttonTemplate, set.dividerTemplate) = (template, divider.Node);
            (set.enabledColor, set.disabledColor, set.riskOptionEnabledColor) = (enabled, disabled, risk);
        });
    }

    public static SaveRestoreWidget SavingPanel(this Area area, string name) =>
        area.BottomPanel<SaveRestoreWidget>(name, (panel, widget) =>
        {
            var row = panel.Row("Row", 12, alignment: ChildAlignment.MiddleCenter).Sized(-1, StyleSheet.Touch);
            row.Spinner("Spinner", 24);
            widget.DialogText = row.Label("Text", "", StyleSheet.Strong);
        });

    public static ProfileRendersPopupWidget ProfileRenders(this Area area, string name) =>
        area.BottomPanel<ProfileRendersPopupWidget>(name, (panel, widget) =>
        {
            panel.Label("Title", "Your pictures", StyleSheet.Title, align: HorizontalAlign.Center);
            // As high as the taller of the two pictures. Side by side they need 180 + 12 + 135 =
            // 327 of width.
            var row = panel.Row("Previews", 12, alignment: ChildAlignment.MiddleCenter).Sized(-1, 240);
            widget.ProfilePreview = row.Preview("Profile", 180, 180);
            widget.FullbodyPreview = row.Preview("Fullbody", 135, 240);
            panel.Gap(StyleSheet.Gap);
            widget.DownloadButton = panel.MainButton("Download", "");
            widget.CancelButton = panel.TextButton("Cancel", "Cancel", panel.Colors.SecondText);
        });

    /// <summary>A place for a picture that is still being made.</summary>
    public static RenderPreview Preview(this Area area, string name, float width, float height)
    {
        var preview = area.Free(name, width, height);
        preview.Node.Add<Panel>(set => (set.Color, set.CornerRadius) = (area.Colors.Raised, StyleSheet.CardCorner));
        var rendering = preview.Free("Rendering");
        rendering.Rect.Fill();
        rendering.Spinner("Spinner");
        var rendered = preview.Free("Rendered");
        rendered.Rect.Fill();
        var picture = rendered.Free("Picture").Node
            .Add<Image>(set => (set.Fit, set.CornerRadius, set.IsHitTarget) = (PictureFit.Cover, StyleSheet.CardCorner, false));
        picture.Rect.Fill();
        var (renderingGroup, renderedGroup) = (rendering.Node.Add<CanvasGroup>(), rendered.Node.Add<CanvasGroup>());
        // The spinner and the picture fill the same place, so the picture's layer stays off at
        // first. Each has its own group, so one can fade out while the other fades in.
        rendered.Node.IsActive = false;
        return preview.Node.Add<RenderPreview>(set =>
        {
            (set.RenderingGroupRectTransform, set.RenderingGroupCanvasGroup) = (rendering.Rect, renderingGroup);
            (set.RenderedGroupRectTransform, set.RenderedGroupCanvasGroup) = (rendered.Rect, renderedGroup);
            (set.RenderedImageRectTransform, set.RenderedImage, set.TransitionDuration) = (picture.Rect, picture, StyleSheet.Slow);
        });
    }

    /// <summary>A panel that slides up over the dimmed screen with whatever is put into it. Closed until it is opened.</summary>
    public static T BottomPanel<T>(this Area area, string name, Action<Area, T> fill) where T : BottomPanelWidget, new()
    {
        var colors = area.Colors;
        var whole = area.Free(name);
        whole.Rect.Fill();
        whole.Node.Add<LayoutElement>(set => set.IsIgnored = true);
        var background = whole.Box("Background", Color.Clear);
        background.Rect.Fill();
        var panel = whole.Column("Panel", StyleSheet.Gap, new(StyleSheet.Margin, StyleSheet.Margin, 24, StyleSheet.BottomInset));
        // The 100 is a height to start with, which the fitter below replaces.
        panel.Rect.StandOnBottom(0, 100);
        panel.Node.Add<SizeFitter>(set => set.FitsHeight = true);
        panel.SheetBack();
        whole.Node.IsActive = false;
        // The clear colour is the shade with no alpha, so a fade between the two changes the
        // strength and not the hue. The callback runs after these fields are set and can override
        // them.
        return whole.Node.Add<T>(set =>
        {
            (set.PanelRectTransform, set.FadeBackground) = (panel.Rect, background);
            (set.ClearColor, set.FadeColor) = (StyleSheet.Shade.WithAlpha(0), StyleSheet.Shade);
            fill(panel.On(colors.Floating), set);
        });
    }

    /// <summary>The ground of a panel at the lower edge of the screen, below which its lower corners lie.</summary>
    public static void SheetBack(this Area panel, PanelShadow? shadow = null)
    {
        // Call this before anything else is put into the panel, as the callers here do, or the
        // back would lie over the content.
        var back = panel.Box("Back", panel.Colors.Floating, StyleSheet.CardCorner, shadow);
        // The back goes below the panel by one corner radius. With a radius of 16 its rounded
        // lower corners are 16 under the edge of the screen, and the visible part ends straight.
        back.Rect.Fill(0, 0, 0, -StyleSheet.CardCorner);
        // Otherwise the column would stack the back above the content like one more entry.
        back.Node.Add<LayoutElement>(set => set.IsIgnored = true);
        back.Node.Add<StandingPanel>();
    }
}
