/*
 * Builds toasts, a top error, a drawer and sliding panels as trees of nodes, and puts on most of
 * them the widget that runs them. The toasts share one line and one set of mark, icon and text;
 * the sliding ones share a card whose position is told by its lower edge. Parts are made first and
 * handed to the widget in the callback that adds it, so a new part has to exist before that call.
 * What the caller wants inside comes through a fill callback, which runs before the method
 * returns.
 */
using System.Numerics;
using Moxaris.Engine.Text;

namespace Moxaris.UI.Widgets;

/// <summary>Adds messages that go by themselves, and drawers.</summary>
public static class NoticeTemplates
{
    private const float ToastHeight = StyleSheet.Touch;

    /// <summary>The strip above the bars, which every screen leaves free: a message there covers nothing.</summary>
    public static Area AboveTheBar(this Area screen, string name)
    {
        var place = screen.Column(name, 0);
        // Half of what the toast leaves of the inset goes above it, so it stands in the middle of
        // the strip. With an inset of 100 and a toast of 48 that would be 26 above and 26 below.
        place.Rect.HangFromTop((StyleSheet.TopInset - ToastHeight) / 2, ToastHeight, StyleSheet.Margin);
        place.Node.Add<LayoutElement>(set => set.IsIgnored = true);
        return place;
    }

    /// <summary>Says that something worked, or that it didn't.</summary>
    public static ToastMessage Toast(this Area area, string name)
    {
        var line = area.ToastLine(name);
        var (mark, icon, label) = line.ToastText();
        return line.Node.Add<ToastMessage>(set =>
        {
            (set.backgroundSelection, set.icon, set.messageLabel) = (mark, icon, label);
            (set.colorSuccess, set.colorFailed) = (area.Colors.Good, area.Colors.Bad);
            (set.iconSuccess, set.iconFailed) = (Icon.ToSprite("check_circle"), Icon.ToSprite("error"));
        });
    }

    /// <summary>The same with something to do about it.</summary>
    public static ToastMessageWithAction ActionToast(this Area area, string name)
    {
        var line = area.ToastLine(name);
        var (mark, icon, label) = line.ToastText();
        // Added after the text, so it stands at the end of the line.
        var action = line.Label("Action", "", StyleSheet.Strong);
        return line.Node.Add<ToastMessageWithAction>(set =>
        {
            (set.backgroundSelection, set.icon, set.messageLabel, set.actionLabel) = (mark, icon, label, action);
            (set.colorSuccess, set.colorFailed, set.colorAction) = (area.Colors.Good, area.Colors.Bad, area.Colors.AccentText);
            (set.iconSuccess, set.iconFailed) = (Icon.ToSprite("check_circle"), Icon.ToSprite("error"));
        });
    }

    /// <summary>Says that something goes on, for as long as it is there.</summary>
    public static void WaitingToast(this Area area, string name, string text)
    {
        // No widget is put on this line and nothing is returned, so whoever asks for it has to
        // take away the area it stands in. PassingNotice does so by destroying its canvas.
        var line = area.ToastLine(name);
        line.Spinner("Spinner", StyleSheet.IconSize);
        line.Message(StyleSheet.Small, line.Colors.Text).Content = text;
    }

    /// <summary>An error that comes down from the top of the screen. A press sends it back.</summary>
    public static ErrorPopupWindow TopError(this Area area, string name)
    {
        var window = area.Row(name, 12, new(16, 16, 0, 0));
        window.Node.Add<LayoutElement>(set => set.IsIgnored = true);
        (window.Rect.AnchorMin, window.Rect.AnchorMax, window.Rect.SizeDelta) = (new(0.5f), new(0.5f), new(374, 64));
        // Both anchors are in the middle, so the size set above is the real one and the position
        // counts from the centre of the parent.
        window.Node.Add<Panel>(set => (set.Color, set.CornerRadius, set.Shadow) = (area.Colors.Bad, StyleSheet.CardCorner, area.Colors.Shadow));
        var icon = window.Icon("Icon", "error", area.Colors.OnAccent);
        var text = window.Message(StyleSheet.Strong, area.Colors.OnAccent);
        window.Node.Add<Button>();
        return window.Node.Add<ErrorPopupWindow>(set => (set.ErrorIcon, set.TextMesh) = (icon, text));
    }

    /// <summary>A drawer at the lower edge over the dimmed screen.</summary>
    public static DrawerPopupController Drawer(this Area area, string name, float height, Action<Area> fill)
    {
        var whole = area.Free(name);
        whole.Rect.Fill();
        whole.Node.Add<LayoutElement>(set => set.IsIgnored = true);
        // Made before the panel, so that the drawer lies over the shade and not under it.
        var blocker = whole.Box("Blocker", StyleSheet.Shade);
        blocker.Rect.Fill();
        var panel = whole.Column("Panel", StyleSheet.Gap, new(StyleSheet.Margin, StyleSheet.Margin, 12, StyleSheet.BottomInset));
        panel.Rect.StandOnBottom(0, height);
        panel.SheetBack();
        var grip = panel.Row("Grip", alignment: ChildAlignment.MiddleCenter).Sized(-1, 20);
        // A box comes back as a graphic, not as an area, so its node is wrapped again to be given
        // a size.
        new Area(grip.Box("Line", area.Colors.Line, 2).Node, area.Colors).Sized(40, 4);
        // The content goes into the same node, but with the floating ground as its background
        // colour set, to match the sheet behind it.
        fill(panel.On(area.Colors.Floating));
        var (drawer, shade) = (panel.Node.Add<DrawerPopup>(), blocker.Node.Add<AnimatedPopupBlocker>().PressedBeside());
        return whole.Node.Add<DrawerPopupController>(set => (set.drawerPopup, set.popupBlocker) = (drawer, shade));
    }

