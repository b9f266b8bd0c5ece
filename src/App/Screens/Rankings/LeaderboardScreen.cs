/*
 * Shows a LeaderboardWidget by itself on a dark screen with the navigation bar: Build makes the
 * widget, and once the screen is entered LeaderboardBehaviour hands it the services and the token
 * of the visit, after which the widget loads its own data.
 */
using Moxaris.Accounts;
using Moxaris.Social;
using Moxaris.UI.Themes;

namespace Moxaris.Screens;

/// <summary>The rankings by themselves.</summary>
public sealed class LeaderboardScreen : TavrelScreen<LeaderboardBehaviour>, IScreenLayout<LeaderboardScreen>
{
    [Authored] public LeaderboardWidget LeaderboardWidget { get; private set; } = null!;

    public static void Build(LeaderboardScreen screen, Node root)
    {
        (screen.ScreenOptions.IsNavBarVisible, screen.ScreenOptions.Theme) = (true, ThemeType.Dark);
        screen.LeaderboardWidget = LeaderboardWidget.Make(new(root, StyleSheet.Dark), "Rankings");
    }
}

public sealed class LeaderboardBehaviour(LeaderboardScreen screen, IAccountService account, ITagsService tags, ILeaderboardService rankings, ImageLoader images)
    : BehaviourBase(screen)
{
    /// <summary>
    /// The widget disposes this when it is destroyed.
    /// </summary>
    private readonly ProfilePictureThumbService pictures = new(images);

    public override void OnPostEnteringScreen(Screen? fromScreen) => screen.LeaderboardWidget.Initialize(account, tags, rankings, pictures, Visit).Forget();
}
