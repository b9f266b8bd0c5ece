/*
 * Shows an edit and a create button below the clothes of the wheel. Each switch of category or
 * subcategory hides them first, and only clothes that aren't excluded bring them back. The edit
 * button follows the worn piece, found by OfferToEditWorn, by a cell being loaded or by a click.
 * Creating first settles unsaved avatar changes by saving or restoring them, then opens the
 * template gallery. DesignButtons builds all this and attaches it to the wheel.
 */
using Moxaris.OwnAvatar;
using Moxaris.Services.Model;
using Moxaris.UI.ViewableCollections;
using Moxaris.UI.WheelPanelComponents;
using Moxaris.UI.Widgets;
using Moxaris.WardrobeAssets;

namespace Moxaris.Screens;

/// <summary>Leads from the clothes of the wheel to designing new ones, and to changing a worn one that the user designed.</summary>
public sealed class WearableEditForWheelPanel : WheelPanelListener
{
    [Authored] public Node buttons = null!;
    [Authored] public MoxarisButton editButton = null!, createButton = null!;
    /// <summary>
    /// Without this or the saving panel, creating goes ahead and leaves unsaved changes unasked
    /// about.
    /// </summary>
    [Authored] public OkCancelPopupWidget? savePopup;
    [Authored] public SaveRestoreWidget? saveRestoreWidget;
    [Authored] public bool excludeSubcategoriesWithColors = true;
    [Authored] public List<Category> excludedCategories = [];
    [Authored] public List<Subcategory> excludedSubcategories = [];

    /// <summary>The grid can be scrolled on until nothing lies below the buttons.</summary>
    [Authored] public int wheelPanelBottomOffset = 100;

    /// <summary>
    /// The last subcategory that offered the buttons. It isn't reset when they hide, so whether
    /// they are offered now has to be read from `buttons`.
    /// </summary>
    private Subcategory? current;
    /// <summary>
    /// What EditWearable opens; null while no piece designed by the user is picked. It can be set
    /// while the edit button is hidden, when that piece isn't editable.
    /// </summary>
    private Wearable? worn;
    private bool isBusy;

    /// <summary>
    /// May be null, and the callers check for it; the screen service, in contrast, is required.
    /// </summary>
    private IUserUnifiedMoxari? User => ServiceManager.TryGet<IUserUnifiedMoxari>(this);

    private IScreenService Screens => ServiceManager.Need<IScreenService>(this);

    protected override void OnCreated()
    {
        base.OnCreated();
        buttons.IsActive = false;
        createButton.Clicked.Add(() => CreateWearable().Forget());
        editButton.Clicked.Add(EditWearable);
    }

    protected override void OnSwitchingCategory(WheelCategory? category) => HideButtons();

    protected override void OnSwitchedSubcategory(IWheelSubcategory subcategory)
    {
        // Comes before the check, so an excluded subcategory leaves the buttons hidden.
        HideButtons();
        if (subcategory is not AssetsWheelSubcategory<WardrobeAsset> clothes || IsExcluded(clothes)) return;
        // Must be set before OfferToEditWorn starts, which compares it after its waits.
        current = clothes.Subcategory;
        buttons.IsActive = true;
        wheelPanel!.SetBottomOffset(wheelPanelBottomOffset);
        OfferToEditWorn(clothes).Forget();
    }

    protected override void OnLoadedItemView(ItemView itemView)
    {
        if (itemView is not IEquippableView cell) return;
        // Paired with the removal in OnUnloadingItemView. Without that, a view loaded a second
        // time would report each click twice.
        cell.Clicked += OnItemClicked;
        // The list may have come only at another try.
        if (cell is { IsEquipped: true, Item: WardrobeAssetFromUgcWearable }) OfferToEdit(cell.Item);
    }

    protected override void OnUnloadingItemView(ItemView itemView)
    {
        if (itemView is IEquippableView cell) cell.Clicked -= OnItemClicked;
    }

    /// <summary>
    /// One reason is enough. Clothes with a color subcategory are out while the flag is set, even
    /// when neither list names them.
    /// </summary>
    private bool IsExcluded(AssetsWheelSubcategory<WardrobeAsset> clothes) =>
        excludedSubcategories.Contains(clothes.Subcategory) || excludedCategories.Exists(category => category.Subcategories.Contains(clothes.Subcategory))
        || (excludeSubcategoriesWithColors && clothes.ColorSubcategory != null);

    private void HideButtons()
    {
        buttons.IsActive = false;
        // Forgets the worn piece as well, so that nothing from the former subcategory can be
        // edited.
        OfferToEdit(null);
    }

    private async Task OfferToEditWorn(AssetsWheelSubcategory<WardrobeAsset> clothes)
    {
        // Both may still be on their way.
        await clothes.Load();
        if (User is { } user) await user.WaitUntilLoadedAsync();
        // The user may have moved on during the waits. If shirts were asked for and shoes are open
        // now, `current` differs and the late answer is dropped. An excluded subcategory leaves
        // `current` as it was, so the visibility of the buttons is checked too.
        if (current != clothes.Subcategory || !buttons.IsActive || User?.Controller is not { } avatar) return;
        // Without a match this is null, which hides the edit button.
        OfferToEdit(clothes.Assets.FirstOrDefault(piece => piece is WardrobeAssetFromUgcWearable && avatar.Wears(piece.AssetName)));
    }

    /// <summary>
    /// Taking a piece off counts as nothing worn, so the edit button goes away.
    /// </summary>
    private void OnItemClicked(object? item, int viewIndex, bool equipped) => OfferToEdit(equipped ? item : null);

