using System.Numerics;
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Framework;

/// <summary>What stands on a drawer fades out before the screen's upper edge would cut it off.</summary>
public sealed class NeedsRoom : Component
{
    private CanvasGroup group = null!;

    protected override void OnCreated() => group = Node.GetOrAdd<CanvasGroup>();

    protected override void OnLateUpdate()
    {
        var room = VirtualScreen.Height - Node.ToWorldPoint(new Vector3(0, Node.Rect!.Rect.Max.Y, 0)).Y;
        group.Alpha = Math.Clamp(room / StyleSheet.Gap, 0, 1);
        group.IsInteractable = group.BlocksHits = group.Alpha > 0;
    }
}
