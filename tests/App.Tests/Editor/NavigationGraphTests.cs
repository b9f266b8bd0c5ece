/*
 * Checks how navigation nodes keep their connections and how a graph finds its root. Nodes are
 * joined through named ports: one port holds many children in order, another a single node. Switch
 * is a small evaluation node whose next node a test can set, to follow a chain of them.
 */
using Moxaris.Customization.Framework.Navigation;

namespace Moxaris.App.Tests.Editor;

public sealed class NavigationGraphTests : AppTest
{
    private readonly NavigationNode a = new() { Name = "A" }, b = new() { Name = "B" }, c = new() { Name = "C" };

    [Fact]
    public void Children_keep_their_order_when_connections_change_and_new_ones_come_last()
    {
        var node = new NavigationNode();
        node.Connect("childNodes", a, b);
        node.Disconnect("childNodes", a);
        node.Connect("childNodes", c, a);
        Assert.Equal([b, c, a], node.Children);
        node.Children.Clear();
        // The list that was cleared is not the node's own, so its three children are still there.
        Assert.Equal(3, node.Children.Count);
        node.Disconnect("childNodes", b);
        Assert.Equal([c, a], node.Children);
    }

    [Fact]
    public void A_port_for_one_node_leads_to_the_latest()
    {
        var node = new NavigationNode();
        node.Connect("editItemNode", a);
        node.Connect("editItemNode", b);
        Assert.Equal(b, node.EditItemNode);
        node.Disconnect("editItemNode", b);
        // The earlier node doesn't come back, since the later one had replaced it.
        Assert.Null(node.EditItemNode);
    }

    [Fact]
    public void The_root_loses_children_that_are_disconnected()
    {
        var root = new NavigationRootNode();
        root.Connect("childNodes", a, b);
        root.Disconnect("childNodes", a);
        Assert.Equal([b], root.Children);
        root.Disconnect("childNodes", b);
        Assert.Empty(root.Children);
    }

    [Fact]
    public void A_node_that_stands_for_others_is_followed_to_the_end()
    {
        var inner = new Switch { Next = a };
        var outer = new Switch { Next = inner };
        a.Connect("childNodes", b);
        // From outer to inner to a: the answer is the first node that doesn't stand for another,
        // and the children are those of that node.
        Assert.Equal(a, outer.GetEvaluatedNode());
        Assert.Equal([b], outer.Children);
        inner.Next = null;
        // When the end of the chain is missing, the whole chain leads nowhere, and outer has
        // neither children nor a place on the way.
        Assert.Null(outer.GetEvaluatedNode());
        Assert.False(outer.IsStackable);
        Assert.Empty(outer.Children);
    }

    [Fact]
    public void A_graph_finds_its_root_as_soon_as_it_has_one()
    {
        var graph = new NavigationGraph { nodes = [a] };
        Assert.Null(graph.GetRootNode());
        var root = new NavigationRootNode();
        graph.nodes.Add(root);
        Assert.Equal(root, graph.GetRootNode());
    }

    private sealed class Switch : NavigationEvaluationNode
    {
        public INavigationNode? Next { get; set; }

        public override INavigationNode? EvaluateAndGetNext() => Next;

        public override void Link() { }
    }
}
