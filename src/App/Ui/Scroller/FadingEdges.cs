using System.Numerics;

namespace Moxaris.UI.Scroller;

/// <summary>What scrolls sideways on this node fades out at the edges beyond which there is more of it.</summary>
public sealed class FadingEdges : Component
{
    private const float Reach = 24;

    private ScrollView scroll = null!;
    private RectMask mask = null!;

    protected override void OnCreated() => (scroll, mask) = (Get<ScrollView>()!, Get<RectMask>()!);

    protected override void OnLateUpdate()
    {
        var hidden = Math.Max(scroll.Content!.Size.X - Node.Rect!.Size.X, 0);
        var passed = Math.Clamp(scroll.HorizontalPosition, 0, 1) * hidden;
        mask.Fade = Vector2.Min(new(passed, hidden - passed), new(Reach));
    }
}
