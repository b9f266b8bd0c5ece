using System.Collections;
using System.Numerics;

namespace Moxaris.UI.Widgets;

/// <summary>A place for a picture that is still being made: it shows that, and then the picture.</summary>
public sealed class RenderPreview : Component
{
    [Authored] public RectTransform RenderingGroupRectTransform = null!;
    [Authored] public CanvasGroup RenderingGroupCanvasGroup = null!;
    [Authored] public RectTransform RenderedGroupRectTransform = null!;
    [Authored] public CanvasGroup RenderedGroupCanvasGroup = null!;
    [Authored] public RectTransform RenderedImageRectTransform = null!;
    [Authored] public Image RenderedImage = null!;
    [Authored] public float TransitionDuration;

    /// <summary>The part of the transition in which the one group goes.</summary>
    [Authored] public Vector2 RenderingGroupTimeScale = new(0, 0.5f);

    /// <summary>The part of the transition in which the other comes.</summary>
    [Authored] public Vector2 RenderedGroupTimeScale = new(0.5f, 1);
    [Authored] public float renderingGroupScaleFactor = 0.95f;
    [Authored] public float renderedImageScaleFactor = 1.1f;

    private bool isRendering;
    private Routine? playingAnimation;

    public bool isAnimating => playingAnimation is { IsRunning: true };

    public void SetStateRendering()
    {
        if (isRendering) return;
        StopAnimating();
        isRendering = true;
        Show(rendering: 1, rendered: 0);
        RenderedGroupRectTransform.Node.IsActive = false;
        RenderingGroupRectTransform.Node.IsActive = true;
    }

    public void SetStateRendered(Texture renderedImage)
    {
        if (!isRendering) return;
        StopAnimating();
        isRendering = false;
        RenderedImage.Sprite = new(renderedImage);
        playingAnimation = StartRoutine(Transition());
    }

    /// <summary>There will be no picture.</summary>
    public void SetStateEmpty()
    {
        StopAnimating();
        isRendering = false;
        RenderingGroupRectTransform.Node.IsActive = RenderedGroupRectTransform.Node.IsActive = false;
    }

    public void StopAnimating() => playingAnimation?.Stop();

    private IEnumerator Transition()
    {
        RenderedGroupRectTransform.Node.IsActive = true;
        RenderingGroupRectTransform.Node.IsActive = true;
        for (var t = 0f; ;)
        {
            t = TransitionDuration > 0 ? Math.Clamp(t + Clock.Delta / TransitionDuration, 0, 1) : 1;
            Show(1 - PartOf(RenderingGroupTimeScale, t), PartOf(RenderedGroupTimeScale, t));
            if (t >= 1) yield break;
            yield return null;
        }
    }

    private void Show(float rendering, float rendered)
    {
        (RenderingGroupCanvasGroup.Alpha, RenderedGroupCanvasGroup.Alpha) = (rendering, rendered);
        RenderingGroupRectTransform.Node.LocalScale = new(1 + (1 - rendering) * (renderingGroupScaleFactor - 1));
        RenderedImageRectTransform.Node.LocalScale = new(renderedImageScaleFactor + rendered * (1 - renderedImageScaleFactor));
    }

    private static float PartOf(Vector2 span, float t) =>
        span.X == span.Y ? 0 : Math.Clamp((t - span.X) / (span.Y - span.X), 0, 1);
}
