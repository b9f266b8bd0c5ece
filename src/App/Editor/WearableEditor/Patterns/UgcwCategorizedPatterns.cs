/*
 * Adds a category of the user's own patterns to the library's list and fills it from
 * ICustomPatternService. Choosing that category starts LoadOwnAsync, which shows the ids of the
 * last listing at once and the fresh ones when they arrive. New patterns come through ImportAsync
 * and CreateAsync, or as an event from a duplicating cell, and deletions come as an event too;
 * they lead to a new listing. The counters loads and visits tell a method after an await whether
 * its answer still fits. Initialize subscribes to the event bus, and OnReleased unsubscribes.
 */
using Moxaris.Apps;
using Moxaris.Components.Api.CloudSave;
using Moxaris.Components.Avatars.Context;
using Moxaris.Customization.Designer;
using Moxaris.Customization.Framework;
using Moxaris.CustomWearables.Service;
using Moxaris.UI.ViewableCollections;
using Moxaris.UI.Widgets;

namespace Moxaris.CustomWearables.View;

/// <summary>The list of patterns, with a category of those that the user brought. There one also makes new ones, out of photos.</summary>
public sealed class UgcwCategorizedPatterns : UgcwCategorizedIds
{
    private const string MyPatterns = CustomPatternCategories.MyPatterns;

    /// <summary>The way on which the buttons before the first pattern shrink.</summary>
    private const int PanelWay = 129;

    [Authored] public PatternEditPanel _editPanel = null!;
    [Authored] public OkCancelPopupWidget _uploadPhotoWidget = null!, _incorrectPhotoWidget = null!, _grantPermission = null!, _deleteCustomPattern = null!;
    [Authored] public Spinner _busy = null!;

    /// <summary>Says how to make the first one.</summary>
    [Authored] public Node _nothingYet = null!;

    /// <summary>
    /// Null until the first Initialize, which also makes it the mark that the handlers are
    /// attached.
    /// </summary>
    private StickyElement sticky = null!;
    private GridLayout line = null!;
    private RectMask mask = null!;
    /// <summary>
    /// The last listing, shown again while the next one loads.
    /// </summary>
    private List<string> customPatternIds = [];
    /// <summary>
    /// Number of the newest listing. Raising it makes those under way out of date.
    /// </summary>
    private int loads;

    /// <summary>How often it was shown for a region.</summary>
    private int visits;
    private bool isImporting;

    /// <summary>Cells show patterns as these come onto the cloth.</summary>
    public PatternCache Adjusted { get; set; } = new();

    private ICustomPatternService Patterns => ServiceManager.Need<ICustomPatternService>(this);

    private bool ShowsOwn => SelectedCategory == MyPatterns;

    public override void SetItems(ICategorizedItems<string> items)
    {
        visits++;
        // All templates share one library, so it is there for all of them after the first time.
        if (items is { IsLoaded: true, Categories: var categories } && !categories.Contains(MyPatterns))
            categories.Insert(Math.Min(1, categories.Count), MyPatterns);
        // The category must be in before the base takes the items. It goes second, so [A, B]
        // becomes [A, MyPatterns, B], while an empty list gets it at index 0.
        base.SetItems(items);
    }

    public override void SetSelectedCategory(string? category, bool forceUpdate, bool doFocusItem, bool smoothTransitionCategory)
    {
        // ShowsOwn reads the selected category, so the base has to set it first.
        base.SetSelectedCategory(category, forceUpdate, doFocusItem, smoothTransitionCategory);
        // Both hints stay hidden until a listing has shown which of them applies.
        _nothingYet.IsActive = missing.IsActive = false;
        ShowPanel(ShowsOwn);
        if (ShowsOwn) LoadOwnAsync(SelectedItem).Forget();
    }

    public override void ToggleView()
    {
        base.ToggleView();
        // Whether the panel has room depends on the kind of view, which the base has just
        // switched.
        ShowPanel(ShowsOwn && !missing.IsActive);
    }

    /// <summary>The library doesn't know the user's own.</summary>
    protected override string? CategoryOf(string? item) => CustomPatternNameFactory.IsId(item) ? MyPatterns : base.CategoryOf(item);

    protected override void Initialize()
    {
        // Initialize may run again, and a second round would subscribe twice and import twice for
        // one click.
        if (sticky == null)
        {
            (sticky, line, mask) = (_editPanel.Get<StickyElement>()!, carouselItemsCv.Get<GridLayout>()!, carouselItemsCv.Get<RectMask>()!);
            _editPanel.NoneClicked += () =>
            {
                // No pattern is the item null: it is selected here and then handed on like a click
                // on a cell.
                SetSelectedItem(null, doFocus: false);
                OnItemClicked(null);
            };
            _editPanel.NewClicked += () => ImportAsync().Forget();
            _grantPermission.OnOkButtonClicked.Add(MobileGalleryManager.OpenSettings);
            var events = EventBusSingleton.EventBus;
            events.Subscribe(EventTypes.ReloadCustomPatterns, OnPatternAdded);
            events.Subscribe<string>(EventTypes.DeleteCustomPattern, OnDeleteRequested);
        }
        base.Initialize();
    }

    protected override void OnReleased()
    {
        base.OnReleased();
        // A listing that is still under way finds another number and leaves the released list
        // alone.
        loads++;
        if (sticky == null) return;
        var events = EventBusSingleton.EventBus;
        events.Unsubscribe(EventTypes.ReloadCustomPatterns, OnPatternAdded);
        events.Unsubscribe<string>(EventTypes.DeleteCustomPattern, OnDeleteRequested);
    }

