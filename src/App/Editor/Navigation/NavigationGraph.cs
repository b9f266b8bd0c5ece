namespace Moxaris.Customization.Framework.Navigation;

/// <summary>An editor as data: its steps, and which leads to which.</summary>
public sealed class NavigationGraph : DataAsset
{
    public List<GraphNode> nodes = [];

    private NavigationRootNode? root;

    public INavigationNode? GetRootNode() => root ??= nodes.OfType<NavigationRootNode>().FirstOrDefault();

    public void Link()
    {
        foreach (var node in nodes) node.Link();
    }
}
