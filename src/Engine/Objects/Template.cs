namespace Moxaris.Engine.Objects;

/// <summary>
/// A tree that is built once, under an inactive root where no hook runs, and copied wherever one is wanted.
/// </summary>
public sealed class Template(string name, Action<Node> build)
{
    private static Node? shelf;
    private Node? root;

    public string Name => name;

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
            var made = new Node(name, shelf);
            build(made);
            return root = made;
        }
    }

    /// <summary>Copies the tree. Created and enabled hooks run inside this call unless the copy ends up inactive.</summary>
    public Node Make(Node? parent = null) => Root.Copy(parent, name: name);

    /// <summary>Copies the tree and gives the component on its root.</summary>
    public T Make<T>(Node? parent = null) where T : class =>
        Make(parent).Get<T>() ?? throw new InvalidOperationException($"The template \"{name}\" has no {typeof(T).Name}.");
}

/// <summary>Settings that live for the whole run. <see cref="OnLoaded"/> runs after the fields are filled.</summary>
public abstract class DataAsset : EngineObject
{
    public virtual void OnLoaded() { }
}
