/*
 * Turns a drag beyond the top of a scroll view into a reload by the subscribers. Each drag event
 * measures the pull and picks the indicator to show, and the end of the drag starts the reload if
 * the threshold was passed. Reloads may overlap, so a count of those running decides when the
 * refreshing indicator goes off.
 */
using Moxaris.Engine.Input;

namespace Moxaris.UI.Scroller;

/// <summary>A list that can be loaded anew.</summary>
public interface IRefreshSubscriber
{
    /// <summary>
    /// The indicator stays on until this task ends.
    /// </summary>
    Task OnRefreshed();
}

/// <summary>Pulling a list down beyond its top and letting go loads it anew.</summary>
public sealed class PullToRefresh : Component, IBeginDrag, IDrag, IEndDrag
{
    [Authored] public float pullDistance = 100;
    [Authored] public Node pullHintIndicator = null!;
    [Authored] public Node pullToRefreshIndicator = null!;
    [Authored] public Node refreshingIndicator = null!;

    private readonly List<IRefreshSubscriber> subscribers = [];
    private ScrollView scrollRect = null!;
    private bool isOverThreshold;
    private int refreshes;

    public void Subscribe(IRefreshSubscriber subscriber)
    {
        // Listed twice, a subscriber would load twice for one pull.
        if (!subscribers.Contains(subscriber)) subscribers.Add(subscriber);
    }

    public void Unsubscribe(IRefreshSubscriber subscriber) => subscribers.Remove(subscriber);

    public void OnBeginDrag(PointerEvent e) => isOverThreshold = false;

    public void OnDrag(PointerEvent e)
    {
        // Content pulled below its top has a negative Y. With a distance of 100, a pull of 60
        // shows the hint, 130 the other indicator; exactly 100 is not enough yet.
        var pull = -scrollRect.Content!.AnchoredPosition.Y;
        if (pull > 0) isOverThreshold = pull > pullDistance;
        (pullHintIndicator.IsActive, pullToRefreshIndicator.IsActive) = (pull > 0 && !isOverThreshold, pull > 0 && isOverThreshold);
    }

    public void OnEndDrag(PointerEvent e)
    {
        pullHintIndicator.IsActive = pullToRefreshIndicator.IsActive = false;
        if (!isOverThreshold) return;
        isOverThreshold = false;
        Refresh().Forget();
    }

    protected override void OnCreated()
    {
        scrollRect = Get<ScrollView>() ?? throw new InvalidOperationException("There is nothing to scroll.");
        pullHintIndicator.IsActive = pullToRefreshIndicator.IsActive = refreshingIndicator.IsActive = false;
    }

    private async Task Refresh()
    {
        refreshes++;
        refreshingIndicator.IsActive = true;
        try
        {
            // All subscribers start before any is awaited. If one task fails, the others are still
            // waited for, and the count drops all the same.
            await Task.WhenAll(subscribers.Select(subscriber => subscriber.OnRefreshed()).ToArray());
        }
        finally
        {
            // The last one of several turns it off.
            if (--refreshes == 0 && refreshingIndicator.IsAlive()) refreshingIndicator.IsActive = false;
        }
    }
}
