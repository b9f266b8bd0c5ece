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
