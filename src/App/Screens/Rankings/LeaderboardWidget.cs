/*
 * Shows the top people for one kind of tag at a time, with a row of chips to change the kind.
 * Initialize must come first: it stores the services and calls TryAgain, which loads the tags,
 * makes the chips and loads a list through LoadLeaderboardForTag. Fetched lists are cached by tag
 * type, and Show hands the chosen one to the scroller, which asks back through
 * IOptimizedScrollerCellSource for rows. Rows are reused, so work that ends late checks Current or
 * the row's Member before it touches the view. A press on a row travels up through OnItemClicked
 * to UserSelected.
 */
using System.Globalization;
using System.Numerics;
using System.Text;
using Moxaris.Accounts;
using Moxaris.Blocking;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Text;
using Moxaris.Social;
using Moxaris.SocialFeeds;
using Moxaris.UI.Bars;
using Moxaris.UI.Scroller;
using Moxaris.UI.Widgets;
using Tag = Moxaris.UI.Tag;

namespace Moxaris.Screens;

/// <summary>Who is best at a kind of tag. Of several kinds that are tapped quickly the last one counts.</summary>
public sealed class LeaderboardWidget : Widget, IOptimizedScrollerCellSource
{
    private const int ChipWidth = 120, ChipGap = 4, RowsAtOnce = 10;
    private const float CenteringTime = 0.2f;
    /// <summary>
    /// In "\U0001F525" this is cut out, and the remaining "1F525" is read as a hexadecimal number.
    /// </summary>
    private const string Marker = "\\U000";

    [Authored] public Text _title = null!, _description = null!;
    [Authored] public StandIn _failure = null!;
    [Authored] public ScrollView _tagsScroll = null!;
    [Authored] public OptimizedScroller _list = null!;
    [Authored] public Spinner _spinner = null!;

    /// <summary>
    /// Only lists that arrived are kept, by tag type, for as long as the widget lives; a failed
    /// fetch is tried again at the next choice.
    /// </summary>
    private readonly Dictionary<string, LeaderboardData> lists = [];
    private readonly Dictionary<string, Tag> chips = [];
    /// <summary>
    /// Rows out of use. They have no parent, so Dispose has to destroy them itself.
    /// </summary>
    private readonly Stack<Node> idle = [];
    private IReadOnlyList<LeaderboardMember> members = [];
    private IAccountService account = null!;
    private ITagsService tags = null!;
    private ILeaderboardService service = null!;
    private IProfilePictureThumbService pictures = null!;
    private CancellationToken ended;
    private TagCatalogue? catalogue;
    private string userId = "";

    /// <summary>Who is to stand in the middle of the list of the moment.</summary>
    private string? middle;

    /// <summary>How many people somebody has scrolled to.</summary>
    private int depth;

    public event Action<string>? UserSelected;

    /// <summary>
    /// Null until the first list is asked for. It changes before the fetch, so that an answer for
    /// an earlier choice can be recognised and dropped.
    /// </summary>
    public TagData? Current { get; private set; }

    public static LeaderboardWidget Make(Area screen, string name)
    {
        var colors = StyleSheet.Dark;
        var panel = screen.Free(name);
        panel.Rect.Fill();
        panel.Node.Add<Image>(set => set.Color = colors.Background);
        var page = panel.Column("Content", StyleSheet.Gap,
            new(StyleSheet.Margin, StyleSheet.Margin, StyleSheet.TopInset + (int)StyleSheet.Touch + StyleSheet.Gap, 0));
        page.Rect.Fill();
        var title = page.Label("Heading", "Rankings", StyleSheet.Headline);
        var description = page.Label("Description", "", StyleSheet.Small, colors.SecondText);
        // ScrollRow and Scroll give back the content, and the ScrollView sits on its parent node.
        var tagsScroll = page.ScrollRow("Tags", ChipGap).Node.Parent!.Get<ScrollView>()!;
        var list = page.Scroll("People", 0, new(0, 0, 0, BarTemplates.NavBarSpace));
        var scroller = list.Node.Parent!.Add<OptimizedScroller>(set => set._scrollRect = set.Get<ScrollView>()!);
        var failure = panel.Failure("The rankings could not be loaded.").InTheMiddle();
        var spinner = panel.LoadingSpinner("Spinner");
        return panel.Node.Add<LeaderboardWidget>(set =>
        {
            (set._title, set._description, set._tagsScroll, set._list) = (title, description, tagsScroll, scroller);
            (set._failure, set._spinner) = (failure, spinner);
        });
    }

