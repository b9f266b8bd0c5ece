/*
 * Lets the user mix a colour of one or more parts, with a row of buttons for the parts and one HSV
 * picker that edits the selected part. Initialize subscribes the view, makes the buttons and loads
 * the first colour; Dispose takes the subscriptions back and destroys the node. A click goes from
 * ColorRegionButton through ColorRegionsView, which keeps the selected index, to
 * CustomizeColorView, which loads that part's colour into the picker. Changes in the picker go the
 * other way, into the selected button, whose swatch holds the colour of its part.
 */
using Moxaris.Engine.Text;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.PluroEditor;

/// <summary>
/// A whole screen on which a colour is mixed, in as many parts as it has. The picker changes the selected part. While the preview is big, it rests.
/// </summary>
public sealed class CustomizeColorView : Component
{
    public const string Title = "Customize";

    [Authored] public Text title = null!;
    [Authored] public ColorRegionsView colorRegionsView = null!;
    [Authored] public HsvColorSpectrumPicker hsvColorSpectrumPicker = null!;

    /// <summary>
    /// Null where there is no such service. It is kept so that Dispose unsubscribes from the same
    /// object that Initialize subscribed to.
    /// </summary>
    private PictureInPictureController? window;

    public ColorRegionsView ColorRegionsView => colorRegionsView;

    /// <summary>Also tells when another part is selected.</summary>
    public Listeners<Color> OnColorSelected => hsvColorSpectrumPicker.colorSelected;

    /// <summary>
    /// Rejects nothing: it returns the colour made opaque, so an alpha of 0.5 becomes 1 while red,
    /// green and blue stay.
    /// </summary>
    public static Color ValidateColorAlpha(Color color) => color.WithAlpha(1);

    /// <summary>False, after a message in the log, for what no picker would give.</summary>
    public static bool ColorInputsValid(params Color[]? colors)
    {
        var problem = colors == null ? "Colors array is null"
            : colors.Length == 0 ? "Colors array is empty"
            : colors.Any(color => !IsPart(color.R) || !IsPart(color.G) || !IsPart(color.B) || !IsPart(color.A)) ? "Invalid color value" : null;
        if (problem != null) CrashReporter.LogError(problem);
        return problem == null;

        // NaN fails the comparison and so counts as invalid, as does 1.01.
        static bool IsPart(float value) => value is >= 0 and <= 1;
    }

    public void Initialize(params Color[] colors)
    {
        colorRegionsView.OnRegionSelectionUpdated += OnRegionSelectedUpdated;
        hsvColorSpectrumPicker.ColorUpdated += OnColorPickerUpdated;
        window = ServiceManager.TryGet<PictureInPictureController>();
        if (window != null) window.OnSizeModeChanged += OnPiPSizeModeChanged;
        Node.IsActive = true;
        colorRegionsView.InitializeColorRegionsView(colors);
        // Set directly, as no selection event comes for the first part: index 0 is selected from
        // the start, and UpdateSelection ignores the index that it already has. There must be at
        // least one colour.
        hsvColorSpectrumPicker.Color = colors[0];
        title.Content = Title;
    }

    /// <summary>Shows other colours in place of all parts.</summary>
    public void SetColors(IReadOnlyList<Color> colors)
    {
        for (var i = 0; i < colors.Count; i++) colorRegionsView.ColorRegionButtons[i].Color = colors[i];
        // The picker still has the former colour of the selected part, so it is loaded anew from
        // the button just written.
        OnRegionSelectedUpdated(colorRegionsView.SelectedRegionIndex);
    }

    public void Dispose()
    {
        OnColorSelected.RemoveAll();
        colorRegionsView.OnRegionSelectionUpdated -= OnRegionSelectedUpdated;
        colorRegionsView.UnregisterColorRegionsSelected();
        hsvColorSpectrumPicker.ColorUpdated -= OnColorPickerUpdated;
        if (window != null) window.OnSizeModeChanged -= OnPiPSizeModeChanged;
        // Whoever comes back in this frame gets another page.
        Node.DestroyImmediate();
    }

    private void OnColorPickerUpdated(Color color)
    {
        if (colorRegionsView.SelectedColorRegionButton is { } selected) selected.Color = color;
    }

