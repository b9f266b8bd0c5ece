using System.Numerics;
using Moxaris.Engine.Motion;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.UI;

/// <summary>
/// Two lists of the same collection, one of which hands its views over to the other: each flies from its place in the first
/// to that in the second. Whoever starts it moves it on, in any direction, and ends it on either side.
/// </summary>
public sealed class CollectionViewTransition
{
    private readonly List<Flight> flights = [];
    private readonly RtInterpolation frame = new();
    private IndexRange fromWindow, toWindow;
    private bool fromInput, toInput, itemsChanged;
    private int? fromFocus, toFocus;

    // From the view indices of the first list to those of the second. In loops, the nearest of several places is taken.
    private int shift, count;
    private Node container = null!;

    public CollectionViewTransition(CollectionView from, CollectionView to, Curve? curve = null, bool maskTransition = true)
    {
        if (from.Collection == null || from.Collection != to.Collection)
            throw new ArgumentException("Cannot start a collection view transition with null views or different loaded collections in the views");
        From = from;
        To = to;
        Collection = from.Collection;
        Curve = curve ?? Curve.Linear;
        MaskTransition = maskTransition;
    }

    public delegate void UpdatedHandler(float linearLerp, float evaluatedLerp);

    /// <summary>The list that the views left, and the one that has them now.</summary>
    public delegate void EndedHandler(CollectionView from, CollectionView to);

    public event Action? TransitionStarted;

    public event UpdatedHandler? TransitionUpdated;

    public event EndedHandler? TransitionEnded;

    public IViewableCollection Collection { get; }

    public CollectionView From { get; }

    public CollectionView To { get; }

    public Curve Curve { get; }

    /// <summary>Hides what flies beyond the edges.</summary>
    public bool MaskTransition { get; }

    public bool IsTransitionStarted { get; private set; }

    public bool IsTransitionEnded { get; private set; }

    /// <summary>What the second list will have in focus; null when one of the two doesn't scroll.</summary>
    public static int? GetFocusedViewIndexForTransition(IViewableCollection? collection, CollectionView? from, CollectionView? to)
    {
        if (from?.ScrollableLayout is not { } source || to?.ScrollableLayout is not { } target) return null;
        var viewIndex = source.FocusedViewIndex;
        if (collection != null && to.LoopableLayout?.LoopsBack != true) viewIndex = collection.GetIndexFromViewIndex(viewIndex);
        return target.GetFocusedViewIndexFromOffset(target.GetOffsetToFocusViewIndex(viewIndex));
    }

    public void StartTransition()
    {
        if (IsTransitionEnded)
        {
            CrashReporter.LogError("Transition has finished, create a new CollectionViewTransition object for a new transition");
            return;
        }
        (fromInput, toInput) = (Halt(From), Halt(To));
        Collection.ItemsChanged += OnItemsChanged;
        MakeContainer();
        MakeFlights();
        foreach (var flight in flights) flight.View.OnCollectionViewTransitionStarted(Collection, From, To, fromFocus, toFocus);
        IsTransitionStarted = true;
        UpdateTransition(0);
        TransitionStarted?.Invoke();
    }

    /// <summary>0 is the first list, 1 the second.</summary>
    public void UpdateTransition(float lerp)
    {
        if (!IsRunning()) return;
        var eased = Curve.At(lerp);
        frame.ApplyInterpolation(eased, container.Rect!);
        foreach (var (view, places) in flights)
        {
            places.ApplyInterpolation(eased, view.RectTransform);
            view.OnCollectionViewTransitionUpdate(Collection, From, To, lerp, eased);
        }
        TransitionUpdated?.Invoke(lerp, eased);
    }

    public void FinishTransition(bool finishOnFrom)
    {
        if (!IsRunning()) return;
        // Whatever a listener does, this one is over.
        IsTransitionEnded = true;
        Collection.ItemsChanged -= OnItemsChanged;
        (From.Renderer!.Frozen, To.Renderer!.Frozen) = (false, false);
        var (end, other) = finishOnFrom ? (From, To) : (To, From);
        if (!finishOnFrom) HandOver();
        foreach (var (view, places) in flights)
        {
            view.Node.SetParent(end.Node, keepWorldPlacement: false);
            view.SetCollectionView(end);
            if (finishOnFrom) places.ApplyFrom(view.RectTransform);
            else places.ApplyTo(view.RectTransform);
            view.OnCollectionViewTransitionEnded(Collection, end);
        }
        end.Renderer!.Render(finishOnFrom ? fromWindow : toWindow);
        container.Destroy();
        if (From.ScrollHandler != null) From.ScrollHandler.ScrollingInputEnabled = fromInput;
        if (To.ScrollHandler != null) To.ScrollHandler.ScrollingInputEnabled = toInput;
        // Nobody could show the new items on the way.
        if (itemsChanged) end.Refresh();
        if (!finishOnFrom && toFocus is { } focus) To.FocusViewIndex(focus, smoothTransition: false);
        TransitionEnded?.Invoke(other, end);
    }

