/*
 * Offers the pieces of a look in a panel that slides in from the right, to be tried on or taken
 * into the closet. Make builds the panel and OnWidgetInitialized connects its parts; Open then
 * filters the pieces, starts the slide and loads the grid. The grid appears after a first try to
 * read the closet, makers' names follow, and what could not be had is asked for again. Loading and
 * hiding both raise one shared number, by which work that has waited finds out that it is
 * outdated.
 */
using System.Numerics;
using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Blocking;
using Moxaris.Closet;
using Moxaris.Engine.Motion;
using Moxaris.Screens;
using Moxaris.Services.Model;
using Moxaris.Social.SocialUtils;
using Moxaris.UI.Scroller;
using Moxaris.UI.Widgets;

namespace Moxaris.Thrifting;

/// <summary>What somebody wears in a look and lets others take: to try on, to take into the closet, and to see who made it.</summary>
public sealed class ThriftingWidget : Widget
{
    /// <summary>What the avatar has above the title, and what the pieces begin below.</summary>
    private const float SheetTop = 420, TitleHeight = 52, MeaningHeight = 24;

    private const float SlidingTime = 0.3f;

    [Authored] public ThriftedItemsGallery _thriftedItemsGallery = null!;
    [Authored] public StageView Mirror = null!;
    [Authored] public MoxarisButton _backButton = null!;
    [Authored] public ToastMessageWithAction _toastMessageWithAction = null!;
    [Authored] public Spinner _spinner = null!;

    private FittingRoom fittingRoom = null!;
    private string thriftShopUserId = "";
    private IReadOnlyList<Wearable>? pieces;
    /// <summary>
    /// The first load gets 1. If the panel is hidden while that load waits, this becomes 2, and the
    /// load stops at its next check instead of filling a closed panel.
    /// </summary>
    private int opening;

    public static ThriftingWidget Make(Area screen, string name)
    {
        var colors = screen.Colors;
        var panel = screen.Free(name);
        panel.Rect.Fill();
        panel.Node.Add<Image>(set => set.Color = colors.Background);
        var mirror = StageView.Make(panel, "Mirror");
        mirror.Node.Rect!.HangFromTop(0, SheetTop);
        var title = panel.Label("Title", "From this look", StyleSheet.Title);
        title.Rect.HangFromTop(SheetTop, TitleHeight);
        title.Rect.OffsetMin += new Vector2(StyleSheet.Margin, 0);
        var meaning = panel.Label("Meaning", Thrifts.Meaning, StyleSheet.Small, colors.SecondText);
        meaning.Rect.HangFromTop(SheetTop + TitleHeight - StyleSheet.Gap, MeaningHeight);
        meaning.Rect.OffsetMin += new Vector2(StyleSheet.Margin, 0);
        var body = panel.Free("Body");
        // Begins at 420 + 52 + 24 = 496 from the top. The line above is lifted by one gap into the
        // title's height, which leaves that gap free over the pieces.
        body.Rect.Fill(0, SheetTop + TitleHeight + MeaningHeight, 0, 0);
        var grid = ThriftedItemsGallery.Make<ThriftedItemsGallery>(body, "Pieces");
        var bar = panel.Row("Bar", 0, new(StyleSheet.Margin, 0, 0, 0));
        bar.Rect.HangFromTop(StyleSheet.TopInset, StyleSheet.Touch);
        var back = bar.DiscButton("Back", "arrow_back");
        var spinner = body.LoadingSpinner("Spinner");
        var toast = panel.AboveTheBar("Toasts").ActionToast("Toast");
        panel.Node.IsActive = false;
        return panel.Node.Add<ThriftingWidget>(set =>
        {
            set._thriftedItemsGallery = grid;
            set.Mirror = mirror;
            set._backButton = back;
            set._toastMessageWithAction = toast;
            set._spinner = spinner;
        });
    }

    /// <summary>The pieces that it offers, and which of them is tried on. Null while it is closed.</summary>
    public Offer? Offered => Node.IsActive && pieces != null ? new(pieces, _thriftedItemsGallery.Selected) : null;

    public override void OnWidgetInitialized()
    {
        _thriftedItemsGallery.SetLayoutTopPadding(StyleSheet.Gap);
        _thriftedItemsGallery.AreThriftable = true;
        _backButton.onClick.Add(Hide);
        fittingRoom = new(_thriftedItemsGallery, Mirror);
        var marks = new ThriftMarks(_thriftedItemsGallery, _toastMessageWithAction);
        // The user's id is read at each mark, as it becomes known only when the panel is shown.
        _thriftedItemsGallery.CheckmarkChanged += (item, isWanted) => marks.Change(item, isWanted, thriftShopUserId);
        _thriftedItemsGallery.CreatorClick += OnCreatorClick;
    }

    /// <summary>What can be taken of that: nothing of people who are blocked.</summary>
    public static IReadOnlyList<Wearable> Offers(IReadOnlyList<Wearable>? wearables)
    {
        // Null counts as an empty list. Makers' ids lose their prefix before the comparison, as
        // everywhere here when a user is looked up.
        var blocked = new BlockedPeople();
        return [.. (wearables ?? []).Where(wearable => !blocked.Include(Thrifts.WithoutPrefix(wearable.CreatedBy), null))];
    }

