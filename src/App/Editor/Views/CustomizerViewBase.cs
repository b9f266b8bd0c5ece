using System.Numerics;
using Moxaris.Customization.Framework.Actions;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.Engine.Motion;

namespace Moxaris.Customization.Framework;

/// <summary>
/// What the user sees of an editor. The shell hides it when it is created, initialises it when editing starts, moves and
/// configures it at each node, and disposes it at the end; it may be initialised again then.
/// </summary>
public abstract partial class CustomizerViewBase : Component
{
    private static readonly CustomizerViewConfig defaultConfig = new();

    [Authored] public NavBar _navBar = null!;
    [Authored] public ActionBar _actionBar = null!;
    [Authored] public ScrollingItemPicker _primaryItemPicker = null!;
    [Authored] public ScrollingItemPicker _secondaryItemPicker = null!;
    [Authored] public EditOrDeleteCustomColorController _editOrDeleteCustomColorController = null!;

    /// <summary>Never shown here, whatever a node asks for.</summary>
    [Authored] public ActionBarFlags _disallowedFlags;

    /// <summary>Where steps put views of their own.</summary>
    [Authored] public Dictionary<CustomizerViewLayer, RectTransform> _layers = [];

    private readonly Dictionary<string, Component> extraViews = [];

    // Where the buttons of the navigation bar lead, unless a step has its own.
    private List<INavigationNode> offered = [];

    // How far the buttons of a node were scrolled when one of them led to others.
    private readonly Dictionary<INavigationNode, float?> scrollPositions = [];

    public ActionBar ActionBar => _actionBar;

    public NavBar NavBar => _navBar;

    public ScrollingItemPicker PrimaryItemPicker => _primaryItemPicker;

    public ScrollingItemPicker SecondaryItemPicker => _secondaryItemPicker;

    public EditOrDeleteCustomColorController EditOrDeleteController => _editOrDeleteCustomColorController;

    protected Customizer Customizer { get; private set; } = null!;

    public void Initialize(Customizer customizer)
    {
        Customizer = customizer;
        ActionBar.Initialize();
        OnInitialized();
    }

    public void Dispose()
    {
        ActionBar.Dispose();
        NavBar.Dispose();
        foreach (var view in extraViews.Values)
            if (view.IsAlive()) view.Node.Destroy();
        extraViews.Clear();
        scrollPositions.Clear();
        OnDispose();
    }

    /// <summary>Hides every part.</summary>
    /// <param name="backgroundColor">The view's own when it is left out.</param>
    public abstract Task AnimateOut(bool immediate, Color? backgroundColor);

    /// <summary>
    /// Begins at once to move into the layout of a node, and shows what was there before as it leaves. A newer call takes
    /// over from one that still runs.
    /// </summary>
    public abstract Task GetNodeTransitionAnimation(CustomizerViewFlags viewFlags, float customizationEditorHeight, bool navOptionsChanged,
        bool isGoingBack, bool immediate, Color? backgroundColor);

    /// <param name="resolvedNode">The node whose step is shown.</param>
    /// <param name="requestedNode">The node that was asked for, which may stand for the one that is shown.</param>
    public void ConfigureView(INavigationNode resolvedNode, INavigationNode requestedNode)
    {
        ConfigureActionBar(resolvedNode);
        ConfigureNavigationBar(requestedNode);
        OnConfigureView(resolvedNode, requestedNode);
    }

    public void ConfigureActionBar(INavigationNode node)
    {
        var actions = (node.Config?.CustomizerViewConfig ?? defaultConfig).actionBarFlags;
        ActionBar.SetActionFlags(actions & ~_disallowedFlags);
        ActionBar.ToggleUndoRedoActivity(Customizer.HasUndo(), Customizer.HasRedo());
    }

    /// <summary>A leaf without buttons of its own leaves those of its neighbours.</summary>
    public virtual void ConfigureNavigationBar(INavigationNode targetNode)
    {
        var own = targetNode.Config?.GetCustomNavBarOptions() is { Count: > 0 } options ? options : null;
        List<INavigationNode> places = own != null ? [] : [.. targetNode.Children.Where(child => child.Config != null)];
        if (own == null && places.Count == 0 && !targetNode.IsStackable)
        {
            ShowSelection();
            return;
        }
        offered = places;
        if (own != null || places.Count > 0)
        {
            var last = Customizer.GetLastSelectedChildForNode(targetNode);
            var hasCreateItem = targetNode.Config?.CustomizerViewConfig.showNavBarCreateNewItemCta == true;
            NavBar.SetOptions(own ?? [.. places.Select(place => ButtonFor(place, targetNode, last))],
                hasCreateItem ? Customizer.GoToCreateItemNode : null, scrollPositions.GetValueOrDefault(targetNode));
        }
        else if (Customizer.CanGoBack())
        {
            // A bar on its way out keeps its looks.
            if (ShownParts.HasFlagFast(CustomizerViewFlags.NavBar)) NavBar.ShowContinueOption(() => Customizer.GoBack(1));
        }
        else
        {
            NavBar.Dispose();
        }
    }

    /// <summary>Marks the button that led to where the user is. Another one may have been pressed and come to nothing.</summary>
    public void ShowSelection()
    {
        if (offered.Count > 0) NavBar.SetSelected(offered.FindIndex(place => place.GetEvaluatedNode() == Customizer.CurrentNode));
    }

    public virtual void OnUndoRedo(bool hasUndo, bool hasRedo) => ActionBar.ToggleUndoRedoActivity(hasUndo, hasRedo);

    /// <summary>
    /// The view that a step has put into a layer under this id, made at the first call. It lives until the editor closes.
    /// Null when that one is of another kind.
    /// </summary>
    public T? GetOrCreateViewInLayer<T>(string viewId, CustomizerViewLayer layer, Template viewObj) where T : Component
    {
        if (string.IsNullOrEmpty(viewId) || viewObj == null)
        {
            CrashReporter.LogHandledException(new InvalidOperationException(
                $"Trying to instantiate a view in the customizer without a valid setup! id: {viewId} | obj: {viewObj}"));
        }
        var key = $"{viewId}-{layer}";
        if (extraViews.TryGetValue(key, out var known) && known.IsAlive()) return known as T;
        var made = viewObj!.Make<T>(_layers.GetValueOrDefault(layer)?.Node);
        extraViews[key] = made;
        return made;
    }

    protected abstract void OnInitialized();

    protected abstract void OnDispose();

    protected abstract void OnConfigureView(INavigationNode resolvedNode, INavigationNode requestedNode);

    private NavBarNodeButtonData ButtonFor(INavigationNode place, INavigationNode parent, INavigationNode? last)
    {
        var look = place.Config!.CustomizerViewConfig;
        return new()
        {
            displayName = look.navBarButtonName,
            icon = look.icon,
            overrideTemplate = look.customNodeTemplate,
            clickCommand = () =>
            {
                if (Customizer.HasNewNavOptions(place)) scrollPositions[parent] = NavBar.ScrollPosition;
                Customizer.GoToNode(place, isGoingBack: false);
            },
            showNotification = place.Config.HasNotification(),
            isSelected = place == last && !last.IsStackable,
        };
    }
}
