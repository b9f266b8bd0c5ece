/*
 * Turns sliders, drags and two-finger gestures into events, and leaves it to the subscribers to
 * change the pattern. OnCreated forwards the sliders and the pad, while OnGesture gets its calls
 * from the GestureTracker as long as the view is enabled. EnableAttributeControls decides which
 * control shows, and with it whether gestures count. PatternPad tells when a drag is under way, so
 * that one movement isn't counted both as a drag and as a gesture.
 */
using System.Numerics;
using Moxaris.CustomWearables.View;
using Moxaris.Engine.Input;
using Moxaris.Engine.Text;
using Moxaris.UI.Gestures;

namespace Moxaris.Customization.Designer;

/// <summary>One control at a time for a pattern: its place, by fingers, or a slider.</summary>
public sealed class PatternCustomizationView : Component
{
    [Authored] public PatternSizeSliderView scaleSlider = null!;
    [Authored] public PatternSliderView hueSlider = null!;
    [Authored] public PatternSliderView saturationSlider = null!;
    [Authored] public PatternSliderView gainSlider = null!;
    [Authored] public RawImage _previewImage = null!;

    /// <summary>Gestures count while it is shown. On it, one finger is enough to move the pattern.</summary>
    [Authored] public PatternPad sizeView = null!;
    [Authored] public Text _infoText = null!;

    /// <summary>Spreading fingers are negative.</summary>
    public event Action<float>? OnZoomGesture;

    /// <summary>In degrees, clockwise as patterns are turned on the cloth.</summary>
    public event Action<float>? OnRotateGesture;

    /// <summary>In shares of the screen's height, opposite to the fingers.</summary>
    public event Action<Vector2>? OnPanGesture;

    public event Action<float>? ScaleUpdated;

    public event Action<float>? HueUpdated;

    public event Action<float>? SaturationUpdated;

    public event Action<float>? GainUpdated;

    /// <summary>
    /// None has no control. Size belongs to the pad and the others to a slider each.
    /// </summary>
    public enum Attribute { None = 0, Size = 1, Scale = 2, Hue = 3, Saturation = 4, Gain = 5 }

    /// <summary>
    /// An attribute missing here would leave EnableAttributeControls with nothing to show, and it
    /// would hide all the controls.
    /// </summary>
    private Dictionary<Attribute, Node> Controls => new()
    {
        [Attribute.Size] = sizeView.Node, [Attribute.Scale] = scaleSlider.Node, [Attribute.Hue] = hueSlider.Node,
        [Attribute.Saturation] = saturationSlider.Node, [Attribute.Gain] = gainSlider.Node,
    };

    public void SetScale(float value, string? label) => scaleSlider.SetSliderUpdate(value, label);

    public void SetHue(float value, string? label) => hueSlider.SetSliderUpdate(value, label);

    public void SetSaturation(float value, string? label) => saturationSlider.SetSliderUpdate(value, label);

    public void SetGain(float value, string? label) => gainSlider.SetSliderUpdate(value, label);

    public void SetScaleRange(float min, float max) => scaleSlider.SetValueRange(min, max);

    public void SetHueRange(float min, float max) => hueSlider.SetValueRange(min, max);

    public void SetSaturationRange(float min, float max) => saturationSlider.SetValueRange(min, max);

    public void SetGainRange(float min, float max) => gainSlider.SetValueRange(min, max);

    public void EnableAttributeControls(Attribute attribute, string displayName)
    {
        if (attribute == Attribute.None) return;
        // The keys differ, so just one control ends up active. Hiding the pad also makes OnGesture
        // ignore what fingers do.
        foreach (var (kind, control) in Controls) control.IsActive = kind == attribute;
        _infoText.Content = $"Edit Pattern - {displayName}";
    }

    public void SetActive(bool isActive) => Node.IsActive = isActive;

    public void SetTexturePreview(Texture? texture)
    {
        // The picture shown before stays when there is no new one.
        if (texture == null) CrashReporter.Log($"[{nameof(PatternCustomizationView)}] Preview texture is null.", LogSeverity.Log);
        else _previewImage.Texture = texture;
    }

    protected override void OnCreated()
    {
        // The lambdas look up the event when a slider moves, so those who subscribe after
        // OnCreated are heard too.
        scaleSlider.UpdateSlider += value => ScaleUpdated?.Invoke(value);
        hueSlider.UpdateSlider += value => HueUpdated?.Invoke(value);
        saturationSlider.UpdateSlider += value => SaturationUpdated?.Invoke(value);
        gainSlider.UpdateSlider += value => GainUpdated?.Invoke(value);
        // The minus makes it opposite to the finger: with a height of 1080, a drag of (54, 0) is
        // told as (-0.05, 0).
        sizeView.Dragged += way => OnPanGesture?.Invoke(-way / VirtualScreen.Height);
    }

    /// <summary>
    /// Without a tracker the two-finger gestures are missing, but pad and sliders go on working.
    /// </summary>
    protected override void OnEnabled() => ServiceManager.TryGet<GestureTracker>()?.GestureAction += OnGesture;

    protected override void OnDisabled() => ServiceManager.TryGet<GestureTracker>()?.GestureAction -= OnGesture;

    private void OnGesture(string gesture, List<float>? values)
    {
        // A drag on the pad is already told through Dragged; letting gestures in as well would
        // move the pattern twice.
        if (!sizeView.Node.IsActiveInHierarchy || sizeView.IsDragged || values == null) return;
        // Gestures are told apart by their type's name, and lists with too few numbers match no
        // branch. Only the angle changes its sign here.
        if (gesture == nameof(RotateGesture) && values is [var angle, ..]) OnRotateGesture?.Invoke(-angle);
        else if (gesture == nameof(ZoomGesture) && values is [var factor, ..]) OnZoomGesture?.Invoke(factor);
        else if (gesture == nameof(PanGesture) && values is [var x, var y, ..]) OnPanGesture?.Invoke(new Vector2(x, y) / VirtualScreen.Height);
    }
}

/// <summary>Tells how far a finger moves on it, in pixels, whichever others rest elsewhere. Two on it are a gesture of their own.</summary>
public sealed class PatternPad : Component, IBeginDrag, IDrag, IEndDrag, IPinch
{
    public event Action<Vector2>? Dragged;

    public bool IsDragged { get; private set; }

    public void OnBeginDrag(PointerEvent e) => IsDragged = true;

    public void OnDrag(PointerEvent e) => Dragged?.Invoke(e.Delta);

    public void OnEndDrag(PointerEvent e) => IsDragged = false;

    /// <summary>
    /// Left empty because zooming reaches the view through OnGesture.
    /// </summary>
    public void OnPinch(Vector2 middle, float spread) { }

    /// <summary>
    /// A pad hidden in the middle of a drag may not hear of its end. Left true, IsDragged would
    /// make OnGesture turn down later gestures.
    /// </summary>
    protected override void OnDisabled() => IsDragged = false;
}
