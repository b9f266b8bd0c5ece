using System.Numerics;

namespace Moxaris.CustomWearables.View;

/// <summary>Moves four handles at the edges of a picture.</summary>
public sealed class CustomPatternTexturePreview : Component
{
    [Authored] public RectTransform _left = null!, _right = null!, _top = null!, _bottom = null!;

    private static readonly Vector2 size = new(92);
    private const float PanFactor = 0.1f;

    /// <summary>Up and down, the handles stay at the picture.</summary>
    public void Pan(Vector2 delta)
    {
        var way = delta * PanFactor;
        if (delta.LengthSquared() < 1e-10f || (way.Y > 0 ? way.Y + _top.AnchoredPosition.Y > size.Y : way.Y + _bottom.AnchoredPosition.Y < 0)) return;
        foreach (var side in (RectTransform[])[_left, _right]) side.AnchoredPosition += way with { Y = 0 };
        foreach (var side in (RectTransform[])[_top, _bottom]) side.AnchoredPosition += way with { X = 0 };
    }

    /// <summary>The handles keep their distance.</summary>
    public void Zoom(float factor) { }
}
