using Moxaris.Engine.Input;

namespace Moxaris.UI.WheelPanelComponents;

/// <summary>A round button that opens something, and closes it again.</summary>
public sealed class WheelActionButton : Component
{
    public enum State { Select = 0, Close = 1 }

    [Authored] public Image Image = null!;
    [Authored] public Sprite? SelectSprite, CloseSprite;
    [Authored] public float SelectImageSize = 64, CloseImageSize = 48;

    public event Action? Clicked;

    /// <summary>What it does when it is tapped next.</summary>
    public State ActionState { get; private set; }

    public void SetState(State state)
    {
        ActionState = state;
        var (sprite, size) = state == State.Close ? (CloseSprite, CloseImageSize) : (SelectSprite, SelectImageSize);
        Image.Sprite = sprite;
        Image.Rect.SetSize(new(size));
        // What was opened last closes first.
        this.PressedBy(state == State.Close ? [Key.Escape] : []);
    }

    public void TriggerInteract() => Clicked?.Invoke();

    protected override void OnCreated()
    {
        Get<Button>()!.Clicked.Add(TriggerInteract);
        SetState(State.Select);
    }
}

/// <summary>Offers the colours of a subcategory behind a button, where it has any.</summary>
public sealed class ColorPickerForWheelPanel : WheelPanelListener
{
    [Authored] public WheelActionButton colorPickerButton = null!;

    /// <summary>The grid can be scrolled on until nothing lies below the button.</summary>
    [Authored] public int wheelPanelBottomOffset = 100;

    protected override void OnCreated()
    {
        base.OnCreated();
        colorPickerButton.Node.IsActive = false;
        colorPickerButton.Clicked += Switch;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        colorPickerButton.Clicked -= Switch;
    }

    protected override void OnSwitchingCategory(WheelCategory? category) => SetColorPickerButtonEnabled(false);

    protected override void OnSwitchedSubcategory(IWheelSubcategory subcategory)
    {
        colorPickerButton.SetState(WheelActionButton.State.Select);
        SetColorPickerButtonEnabled(subcategory is IAssetsWheelSubcategory { ColorSubcategory: not null });
    }

    private void SetColorPickerButtonEnabled(bool enabled)
    {
        colorPickerButton.Node.IsActive = enabled;
        if (enabled) wheelPanel!.SetBottomOffset(wheelPanelBottomOffset);
    }

    private void Switch()
    {
        var showsColors = colorPickerButton.ActionState == WheelActionButton.State.Close;
        wheelPanel!.SelectSubItems(showsColors ? null : 0);
        colorPickerButton.SetState(showsColors ? WheelActionButton.State.Select : WheelActionButton.State.Close);
    }
}