    public override void OnWidgetInitialized()
    {
        _list.SetSource(this);
        ShowFailure(false);
        _failure.WayOn.onClick.Add(() => TryAgain().Forget());
    }

    public async Task Initialize(IAccountService accountService, ITagsService tagsService, ILeaderboardService leaderboardService,
        IProfilePictureThumbService pictureService, CancellationToken cancellationToken)
    {
        // The services are stored before the first await, so FeedRankings can start this without
        // waiting and ask for a list right away.
        account = accountService;
        tags = tagsService;
        service = leaderboardService;
        pictures = pictureService;
        ended = cancellationToken;
        userId = await account.GetUserId();
        await TryAgain();
    }

    public async Task<TagData?> GetTagByType(string tagType) =>
        (await Tags()).Select(tag => tag.Data).FirstOrDefault(tag => string.Equals(tag.Type, tagType, StringComparison.OrdinalIgnoreCase));

    /// <summary>Of somebody in the list of the moment.</summary>
    public string? NameOf(string id) => members.FirstOrDefault(member => member.userId == id).preferredUsername;

    /// <param name="person">Whom one has been looking at.</param>
    public async Task LoadLeaderboardForTag(TagData tag, string? person = null)
    {
        (middle, Current) = (person ?? (Current == tag ? middle : null), tag);
        _title.Content = "Top 100 " + tag.DisplayName;
        _description.Content = ProcessDescription(tag.Description ?? "");
        Show([]);
        ShowFailure(false);
        ShowSelection();
        if (!lists.TryGetValue(tag.Type!, out var data))
        {
            _spinner.Show();
            data = await service.FetchLeaderboardByTag(tag.Type!);
            // Leaves the spinner alone when another tag was chosen meanwhile, because that newer
            // call decides when it goes.
            if (ended.IsCancellationRequested || !this.IsAlive() || Current != tag) return;
            _spinner.Hide();
            if (data == null)
            {
                ShowFailure(true);
                return;
            }
            // Whoever isn't among the best stands at the end.
            if (data.Leaderboard.All(member => member.userId != userId)) data.Leaderboard.Add(OwnPlace(data));
            // Stored with the own place already added, so that step happens once per fetched list.
            lists[tag.Type!] = data;
        }
        // A cached list can replace one that is still being fetched, and that older call returns
        // without hiding the spinner.
        _spinner.Hide();
        var blocked = new BlockedPeople();
        Show([.. data.Leaderboard.Where(member => !blocked.Include(member.userId, member.preferredUsername))]);
    }

    /// <summary>
    /// Runs from OnDestroyed. It also disposes the picture service that was given to Initialize,
    /// which is still null if Initialize never ran.
    /// </summary>
    public void Dispose()
    {
        foreach (var cell in idle) cell.Destroy();
        idle.Clear();
        pictures?.Dispose();
        catalogue?.Dispose();
    }

    /// <summary>A word such as "\U0001F525" stands for the sign with that number.</summary>
    public static string ProcessDescription(string text) => string.Join(' ', text.Split(' ').Select(word =>
        word.Contains(Marker, StringComparison.Ordinal)
            && int.TryParse(word.Replace(Marker, ""), NumberStyles.HexNumber, null, out var sign) && Rune.IsValid(sign)
            ? new Rune(sign).ToString() : word));

    Node IOptimizedScrollerCellSource.GetCellInstance(int index)
    {
        if (idle.TryPop(out var cell)) return cell;
        cell = new("Cell");
        cell.Add<RectTransform>();
        var row = LeaderboardItemView.Make(new(cell, StyleSheet.Dark));
        // Subscribed only when the row is made; doing it again for a reused row would report a
        // press twice.
        row.OnItemClicked += Select;
        return cell;
    }

