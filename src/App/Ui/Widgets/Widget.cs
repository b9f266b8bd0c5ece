namespace Moxaris.UI.Widgets;

/// <summary>A part of a screen that comes and goes on its own.</summary>
public abstract class Widget : Component, ITransitionable
{
    private const int SettlingMilliseconds = 330;

    public virtual RectTransform RectTransform { get; private set; } = null!;

    public virtual CanvasGroup CanvasGroup { get; private set; } = null!;

    public virtual void OnWidgetInitialized() { }

    protected override void OnCreated()
    {
        RectTransform = Node.Rect ?? throw new InvalidOperationException("Could not find Rect component for Screen");
        CanvasGroup = Node.GetOrAdd<CanvasGroup>();
        OnWidgetInitialized();
    }

    /// <summary>Switching off also reaches groups on inactive nodes.</summary>
    protected void SetLayoutGroupsEnabled(bool value)
    {
        foreach (var group in Node.GetAllBelow<LinearLayout>(includeInactive: !value)) group.Enabled = value;
    }

    /// <summary>The layout settles once while the widget comes in, and costs nothing afterwards.</summary>
    protected async void DisableLayoutGroupsAfterTransition()
    {
        SetLayoutGroupsEnabled(true);
        await Waits.Milliseconds(SettlingMilliseconds);
        if (this.IsAlive()) SetLayoutGroupsEnabled(false);
    }
}

/// <summary>Fires the app event that has its own name.</summary>
public sealed class ButtonWidget : Widget
{
    public RectTransform Target { get; set; } = null!;

    public Button Button { get; private set; } = null!;

    public override void OnWidgetInitialized()
    {
        Target = Node.Rect ?? throw new InvalidOperationException("Could not find Rect component for Button Widget");
        Button = Get<Button>() ?? throw new InvalidOperationException("Could not find Button component for Button Widget");
        Button.Clicked.RemoveAll();
        Button.Clicked.Add(() => EventBusSingleton.EventBus.Fire(Node.Name));
    }

    protected override void OnEnabled() => DisableLayoutGroupsAfterTransition();
}

public sealed class PanelWidget : Widget
{
    protected override void OnEnabled() => DisableLayoutGroupsAfterTransition();
}
