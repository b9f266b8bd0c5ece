/*
 * Builds the ground behind all screens and the bars at their top and bottom, and adds the
 * components that run them. AddBars first registers the configuration, then builds both bars and
 * hands each to its controller, which shows or hides it as screens change. The navigation bar gets
 * a button for every slot here; NavBar later looks up the configuration by name and keeps only the
 * buttons it switches on. Slot numbers and configuration names are therefore shared with NavBar
 * and have to change in both places.
 */
using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Resources;
using Moxaris.UI.Components.Widgets;
using Moxaris.UI.Themes;
using Moxaris.UI.Widgets;
using ThemeColor = Moxaris.UI.Themes.ThingSelectionThemeManager.ThingSelectionUIThemeType;

namespace Moxaris.UI.Bars;

/// <summary>The bars around the screens, as the main scene holds them.</summary>
public static class MainBars
{
    private const int BarHeight = BarTemplates.BarHeight;
    /// <summary>
    /// NavBar's places use 6 for the feed as well, so this number can't change alone.
    /// </summary>
    private const int HomeSlot = 6;

    // Slot, name and icon of each button, from left to right.
    private static readonly (int Slot, string Name, string Symbol)[] buttons =
    [
        (0, "Avatar", "emoji_people"), (1, "CreateOutfit", "styler"), (2, "Settings", "settings"),
        (3, "MyLooks", "photo_library"), (4, "NewLook", "photo_camera"), (5, "MyMoxari", "face_retouching_natural"),
        (11, "MyProfileLeft", "account_circle"), (HomeSlot, "BrowseLooks", "home"), (7, "NewLookSocialCTA", "add"),
        (9, "MyCloset", "apparel"), (10, "Activity", "notifications"), (8, "MyProfile", "account_circle"),
    ];

    /// <summary>What lies behind all screens.</summary>
    public static void AddGround(Canvas screens)
    {
        ThemeTemplates.AddThemes();
        var canvas = new Area(screens.Node, StyleSheet.Light);
        // Starts in the light background color and then goes with the theme. As sibling 0 it lies
        // behind the rest of the canvas, and since it is no hit target, presses aren't caught by
        // it.
        var ground = canvas.Box("Ground", canvas.Colors.Background).Themed(ThemeColor.BackgroundColor, StyleSheet.Slow);
        ground.Rect.Fill();
        (ground.IsHitTarget, ground.Node.SiblingIndex) = (false, 0);
        ground.Node.Add<ScreenGround>();
    }

    /// <summary>The bars on the canvas of the screens, with those who show them.</summary>
    public static void AddBars(Canvas screens)
    {
        // NavBar.SetUp loads it by this same name. If it finds none, it logs an error, leaves all
        // buttons switched off and tries again with the next show.
        BuiltInResources.Add("NavBarConfiguration", MakeConfiguration);
        var canvas = new Area(screens.Node, StyleSheet.Light);
        var navBar = canvas.NavBar();
        var topHud = canvas.TopHud();
        new Node("ScreenTheme").Add<ScreenTheme>();
        // Both bars exist by now because each controller is handed its own here. Without a live
        // bar, NavBarController only logs an error when a screen comes in.
        new Node("NavBarController").Add<NavBarController>(set => set.navbar = navBar);
        new Node("TopHudController").Add<MoxarisTopHudController>(set => set.MoxarisTopHud = topHud);
    }

    public static NavBar NavBar(this Area area)
    {
        var bar = area.Free("NavBar");
        // Higher than the visible back by the gap below it and one shadow blur above it, so that
        // the shadow has room inside the bar.
        bar.Rect.StandOnBottom(0, BarHeight + BarTemplates.BarBottom + StyleSheet.Shadow.Blur);
        var back = bar.Box("Back", area.Colors.Floating, BarHeight / 2, StyleSheet.Shadow).FollowingScreen(ThemeColor.SurfaceColor);
        back.Rect.StandOnBottom(BarTemplates.BarBottom, BarHeight, StyleSheet.Margin);

        // Before the bar, which looks for it.
        bar.Node.Add<VerticalShowHideAnimation>(set => set.AnimationDuration = StyleSheet.Quick);
        var toggles = new Area(back.Node, area.Colors).ToggleBar(bar.Node, content =>
        {
            // The buttons are made from left to right, but each is stored under its slot:
            // MyProfileLeft is the seventh in the row and goes to made[11]. NavBar reads them by
            // these numbers, so the slots must run from 0 to Length - 1, each used once. A gap
            // would leave a null, a higher number would throw.
            var made = new MoxarisButton[buttons.Length];
            foreach (var (slot, name, symbol) in buttons) made[slot] = content.NavButton(name, symbol);
            // From the main places, which have no Back of their own, Escape leads to the feed.
            made[HomeSlot].PressedAtLast(Key.Escape);
            return made;
        }, selectorSize: new(48, StyleSheet.Touch));
        (toggles.InitializeOnLaunch, toggles.MaxButtonsToEnableScrolling) = (false, 8);
        toggles._selector.Node.Get<Panel>()!.FollowingScreen(ThemeColor.SecondaryButtonColor);
        return bar.Node.Add<NavBar>(set => set._toggleBar = toggles);
    }

