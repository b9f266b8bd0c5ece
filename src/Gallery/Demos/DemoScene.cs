using Moxaris.Apps;
using Moxaris.Components.DI;
using Moxaris.Core;
using Moxaris.Engine.Assets;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.UI.Widgets;

namespace Moxaris.Gallery.Demos;

/// <summary>A part of the app that runs by itself, with services that need no account. It says what is missing, and begins anew when it is asked to.</summary>
public abstract class DemoScene : GalleryScene
{
    private const float Patience = 8;

    public override bool NeedsServices => true;

    public override float PictureAfter => 1.5f;

    protected DemoNotice Notice { get; private set; } = null!;

    /// <summary>Covers the stage while nobody stands there.</summary>
    protected Panel Ground { get; private set; } = null!;

    public override void Build(Canvas canvas)
    {
        var page = new Area(canvas.Node, StyleSheet.Light);
        Ground = page.Box("Ground", page.Colors.Background);
        Ground.Rect.Fill();
        var steps = new Node("Steps");
        var app = steps.Add<DemoAppInitializer>();
        var last = Build(page, steps, steps.Add<DemoPostServicesInitializer>(set => set.dependencies = [app]));
        Notice = DemoNotice.Make(page);
        Loading = Follow(last);
    }

    /// <summary>Adds the parts, and the step that brings them to life after the others.</summary>
    protected abstract DemoStep Build(Area page, Node steps, Initializer services);

    private async Task Follow(DemoStep last)
    {
        Notice.ShowLoading();
        var start = last.WaitUntilInitializedAsync();
        // On a slow machine it may still come.
        if (!await start.EndsWithin(Patience)) Show(isReady: false);
        await start;
        Show(last.IsReady);
    }

    private void Show(bool isReady)
    {
        if (!Notice.IsAlive()) return;
        Ground.Node.IsActive = !isReady;
        if (isReady) Notice.Hide();
        else Notice.ShowFailure("The content could not be loaded. Please check your connection.", Restart);
    }

    private void Restart()
    {
        AssetCatalogs.Clear();
        MoxarisSceneContext.CleanupContext();
        ServiceManager.Dispose();
        Open();
    }
}

/// <summary>The last step of a demo: it shows something, if it could.</summary>
public abstract class DemoStep : Initializer
{
    public bool IsReady { get; private set; }

    protected abstract Task ShowAsync();

    protected sealed override async Task InitializeAsync()
    {
        await ShowAsync();
        IsReady = true;
    }
}

/// <summary>A spinner while something comes, or why it doesn't, with a way to try it again.</summary>
public sealed class DemoNotice : Component
{
    private Node spinner = null!, panel = null!;
    private Text reason = null!;
    private MoxarisButton again = null!;
    private Action? tryAgain;

    public static DemoNotice Make(Area page)
    {
        var whole = page.Column("Notice", alignment: ChildAlignment.MiddleCenter);
        whole.Rect.Fill(StyleSheet.Margin, StyleSheet.TopInset, StyleSheet.Margin, StyleSheet.BottomInset);
        var spinner = whole.Row("Loading", alignment: ChildAlignment.MiddleCenter);
        spinner.Spinner("Spinner", 40);
        var card = whole.Card("Problem");
        card.Node.Get<Panel>()!.Shadow = page.Colors.Shadow;
        var text = card.Label("Reason", "", StyleSheet.Body, align: HorizontalAlign.Center);
        var button = card.TextButton("TryAgain", "Try again");
        return whole.Node.Add<DemoNotice>(set => (set.spinner, set.panel, set.reason, set.again) = (spinner.Node, card.Node, text, button));
    }

    public void ShowLoading() => (spinner.IsActive, panel.IsActive) = (true, false);

    public void ShowFailure(string problem, Action tryAgain)
    {
        (spinner.IsActive, panel.IsActive, reason.Content, this.tryAgain) = (false, true, problem, tryAgain);
    }

    public void Hide() => spinner.IsActive = panel.IsActive = false;

    protected override void OnCreated() => again.onClick.Add(() =>
    {
        Hide();
        tryAgain?.Invoke();
    });
}
