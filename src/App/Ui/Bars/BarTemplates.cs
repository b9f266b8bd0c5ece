using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Resources;
using Moxaris.UI.Components.Widgets;
using Moxaris.UI.Scroller;
using Moxaris.UI.Themes;
using Moxaris.UI.Widgets;
using ThemeColor = Moxaris.UI.Themes.ThingSelectionThemeManager.ThingSelectionUIThemeType;

namespace Moxaris.UI.Bars;

/// <summary>The bars around the screens, as the main scene holds them.</summary>
public static class BarTemplates
{
    /// <summary>What screens that show the navigation bar leave free at their lower end.</summary>
    public const int NavBarSpace = BarHeight + BarBottom + 16;

    private const int BarHeight = 64;
    private const int BarBottom = 24;
    private const int HomeSlot = 6;

    // Slot, name and icon of each button, from left to right.
    private static readonly (int Slot, string Name, string Symbol)[] buttons =
    [
        (0, "Avatar", "emoji_people"), (1, "CreateOutfit", "styler"), (2, "Settings", "settings"),
        (3, "MyLooks", "photo_library"), (4, "NewLook", "photo_camera"), (5, "MyMoxari", "face_retouching_natural"),
        (11, "MyProfileLeft", "account_circle"), (HomeSlot, "BrowseLooks", "home"), (9, "MyCloset", "apparel"),
        (7, "NewLookSocialCTA", "add"), (10, "Activity", "notifications"), (8, "MyProfile", "account_circle"),
    ];

    /// <summary>What lies behind all screens.</summary>
    public static void AddGround(Canvas screens)
    {
        ThemeTemplates.AddThemes();
        var canvas = new Area(screens.Node, StyleSheet.Light);
        var ground = canvas.Box("Ground", canvas.Colors.Background).Themed(ThemeColor.BackgroundColor, StyleSheet.Slow);
        ground.Rect.Fill();
        (ground.IsHitTarget, ground.Node.SiblingIndex) = (false, 0);
        ground.Node.Add<ScreenGround>();
    }

    /// <summary>The bars on the canvas of the screens, with those who show them.</summary>
    public static void AddBars(Canvas screens)
    {
        BuiltInResources.Add("NavBarConfiguration", MakeConfiguration);
        var canvas = new Area(screens.Node, StyleSheet.Light);
        var navBar = canvas.NavBar();
        var topHud = canvas.TopHud();
        new Node("ScreenTheme").Add<ScreenTheme>();
        new Node("NavBarController").Add<NavBarController>(set => set.navbar = navBar);
        new Node("TopHudController").Add<MoxarisTopHudController>(set => set.MoxarisTopHud = topHud);
    }

    public static NavBar NavBar(this Area area)
    {
        var bar = area.Free("NavBar");
        bar.Rect.StandOnBottom(0, BarHeight + BarBottom + StyleSheet.Shadow.Blur);
        var back = bar.Box("Back", area.Colors.Floating, BarHeight / 2, StyleSheet.Shadow).FollowingScreen(ThemeColor.SurfaceColor);
        back.Rect.StandOnBottom(BarBottom, BarHeight, StyleSheet.Margin);

        // Before the bar, which looks for it.
        bar.Node.Add<VerticalShowHideAnimation>(set => set.AnimationDuration = StyleSheet.Quick);
        var toggles = new Area(back.Node, area.Colors).ToggleBar(bar.Node, content =>
        {
            var made = new MoxarisButton[buttons.Length];
            foreach (var (slot, name, symbol) in buttons) made[slot] = content.NavButton(name, symbol);
            // From the main places, which have no Back of their own, Escape leads to the feed.
            made[HomeSlot].PressedBy(Key.Escape).Node.Get<Shortcut>()!.GivesWay = true;
            return made;
        });
        (toggles.InitializeOnLaunch, toggles.MaxButtonsToEnableScrolling) = (false, 7);
        toggles._selector.Node.Get<Panel>()!.FollowingScreen(ThemeColor.SecondaryButtonColor);
        return bar.Node.Add<NavBar>(set => set._toggleBar = toggles);
    }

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

    public static MoxarisTopHud TopHud(this Area area)
    {
        var bar = area.Free("TopHud");
        bar.Rect.HangFromTop(0, StyleSheet.TopInset + StyleSheet.Touch + StyleSheet.Shadow.Blur + StyleSheet.Shadow.Drop);
        var settings = bar.Box("Settings", area.Colors.Floating, StyleSheet.Touch / 2, StyleSheet.Shadow).FollowingScreen(ThemeColor.SurfaceColor);
        settings.Rect.Pin(Vector2.One, new(-StyleSheet.Margin, -StyleSheet.TopInset));
        settings.Rect.SizeDelta = new(StyleSheet.Touch);
        new Area(settings.Node, area.Colors).Icon("Icon", "settings").FollowingScreen(ThemeColor.PrimaryTextColor);
        var button = settings.Node.Add<Button>();
        bar.Node.Add<VerticalShowHideAnimation>(set => (set.IsBottomAnchor, set.AnimationDuration) = (false, StyleSheet.Quick));
        return bar.Node.Add<MoxarisTopHud>(set => set.settingsButton = button);
    }

    private static NavBarConfiguration MakeConfiguration() => new()
    {
        Name = "NavBarConfiguration",
        configurations =
        [
            new() { Name = "Social M1", SceneCreatorScreen = true, SocialFeedsScreen = true, NewLooksSocialCTAScreen = true, MyProfileScreen = true },
            new()
            {
                Name = "Social M1 Improvements",
                SceneCreatorScreen = true, SocialFeedsScreen = true, MyClosetScreen = true,
                NewLooksSocialCTAScreen = true, ActivityScreen = true, MyProfileScreen = true,
            },
        ],
    };

    private static MoxarisButton NavButton(this Area area, string name, string symbol)
    {
        MoxarisButton button = name switch
        {
            "Activity" => area.ActivityButton(name, BarHeight, symbol).FadesWhenDeselected(),
            "Settings" => area.GearButton(name, symbol),
            "NewLookSocialCTA" => area.AnimatedButton(name, StyleSheet.Touch, BarHeight, group =>
            {
                group.Box("Circle", group.Colors.Accent, 24).Rect.SizeDelta = new(48);
                group.Icon("Icon", symbol, group.Colors.OnAccent);
            }),
            _ => area.AnimatedButton(name, StyleSheet.Touch, BarHeight, group => group.Icon("Icon", symbol).FollowingScreen(ThemeColor.PrimaryTextColor))
                .FadesWhenDeselected(),
        };
        new Area(button.Node, area.Colors).Stretched();
        return button;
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

    private static MoxarisButton GearButton(this Area area, string name, string symbol)
    {
        Image avatar = null!;
        return area.AnimatedButton<SettingsButton>(name, StyleSheet.Touch, BarHeight, group =>
        {
            group.Icon("Icon", symbol).FollowingScreen(ThemeColor.PrimaryTextColor);
            avatar = group.Free("Avatar", 32, 32).Node.Add<Image>(set => (set.CornerRadius, set.IsHitTarget) = (16, false));
        }, button =>
        {
            button.AvatarIcon = avatar;
            (button.OnClickAnimation.IsOn, button.OnClickAnimation.time) = (true, StyleSheet.Slow);
        });
    }

    // The bars change their colours while the screens change places.
    private static T FollowingScreen<T>(this T part, ThemeColor color) where T : Graphic => part.Themed(color, StyleSheet.Quick);
}
