/*
 * Turns activity records into rows of a scrolling list, and passes a pull on the list on to
 * whoever subscribed. Make builds the list with its pull component and puts the scroller beside
 * it. Setup replaces all rows, choosing for each record a row type by its activity type. A pull
 * ends up in RefreshEnabled, which waits until the subscriber calls back.
 */
using Moxaris.Components.Social.Model;
using Moxaris.SocialFeeds.Activity;
using Moxaris.SocialFeeds.Activity.Service;
using Moxaris.UI.Bars;
using Moxaris.UI.Scroller;
using ActivityItemType = Moxaris.Components.Social.Model.IActivityData.ActivityItemType;

namespace Moxaris.SocialFeeds.Scroller;

/// <summary>A row for each thing that happened. Pulling it down asks for news.</summary>
public sealed class ActivityScroller : Component, IRefreshSubscriber
{
    private const float RowHeight = 72, ThumbnailWidth = 44, ThumbnailHeight = 60, DotSize = 8;

    /// <summary>
    /// An activity type without an entry here gets no row, so a new type needs its line.
    /// </summary>
    private static readonly Dictionary<ActivityItemType, Func<Area, ActivityItem>> feedTypes = new()
    {
        [ActivityItemType.NewUserFollow] = Row<ActivityItemNewFollow>,
        [ActivityItemType.NewUserLike] = Row<ActivityItemNewLike>,
        [ActivityItemType.NewUserTag] = Row<ActivityItemNewTag>,
        [ActivityItemType.NewUnlockableTag] = Row<ActivityNewUnlockable>,
        [ActivityItemType.NewTopLeaderboardTag] = Row<ActivityItemNewTopLeaderboard>,
        [ActivityItemType.NewThrift] = Row<ActivityItemThrift>,
        [ActivityItemType.ThriftingFeed] = Row<ActivityItemFeedThrift>,
    };

    [Authored] public Node _content = null!;

    private readonly List<ActivityItem> items = [];

    /// <summary>Gets what must be called once the news are there.</summary>
    public event Action<Action>? RefreshRequested;

    /// <inheritdoc cref="ActivityItem.Opening"/>
    public event Action<Task>? Opening;

    /// <summary>
    /// Holds the rows made, which can be fewer than the elements given to Setup.
    /// </summary>
    public IReadOnlyList<ActivityItem> Items => items;

    /// <summary>How far somebody has scrolled down.</summary>
    public float Place
    {
        // The content's shift from the top: 0 shows the first row, and 144 is as far as two rows
        // of RowHeight.
        get => _content.Rect!.AnchoredPosition.Y;
        set
        {
            // Without its rows, the list was on its way back to the top.
            Get<ScrollView>()!.StopMovement();
            // Lays out the present rows first, so that the offset is set on content which already
            // has its new height.
            Layout.Rebuild(_content.Rect!);
            _content.Rect!.AnchoredPosition = _content.Rect.AnchoredPosition with { Y = value };
        }
    }

    public static ActivityScroller Make(Area page, string name)
    {
        var list = page.Scroll(name, 0, new(0, 0, 0, BarTemplates.NavBarSpace));
        // Must come before the scroller is added, since OnCreated looks this component up and
        // relies on finding it.
        list.PullToRefresh();
        return list.Node.Parent!.Add<ActivityScroller>(set => set._content = list.Node);
    }

    public void Setup(IReadOnlyList<ActivityData> elements, IActivityThumbService thumbnails, decimal? timeStamp)
    {
        Clear();
        foreach (var element in elements)
        {
            // One unknown type costs only its own row: of 25 elements with one such, 24 are
            // listed.
            if (!feedTypes.TryGetValue(element.ActivityType, out var make))
            {
                Log.Info("invalid activity type: " + element.ActivityType);
                continue;
            }
            var item = make(new(_content, StyleSheet.Light));
            item.Initialize(thumbnails, element, timeStamp);
            // Reads the event when the row fires, so a handler added after Setup is reached too.
            item.Opening += opening => Opening?.Invoke(opening);
            items.Add(item);
        }
    }

    public async Task RefreshEnabled()
    {
        // Without a subscriber nobody would ever complete the wait below.
        if (RefreshRequested == null) return;
        var done = new Completion();
        // Calling back a second time does no harm, as TrySetResult then only returns false. With
        // several subscribers, the first to call back ends the wait.
        RefreshRequested(() => done.TrySetResult());
        await done;
    }

    public Task OnRefreshed() => RefreshEnabled();

    public void Clear()
    {
        // Rows that were destroyed along with their screen are passed over.
        foreach (var item in items.Where(item => item.IsAlive()))
        {
            item.Dispose();
            // It would be drawn once more, above the new rows.
            item.Node.IsActive = false;
            item.Node.Destroy();
        }
        // Only after the loop, because the Where above still reads this list while it runs.
        items.Clear();
    }

    protected override void OnCreated() => Get<PullToRefresh>()!.Subscribe(this);

    /// <summary>
    /// Lays out the same parts for each activity type; only the component T differs, and it decides
    /// what the parts show.
    /// </summary>
    private static ActivityItem Row<T>(Area list) where T : ActivityItem, new()
    {
        var row = list.Row("Activity", 12).Sized(-1, RowHeight);
        var dot = row.Free("Fresh", DotSize, DotSize).Box("Dot", list.Colors.Pink, DotSize / 2);
        dot.Rect.Fill();
        var words = row.Column("Words", 2, alignment: ChildAlignment.MiddleLeft).Stretched();
        var description = words.Label("Description", "", StyleSheet.Body);
        description.MaxLines = 2;
        var time = words.Label("Time", "", StyleSheet.Caption, list.Colors.SecondText);
        var thumbnail = row.Free("Thumbnail", ThumbnailWidth, ThumbnailHeight).Node
            .Add<Image>(set => (set.Fit, set.CornerRadius) = (PictureFit.Whole, StyleSheet.SmallCorner));
        // The words alone take no touches.
        row.Node.Add<Image>(set => set.Color = Color.Clear);
        var press = row.Node.Add<Button>();
        // Added last, because it is handed the parts made above.
        return row.Node.Add<T>(set =>
        {
            set.button = press;
            set.freshIcon = dot;
            set.mainDescriptionLabel = description;
            set.timeStampLabel = time;
            set.userThumb = thumbnail;
        });
    }
}
