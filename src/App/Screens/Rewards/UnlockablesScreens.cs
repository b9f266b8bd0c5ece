/*
 * Lists the rewards for rating looks, shows one in detail and claims it. The behaviour's Load
 * joins the service's progress with the configured definitions and the closet's pieces, and gives
 * the grid one UnlockableData per readable reward. A tap or a deep link opens the details page,
 * whose claim button raises ClaimClick; OnItemClaimed then asks the back end, updates the grid and
 * plays the transition. The visit counter ties this together: loading and leaving raise it, and
 * work that finds another number after an await leaves the list alone. A plain teaser screen
 * without claims stands at the end.
 */
using System.Diagnostics;
using System.Globalization;
using System.Numerics;
using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Closet;
using Moxaris.Engine.Motion;
using Moxaris.Engine.Text;
using Moxaris.Service.Rewards;
using Moxaris.UiDataProviders.Outfits;
using Moxaris.UI.Bars;
using Moxaris.UI.Widgets;
using Definition = Moxaris.Service.Rewards.Reward;

namespace Moxaris.Screens;

/// <summary>The pieces that the user can earn by rating looks.</summary>
public sealed class UnlockablesFullScopeScreen : TavrelScreen<UnlockablesFullScopeBehaviour>, IScreenLayout<UnlockablesFullScopeScreen>
{
    private const string AssetIdKey = "assetid";

    [Authored] public MoxarisButton BackButton = null!, AgainButton = null!;
    [Authored] public UnlockablesGridView UnlockablesGridView = null!;
    [Authored] public Text _itemsCountLabel = null!, Notice = null!;
    [Authored] public UnlockableDetailsPage UnlockableDetailsPage = null!;
    [Authored] public UnlockableClaimTransition ClaimTransition = null!;
    [Authored] public ToastMessage ToastMessage = null!;
    [Authored] public Spinner Spinner = null!;

    public static void Build(UnlockablesFullScopeScreen screen, Node root)
    {
        var page = Area.Page(root, StyleSheet.Light, StyleSheet.Gap);
        screen.BackButton = page.BackButton("Back");
        page.Label("Title", "Rate looks, win clothes", StyleSheet.Headline);
        screen._itemsCountLabel = page.Label("Count", "", StyleSheet.Body, page.Colors.SecondText);
        screen.Notice = page.Label("Notice", "", StyleSheet.Body, page.Colors.SecondText);
        screen.AgainButton = page.TextButton("Again", "Try again");
        screen.UnlockablesGridView = UnlockablesGridView.Make(page, "Rewards");
        screen.Spinner = page.BusySpinner();
        // A second area on the root instead of a part of the page, so the details, the claim
        // animation and the toast take no room in the page's layout.
        var over = new Area(root, StyleSheet.Light);
        screen.UnlockableDetailsPage = UnlockableDetailsPage.Make(over, "Details");
        screen.ClaimTransition = UnlockableClaimTransition.Make(over, "Claim");
        screen.ToastMessage = over.FloatingToast();
    }

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        base.OnPreEnteringScreen(fromScreen);
        // Entering the list counts as having seen what is new, so the stored flag is cleared
        // before anything has loaded.
        ServiceManager.Get<MoxarisAppStateManager>()!.SetPermanentState(StateNames.GotNewUnlockable, false);
        // Hides the node and no more. Stopping a run and giving the bar its input back is the work
        // of End, which the behaviour calls on leaving.
        ClaimTransition.Node.IsActive = false;
    }

    public override async Task<bool> OnProcessDeepLink(IReadOnlyDictionary<string, string> deepLinkParams)
    {
        // An empty id must not get through: OpenByAsset looks for a part of the asset id, and an
        // empty text is part of every one, so the first reward would open.
        if (deepLinkParams.TryGetValue(AssetIdKey, out var id) && id.Length > 0) await Logic.OpenByAsset(id);
        // The link counts as handled even when no reward matches; the user then simply sees the
        // list.
        return true;
    }

    /// <summary>
    /// Three claimed of eight gives "3/8 claimed". Without any rewards the label is empty instead
    /// of "0/0 claimed", as Say explains the empty list.
    /// </summary>
    public void SetItemsCounts(int current, int total) => _itemsCountLabel.Content = total == 0 ? "" : $"{current}/{total} claimed";

    /// <summary>In place of the rewards.</summary>
    public void Say(string text, bool canTryAgain) => (Notice.Content, Notice.Node.IsActive, AgainButton.Node.IsActive) = (text, text.Length > 0, canTryAgain);

    protected override void OnScreenInitialized()
    {
        BackButton.onClick.Add(() => Logic.OnBackButtonClick().Forget());
        AgainButton.onClick.Add(() => Logic.Reload());
        UnlockablesGridView.ItemClicked += data => Logic.OnUnlockableClick(data);
        // The picture travels with the data because the claim animation flies the very sprite that
        // the details page shows.
        UnlockableDetailsPage.ClaimClick += (data, icon) => Logic.OnItemClaimed(data, icon).Forget();
    }
}

