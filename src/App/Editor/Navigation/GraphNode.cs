namespace Moxaris.Customization.Framework.Navigation;

/// <summary>A node that leads to others through ports, which go by their names and keep the order of their connections.</summary>
public abstract class GraphNode : DataAsset
{
    private readonly Dictionary<string, List<GraphNode>> ports = [];

    /// <summary>By whichever port.</summary>
    public IEnumerable<GraphNode> Connected => ports.Values.SelectMany(nodes => nodes);

    public IReadOnlyList<GraphNode> ConnectedTo(string port) => ports.GetValueOrDefault(port) ?? [];

    public void Connect(string port, params IEnumerable<GraphNode> nodes)
    {
        if (!ports.TryGetValue(port, out var connected)) ports[port] = connected = [];
        if (!TakesMany(port)) connected.Clear();
        connected.AddRange(nodes);
        Link();
    }

    public void Disconnect(string port, GraphNode node)
    {
        if (ports.GetValueOrDefault(port)?.Remove(node) == true) OnRemoveConnection(port);
    }

    /// <summary>Derives where the node leads from what its ports are connected to.</summary>
    public abstract void Link();

    public override void OnLoaded() => Link();

    /// <summary>Any other port leads to one node, and a new connection takes the place of the old one.</summary>
    protected virtual bool TakesMany(string port) => false;

    protected virtual void OnRemoveConnection(string port) => Link();
}
