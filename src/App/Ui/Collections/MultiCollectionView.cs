using System.Collections;
using Moxaris.Engine.Motion;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.UI;

/// <summary>
/// One collection in several lists, of which one is active at a time. A change between them can be animated, also by whoever
/// follows a finger. Leaving the screen ends it where it was going.
/// </summary>
public sealed class MultiCollectionView : Component, ICollectionDisplay
{
    [Authored] public Curve TransitionCurve = Curve.EaseInOut;
    [Authored] public float TransitionTime = 0.5f;

    /// <summary>Hides what flies beyond the edges.</summary>
    [Authored] public bool MaskTransition = true;

    /// <summary>Set by a template; the first one is active.</summary>
    [Authored] public List<CollectionView> InitialViews = [];
    private readonly List<CollectionView> views = [];
    private IViewableCollection? collection;
    private CollectionViewTransition? transition;

    public delegate void TransitionEventHandler(CollectionView? from, CollectionView to);

    public delegate void AnimatedTransitionUpdateHandler(CollectionView from, CollectionView to, float linearLerp, float evaluatedLerp);

    public event TransitionEventHandler? AnimatedTransitionStarted;

    public event AnimatedTransitionUpdateHandler? AnimatedTransitionUpdate;

    /// <summary>The first list is the one that was left, which is where it wanted to go when it turned back.</summary>
    public event TransitionEventHandler? AnimatedTransitionEnded;

    /// <summary>After each change, animated or not.</summary>
    public event TransitionEventHandler? Transitioned;

    public event Action<ItemView>? LoadedItemView;

    public event Action<ItemView>? UnloadingItemView;

    public IReadOnlyList<CollectionView> Views => views;

    /// <summary>Below zero without any list.</summary>
    public int ActiveViewIndex { get; private set; } = -1;

    public CollectionView? ActiveView => ActiveViewIndex < 0 ? null : views[ActiveViewIndex];

    public bool HasBeenInitialised { get; private set; }

    public IViewableCollection? Collection
    {
        get => collection;
        set
        {
            if (collection == value) return;
            if (transition != null)
            {
                CrashReporter.LogError("You cannot change the collection while the views are transitioning");
                return;
            }
            collection = value;
            foreach (var view in views) view.Collection = value;
        }
    }

    /// <summary>Adds the initial views, once. It runs by itself when the node is first active.</summary>
    public void Initialise()
    {
        if (HasBeenInitialised) return;
        HasBeenInitialised = true;
        AddViews(InitialViews);
    }

    public void AddViews(IEnumerable<CollectionView> views)
    {
        foreach (var view in views) AddView(view);
    }

    public void AddView(CollectionView view)
    {
        if (views.Contains(view)) return;
        if (view.Renderer == null) view.RefreshTraits();
        view.Renderer!.Clear();
        view.Renderer.Frozen = ActiveView != null;
        view.LoadedItemView += cell => LoadedItemView?.Invoke(cell);
        view.UnloadingItemView += cell => UnloadingItemView?.Invoke(cell);
        views.Add(view);
        if (ActiveView == null) ActiveViewIndex = views.Count - 1;
        view.Collection = collection;
    }

    /// <summary>Gives items to the active list alone.</summary>
    public IViewableCollection<T>? SetItems<T>(IEnumerable<T> items, ItemView<T> template) => ActiveView?.SetItems(items, template);

    public void TransitionToView(int viewIndex, bool animatedTransition)
    {
        if (animatedTransition && IsActiveAndEnabled) StartRoutine(DoAnimatedTransitionTo(viewIndex));
        else DoNonAnimatedTransitionTo(viewIndex);
    }

    public void TransitionToNextView(bool animatedTransition) => TransitionToView(Next, animatedTransition);

    public void TransitionToPrevView(bool animatedTransition) => TransitionToView(Previous, animatedTransition);

    /// <summary>Starts a change that the caller moves on and ends. Null when there is nothing to change.</summary>
    public CollectionViewTransition? ManagedAnimatedTransitionToView(int viewIndex)
    {
        if (!IsActiveAndEnabled || !CanChangeTo(viewIndex) || ActiveView is not { } from || collection == null) return null;
        var to = views[viewIndex];
        // Such lists place only views that they have measured.
        if (from.DynamicChildSizeLayout != null || to.DynamicChildSizeLayout != null) return null;
        transition = new CollectionViewTransition(from, to, TransitionCurve, MaskTransition);
        transition.StartTransition();
        AnimatedTransitionStarted?.Invoke(from, to);
        transition.TransitionUpdated += (linear, eased) => AnimatedTransitionUpdate?.Invoke(from, to, linear, eased);
        transition.TransitionEnded += OnTransitionEnded;
        return transition;
    }

    public CollectionViewTransition? ManagedAnimatedTransitionToNextView() => ManagedAnimatedTransitionToView(Next);

    public CollectionViewTransition? ManagedAnimatedTransitionToPrevView() => ManagedAnimatedTransitionToView(Previous);

    /// <summary>Brings a running change to its end at once, whoever drives it.</summary>
    public void EndTransition() => transition?.FinishTransition(finishOnFrom: false);

    protected override void OnCreated() => Initialise();

    protected override void OnDisabled() => EndTransition();

    private int Next => ActiveViewIndex + 1 < views.Count ? ActiveViewIndex + 1 : 0;

    private int Previous => ActiveViewIndex > 0 ? ActiveViewIndex - 1 : views.Count - 1;

    private bool CanChangeTo(int viewIndex) => transition == null && viewIndex >= 0 && viewIndex < views.Count && viewIndex != ActiveViewIndex;

    private void DoNonAnimatedTransitionTo(int viewIndex)
    {
        if (!CanChangeTo(viewIndex)) return;
        var (from, to) = (ActiveView, views[viewIndex]);
        var focus = CollectionViewTransition.GetFocusedViewIndexForTransition(collection, from, to);
        if (from != null)
        {
            from.Renderer!.Clear();
            from.Renderer.Frozen = true;
        }
        to.Renderer!.Frozen = false;
        to.Refresh();
        if (focus is { } wanted) to.FocusViewIndex(wanted, smoothTransition: false);
        ActiveViewIndex = viewIndex;
        Transitioned?.Invoke(from, to);
    }

    private IEnumerator DoAnimatedTransitionTo(int viewIndex)
    {
        if (ManagedAnimatedTransitionToView(viewIndex) is not { } running)
        {
            DoNonAnimatedTransitionTo(viewIndex);
            yield break;
        }
        for (var elapsed = 0f; elapsed < TransitionTime;)
        {
            yield return null;
            if (running.IsTransitionEnded) yield break;
            elapsed += Clock.Delta;
            running.UpdateTransition(elapsed / TransitionTime);
        }
        running.FinishTransition(finishOnFrom: false);
    }

    private void OnTransitionEnded(CollectionView from, CollectionView to)
    {
        transition = null;
        ActiveViewIndex = views.IndexOf(to);
        (from.Renderer!.Frozen, to.Renderer!.Frozen) = (true, false);
        AnimatedTransitionEnded?.Invoke(from, to);
        Transitioned?.Invoke(from, to);
    }
}
