/*
 * Passes what the user does with a pattern on to outside handlers and shows the values they set,
 * without storing those values itself. OnCreated ties sliders, buttons and tabs to the events, and
 * the setters write back to the sliders and the preview. Open switches between three pages, one
 * active at a time, and records the page in currentState, which OnGesture reads to let gestures
 * through on the size page only. Whenever the view is enabled it starts at that page, and it
 * listens for gestures until it is disabled.
 */
using Moxaris.UI.Gestures;
using Moxaris.UI.ViewableCollections;
using Moxaris.UI.Widgets;

namespace Moxaris.CustomWearables.View;

/// <summary>
/// Each value is one less than that of the matching Tab, which Open relies on when it casts.
/// </summary>
public enum CustomPatternEditorViewState { EditingSize = 0, EditingScale = 1, EditingColor = 2 }

/// <summary>How a pattern of the user's own lies on the cloth: turned by fingers, and three pages of sliders.</summary>
public sealed class CustomPatternEditorView : Component, ICustomPatternEditorView
{
    [Authored] public RectTransform _editSizeViewport = null!, _editScaleViewport = null!, _editColorViewport = null!;
    [Authored] public Button _saveButton = null!, _cancelButton = null!;
    [Authored] public RawImage _previewImage = null!;
    [Authored] public PatternSizeSliderView _scaleSlider = null!;
    [Authored] public PatternSliderView _tintSlider = null!, _saturationSlider = null!, _brightnessSlider = null!;
    [Authored] public OkCancelPopupWidget _discardWidget = null!;
    [Authored] public CustomPatternTabButton[] _tabButtons = [];

    private readonly ItemViewSingleSelectionGroup<Tab> tabs = new();
    private CustomPatternEditorViewState currentState;

    /// <summary>
    /// The empty accessors drop the handler, so subscribing here has no effect. The other events
    /// written this way behave the same.
    /// </summary>
    public event Action<int>? OnToggleButtonPressed { add { } remove { } }

    public event Action<float>? OnScaleUpdated;

    public event Action<float>? OnRotationUpdated { add { } remove { } }

    public event Action<float>? OnTintUpdated;

    public event Action<float>? OnSaturationUpdated;

    public event Action<float>? OnBrightnessUpdated;

    public event Action? OnUndoClick { add { } remove { } }

    public event Action? OnRedoClick { add { } remove { } }

    public event Action? OnPreviewIconClick { add { } remove { } }

    public event Action? OnSaveClicked;

    public event Action? OnCancelClicked;

    public event Action<float>? OnRotateGesture;

    public event Action<float>? OnZooomGesture;

    public event Action<float, float>? OnPanGesture;

    public event Action<string>? OnCustomPatternEditorRequest { add { } remove { } }

    public enum Tab { None = 0, Size = 1, Scale = 2, Color = 3 }

    public void SetTexturePreview(Texture? texture)
    {
        // Null leaves the former picture in place and is only logged.
        if (texture == null) CrashReporter.Log($"[{nameof(CustomPatternEditorView)}] Preview texture is null.", LogSeverity.Log);
        else _previewImage.Texture = texture;
    }

    public void SetScale(float scale, string label) => _scaleSlider.SetSliderUpdate(scale, label);

    public void SetScaleRange(float min, float max) => _scaleSlider.SetValueRange(min, max);

    /// <summary>The picture beside it turns along.</summary>
    public void SetRotation(float value) => _previewImage.Node.LocalEuler = new(0, 0, -value);

    public void SetTint(float tint, string label) => _tintSlider.SetSliderUpdate(tint, label);

    public void SetTintRange(float min, float max) => _tintSlider.SetValueRange(min, max);

    public void SetSaturation(float saturation, string label) => _saturationSlider.SetSliderUpdate(saturation, label);

    public void SetSaturationRange(float min, float max) => _saturationSlider.SetValueRange(min, max);

    public void SetBrightness(float brightness, string label) => _brightnessSlider.SetSliderUpdate(brightness, label);

    public void SetBrightnessRange(float min, float max) => _brightnessSlider.SetValueRange(min, max);

    protected override void OnCreated()
    {
        _scaleSlider.UpdateSlider += value => OnScaleUpdated?.Invoke(value);
        _tintSlider.UpdateSlider += value => OnTintUpdated?.Invoke(value);
        _saturationSlider.UpdateSlider += value => OnSaturationUpdated?.Invoke(value);
        _brightnessSlider.UpdateSlider += value => OnBrightnessUpdated?.Invoke(value);
        _saveButton.Clicked.Add(() => OnSaveClicked?.Invoke());
        _cancelButton.Clicked.Add(() => AskToDiscardAsync().Forget());
        foreach (var button in _tabButtons) tabs.RegisterView(button);
        tabs.ItemClicked += Open;
    }

    protected override void OnEnabled()
    {
        // Open ignores a tab that is already selected. After a visit that ended on Size, the call
        // below would otherwise return without setting up the page.
        tabs.SelectedItem = Tab.None;
        Open(Tab.Size);
        ServiceManager.TryGet<GestureTracker>(this)?.GestureAction += OnGesture;
    }

    protected override void OnDisabled() => ServiceManager.TryGet<GestureTracker>(this)?.GestureAction -= OnGesture;

    private void Open(Tab tab)
    {
        if (tab == Tab.None || tab == tabs.SelectedItem) return;
        // Size is 1 and becomes 0, EditingSize; Color is 3 and becomes 2, EditingColor. None would
        // give -1, which the check above keeps out.
        currentState = (CustomPatternEditorViewState)(tab - 1);
        (_editSizeViewport.Node.IsActive, _editScaleViewport.Node.IsActive, _editColorViewport.Node.IsActive) =
            (tab == Tab.Size, tab == Tab.Scale, tab == Tab.Color);
        tabs.SelectedItem = tab;
    }

    private void OnGesture(string gesture, List<float>? values)
    {
        if (currentState != CustomPatternEditorViewState.EditingSize || values == null) return;
        // Needs at least one value and ignores further ones. The sign is turned: an angle of 15
        // goes out as -15, and SetRotation given -15 turns the picture by +15.
        if (gesture == nameof(RotateGesture) && values is [var angle, ..]) OnRotateGesture?.Invoke(-angle);
        else if (gesture == nameof(ZoomGesture) && values is [var factor, ..]) OnZooomGesture?.Invoke(factor);
        else if (gesture == nameof(PanGesture) && values is [var x, var y, ..]) OnPanGesture?.Invoke(x, y);
    }

    private async Task AskToDiscardAsync()
    {
        // The handlers hear of the cancel only if the answer is true; on false nothing is raised
        // and the editor stays as it is.
        if (await _discardWidget.AskAsync()) OnCancelClicked?.Invoke();
    }
}

/// <summary>
/// Closes the abstract TabButton over Tab, so that there is a type to create and to put into
/// _tabButtons.
/// </summary>
public sealed class CustomPatternTabButton : TabButton<CustomPatternEditorView.Tab>;
