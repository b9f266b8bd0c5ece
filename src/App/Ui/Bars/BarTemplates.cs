using System.Numerics;
using Moxaris.UI.Scroller;
using Moxaris.UI.Themes;
using Moxaris.UI.Widgets;
using ThemeColor = Moxaris.UI.Themes.ThingSelectionThemeManager.ThingSelectionUIThemeType;

namespace Moxaris.UI.Bars;

/// <summary>Adds bars of tabs to templates, and what they are made of.</summary>
public static class BarTemplates
{
    /// <summary>What screens that show the navigation bar leave free at their lower end.</summary>
    public const int NavBarSpace = BarHeight + BarBottom + 16;

    internal const int BarHeight = 64;
    internal const int BarBottom = 24;

    /// <summary>
    /// Tabs in this area, with a selector behind the chosen one. The bar itself goes on the node that comes and goes
    /// as a whole.
    /// </summary>
    public static ScrollableToggleBar ToggleBar(this Area area, Node bar, Func<Area, IReadOnlyList<MoxarisButton>> fill, Vector2? selectorSize = null)
    {
        var view = area.Free("View");
        view.Rect.Fill();
        view.Node.Add<RectMask>();
        view.Node.Add<Image>(set => set.Color = Color.Clear);
        var content = view.Row("Buttons", 0, new(4, 4, 0, 0));
        (content.Rect.AnchorMin, content.Rect.AnchorMax, content.Rect.Pivot) = (Vector2.Zero, new(0, 1), new(0, 0.5f));
        content.Rect.SizeDelta = Vector2.Zero;
        var fitter = content.Node.Add<SizeFitter>(set => set.FitsWidth = true);
        var size = selectorSize ?? new(56, 44);
        var selector = content.Box("Selector", area.Colors.Tint, size.Y / 2);
        (selector.Rect.SizeDelta, selector.IsHitTarget) = (size, false);
        selector.Node.Add<LayoutElement>(set => set.IsIgnored = true);
        var tabs = fill(content);
        var scroll = view.Node.Add<ScrollView>(set => (set.Content, set.IsHorizontal, set.IsVertical) = (content.Rect, true, false));
        view.Node.Add<FadingEdges>();
        return bar.Add<ScrollableToggleBar>(set =>
        {
            (set._buttons, set._buttonsRoot, set._barTransform) = ([.. tabs], content.Rect, area.Rect);
            (set._selector, set._scrollRect, set._contentSizeFitter) = (selector.Rect, scroll, fitter);
        });
    }

    /// <summary>Icons side by side, of which the chosen one is filled and has its full colour.</summary>
    public static T IconTabs<T>(this Area area, string name, params (string Name, string Symbol)[] tabs) where T : SelectableToggleBar, new()
    {
        var bar = area.Row(name, 0, new(8, 8, 0, 0)).Sized(-1, BarHeight);
        bar.Node.Add<Panel>(set => (set.Color, set.CornerRadius, set.Shadow) = (area.Colors.Floating, BarHeight / 2, area.Colors.Shadow));
        var icons = new List<Icon>();
        var buttons = new List<MoxarisButton>();
        foreach (var (tab, symbol) in tabs)
        {
            buttons.Add(bar.AnimatedButton(tab, StyleSheet.Touch, BarHeight, group => icons.Add(group.Icon("Icon", symbol, area.Colors.SecondText))));
            buttons[^1].SelectionIcon = icons[^1];
            new Area(buttons[^1].Node, area.Colors).Stretched();
        }
        return bar.Node.Add<T>(set =>
        {
            (set._buttons, set._buttonsRoot, set.buttonIcons) = (buttons, bar.Rect, [.. icons]);
            (set._selectedColor, set._deselectedColor) = (area.Colors.AccentText, area.Colors.SecondText);
        });
    }

    /// <summary>A button with a dot that tells of something new.</summary>
    public static TheamedButtonWithRedDot ActivityButton(this Area area, string name, float height = StyleSheet.Touch, string symbol = "notifications")
    {
        Graphic dot = null!;
        return area.AnimatedButton<TheamedButtonWithRedDot>(name, StyleSheet.Touch, height, group =>
        {
            group.Icon("Icon", symbol).FollowingScreen(ThemeColor.PrimaryTextColor);
            dot = group.Box("Dot", group.Colors.Pink, 5);
            (dot.Rect.SizeDelta, dot.Rect.AnchoredPosition, dot.IsHitTarget) = (new(10), new(9, 9), false);
        }, button => button._redDot = dot);
    }

    // The bars change their colours while the screens change places.
    internal static T FollowingScreen<T>(this T part, ThemeColor color) where T : Graphic => part.Themed(color, StyleSheet.Quick);
}