    void IOptimizedScrollerCellSource.ReturnCellInstance(int index, Node cellView)
    {
        // Emptying the row also stops a picture still on its way from landing in it, since Member
        // no longer matches.
        cellView.GetBelow<LeaderboardItemView>()!.Clear();
        cellView.SetParent(null, keepWorldPlacement: false);
        idle.Push(cellView);
    }

    Vector2 IOptimizedScrollerCellSource.GetCellSize(int index) => new(-1, LeaderboardItemView.Height);

    void IOptimizedScrollerCellSource.InitializeCell(int index, Node cellView)
    {
        var (row, member) = (cellView.GetBelow<LeaderboardItemView>()!, members[index]);
        row.SetData(member, member.userId == userId);
        ShowPicture(row, member).Forget();
        // The first ten rows don't count as scrolling. Index 10 is the first to report, with 11
        // people, and depth 11 then keeps it silent until index 11 appears; scrolling back reports
        // nothing.
        if (index < Math.Max(depth, RowsAtOnce)) return;
        depth = index + 1;
        AnalyticsReporter.LogEvent(AnalyticEvents.ScrollingDepth, ("UsersCount", depth.ToString(CultureInfo.InvariantCulture)));
    }

    protected override void OnDestroyed() => Dispose();

    private Task<IReadOnlyList<KnownTag>> Tags() => (catalogue ??= new(tags)).Load();

    /// <summary>
    /// Serves the first load and the button of the failure view alike. After a failed list it ends
    /// by loading Current again.
    /// </summary>
    private async Task TryAgain()
    {
        ShowFailure(false);
        _spinner.Show();
        var all = await Tags();
        if (ended.IsCancellationRequested || !this.IsAlive()) return;
        _spinner.Hide();
        // A chip that exists is reused, so that a retry adds no second one for the same type.
        foreach (var tag in all) tag.ShowIcon(chips.GetValueOrDefault(tag.Data.Type!) ?? AddChip(tag.Data)).Forget();
        if (all.Count == 0) ShowFailure(true);
        // A link may have chosen one by now.
        else await LoadLeaderboardForTag(Current ?? all[0].Data);
    }

    private Tag AddChip(TagData data)
    {
        var chip = new Area(_tagsScroll.Content!.Node, StyleSheet.Dark).TagChip(data.Type!, set => (set.DisplayOnly, set.AutoFit) = (true, false));
        chip.SetWidth(ChipWidth);
        chip.TagType = data.Type!;
        // Needs two colours that can both be parsed; otherwise the chip keeps the colours it has.
        // Further ones are ignored.
        if (data.Colors is [var from, var to, ..] && Color.TryParse(from, out var first) && Color.TryParse(to, out var second))
            chip.SetProgressColors(first, second);
        chip.SetTitle(data.DisplayName ?? "");
        chip.TagClicked += _ =>
        {
            LoadLeaderboardForTag(data).Forget();
            AnalyticsReporter.LogEvent(AnalyticEvents.LeaderboardFilterSelected, ("FilterType", data.Type!));
        };
        return chips[data.Type!] = chip;
    }

    private void ShowSelection()
    {
        foreach (var (type, chip) in chips) chip.SetSelected(type == Current!.Type);
        var place = chips.Keys.ToList().IndexOf(Current!.Type!);
        var content = _tagsScroll.Content!;
        // How far the row can move, zero when the chips fit. Math.Clamp throws if its upper bound
        // is below the lower one, so this must not be negative.
        var most = Math.Max(content.Size.X - _tagsScroll.Node.Rect!.Size.X, 0);
        content.KillTweens();
        // One chip stays in view before the chosen one: at place 3 the row moves left by (3 - 1) *
        // 124 = 248, or by most if that is less. Places 0 and 1 give 0.
        content.TweenAnchoredX(-Math.Clamp((place - 1) * (ChipWidth + ChipGap), 0, most), CenteringTime);
    }

    /// <summary>
    /// Prefers the rank that came with the list. The substitute has only an id and a picture path,
    /// so SetData shows "You" with the rank "--".
    /// </summary>
    private LeaderboardMember OwnPlace(LeaderboardData data) => !string.IsNullOrEmpty(data.RequestorRank.userId)
        ? data.RequestorRank : new(userId, null, 0, null, 0, $"/user/{userId}/profile.png");

