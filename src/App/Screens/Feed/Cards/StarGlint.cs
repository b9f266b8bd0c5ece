/*
 * Fades a star in over 0.3 seconds and out again, while it grows through the whole 0.6.
 */
using Moxaris.Engine.Motion;

namespace Moxaris.SocialFeeds;

/// <summary>A star that flashes up and is gone.</summary>
public sealed class StarGlint : Component
{
    private const float HalfTime = 0.3f;

    [Authored] public Graphic _star = null!;

    public void Play()
    {
        // Otherwise an earlier run's tweens would work against the new start.
        _star.KillTweens();
        Node.KillTweens();
        (_star.Color, Node.LocalScale) = (_star.Color.WithAlpha(0), new(0.3f));
        _star.TweenAlpha(1, HalfTime).OnCompleted(() => _star.TweenAlpha(0, HalfTime));
        Node.TweenScale(1, 2 * HalfTime);
    }
}
