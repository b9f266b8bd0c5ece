using Moxaris.Engine.Motion;
using Moxaris.UI.Widgets;

namespace Moxaris.UI.Bars;

/// <summary>A row of buttons of which one is selected, like tabs.</summary>
public abstract class ToggleBar : Component
{
    [Authored] public List<MoxarisButton> _buttons = [];

    /// <summary>Where the buttons of a new list go.</summary>
    [Authored] public RectTransform _buttonsRoot = null!;
    [Authored] public bool InitializeOnLaunch = true;

    private readonly List<(MoxarisButton Button, Action Select)> bound = [];
    private bool blockInput;

    /// <summary>Tells whether the bar is shown, after each change.</summary>
    public event Action<bool>? Displaying;

    public IReadOnlyList<MoxarisButton> Buttons => _buttons;

    /// <summary>-1 while none is selected.</summary>
    public int LastSelectedIndex { get; private set; } = -1;

    public bool IsShown { get; private set; }

    public bool BlockInput
    {
        get => blockInput;
        set
        {
            blockInput = value;
            foreach (var button in _buttons) button.SetButtonEnabled(!value, disableAnimation: true);
        }
    }

    protected bool IsInitialized { get; private set; }

    protected MoxarisButton? SelectedButton { get; private set; }

    public void Initialize()
    {
        if (IsInitialized) return;
        IsInitialized = true;
        for (var i = 0; i < _buttons.Count; i++)
        {
            var index = i;
            void Select() => SetSelected(index);
            _buttons[i].onClick.Add(Select);
            bound.Add((_buttons[i], Select));
        }
        OnInitialized();
    }

    public void Show()
    {
        Initialize();
        if (IsShown) return;
        IsShown = true;
        Node.IsActive = true;
        OnShow();
        InvokeDisplaying();
    }

    public void Hide()
    {
        if (!IsShown) return;
        IsShown = false;
        OnHide();
        InvokeDisplaying();
    }

    public void OnButtonClick(int index) => SetSelected(index);

    public void SetSelected(int index)
    {
        if (index < 0 || !IsInitialized || index >= _buttons.Count) return;
        Select(index);
    }

    /// <summary>None is selected then.</summary>
    public virtual void Deselect()
    {
        SelectedButton?.SetButtonSelected(false);
        (SelectedButton, LastSelectedIndex) = (null, -1);
    }

    /// <summary>Takes a button out of sight or back; its index stays.</summary>
    public void ShowButton(int index, bool value)
    {
        if (index < _buttons.Count) _buttons[index].Node.IsActive = value;
    }

    /// <summary>Puts other buttons into the bar. Done when they have their places, a frame later.</summary>
    public async Task SetButtons(List<MoxarisButton> buttons)
    {
        Dispose();
        _buttons = buttons;
        foreach (var button in buttons)
        {
            button.Node.SetParent(_buttonsRoot.Node);
            button.SetButtonSelected(false);
        }
        await Waits.NextFrame();
        if (this.IsAlive()) Initialize();
    }

    /// <summary>Forgets the selection and lets go of the buttons.</summary>
    public virtual void Dispose()
    {
        foreach (var (button, select) in bound) button.onClick.Remove(select);
        bound.Clear();
        (SelectedButton, LastSelectedIndex, IsInitialized) = (null, -1, false);
    }

    public void InvokeDisplaying() => Displaying?.Invoke(IsShown);

    protected override void OnCreated()
    {
        if (InitializeOnLaunch) Initialize();
    }

    protected virtual void OnInitialized() { }

    protected virtual void OnShow() { }

    protected virtual void OnHide() { }

    protected virtual void Select(int index)
    {
        // The one that was pressed is selected once more when its screen has come, and mustn't flicker then.
        if (_buttons[index] == SelectedButton) return;
        SelectedButton?.SetButtonSelected(false);
        (LastSelectedIndex, SelectedButton) = (index, _buttons[index]);
        SelectedButton.SetButtonSelected(true);
    }
}

/// <summary>Colours the icon of the selected button. It is always there.</summary>
public class SelectableToggleBar : ToggleBar
{
    private const float selectDuration = 1;

    /// <summary>One for each button, in the same order.</summary>
    [Authored] public List<Graphic> buttonIcons = [];
    [Authored] public Color _selectedColor = Color.White;
    [Authored] public Color _deselectedColor = Color.White.WithAlpha(75 / 255f);

    protected override void Select(int index)
    {
        if (index == LastSelectedIndex) return;
        base.Select(index);
        foreach (var icon in buttonIcons)
        {
            icon.KillTweens();
            icon.TweenColor(icon == buttonIcons.ElementAtOrDefault(index) ? _selectedColor : _deselectedColor, selectDuration);
        }
    }
}
