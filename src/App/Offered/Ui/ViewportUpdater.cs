namespace Moxaris.UI;

/// <summary>Keeps the lower edge of what it lies on above a row of headers, while these are there.</summary>
public sealed class ViewportUpdater : Component
{
    [Authored] public CollectionView headers = null!;
    [Authored] public float bottomWhenHeadersDisabled;

    /// <summary>Between the two.</summary>
    [Authored] public float offset;

    protected override void OnUpdate()
    {
        var isShown = headers.Collection is { Count: > 0 } && headers.Node.IsActiveInHierarchy;
        var (rect, bottom) = (Node.Rect!, isShown ? headers.RectTransform.OffsetMax.Y + offset : bottomWhenHeadersDisabled);
        if (rect.OffsetMin.Y != bottom) rect.OffsetMin = rect.OffsetMin with { Y = bottom };
    }
}
