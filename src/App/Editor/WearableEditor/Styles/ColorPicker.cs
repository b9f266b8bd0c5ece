using Moxaris.UI.Widgets;

namespace Moxaris.CustomWearables.View;

/// <summary>Lets people choose the colour of cloth.</summary>
public interface IColorPicker
{
    /// <summary>Setting it tells the listeners.</summary>
    Color Color { get; set; }

    event Action<Color>? ColorSelected;

    void SetColorWithoutNotify(Color color);
}

/// <summary>Three sliders, and a button that leads to the colour's code.</summary>
public sealed class HsvColorPicker : Component, IColorPicker
{
    [Authored] public UI.Widgets.HsvColorPicker sliders = null!;
    [Authored] public Button? hexButton;
    [Authored] public Graphic? hexButtonDisplay;
    [Authored] public HexValuePopupView? hexValuePopupView;

    public event Action<Color>? ColorSelected;

    public Color Color { get => sliders.Color; set => sliders.Color = value; }

    public void SetColorWithoutNotify(Color color)
    {
        sliders.SetColorWithoutNotify(color);
        ShowColor(color);
    }

    protected override void OnCreated()
    {
        sliders.ColorUpdated += color =>
        {
            ShowColor(color);
            ColorSelected?.Invoke(color);
        };
        if (hexValuePopupView is not { } popup) return;
        popup.ClosePopupClicked += color =>
        {
            popup.Node.IsActive = false;
            Color = color;
        };
        hexButton!.Clicked.Add(() =>
        {
            popup.Node.IsActive = true;
            popup.InitializeView(Color);
        });
    }

    private void ShowColor(Color color) => hexButtonDisplay?.Color = color;
}

public interface IHexValuePopupView
{
    /// <summary>With the colour that was read last.</summary>
    event Action<Color>? ClosePopupClicked;

    void InitializeView(Color color);
}

/// <summary>The code of a colour, to copy it or to type another one.</summary>
public sealed class HexValuePopupView : Component, IHexValuePopupView
{
    [Authored] public MoxarisButton copyHexColorButton = null!;
    [Authored] public Button closeButton = null!;
    [Authored] public ToastMessage toastMessage = null!;
    [Authored] public InputField inputHexLabel = null!;
    [Authored] public Graphic hexColorDisplay = null!;

    private Color currentColor;

    public event Action<Color>? ClosePopupClicked;

    public void InitializeView(Color color)
    {
        var code = color.ToHex()[1..7];
        inputHexLabel.SetSilently(code);
        Read(code);
        // What is typed or pasted takes its place.
        inputHexLabel.SelectAll();
        inputHexLabel.Activate();
    }

    protected override void OnCreated()
    {
        inputHexLabel.Filter = ColorCodes.DigitOf;
        inputHexLabel.Changed.Add(Read);
        copyHexColorButton.onClick.Add(Copy);
        closeButton.Clicked.Add(() => ClosePopupClicked?.Invoke(currentColor));
    }

    // What can't be read yet leaves the colour as it was. One can't see through cloth.
    private void Read(string text)
    {
        if (Color.TryParseHex("#" + text, out var color)) hexColorDisplay.Color = currentColor = color.WithAlpha(1);
    }

    private void Copy()
    {
        if (inputHexLabel.Value.Length == 0)
        {
            toastMessage.ShowMessageError(0, 1, "Invalid Input");
            return;
        }
        ClipboardService.SetText(inputHexLabel.Value);
        toastMessage.ShowMessageSuccess(0.1f, 1, "Value copied");
    }
}
