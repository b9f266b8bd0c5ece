/*
 * Fills the gallery of garment templates and shows one shared collection in two lists, the grid
 * and the carousel. Entering the screen ties the collection to the lists, settles the view and
 * starts two independent loads: the garments of the current category, and the counts on the filter
 * chips. A filter tap or a retry loads the garments again, and the newest load cancels the one
 * before it. What was loaded is kept while the editor is open, and let go on the way to any other
 * screen.
 */
using Moxaris.Assets;
using Moxaris.CustomWearables.Service;
using Moxaris.CustomWearables.View;
using Moxaris.Engine.Assets;
using Moxaris.Engine.Motion;
using Moxaris.Models;
using Moxaris.UI.ViewableCollections;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>Lists the garments of a kind, and leads to the editor with the one that is tapped.</summary>
public sealed class CustomTemplateSelectionBehavior : BehaviourBase
{
    private readonly CustomTemplateSelectionScreen screen;
    private readonly IScreenService screens;
    private readonly IUgcTemplatesProvider templates;
    private readonly IAssetsProvider<UgcTemplate> allTemplates;
    private readonly SpriteCache sprites = new(maxSize: 0);
    private PooledItemViewFactory<IResourceLocation>? views;
    private ViewableCollection<IResourceLocation>? garments;
    /// <summary>
    /// Belongs to the newest RefreshTemplates. Cancelling doesn't stop the older load, as ListAsync
    /// takes no token; it only makes that load drop its result.
    /// </summary>
    private CancellationTokenSource refresh = new();
    /// <summary>
    /// Empty stands for garments of every kind, as ListAsync then asks allTemplates.
    /// </summary>
    private string category = "";

    public CustomTemplateSelectionBehavior(
        CustomTemplateSelectionScreen screen, IScreenService screens, IUgcTemplatesProvider templates, IAssetsProvider<UgcTemplate> allTemplates) : base(screen)
    {
        (this.screen, this.screens, this.templates, this.allTemplates) = (screen, screens, templates, allTemplates);
        Lists.AnimatedTransitionStarted += (_, to) =>
        {
            screen.changeViewButton.Interactable = false;
            Highlight(to, StyleSheet.Slow);
        };
        Lists.Transitioned += (_, to) =>
        {
            screen.changeViewButton.Interactable = true;
            Highlight(to, 0);
            ShowActiveList();
        };
        screen.carouselLayout.FocusedViewIndexChanged += _ => UpdatePagination();
    }

    private MultiCollectionView Lists => screen.multiCollectionView;

