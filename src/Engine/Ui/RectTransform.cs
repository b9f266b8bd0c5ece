using System.Numerics;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Ui;

/// <summary>A rectangle in the local coordinates of its node.</summary>
public readonly record struct Rect(Vector2 Min, Vector2 Size)
{
    public Vector2 Max => Min + Size;

    public Vector2 Center => Min + Size / 2;

    public float Width => Size.X;

    public float Height => Size.Y;

    public bool Contains(Vector2 point) =>
        point.X >= Min.X && point.Y >= Min.Y && point.X < Min.X + Size.X && point.Y < Min.Y + Size.Y;

    /// <summary>What both cover; of no size when that is nothing.</summary>
    public Rect Intersect(Rect other)
    {
        var min = Vector2.Max(Min, other.Min);
        return new(min, Vector2.Max(Vector2.Min(Max, other.Max) - min, Vector2.Zero));
    }

    /// <summary>What holds both; one of no size adds nothing.</summary>
    public Rect Union(Rect other)
    {
        if (other.Size == Vector2.Zero) return this;
        if (Size == Vector2.Zero) return other;
        var min = Vector2.Min(Min, other.Min);
        return new(min, Vector2.Max(Max, other.Max) - min);
    }
}

/// <summary>
/// Places a node of the user interface: its edges hang at two anchors of the parent's rectangle, and its pivot is the
/// node's origin. Changing the pivot moves the rectangle while the anchored position stays.
/// </summary>
public sealed class RectTransform : Component
{
    [Authored] private Vector2 anchorMin = new(0.5f), anchorMax = new(0.5f), pivot = new(0.5f);
    [Authored] private Vector2 anchoredPosition, sizeDelta = new(100);
    [Authored] private float depth;
    private Vector2 lastSize = new(float.NaN), reportedSize = new(float.NaN);

    public Vector2 AnchorMin { get => anchorMin; set => Set(ref anchorMin, value); }

    public Vector2 AnchorMax { get => anchorMax; set => Set(ref anchorMax, value); }

    public Vector2 Pivot { get => pivot; set => Set(ref pivot, value); }

    /// <summary>Where the pivot is, seen from the anchors.</summary>
    public Vector2 AnchoredPosition { get => anchoredPosition; set => Set(ref anchoredPosition, value); }

    /// <summary>The size beyond what the anchors span.</summary>
    public Vector2 SizeDelta { get => sizeDelta; set => Set(ref sizeDelta, value); }

    /// <summary>The lower left corner, seen from the lower left anchor.</summary>
    public Vector2 OffsetMin
    {
        get => anchoredPosition - sizeDelta * pivot;
        set
        {
            var change = value - OffsetMin;
            SizeDelta -= change;
            AnchoredPosition += change * (Vector2.One - pivot);
        }
    }

    /// <summary>The upper right corner, seen from the upper right anchor.</summary>
    public Vector2 OffsetMax
    {
        get => anchoredPosition + sizeDelta * (Vector2.One - pivot);
        set
        {
            var change = value - OffsetMax;
            SizeDelta += change;
            AnchoredPosition += change * pivot;
        }
    }

    public Vector2 Size => ParentSize * (anchorMax - anchorMin) + sizeDelta;

    /// <summary>The rectangle as the node's own coordinates see it, current after any change.</summary>
    public Rect Rect
    {
        get
        {
            var size = Size;
            return new(-pivot * size, size);
        }
    }

    public RectTransform? Parent => Node.Parent?.Rect;

    /// <summary>Fires after the size changed, while the node is active.</summary>
    public event Action? SizeChanged;

    internal Vector3 LocalPosition
    {
        get => new(AnchorPoint + anchoredPosition, depth);
        set
        {
            depth = value.Z;
            Set(ref anchoredPosition, new Vector2(value.X, value.Y) - AnchorPoint);
            Node.MarkMoved();
        }
    }

    // The point between the anchors that the pivot refers to, in the parent's coordinates.
    private Vector2 AnchorPoint =>
        Parent is { } parent ? (anchorMin + (anchorMax - anchorMin) * pivot - parent.pivot) * parent.Size : Vector2.Zero;

    private Vector2 ParentSize => Parent?.Size ?? Vector2.Zero;

    /// <summary>Sets the size on one axis (0 is x, 1 is y) and keeps the anchors.</summary>
    public void SetSize(int axis, float size)
    {
        var delta = sizeDelta;
        delta[axis] = size - ParentSize[axis] * (anchorMax[axis] - anchorMin[axis]);
        SizeDelta = delta;
    }

    public void SetSize(Vector2 size)
    {
        SetSize(0, size.X);
        SetSize(1, size.Y);
    }

    /// <summary>Fills the parent, leaving these margins.</summary>
    public RectTransform Fill(float left = 0, float top = 0, float right = 0, float bottom = 0)
    {
        (AnchorMin, AnchorMax) = (Vector2.Zero, Vector2.One);
        (OffsetMin, OffsetMax) = (new(left, bottom), new(-right, -top));
        return this;
    }

    /// <summary>As wide as the parent but for a margin on both sides, so far below its upper edge.</summary>
    public void HangFromTop(float distance, float height, float beside = 0)
    {
        (AnchorMin, AnchorMax, Pivot) = (new(0, 1), Vector2.One, new(0.5f, 1));
        (SizeDelta, AnchoredPosition) = (new(-2 * beside, height), new(0, -distance));
    }

