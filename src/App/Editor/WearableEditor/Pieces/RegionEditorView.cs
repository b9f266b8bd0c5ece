/*
 * Shows the editor of a region, and in RegionView a swatch of one. RegionEditorView turns its
 * popups and button into answers and an event, without keeping anything of the region. RegionView
 * follows a region that is edited in place: OnUpdate compares it with the snapshot in shown, and
 * RefreshAsync loads the picture anew when they differ. Loads may overlap, so each takes a number
 * from refreshes and only the newest sets the picture.
 */
using Moxaris.Accounts;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.CustomWearables.Utils;
using Moxaris.UI.ViewableCollections;
using Moxaris.UI.Widgets;

namespace Moxaris.CustomWearables.View;

/// <summary>How a region looks, and the way to the styles that the user kept.</summary>
public sealed class RegionEditorView : Component, IRegionEditorView
{
    private const float FadeTime = 0.5f, MessageTime = 1;

    [Authored] public StyleEditorView styleEditorView = null!;
    [Authored] public StylesLibraryView stylesLibraryView = null!;
    [Authored] public Button stylesLibraryButton = null!;

    /// <summary>Offers to keep the present style, or to take another one.</summary>
    [Authored] public OkCancelPopupWidget stylesLibraryActionPopup = null!;
    [Authored] public OkCancelPopupWidget firstStyleActionPopup = null!;
    [Authored] public ToastMessage toastMessage = null!;
    [Authored] public Node loadingIcon = null!;

    public event Action? StylesLibraryClicked;

    public IStyleEditorView StyleEditorView => styleEditorView;

    public IStylesLibraryView StylesLibraryView => stylesLibraryView;

    /// <summary>
    /// Both buttons are real answers here: Cancel means taking a kept style, not leaving. Any other
    /// result is None.
    /// </summary>
    public async Task<StylesLibraryAction> AskForStylesLibraryActionAsync() => await stylesLibraryActionPopup.ShowAndWaitInputAsync() switch
    {
        OkCancelPopupWidget.ExitResult.Ok => StylesLibraryAction.Export,
        OkCancelPopupWidget.ExitResult.Cancel => StylesLibraryAction.Import,
        _ => StylesLibraryAction.None,
    };

    public Task<bool> AskForSavingFirstStyleAsync() => firstStyleActionPopup.AskAsync();

    public void SetViewLoading(bool loading) => loadingIcon.IsActive = loading;

    public void DisplayToastMessage(string message, bool errorMessage, Action? tryAgain = null)
    {
        // An action to try again decides first, and errorMessage then has no effect.
        if (tryAgain != null) PassingNotice.ShowError(message, tryAgain, () => IsActiveAndEnabled);
        else if (errorMessage) toastMessage.ShowMessageError(FadeTime, MessageTime, message);
        else toastMessage.ShowMessageSuccess(FadeTime, MessageTime, message);
    }

    public void DispatchStyleAnalytics() => DispatchAsync().Forget();

    protected override void OnCreated() => stylesLibraryButton.Clicked.Add(() => StylesLibraryClicked?.Invoke());

    private static async Task DispatchAsync()
    {
        // Without an account service there is no user id to report, so nothing is logged.
        if (ServiceManager.TryGet<IAccountService>() is not { } account) return;
        AnalyticsReporter.LogEvent(AnalyticEvents.CreateStyleClickEvent, ("userId", await account.GetUserId()));
    }
}

/// <summary>A swatch of a region: its colour, and its pattern, through which the colour may be seen.</summary>
public sealed class RegionView : SelectableItemView<Region>
{
    [Authored] public Button button = null!;
    [Authored] public Panel ground = null!;
    [Authored] public RawImage icon = null!;
    [Authored] public Panel outline = null!;
    [Authored] public Color selectedOutlineColor = new(1, 0, 1), unselectedOutlineColor = Color.White;
    [Authored] public float selectedOutlineWidth = 3, unselectedOutlineWidth = 1;

    /// <summary>
    /// Owned by this cell, and released when another picture replaces it or the cell is unbound.
    /// </summary>
    private Ref<Texture> pattern;
    /// <summary>
    /// What was last asked for. The pattern in it is a deep copy, as the region's own object
    /// changes in place and would always equal itself.
    /// </summary>
    private (Pattern? Pattern, Color Color) shown;
    private int refreshes;

    public override void Bind(Region item, int viewIndex)
    {
        base.Bind(item, viewIndex);
        RefreshAsync().Forget();
    }

    public override void Unbind()
    {
        base.Unbind();
        // A load still under way becomes out of date, so it can't put its picture on a cell that
        // was unbound or has another region by then.
        refreshes++;
        pattern.Dispose();
        (pattern, icon.Texture, icon.Enabled) = (default, null, false);
    }

    public override void NotifyItemSelected(Region? selectedItem)
    {
        // Compares the object and not its contents, so of two regions that look the same only one
        // is marked.
        var isSelected = selectedItem != null && ReferenceEquals(selectedItem, Item);
        var width = isSelected ? selectedOutlineWidth : unselectedOutlineWidth;
        (outline.BorderColor, outline.BorderWidth) = (isSelected ? selectedOutlineColor : unselectedOutlineColor, width);
        // The outline's rect follows its width: with the default widths each side gets -3 when
        // selected and -1 otherwise.
        outline.Rect.Fill(-width, -width, -width, -width);
    }

    protected override void OnCreated() => button.Clicked.Add(OnClicked);

    // The region itself is edited, so it may look different from one frame to the next.
    protected override void OnUpdate()
    {
        if (Item?.Style is { } style && (style.Color != shown.Color || !ModelComparer.Instance.Equals(style.Pattern, shown.Pattern))) RefreshAsync().Forget();
    }

    private async Task RefreshAsync()
    {
        var refresh = ++refreshes;
        // Set before the await. Otherwise OnUpdate would see the same difference in each frame and
        // start loading again until the first load is done.
        shown = (Item?.Style?.Pattern?.DeepCopy(), Item?.Style?.Color ?? Color.White);
        var loaded = (await LoadPatternAsync(shown.Pattern?.TextureId)).InColorsOf(shown.Pattern);
        // A newer refresh or Unbind came in between. This picture was never shown, so it is
        // released here.
        if (refresh != refreshes)
        {
            loaded.Dispose();
            return;
        }
        // The old picture stays up to this point, so the swatch doesn't go blank during the
        // loading.
        pattern.Dispose();
        pattern = loaded;
        (icon.Texture, icon.Enabled, ground.Color) = (loaded.Item, loaded.IsAlive, shown.Color);
    }

    /// <summary>
    /// Without an id the result is an empty reference. The icon is then switched off, and only the
    /// colour of the ground shows.
    /// </summary>
    private async Task<Ref<Texture>> LoadPatternAsync(string? id) =>
        string.IsNullOrEmpty(id) ? default : await ServiceManager.Need<ICustomWearableService>(this).StyleAssets.PatternsProvider.LoadAssetAsync(id);
}