    private void OnRegionSelectedUpdated(int i) => hsvColorSpectrumPicker.Color = colorRegionsView.ColorRegionButtons[i].Color;

    private void OnPiPSizeModeChanged(PictureInPictureSizeMode mode) => hsvColorSpectrumPicker.Interactable = mode != PictureInPictureSizeMode.Big;
}

/// <summary>The parts of a colour, one beside the other. Its node holds nothing else, as they go by their places.</summary>
public sealed class ColorRegionsView : Component
{
    [Authored] public ColorRegionButton colorRegionButtonTemplate = null!;

    private readonly List<ColorRegionButton> colorRegionButtons = [];
    private int selectedRegionIndex;

    public event Action<int>? OnRegionSelectionUpdated;

    public IReadOnlyList<ColorRegionButton> ColorRegionButtons => colorRegionButtons;

    public int SelectedRegionIndex
    {
        get => selectedRegionIndex;
        set => UpdateSelection(value);
    }

    public ColorRegionButton? SelectedColorRegionButton => colorRegionButtons.ElementAtOrDefault(selectedRegionIndex);

    public void InitializeColorRegionsView(params Color[] colors)
    {
        // Buttons that stay from an earlier call would otherwise be subscribed twice. Removing a
        // handler that isn't there does nothing.
        UnregisterColorRegionsSelected();
        UIUtils.BalanceListOfChildTemplates(colorRegionButtonTemplate, colors.Length, Node, colorRegionButtons);
        for (var i = 0; i < colors.Length; i++)
        {
            colorRegionButtons[i].Color = colors[i];
            colorRegionButtons[i].OnColorRegionSelected += UpdateSelection;
        }
    }

    public void UpdateSelection(int selectedId)
    {
        // With three buttons, 3 and -1 are ignored, and so is a click on the part that is selected
        // already, so listeners hear of real changes only.
        if (selectedId < 0 || selectedId >= colorRegionButtons.Count || selectedId == selectedRegionIndex) return;
        foreach (var button in colorRegionButtons) button.IsSelected = button.Index == selectedId;
        // Stored before the event: the view then loads the new part's colour into the picker, and
        // what the picker reports must go to the new part, not over the colour of the former one.
        selectedRegionIndex = selectedId;
        OnRegionSelectionUpdated?.Invoke(selectedId);
    }

    public void UnregisterColorRegionsSelected()
    {
        foreach (var button in colorRegionButtons) button.OnColorRegionSelected -= UpdateSelection;
    }
}

/// <summary>One part of a colour.</summary>
public sealed class ColorRegionButton : Component
{
    [Authored] public Button button = null!;
    [Authored] public Panel swatch = null!;

    /// <summary>Around the swatch.</summary>
    [Authored] public Panel outline = null!;
    [Authored] public Color selectedOutlineColor = new(1, 0, 1);
    [Authored] public Color unselectedOutlineColor = Color.White;
    [Authored] public float selectedOutlineWidth = 3;
    [Authored] public float unselectedOutlineWidth = 1;

    public event Action<int>? OnColorRegionSelected;

    public int Index => Node.SiblingIndex;

    public bool IsSelected
    {
        get;
        set
        {
            // Paints even when the value stays the same, since a button that is enabled unselected
            // still needs its outline set.
            field = value;
            UpdateSelectedVisuals();
        }
    }

    public Color Color
    {
        get => swatch.Color;
        set => swatch.Color = value;
    }

    public void UpdateSelectedVisuals()
    {
        outline.BorderColor = IsSelected ? selectedOutlineColor : unselectedOutlineColor;
        SetOutlineWidth(IsSelected ? selectedOutlineWidth : unselectedOutlineWidth);
    }

    public void SetOutlineWidth(float width)
    {
        // The offsets follow the border: a width of 3 gives -3 and 3.
        outline.BorderWidth = width;
        (outline.Rect.OffsetMin, outline.Rect.OffsetMax) = (new(-width), new(width));
    }

    protected override void OnEnabled()
    {
        IsSelected = Index == 0;
        button.Clicked.Add(Select);
    }

    protected override void OnDisabled() => button.Clicked.Remove(Select);

    private void Select() => OnColorRegionSelected?.Invoke(Index);
}
