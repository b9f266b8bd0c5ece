/*
 * Lets the user see which clothes can be earned by rating looks, and claim them. The screen class
 * builds the widgets and hands their events to the behaviour, which loads, shows and claims. Load
 * shows the cached list first and then merges in what the service says; Keep writes the grid's
 * list back to the cache. A claim goes from the details page through OnItemClaimed to the service,
 * then to ShowAnswer and the transition. Methods that await take Visit beforehand and check it
 * afterwards, to know whether the user has left meanwhile.
 */
using System.Diagnostics;
using System.Globalization;
using Moxaris.Accounts;
using Moxaris.Engine.Text;
using Moxaris.Service.Rewards;
using Moxaris.Social;
using Moxaris.UiDataProviders.Outfits;
using Moxaris.UI.Widgets;
using Definition = Moxaris.Service.Rewards.Reward;

namespace Moxaris.Screens;

/// <summary>The pieces that the user can earn by rating looks.</summary>
public sealed class UnlockablesFullScopeScreen : TavrelScreen<UnlockablesFullScopeBehaviour>, IScreenLayout<UnlockablesFullScopeScreen>
{
    private const string AssetIdKey = "assetid";

    [Authored] public MoxarisButton BackButton = null!;
    [Authored] public UnlockablesGridView UnlockablesGridView = null!;
    [Authored] public Text _itemsCountLabel = null!;
    [Authored] public StandIn Notice = null!;

    /// <summary>Beside those that are there.</summary>
    [Authored] public MoxarisButton AgainButton = null!;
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
        screen.AgainButton = page.FailureLine("Incomplete", "Not everything could be loaded.");
        screen.UnlockablesGridView = UnlockablesGridView.Make(page, "Rewards");
        screen.Notice = page.Nothing("Notice", "diamond", "").InTheMiddle();
        screen.Spinner = page.BusySpinner();
        // A second area on the same root: what is made here lies over the page instead of taking a
        // place in its column.
        var over = new Area(root, StyleSheet.Light);
        screen.UnlockableDetailsPage = UnlockableDetailsPage.Make(over, "Details");
        screen.ClaimTransition = UnlockableClaimTransition.Make(over, "Claim");
        screen.ToastMessage = over.FloatingToast();
    }

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        base.OnPreEnteringScreen(fromScreen);
        ClaimTransition.Node.IsActive = false;
    }

    public override async Task<bool> OnProcessDeepLink(IReadOnlyDictionary<string, string> deepLinkParams)
    {
        // Without an id the screen just opens. The result is true whether or not a piece is found.
        if (deepLinkParams.TryGetValue(AssetIdKey, out var id) && id.Length > 0) await Logic.OpenByAsset(id);
        return true;
    }

    public void SetItemsCounts(int current, int total) => _itemsCountLabel.Content = total == 0 ? "" : $"{current}/{total} claimed";

    /// <param name="hasSome">Those stay in sight.</param>
    public void ShowFailure(bool hasFailed, bool hasSome)
    {
        // A failure shows in one place only: in this line when there are tiles to keep, otherwise
        // in the notice in the middle.
        AgainButton.Node.Parent!.IsActive = hasFailed && hasSome;
        Notice.Say(hasFailed && !hasSome ? "The rewards could not be loaded." : "", hasFailed);
    }

    protected override void OnScreenInitialized()
    {
        BackButton.onClick.Add(() => Logic.OnBackButtonClick().Forget());
        foreach (var again in (MoxarisButton[])[Notice.WayOn, AgainButton]) again.onClick.Add(() => Logic.Reload());
        UnlockablesGridView.ItemClicked += data => Logic.OnUnlockableClick(data);
        UnlockableDetailsPage.ClaimClick += (data, icon) => Logic.OnItemClaimed(data, icon).Forget();
    }
}