public sealed class UnlockablesFullScopeBehaviour(UnlockablesFullScopeScreen screen, IScreenService screens, IRewardsService rewards, IAccountService account, UserOutfitUiDataProvider pieces)
    : BehaviourBase(screen)
{
    private const string AddedToClosetText = "Added to closet", ClaimErrorText = "Something wrong! Try again";
    private const float ToastDelayFade = 0.5f, ToastSecondsToShow = 2;

    /// <summary>
    /// Restarted on entering and read on leaving, for the duration that is reported.
    /// </summary>
    private readonly Stopwatch usage = new();
    /// <summary>
    /// The latest load, which OpenByAsset waits for. It starts as a completed task, so waiting
    /// before the first load ends at once.
    /// </summary>
    private Task loading = Task.CompletedTask;
    /// <summary>
    /// Number of the current load. A method that awaits keeps a copy and compares it afterwards; a
    /// difference means that the screen was left or loaded anew.
    /// </summary>
    private int visit;

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        usage.Restart();
        Reload();
        AnalyticsReporter.LogEvent("EnteredUnlockablesScreen");
    }

    public override void OnPostLeavingScreen(Screen? toScreen)
    {
        // Loads and claims that still wait find another number when they go on, and don't write
        // into the list that is emptied here.
        visit++;
        screen.ClaimTransition.End();
        screen.UnlockableDetailsPage.HideImmediate();
        screen.UnlockablesGridView.ClearItems();
        // The invariant culture keeps the decimal point, so 12.5 seconds don't become "12,5" on a
        // device set to another language.
        Report("LeaveUnlockablesScreen", ("Duration", usage.Elapsed.TotalSeconds.ToString(CultureInfo.InvariantCulture)));
    }

    public Task OnBackButtonClick() => screens.TransitionTo(ScreenName.SocialFeedsScreen, TransitionType.SlideRight);

    public void Reload()
    {
        // Load runs up to its first await before this returns, so visit has already risen. An
        // OpenByAsset that starts afterwards holds the number of this load and waits for this very
        // task.
        loading = Load();
        loading.Forget();
    }

    /// <summary>
    /// Both a tap on the grid and a deep link come through here, so both are reported as a
    /// selection.
    /// </summary>
    public void OnUnlockableClick(UnlockableData data)
    {
        screen.UnlockableDetailsPage.Open();
        screen.UnlockableDetailsPage.SetData(data);
        ReportItem("UnlockableSelected", data);
    }

    public async Task OpenByAsset(string assetId)
    {
        // Taken before the wait: if the user leaves or loads again meanwhile, the link is dropped
        // instead of opening a reward over another visit's list.
        var mine = visit;
        await loading;
        // Any part of the asset id will do, in capitals or not: "ab1" finds "Hat_AB1_02". With
        // several matches the first in the grid is taken, and with none nothing opens.
        if (mine != visit || screen.UnlockablesGridView.Data.FirstOrDefault(data => data.AssetId.Contains(assetId, StringComparison.OrdinalIgnoreCase)) is not { } found) return;
        screen.UnlockablesGridView.SnapToItem(found);
        OnUnlockableClick(found);
    }

    /// <summary>The closet has the piece as soon as the back end says so, whatever happens to the animation.</summary>
    public async Task OnItemClaimed(UnlockableData data, Image icon)
    {
        var mine = visit;
        screen.BackButton.SetButtonEnabled(false);
        var isClaimed = false;
        // Who closes the page and opens it again meanwhile can't claim it twice.
        data.Claimed = true;
        // An answer with a RewardId settles the claim. Without one the statuses are read anew, and
        // the reward must be among them with Claimed true. An exception in either call leaves
        // isClaimed false.
        try
        {
            // Without an answer it may be claimed all the same.
            isClaimed = (await rewards.UpdateRewardStatusAsync(data.Id, await account.GetUserId())).RewardId != null
                || (await rewards.GetAllRewardStatusAsync())?.Exists(progress => progress.RewardId == data.Id && progress.Claimed == true) == true;
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
        }
        // The mark that was set beforehand gives way to the result, so a claim that failed can be
        // tried again.
        data.Claimed = isClaimed;
        // Runs after a failure too, because the claim may have been stored although its answer was
        // lost. Nobody waits for it here.
        pieces.ReloadAsync().Forget();
        if (isClaimed) ReportItem("UnlockableClaimed", data);
        // Up to here everything concerns the reward itself and holds after leaving as well. What
        // follows changes the screen, which by now may show another load.
        if (mine != visit) return;
        screen.BackButton.SetButtonEnabled(true);
        if (!isClaimed)
        {
            screen.ToastMessage.ShowMessageError(ToastDelayFade, ToastSecondsToShow, ClaimErrorText);
            // The button has read "Claimed" since the press. SetData draws it from the data again,
            // which brings "Claim" back, unless the page has moved on to another reward.
            if (screen.UnlockableDetailsPage.Data == data) screen.UnlockableDetailsPage.SetData(data);
            return;
        }
        screen.UnlockablesGridView.ClaimItem(data);
        ShowCount();
        // Another reward may be open by now.
        if (screen.UnlockableDetailsPage.Data == data) screen.UnlockableDetailsPage.Close();
        await screen.ClaimTransition.Run(icon.Sprite, screen);
        // Checked once more, since the animation takes a while and the user may have left during
        // it.
        if (mine == visit) screen.ToastMessage.ShowMessageSuccess(ToastDelayFade, ToastSecondsToShow, AddedToClosetText);
    }

    private static void Report(string name, params (string Name, string Value)[] values)
    {
        var properties = new AnalyticProperties();
        foreach (var (key, value) in values) properties.AddProperty(key, value);
        AnalyticsReporter.LogEvent(name, properties);
    }

    private static void ReportItem(string name, UnlockableData data) => Report(name, ("Title", data.Title), ("RewardId", data.Id), ("DesignedBy", data.DesignedBy));

    private async Task Load()
    {
        // Raising the number makes any earlier load out of date, so when "Try again" is pressed
        // twice, only the later load fills the grid.
        var mine = ++visit;
        screen.Spinner.Show();
        screen.Say("", canTryAgain: false);
        var (shown, hasFailed) = (new List<UnlockableData>(), false);
        await Guard(async () =>
        {
            // ToDictionary throws on a repeated key, so of several definitions with one id the
            // first is kept. A dictionary takes no null key either, hence the empty text in its
            // place.
            var definitions = DynamicConfigResolver.GetDynamicConfig<List<Definition>>("unlockables_config", "rewards_v1").DistinctBy(reward => reward.RewardId).ToDictionary(reward => reward.RewardId ?? "");
            // No answer is turned into an exception, so the outer Guard marks a failure. Otherwise
            // it would look like an empty list, and the user would read that there are no rewards.
            var all = await rewards.GetAllRewardStatusAsync() ?? throw new IOException("The rewards can't be had.");
            // One that can't be read is missing, and the others are there.
            await Task.WhenAll(all.DistinctBy(progress => progress.RewardId).Select((progress, index) => Guard(async () =>
            {
                // The reads overlap and may end in any order. Each carries its position in the
                // service's list, and the sort by Index further down restores that order.
                if (await Read(progress, index, definitions) is { } data) shown.Add(data);
            })));
        });
        // An outdated load must not hide the spinner either, because the load that replaced it
        // uses the same one.
        if (mine != visit || !screen.IsAlive()) return;
        screen.Spinner.Hide();
        screen.UnlockablesGridView.AddNewItems(shown.OrderBy(data => data.Index));
        ShowCount();
        // One readable reward is enough to show the list without a notice; those that failed are
        // in the log of exceptions.
        if (shown.Count > 0) return;
        // A reward for which Read gave null isn't a failure. If that is all there was, the text
        // says that there are no rewards, and no button offers another try.
        screen.Say(hasFailed ? "The rewards could not be loaded." : "Rate looks and win clothes that nobody can buy. There are no rewards right now.", canTryAgain: hasFailed);

        // Wraps the whole load and also each single read. Since an exception ends here, one bad
        // reward doesn't make WhenAll throw and take the others with it.
        async Task Guard(Func<Task> part)
        {
            try
            {
                await part();
            }
            catch (Exception exception)
            {
                CrashReporter.LogHandledException(exception);
                hasFailed = true;
            }
        }
    }

    /// <summary>Null when it isn't described, or its progress isn't known.</summary>
    private async Task<UnlockableData?> Read(Services.Model.Reward progress, int index, Dictionary<string, Definition> definitions)
    {
        // Only missing counts are refused, not zeros: a reward with 0 of 10 actions met is shown.
        // The pattern also yields the guid that the piece is looked up with.
        if (!definitions.TryGetValue(progress.RewardId ?? "", out var definition) || progress is not { RewardItemId: { } guid, TotalActionsRequired: not null, CurrentActionsMet: not null })
        {
            Log.Info("Invalid Unlockable: " + progress.RewardId);
            return null;
        }
        // Held just while name and asset id are copied out of it. The details page loads the piece
        // again for its picture and keeps that one itself.
        using var piece = await pieces.GetUnlockableDataAsyncFromGUID(guid);
        if (piece.Item is not { } item) return null;
        var data = new UnlockableData(index);
        data.SetData(item.DisplayName, item.AssetId, progress, definition);
        return data;
    }

    /// <summary>
    /// Counts what the grid holds, so it has to run after items were added or claimed. Claimed may
    /// be null, which counts as not claimed.
    /// </summary>
    private void ShowCount()
    {
        var all = screen.UnlockablesGridView.Data;
        screen.SetItemsCounts(all.Count(data => data.Claimed == true), all.Count);
    }
}

