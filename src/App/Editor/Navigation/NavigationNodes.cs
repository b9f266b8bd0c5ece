/*
 * Turns the connections of a graph's ports into the steps that navigation walks through. Link
 * reads the ports, named after the fields they fill, and Connect, Disconnect and OnLoaded bring it
 * about, so the fields follow the ports. The root isn't a BaseNavigationNode, so a connection to
 * it is dropped and no step has it as child, edit or create node. Evaluation nodes hold no target
 * and pass each question on to the node they currently choose.
 */
namespace Moxaris.Customization.Framework.Navigation;

/// <summary>All nodes but the root.</summary>
public abstract class BaseNavigationNode : GraphNode, INavigationNode
{
    public abstract bool IsRootNode { get; }

    public abstract bool IsStackable { get; }

    public abstract ICustomizationConfig? Config { get; }

    public abstract INavigationNode? EditItemNode { get; }

    public abstract INavigationNode? CreateItemNode { get; }

    public abstract List<INavigationNode> Children { get; }

    public abstract INavigationNode? GetEvaluatedNode();
}

/// <summary>A step of an editor, and where it leads.</summary>
public sealed class NavigationNode : BaseNavigationNode
{
    public bool isRootNode;
    public bool isStackable = true;
    public CustomizationConfig? customizationConfig;
    public BaseNavigationNode? editItemNode;
    public BaseNavigationNode? createItemNode;
    public List<BaseNavigationNode> childNodes = [];

    public override bool IsRootNode => isRootNode;

    public override bool IsStackable => isStackable;

    public override ICustomizationConfig? Config => customizationConfig;

    public override INavigationNode? EditItemNode => editItemNode;

    public override INavigationNode? CreateItemNode => createItemNode;

    /// <summary>
    /// A copy, so callers may change the list without touching childNodes. Evaluation nodes in it
    /// are not resolved yet.
    /// </summary>
    public override List<INavigationNode> Children => [.. childNodes];

    public override INavigationNode GetEvaluatedNode() => this;

    /// <summary>Children keep their order, and new ones come last.</summary>
    public override void Link()
    {
        BaseNavigationNode[] connected = [.. ConnectedTo(nameof(childNodes)).OfType<BaseNavigationNode>()];
        // Intersect keeps the order of childNodes, Except that of the connections: children A, B,
        // C with C, A, D connected become A, C, D. With nothing connected the list stays, so
        // children set directly on the field survive.
        if (connected.Length > 0) childNodes = [.. childNodes.Intersect(connected), .. connected.Except(childNodes)];
        // Unlike the children, this becomes null when its port is empty. SingleOrDefault throws on
        // two nodes, so a single Connect call must not pass several to this port.
        editItemNode = ConnectedTo(nameof(editItemNode)).SingleOrDefault() as BaseNavigationNode;
        createItemNode = ConnectedTo(nameof(createItemNode)).SingleOrDefault() as BaseNavigationNode;
    }

    protected override bool TakesMany(string port) => port == nameof(childNodes);
}

/// <summary>Where an editor begins.</summary>
public sealed class NavigationRootNode : GraphNode, INavigationNode
{
    public CustomizationConfig? customizationConfig;
    public BaseNavigationNode? editItemNode;
    public BaseNavigationNode? createItemNode;
    public List<BaseNavigationNode> childNodes = [];

    public bool IsRootNode => true;

    public bool IsStackable => true;

    public ICustomizationConfig? Config => customizationConfig;

    public INavigationNode? EditItemNode => editItemNode;

    public INavigationNode? CreateItemNode => createItemNode;

    public List<INavigationNode> Children => [.. childNodes];

    public INavigationNode GetEvaluatedNode() => this;

    public override void Link()
    {
        BaseNavigationNode[] connected = [.. ConnectedTo(nameof(childNodes)).OfType<BaseNavigationNode>()];
        // Here the order of the connections counts, not the earlier order of the children.
        if (connected.Length > 0) childNodes = [.. connected];
        editItemNode = ConnectedTo(nameof(editItemNode)).SingleOrDefault() as BaseNavigationNode;
        createItemNode = ConnectedTo(nameof(createItemNode)).SingleOrDefault() as BaseNavigationNode;
    }

    protected override bool TakesMany(string port) => port == nameof(childNodes);

    protected override void OnRemoveConnection(string port)
    {
        // Link leaves the children alone when nothing is connected, so without this the last one
        // removed would stay. Those still connected come back through Link.
        if (port == nameof(childNodes)) childNodes.Clear();
        Link();
    }
}

/// <summary>Stands for another node, which it chooses anew whenever it is asked.</summary>
public abstract class NavigationEvaluationNode : BaseNavigationNode
{
    /// <summary>
    /// Evaluates at each read, so two properties read in a row may answer for different nodes.
    /// </summary>
    public INavigationNode? _EvaluatedNode => GetEvaluatedNode();

    public override bool IsRootNode => _EvaluatedNode?.IsRootNode ?? false;

    public override bool IsStackable => _EvaluatedNode?.IsStackable ?? false;

    public override ICustomizationConfig? Config => _EvaluatedNode?.Config;

    public override INavigationNode? EditItemNode => _EvaluatedNode?.EditItemNode;

    public override INavigationNode? CreateItemNode => _EvaluatedNode?.CreateItemNode;

    public override List<INavigationNode> Children => _EvaluatedNode?.Children ?? [];

    /// <summary>The one that this node stands for now; it may stand for another one in turn.</summary>
    public abstract INavigationNode? EvaluateAndGetNext();

    /// <summary>
    /// Follows the chain until a node that is no evaluation node, or null. The chain must end:
    /// evaluation nodes that lead to each other would loop forever.
    /// </summary>
    public override INavigationNode? GetEvaluatedNode()
    {
        var next = EvaluateAndGetNext();
        while (next is NavigationEvaluationNode evaluation) next = evaluation.EvaluateAndGetNext();
        return next;
    }
}
