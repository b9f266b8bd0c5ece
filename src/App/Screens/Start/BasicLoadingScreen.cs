using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.Ui;
using Moxaris.Ui.Look;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>What is seen while the app starts, and where it says so when it can't.</summary>
public sealed class BasicLoadingScreen : TavrelScreen, IScreenLayout<BasicLoadingScreen>
{
    [Authored] public LoadingBar loadingBar = null!;
    [Authored] public Text loadingText = null!;
    [Authored] public Node progress = null!;
    [Authored] public Node failure = null!;
    [Authored] public Text failureText = null!;
    [Authored] public Button retryButton = null!;

    public static void Build(BasicLoadingScreen screen, Node root)
    {
        // Progress and failure take the same room, so that nothing moves when one gives way to the other.
        const float State = 56;
        var page = Area.Page(root, Look.Light);
        page.Push();
        page.Label("Brand", "Moxaris", Look.Hero, Look.Light.Accent, HorizontalAlign.Center);
        page.Label("Claim", "Your look. Your way.", Look.Body, Look.Light.SecondText, HorizontalAlign.Center);
        page.Gap(40);

        var progress = page.Column("Progress", 12).Sized(-1, State);
        screen.loadingBar = progress.LoadingBar("LoadingBar");
        screen.loadingText = progress.Label("Step", "Getting ready...", Look.Small, Look.Light.SecondText, HorizontalAlign.Center);
        screen.progress = progress.Node;

        var failure = page.Column("Failure").Sized(-1, State);
        screen.failureText = failure.Label("Reason", "", Look.Body, Look.Light.SecondText, HorizontalAlign.Center);
        screen.failure = failure.Node;
        page.Push();
        screen.retryButton = page.Column("Last").Sized(-1, Look.MainButtonHeight).MainButton("TryAgain", "Try again");
        screen.retryButton.Node.IsActive = failure.Node.IsActive = false;
    }

    public void UpdateLoadingSteps(string step) => loadingText.Content = step;

    /// <summary>Says in a plain sentence why the app didn't start, and offers another try.</summary>
    public void ShowFailure(string reason, Action retry)
    {
        (progress.IsActive, failure.IsActive, retryButton.Node.IsActive) = (false, true, true);
        failureText.Content = reason;
        retryButton.Clicked.RemoveAll();
        retryButton.Clicked.Add(retry);
    }

    protected override void CreateScreenBehaviour() => Behaviour = new BasicLoadingScreenBehavior();
}

/// <summary>Shows the steps of the start-up until its screen is left.</summary>
public sealed class BasicLoadingScreenBehavior : BehaviourBase, ILoadingStepsListener
{
    private BasicLoadingScreen? _loadingScreen;

    public BasicLoadingScreenBehavior() => _LoadingStepsService?.Subscribe(this);

    private ILoadingStepsService? _LoadingStepsService => ServiceManager.GetService<ILoadingStepsService>(this);

    public override void OnPreEnteringScreen(Screen? fromScreen) => _loadingScreen = null;

    public override void OnPostLeavingScreen(Screen? toScreen) => _LoadingStepsService?.Unsubscribe(this);

    public void ReceiveLoadingStep(string feedDescription)
    {
        if (!_loadingScreen.IsAlive())
            _loadingScreen = ServiceManager.GetService<IScreenService>(this)?.GetScreen(ScreenName.BasicLoadingScreen) as BasicLoadingScreen;
        _loadingScreen?.UpdateLoadingSteps(feedDescription);
    }
}