    /// <summary>A panel at the lower edge that slides in and out and leaves the rest of the screen as it is.</summary>
    public static T SlidingPanel<T>(this Area area, string name, float height, Action<Area, T> fill) where T : SlidingPopupWidget, new()
    {
        var panel = area.SlidingCard(name, height);
        // The widget's places are told from the middle of the screen.
        (panel.Rect.AnchorMin, panel.Rect.AnchorMax) = (new(0, 0.5f), new(1, 0.5f));
        // The anchors span the whole width, so 0 means as wide as the parent; they meet in height,
        // so that number is the height itself.
        panel.Rect.SizeDelta = new(0, height);
        return panel.Node.Add<T>(set =>
        {
            // Half a screen down from the middle is the lower edge; the panel's height and the
            // blur of its shadow come on top. With a screen of 800, a height of 300 and a blur of
            // 20 this gives -720, which puts the top of the panel at -420, 20 below the edge at
            // -400.
            set.HiddenY = -VirtualScreen.ReferenceResolution.Y / 2 - height - StyleSheet.Shadow.Blur;
            (panel.Rect.AnchoredPosition, panel.Node.IsActive) = (new(0, set.HiddenY), false);
            // The panel already stands at its hidden place here. A callback that changes HiddenY
            // has to move the panel too.
            fill(panel, set);
        });
    }

    /// <summary>A panel that slides up over the dimmed screen. A press beside it sends it back.</summary>
    public static UI.SlidingPopupWidget SlidingPopup(this Area area, string name, float height, Action<Area> fill)
    {
        var whole = area.Free(name);
        whole.Rect.Fill();
        whole.Node.Add<LayoutElement>(set => set.IsIgnored = true);
        var shade = whole.Box("Blocker", StyleSheet.Shade);
        shade.Rect.Fill();
        var blocker = shade.Node.Add<PopupBlocker>().PressedBeside();
        var panel = whole.SlidingCard("Panel", height);
        (panel.Rect.AnchorMin, panel.Rect.AnchorMax) = (Vector2.Zero, Vector2.UnitX);
        panel.Rect.SizeDelta = new(0, height);
        fill(panel);
        // Added after the caller's content, so it comes last in the column.
        var cancel = panel.TextButton("Cancel", "Cancel", area.Colors.SecondText);
        // The card hangs on the lower edge here, not on the middle, so its own height and the
        // shadow are enough to hide it. A caller whose content changes the height has to set the
        // hidden position again, as MultiOptionPopupWidget does.
        return whole.Node.Add<UI.SlidingPopupWidget>(set =>
            (set.blocker, set.popup, set.cancelButton, set.hidePosition) = (blocker, panel.Node, cancel, new(0, -height - StyleSheet.Shadow.Blur)));
    }

    private static Area SlidingCard(this Area area, string name, float height)
    {
        var panel = area.Column(name, StyleSheet.Gap, new(StyleSheet.Margin, StyleSheet.Margin, 24, StyleSheet.BottomInset));
        panel.Node.Add<LayoutElement>(set => set.IsIgnored = true);
        // With the pivot on the lower edge, a position says where that edge is and a taller card
        // grows upwards. Both hidden positions above are reckoned this way.
        panel.Rect.Pivot = new(0.5f, 0);
        panel.SheetBack(area.Colors.Shadow);
        return panel.On(area.Colors.Floating);
    }

    private static Area ToastLine(this Area area, string name)
    {
        var line = area.Row(name, 12, new(16, 16, 0, 0)).Sized(-1, ToastHeight);
        line.Node.Add<Panel>(set => (set.Color, set.CornerRadius, set.Shadow) = (area.Colors.Floating, StyleSheet.CardCorner, area.Colors.Shadow));
        return line;
    }

    private static (Graphic Mark, Image Icon, Text Label) ToastText(this Area line)
    {
        // Clear at first, yet it takes its 4 units of width from the start. The toast gets it
        // together with the colours for success and failure.
        var mark = line.Box("Mark", Color.Clear, 2);
        new Area(mark.Node, line.Colors).Sized(4, 24);
        return (mark, line.Free("Icon", StyleSheet.IconSize, StyleSheet.IconSize).Node.Add<Image>(set => set.IsHitTarget = false),
            line.Message(StyleSheet.Small, line.Colors.Text));
    }

    // As wide as the line leaves it, on two lines at most.
    private static Text Message(this Area line, TypeStyle style, Color color)
    {
        var text = line.Label("Text", "", style, color);
        text.MaxLines = 2;
        new Area(text.Node, line.Colors).Stretched();
        return text;
    }
}