/// <summary>One reward, how far the user has come, and the button that claims it.</summary>
public sealed class UnlockableDetailsPage : UI.Widgets.SlidingPopupWidget
{
    private const string RateOutfitsText = "Rate outfits on the feed";

    [Authored] public Image _icon = null!;
    [Authored] public Text _titleLabel = null!, _designedByLabel = null!, _descriptionLabel = null!, _taskLabel = null!;
    [Authored] public LoadingBar _progressBar = null!;
    [Authored] public OutlineButton _claimButton = null!;
    [Authored] public MoxarisButton _closeButton = null!;

    /// <summary>
    /// The piece whose thumbnail is on show. This page owns it: ShowPicture swaps it for the next,
    /// and OnDestroyed gives back the last.
    /// </summary>
    private Ref<OutfitAssetUiData> piece;

    /// <summary>
    /// Null until the first SetData. Others compare it with their own reward after an await, to see
    /// whether the page still shows that one.
    /// </summary>
    public UnlockableData Data { get; private set; } = null!;

    /// <summary>Tells the reward and its picture.</summary>
    public event Action<UnlockableData, Image>? ClaimClick;

    public static UnlockableDetailsPage Make(Area screen, string name) => screen.SlidingPanel<UnlockableDetailsPage>(name, 560, (panel, page) =>
    {
        page._icon = panel.Free("Picture", -1, 200).Node.Add<Image>(set => (set.Fit, set.IsHitTarget) = (PictureFit.Whole, false));
        page._titleLabel = panel.Label("Title", "", StyleSheet.Title, align: HorizontalAlign.Center);
        page._designedByLabel = panel.Label("Designer", "", StyleSheet.Small, panel.Colors.SecondText, HorizontalAlign.Center);
        page._descriptionLabel = panel.Label("Description", "", StyleSheet.Body, align: HorizontalAlign.Center);
        page._progressBar = panel.LoadingBar("Progress");
        page._taskLabel = panel.Label("Task", "", StyleSheet.Small, panel.Colors.SecondText, HorizontalAlign.Center);
        page._claimButton = panel.MainButton("Claim", "Claim");
        page._closeButton = panel.TextButton("Close", "Close", panel.Colors.SecondText);
    });

