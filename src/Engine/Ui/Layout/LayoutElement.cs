using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Ui;

/// <summary>Says what size a child wants in the layout group above, whatever its content.</summary>
public sealed class LayoutElement : Component
{
    [Authored] private float preferredWidth = -1, preferredHeight = -1, flexibility;
    [Authored] private bool isIgnored;

    /// <summary>Below zero, the content decides.</summary>
    public float PreferredWidth { get => preferredWidth; set => Set(ref preferredWidth, value); }

    /// <inheritdoc cref="PreferredWidth"/>
    public float PreferredHeight { get => preferredHeight; set => Set(ref preferredHeight, value); }

    /// <summary>Its share of the room that a row or column has left over, or lacks. Zero keeps the preferred size.</summary>
    public float Flexibility { get => flexibility; set => Set(ref flexibility, value); }

    /// <summary>The group neither places this child nor leaves room for it.</summary>
    public bool IsIgnored { get => isIgnored; set => Set(ref isIgnored, value); }

    internal float Preferred(int axis) => axis == 0 ? preferredWidth : preferredHeight;

    protected internal override void OnEnabled() => Node.Rect?.MarkForLayout();

    protected internal override void OnDisabled() => Node.Rect?.MarkForLayout();

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        Node?.Rect?.MarkForLayout();
    }
}

/// <summary>Makes its rectangle as large as its text or layout group needs. Switched off, it keeps the size.</summary>
public sealed class SizeFitter : Component
{
    [Authored] private bool fitsWidth, fitsHeight;

    public bool FitsWidth { get => fitsWidth; set => Set(ref fitsWidth, value); }

    public bool FitsHeight { get => fitsHeight; set => Set(ref fitsHeight, value); }

    internal void Fit(int axis)
    {
        if ((axis == 0 ? fitsWidth : fitsHeight) && Layout.WishOf(Node.Rect!, axis) is { } size) Node.Rect!.SetSize(axis, size);
    }

    protected internal override void OnEnabled() => Node.Rect?.MarkForLayout();

    private void Set(ref bool field, bool value)
    {
        field = value;
        Node?.Rect?.MarkForLayout();
    }
}
