using System.Numerics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.Ui.Look;

namespace Moxaris.UI.Widgets;

/// <summary>Adds messages that go by themselves, and drawers.</summary>
public static class NoticeTemplates
{
    private const float ToastHeight = 52;

    /// <summary>Says that something worked, or that it didn't.</summary>
    public static ToastMessage Toast(this Area area, string name)
    {
        var line = area.ToastLine(name);
        var mark = line.Box("Mark", Color.Clear, 2);
        new Area(mark.Node, area.Colors).Sized(4, 24);
        var (icon, label) = line.ToastText();
        return line.Node.Add<ToastMessage>(set =>
        {
            (set.backgroundSelection, set.icon, set.messageLabel) = (mark, icon, label);
            (set.colorSuccess, set.colorFailed) = (area.Colors.Good, area.Colors.Bad);
            (set.iconSuccess, set.iconFailed) = (Icon.ToSprite("CheckCircleOutline"), Icon.ToSprite("AlertCircleOutline"));
        });
    }

    /// <summary>The same with something to do about it.</summary>
    public static ToastMessageWithAction ActionToast(this Area area, string name)
    {
        var line = area.ToastLine(name);
        var (icon, label) = line.ToastText();
        line.Push();
        var action = line.Label("Action", "", Look.Strong);
        return line.Node.Add<ToastMessageWithAction>(set =>
        {
            (set.icon, set.messageLabel, set.actionLabel) = (icon, label, action);
            (set.colorSuccess, set.colorFailed, set.colorAction) = (area.Colors.Good, area.Colors.Bad, area.Colors.Accent);
            (set.iconSuccess, set.iconFailed) = (Icon.ToSprite("CheckCircleOutline"), Icon.ToSprite("AlertCircleOutline"));
        });
    }

    /// <summary>An error that comes down from the top of the screen. A press sends it back.</summary>
    public static ErrorPopupWindow TopError(this Area area, string name)
    {
        var window = area.Row(name, 12, new(16, 16, 0, 0));
        window.Node.Add<LayoutElement>(set => set.IsIgnored = true);
        (window.Rect.AnchorMin, window.Rect.AnchorMax, window.Rect.SizeDelta) = (new(0.5f), new(0.5f), new(374, 64));
        window.Node.Add<Panel>(set => (set.Color, set.CornerRadius, set.Shadow) = (area.Colors.Bad, Look.FieldCorner, Look.Shadow));
        var icon = window.Icon("Icon", "AlertCircleOutline", area.Colors.OnAccent);
        var text = window.Label("Text", "", Look.Strong, area.Colors.OnAccent);
        window.Node.Add<Button>();
        return window.Node.Add<ErrorPopupWindow>(set => (set.ErrorIcon, set.TextMesh) = (icon, text));
    }

    /// <summary>A drawer at the lower edge over the dimmed screen.</summary>
    public static DrawerPopupController Drawer(this Area area, string name, float height, Action<Area> fill)
    {
        var whole = area.Free(name);
        whole.Rect.Fill();
        whole.Node.Add<LayoutElement>(set => set.IsIgnored = true);
        var blocker = whole.Box("Blocker", area.Colors.Text.WithAlpha(0.5f));
        blocker.Rect.Fill();
        var panel = whole.Column("Panel", Look.Gap, new(Look.Margin, Look.Margin, 12, Look.BottomInset));
        (panel.Rect.AnchorMin, panel.Rect.AnchorMax, panel.Rect.Pivot) = (Vector2.Zero, new(1, 0), new(0.5f, 0));
        panel.Rect.SizeDelta = new(0, height);
        // Its lower corners lie below the screen.
        var back = panel.Box("Back", area.Colors.Floating, Look.CardCorner);
        back.Rect.Fill(0, 0, 0, -Look.CardCorner);
        back.Node.Add<LayoutElement>(set => set.IsIgnored = true);
        var grip = panel.Row("Grip", alignment: ChildAlignment.MiddleCenter).Sized(-1, 20);
        new Area(grip.Box("Line", area.Colors.Line, 2).Node, area.Colors).Sized(40, 4);
        fill(panel);
        var (drawer, shade) = (panel.Node.Add<DrawerPopup>(), blocker.Node.Add<AnimatedPopupBlocker>());
        return whole.Node.Add<DrawerPopupController>(set => (set.drawerPopup, set.popupBlocker) = (drawer, shade));
    }

    private static Area ToastLine(this Area area, string name)
    {
        var line = area.Row(name, 12, new(16, 16, 0, 0)).Sized(-1, ToastHeight);
        line.Node.Add<Panel>(set => (set.Color, set.CornerRadius, set.Shadow) = (area.Colors.Floating, Look.FieldCorner, Look.Shadow));
        return line;
    }

    private static (Image Icon, Text Label) ToastText(this Area line) =>
        (line.Free("Icon", 20, 20).Node.Add<Image>(set => set.IsHitTarget = false), line.Label("Text", "", Look.Body));
}
