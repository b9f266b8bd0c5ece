using System.Numerics;
using Moxaris.Engine.Input;

namespace Moxaris.UI.Widgets;

/// <summary>Lets people choose a colour.</summary>
public interface IColorPicker
{
    /// <summary>Setting it tells the listeners.</summary>
    Color Color { get; set; }

    event Action<Color>? ColorUpdated;

    void SetColorWithoutNotify(Color color);
}

/// <summary>A round handle filled with the colour that it stands on.</summary>
public sealed class ColorHandle : Component
{
    public const float DefaultHandleSize = 30, DefaultFillRatio = 0.75f;

    [Authored] public RectTransform? handleRect;
    [Authored] public RectTransform? fillRect;
    [Authored] public Panel? fillImage;
    [Authored] public float handleSize = DefaultHandleSize;
    [Authored] public float fillRatio = DefaultFillRatio;

    private bool initialized;

    public float HandleSize
    {
        set
        {
            handleSize = value;
            Resize();
        }
    }

    public float FillRatio
    {
        set
        {
            fillRatio = value;
            Resize();
        }
    }

    /// <summary>From the lower left corner of what it moves over.</summary>
    public Vector2 AnchoredPosition { set => handleRect!.AnchoredPosition = value; }

    public Color FillColor { set => fillImage!.Color = value; }

    public void Initialize()
    {
        if (initialized) return;
        initialized = true;
        handleRect ??= Node.Rect!;
        fillRect ??= Node.Children[0].Rect!;
        fillImage ??= Node.Children[0].Get<Panel>()!;
        handleRect.AnchorMin = handleRect.AnchorMax = Vector2.Zero;
        Resize();
    }

    protected override void OnCreated() => Initialize();

    private void Resize()
    {
        handleRect!.SizeDelta = new(handleSize);
        fillRect!.SizeDelta = new(handleSize * fillRatio);
        fillImage!.CornerRadius = handleSize * fillRatio / 2;
    }
}

/// <summary>Tells where on a rectangle the finger is, from 0 to 1 on both axes.</summary>
public sealed class PointerHandler2D : Component, IPointerDown, IPotentialDrag, IDrag, IArrowKeys
{
    /// <summary>How far an arrow key goes.</summary>
    private const float KeyStep = 0.02f;

    [Authored] public RectTransform? targetRectTransform;

    [Authored] public Listeners<Vector2> onValueChanged { get; private set; } = new();

    /// <summary>Whoever shows another place sets it, so that fingers and keys go on from there.</summary>
    public Vector2 NormalizedPosition { get; set; }

    public void OnPointerDown(PointerEvent e) => Follow(e);

    public void OnPotentialDrag(PointerEvent e) => e.DragsAtOnce = true;

    public void OnDrag(PointerEvent e) => Follow(e);

    public bool OnArrow(Vector2 way)
    {
        MoveTo(NormalizedPosition + way * KeyStep);
        return true;
    }

    private void Follow(PointerEvent e)
    {
        var target = targetRectTransform ?? Node.Rect!;
        if (!Enabled || target.ToLocal(e.Position) is not { } local) return;
        MoveTo((local - target.Rect.Min) / target.Rect.Size);
    }

    private void MoveTo(Vector2 position)
    {
        position = Vector2.Clamp(position, Vector2.Zero, Vector2.One);
        if (Vector2.DistanceSquared(position, NormalizedPosition) < 1e-10f) return;
        NormalizedPosition = position;
        onValueChanged.Invoke(position);
    }
}
