using Moxaris.Apps;
using Moxaris.Engine.Text;

namespace Moxaris.Developer.Tools;

/// <summary>Shows and hides the canvas that it stands on, and is known to the developer menu.</summary>
public sealed class ToggleFPSDisplay : Component
{
    private Canvas? canvas;

    public void Toggle()
    {
        if (canvas != null) canvas.Enabled = !canvas.Enabled;
    }

    protected override void OnEnabled()
    {
        canvas = Get<Canvas>();
        MoxarisSceneContext.Context.DevToolsStateService.FPSDisplay = this;
    }

    protected override void OnDisabled() => canvas = null;

    protected override void OnStart()
    {
        if (canvas != null) canvas.Enabled = false;
    }
}

/// <summary>Pictures a second, and the longest frame of that second. It takes no touches.</summary>
public sealed class FrameRateDisplay : Component
{
    private const int Order = 990;

    private Canvas canvas = null!;
    private Text label = null!;
    private int pictures;
    private float since, longest;

    public static void AddToScene()
    {
        var canvas = Canvas.Make("FrameRate", sortingOrder: Order);
        var pill = new Area(canvas.Node, StyleSheet.Dark).Row("Pill", alignment: ChildAlignment.MiddleCenter);
        (pill.Rect.AnchorMin, pill.Rect.AnchorMax, pill.Rect.Pivot) = (new(0, 1), new(0, 1), new(0, 1));
        (pill.Rect.SizeDelta, pill.Rect.AnchoredPosition) = (new(120, 28), new(StyleSheet.Gap, -StyleSheet.Gap));
        pill.Node.Add<Panel>(set => (set.Color, set.CornerRadius, set.IsHitTarget) = (pill.Colors.Raised, 14, false));
        var text = pill.Label("Text", "", StyleSheet.Caption);
        text.IsTabular = true;
        pill.Node.Add<FrameRateDisplay>(set => (set.canvas, set.label) = (canvas, text));
        canvas.Node.Add<ToggleFPSDisplay>();
    }

    protected override void OnUpdate()
    {
        if (!canvas.Enabled) return;
        if (FrameLoop.DrawsFrames) pictures++;
        longest = Math.Max(longest, Clock.UnscaledDelta);
        if (Clock.RealTime - since < 1) return;
        // The one picture that this text itself wanted doesn't count: at rest, the screen stays at rest.
        if (pictures > 1 || label.Content.Length == 0) label.Content = $"{pictures} fps, {longest * 1000:0} ms";
        (pictures, longest, since) = (0, 0, Clock.RealTime);
    }
}