    public override void OnWidgetInitialized()
    {
        _closeButton.onClick.Add(Close);
        _claimButton.onClick.Add(() =>
        {
            // The button is shut before the event goes out, so a second press can't send a second
            // claim. After a failure the behaviour calls SetData, which opens it again.
            ShowButton("Claimed", canClaim: false);
            CrashReporter.Guard(() => ClaimClick?.Invoke(Data, _icon));
        });
    }

    public void SetData(UnlockableData shown)
    {
        Data = shown;
        (_titleLabel.Content, _designedByLabel.Content, _descriptionLabel.Content) = (shown.Title, "Designed by @" + shown.DesignedBy, shown.Description);
        // More may be done than is asked: 12 of 10 is shown as "10/10", and the bar stays within
        // its full length.
        var progress = Math.Min(shown.CompletedTaskItems, shown.TotalTaskItems);
        // A reward that asks for nothing has a full bar, which also avoids dividing by zero. The
        // cast comes before the division, so 3 of 10 gives 0.3 and not the 0 of whole numbers.
        _progressBar.SetLoadingBarProgress(shown.TotalTaskItems == 0 ? 1 : (float)progress / shown.TotalTaskItems, StyleSheet.Slow);
        _taskLabel.Content = $"{progress}/{shown.TotalTaskItems}   {RateOutfitsText}";
        // Claimed comes first, since a claimed reward is usually earned as well. The button can be
        // pressed in one case alone, earned and not claimed.
        ShowButton(shown.Claimed == true ? "Claimed" : shown.IsEarned ? "Claim" : "Not yet", shown.Claimed != true && shown.IsEarned);
        ShowPicture(shown).Forget();
    }

