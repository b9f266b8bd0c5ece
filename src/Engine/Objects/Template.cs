namespace Moxaris.Engine.Objects;

/// <summary>
/// A tree that is built once, under an inactive root where no hook runs, and copied wherever one is wanted.
/// </summary>
public sealed class Template : EngineObject
{
    private static Node? shelf;
    private readonly Action<Node> build;
    private Node? root;

    public Template(string name, Action<Node> build) => (Name, this.build) = (name, build);

    /// <summary>The built tree itself, for reading; it never becomes active.</summary>
    public Node Root
    {
        get
        {
            if (root.IsAlive()) return root;
            if (!shelf.IsAlive())
            {
                shelf = new Node("Templates", null, active: false);
                Scenes.Keep(shelf);
            }
            // Kept only when it is whole.
            var made = new Node(Name, shelf);
            build(made);
            return root = made;
        }
    }

    /// <summary>Copies the tree. Created and enabled hooks run inside this call unless the copy ends up inactive.</summary>
    public Node Make(Node? parent = null) => Root.Copy(parent, name: Name);

    /// <summary>Copies the tree and gives the component on its root.</summary>
    public T Make<T>(Node? parent = null) where T : class =>
        Make(parent).Get<T>() ?? throw new InvalidOperationException($"The template \"{Name}\" has no {typeof(T).Name}.");

    /// <summary>Copies stay.</summary>
    protected override void OnDestroying() => root?.DestroyImmediate();
}

/// <summary>Settings that live for the whole run. <see cref="OnLoaded"/> runs after the fields are filled.</summary>
public abstract class DataAsset : EngineObject
{
    public virtual void OnLoaded() { }
}
