using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.Engine.Input;

namespace Moxaris.Customization.Framework;

/// <summary>What the action bar asks for.</summary>
public sealed partial class Customizer
{
    private object? asking;
    private int undoing;

    private void Bind()
    {
        var bar = _view.ActionBar;
        bar.RedoRequested += OnRedo;
        bar.UndoRequested += OnUndo;
        bar.SaveRequested += OnSaveRequested;
        bar.ShareRequested += OnShareRequested;
        bar.CreateRequested += OnCreateRequested;
        bar.SubmitRequested += OnSubmitRequested;
        bar.ExitRequested += OnExitRequested;
        bar.ResetAllRequested += ResetAllRequested;
    }

    private void Unbind()
    {
        var bar = _view.ActionBar;
        bar.RedoRequested -= OnRedo;
        bar.UndoRequested -= OnUndo;
        bar.SaveRequested -= OnSaveRequested;
        bar.ShareRequested -= OnShareRequested;
        bar.CreateRequested -= OnCreateRequested;
        bar.SubmitRequested -= OnSubmitRequested;
        bar.ExitRequested -= OnExitRequested;
        bar.ResetAllRequested -= ResetAllRequested;
    }

    private void OnRedo() => UndoOrRedo(stack => stack.RedoCommand()).Forget();

    // What doesn't come is the step to take back, and the only one.
    private void OnUndo() => UndoOrRedo(stack => TakesBackPick?.Invoke() == true ? Task.CompletedTask : stack.UndoCommand()).Forget();

    private void OnSaveRequested() => Ask(() => SaveOrExitAsync(SaveRequested)).Forget();

    private void OnShareRequested() => Ask(() => SaveOrExitAsync(ShareRequested)).Forget();

    private void OnCreateRequested() => Ask(() => SaveOrExitAsync(CreateRequested, isCreate: true)).Forget();

    private void OnExitRequested() => Ask(() => SaveOrExitAsync(ExitRequested, isDiscard: true)).Forget();

    private void OnSubmitRequested() => Ask(Submit).Forget();

    private void ResetAllRequested() => CrashReporter.Guard(() => CurrentNode?.Config?.OnResetAllChanges());

    // One at a time. An action may take long, since it may ask the user something.
    private async Task Ask(Func<Task> request)
    {
        if (asking != null) return;
        var (mine, again) = (asking = new(), Waits.RealSeconds(Pointers.DoubleClick));
        await CrashReporter.GuardAsync(request);
        await again;
        if (asking == mine) asking = null;
    }

    /// <summary>Whoever saves or leaves waits for what was picked last.</summary>
    public async Task GetLastPick()
    {
        var answered = Task.WhenAll(_view.PrimaryItemPicker.Answered, _view.SecondaryItemPicker.Answered);
        if (!answered.IsCompleted) await _view.BusySpinner().ShowWhile(() => answered.ComesInTime());
    }

    private async Task SaveOrExitAsync(Action? endAction, bool isDiscard = false, bool isCreate = false)
    {
        var place = NextStack;
        await GetLastPick();
        // Whoever opened an editor within this one meanwhile stays there.
        if (CurrentStack is not { } stack || NextStack != place) return;
        if (!await stack.SaveOrExitAsync(isDiscard, isCreate) || !navigationStacks.Contains(stack)) return;
        if (!stack.IsEmpty())
        {
            await ReturnTo(stack);
        }
        else if (stack != navigationStacks[0])
        {
            await ReturnTo(navigationStacks[navigationStacks.IndexOf(stack) - 1]);
        }
        else
        {
            navigationStacks.RemoveRange(1, navigationStacks.Count - 1);
            var move = GoToRoot(isFinal: true, isSaved: !isDiscard);
            endAction?.Invoke();
            await move;
        }
    }

    private async Task Submit()
    {
        if (CurrentNode is not { Config: { } step } node) return;
        // Nobody goes back twice because they went on meanwhile.
        if (!await step.OnSubmit() || node != CurrentNode) return;
        if (CanGoBack()) await GoBack(1, isFinal: true);
        else if (navigationStacks.Count > 1) await ReturnTo(navigationStacks[^2]);
    }

    private async Task UndoOrRedo(Func<NavigationStack, Task> move)
    {
        // It is the last step also while it is on its way.
        await GetLastPick();
        if (CurrentStack is not { } stack || change != null) return;
        undoing++;
        _inputGroup.IsInteractable = false;
        // The history has moved on when this returns; the change itself may take a while.
        var run = CrashReporter.GuardAsync(() => move(stack));
        ShowHistory();
        await run;
        _inputGroup.IsInteractable = --undoing == 0;
        if (!navigationStacks.Contains(stack)) return;
        ShowHistory();
        CrashReporter.Guard(() => CurrentNode?.Config?.OnUndoRedo());
    }
}