    protected override void OnDestroyed() => piece.Dispose();

    private void ShowButton(string label, bool canClaim)
    {
        _claimButton.ButtonText.Content = label;
        _claimButton.SetButtonEnabled(canClaim);
    }

    private async Task ShowPicture(UnlockableData shown)
    {
        var loaded = await ServiceManager.Get<UserOutfitUiDataProvider>()!.GetUnlockableDataAsyncFromGUID(shown.RewardItemId);
        // Another reward may have been set while this picture was loading. The late one is then
        // given back at once, or it would replace the newer picture and nobody would release it.
        if (!this.IsAlive() || Data != shown)
        {
            loaded.Dispose();
            return;
        }
        // The former piece is kept until its successor is here, because its thumbnail is on show
        // all that time. No await stands between release and swap.
        piece.Dispose();
        piece = loaded;
        _icon.Sprite = loaded.Item?.Thumbnail;
    }
}

/// <summary>A claimed piece pops up over the dimmed screen and flies into the closet's button.</summary>
public sealed class UnlockableClaimTransition : Component
{
    private const float ShineTime = 1.2f, FlightTime = 0.4f;

    [Authored] public CanvasGroup backgroundFade = null!;
    [Authored] public Image iconTarget = null!;

    /// <summary>
    /// Works as the visit counter does: Run and End raise it, and a Run that finds another number
    /// after a step stops.
    /// </summary>
    private int run;

    private static UI.Bars.NavBarController? Bar => MoxarisSceneContext.Context.NavBarController;

    public static UnlockableClaimTransition Make(Area screen, string name)
    {
        var whole = screen.Free(name);
        whole.Rect.Fill();
        var shade = whole.Free("Shade");
        shade.Rect.Fill();
        shade.Node.Add<Image>(set => set.Color = Color.Black);
        var fade = shade.Node.Add<CanvasGroup>();
        var icon = whole.Free("Piece").Node.Add<Image>(set => (set.Fit, set.IsHitTarget) = (PictureFit.Whole, false));
        icon.Rect.SizeDelta = new(260);
        whole.Node.IsActive = false;
        return whole.Node.Add<UnlockableClaimTransition>(set => (set.backgroundFade, set.iconTarget) = (fade, icon));
    }

