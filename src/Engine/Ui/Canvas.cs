using System.Numerics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Ui;

public enum CanvasMode
{
    /// <summary>Over everything else. World position = virtual pixel, from the lower left corner.</summary>
    Overlay,

    /// <summary>Fills the view of one camera at a distance, so that things can stand before and behind it.</summary>
    Camera,
}

/// <summary>What a canvas needs of the camera that draws it.</summary>
public interface ICanvasCamera
{
    Node Node { get; }

    /// <summary>Of the screen or texture that it draws to.</summary>
    Vector2 PixelSize { get; }

    /// <summary>Width and height of what it sees at that distance before it.</summary>
    Vector2 ViewSizeAt(float distance);
}

/// <summary>
/// Draws the graphics below it in tree order, the last one on top. One below another keeps its place in that order
/// unless <see cref="OverridesSorting"/> is on.
/// </summary>
public sealed class Canvas : Component, IDrawingPart
{
    internal static readonly List<Canvas> Active = [];

    [Authored] private CanvasMode mode;
    [Authored] private ICanvasCamera? camera;
    [Authored] private float planeDistance = 100;
    [Authored] private int sortingOrder;
    [Authored] private bool overridesSorting;

    public CanvasMode Mode
    {
        get => mode;
        set
        {
            mode = value;
            Changed();
        }
    }

    /// <summary>Draws a canvas of <see cref="CanvasMode.Camera"/>; without one it is an overlay.</summary>
    public ICanvasCamera? Camera
    {
        get
        {
            var root = Root;
            return root.mode == CanvasMode.Camera && root.camera is not EngineObject { IsDestroyed: true } ? root.camera : null;
        }
        set
        {
            camera = value;
            Changed();
        }
    }

    public float PlaneDistance
    {
        get => planeDistance;
        set
        {
            planeDistance = value;
            Changed();
        }
    }

    /// <summary>Higher ones are drawn later. Counts on roots and where <see cref="OverridesSorting"/> is on.</summary>
    public int SortingOrder
    {
        get => sortingOrder;
        set
        {
            if (sortingOrder == value) return;
            sortingOrder = value;
            DrawingOrder.MarkChanged();
        }
    }

    public bool OverridesSorting
    {
        get => overridesSorting;
        set
        {
            if (overridesSorting == value) return;
            overridesSorting = value;
            DrawingOrder.MarkChanged();
        }
    }

    public Canvas Root
    {
        get
        {
            var root = this;
            for (var node = Node.Parent; node != null; node = node.Parent)
                if (node.Get<Canvas>() is { } above) root = above;
            return root;
        }
    }

    public bool IsRoot => Node.Parent?.GetAbove<Canvas>() == null;

    /// <summary>Of the screen, or of what the camera draws to.</summary>
    public Vector2 PixelSize => Camera?.PixelSize ?? VirtualScreen.Size;

    /// <summary>Pixels for each canvas unit.</summary>
    public float ScaleFactor
    {
        get
        {
            if (Root.Node.Get<CanvasScaler>() is not { Enabled: true } scaler) return 1;
            var ratio = PixelSize / scaler.ReferenceResolution;
            return Math.Min(ratio.X, ratio.Y);
        }
    }

    /// <summary>Brings world points to pixels of the screen or of the camera's target.</summary>
    public Matrix4x4 WorldToPixels
    {
        get
        {
            var root = Root;
            return root.Camera == null ? Matrix4x4.Identity
                : root.Node.InverseWorldMatrix * Matrix4x4.CreateScale(root.ScaleFactor) * Matrix4x4.CreateTranslation((PixelSize / 2).WithZ());
        }
    }

    /// <summary>Makes a canvas that fills the virtual phone and receives pointers.</summary>
    public static Canvas Make(string name, Node? parent = null, int sortingOrder = 0)
    {
        var node = new Node(name, parent);
        node.Add<CanvasScaler>();
        node.Add<CanvasRaycaster>();
        return node.Add<Canvas>(canvas => canvas.sortingOrder = sortingOrder);
    }

    /// <summary>Brings the root canvases in line with their screens and cameras.</summary>
    internal static void FitAll()
    {
        foreach (var canvas in Active) canvas.Fit();
    }

    /// <summary>The same for those of one camera, which may have moved since, or draws into something of another size for once.</summary>
    internal static void FitTo(ICanvasCamera camera)
    {
        foreach (var canvas in Active)
            if (canvas.mode == CanvasMode.Camera && canvas.camera == camera) canvas.Fit();
    }

    protected internal override void OnAttached()
    {
        if (Node.Rect == null) Node.Add<RectTransform>();
        Fit();
    }

    protected internal override void OnEnabled()
    {
        Active.Add(this);
        Fit();
    }

    protected internal override void OnDisabled() => Active.Remove(this);

    private void Changed()
    {
        if (Node == null) return;
        Fit();
        DrawingOrder.MarkChanged();
    }

    // A root follows its screen or camera; any other canvas is placed like every rectangle. In a template it doesn't
    // know yet which of them it will be.
    private void Fit()
    {
        if (!IsRoot || !Node.IsActiveInHierarchy) return;
        var rect = Node.Rect!;
        var scale = ScaleFactor;
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = new(0.5f);
        rect.SizeDelta = PixelSize / scale;
        if (Camera is { } viewer)
        {
            Node.SetPlacement(viewer.Node.ToWorldPoint(new(0, 0, planeDistance)), viewer.Node.Rotation);
            scale = viewer.ViewSizeAt(planeDistance).Y / rect.SizeDelta.Y;
        }
        else
        {
            Node.SetPlacement((VirtualScreen.Size / 2).WithZ(), Quaternion.Identity);
        }
        Node.LocalScale = new Vector3(scale) / (Node.Parent?.LossyScale ?? Vector3.One);
    }
}

/// <summary>Gives the canvas on its node units of its own, as many as fit into the reference resolution.</summary>
public sealed class CanvasScaler : Component
{
    [Authored] public Vector2 ReferenceResolution { get; set; } = VirtualScreen.ReferenceResolution;
}

/// <summary>Lets pointers reach the graphics of the canvas on its node. A canvas without one gets no hits.</summary>
public sealed class CanvasRaycaster : Component, IDrawingPart;