    private bool IsGridLayout => Lists.ActiveView?.Layout is GridLayout;

    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        var isReturn = fromScreen?.ScreenId == ScreenName.CustomWearableEditScreen;
        InitializeCollection();
        // Whoever comes back finds everything in its place.
        if (!isReturn && !IsGridLayout) Lists.TransitionToNextView(animatedTransition: false);
        ShowActiveList();
        if (screen.FirstFilter is { } first) screen.templateFilterBar.SetToggleActive(first);
        // Used only once, or a later return from the editor would bring this filter back over the
        // one chosen since.
        screen.FirstFilter = null;
        RefreshTemplates().Forget();
        SetPerCategoryItemCounts().Forget();
    }

    public override void OnPreLeavingScreen(Screen? toScreen) => Lists.EndTransition();

    public override void OnPostLeavingScreen(Screen? toScreen)
    {
        // On the way to the editor a running load isn't cancelled either, and may still fill the
        // list meanwhile.
        if (toScreen?.ScreenId == ScreenName.CustomWearableEditScreen) return;
        refresh.Cancel();
        Lists.Collection = null;
        garments?.Clear();
        views?.ClearPool();
        sprites.ClearCache();
    }

    public void OnChangeViewButtonClick() => DisplayOtherViewLayout();

    public void DisplayOtherViewLayout()
    {
        // ShowActiveList has switched off the list that isn't seen, but a transition needs both.
        // The Transitioned handler then switches the old one off.
        foreach (var list in Lists.Views) list.Node.IsActive = true;
        Lists.TransitionToNextView(animatedTransition: true);
    }

    public void OnFilterButtonSelected(Chip chip)
    {
        category = chip.ToggleName;
        RefreshTemplates().Forget();
    }

    public Task Back() => screens.GoBack();

    public void TryAgain()
    {
        RefreshTemplates().Forget();
        SetPerCategoryItemCounts().Forget();
    }

    private void InitializeCollection()
    {
        if (garments == null)
        {
            views = new(screen.ugcTemplateViewTemplate);
            garments = new(views);
            garments.CreatedItemView += view =>
            {
                var cell = (UgcTemplateView)view;
                cell.SpriteCache = sprites;
                // A view may come by here with the handler already on it. Removing it first, which
                // does nothing where it is missing, keeps one tap from opening the template twice.
                cell.Clicked -= OnTemplateSelect;
                cell.Clicked += OnTemplateSelect;
            };
            garments.ItemsChanged += () =>
            {
                screen.carouselLayout.LoopsBack = garments.Count != 1;
                screen.carouselLayout.CalculateLayout();
                UpdatePagination();
            };
        }
        Lists.Initialise();
        Lists.Collection = garments;
    }

    private async Task RefreshTemplates()
    {
        refresh.Cancel();
        refresh = new();
        var token = refresh.Token;
        Lists.EndTransition();
        screen.Notice.Say("", hasFailed: false);
        screen.ShowLoading(true);
        IReadOnlyList<IResourceLocation>? found = null;
        var isListed = await CrashReporter.GuardAsync(async () => found = await ListAsync(category));
        // When a newer refresh has taken over, the spinner is for that one to hide.
        if (token.IsCancellationRequested) return;
        screen.ShowLoading(false);
        // The same garments stay where they are.
        if (!garments!.SequenceEqual(found ?? []))
        {
            // The view may have been switched during the load, so a transition can be under way
            // again when the items change.
            Lists.EndTransition();
            garments!.Clear();
            garments.AddRange(found ?? []);
        }
        // A failed load leaves found at null, which has emptied the list above. So failure is
        // asked about first, or it would read as a kind without garments.
        if (!isListed) screen.Notice.Say("These could not be loaded.", hasFailed: true);
        else if (garments!.Count == 0) screen.Notice.Say("Nothing of this kind yet.", hasFailed: false);
    }

    private async Task SetPerCategoryItemCounts()
    {
        foreach (var filter in CustomTemplateSelectionScreen.Filters) screen.templateFilterBar.SetWaitingFilterCount(filter.ToggleName);
        // The kinds load side by side, and each chip gets its number as soon as its own list is
        // there. A null list counts as 0.
        await Task.WhenAll(CustomTemplateSelectionScreen.Filters.Select(async filter =>
            screen.templateFilterBar.SetToggleCount(filter.ToggleName, (await ListAsync(filter.ToggleName))?.Count ?? 0)).ToArray());
    }

    private Task<IReadOnlyList<IResourceLocation>?> ListAsync(string category)
    {
        return category.Length == 0 ? All() : templates.LoadAllResourceLocationsAsync(category);

        async Task<IReadOnlyList<IResourceLocation>?> All() => await allTemplates.LoadAllResourceLocationsAsync();
    }

    /// <summary>The other one would take its presses.</summary>
    private void ShowActiveList()
    {
        foreach (var list in Lists.Views) list.Node.IsActive = list == Lists.ActiveView;
        screen.pagination.Node.IsActive = !IsGridLayout;
    }

    private void Highlight(CollectionView list, float seconds)
    {
        // A list's place in Views is also its icon's place in toggleIcons: 0 for the grid, 1 for
        // the carousel. An unknown list gives -1, and the highlight stays put.
        var index = Lists.Views.ToList().IndexOf(list);
        if (index < 0) return;
        screen.toggleHighlight.Rect.KillTweens();
        screen.toggleHighlight.Rect.TweenAnchoredPosition(screen.toggleIcons[index].Rect.AnchoredPosition, seconds);
    }

    private void UpdatePagination()
    {
        if (IsGridLayout || garments == null) return;
        // The pagination counts from 1: with the first of 12 garments in focus it gets 1 and 12,
        // with an empty list 0 and 0.
        screen.pagination.Animate(garments.Count == 0 ? 0 : garments.GetIndexFromViewIndex(screen.carouselLayout.FocusedViewIndex) + 1, garments.Count);
    }

    private static void OnTemplateSelect(Ref<UgcTemplate> template) =>
        TemplateChoice.Open(template.Item!, template.Item!.IsBasic()
            ? CustomizationAnalyticsEvents.BasicWearableTemplateClickEvent : CustomizationAnalyticsEvents.GenerativeWearableTemplateClickEvent);
}
