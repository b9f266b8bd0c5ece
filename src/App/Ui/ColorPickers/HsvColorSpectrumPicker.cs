/*
 * Picks a colour with a hue slider and an area whose two axes are saturation and brightness.
 * HsvColorSpectrumPicker owns the hue and passes it to SvPicker, which owns the other two parts,
 * paints the area and places its handle. Input comes up through the slider's Changed and
 * SvPicker's OnValueChanged, and ends in Notify; a colour set from code goes down the other way,
 * without moving the slider loudly. Both parts must be initialised before a colour is set.
 */
using System.Numerics;

namespace Moxaris.UI.Widgets;

/// <summary>The hue's slider and its handle.</summary>
public sealed class HuePicker : Component
{
    [Authored] public Slider slider = null!;
    [Authored] public ColorHandle colorHandle = null!;

    public Slider Slider => slider;

    public ColorHandle ColorHandle => colorHandle;

    public bool Interactable { get => slider.Interactable; set => slider.Interactable = value; }

    public void Initialize()
    {
        (slider.Min, slider.Max) = (0, 1);
        colorHandle.Initialize();
    }
}

/// <summary>An area of all saturations and brightnesses of one hue.</summary>
public sealed class SvPicker : Component
{
    [Authored] public PointerHandler2D pointerHandler2D = null!;
    [Authored] public RawImage Area = null!;
    [Authored] public ColorHandle colorHandle = null!;
    [Authored] public RectTransform panelRect = null!;
    /// <summary>
    /// X is the lowest and Y the highest value. X must not exceed Y, because Math.Clamp throws
    /// then.
    /// </summary>
    [Authored] public Vector2 saturationRange = new(0, 1);
    [Authored] public Vector2 brightnessRange = new(0, 1);
    /// <summary>
    /// Written directly, these move no handle and paint nothing; the properties do that.
    /// </summary>
    [Authored] public float hue, saturation, brightness;

    /// <summary>
    /// Null until the area first has a size. It is made once, and later paintings replace its
    /// content.
    /// </summary>
    private Texture? sourceTexture;

    public event Action<float, float>? OnValueChanged;

    public ColorHandle ColorHandle => colorHandle;

    public int Width => (int)panelRect.Rect.Width;

    public int Height => (int)panelRect.Rect.Height;

    public float Hue
    {
        // Repaints the whole area even if the hue is the same. The picker relies on that after a
        // change of size, so a shortcut for equal values would leave the old picture.
        set
        {
            hue = Math.Clamp(value, 0, 1);
            UpdateSourceTexture();
            UpdateHandleFillColor();
        }
    }

    public float Saturation
    {
        get => saturation;
        set
        {
            saturation = Math.Clamp(value, saturationRange.X, saturationRange.Y);
            UpdateHandlePosition();
        }
    }

    public float Brightness
    {
        // An authored value may lie outside the range, so it is brought inside on reading too.
        get => Math.Clamp(brightness, brightnessRange.X, brightnessRange.Y);
        set
        {
            brightness = Math.Clamp(value, brightnessRange.X, brightnessRange.Y);
            UpdateHandlePosition();
        }
    }

    public bool Interactable { get => pointerHandler2D.Enabled; set => pointerHandler2D.Enabled = value; }

    public void Initialize()
    {
        colorHandle.Initialize();
        UpdateHandlePosition();
    }

    /// <summary>Paints the area anew when its hue or size changed.</summary>
    public void UpdateSourceTexture()
    {
        // Before the first layout there is nothing to paint. The picker calls again when the size
        // changes.
        if (Width <= 0 || Height <= 0) return;
        if (sourceTexture == null) Area.Texture = sourceTexture = GenerateSvTexture();
        else sourceTexture.Replace(Width, Height, Paint());
    }

    /// <summary>
    /// Needs a width and height above 0, which UpdateSourceTexture checks first. The texture isn't
    /// stored here, so whoever calls this has to keep and destroy it.
    /// </summary>
    public Texture GenerateSvTexture() => new(Width, Height, Paint(), "SaturationAndBrightness") { Wrap = WrapMode.Clamp };

    public void UpdateHandlePosition()
    {
        // The handle's place is a share of the panel's size, so it has to be worked out again when
        // that changes: a share of 0.5 is 100 in a width of 200, but 150 in one of 300.
        var place = new Vector2(Share(saturation, saturationRange), Share(brightness, brightnessRange));
        (pointerHandler2D.NormalizedPosition, colorHandle.AnchoredPosition) = (place, panelRect.Rect.Size * place);
        UpdateHandleFillColor();

        // In a range from 0.5 to 1, a value of 0.75 gives 0.5. A range without extent gives 0
        // instead of a division by zero.
        static float Share(float value, Vector2 range) => range.Y > range.X ? Math.Clamp((value - range.X) / (range.Y - range.X), 0, 1) : 0;
    }

    public void UpdateHandleFillColor() => colorHandle.FillColor = Color.FromHsv(hue, saturation, brightness);

    protected override void OnEnabled() => pointerHandler2D.onValueChanged.Add(OnPointerMoved);

    protected override void OnDisabled() => pointerHandler2D.onValueChanged.RemoveAll();

