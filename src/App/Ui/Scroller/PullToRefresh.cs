using Moxaris.Engine.Input;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.UI.Scroller;

/// <summary>A list that can be loaded anew.</summary>
public interface IRefreshSubscriber
{
    Task OnRefreshed();
}

/// <summary>Pulling a list down beyond its top and letting go loads it anew.</summary>
public sealed class PullToRefresh : Component, IBeginDrag, IDrag, IEndDrag
{
    [Authored] public float pullDistance = 100;
    [Authored] public Node pullHintIndicator = null!;
    [Authored] public Node pullToRefreshIndicator = null!;
    [Authored] public Node refreshingIndicator = null!;

    private readonly List<IRefreshSubscriber> _subscribers = [];
    private ScrollView _scrollRect = null!;
    private bool _isOverThreshold;
    private int _refreshes;

    public void Subscribe(IRefreshSubscriber subscriber)
    {
        if (!_subscribers.Contains(subscriber)) _subscribers.Add(subscriber);
    }

    public void Unsubscribe(IRefreshSubscriber subscriber) => _subscribers.Remove(subscriber);

    public void OnBeginDrag(PointerEvent e) => _isOverThreshold = false;

    public void OnDrag(PointerEvent e)
    {
        var pull = -_scrollRect.Content!.AnchoredPosition.Y;
        if (pull > 0) _isOverThreshold = pull > pullDistance;
        (pullHintIndicator.IsActive, pullToRefreshIndicator.IsActive) = (pull > 0 && !_isOverThreshold, pull > 0 && _isOverThreshold);
    }

    public void OnEndDrag(PointerEvent e)
    {
        pullHintIndicator.IsActive = pullToRefreshIndicator.IsActive = false;
        if (!_isOverThreshold) return;
        _isOverThreshold = false;
        Refresh().Forget();
    }

    protected override void OnCreated()
    {
        _scrollRect = Get<ScrollView>() ?? throw new InvalidOperationException("There is nothing to scroll.");
        pullHintIndicator.IsActive = pullToRefreshIndicator.IsActive = refreshingIndicator.IsActive = false;
    }

    private async Task Refresh()
    {
        _refreshes++;
        refreshingIndicator.IsActive = true;
        try
        {
            await Task.WhenAll(_subscribers.Select(subscriber => subscriber.OnRefreshed()).ToArray());
        }
        finally
        {
            // The last one of several turns it off.
            if (--_refreshes == 0 && refreshingIndicator.IsAlive()) refreshingIndicator.IsActive = false;
        }
    }
}
