/*
 * Presents newly available pieces in a carousel and leads from the one in the middle to the
 * editor. On entering, the behaviour takes the list from the app state, or else the one set
 * through Subject, fills the carousel and follows its focus to keep name and page marks current.
 * On leaving it undoes this and calls KeepAsKnown. The cells load their pictures when bound and
 * give them back when unbound, so a cell can be used for one piece after another.
 */
using Moxaris.Stage;
using Moxaris.UI.Screens;
using Moxaris.UI.ViewableCollections;
using Moxaris.WardrobeAssets;

namespace Moxaris.UI.Behaviours;

public sealed class NewItemsAvailableBehaviour(NewItemsAvailableScreen screen, IScreenService screens,
    IUIFlowService flows, MoxarisAppStateManager states, NewNftAvailabilityService pieces, MoxariScreenSpaceCameraController? camera = null)
    : BehaviourBase(screen)
{
    private List<NewItemAvailableMetadata> newNftItems = [];
    /// <summary>
    /// Set on entering. FocusedIndex needs it, so Place can't be read before that.
    /// </summary>
    private IViewableCollection<WardrobeAssetFromPresetAssetMetadata> items = null!;
    /// <summary>
    /// The index to begin with, 0 unless Place brought one.
    /// </summary>
    private int first;

    /// <summary>The pieces. They aren't new any more for whoever comes back to them.</summary>
    public override object? Subject { get => newNftItems; set => newNftItems = (List<NewItemAvailableMetadata>)value!; }

    /// <summary>The one in the middle.</summary>
    public override object? Place { get => FocusedIndex; set => first = value as int? ?? 0; }

    /// <summary>
    /// The layout counts views and the list counts pieces, so the collection has to translate
    /// before the list is indexed.
    /// </summary>
    private int FocusedIndex => items.GetIndexFromViewIndex(screen.CarouselLayout.FocusedViewIndex);

    private NewItemAvailableMetadata Focused => newNftItems[FocusedIndex];

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        camera?.AlwaysUpdate = false;
        // A list in the state wins. When it is missing or empty, the one from Subject stays, which
        // is how people who come back see the same pieces.
        if (NewItemAvailableHelper.DeserializeNewItemAvailableState(StateNames.NewNFTItems) is { Count: > 0 } presented) newNftItems = presented;
        // One alone would stand beside itself.
        screen.CarouselLayout.LoopsBack = newNftItems.Count > 1;
        items = screen.CarouselView.SetItems(newNftItems.Select(item => new WardrobeAssetFromPresetAssetMetadata(item.staticAsset, isNft: true)),
            screen.AssetView);
        if (newNftItems.Count > 0) screen.CarouselView.FocusItem(first, smoothTransition: false);
        screen.Pagination.Node.IsActive = newNftItems.Count > 1;
        screen.CarouselLayout.FocusedViewIndexChanged += OnFocusedViewIndexChanged;
        // Called by hand, because the focus was set before the handler was added and the first
        // name and mark would otherwise be missing.
        OnFocusedViewIndexChanged(screen.CarouselLayout.FocusedViewIndex);
    }

    public override void OnPostLeavingScreen(Screen? toScreen)
    {
        camera?.AlwaysUpdate = true;
        screen.CarouselLayout.FocusedViewIndexChanged -= OnFocusedViewIndexChanged;
        screen.CarouselView.Collection = null;
        // Emptied so that pieces from this visit don't turn up in the next one when neither the
        // state nor Subject brings any.
        newNftItems = [];
        pieces.KeepAsKnown();
    }

    /// <summary>Leads to the editor with the template of the piece in the middle.</summary>
    public void OnGotItClick()
    {
        // The count is checked first, since Focused would index into an empty list. A piece
        // without its own address or without a template's leads nowhere.
        if (newNftItems.Count == 0 || Focused is not { staticAsset.AssetAddress.Length: > 0, templateAsset.AssetAddress: { Length: > 0 } template }) return;
        // Set before the transition, so the template is there when the editor opens.
        states.SetState(StateNames.TemplateId, template);
        flows.ActivateFlow(FlowType.SocialLoop);
        screens.TransitionTo(ScreenName.CustomWearableEditScreen).Forget();
    }

    public Task OnCloseButtonClick() => screens.TransitionTo(ScreenName.SceneCreatorScreen, TransitionType.SlideDown);

    private void OnFocusedViewIndexChanged(int viewIndex)
    {
        if (newNftItems.Count == 0) return;
        screen.PieceName.Content = Focused.staticAsset.DisplayName ?? "";
        // People count from 1: index 0 of 3 pieces is shown as 1 of 3.
        screen.Pagination.Animate(items.GetIndexFromViewIndex(viewIndex) + 1, newNftItems.Count);
    }
}

/// <summary>A large picture of a piece.</summary>
public sealed class CarouselWardrobeAssetView : ItemView<WardrobeAssetFromPresetAssetMetadata>
{
    public const float Width = 260, Height = 340;

    [Authored] public Image icon = null!;
    [Authored] public Node placeHolder = null!;
    [Authored] public DebuggingAssetLabel? assetLabel;

    /// <summary>
    /// Held from a successful load until Unbind, which gives it back.
    /// </summary>
    private Ref<Sprite> iconRef;

    public static CarouselWardrobeAssetView Make(Area area, string name)
    {
        var cell = area.Free(name, Width, Height);
        cell.Node.IsActive = false;
        cell.Node.Add<Panel>(set => (set.Color, set.CornerRadius) = (area.Colors.Raised, StyleSheet.CardCorner));
        var spinner = cell.Spinner("Loading", 28);
        var icon = cell.Free("Picture").Node.Add<Image>(set => (set.Fit, set.IsHitTarget) = (PictureFit.Whole, false));
        icon.Rect.Fill(StyleSheet.Margin, StyleSheet.Margin, StyleSheet.Margin, StyleSheet.Margin);
        return cell.Node.Add<CarouselWardrobeAssetView>(set => (set.icon, set.placeHolder) = (icon, spinner.Node));
    }

    /// <summary>
    /// Shows the spinner until Load has a picture. The token belongs to this binding and tells Load
    /// whether the cell was let go meanwhile.
    /// </summary>
    public override void Bind(WardrobeAssetFromPresetAssetMetadata item, int viewIndex)
    {
        base.Bind(item, viewIndex);
        (icon.Node.IsActive, placeHolder.IsActive) = (false, true);
        Load(item, GetBindingCancellationToken()).Forget();
    }

    public override void Unbind()
    {
        base.Unbind();
        // Taken off the image before its reference is given back, so the cell doesn't show a
        // released picture.
        icon.Sprite = null;
        iconRef.Dispose();
        iconRef = default;
        assetLabel?.SetLabel(null);
    }

    private async Task Load(WardrobeAssetFromPresetAssetMetadata item, CancellationToken unbound)
    {
        var picture = await item.LoadThumbnailAsync();
        // The cell may show another piece by now.
        if (unbound.IsCancellationRequested || picture.Item == null)
        {
            picture.Dispose();
            return;
        }
        iconRef = picture;
        icon.Sprite = picture.Item;
        (icon.Node.IsActive, placeHolder.IsActive) = (true, false);
        assetLabel?.SetLabel(item.AssetName);
    }
}
