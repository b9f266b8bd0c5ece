namespace Moxaris.Customization.Framework.Navigation;

/// <summary>A place in an editor that one can go to.</summary>
public interface INavigationNode
{
    /// <summary>Opens an editor of its own, with its own way back and its own history.</summary>
    bool IsRootNode { get; }

    /// <summary>Has a breadcrumb and can be gone back to. All others are leaves, which their parent remembers as last picked.</summary>
    bool IsStackable { get; }

    ICustomizationConfig? Config { get; }

    /// <summary>Where editing a picked item leads.</summary>
    INavigationNode? EditItemNode { get; }

    INavigationNode? CreateItemNode { get; }

    /// <summary>The nodes offered under this one, a button each. A new list at every call.</summary>
    List<INavigationNode> Children { get; }

    /// <summary>The node to visit when this one is asked for.</summary>
    INavigationNode? GetEvaluatedNode();
}
