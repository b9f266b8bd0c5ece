namespace Moxaris.UI.Widgets;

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
