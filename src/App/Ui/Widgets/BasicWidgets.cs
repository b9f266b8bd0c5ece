/*
 * Holds small widgets: a button that fires an event, an error and sliding panels that move in and
 * out, tooltips, and an image filled from an atlas. The moving panels keep an open flag apart from
 * the node's active state, since the node has to stay active while it slides away. Code that
 * resumes after a wait or a movement checks this state again, because the panel may have been
 * opened or closed in the meantime.
 */
using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Text;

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
        // Earlier listeners are dropped, so a second initialization doesn't fire the event twice.
        // The name is read at the click, so a renamed node fires its new name.
        Button.Clicked.RemoveAll();
        Button.Clicked.Add(() => EventBusSingleton.EventBus.Fire(Node.Name));
    }

    protected override void OnEnabled() => DisableLayoutGroupsAfterTransition();
}

public sealed class PanelWidget : Widget
{
    protected override void OnEnabled() => DisableLayoutGroupsAfterTransition();
}

/// <summary>An error that comes down from the top.</summary>
public sealed class ErrorPopupWindow : Widget
{
    private const float Duration = 0.25f;

    [Authored] public Graphic? ErrorIcon;
    [Authored] public Text TextMesh = null!;
    [Authored] public Vector2 StartPosition = new(0, 550), EndPosition = new(0, 320);

    /// <summary>
    /// Numbers the showings so that a late timer can tell its own is over. Show makes it 1, Hide 2
    /// and the next timed Show 3; the first timer then finds 3 instead of 1 and does nothing.
    /// </summary>
    private int showing;
    private Tween? movement;

    public Button CloseButton { get; private set; } = null!;

    public bool IsShown { get; private set; }

    /// <summary>Without a duration it stays until it is closed.</summary>
    public void Show(string error, float duration)
    {
        // While an error is shown, a further one is dropped together with its duration.
        if (IsShown) return;
        (IsShown, Node.IsActive, TextMesh.Content) = (true, true, error);
        Move(EndPosition);
        if (duration > 0) HideLater(++showing, duration).Forget();
    }

    public void Hide()
    {
        if (!IsShown) return;
        IsShown = false;
        // Outdates the timer of this showing. Show counts up just for timed errors, so without
        // this step an old timer could close a later error that should stay.
        showing++;
        // The node stays active until the movement ends, or the way out would not be seen.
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
        // Show may have been called before the start; that error must keep its place and stay
        // visible.
        if (IsShown) return;
        (RectTransform.AnchoredPosition, Node.IsActive) = (StartPosition, false);
    }

    // The way out ends when the next error comes, and would else take that along.
    private Tween Move(Vector2 goal)
    {
        movement?.Kill();
        return movement = RectTransform.TweenAnchoredPosition(goal, Duration);
    }

    /// <summary>
    /// The parameter is the number of the showing that started the timer, and it hides the field of
    /// the same name; hence this.showing below.
    /// </summary>
    private async Task HideLater(int showing, float seconds)
    {
        await Waits.Seconds(seconds, Lifetime);
        if (showing == this.showing) Hide();
    }
}

/// <summary>A short word that goes by itself.</summary>
public sealed class InfoWidget : PopupWidget
{
    [Authored] public string Title = "";
    [Authored] public Text _title = null!;

    public override void Show(float seconds = 0)
    {
        // Title reaches the text here, so a Title set while the word is visible appears at the
        // next Show.
        _title.Content = Title;
        base.Show(seconds);
    }
}

/// <summary>A panel at the lower edge that slides in and out.</summary>
public class SlidingPopupWidget : Widget
{
    private const float Duration = 0.25f;

    [Authored] public float HiddenY = -1000, ShownY = -448.5f;

    private bool isOpened;

    public async void Open()
    {
        // The flag is set before the movement is awaited, so a second call during the slide
        // returns at once.
        if (isOpened) return;
        (Node.IsActive, isOpened) = (true, true);
        await RectTransform.TweenAnchoredY(ShownY, Duration).With(Ease.OutSine);
    }

    public async void Close()
    {
        if (!isOpened) return;
        isOpened = false;
        await RectTransform.TweenAnchoredY(HiddenY, Duration).With(Ease.InSine);
        // Open may have been called during the slide out; the panel then has to stay active.
        if (!isOpened) Hide();
    }