    public static MoxarisTopHud TopHud(this Area area)
    {
        var bar = area.Free("TopHud");
        // The button begins TopInset below the edge and is Touch high. What remains under it, blur
        // plus drop, is room for its shadow.
        bar.Rect.HangFromTop(0, StyleSheet.TopInset + StyleSheet.Touch + StyleSheet.Shadow.Blur + StyleSheet.Shadow.Drop);
        var settings = bar.Box("Settings", area.Colors.Floating, StyleSheet.Touch / 2, StyleSheet.Shadow).FollowingScreen(ThemeColor.SurfaceColor);
        // Vector2.One is the top right corner, so both offsets are negative to lead inward.
        settings.Rect.Pin(Vector2.One, new(-StyleSheet.Margin, -StyleSheet.TopInset));
        settings.Rect.SizeDelta = new(StyleSheet.Touch);
        new Area(settings.Node, area.Colors).Icon("Icon", "settings").FollowingScreen(ThemeColor.PrimaryTextColor);
        var button = settings.Node.Add<Button>();
        // Has to be on the node before MoxarisTopHud, whose OnCreated looks there for an
        // animation. Without one the bar would come and go with no movement.
        bar.Node.Add<VerticalShowHideAnimation>(set => (set.IsBottomAnchor, set.AnimationDuration) = (false, StyleSheet.Quick));
        return bar.Node.Add<MoxarisTopHud>(set => set.settingsButton = button);
    }

    /// <summary>
    /// NavBar.SetUp picks one by its exact Name, the second when the SocialM1Improvements feature
    /// is on. Screens not mentioned stay false, so the first gives five buttons (slots 0, 5, 6, 7
    /// and 8), and the second adds slots 9 and 10, which makes seven.
    /// </summary>
    private static NavBarConfiguration MakeConfiguration() => new()
    {
        Name = "NavBarConfiguration",
        configurations =
        [
            new()
            {
                Name = "Social M1",
                SceneCreatorScreen = true, MyMoxariScreen = true, SocialFeedsScreen = true, NewLooksSocialCTAScreen = true, MyProfileScreen = true,
            },
            new()
            {
                Name = "Social M1 Improvements",
                SceneCreatorScreen = true, MyMoxariScreen = true, SocialFeedsScreen = true, MyClosetScreen = true,
                NewLooksSocialCTAScreen = true, ActivityScreen = true, MyProfileScreen = true,
            },
        ],
    };

    private static MoxarisButton NavButton(this Area area, string name, string symbol)
    {
        // Goes by the names in the list of buttons; an unknown or misspelled one gets a plain icon
        // button and no error. MyMoxari and Settings become SettingsButtons, the type NavBar looks
        // for when it has an avatar to show.
        MoxarisButton button = name switch
        {
            "Activity" => area.ActivityButton(name, BarHeight, symbol).FadesWhenDeselected(),
            "MyMoxari" => area.FaceButton(name, symbol, growsWhenPressed: true).FadesWhenDeselected(0.8f),
            "Settings" => area.FaceButton(name, symbol),
            "NewLookSocialCTA" => area.AnimatedButton(name, StyleSheet.Touch, BarHeight, group =>
            {
                // A circle, as 24 is half of 48. It is made before the icon, which then lies on
                // top.
                group.Box("Circle", group.Colors.Accent, 24).Rect.SizeDelta = new(48);
                group.Icon("Icon", symbol, group.Colors.OnAccent);
            }),
            _ => area.AnimatedButton(name, StyleSheet.Touch, BarHeight, group => group.Icon("Icon", symbol).FollowingScreen(ThemeColor.PrimaryTextColor))
                .FadesWhenDeselected(),
        };
        new Area(button.Node, area.Colors).Stretched();
        return button;
    }

    /// <summary>The first one in the bar shows the user's avatar in place of its icon.</summary>
    private static MoxarisButton FaceButton(this Area area, string name, string symbol, bool growsWhenPressed = false)
    {
        // The first callback fills these two and the second passes them to the button. This relies
        // on the content being made before the button is set up; the other way round it would get
        // nulls.
        Image avatar = null!;
        Node standIn = null!;
        return area.AnimatedButton<SettingsButton>(name, StyleSheet.Touch, BarHeight, group =>
        {
            standIn = group.Icon("Icon", symbol).FollowingScreen(ThemeColor.PrimaryTextColor).Node;
            avatar = group.Free("Face", 32, 32).Node.Add<Image>(set => (set.CornerRadius, set.IsHitTarget) = (16, false));
        }, button =>
        {
            (button.AvatarIcon, button.Symbol, button.EnableProfileIcon) = (avatar, standIn, growsWhenPressed);
            (button.OnClickAnimation.IsOn, button.OnClickAnimation.time) = (true, StyleSheet.Slow);
            // Of two buttons of the bar, the one pressed last counts.
            button.RushAnimateClickEvent = true;
        });
    }
}