    /// <summary>Ends early when <see cref="End"/> is called.</summary>
    public async Task Run(Sprite? icon, TavrelScreen currentScreen)
    {
        // Without a picture there is nothing to fly, so this ends at once and the caller goes on
        // to its toast.
        if (icon == null) return;
        var mine = ++run;
        Node.IsActive = true;
        (iconTarget.Sprite, iconTarget.Rect.AnchoredPosition, iconTarget.Node.LocalScale, backgroundFade.Alpha) = (icon, default, new(0.6f), 0);
        // Held as functions, not as started tasks, so that each step begins when the one before
        // has ended and none begins after End.
        Func<Task>[] steps = [Appear, () => Waits.Seconds(ShineTime, Lifetime), () => ShowBar(currentScreen), Fly, async () => await backgroundFade.TweenAlpha(0, StyleSheet.Quick)];
        foreach (var step in steps)
        {
            await step();
            // Leaves without hiding the bar, which belongs to the next screen or a newer run by
            // now.
            if (mine != run) return;
        }
        Bar?.HideNavBar();
        End();
    }

    /// <summary>Whoever leaves finds the bar as the next screen wants it.</summary>
    public void End()
    {
        // Raised before the check below, so a run is called off in any case. The bar is touched
        // only if the node was still active, that is, during an animation.
        run++;
        if (!Node.IsActive) return;
        Node.IsActive = false;
        if (Bar is { } bar) bar.BlockInput = false;
    }

    private async Task Appear()
    {
        // Started but not awaited yet, so the darkening and the growing of the piece run together.
        // The second await makes sure that both are done.
        var darkening = backgroundFade.TweenAlpha(0.8f, StyleSheet.Quick);
        await iconTarget.Node.TweenScale(1.1f, StyleSheet.Quick);
        await darkening;
    }

    private async Task ShowBar(TavrelScreen currentScreen)
    {
        if (Bar is not { } bar) return;
        // Shut before the bar appears, so nobody navigates away with it during the flight. End
        // opens it again.
        bar.BlockInput = true;
        bar.ShowNavBar(currentScreen, forceToDisplay: true);
        await Waits.Seconds(StyleSheet.Slow, Lifetime);
    }

    private async Task Fly()
    {
        var shrinking = iconTarget.Node.TweenScale(0.1f, FlightTime);
        // The button's place is turned into this node's coordinates, since the piece lies in this
        // node. Without a bar or a closet button the piece just shrinks where it is.
        if (Bar?.FindButton(ScreenName.MyClosetScreen) is { } closet) await iconTarget.Rect.TweenAnchoredPosition(Node.ToLocalPoint(closet).Xy(), FlightTime);
        await shrinking;
    }
}

/// <summary>Says what can be won, while nothing can be claimed yet.</summary>
public sealed class UnlockablesMiniScopeScreen : TavrelScreen<UnlockablesMiniScopeBehaviour>, IScreenLayout<UnlockablesMiniScopeScreen>
{
    [Authored] public MoxarisButton _backButton = null!;

    public static void Build(UnlockablesMiniScopeScreen screen, Node root)
    {
        var page = Area.Page(root, StyleSheet.Light);
        screen._backButton = page.BackButton("Back");
        page.Push();
        page.Icon("Picture", "diamond-fill", page.Colors.Pink, 96);
        page.Label("Text", "Rate looks and win clothes that nobody can buy.", StyleSheet.Title, align: HorizontalAlign.Center);
        page.Push();
    }

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        base.OnPreEnteringScreen(fromScreen);
        // The screen stores this itself, so the behaviour below needs nothing but the screen
        // service.
        ServiceManager.Get<MoxarisAppStateManager>()!.SetPermanentState(StateNames.HasSeenUnlockablesScreen, true);
    }

    protected override void OnScreenInitialized() => _backButton.onClick.Add(() => Logic.OnBackButtonClick().Forget());
}

public sealed class UnlockablesMiniScopeBehaviour(UnlockablesMiniScopeScreen screen, IScreenService screens) : BehaviourBase(screen)
{
    public Task OnBackButtonClick() => screens.TransitionTo(ScreenName.SocialFeedsScreen, TransitionType.SlideRight);
}