    private void Show(IReadOnlyList<LeaderboardMember> list)
    {
        // Cells go back by the list that they came from.
        _list.FillCells(0);
        (members, depth) = (list, 0);
        // InitializeCell reads members by index, so they must be set before this call. FindIndex
        // gives -1 when nobody in the list has the id in middle.
        _list.FillCells(members.Count, members.ToList().FindIndex(member => member.userId == middle));
    }

    private async Task ShowPicture(LeaderboardItemView row, LeaderboardMember member)
    {
        var picture = await pictures.GetOrCreateProfileThumbnail(member.userId);
        // The row may show somebody else, or be gone, by the time the picture comes.
        if (picture != null && row.IsAlive() && row.Member == member) row.SetPicture(picture);
    }

    private void ShowFailure(bool hasFailed) => _failure.Node.IsActive = hasFailed;

    private void Select(string id)
    {
        AnalyticsReporter.LogEvent(AnalyticEvents.UserSelected, ("SelectedUserId", id));
        CrashReporter.Guard(() => UserSelected?.Invoke(id));
    }
}

/// <summary>A user with their rank.</summary>
public sealed class LeaderboardItemView : Component
{
    public const float Height = 64;
    private const float PictureSize = 44, RankWidth = 44;

    [Authored] public Image _profileImage = null!;
    [Authored] public Button _usernameButton = null!;
    [Authored] public Text _usernameText = null!, _subText = null!, _rankText = null!;
    [Authored] public Color _defaultColor, _userColor;

    public event Action<string>? OnItemClicked;

    public LeaderboardMember Member { get; private set; }

    public static LeaderboardItemView Make(Area cell)
    {
        var row = cell.Row("Row", 12);
        row.Rect.Fill();
        row.Node.Add<Image>(set => set.Color = Color.Clear);
        var press = row.Node.Add<Button>();
        var rank = row.Label("Rank", "", StyleSheet.Strong, align: HorizontalAlign.Right);
        new Area(rank.Node, row.Colors).Sized(RankWidth, -1);
        rank.IsTabular = true;
        var face = row.Portrait("Picture", PictureSize);
        var words = row.Column("Words", 2, alignment: ChildAlignment.MiddleLeft).Stretched();
        var name = words.Label("Name", "", StyleSheet.Strong);
        name.MaxLines = 1;
        var outfits = words.Label("Outfits", "", StyleSheet.Small, row.Colors.SecondText);
        return row.Node.Add<LeaderboardItemView>(set =>
        {
            set._profileImage = face;
            set._usernameButton = press;
            set._usernameText = name;
            set._subText = outfits;
            set._rankText = rank;
            (set._defaultColor, set._userColor) = (row.Colors.Text, row.Colors.AccentText);
        });
    }

    public void SetData(LeaderboardMember member, bool isCurrentUser)
    {
        Member = member;
        _subText.Content = member.outfitCount switch
        {
            null => "0 outfits",
            1 => "1 outfit",
            var count => FormattingUtils.GetFormattedString(count.Value) + " outfits",
        };
        // Rank 0 counts as none, like null.
        _rankText.Content = member.rank is null or 0 ? "--" : FormattingUtils.GetFormattedString(member.rank.Value);
        _usernameText.Content = isCurrentUser ? "You" : member.preferredUsername ?? "";
        // Both colours are set each time because a reused row may still carry those of the current
        // user.
        _rankText.Color = _usernameText.Color = isCurrentUser ? _userColor : _defaultColor;
        // Takes away the face of the person shown before, until ShowPicture brings the new one.
        SetPicture(null);
    }

    public void SetPicture(Sprite? sprite) => (_profileImage.Sprite, _profileImage.Enabled) = (sprite, sprite != null);

    public void Clear()
    {
        // Without an id a press on the row does nothing.
        Member = default;
        (_rankText.Content, _usernameText.Content, _subText.Content) = ("--", "", "");
        SetPicture(null);
    }

    /// <summary>
    /// Reads Member at the time of the press, so one subscription serves whoever the row shows.
    /// </summary>
    protected override void OnCreated() => _usernameButton.Clicked.Add(() =>
    {
        if (!string.IsNullOrEmpty(Member.userId)) OnItemClicked?.Invoke(Member.userId);
    });
}