    /// <summary>Stays closed when there is nothing to offer.</summary>
    public void Open(IReadOnlyList<Wearable>? wearables, string? triedOn = null)
    {
        if (Offers(wearables) is not { Count: > 0 } offered) return;
        // This runs up to its slide before the next line begins, so the panel is active and the
        // fitting room entered before any piece is put on.
        ShowAsync().Forget();
        LoadWearables(offered, triedOn).Forget();
    }

    /// <summary>The pieces of whom the app state names.</summary>
    public async Task ShowAsync()
    {
        Node.IsActive = true;
        // When the state names nobody, the user of the last time stays.
        thriftShopUserId = ServiceManager.Need<MoxarisAppStateManager>().GetState<string>(StateNames.ThriftShopUserId) ?? thriftShopUserId;
        fittingRoom.Enter();
        // A slide that is still under way, such as one from hiding, would pull against the new
        // one. The panel then starts one parent's width to the right: at 400 for a parent 400
        // wide, and ends at 0.
        RectTransform.KillTweens();
        RectTransform.AnchoredPosition = new(Node.Parent!.Rect!.Size.X, 0);
        await RectTransform.TweenAnchoredX(0, SlidingTime).With(Ease.OutSine);
    }

    /// <summary>
    /// Null or an empty list just empties the grid, but still takes a new number, so an earlier
    /// load can't fill it afterwards.
    /// </summary>
    public async Task LoadWearables(IReadOnlyList<Wearable>? wearables, string? triedOn = null)
    {
        var mine = ++opening;
        pieces = wearables;
        _thriftedItemsGallery.Show([]);
        if (wearables is not { Count: > 0 }) return;
        _spinner.Show();
        var own = await ServiceManager.Need<IAccountService>().GetUserId();
        var items = wearables.Select(wearable => ThriftedItemData.From(wearable, closet: null)).ToList();
        foreach (var item in items) item.IsItemCreatedByCurrentUser = Thrifts.WithoutPrefix(item.CreatorId) == own;
        // Tried once before the grid appears, so that the marks are mostly right from the start. A
        // failure doesn't hold the pieces back; they show unmarked until a later try succeeds.
        var areMarked = await ShowMarks();
        if (IsOver()) return;
        _spinner.Hide();
        _thriftedItemsGallery.Show(items);
        // Its maker may have been blocked meanwhile.
        if (items.Any(item => item.WearableId == triedOn)) fittingRoom.PutOn(triedOn);
        // They can be tried on all the same.
        var marking = areMarked ? Task.CompletedTask : AskAgain.UntilDone(ShowMarks, Lifetime);
        // Grouped by maker, so each profile is asked for once per try: five pieces by two makers
        // take two requests, not five.
        await Task.WhenAll(items.GroupBy(item => item.CreatorId).Select(made => AskAgain.UntilDone(() => ShowMaker(made), Lifetime)).Append(marking));

        bool IsOver() => mine != opening || !this.IsAlive();

        // True means that no further try is needed, which is also so when the load is outdated.
        // Only a failed reading of the closet gives false.
        async Task<bool> ShowMarks()
        {
            // A mark that was just tapped may still be on its way. Reading the closet before it
            // has arrived would show the old state again.
            await ThriftMarks.Arrived;
            ClosetItemResponse? closet = null;
            if (!IsOver() && !await CrashReporter.GuardAsync(async () => closet = await ServiceManager.Need<IClosetService>().GetClosetItems())) return false;
            if (IsOver()) return true;
            foreach (var item in items)
            {
                item.FindIn(closet);
                _thriftedItemsGallery.RefreshMark(item);
            }
            return true;
        }

        async Task<bool> ShowMaker(IGrouping<string?, ThriftedItemData> made)
        {
            if (IsOver()) return true;
            var maker = await Reported.OrDefault(() => ServiceManager.Need<IConsumerGQLService>().GetUserProfile("", Thrifts.WithoutPrefix(made.Key)));
            // Gives true when outdated, which ends the tries, and false when only the profile is
            // missing, so that it is asked for again.
            if (IsOver() || maker == null) return IsOver();
            foreach (var item in made)
            {
                item.CreatorName = maker.prefUsername;
                _thriftedItemsGallery.RefreshCreator(item);
            }
            return true;
        }
    }

    public void Hide() => HideAsync().Forget();

    /// <summary>
    /// The fitting room and the grid are cleared before the slide, the node is switched off after
    /// it. If this takes number 3 and a new load makes it 4 during the slide, the panel stays
    /// active for that load.
    /// </summary>
    public async Task HideAsync()
    {
        var mine = ++opening;
        OnWidgetHidden();
        RectTransform.KillTweens();
        await RectTransform.TweenAnchoredX(Node.Parent!.Rect!.Size.X, SlidingTime).With(Ease.InSine);
        if (mine == opening && this.IsAlive()) Node.IsActive = false;
    }

    public void HideImmediate()
    {
        // Raised even when the panel is already closed, so that a load still waiting ends as well.
        opening++;
        if (!Node.IsActive) return;
        Node.IsActive = false;
        OnWidgetHidden();
    }

    /// <summary>
    /// Shared by both ways of hiding.
    /// </summary>
    private void OnWidgetHidden()
    {
        fittingRoom.Leave();
        _thriftedItemsGallery.Clear();
        _spinner.Hide();
    }

    private static void OnCreatorClick(ThriftedItemData item) =>
        UserProfileTransitioner.GoToUserProfile(item.CreatorName, Thrifts.WithoutPrefix(item.CreatorId)).Forget();

    public sealed record Offer(IReadOnlyList<Wearable> Pieces, string? TriedOn);
}
