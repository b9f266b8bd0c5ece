using Moxaris.Engine.Motion;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Ui.Look;

/// <summary>Lets a part grow and fade into its place whenever it appears.</summary>
public sealed class Entrance : Component
{
    protected override void OnEnabled()
    {
        var group = Node.GetOrAdd<CanvasGroup>();
        (group.Alpha, Node.LocalScale) = (0, new(0.9f));
        group.TweenAlpha(1, Look.Quick);
        Node.TweenScale(1, Look.Quick);
    }

    protected override void OnDisabled()
    {
        Get<CanvasGroup>()!.KillTweens();
        Node.KillTweens();
    }
}
