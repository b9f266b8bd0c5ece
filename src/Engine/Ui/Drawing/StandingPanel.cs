using System.Numerics;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Ui;

/// <summary>
/// A panel that stands on the lower edge of the phone, as wide as that. In a wide window it is a card: beside it goes on what lies behind it.
/// </summary>
public sealed class StandingPanel : Component
{
    private static readonly List<StandingPanel> shown = [];

    /// <summary>How much of the phone's height they hide together.</summary>
    internal static float Top => shown.Count == 0 ? 0 : Math.Clamp(shown.Max(panel => panel.TopPixel) / VirtualScreen.Height, 0, 1);

    private float TopPixel
    {
        get
        {
            Span<Vector3> corners = stackalloc Vector3[4];
            Node.Rect!.GetWorldCorners(corners);
            return corners[1].Y;
        }
    }

    protected internal override void OnEnabled() => shown.Add(this);

    protected internal override void OnDisabled() => shown.Remove(this);
}