public sealed class UnlockablesFullScopeBehaviour(UnlockablesFullScopeScreen screen, IScreenService screens, IRewardsService rewards, IAccountService account,
    UserOutfitUiDataProvider pieces, MoxarisAppStateManager states) : BehaviourBase(screen)
{
    private const string AddedToClosetText = "Added to closet", ClaimErrorText = "Something wrong! Try again";
    private const float ToastDelayFade = 0.5f, ToastSecondsToShow = 2;

    private readonly Stopwatch usage = new();
    /// <summary>
    /// The latest load, which OpenByAsset waits for. It starts out completed, so that waiting
    /// before the first Reload ends at once.
    /// </summary>
    private Task loading = Task.CompletedTask;

    /// <summary>By their ids: those whose claim waits for its answer. Nobody can claim them twice.</summary>
    private readonly HashSet<string> claiming = [];

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        usage.Restart();
        // Whoever left while a claim waited for its answer left without it.
        screen.BackButton.SetButtonEnabled(true, disableAnimation: true);
        Reload();
        // Entering counts as having seen the rewards: the mark for new ones goes, and the time is
        // kept in Unix seconds.
        states.SetPermanentState(StateNames.GotNewUnlockable, false);
        states.SetPermanentState(StateNames.UnlockablesSeen, (decimal)DateTimeOffset.UtcNow.ToUnixTimeSeconds());
        AnalyticsReporter.LogEvent(AnalyticEvents.EnteredUnlockablesScreen);
    }

    public override void OnPostLeavingScreen(Screen? toScreen)
    {
        // Also stops a Run that is still waiting in one of its steps, at its next check.
        screen.ClaimTransition.End();
        screen.UnlockableDetailsPage.HideImmediate();
        // Only the grid is emptied. A list that Keep has stored is still in the app's state, and
        // the next Load shows it from there.
        screen.UnlockablesGridView.ClearItems();
        screen.ToastMessage.Node.IsActive = false;
        // The invariant culture writes a decimal point whatever the user's language is.
        AnalyticsReporter.LogEvent(AnalyticEvents.LeaveUnlockablesScreen, ("Duration", usage.Elapsed.TotalSeconds.ToString(CultureInfo.InvariantCulture)));
    }

    public Task OnBackButtonClick() => screens.TransitionTo(ScreenName.SocialFeedsScreen, TransitionType.SlideRight);

    public void Reload()
    {
        loading = Load();
        loading.Forget();
    }

    public void OnUnlockableClick(UnlockableData data)
    {
        screen.UnlockableDetailsPage.Open();
        ShowDetails(data);
        ReportItem(AnalyticEvents.UnlockableSelected, data);
    }

    public async Task OpenByAsset(string assetId)
    {
        // Taken before the wait, as Visit may belong to another visit afterwards.
        var visit = Visit;
        await loading;
        // Part of the asset's id is enough, in upper or lower case: "ab" finds "XAB1". The first
        // match in the grid's order wins.
        if (visit.IsCancellationRequested || screen.UnlockablesGridView.Data.FirstOrDefault(
            data => data.AssetId.Contains(assetId, StringComparison.OrdinalIgnoreCase)) is not { } found) return;
        // Brings the piece to the middle behind the details page. The click is then made directly,
        // since the tile may not exist before the grid's next late update.
        screen.UnlockablesGridView.SnapToItem(found);
        OnUnlockableClick(found);
    }

    /// <summary>The closet has the piece as soon as the back end says so, whatever happens to the animation.</summary>
    public async Task OnItemClaimed(UnlockableData data, Image icon)
    {
        // The page may show another reward by the time of the answer.
        var (visit, picture) = (Visit, icon.Sprite);
        // Locked until the answer is there. The user can still leave in other ways, so the visit
        // is checked below.
        screen.BackButton.SetButtonEnabled(false);
        claiming.Add(data.Id);
        var isClaimed = await Claim(data);
        // Has to come before ShowAnswer, which passes this set on to the details page. With the id
        // still in it, a failed claim would go on looking claimed.
        claiming.Remove(data.Id);
        // Comes before the check of the visit, because a later visit may be showing the same
        // reward and needs the answer too.
        ShowAnswer(data.Id, isClaimed);
        if (visit.IsCancellationRequested)
        {
            // They left believing that it is claimed.
            if (!isClaimed) PassingNotice.ShowError("Your reward could not be claimed. Please try again.");
            return;
        }
        screen.BackButton.SetButtonEnabled(true);
        if (!isClaimed)
        {
            screen.ToastMessage.ShowMessageError(ToastDelayFade, ToastSecondsToShow, ClaimErrorText);
            return;
        }
        // The user may have opened another reward during the wait, and that one stays open.
        if (screen.UnlockableDetailsPage.Data.Id == data.Id) screen.UnlockableDetailsPage.Close();
        await screen.ClaimTransition.Run(picture, screen);
        // Checked again, since leaving during the animation ends Run early and brings us here as
        // well.
        if (!visit.IsCancellationRequested) screen.ToastMessage.ShowMessageSuccess(ToastDelayFade, ToastSecondsToShow, AddedToClosetText);
    }

    private async Task<bool> Claim(UnlockableData data)
    {
        // Only an answer that names a reward counts as a success.
        var isClaimed = await Reported.OrDefault(async () => (await rewards.UpdateRewardStatusAsync(data.Id, await account.GetUserId())).RewardId != null);
        if (isClaimed) ReportItem(AnalyticEvents.UnlockableClaimed, data);
        return isClaimed;
    }

    /// <summary>Whoever left meanwhile may be back, and has the reward before them anew.</summary>
    private void ShowAnswer(string id, bool isClaimed)
    {
        // Looked up by id in the grid, since a reload may have put another object in place of the
        // one that was clicked. If it isn't there, nothing needs to change on the screen.
        if (!screen.IsAlive() || screen.UnlockablesGridView.Data.FirstOrDefault(data => data.Id == id) is not { } data) return;
        if (isClaimed)
        {
            data.Claimed = true;
            screen.UnlockablesGridView.Refresh(data);
            ShowCount();
            Keep();
        }
        // After a failure this is what makes an earned reward claimable again, as the page
        // disabled its button when it was pressed.
        if (screen.UnlockableDetailsPage.Data.Id == id) ShowDetails(data);
    }

    /// <summary>
    /// A reward opened again while its claim is under way still shows as claimed and can't be
    /// pressed.
    /// </summary>
    private void ShowDetails(UnlockableData data) => screen.UnlockableDetailsPage.SetData(data, claiming.Contains(data.Id));

    private static void ReportItem(string name, UnlockableData data) =>
        AnalyticsReporter.LogEvent(name, ("Title", data.Title), ("RewardId", data.Id), ("DesignedBy", data.DesignedBy));

    /// <summary>What an earlier visit found is there at once, and brought up to date behind it.</summary>
    private async Task Load()
    {
        var visit = Visit;
        // Takes away the failure of an earlier attempt before this one starts.
        screen.ShowFailure(hasFailed: false, hasSome: false);
        var known = states.GetState<List<UnlockableData>>(StateNames.CachedUnlockables) ?? [];
        Show(known);
        // With known rewards in sight, the update goes on unseen.
        if (known.Count == 0) screen.Spinner.Show();
        // Filled in the order in which the reads finish, and sorted by Index before it is shown.
        var read = new List<UnlockableData>();
        // One that can't be read is missing, and the others are there.
        var isComplete = await CrashReporter.GuardAsync(async () =>
        {
            // DistinctBy keeps the first of each id, since ToDictionary throws on a repeated key.
            var definitions = DynamicConfigResolver.GetDynamicConfig<List<Definition>>("unlockables_config", "rewards_v1")
                .DistinctBy(reward => reward.RewardId).ToDictionary(reward => reward.RewardId ?? "");
            // The last rating may be the one that earns it.
            await Liking.AllArrived;
            // Thrown so that no answer counts as a failure and isn't taken for an empty list.
            var all = await rewards.GetAllRewardStatusAsync() ?? throw new IOException("The rewards can't be had.");
            // Each read has its own guard, so that one failure doesn't lose the others. The index
            // is the place in the service's answer and restores that order later.
            var parts = await Task.WhenAll(all.DistinctBy(progress => progress.RewardId).Select((progress, index) => CrashReporter.GuardAsync(async () =>
            {
                if (await Read(progress, index, definitions) is { } data) read.Add(data);
            })).ToArray());
            // Thrown only after all reads have ended: read then holds whatever could be had, and
            // isComplete is false.
            if (parts.Contains(false)) throw new IOException("Some rewards can't be had.");
        });
        if (visit.IsCancellationRequested) return;
        screen.Spinner.Hide();
        // A partial answer is shown only if there was nothing before. With five known rewards and
        // three of five read, the five stay.
        if (isComplete || known.Count == 0)
        {
            // For a known reward the result of its Update is shown, for a new one what was just
            // read. Where these are the objects already in the grid, in the same order, Show
            // leaves the tiles standing.
            Show([.. read.OrderBy(data => data.Index).Select(data => known.Find(shown => shown.Id == data.Id)?.Update(data) ?? data)]);
            // A partial list is not kept, so that the next visit doesn't start from it.
            if (isComplete) Keep();
        }
        screen.ShowFailure(!isComplete, hasSome: screen.UnlockablesGridView.Data.Count > 0);
        if (isComplete && read.Count == 0)
            screen.Notice.Say("Rate looks and win clothes that nobody can buy. There are no rewards right now.", hasFailed: false);
    }

    private void Show(List<UnlockableData> all)
    {
        var grid = screen.UnlockablesGridView;
        // An unchanged list only has its tiles refreshed, which keeps the scroll position and the
        // selection. ClearItems would send the user back to the top.
        if (!grid.Data.SequenceEqual(all))
        {
            grid.ClearItems();
            grid.AddNewItems(all);
        }
        else all.ForEach(grid.Refresh);
        // It may have been opened before the answer came.
        if (all.Contains(screen.UnlockableDetailsPage.Data)) ShowDetails(screen.UnlockableDetailsPage.Data);
        ShowCount();
    }

    /// <summary>
    /// Copied into a new list, because the grid's own is emptied on leaving. The rewards in it are
    /// the same objects as in the grid.
    /// </summary>
    private void Keep() => states.SetState<List<UnlockableData>>(StateNames.CachedUnlockables, [.. screen.UnlockablesGridView.Data]);

    /// <summary>Null when it isn't described, or its progress isn't known.</summary>
    private async Task<UnlockableData?> Read(Services.Model.Reward progress, int index, Dictionary<string, Definition> definitions)
    {
        // Needs a description for the id, the id of the piece and both numbers. A missing number
        // is not taken for zero.
        if (!definitions.TryGetValue(progress.RewardId ?? "", out var definition)
            || progress is not { RewardItemId: { } guid, TotalActionsRequired: not null, CurrentActionsMet: not null })
        {
            Log.Info("Invalid Unlockable: " + progress.RewardId);
            return null;
        }
        // Released on return, as only the name and the asset's id are taken from it. The tiles and
        // the details page load the picture themselves.
        using var piece = await pieces.GetUnlockableDataAsyncFromGUID(guid);
        if (piece.Item is not { } item) return null;
        var data = new UnlockableData(index);
        data.SetData(item.DisplayName, item.AssetId, progress, definition);
        return data;
    }

    private void ShowCount()
    {
        var all = screen.UnlockablesGridView.Data;
        screen.SetItemsCounts(all.Count(data => data.Claimed == true), all.Count);
    }
}
