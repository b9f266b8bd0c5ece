using Moxaris.Engine.Motion;

namespace Moxaris.UI;

/// <summary>Lets a part grow and fade into its place whenever it appears.</summary>
public sealed class Entrance : Component
{
    protected override void OnEnabled()
    {
        var group = Node.GetOrAdd<CanvasGroup>();
        (group.Alpha, Node.LocalScale) = (0, new(0.9f));
        group.TweenAlpha(1, StyleSheet.Quick);
        Node.TweenScale(1, StyleSheet.Quick);
    }

    protected override void OnDisabled()
    {
        Get<CanvasGroup>()!.KillTweens();
        Node.KillTweens();
    }
}
