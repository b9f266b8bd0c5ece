using Moxaris.Engine.Motion;
using Moxaris.Engine.Text;

namespace Moxaris.UI.Widgets;

/// <summary>A panel that slides up from the lower edge over a darkened background. Closed, all of it is inactive.</summary>
public abstract class BottomPanelWidget : Widget
{
    [Authored] public RectTransform PanelRectTransform = null!;
    [Authored] public Graphic FadeBackground = null!;
    [Authored] public float Duration = 0.25f;
    [Authored] public Color ClearColor = Color.Clear;
    [Authored] public Color FadeColor = new(0, 0, 0, 0.8f);

    private int moves;

    private float HiddenY => -PanelRectTransform.Size.Y;

    public void SetHiddenState()
    {
        PanelRectTransform.AnchoredPosition = PanelRectTransform.AnchoredPosition with { Y = HiddenY };
        FadeBackground.Color = ClearColor;
    }

    public void SetComponentsActive(bool value)
    {
        Node.IsActive = value;
        PanelRectTransform.Node.IsActive = value;
        FadeBackground.Node.IsActive = value;
    }

    /// <summary>Whoever has left doesn't find it when they come back.</summary>
    protected override void OnDisabled() => SetComponentsActive(false);

    protected Task SlideIn() => Move(0, FadeColor, Ease.OutSine);

    /// <summary>Opened again meanwhile, the panel stays.</summary>
    protected async Task SlideOut()
    {
        var move = moves + 1;
        await Move(HiddenY, ClearColor, Ease.InSine);
        if (move == moves && this.IsAlive()) SetComponentsActive(false);
    }

    private async Task Move(float y, Color background, Ease ease)
    {
        moves++;
        PanelRectTransform.KillTweens();
        FadeBackground.KillTweens();
        var sliding = PanelRectTransform.TweenAnchoredY(y, Duration).With(ease);
        var fading = FadeBackground.TweenColor(background, Duration).With(ease);
        await sliding;
        await fading;
    }
}

/// <summary>Says that something is being saved or brought back, long enough to be read.</summary>
public sealed class SaveRestoreWidget : BottomPanelWidget
{
    [Authored] public Text DialogText = null!;
    [Authored] public float MinOpenTime = 0.75f;

    private string failure = "";
    private float openTime;
    private int opened;

    /// <summary>Null keeps the message of before.</summary>
    public void SetDialogText(string? dialog)
    {
        if (dialog != null) DialogText.Content = dialog;
    }

    public async Task Open(string? dialog)
    {
        opened++;
        PassingNotice.Withdraw(failure);
        SetDialogText(dialog);
        SetComponentsActive(true);
        // The message decides how high the panel is, and so where it starts.
        Layout.Rebuild(PanelRectTransform);
        SetHiddenState();
        openTime = Clock.Now + Duration;
        await SlideIn();
    }

    public async Task Close()
    {
        var missing = MinOpenTime - (Clock.Now - openTime);
        if (missing > 0) await Waits.Seconds(missing);
        await SlideOut();
    }

    /// <summary>Until it is tried again. What else went wrong before, such as a pick, people still have to know then.</summary>
    public void TellFailure(string problem) => PassingNotice.ShowError(failure = problem);

    /// <summary>Says so for as long as the work takes. False when it failed, which is reported.</summary>
    public async Task<bool> During(string dialog, Func<Task> work)
    {
        var opening = Open(dialog);
        var mine = opened;
        await opening;
        var isDone = await CrashReporter.GuardAsync(work);
        // Whoever left and came back may have begun something else.
        if (mine == opened && IsActiveAndEnabled) await Close();
        return isDone;
    }
}