    /// <summary>As wide as the parent but for a margin on both sides, so far above its lower edge.</summary>
    public void StandOnBottom(float distance, float height, float beside = 0)
    {
        (AnchorMin, AnchorMax, Pivot) = (Vector2.Zero, Vector2.UnitX, new(0.5f, 0));
        (SizeDelta, AnchoredPosition) = (new(-2 * beside, height), new(0, distance));
    }

    /// <summary>Holds that point of the rectangle, such as a corner, at the same point of the parent, moved by so much.</summary>
    public void Pin(Vector2 point, Vector2 shift = default)
    {
        (AnchorMin, AnchorMax, Pivot) = (point, point, point);
        AnchoredPosition = shift;
    }

    /// <summary>Bottom left, top left, top right, bottom right.</summary>
    public void GetWorldCorners(Span<Vector3> corners)
    {
        var (rect, matrix) = (Rect, Node.WorldMatrix);
        corners[0] = Vector3.Transform(new Vector3(rect.Min, 0), matrix);
        corners[1] = Vector3.Transform(new Vector3(rect.Min.X, rect.Max.Y, 0), matrix);
        corners[2] = Vector3.Transform(new Vector3(rect.Max, 0), matrix);
        corners[3] = Vector3.Transform(new Vector3(rect.Max.X, rect.Min.Y, 0), matrix);
    }

    /// <summary>
    /// From pixels of the screen, or of the target of the camera that draws the canvas, to the node's coordinates;
    /// also outside the rectangle. Null when the rectangle is seen edge-on.
    /// </summary>
    public Vector2? ToLocal(Vector2 pixel, ICanvasCamera? camera = null)
    {
        if (camera != null) return ToLocalThrough(camera, pixel);
        var m = Node.WorldMatrix;
        var area = m.M11 * m.M22 - m.M12 * m.M21;
        if (area == 0) return null;
        var (x, y) = (pixel.X - m.M41, pixel.Y - m.M42);
        return new((x * m.M22 - y * m.M21) / area, (y * m.M11 - x * m.M12) / area);
    }

    /// <summary>How far that part must move to be seen in this rectangle, with a little of what comes after it.</summary>
    public Vector2 WayInside(Node part)
    {
        const float Next = 40;
        var (seen, rect, toHere) = (Rect, part.Rect!.Rect, part.WorldMatrix * Node.InverseWorldMatrix);
        var (min, max) = (Vector2.Transform(rect.Min, toHere) - new Vector2(Next), Vector2.Transform(rect.Max, toHere) + new Vector2(Next));
        var way = Vector2.Zero;
        for (var axis = 0; axis < 2; axis++)
        {
            if (max[axis] > seen.Max[axis]) way[axis] = seen.Max[axis] - max[axis];
            // What is larger than this is seen from its beginning, which is above or to the left.
            if (min[axis] < seen.Min[axis] && (way[axis] == 0 || axis == 0)) way[axis] = seen.Min[axis] - min[axis];
        }
        return way;
    }

    public bool Contains(Vector2 pixel, ICanvasCamera? camera = null) => ToLocal(pixel, camera) is { } local && Rect.Contains(local);

    // Where the camera's ray through the pixel meets the rectangle's plane.
    private Vector2? ToLocalThrough(ICanvasCamera camera, Vector2 pixel)
    {
        var toLocal = camera.Node.WorldMatrix * Node.InverseWorldMatrix;
        Vector3 near = At(1), far = At(2);
        var depth = far.Z - near.Z;
        if (MathF.Abs(depth) < 1e-6f) return null;
        var hit = near - (far - near) * (near.Z / depth);
        return new(hit.X, hit.Y);

        Vector3 At(float distance) =>
            Vector3.Transform(new Vector3((pixel / camera.PixelSize - new Vector2(0.5f)) * camera.ViewSizeAt(distance), distance), toLocal);
    }

    /// <summary>Has the layout of this rectangle and of the groups above it done anew in this frame.</summary>
    public void MarkForLayout() => Layout.Mark(this);

    protected internal override void OnAttached() => Changed();

    protected internal override void OnEnabled() => ReportSize();

    /// <summary>Done by a layout group: the distance of the near edge from the parent's left or top, and the size.</summary>
    internal void Place(int axis, float start, float size)
    {
        var corner = axis;
        var position = axis == 0 ? start + size * pivot.X : -start - size * (1 - pivot.Y);
        if (anchorMin[axis] == corner && anchorMax[axis] == corner && anchoredPosition[axis] == position && sizeDelta[axis] == size) return;
        anchorMin[axis] = anchorMax[axis] = corner;
        (anchoredPosition[axis], sizeDelta[axis]) = (position, size);
        Layout.IsPlacing = true;
        Changed();
        Layout.IsPlacing = false;
    }

    private void Set(ref Vector2 field, Vector2 value)
    {
        if (field == value) return;
        field = value;
        if (Node != null) Changed();
    }

    private void Changed()
    {
        Node.MarkMoved();
        NoteSize();
    }

    // Everything that hangs at this rectangle's edges changes with it.
    internal void NoteSize()
    {
        var size = Size;
        if (size == lastSize) return;
        lastSize = size;
        ReportSize();
        foreach (var child in Node.Children)
        {
            if (child.Rect == null) continue;
            child.MarkMoved();
            child.Rect.NoteSize();
        }
    }

    // What changed while the node was inactive is told when it becomes active.
    private void ReportSize()
    {
        if (!Node.IsActiveInHierarchy || lastSize == reportedSize) return;
        reportedSize = lastSize;
        MarkForLayout();
        var isPlacing = Layout.IsPlacing;
        Layout.IsPlacing = false;
        SizeChanged?.Invoke();
        Layout.IsPlacing = isPlacing;
    }
}
