using System.Numerics;
using Moxaris.Engine.Motion;

namespace Moxaris.Customization.Framework;

/// <summary>One part of an editor's view, which slides by its pivot and fades.</summary>
[AuthoredRecord]
public class CustomizerViewComponents
{
    public RectTransform Rect = null!;
    public CanvasGroup Group = null!;

    public Node Node => Rect.Node;

    public float Height => Rect.SizeDelta.Y;

    public void KillTweens()
    {
        Rect.KillTweens();
        Group.KillTweens();
    }
}

/// <summary>A part whose old content leaves, as a picture, while the new one comes.</summary>
[AuthoredRecord]
public sealed class SwappableCustomizerViewComponent : CustomizerViewComponents
{
    /// <summary>Where the picture is: behind the part on the way back, in front of it on the way on.</summary>
    public RectTransform backSwapLayer = null!;
    public RectTransform frontSwapLayer = null!;

    /// <summary>The pivot's height while the part is in view, and when it is out of it above and below.</summary>
    public float inYPivot;
    public float outTopYPivot;
    public float outBottomYPivot;
}

/// <summary>A piece of the editor's background.</summary>
public sealed class CustomizerBackgroundElement : Component
{
    [Authored] public Graphic _bg = null!;

    public async Task AnimateColor(Color targetColor, float duration, Ease ease, bool immediate)
    {
        _bg.KillTweens();
        if (immediate) _bg.Color = targetColor;
        else await _bg.TweenColor(targetColor, duration).With(ease);
    }
}

/// <summary>
/// What was to be seen of a part, after its content is gone. It keeps the pictures in it from being released.
/// </summary>
internal sealed class PartPicture : IDisposable
{
    private readonly List<IDisposable> kept = [];

    public PartPicture(CustomizerViewComponents part, RectTransform layer)
    {
        Node = part.Node.CopyPicture(layer.Node);
        foreach (var graphic in Node.GetAllBelow<Graphic>())
        {
            if (graphic is Image { Sprite: { } sprite } && ReferencedResourcesTracker.TryGetNewReference(sprite, out var keptSprite)) kept.Add(keptSprite);
            if (graphic is RawImage { Texture: { } texture } && ReferencedResourcesTracker.TryGetNewReference(texture, out var keptTexture))
                kept.Add(keptTexture);
        }
    }

    public Node Node { get; }

    public void Dispose()
    {
        Node.Destroy();
        foreach (var reference in kept) reference.Dispose();
    }
}
