using Moxaris.Engine.Text;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>What is seen while the app starts, and where it says so when it can't.</summary>
public sealed class BasicLoadingScreen : TavrelScreen<BasicLoadingScreenBehavior>, IScreenLayout<BasicLoadingScreen>
{
    [Authored] public LoadingBar loadingBar = null!;
    [Authored] public Text LoadingText = null!;
    [Authored] public Node Progress = null!;
    [Authored] public Node Failure = null!;
    [Authored] public Text FailureText = null!;
    [Authored] public Button RetryButton = null!;

    public static void Build(BasicLoadingScreen screen, Node root)
    {
        // Progress and failure take the same room, so that nothing moves when one gives way to the other.
        const float State = 56;
        var page = Area.Page(root, StyleSheet.Light);
        page.Push();
        page.Brand();
        page.Gap(40);

        var progress = page.Column("Progress", 12).Sized(-1, State);
        screen.loadingBar = progress.LoadingBar("LoadingBar");
        screen.LoadingText = progress.Label("Step", "Getting ready...", StyleSheet.Small, StyleSheet.Light.SecondText, HorizontalAlign.Center);
        screen.Progress = progress.Node;

        var failure = page.Column("Failure").Sized(-1, State);
        screen.FailureText = failure.Label("Reason", "", StyleSheet.Body, StyleSheet.Light.SecondText, HorizontalAlign.Center);
        screen.Failure = failure.Node;
        page.Push();
        screen.RetryButton = page.Column("Last").Sized(-1, StyleSheet.MainButtonHeight).MainButton("TryAgain", "Try again");
        screen.RetryButton.Node.IsActive = failure.Node.IsActive = false;
    }

    public void UpdateLoadingSteps(string step) => LoadingText.Content = step;

    public void ShowProgress() => (Progress.IsActive, Failure.IsActive, RetryButton.Node.IsActive) = (true, false, false);

    /// <summary>Says in a plain sentence why the app didn't start, and offers another try.</summary>
    public void ShowFailure(string reason, Action retry)
    {
        (Progress.IsActive, Failure.IsActive, RetryButton.Node.IsActive) = (false, true, true);
        FailureText.Content = reason;
        RetryButton.Clicked.RemoveAll();
        RetryButton.Clicked.Add(retry);
    }
}

/// <summary>Shows the steps of the start-up until its screen is left.</summary>
public sealed class BasicLoadingScreenBehavior : BehaviourBase, ILoadingStepsListener
{
    private readonly BasicLoadingScreen screen;
    private readonly ILoadingStepsService steps;

    public BasicLoadingScreenBehavior(BasicLoadingScreen screen, ILoadingStepsService steps) : base(screen)
    {
        (this.screen, this.steps) = (screen, steps);
        steps.Subscribe(this);
    }

    public override void OnPostLeavingScreen(Screen? toScreen) => steps.Unsubscribe(this);

    public void ReceiveLoadingStep(string feedDescription) => screen.UpdateLoadingSteps(feedDescription);
}
