/*
 * Sets up five simple screens with the screen service and the bars that lead from one to another.
 * Build turns each sample into a template and a config entry, starts the service with them,
 * registers it and adds the bars. One frame later OpenFirst goes to the first screen. Each
 * template builds its page and a SampleScreen, whose options tell which bars and which theme go
 * with it.
 */
using Moxaris.Components.DI;
using Moxaris.Core;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Resources;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.UI.Bars;
using Moxaris.UI.Themes;

namespace Moxaris.Gallery;

/// <summary>Five screens between which the bars lead, as in the app.</summary>
public class ScreensScene : GalleryScene
{
    /// <summary>
    /// The id names the screen, its template and its resource path. Steps looks for the titles, so
    /// a changed title has to be changed there too.
    /// </summary>
    private static readonly (string Id, string Title, string Symbol, Palette Colors)[] samples =
    [
        (ScreenName.SocialFeedsScreen, "Looks of the day", "home", StyleSheet.Dark),
        (ScreenName.MyClosetScreen, "Your closet", "apparel", StyleSheet.Light),
        (ScreenName.NewLookScreen, "A new look", "photo_camera", StyleSheet.Dark),
        (ScreenName.ActivityScreen, "What happened", "notifications", StyleSheet.Light),
        (ScreenName.MyProfileScreen, "Robin", "account_circle", StyleSheet.Light),
    ];

    public override float PictureAfter => 1.5f;

    /// <summary>
    /// A derived scene can start elsewhere by overriding this; the value should be one of the ids
    /// in samples, as only those have a config entry.
    /// </summary>
    protected virtual string First => ScreenName.MyClosetScreen;

    public override string Steps => """
        see Title Your closet
        step 0.5
        tap MyProfile
        see Title Robin
        step 0.5
        tap BrowseLooks
        see Title Looks of the day
        step 0.5
        gone TopHud
        tap Activity
        see Title What happened
        step 0.5
        tap MyCloset
        see Title Your closet
        step 0.5
        """;

    public override void Build(Canvas canvas)
    {
        // Clear and no hit target, so that it neither covers the screens nor catches their
        // touches.
        var background = new Node("TransitionBackground", canvas.Node).Add<Image>(set => (set.Color, set.IsHitTarget) = (Color.Clear, false));
        background.Rect.Fill();
        // Making this list also registers the templates, as AddSample does both. They are
        // therefore in place before the service gets the config.
        var config = new ScreensConfig
        {
            ScreenPoolThreshold = 4,
            Configs = [.. samples.Select(sample => AddSample(sample.Id, sample.Title, sample.Symbol, sample.Colors))],
        };
        var screens = new ScreenService(new(config, canvas, background));
        screens.InitializeScreenService();
        // The service and the features are registered before the bars are added, so that the bars
        // can find them from the start.
        ServiceManager.RegisterSelf(screens).As<IScreenService>();
        ServiceManager.RegisterSelf(new FeatureManager());
        FeatureManager.SetFeatureFlagOverride(TavrelFeatureFlags.SocialM1Improvements, () => true);
        MainBars.AddGround(canvas);
        MainBars.AddBars(canvas);
        OpenFirst(screens).Forget();
    }

    // The bars listen from the first frame on.
    private async Task OpenFirst(IScreenService screens)
    {
        await Waits.NextFrame();
        await screens.TransitionTo(First);
    }

    private static ScreenConfig AddSample(string id, string title, string symbol, Palette colors)
    {
        // The name given here and the path returned at the end speak of the same template:
        // "Samples/" and the id here, the same between "Resources/" and ".screen" there. If one
        // changes, the other must follow.
        BuiltInResources.Add("Samples/" + id, new Template(id, root =>
        {
            root.Add<RectTransform>().Fill();
            root.Add<CanvasGroup>();
            root.Add<CanvasRaycaster>();
            var page = Area.Page(root, colors, 12);
            page.Label("Title", title, StyleSheet.Headline);
            page.Push();
            page.Icon("Picture", symbol, colors.Line, 160);
            page.Label("Hint", "Go on with the bar below.", StyleSheet.Body, colors.SecondText, HorizontalAlign.Center);
            page.Push();
            // Leaves room at the bottom, so that the navigation bar does not cover the content.
            page.Gap(BarTemplates.NavBarSpace);
            root.Add<SampleScreen>(screen =>
            {
                // Only the profile shows the top bar, while the navigation bar is on all five.
                // Steps relies on this when it expects TopHud to be gone after leaving the
                // profile.
                screen.screenName = id;
                (screen.ScreenOptions.IsNavBarVisible, screen.ScreenOptions.IsMoxarisTopHudVisible) = (true, id == ScreenName.MyProfileScreen);
                // The theme follows from the palette, so a sample states its look just once. A
                // palette other than Dark counts as light.
                screen.ScreenOptions.Theme = colors == StyleSheet.Dark ? ThemeType.Dark : ThemeType.Light;
            });
        }));
        return new(id, $"Resources/Samples/{id}.screen");
    }

    private sealed class SampleScreen : TavrelScreen
    {
        /// <summary>
        /// The samples need nothing beyond the base behaviour, so the class for it stays empty.
        /// </summary>
        protected override void CreateScreenBehaviour() => Behaviour = new SampleBehaviour(this);
    }

    private sealed class SampleBehaviour(Screen owner) : BehaviourBase(owner);
}
