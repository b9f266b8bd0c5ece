using Moxaris.Customization.Framework.Actions;
using Moxaris.Engine.Input;
using Moxaris.Engine.Text;

namespace Moxaris.UI.Widgets;

/// <summary>
/// A sheet of things to do, which slides up from the lower edge. Whoever shows it fills it first.
/// </summary>
public sealed class MultiOptionPopupWidget : Component
{
    /// <summary>Holds the rows, and lies in what slides.</summary>
    [Authored] public RectTransform popupRectTransform = null!;
    [Authored] public Text headerText = null!;
    [Authored] public Text descriptionText = null!;
    [Authored] public MultiOptionButton buttonTemplate = null!;
    [Authored] public Node dividerTemplate = null!;
    [Authored] public Color disabledColor = new(0.3f, 0.3f, 0.3f);
    [Authored] public Color enabledColor = Color.FromRgb(0x0A84FF);

    /// <summary>For what destroys something.</summary>
    [Authored] public Color riskOptionEnabledColor = Color.FromRgb(0xB64136);
    [Authored] public UI.SlidingPopupWidget _slidingPopupWidget = null!;

    private readonly List<MultiOptionButton> buttons = [];
    private readonly List<Node> rows = [];

    /// <summary>Closed without a choice.</summary>
    public event Action? CloseButtonClicked
    {
        add => _slidingPopupWidget.CloseClicked += value;
        remove => _slidingPopupWidget.CloseClicked -= value;
    }

    public void SetHeader(string headerText, string descriptionText)
    {
        (this.headerText.Content, this.descriptionText.Content) = (headerText, descriptionText);
        this.descriptionText.Node.IsActive = descriptionText.Length > 0;
    }

    public void SetOptions(IReadOnlyList<ActionDrawerOption> options)
    {
        foreach (var row in rows) row.DestroyImmediate();
        rows.Clear();
        buttons.Clear();
        foreach (var option in options)
        {
            rows.Add(Add(dividerTemplate));
            var row = Add(buttonTemplate.Node);
            rows.Add(row);
            row.Name = option.displayName;
            var button = row.Get<MultiOptionButton>()!;
            button.Initialize(option);
            button.button.Clicked.Add(_slidingPopupWidget.Hide);
            button.SetColors(option.riskOption ? riskOptionEnabledColor : enabledColor, disabledColor);
            buttons.Add(button);
        }
        UpdateButtons();
        // It slides in from just below the edge, so its height has to be known by then.
        var sheet = popupRectTransform.Node.Parent!.Rect!;
        Layout.Rebuild(sheet);
        _slidingPopupWidget.hidePosition = new(0, -sheet.Rect.Height - StyleSheet.Shadow.Blur);

        Node Add(Node template)
        {
            var added = template.Copy(popupRectTransform.Node);
            added.IsActive = true;
            return added;
        }
    }

    public void Show()
    {
        _slidingPopupWidget.Show();
        // Pressing Enter twice destroys nothing.
        if (buttons.Find(button => button.button.Interactable && !button.IsRisk) is { } first) KeyFocus.Enter(first.Node);
    }

    /// <summary>Asks again what can be done now.</summary>
    public void UpdateButtons() => buttons.ForEach(button => button.UpdateButton());
}

/// <summary>One row of a sheet of things to do.</summary>
public sealed class MultiOptionButton : Component
{
    [Authored] public Text text = null!;
    [Authored] public Button button = null!;
    [Authored] public Color _disabledColor = new(0.3f, 0.3f, 0.3f);
    [Authored] public Color _enabledColor = Color.FromRgb(0x0A84FF);

    private ActionDrawerOption option = new();

    public bool IsRisk => option.riskOption;

    public void Initialize(ActionDrawerOption option)
    {
        this.option = option;
        text.Content = option.displayName;
        if (option.onClick is { } act) button.Clicked.Add(act);
    }

    public void SetColors(Color enabledColor, Color disabledColor) => (_enabledColor, _disabledColor) = (enabledColor, disabledColor);

    public void UpdateButton()
    {
        button.Interactable = option.getOptionEnabled?.Invoke() ?? true;
        text.Color = button.Interactable ? _enabledColor : _disabledColor;
    }
}
