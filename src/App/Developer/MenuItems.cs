/*
 * Supplies the components behind a developer menu's rows and submenu pages. Each row wires its
 * widgets once, in OnCreated, and passes what the user does on as a plain C# event, so whoever
 * fills the menu needs to know only labels, values and events. The authored fields must therefore
 * be assigned before OnCreated runs. The content row builds on the dropdown row and adds a number
 * field that only one of its choices shows.
 */
using Moxaris.Engine.Text;
using Moxaris.UI.Widgets;

namespace Moxaris.Developer;

/// <summary>A row of a menu. By itself it is a header.</summary>
public class MenuItemBase : Component
{
    [Authored] public Text LabelTextMesh = null!;

    public string Label { get => LabelTextMesh.Content; set => LabelTextMesh.Content = value; }
}

public sealed class ButtonMenuItem : MenuItemBase
{
    [Authored] public OutlineButton Button = null!;

    public event Action? ButtonPressed;

    public string ButtonText { get => Button.ButtonText.Content; set => Button.ButtonText.Content = value; }

    protected override void OnCreated() => Button.onClick.Add(() => ButtonPressed?.Invoke());
}

/// <summary>Shows a switch, or a button that says what a press does.</summary>
public sealed class CheckboxMenuItem : MenuItemBase
{
    [Authored] public Toggle Toggle = null!;
    [Authored] public OutlineButton Button = null!;

    private bool isButtonSet;

    public event Action<bool>? ToggleValueChanged;

    public string ButtonSetText { get; set; } = "";

    public string ButtonResetText { get; set; } = "";

    public bool IsOn { get => Toggle.IsOn; set => Toggle.IsOn = value; }

    public bool IsButtonToggle
    {
        get => Button.Node.IsActive;
        // One value drives both nodes in opposite directions, so the row shows either the button
        // or the switch.
        set => (Button.Node.IsActive, Toggle.Node.IsActive) = (value, !value);
    }

    public bool IsButtonSet
    {
        get => isButtonSet;
        set
        {
            // The text is picked here and nowhere else, so ButtonSetText and ButtonResetText have
            // to be set before this property. Changing them later leaves the old text until the
            // next assignment or press.
            isButtonSet = value;
            Button.ButtonText.Content = value ? ButtonSetText : ButtonResetText;
        }
    }

    protected override void OnCreated()
    {
        Toggle.Changed.Add(isOn => ToggleValueChanged?.Invoke(isOn));
        Button.onClick.Add(() =>
        {
            // The state flips before the event goes out, so listeners receive the new one: a first
            // press on an unset button shows ButtonSetText and sends true.
            IsButtonSet = !IsButtonSet;
            ToggleValueChanged?.Invoke(IsButtonSet);
        });
    }
}

public class DropdownMenuItem : MenuItemBase
{
    [Authored] public DropDown Choice = null!;

    public event Action<int>? DropdownValueChanged;

    public void SetDropdownValues(IEnumerable<string> texts) => Choice.AddOptions(texts);

    public void SetSelectedItemIndex(int index) => Choice.Value = index;

    protected override void OnCreated() => Choice.Changed.Add(index => DropdownValueChanged?.Invoke(index));
}

/// <summary>Where the content comes from, and for <see cref="OverrideContentMode.Specify"/> which build's it is.</summary>
public sealed class OverrideContentMenuItem : DropdownMenuItem
{
    private const int LongestNumber = 11;

    [Authored] public InputField Input = null!;

    public event Action<string>? OnTextChanged;

    public string InputField { get => Input.Value; set => Input.SetSilently(value); }

    public bool InputFieldActive { get => Input.Node.IsActive; set => Input.Node.IsActive = value; }

    protected override void OnCreated()
    {
        base.OnCreated();
        // Returning null rejects a character. Places 0 to 10 pass and place 11 doesn't, which
        // keeps the number to eleven characters.
        Input.Filter = (_, place, character) => char.IsNumber(character) && place < LongestNumber ? character : null;
        Input.EditEnded.Add(text => OnTextChanged?.Invoke(text));
        // The index is compared with the enumeration's value, so the options have to be added in
        // the order of OverrideContentMode. Specify is 4: the fifth option shows the field, and
        // the others hide it.
        DropdownValueChanged += index => InputFieldActive = index == (int)OverrideContentMode.Specify;
    }
}

/// <summary>The page of a submenu. It comes in from the right, over the one that led to it.</summary>
public sealed class SubmenuComponent : Component
{
    [Authored] public Node Content = null!;
    [Authored] public MoxarisButton BackButton = null!;
    [Authored] public Text Title = null!;

    /// <summary>Shown as long as there is no row.</summary>
    [Authored] public Node NothingHere = null!;

    public Submenu? Submenu { get; set; }

    /// <summary>Where Back leads.</summary>
    public Node? Parent { get; set; }

    /// <summary>
    /// The page is only switched off, not destroyed, so it can be shown again with its rows.
    /// Without a parent, it just disappears.
    /// </summary>
    protected override void OnCreated() => BackButton.onClick.Add(() =>
    {
        if (Parent != null) Parent.IsActive = true;
        Node.IsActive = false;
    });
}
