using Moxaris.Engine.Motion;

namespace Moxaris.UI.WheelPanelComponents;

/// <summary>
/// Draws the wheel's ground: an arc while the panel is low, flat when it is a page of its own. Between, it bends as the
/// panel moves. A line runs below the headers, another one below the carousel.
/// </summary>
public sealed class BackgroundController : Component
{
    private static readonly int bendAngle = PropertyId.Of("_BendAngle"), borderColor = PropertyId.Of("_BorderColor"),
        assetAreaColor = PropertyId.Of("_AssetAreaColor"), topBorder = PropertyId.Of("_TopBorder"), bottomBorder = PropertyId.Of("_BottomBorder"),
        corners = PropertyId.Of("_Corners");

    [Authored] public WheelPanel WheelPanel = null!;

    /// <summary>The strip behind the notch of the screen.</summary>
    [Authored] public Graphic NotchBackground = null!;

    /// <summary>How much is left of the bend when the panel is pulled down as far as it gives way.</summary>
    [Authored] public float MinElasticBlend = 0.8f;

    /// <summary>How much it bends when it is pulled up as far.</summary>
    [Authored] public float MaxElasticBlend = 0.2f;
    [Authored] public Curve TransitionCurve = Curve.EaseInOut;
    [Authored] public float BorderWidth = 1, BorderAlpha = 1, BorderSharpness = 0.5f;
    [Authored] public Color BorderColor = Color.Black, AssetsBackgroundColor = Color.Black, BackgroundColor = Color.Black;

    [Authored] private float radius = 1000;
    private RectTransform rect = null!;
    private Image image = null!;
    private Material? material;
    private float lastBend, lastBottomBorder, lastNotchHeight;
    private bool hasCorners;

    /// <summary>Of the arc at rest.</summary>
    public float Radius
    {
        get => radius;
        set
        {
            radius = value;
            RefreshBackground(lastBend, lastBottomBorder, lastNotchHeight);
        }
    }

    /// <summary>Infinite while it is flat.</summary>
    public float CurrentRadius { get; private set; }

    /// <summary>In a wide window, where the scene goes on beside it, it is a card like others.</summary>
    private static bool IsCard => Display.SceneWidth > 1;

    private float HiddenBorder => -2 * BorderWidth;

    private float CarouselBorder => WheelPanel.Panel.GetStateSize((int)WheelPanel.State.Carousel) - WheelPanel.HeaderHeight - WheelPanel.CarouselHeight;

    public void Initialise()
    {
        if (material != null) return;
        (rect, image) = (Node.Rect!, Get<Image>()!);
        image.Material = material = new(Shader.Get("Custom/WheelBackground"));
        WheelPanel.Panel.TransitionStarted += OnTransitionStarted;
        WheelPanel.Panel.TransitionUpdated += OnTransitionUpdated;
        WheelPanel.Panel.TransitionEnded += ShowState;
        ShowState(WheelPanel.Panel.State);
    }

    protected override void OnCreated() => Initialise();

    protected override void OnLateUpdate()
    {
        if (hasCorners != IsCard) RefreshBackground(lastBend, lastBottomBorder, lastNotchHeight);
    }

    protected override void OnDestroyed()
    {
        material?.Destroy();
        WheelPanel.Panel.TransitionStarted -= OnTransitionStarted;
        WheelPanel.Panel.TransitionUpdated -= OnTransitionUpdated;
        WheelPanel.Panel.TransitionEnded -= ShowState;
    }

    private void OnTransitionStarted(int start, int target) => ShowState(start);

    private void ShowState(int state)
    {
        switch ((WheelPanel.State)state)
        {
            case WheelPanel.State.Categories: RefreshBackground(1, HiddenBorder, 0); break;
            case WheelPanel.State.Carousel: RefreshBackground(1, CarouselBorder, 0); break;
            case WheelPanel.State.Grid: RefreshBackground(0, HiddenBorder, 0); break;
            case WheelPanel.State.FullScreenGrid: RefreshBackground(0, HiddenBorder, WheelPanel.NotchHeight); break;
        }
    }

    private void OnTransitionUpdated(int start, int target, float lerp)
    {
        var (panel, eased) = (WheelPanel.Panel, TransitionCurve.At(lerp));
        if (start < panel.MinState)
            RefreshBackground(1 - eased * (1 - MinElasticBlend),
                start == (int)WheelPanel.State.Categories ? CarouselBorder - panel.minElasticity * lerp : HiddenBorder, 0);
        else if (start >= panel.MaxState)
            RefreshBackground(eased * MaxElasticBlend, HiddenBorder, start == (int)WheelPanel.State.FullScreenGrid ? WheelPanel.NotchHeight : 0);
        else if (start == (int)WheelPanel.State.Categories) RefreshBackground(1, float.Lerp(HiddenBorder, CarouselBorder, Math.Clamp(lerp, 0, 1)), 0);
        else if (start == (int)WheelPanel.State.Carousel) RefreshBackground(1 - eased, float.Lerp(CarouselBorder, HiddenBorder, Math.Clamp(4 * lerp, 0, 1)), 0);
        else RefreshBackground(0, HiddenBorder, WheelPanel.NotchHeight * eased);
    }

    /// <param name="bend">1 is the whole arc.</param>
    /// <param name="border">How far the lower line is above the panel's lower edge.</param>
    private void RefreshBackground(float bend, float border, float notchHeight)
    {
        if (material == null) return;
        if (rect.Parent is { Size: var whole }) rect.SetSize(new(Math.Max(whole.X, whole.Y)));
        // The shader measures everything by the height.
        var height = rect.Size.Y;
        var unit = height == 0 ? 0 : 1 / height;
        var angle = height * bend / radius;
        material.SetFloat(bendAngle, float.IsFinite(angle) ? angle : 0);
        var halfWidth = unit * BorderWidth / 2;
        material.SetVector(topBorder, new(unit * WheelPanel.HeaderHeight, halfWidth, BorderAlpha, BorderSharpness));
        material.SetVector(bottomBorder, new(unit * (WheelPanel.Panel.Size - border), halfWidth, BorderAlpha, BorderSharpness));
        hasCorners = IsCard;
        var corner = hasCorners ? StyleSheet.CardCorner * (1 - notchHeight / WheelPanel.NotchHeight) : 0;
        material.SetVector(corners, new(unit * (rect.Parent?.Size.X ?? 0) / 2, unit * corner, 0, 0));
        material.SetColor(borderColor, BorderColor);
        material.SetColor(assetAreaColor, AssetsBackgroundColor);
        image.Color = NotchBackground.Color = BackgroundColor;
        NotchBackground.Rect.SetSize(1, notchHeight);
        CurrentRadius = bend > 0 ? radius / bend : float.PositiveInfinity;
        (lastBend, lastBottomBorder, lastNotchHeight) = (bend, border, notchHeight);
    }
}
