/*
 * Shows a short list of news that can be pulled down to refresh, and plays the beginning of such a
 * pull itself while it is built. The scene subscribes to the pull as its own listener, and
 * OnRefreshed answers with a wait instead of loading anything.
 */
using Moxaris.Engine.Input;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.UI.Scroller;

namespace Moxaris.Gallery;

/// <summary>A list that is loaded anew when it is pulled down; it opens pulled.</summary>
public sealed class RefreshScene : GalleryScene, IRefreshSubscriber
{
    public override float PictureAfter => 0.05f;

    public override string Steps => """
        drag 200,250 200,700 0.5
        see Refreshing
        gone Refreshing
        """;

    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, 16);
        page.Label("Title", "What's new", StyleSheet.Headline);
        var list = page.Scroll("List", 12);
        foreach (var (name, words) in new[] { ("Amara", "new jacket, who dares?"), ("Bo", "is designing boots"), ("Chidi", "shared three looks") })
        {
            var card = list.Card(name, 2);
            card.Label("Name", name, StyleSheet.Strong);
            card.Label("Words", words, StyleSheet.Small, StyleSheet.Light.SecondText);
        }
        var pull = list.PullToRefresh();
        pull.Subscribe(this);
        var finger = new Engine.Input.PointerEvent();
        pull.OnBeginDrag(finger);
        // One unit further than pullDistance, so that OnDrag finds the list past the mark: a
        // distance of 100 would give -101. It has to stand between OnBeginDrag and OnDrag, as the
        // made-up finger moves nothing.
        list.Rect.AnchoredPosition = new(0, -pull.pullDistance - 1);
        pull.OnDrag(finger);
    }

    public Task OnRefreshed() => Waits.Seconds(1.5f);
}
