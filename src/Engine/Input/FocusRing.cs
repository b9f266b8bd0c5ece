using System.Numerics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Input;

/// <summary>The line around what has the focus, while keys are used. Fields mark themselves.</summary>
public static class FocusRing
{
    private const float Width = 2, Distance = 2, UsualCorner = 12;

    /// <summary>Above all that programs show.</summary>
    private const int Order = 5000;

    private static Panel? ring;

    public static Color Color { get; set; } = Color.Black;

    /// <summary>Follows what has the focus, once all things have their places.</summary>
    internal static void Follow()
    {
        var marked = KeyFocus.IsMarked && Pointers.Selected is { } node && node.Get<InputField>() == null && KeyStops.IsPressable(node) ? node : null;
        if (marked == null)
        {
            if (ring.IsAlive()) ring.Enabled = false;
            return;
        }
        if (!ring.IsAlive()) ring = Make();
        ring.Enabled = true;
        Span<Vector3> corners = stackalloc Vector3[4];
        KeyStops.ShapeOf(marked).GetWorldCorners(corners);
        var canvas = ring.Node.Parent!;
        var (low, high) = (canvas.ToLocalPoint(corners[0]).Xy() - new Vector2(Width + Distance),
            canvas.ToLocalPoint(corners[2]).Xy() + new Vector2(Width + Distance));
        // What reaches to the edge of the screen is marked inside it.
        var screen = canvas.Rect!.Rect;
        (low, high) = (Vector2.Max(low, screen.Min + new Vector2(Distance)), Vector2.Min(high, screen.Max - new Vector2(Distance)));
        (ring.Rect.AnchoredPosition, ring.Rect.SizeDelta) = ((low + high) / 2, high - low);
        ring.CornerRadius = CornerOf(marked) + Width + Distance;
        ring.BorderColor = Color;
    }

    internal static void Reset() => ring = null;

    private static Panel Make()
    {
        var canvas = Canvas.Make("FocusRing", sortingOrder: Order);
        return new Node("Ring", canvas.Node).Add<Panel>(set => (set.Color, set.BorderWidth, set.IsHitTarget) = (Color.Clear, Width, false));
    }

    // Of the face of a button, which may lie below it.
    private static float CornerOf(Node node)
    {
        var size = node.Rect!.Size;
        return node.GetAllBelow<Panel>().Find(panel => panel.Rect.Size.X > size.X * 0.8f && panel.Rect.Size.Y > size.Y * 0.8f)?.CornerRadius ?? UsualCorner;
    }
}