    public void Hide() => (isOpened, Node.IsActive) = (false, false);

    /// <summary>
    /// Puts the panel at its hidden height without a slide and leaves the node's active state as it
    /// is.
    /// </summary>
    public virtual void HideImmediate()
    {
        if (!isOpened) return;
        (isOpened, RectTransform.AnchoredPosition) = (false, RectTransform.AnchoredPosition with { Y = HiddenY });
    }
}

public sealed class SlidingPopupOkCancel : SlidingPopupWidget
{
    [Authored] public Button? _okButton, _cancelButton;

    public event Action? OkButtonPressed;

    public event Action? CancelButtonPressed;

    public override void OnWidgetInitialized()
    {
        if (_okButton == null) throw new InvalidOperationException("_okButton was not set!");
        if (_cancelButton == null) throw new InvalidOperationException("_cancelButton was not set!");
        _okButton.Clicked.Add(() =>
        {
            // Close clears the open flag before it waits for the slide, so the listeners run with
            // the panel already counted as closed, not after it has gone.
            Close();
            OkButtonPressed?.Invoke();
        });
        _cancelButton.Clicked.Add(() =>
        {
            Close();
            CancelButtonPressed?.Invoke();
        });
    }
}

/// <summary>What a tooltip says about one thing.</summary>
public readonly record struct TooltipData(string Name, string MessageText, string ConfirmText);

public sealed class TooltipDataList : Component
{
    [Authored] public List<TooltipData> tooltipList = [];
}

/// <summary>Explains something for as long as the finger stays on it.</summary>
public class TooltipPopupWidget : PopupWidget, IPointerDown, IPointerUp
{
    [Authored] public Text MessageText = null!, ConfirmText = null!;
    [Authored] public TooltipDataList TooltipDataList = null!;

    private bool pointerDown;

    [Authored] public Listeners onButtonDown { get; private set; } = new();

    [Authored] public Listeners onButtonUp { get; private set; } = new();

    public bool Pressed() => pointerDown;

    public void SetMessageText(string value) => MessageText.Content = value;

    public void SetConfirmText(string value) => ConfirmText.Content = value.ToUpperInvariant();

    public void SetTooltipData(string key)
    {
        // The first entry whose name matches, whatever its case, is taken. For an unknown key the
        // error is logged, not thrown, and the tooltip is switched off.
        if (TooltipDataList.tooltipList.FindIndex(data => string.Equals(data.Name, key, StringComparison.OrdinalIgnoreCase)) is >= 0 and var at)
        {
            SetMessageText(TooltipDataList.tooltipList[at].MessageText);
            SetConfirmText(TooltipDataList.tooltipList[at].ConfirmText);
            return;
        }
        CrashReporter.LogHandledException(new KeyNotFoundException($"There is no tooltip \"{key}\"."));
        Node.IsActive = false;
    }

    public virtual void OnPointerDown(PointerEvent e)
    {
        pointerDown = true;
        onButtonDown.Invoke();
    }

    public virtual void OnPointerUp(PointerEvent e)
    {
        pointerDown = false;
        // The tooltip is already inactive, and Pressed already false, when the listeners of
        // onButtonUp run.
        Node.IsActive = false;
        onButtonUp.Invoke();
    }
}

public sealed class StoreTooltipPopupWidget : PopupWidget, IPointerDown
{
    public void OnPointerDown(PointerEvent e) => Hide();
}

/// <summary>Shows the atlas's sprite that has the name of its own one.</summary>
public sealed class ImageFromAtlas : Component
{
    [Authored] public SpriteAtlas? atlas;
    [Authored] public string spriteId = "";
    [Authored] public Image? _image;

    protected override void OnCreated()
    {
        _image ??= Get<Image>()!;
        if (atlas == null)
        {
            Log.Warning("[ImageFromAtlas] can't find the atlas");
            return;
        }
        // A sprite already on the image wins over the authored spriteId, which counts when the
        // image is empty. If the atlas lacks the name, the image keeps what it has.
        if (_image.Sprite != null) spriteId = _image.Sprite.Name;
        if (atlas.Find(spriteId) is { } sprite) _image.Sprite = sprite;
        else Log.Warning("[ImageFromAtlas] sprite not found " + spriteId);
    }
}