    // The buttons give way to the patterns as these are pushed under them.
    protected override void OnLateUpdate()
    {
        if (!ShowsOwn || !IsOnCarouselView) return;
        // An empty list counts as not scrolled. The factor is then 1, for buttons of full size,
        // and it falls to 0 once the list has moved by PanelWay or more.
        var scrolled = carouselItemsCv.ScrollHandler is { } scroll && customPatternIds.Count > 0 ? Math.Abs(scroll.ScrollOffset.X) : 0;
        sticky.ResizeButtons(1 - Math.Clamp(scrolled / PanelWay, 0, 1));
        // Read after the resizing, so that the patterns are cut off where the panel ends now.
        mask.Padding = mask.Padding with { Left = _editPanel.PanelWidth };
    }

    private void ShowPanel(bool isShown)
    {
        // A grid has no room for it beside patterns.
        _editPanel.Node.IsActive = isShown && (IsOnCarouselView || _nothingYet.IsActive);
        var left = isShown ? PanelWay : 0;
        if (!isShown) mask.Padding = mask.Padding with { Left = -StyleSheet.Margin };
        // Laying out again is spared when the padding is already right.
        if (line.Padding.Left == left) return;
        line.Padding = line.Padding with { Left = left };
        line.CalculateLayout();
    }

    /// <summary>Only the newest listing counts.</summary>
    /// <param name="worn">Is listed also after it was deleted, as clothes keep it.</param>
    private async Task LoadOwnAsync(string? worn = null)
    {
        // Two calls in a row get 1 and 2. When the answer to the first comes, loads is 2, so it is
        // dropped.
        var load = ++loads;
        ShowItems(customPatternIds);
        var ids = await Patterns.GetNewestFirstAsync();
        if (load != loads) return;
        // While the cloud is out of reach, the worn one isn't added: it would make an empty list
        // count 1, and the hint that the patterns are missing would not show.
        if (CustomPatternNameFactory.IsId(worn) && !ids.Contains(worn) && !CloudSaveApiDataRepository.IsOutOfReach) ids.Insert(0, worn);
        customPatternIds = ids;
        if (ShowsOwn) ShowItems(customPatternIds);
        var isEmpty = ShowsOwn && customPatternIds.Count == 0;
        missing.IsActive = isEmpty && CloudSaveApiDataRepository.IsOutOfReach;
        _nothingYet.IsActive = isEmpty && !missing.IsActive;
        // Comes after _nothingYet is set, as ShowPanel reads it to decide whether a grid gets the
        // panel.
        ShowPanel(ShowsOwn && !missing.IsActive);
    }

    private async Task ImportAsync()
    {
        // Further clicks do nothing while an import runs. The finally block frees the button again
        // after a refusal or an exception too.
        if (isImporting) return;
        isImporting = true;
        try
        {
            if (!await _uploadPhotoWidget.AskAsync()) return;
            var photos = ServiceManager.Need<IImageImportingService>(this);
            var photo = await _busy.ShowWhile(() => photos.ChoosePatternPhotoAsync(_incorrectPhotoWidget, _grantPermission));
            if (photo != null) await CreateAsync(photo);
        }
        finally
        {
            isImporting = false;
        }
    }

    private async Task CreateAsync(Texture photo)
    {
        // Remembered before the upload, to tell afterwards whether the user is still at the same
        // place.
        var (visit, selected) = (visits, SelectedItem);
        var usual = ServiceManager.Need<ICustomWearableService>(this).Validator.CreateDefaultPattern();
        var added = await _busy.ShowWhile(() => Patterns.AddAsync(photo, usual));
        if (IsDestroyed) return;
        if (added?.TextureId is not { } id)
        {
            // The retry uses the same photo, so its condition also asks whether the photo still
            // exists.
            PassingNotice.ShowError("Failed to add new pattern", () => CreateAsync(photo).Forget(), () => IsActiveAndEnabled && photo.IsAlive());
            return;
        }
        OnPatternAdded();
        // It was meant for the region in which it was asked for, and nobody is taken away from something else.
        if (visit == visits && selected == SelectedItem && ShowsOwn && IsActiveAndEnabled) OnCustomPatternEditRequest(id);
    }

    private void OnPatternAdded()
    {
        PassingNotice.ShowSuccess("New pattern added");
        // The category is already the selected one, so the update has to be forced for the new
        // pattern to be listed. In another category nothing is needed, as choosing this one loads
        // anyway.
        if (ShowsOwn) SetSelectedCategory(MyPatterns, forceUpdate: true, doFocusItem: false, smoothTransitionCategory: true);
    }

    private void OnDeleteRequested(string id) => AskToDeleteAsync(id).Forget();

    private async Task AskToDeleteAsync(string id)
    {
        if (await _deleteCustomPattern.AskAsync()) await Patterns.DeleteAsync(id, _busy, () => OnDeleted(id), () => IsActiveAndEnabled);
    }

    private void OnDeleted(string id)
    {
        if (IsDestroyed) return;
        PassingNotice.ShowSuccess("Pattern deleted");
        // No worn id is passed, so the deleted pattern leaves the list even when the cloth still
        // has it.
        LoadOwnAsync().Forget();
    }
}
