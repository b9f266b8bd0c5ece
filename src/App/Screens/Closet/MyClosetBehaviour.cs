using Moxaris.UI.Widgets;
using Moxaris.Accounts;
using Moxaris.Apps;
using Moxaris.Closet;
using Moxaris.Customization.Designer;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Customization.PluroEditor;
using Moxaris.CustomWearables.Model;
using Moxaris.Stage;
using Moxaris.UiDataProviders.Outfits;
using static Moxaris.Api.Graph.ConsumerTypes;

namespace Moxaris.Screens;

/// <summary>Shows what is known at once, reads the rest behind it, and does what can be done with a piece.</summary>
public sealed partial class MyClosetBehaviour(
    MyClosetScreen screen, IScreenService screens, IUserClosetUiDataProvider pieces, IClosetService closet,
    MoxarisAppStateManager states, VirtualCameraController<MoxarisVirtualCameraCatalog> cameras, IConsumerGQLService profiles) : BehaviourBase(screen)
{
    private readonly UserClosetItemPickerDataSource source = new();
    private readonly LastWish listing = new();

    // What is done with which design, while the spinner turns for it.
    private readonly HashSet<(string Id, string Done)> awaited = [];
    private List<NFT>? bought;
    private Task readingBought = Task.CompletedTask;
    private Dictionary<string, int> numbersByGuid = [];
    private Ref<OutfitAssetUiData> selected;
    private Canvas? offer;
    private string category = "";
    private string? openBefore;
    private int opened;

    /// <summary>The piece that is open.</summary>
    public override object? Place { get => selected.Item?.AssetId; set => openBefore = value as string; }

    public bool CanEdit => CanDuplicate && screens.GetScreen(ScreenName.NewLookScreen) != null;

    public bool CanDuplicate => selected.Item is { } item && CanEditClosetItem(item);

    /// <summary>Also what somebody else designed. What was bought or earned stays.</summary>
    public bool CanDelete => selected.Item is UgcWearableOutfitAssetUiData;

    private string Nothing => category.Length == 0 ? "Your closet is waiting for its first item." : "Nothing of this kind yet.";

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        source.ItemChosen += Open;
        source.PictureMissing += OnPictureMissing;
        readingBought = CrashReporter.GuardAsync(ReadBought);
        screen.Pieces.SourceChanged += OnListed;
        closet.Changed += OnChanged;
        Load();
    }

    public override void OnPostEnteringScreen(Screen? fromScreen)
    {
        if (openBefore != null) OpenAgain(openBefore, Visit).Forget();
        // Whoever designs something stands there.
        SceneController.ExpectAsync(SceneController.DefaultSceneId).Forget();
    }

    public override void OnPreLeavingScreen(Screen? toScreen)
    {
        if (isDesigning) StopDesigning().Forget();
    }

    public override void OnPostLeavingScreen(Screen? toScreen)
    {
        screen.ScreenComponentsActive(true);
        HideItem();
        screen.ShowOptions(false);
        source.ItemChosen -= Open;
        source.PictureMissing -= OnPictureMissing;
        screen.Pieces.SourceChanged -= OnListed;
        closet.Changed -= OnChanged;
        screen.Pieces.Hide();
        source.Dispose();
    }

    public void Choose(string filter)
    {
        if (filter == category) return;
        category = filter;
        ListAsync().Forget();
    }

    /// <summary>A link may name only a part of it.</summary>
    public Task<bool> OpenItem(string assetId) => source.OnItemSelectByAssetID(assetId);

    private void OnPictureMissing() => OfferAgain("Some pictures are missing.", ListAsync, () => source.IsPictureMissing);

    /// <summary>Once for all that is missing.</summary>
    private void OfferAgain(string problem, Func<Task> tryAgain, Func<bool> isSo)
    {
        if (!offer.IsAlive()) offer = PassingNotice.ShowError(problem, () => tryAgain().Forget(), () => screen.IsActiveAndEnabled && isSo());
    }

    private void Open(OutfitAssetUiData item) => OpenAsync(item.AssetId).Forget();

    private async Task OpenAsync(string id)
    {
        var mine = ++opened;
        var piece = await pieces.GetDataAsync(id);
        if (mine != opened || piece.Item is not { } item)
        {
            piece.Dispose();
            return;
        }
        selected.Dispose();
        selected = piece;
        MoxarisSceneContext.Context.NavBarController?.HideNavBar();
        screen._itemDetailView.SetActive(true);
        screen._itemDetailView.SetupItem(item.AssetId, Known(item));
        if (item is UgcWearableOutfitAssetUiData design) AddMaker(design, mine).Forget();
        else if (bought == null) AddRecord(item, mine).Forget();
    }

    private async Task OpenAgain(string id, CancellationToken left)
    {
        // The bar comes after the screen, and goes for the piece.
        await Waits.NextFrame(left);
        await OpenAsync(id);
    }

    public void CloseItem()
    {
        HideItem();
        MoxarisSceneContext.Context.NavBarController?.ShowNavBar(screen, forceToDisplay: false);
    }

    public void OpenOptions() => screen.ShowOptions(true);

    /// <summary>Only who made a piece can change it.</summary>
    public static bool CanEditClosetItem(OutfitAssetUiData item) => item is UgcWearableOutfitAssetUiData { IsEditable: true };

    public async Task CreateLookBehavior()
    {
        if (selected.Item is { } item) await GoOnWith(StateNames.UserClosetWearableId, item.AssetId);
    }

    public async Task EditClosetItemBehaviour()
    {
        if (selected.Item is { } item && CanEditClosetItem(item)) await GoOnWith(StateNames.UserClosetEditWearableId, item.AssetId);
    }

    public async Task DuplicateClosetItemBehavior()
    {
        screen.ShowOptions(false);
        if (selected.Item is not UgcWearableOutfitAssetUiData design) return;
        // Further tries go on with it: a lost answer may have been a good one.
        var id = Guid.NewGuid().ToString();
        await Change(design, original => Copy(original, id), "The copy is in your closet.", "The copy could not be made.");
    }

    public async Task DeleteClosetItemBehaviour()
    {
        var shown = opened;
        screen.ShowOptions(false);
        if (await screen.DeleteQuestion.AskAsync() && shown == opened && selected.Item is UgcWearableOutfitAssetUiData design)
            await Change(design, Delete, CanEditClosetItem(design) ? "The design is deleted." : "It's no longer in your closet.",
                "The design could not be deleted.");
    }

    private async Task Change(UgcWearableOutfitAssetUiData design, Func<UgcWearableOutfitAssetUiData, Task<bool>> change, string done, string problem)
    {
        var (visit, shown, wish) = (Visit, opened, (design.AssetId, done));
        if (!awaited.Add(wish)) return;
        screen.LoadingActive(true);
        var isDone = await change(design);
        awaited.Remove(wish);
        screen.OrNull()?.LoadingActive(awaited.Count > 0);
        // Another piece may be open by now.
        if (shown == opened && !visit.IsCancellationRequested) CloseItem();
        // Whoever left may be back.
        if (isDone && !Visit.IsCancellationRequested) PassingNotice.ShowSuccess(done);
        if (isDone) return;
        // Also to whoever has gone on, and believes that it is done.
        if (visit.IsCancellationRequested) PassingNotice.ShowError(problem);
        else PassingNotice.ShowError(problem, () => Change(design, change, done, problem).Forget(), () => !visit.IsCancellationRequested);
    }

    /// <summary>It belongs to who makes it.</summary>
    private static async Task<bool> Copy(UgcWearableOutfitAssetUiData design, string id)
    {
        var isMade = false;
        await CrashReporter.GuardAsync(async () =>
        {
            // One that has no picture gets it now.
            var picture = design.Thumbnail is { } known ? await ImageCodec.EncodePngAsync(known.Texture)
                : await CustomizableUgcWearable.TakePicture(design.Wearable);
            isMade = await CustomizationContext.CurrentCustomizableWearable.DuplicateWearableAsync(design.Wearable, picture, id) == id;
        });
        return isMade;
    }

    private static Task<bool> Delete(UgcWearableOutfitAssetUiData design) =>
        Reported.OrDefault(() => CustomizationContext.CurrentCustomizableWearable.DeleteWearableAsync(design.AssetId));

    // Taken back when there is no way there: it would dress the next look. So would what is pressed a second time.
    private async Task GoOnWith(string state, string assetId)
    {
        if (screens.IsInTransition) return;
        states.SetState(state, assetId);
        await screens.TransitionTo(ScreenName.NewLookScreen);
        if (screens.CurrentScreenId == screen.ScreenId) states.RemoveState(state);
    }

    /// <summary>The picker shows that it waits, and what went wrong.</summary>
    private void Load()
    {
        source.Initialize(pieces, category).Forget();
        screen.Pieces._notice!._nothing = Nothing;
        screen.Pieces.Show(source);
    }

    private void OnListed(IItemPickerDataSource? listed)
    {
        if (listed != null) ReadOn().Forget();
    }

    // People may have just been told of it.
    private void OnChanged() => AskAgain.UntilDone(async () =>
    {
        await ShowNewest();
        return pieces.IsComplete;
    }, Visit).Forget();

    /// <summary>Much comes in elsewhere, such as what was bought, and some may not have been there at the first try.</summary>
    private async Task ReadOn()
    {
        await CountAsync();
        await AskAgain.UntilDone(async () =>
        {
            await pieces.ListAnewAsync();
            await ShowNewest();
            return pieces.IsComplete;
        }, Visit);
    }

    private Task ShowNewest() => listing.Ask(async () =>
    {
        var visit = Visit;
        var now = await pieces.GetAllIdsAsync(category) ?? [];
        if (visit.IsCancellationRequested) return;
        // Mostly all is as before, and sets of thousands take longer than a frame. What is there stays, for whoever taps it meanwhile.
        if (!now.SequenceEqual(source.Ids) && !now.ToHashSet().SetEquals(source.Ids))
            await (source.IsPictureMissing ? ListAsync() : screen.Pieces.RefreshData());
        await CountAsync();
        if (!visit.IsCancellationRequested && !pieces.IsComplete) OfferAgain("Some of your clothes are missing.", ShowNewest, () => !pieces.IsComplete);
    });

    /// <summary>Without the bar, which belongs to the next screen when people leave.</summary>
    private void HideItem()
    {
        opened++;
        screen._itemDetailView.SetActive(false);
        screen.Pieces.RefreshSelection();
        selected.Dispose();
        selected = default;
    }

    private async Task ListAsync()
    {
        source.UpdateCategory(category);
        screen.Pieces._notice!._nothing = Nothing;
        await screen.Pieces.RefreshData();
    }

    private async Task CountAsync()
    {
        var visit = Visit;
        foreach (var filter in source.FilterOptions.ToArray())
        {
            var count = (await pieces.GetAllIdsAsync(filter.filterId))?.Count ?? 0;
            if (visit.IsCancellationRequested) return;
            screen.Filters.SetToggleCount(filter.filterId, count);
        }
    }

    /// <summary>Names and makers of what was bought; the closet knows only its numbers.</summary>
    private async Task ReadBought()
    {
        var owned = (await closet.GetOwnedNftInfo()).FindAll(piece => piece is { Id: not (null or 0), Guid: not null });
        if (owned.Count == 0) return;
        numbersByGuid = owned.DistinctBy(piece => piece.Guid).ToDictionary(piece => piece.Guid!, piece => piece.Id!.Value);
        var answer = await profiles.SearchNFTs(
            new() { cursor = "", direction = CursorDirection.RIGHT, limit = owned.Count },
            new() { byFlowID = [.. owned.Select(piece => piece.Id)], byNFTStatus = NftStatus.ALL });
        if (answer == null) CrashReporter.LogError("Empty search nft response");
        else bought = answer.nfts;
    }

    private NFT? GetNftInfo(string? address)
    {
        if (string.IsNullOrEmpty(address)) return null;
        var number = numbersByGuid.FirstOrDefault(piece => piece.Key.Contains(address, StringComparison.Ordinal)).Value;
        return number == 0 ? null : bought?.Find(record => record.flowID == number);
    }

    private ItemDetailData Known(OutfitAssetUiData item)
    {
        if (item is UgcWearableOutfitAssetUiData design)
            return new(design.WearableInfo.DisplayName, item.Thumbnail, "", "", design.WearableInfo.Description,
                design.WearableInfo.Created, item.IsNftAsset, item.IsEditable);
        var edition = GetNftInfo(item.WarehouseCmsAssetAddress);
        return new(edition?.edition?.name ?? item.DisplayName, item.Thumbnail, edition?.edition?.creator?.pref_username, edition?.owner?.prefUsername,
            edition?.edition?.metadata?.description, null, item.IsNftAsset, item.IsEditable);
    }

    private async Task AddRecord(OutfitAssetUiData item, int mine)
    {
        if (readingBought.IsCompleted) readingBought = CrashReporter.GuardAsync(ReadBought);
        await readingBought;
        if (bought != null && mine == opened) screen._itemDetailView.SetupItem(item.AssetId, Known(item));
    }

    private async Task AddMaker(UgcWearableOutfitAssetUiData design, int mine)
    {
        var maker = Thrifting.Thrifts.WithoutPrefix(design.WearableInfo.CreatedBy);
        var profile = await profiles.GetUserProfile("", maker);
        if (profile != null && mine == opened) screen._itemDetailView.SetupItem(design.AssetId, Known(design) with { authorName = profile.prefUsername });
    }
}
