/*
 * Puts a FixedLooksDemo on a page with a card that names the look on view and four buttons that
 * drive the demo. The public Build first registers a catalog provider that asks this scene for its
 * content address, and only then lets the base class build, which leads to the other Build. There
 * the demo gets its services, the fixed looks and a Shown callback that keeps the card up to date.
 * The two concrete scenes choose the demo, and the avatar one also passes on its viewport.
 */
using Moxaris.Assets;
using Moxaris.Components.DI;
using Moxaris.Core;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.Utils;

namespace Moxaris.Gallery.Demos;

/// <summary>Fixed looks, with buttons for what one can do with them.</summary>
public abstract class FixedLooksScene<T> : DemoScene, IContentOverrideService where T : FixedLooksDemo, new()
{
    /// <summary>Where the content comes from.</summary>
    public string ContentBaseUrl { get; set; } = MoxarisUrls.CloudfrontUrl;

    /// <summary>
    /// Five taps on Next lead from look 1 to look 6, so the script needs at least six looks. Start
    /// after Clean shows look 5 again because the demo keeps its index.
    /// </summary>
    public override string Steps => """
        see Shown Look 1
        tap Next
        tap Next
        tap Next
        tap Next
        tap Next
        see Shown Look 6
        tap Previous
        see Shown Look 5
        tap Clean
        see Shown Nobody
        tap Start
        see Shown Look 5
        """;

    public sealed override void Build(Canvas canvas)
    {
        // Without an address the scene logs an error and stays empty, since neither the provider
        // nor the page is made.
        if (string.IsNullOrEmpty(ContentBaseUrl))
        {
            CrashReporter.LogError($"[{typeof(T).Name}] please provide a valid content base URL");
            return;
        }
        // The services take it in place of their own.
        ServiceManager.RegisterSelf(new AddressablesCatalogProvider(contentOverrideService: this));
        base.Build(canvas);
    }

    /// <summary>
    /// The fallback is ignored: whoever asks gets the scene's own address.
    /// </summary>
    public string GetOverrideUrl(string fallback) => ContentBaseUrl;

    protected sealed override DemoStep Build(Area page, Node steps, Initializer services)
    {
        const int Below = 150;
        var view = page.Free("View");
        view.Rect.Fill(0, StyleSheet.TopInset, 0, Below);
        var column = Area.Overlay(page.Node, page.Colors, StyleSheet.Gap);
        column.Push();
        var card = column.Card("Card", 0, 8);
        card.Node.Get<Panel>()!.Color = page.Colors.Background;
        var shown = card.Label("Shown", "", StyleSheet.Strong, align: HorizontalAlign.Center);
        var row = card.Row("Buttons", 0);
        var demo = steps.Add<T>(set =>
        {
            (set.dependencies, set.Looks) = ([services], FixedLooks.Make());
            // A look puts its name on the card and turns Ground off; null puts "Nobody" there and
            // turns Ground on.
            set.Shown = look => (shown.Content, Ground.Node.IsActive) = (look?.Name ?? "Nobody", look == null);
            SetUp(set, view.Rect);
        });
        row.TextButton("Previous", "Previous").onClick.Add(demo.SelectPreviousLook);
        row.TextButton("Next", "Next").onClick.Add(demo.SelectNextLook);
        row.TextButton("Clean", "Clean").onClick.Add(demo.CleanController);
        row.TextButton("Start", "Start").onClick.Add(demo.InitializeController);
        foreach (var button in row.Node.Children) new Area(button, page.Colors).Stretched();
        return demo;
    }

    /// <summary>
    /// Runs while the demo is being set up, after its looks and callback are assigned.
    /// </summary>
    protected virtual void SetUp(T demo, RectTransform view) { }
}

public sealed class LooksScene : FixedLooksScene<LookControllerDemo>;

public sealed class AvatarsScene : FixedLooksScene<AvatarControllerDemo>
{
    protected override void SetUp(AvatarControllerDemo demo, RectTransform view) => demo.EditingViewPort = view;
}
