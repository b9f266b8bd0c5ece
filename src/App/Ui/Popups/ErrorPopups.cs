using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Text;

namespace Moxaris.UI.Widgets;

/// <summary>Says in the middle of the screen what went wrong.</summary>
public sealed class ErrorPopup : PopupWidget
{
    [Authored] public Text _errorText = null!;
    [Authored] public MoxarisButton _closeButton = null!;
    [Authored] public Text ButtonText = null!;
    [Authored] public OutlineButton AgainButton = null!;

    private Action? tryAgain;

    public bool IsShown { get; set; }

    /// <param name="button">What closing it does.</param>
    /// <param name="tryAgain">Does once more what went wrong, where that is offered.</param>
    public void Show(string errorMessage, string button = "OK", Action? tryAgain = null)
    {
        (_errorText.Content, ButtonText.Content, this.tryAgain) = (errorMessage, button, tryAgain);
        AgainButton.Node.IsActive = tryAgain != null;
        _closeButton.PressedBy(tryAgain == null ? [Key.Enter, Key.Escape] : [Key.Escape]);
        Show();
    }

    protected override void OnCreated()
    {
        _closeButton.onClick.Add(Hide);
        AgainButton.onClick.Add(() =>
        {
            // A second press while it goes away does nothing.
            var again = tryAgain;
            tryAgain = null;
            Hide();
            again?.Invoke();
        });
    }
}

/// <summary>An error that comes down from the top.</summary>
public sealed class ErrorPopupWindow : Widget
{
    private const float Duration = 0.25f;

    [Authored] public Graphic? ErrorIcon;
    [Authored] public Text TextMesh = null!;
    [Authored] public Vector2 StartPosition = new(0, 550), EndPosition = new(0, 320);

    private int showing;
    private Tween? movement;

    public Button CloseButton { get; private set; } = null!;

    public bool IsShown { get; private set; }

    /// <summary>Without a duration it stays until it is closed.</summary>
    public void Show(string error, float duration)
    {
        if (IsShown) return;
        (IsShown, Node.IsActive, TextMesh.Content) = (true, true, error);
        Move(EndPosition);
        if (duration > 0) HideLater(++showing, duration).Forget();
    }

    public void Hide()
    {
        if (!IsShown) return;
        IsShown = false;
        showing++;
        Move(StartPosition).OnCompleted(() => Node.IsActive = false);
    }

    public void HideImmediate()
    {
        if (!IsShown) return;
        showing++;
        movement?.Kill();
        (IsShown, RectTransform.AnchoredPosition, Node.IsActive) = (false, StartPosition, false);
    }

    protected override void OnEnabled() => DisableLayoutGroupsAfterTransition();

    protected override void OnStart()
    {
        CloseButton = Get<Button>() ?? throw new InvalidOperationException("CloseButton Button not found!");
        CloseButton.Clicked.Add(Hide);
        if (IsShown) return;
        (RectTransform.AnchoredPosition, Node.IsActive) = (StartPosition, false);
    }

    // The way out ends when the next error comes, and would else take that along.
    private Tween Move(Vector2 goal)
    {
        movement?.Kill();
        return movement = RectTransform.TweenAnchoredPosition(goal, Duration);
    }

    private async Task HideLater(int showing, float seconds)
    {
        await Waits.Seconds(seconds, Lifetime);
        if (showing == this.showing) Hide();
    }
}