    // Both lists keep still meanwhile.
    private static bool Halt(CollectionView view)
    {
        if (view.ScrollHandler is not { } handler) return false;
        var wasEnabled = handler.ScrollingInputEnabled;
        handler.ScrollingInputEnabled = false;
        (handler.ScrollBehaviour.Speed, handler.ScrollBehaviour.IsTransitioning) = (0, false);
        return wasEnabled;
    }

    private static Vector2 OffsetOf(CollectionView view) => view.ScrollHandler?.ScrollOffset ?? Vector2.Zero;

    private void OnItemsChanged() => itemsChanged = true;

    private bool IsRunning()
    {
        if (!IsTransitionStarted) CrashReporter.LogError("Transition has not been started yet, please call StartTransition first");
        else if (IsTransitionEnded) CrashReporter.LogError("Transition has already been finished");
        return IsTransitionStarted && !IsTransitionEnded;
    }

    // Lies over the first list, and becomes like the second.
    private void MakeContainer()
    {
        container = new Node("Transition", From.Node.Parent);
        var rect = container.Add<RectTransform>();
        container.Add<LayoutElement>(set => set.IsIgnored = true);
        container.SiblingIndex = From.Node.SiblingIndex + 1;
        if (MaskTransition) container.Add<RectMask>(set => set.Padding = From.Get<RectMask>()?.Padding ?? default);
        if (To.Node.Parent == From.Node.Parent)
        {
            frame.RecordTransforms(From.RectTransform, To.RectTransform);
            return;
        }
        frame.RecordFromTransform(From.RectTransform);
        var target = To.RectTransform;
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.SizeDelta) = (new(0.5f), new(0.5f), target.Pivot, target.Size);
        container.Position = To.Node.Position;
        frame.RecordToTransform(rect);
    }

    private void MakeFlights()
    {
        To.Renderer!.Clear();
        (To.Renderer.Frozen, From.Renderer!.Frozen) = (true, false);
        fromWindow = From.Renderer.RenderedRange;
        fromFocus = From.ScrollableLayout?.FocusedViewIndex;
        toFocus = GetFocusedViewIndexForTransition(Collection, From, To);
        if (To.ScrollHandler != null)
            To.ScrollHandler.ScrollOffset = toFocus is { } focus ? To.ScrollableLayout!.GetOffsetToFocusViewIndex(focus) : Vector2.Zero;
        toWindow = To.GetRenderRange();

        count = Collection.Count;
        var (here, there) = (new LoopingRange(fromWindow, count), new LoopingRange(toWindow, count));
        shift = here.GetEquivalentWithMaxOverlap(there).Index - here.Index;
        // What the second list will show flies too, so the first one makes it now.
        var all = there.GetEquivalentWithMaxOverlap(here).Range;
        var start = Math.Min(all.Index, fromWindow.Index);
        From.Renderer.Render(start, Math.Max(all.EndIndex, fromWindow.EndIndex) - start);
        From.Renderer.Frozen = true;
        foreach (var view in From.Renderer.RenderedItemViews)
            if (view != null) flights.Add(MakeFlight(view));
    }

    private Flight MakeFlight(ItemView view)
    {
        var places = new RtInterpolation();
        view.Node.SetParent(container, keepWorldPlacement: false);
        Place(From, view, view.ViewIndex);
        places.RecordFromTransform(view.RectTransform);
        Place(To, view, view.ViewIndex + shift);
        places.RecordToTransform(view.RectTransform);
        return new(view, places);
    }

    private void Place(CollectionView list, ItemView view, int viewIndex)
    {
        var rect = view.RectTransform;
        list.Layout?.UpdateLayout(OffsetOf(list), [(rect, viewIndex)]);
        if (list.LoopableLayout?.LoopsBack != false || (viewIndex >= 0 && viewIndex < count)) return;
        // There is no such place in that list, so the view comes from beyond its edge.
        var (size, listSize, position) = (rect.Size, list.RectTransform.Size, rect.AnchoredPosition);
        var way = position.Length() > 1e-5f ? Vector2.Normalize(position) : Vector2.Zero;
        rect.AnchoredPosition += way * (Math.Max(listSize.X, listSize.Y) + Math.Max(size.X, size.Y));
    }

    // The second list knows the views by its own view indices, and so needs no others in their stead.
    private void HandOver()
    {
        var (window, views) = (From.Renderer!.RenderedRange, From.Renderer.RenderedItemViews.ToArray());
        From.Renderer.ManualClear();
        foreach (var (view, _) in flights) view.ViewIndex += shift;
        To.Renderer!.ManualRender(new(window.Index + shift, window.Count), views);
    }

    private sealed record Flight(ItemView View, RtInterpolation Places);
}