    private void OfferToEdit(object? item)
    {
        worn = (item as WardrobeAssetFromUgcWearable)?.Wearable;
        editButton.Node.IsActive = item is WardrobeAssetFromUgcWearable { IsEditable: true };
    }

    private void EditWearable()
    {
        // A second click during the change of screen would otherwise start another one.
        if (worn == null || Screens.IsInTransition) return;
        var states = ServiceManager.Need<MoxarisAppStateManager>(this);
        // Both states are written before the transition starts, so that the next screen can find
        // them.
        states.SetState(StateNames.WearableId, worn.WearableId);
        states.SetState(StateNames.WearableJson, worn.WearableDefinition);
        Screens.TransitionTo(ScreenName.CustomWearableEditScreen).Forget();
    }

    /// <param name="answer">Given already, when the first try failed.</param>
    private async Task CreateWearable(OkCancelPopupWidget.ExitResult? answer = null)
    {
        if (isBusy) return;
        isBusy = true;
        // Taken before the question and the saving, so that LeaveBy gets the visit in which the
        // button was pressed.
        var visit = Screens.Visit;
        try
        {
            if (!await KeepOrRestoreAvatar(answer)) return;
            // `current` can't be null here, as the create button appears only after it was set.
            await Screens.LeaveBy(() => Screens.TransitionTo<CustomTemplateSelectionScreen>(
                prepare: gallery => gallery.FirstFilter = current!.WardrobeSubcategory.ToString()), visit);
        }
        finally
        {
            isBusy = false;
        }
    }

    /// <returns>False when the user would rather stay, or has to.</returns>
    private async Task<bool> KeepOrRestoreAvatar(OkCancelPopupWidget.ExitResult? given)
    {
        // True means go on: there is nothing to ask when no avatar changes are unsaved.
        if (savePopup == null || saveRestoreWidget == null || User is not { IsDirty: true } user) return true;
        var answer = given ?? await savePopup.ShowAndWaitInputAsync();
        // Cancel is the second choice, "Change it back", and still goes on to designing. Any other
        // result means staying.
        switch (answer)
        {
            case OkCancelPopupWidget.ExitResult.Ok:
                return await Finish("Saving Your Moxari...", user.SaveChangesAsync, "Your avatar could not be saved.", answer);
            case OkCancelPopupWidget.ExitResult.Cancel:
                AnalyticsReporter.LogEvent(AnalyticEvents.RestoreAvatarEvent);
                return await Finish("Restoring Your Moxari...", user.DiscardChangesAsync, "Your avatar could not be restored.", answer);
            default:
                return false;
        }
    }

    private async Task<bool> Finish(string message, Func<Task> work, string problem, OkCancelPopupWidget.ExitResult answer)
    {
        var isDone = await saveRestoreWidget!.During(message, work);
        // The retry starts CreateWearable from the beginning but brings the answer along, so the
        // question isn't asked twice. This run has to end first, since `isBusy` would turn the
        // retry away.
        if (!isDone) PassingNotice.ShowError(problem, () => CreateWearable(answer).Forget(), () => IsActiveAndEnabled);
        return isDone;
    }
}

/// <summary>Adds the buttons to a screen with a wheel.</summary>
internal static class WearableEditTemplates
{
    public static void DesignButtons(this Area screen, AssetsWheelPanel wheel, IEnumerable<Category> categories, SaveRestoreWidget saving)
    {
        // They come and go with the wheel.
        var row = new Area(wheel.Node, screen.Colors).Row("Design", StyleSheet.Gap, alignment: ChildAlignment.MiddleCenter);
        // Keeps the row at the lower edge of the wheel, one touch height tall.
        row.Rect.StandOnBottom(StyleSheet.Gap, StyleSheet.Touch);
        var (edit, create) = (Button("Edit", "Edit", "edit", ButtonTone.Second), Button("Create", "Create", "add", ButtonTone.Main));
        // The first choice comes back as Ok and the second as Cancel, which KeepOrRestoreAvatar
        // relies on.
        var question = screen.Alternatives("KeepAvatar", "Keep your avatar's new look?",
            "You changed it, and didn't save that yet.", "Save it", "Change it back");
        // They are as they were before, until the wheel shows clothes.
        wheel.Node.Add<WearableEditForWheelPanel>(set =>
        {
            (set.wheelPanel, set.buttons, set.editButton, set.createButton) = (wheel.wheelPanel, row.Node, edit, create);
            (set.savePopup, set.saveRestoreWidget) = (question, saving);
            // Nobody can design the others.
            set.excludedSubcategories = [.. categories.SelectMany(category => category.Subcategories)
                .Where(kind => !CustomTemplateSelectionScreen.HasFilter(kind.WardrobeSubcategory))];
        });

        // Uses the colors of `row`, so it can be called only once that is made.
        MoxarisButton Button(string name, string label, string symbol, ButtonTone tone)
        {
            var style = ButtonStyle.Of(row.Colors, tone);
            return row.AnimatedButton(name, 108, StyleSheet.Touch, group =>
            {
                // A radius of half the height rounds the ends completely.
                group.Box("Ground", style.Face, StyleSheet.Touch / 2, row.Colors.Shadow).Rect.Fill();
                var words = group.Row("Words", 6, alignment: ChildAlignment.MiddleCenter);
                words.Rect.Fill();
                words.Icon("Icon", symbol, style.Ink, 20);
                words.Label("Label", label, StyleSheet.Strong, style.Ink);
            });
        }
    }
}
