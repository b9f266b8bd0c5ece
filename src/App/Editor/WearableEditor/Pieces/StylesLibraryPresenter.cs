/*
 * Runs one round of choosing among the stored styles, in which they can be tried, deleted,
 * confirmed or discarded. Initialize binds a view and a repository and starts a refresh; clicks
 * then move currentSelection and raise Selected. Confirming, discarding and Dispose detach the
 * view and settle the Decision that WaitForUserConfirmationAsync waits for. A null view means that
 * the round is over.
 */
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.View;
using Moxaris.UI.Widgets;

namespace Moxaris.CustomWearables.Presenter;

/// <inheritdoc cref="IStylesLibraryPresenter"/>
public sealed class StylesLibraryPresenter : IStylesLibraryPresenter
{
    private readonly Decision<Style> decision = new();
    private IStylesLibraryView? view;
    private IDataRepository<Style>? styleDataSource;
    private Style? currentSelection;

    public event Action? Discarded;

    public event Action<Style?>? Confirmed;

    public event Action<Style?>? Selected;

    public void Initialize(IStylesLibraryView view, IDataRepository<Style> styleDataSource)
    {
        // Lets go of the earlier view first, so calling this again doesn't leave handlers on it or
        // add them twice.
        Unsubscribe();
        (this.view, this.styleDataSource, currentSelection) = (view, styleDataSource, null);
        view.DiscardClicked += OnDiscardClicked;
        view.ConfirmedClicked += OnConfirmedClicked;
        view.StyleClicked += OnStyleClicked;
        RefreshStyles();
    }

    public void RefreshStyles() => RefreshAsync().Forget();

    public Task<Style?> WaitForUserConfirmationAsync() => decision.WaitAsync();

    public void Dispose()
    {
        Unsubscribe();
        // Whoever still waits gets null, just as after a discard.
        decision.Make(null);
    }

    /// <summary>What is still to be deleted no longer changes the choice.</summary>
    private void Unsubscribe()
    {
        if (view == null) return;
        view.DiscardClicked -= OnDiscardClicked;
        view.ConfirmedClicked -= OnConfirmedClicked;
        view.StyleClicked -= OnStyleClicked;
        view = null;
    }

    private async Task RefreshAsync()
    {
        if (styleDataSource == null || view is not { } shown) return;
        var styles = await styleDataSource.GetAllAsync();
        // The view may have been replaced or let go while the styles were loading; the result is
        // then dropped.
        if (shown != view) return;
        shown.SetStyles(styles);
        // Falls back to the first style if none is chosen, and to null if the list is empty. An
        // existing choice stays and isn't announced again.
        if (styles.Count == 0 || currentSelection == null)
        {
            currentSelection = styles.FirstOrDefault();
            Selected?.Invoke(currentSelection);
        }
        shown.SetConfirmEnabled(currentSelection != null);
        shown.SetStyleSelected(currentSelection);
    }

    // Another tap on the chosen one asks whether it can go.
    private void OnStyleClicked(Style style)
    {
        view!.SetStyleSelected(style);
        // Has to compare before the next line moves the choice. With A chosen, a click on B only
        // selects B, and a second click on B asks about deleting it.
        if (currentSelection?.Id == style.Id) AskToDeleteAsync(style.Id).Forget();
        currentSelection = style;
        Selected?.Invoke(style);
    }

    private async Task AskToDeleteAsync(string styleId)
    {
        // Held on to because the view field may be null by the time the user answers.
        var asked = view!;
        if (await asked.AskForDeleteConfirmationAsync()) await DeleteAsync(styleId, asked);
    }

    private async Task DeleteAsync(string styleId, IStylesLibraryView asked)
    {
        if (!await asked.ShowWhile(() => Reported.OrDefault(() => styleDataSource!.DeleteAsync(styleId))))
        {
            // The notice's action repeats the deletion with the same id and view, without asking
            // again.
            PassingNotice.ShowError("The style wasn't deleted.", () => DeleteAsync(styleId, asked).Forget());
            return;
        }
        // Another one may be chosen by now.
        if (currentSelection?.Id == styleId) currentSelection = null;
        // If the deleted style was the chosen one, this picks the first that is left and raises
        // Selected for it.
        await RefreshAsync();
    }

    private void OnConfirmedClicked()
    {
        var chosen = currentSelection;
        // Detached before anyone is told, so a further click can't confirm a second time. The
        // choice is read first and handed to both the event and the waiter.
        Unsubscribe();
        Confirmed?.Invoke(chosen);
        decision.Make(chosen);
    }

    private void OnDiscardClicked()
    {
        Unsubscribe();
        Discarded?.Invoke();
        decision.Make(null);
    }
}
