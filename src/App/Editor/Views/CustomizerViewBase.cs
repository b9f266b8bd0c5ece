using Moxaris.Customization.Framework.Actions;
using Moxaris.Customization.Framework.Navigation;

namespace Moxaris.Customization.Framework;

/// <summary>
/// What the user sees of an editor. The shell hides it when it is created, initialises it when editing starts, moves and
/// configures it at each node, and disposes it at the end; it may be initialised again then.
/// </summary>
public abstract class CustomizerViewBase : Component
{
    [Authored] public NavBar _navBar = null!;
    [Authored] public ActionBar _actionBar = null!;

    public ActionBar ActionBar => _actionBar;

    public NavBar NavBar => _navBar;

    public abstract void Initialize(Customizer customizer);

    /// <summary>Hides every part.</summary>
    /// <param name="backgroundColor">The view's own when it is left out.</param>
    public abstract Task AnimateOut(bool immediate, Color? backgroundColor);

    /// <summary>Begins at once to move into the layout of a node. A newer call takes over from one that still runs.</summary>
    public abstract Task GetNodeTransitionAnimation(CustomizerViewFlags viewFlags, float customizationEditorHeight, bool navOptionsChanged,
        bool isGoingBack, bool immediate, Color? backgroundColor);

    /// <param name="resolvedNode">The node whose step is shown.</param>
    /// <param name="requestedNode">The node that was asked for, which may stand for the one that is shown.</param>
    public abstract void ConfigureView(INavigationNode resolvedNode, INavigationNode requestedNode);

    public abstract void OnUndoRedo(bool hasUndo, bool hasRedo);

    public abstract void Dispose();
}
