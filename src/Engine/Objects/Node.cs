namespace Moxaris.Engine.Objects;

/// <summary>
/// An object of a scene: a name, a place in the tree, a placement in space, and the components that make it something.
/// </summary>
public sealed partial class Node : EngineObject
{
    private readonly List<Node> children = [];
    private readonly List<Component> components = [];
    private Node? parent;
    private Scene scene;
    private bool isActive;

    /// <summary>Makes an active node, under the parent or as a root of the active scene.</summary>
    public Node(string name, Node? parent = null, bool active = true)
    {
        Name = name;
        isActive = active;
        if (parent != null)
        {
            this.parent = parent;
            parent.children.Add(this);
            scene = parent.scene;
            Layer = parent.Layer;
        }
        else
        {
            scene = Scenes.Active;
            Scenes.AddRoot(this);
        }
        IsActiveInHierarchy = isActive && (parent?.IsActiveInHierarchy ?? true);
    }

    /// <summary>A node got another place among its siblings, or another parent.</summary>
    internal static event Action? TreeChanged;

    public Node? Parent => parent;

    public IReadOnlyList<Node> Children => children;

    public IReadOnlyList<Component> Components => components;

    public Scene Scene => parent?.Scene ?? scene;

    /// <summary>One of <see cref="Layers"/>; cameras draw the layers of their mask.</summary>
    public int Layer { get; set; }

    /// <summary>The node's own switch.</summary>
    public bool IsActive
    {
        get => isActive;
        set
        {
            if (isActive == value || IsDestroyed) return;
            isActive = value;
            RefreshActive();
        }
    }

    public bool IsActiveInHierarchy { get; private set; }

    public int SiblingIndex
    {
        get => parent?.children.IndexOf(this) ?? Scenes.Roots(scene).IndexOf(this);
        set
        {
            var siblings = parent?.children ?? Scenes.Roots(scene);
            siblings.Remove(this);
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
            TreeChanged?.Invoke();
            parent?.ChildrenChanged();
        }
    }

    public void MoveFirst() => SiblingIndex = 0;

    public void MoveLast() => SiblingIndex = int.MaxValue;

    /// <summary>Moves the node, with everything below, under another parent; null makes it a root.</summary>
    public void SetParent(Node? newParent, bool keepWorldPlacement = true)
    {
        if (parent == newParent) return;
        for (var above = newParent; above != null; above = above.parent)
            if (above == this) throw new InvalidOperationException($"\"{Name}\" can't be put below itself.");
        var (position, rotation, scale) = (Position, Rotation, LossyScale);
        var (oldParent, oldScene) = (parent, Scene);
        if (parent != null) parent.RemoveChild(this);
        else Scenes.RemoveRoot(this);
        parent = newParent;
        if (newParent != null)
        {
            newParent.children.Add(this);
        }
        else
        {
            scene = oldScene;
            Scenes.AddRoot(this);
        }
        MarkMoved();
        Rect?.NoteSize();
        TreeChanged?.Invoke();
        if (keepWorldPlacement)
        {
            SetPlacement(position, rotation);
            var above = newParent?.LossyScale ?? System.Numerics.Vector3.One;
            LocalScale = new(Ratio(scale.X, above.X), Ratio(scale.Y, above.Y), Ratio(scale.Z, above.Z));
        }
        oldParent?.ChildrenChanged();
        newParent?.ChildrenChanged();
        RefreshActive();

        static float Ratio(float part, float whole) => whole == 0 ? part : part / whole;
    }

    // Thousands of children go one by one, from either end.
    private void RemoveChild(Node child)
    {
        if (children[^1] == child) children.RemoveAt(children.Count - 1);
        else children.Remove(child);
    }

    internal void SetRootScene(Scene newScene)
    {
        Scenes.RemoveRoot(this);
        scene = newScene;
        Scenes.AddRoot(this);
    }

    private void ChildrenChanged() => Rect?.MarkForLayout();

    private void RefreshActive()
    {
        var active = isActive && (parent?.IsActiveInHierarchy ?? true) && !IsDestroyed;
        if (active == IsActiveInHierarchy) return;
        IsActiveInHierarchy = active;
        parent?.Rect?.MarkForLayout();
        // Hooks may add, move or destroy: go by what is there when its turn comes.
        foreach (var component in components.ToArray())
        {
            if (!active) component.StopRoutines();
            ComponentHooks.Refresh(component);
            if (IsActiveInHierarchy != active) return;
        }
        foreach (var child in children.ToArray())
        {
            if (child.parent == this) child.RefreshActive();
            if (IsActiveInHierarchy != active) return;
        }
    }

    protected override void OnDestroying()
    {
        // Disabled hooks of the whole tree run before its first destroyed hook.
        if (IsActiveInHierarchy)
        {
            isActive = false;
            RefreshActive();
        }
        foreach (var child in children.ToArray()) child.DestroyImmediate();
        foreach (var component in components.ToArray()) component.DestroyImmediate();
        if (parent != null)
        {
            parent.RemoveChild(this);
            parent.ChildrenChanged();
        }
        else
        {
            Scenes.RemoveRoot(this);
        }
    }
}

public static class Layers
{
    public const int Default = 0;
    public const int Ui = 5;
    public const int Avatar = 8;
    public const int Watermark = 12;
    public const int OffScreen = 13;
}
