namespace Moxaris.Customization.Framework.Navigation;

/// <summary>
/// Writes a graph down as its table of contents. A place has places below it and a way back; a page is a leaf, where
/// something is edited; an editor within the editor is left as a whole.
/// </summary>
public static class Contents
{
    private const CustomizerViewFlags Parts = CustomizerViewFlags.NavBar | CustomizerViewFlags.ActionBar | CustomizerViewFlags.Breadcrumbs;

    private static readonly ActionBarFlags usualActions = new CustomizerViewConfig().actionBarFlags;

    /// <summary>
    /// A step or its source, with what is given here and the services that it names in its constructor. Those that only few
    /// need are a <see cref="Lazy{T}"/> there, as all steps of an editor are made when it opens.
    /// </summary>
    public static T New<T>(params object[] given) where T : DataAsset => ServiceManager.Make<T>(given);

    public static NavigationGraph Graph(string name, CustomizationControllerBase? step, params BaseNavigationNode[] children)
    {
        var root = new NavigationRootNode { Name = name, customizationConfig = Config(name, null, step, 0) };
        root.Connect(nameof(root.childNodes), children);
        var nodes = new List<GraphNode> { root };
        // All that can be reached.
        for (var i = 0; i < nodes.Count; i++) nodes.AddRange(nodes[i].Connected.Distinct().Except(nodes));
        return new() { Name = name, nodes = nodes };
    }

    /// <param name="icon">One of the icon family; only words without it.</param>
    public static NavigationNode Place(string name, string? icon, params BaseNavigationNode[] children) =>
        Node(name, icon, null, 0).With(children);

    /// <param name="step">Runs when somebody comes, such as to lead on to one of the places.</param>
    public static NavigationNode Place(string name, string? icon, CustomizationControllerBase step, params BaseNavigationNode[] children) =>
        Node(name, icon, step, 0).With(children);

    /// <param name="height">What the step needs above the bar.</param>
    public static NavigationNode Page(string name, string? icon, CustomizationControllerBase step, float height = 0)
    {
        var node = Node(name, icon, step, height);
        node.isStackable = false;
        return node;
    }

    public static NavigationNode Editor(string name, string? icon, CustomizationControllerBase? step, params BaseNavigationNode[] children)
    {
        var node = Node(name, icon, step, 0).With(children);
        node.isRootNode = true;
        return node;
    }

    /// <summary>Where a picked item is edited, and where a new one is made.</summary>
    public static NavigationNode Leading(this NavigationNode node, BaseNavigationNode? toEdit = null, BaseNavigationNode? toCreate = null)
    {
        if (toEdit != null) node.Connect(nameof(node.editItemNode), toEdit);
        if (toCreate != null) node.Connect(nameof(node.createItemNode), toCreate);
        return node;
    }

    /// <summary>Shows these parts of the editor, whatever the step's height.</summary>
    public static NavigationNode Showing(this NavigationNode node, CustomizerViewFlags parts)
    {
        node.customizationConfig!._viewConfig.customizerViewFlags = parts;
        return node;
    }

    /// <summary>Offers these actions in place of the usual ones, here and below.</summary>
    public static NavigationNode Offering(this NavigationNode node, ActionBarFlags actions)
    {
        node.customizationConfig!._viewConfig.actionBarFlags = actions;
        foreach (var child in node.childNodes.OfType<NavigationNode>()) child.Offering(actions);
        return node;
    }

    /// <summary>Everywhere where nothing else is offered.</summary>
    public static NavigationGraph Offering(this NavigationGraph graph, ActionBarFlags actions)
    {
        foreach (var node in graph.nodes.OfType<INavigationNode>())
            if (node.Config?.CustomizerViewConfig is { } view && view.actionBarFlags == usualActions) view.actionBarFlags = actions;
        return graph;
    }

    private static NavigationNode With(this NavigationNode node, BaseNavigationNode[] children)
    {
        node.Connect(nameof(node.childNodes), children);
        return node;
    }

    private static NavigationNode Node(string name, string? icon, CustomizationControllerBase? step, float height) =>
        new() { Name = name, customizationConfig = Config(name, icon, step, height) };

    private static CustomizationConfig Config(string name, string? icon, CustomizationControllerBase? step, float height) => new()
    {
        Name = name,
        breadcrumbName = name,
        _customizationController = step,
        _viewConfig = new()
        {
            navBarButtonName = name,
            icon = icon == null ? null : Icon.ToSprite(icon),
            customizerViewFlags = height > 0 ? Parts | CustomizerViewFlags.CustomizationEditor : Parts,
            customizationEditorHeight = height,
        },
    };
}