    protected override void OnDestroyed() => sourceTexture?.Destroy();

    private void OnPointerMoved(Vector2 position)
    {
        // This already writes a place with the old brightness back to the pointer handler. The
        // position is a copy, so the next line still reads the new one.
        Saturation = float.Lerp(saturationRange.X, saturationRange.Y, position.X);
        Brightness = float.Lerp(brightnessRange.X, brightnessRange.Y, position.Y);
        OnValueChanged?.Invoke(saturation, Brightness);
    }

    private byte[] Paint()
    {
        var (width, height) = (Width, Height);
        var pixels = new byte[width * height * 4];
        // All colours of a hue lie between its pure colour, white and black.
        var pure = Color.FromHsv(hue, 1, 1).ToVector4();
        for (var y = 0; y < height; y++)
        {
            // Row 0 has the lowest brightness and column 0 the lowest saturation.
            var value = float.Lerp(brightnessRange.X, brightnessRange.Y, (float)y / height);
            for (var x = 0; x < width; x++)
            {
                // Saturation leads from white to the pure colour, and brightness darkens the
                // result. For red with both at 0.5, that is (1, 0.5, 0.5), halved and times 255:
                // 127.5, 63.75, 63.75. Adding 0.5 before the cast rounds this to 128, 64, 64. The
                // alpha is darkened as well, so 255 is written in its place.
                var color = Vector4.Lerp(Vector4.One, pure, float.Lerp(saturationRange.X, saturationRange.Y, (float)x / width)) * value * 255;
                var at = (y * width + x) * 4;
                (pixels[at], pixels[at + 1], pixels[at + 2], pixels[at + 3]) = ((byte)(color.X + 0.5f), (byte)(color.Y + 0.5f), (byte)(color.Z + 0.5f), 255);
            }
        }
        return pixels;
    }
}

/// <summary>A hue slider beside the area of its colours.</summary>
public sealed class HsvColorSpectrumPicker : Component, IColorPicker
{
    [Authored] public RectTransform rectTransfrom = null!;
    [Authored] public HuePicker huePicker = null!;
    [Authored] public SvPicker svPicker = null!;
    [Authored] public float handleSize = ColorHandle.DefaultHandleSize;
    [Authored] public float handleFillRatio = ColorHandle.DefaultFillRatio;
    [Authored] public Color defaultColor = Color.White;

    private float hue;

    public event Action<Color>? ColorUpdated;

    [Authored] public Listeners<Color> colorSelected { get; private set; } = new();

    public Color Color
    {
        get => Color.FromHsv(hue, svPicker.Saturation, svPicker.Brightness);
        set
        {
            SetColorWithoutNotify(value);
            // Sends the colour rebuilt from the parts, which can differ from the one given if the
            // area's ranges cut it.
            Notify();
        }
    }

    public bool Interactable
    {
        get => svPicker.Interactable && huePicker.Interactable;
        set => (svPicker.Interactable, huePicker.Interactable) = (value, value);
    }

    public RectTransform GetRectTransform() => rectTransfrom;

    /// <summary>A grey takes the hue to its beginning.</summary>
    public void SetColorWithoutNotify(Color color)
    {
        (hue, var saturation, var brightness) = color.ToHsv();
        (svPicker.Saturation, svPicker.Brightness) = (saturation, brightness);
        // Silently, or OnHueChanged would notify, which this method promises not to do.
        huePicker.Slider.SetSilently(hue);
        UpdateHandleColors();
    }

    protected override void OnCreated()
    {
        // The slider needs its limits of 0 and 1 before the default colour sets its value.
        huePicker.Initialize();
        svPicker.Initialize();
        foreach (var handle in (ColorHandle[])[huePicker.ColorHandle, svPicker.ColorHandle])
            (handle.HandleSize, handle.FillRatio) = (handleSize, handleFillRatio);
        SetColorWithoutNotify(defaultColor);
        Notify();
        // The area has its size only after the first layout.
        svPicker.panelRect.SizeChanged += UpdateAll;
    }

    protected override void OnEnabled()
    {
        huePicker.Slider.Changed.Add(OnHueChanged);
        svPicker.OnValueChanged += OnSvChanged;
    }

    protected override void OnDisabled()
    {
        huePicker.Slider.Changed.Remove(OnHueChanged);
        svPicker.OnValueChanged -= OnSvChanged;
    }

    private void OnHueChanged(float value)
    {
        hue = Math.Clamp(value, 0, 1);
        UpdateHandleColors();
        Notify();
    }

    private void OnSvChanged(float saturation, float brightness)
    {
        // The area has already stored both values and coloured its own handle, so Color is up to
        // date. The hue is unchanged, so nothing is repainted.
        huePicker.ColorHandle.FillColor = Color;
        Notify();
    }

    private void UpdateHandleColors()
    {
        huePicker.ColorHandle.FillColor = Color;
        // Also repaints the area and colours its handle, so it comes after saturation and
        // brightness are set.
        svPicker.Hue = hue;
    }

    private void UpdateAll()
    {
        svPicker.UpdateHandlePosition();
        UpdateHandleColors();
    }

    private void Notify()
    {
        var color = Color;
        ColorUpdated?.Invoke(color);
        colorSelected.Invoke(color);
    }
}
