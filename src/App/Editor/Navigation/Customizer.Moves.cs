using Moxaris.Customization.Framework.Navigation;

namespace Moxaris.Customization.Framework;

/// <summary>
/// Moves between the nodes. Until a step has let the user in, nothing changes, and the newest wish wins: a step that was
/// asked for before is disposed as soon as it answers.
/// </summary>
public sealed partial class Customizer
{
    private Move? newest;
    private StepVisit? shown;

    // While the view is set up for a node. Steps may ask for the next move in that moment.
    private Completion? settingUp;

    /// <param name="Arrive">Changes the way back, once the step has let the user in.</param>
    /// <param name="IsFinal">The place that is left is done with: there is no staying there, and no other way out.</param>
    /// <param name="IsSaved">Whoever saves waits for what is still on its way.</param>
    private sealed record Move(INavigationNode Target, NavigationStack Stack, Action Arrive, bool IsGoingBack, bool IsFinal = false, bool IsSaved = false)
    {
        public StepVisit? Visit { get; set; }
    }

    /// <summary>The way through the editor that people are in, or go to.</summary>
    private NavigationStack? NextStack => newest?.Stack ?? CurrentStack;

    public void GoToNode(INavigationNode? targetNode, bool isGoingBack) => GoToNodeAsync(targetNode?.GetEvaluatedNode(), isGoingBack).Forget();

    /// <summary>Done when the step there has started, or it is clear that none will.</summary>
    public Task GoToNodeAsync(INavigationNode? targetNode, bool isGoingBack)
    {
        if (targetNode == null || CurrentStack is not { } stack) return Task.CompletedTask;
        if (!targetNode.IsRootNode || stack.CurrentNode() == targetNode) return Go(new(targetNode, stack, () => stack.Push(targetNode), isGoingBack));
        var nested = new NavigationStack();
        return Go(new(targetNode, nested, () =>
        {
            navigationStacks.Add(nested);
            nested.Push(targetNode);
        }, isGoingBack));
    }

    public void GoToEditItemNode() => GoToNode(CurrentNode?.EditItemNode, isGoingBack: false);

    public void GoToCreateItemNode() => GoToNode(CurrentNode?.CreateItemNode, isGoingBack: false);

    /// <summary>Begins the main editor.</summary>
    public void GoToRoot() => GoToRoot(isFinal: false, isSaved: false);

    /// <summary>The step that is left finishes what it is at before.</summary>
    public void GoBack(int backDistance) => FinishAndGoBack(backDistance).Forget();

    private Task GoToRoot(bool isFinal, bool isSaved)
    {
        if (navigationStacks.Count == 0) navigationStacks.Add(new());
        var root = navGraph!.GetRootNode()!;
        if (navigationStacks.Count > 1) CrashReporter.LogWarning("Can't navigate to default root if other roots are still active");
        else if (CurrentStack!.CurrentRootNode() == root) CrashReporter.LogWarning("Root node is already assigned");
        else
        {
            CurrentStack.Push(root);
            return Go(new(root, CurrentStack, () => { }, IsGoingBack: false, isFinal, isSaved));
        }
        return Task.CompletedTask;
    }

    private async Task FinishAndGoBack(int distance)
    {
        if (CurrentNode is not { Config: { } step } node || (await step.OnSubmit() && node == CurrentNode)) await GoBack(distance, isFinal: false);
    }

    private Task GoBack(int distance, bool isFinal) =>
        CurrentStack is { } stack && stack.NodeBefore(distance) is { } target
            ? Go(new(target, stack, () => stack.GoBack(distance), IsGoingBack: true, isFinal))
            : Task.CompletedTask;

    /// <summary>Closes all editors that were opened from this one.</summary>
    private Task ReturnTo(NavigationStack stack) => Go(new(stack.CurrentNode()!, stack,
        () => navigationStacks.RemoveRange(navigationStacks.IndexOf(stack) + 1, navigationStacks.Count - navigationStacks.IndexOf(stack) - 1),
        IsGoingBack: true, IsFinal: true));

    private async Task Go(Move move)
    {
        while (settingUp != null) await settingUp;
        if (!IsEditing || !stopping.IsCompleted || newest is { IsFinal: true }) return;
        newest = move;
        // A node that has remembered a child is never shown itself.
        var last = move.Stack.GetLastNonStackableChild(move.Target);
        foreach (var node in new[] { last is { IsStackable: false } ? last.GetEvaluatedNode() : null, move.Target })
        {
            if (node?.Config == null) continue;
            if (node == CurrentNode)
            {
                if (move.IsFinal) move.Arrive();
                await Stay();
                return;
            }
            var visit = move.Visit = StepVisit.Begin(node.Config, this);
            var isAccepted = await visit.IsAccepted;
            if (newest != move)
            {
                if (newest?.Visit != visit) visit.End();
                return;
            }
            if (isAccepted)
            {
                Show(move, node, visit);
                return;
            }
            visit.End();
        }
        // With nothing to stay at, the place is shown without its step.
        if (move.IsFinal || CurrentNode == null) Show(move, move.Target, null);
        else await Stay();
    }

    // The button that was pressed looks selected only after this.
    private async Task Stay()
    {
        newest = null;
        await Waits.NextFrame();
        if (newest == null && CurrentNode != null) _view.ShowSelection();
    }

    private void Show(Move move, INavigationNode node, StepVisit? visit)
    {
        var (left, transition, leftStack) = (shown, Task.CompletedTask, CurrentStack);
        var setUp = settingUp = new();
        try
        {
            newest = null;
            move.Arrive();
            var look = node.Config?.CustomizerViewConfig ?? new();
            transition = _view.GetNodeTransitionAnimation(look.customizerViewFlags, look.customizationEditorHeight, HasNewNavOptions(move.Target),
                move.IsGoingBack, immediate: false, look.hasCustomBackgroundColor ? look.backgroundColor : null);
            IsGoingOn = (!move.IsFinal || move.IsSaved) && CurrentStack == leftStack;
            left?.Stop();
            IsGoingOn = false;
            (CurrentNode, shown, change) = (node, visit, null);
            visit?.Start();
            _view.ConfigureView(node, move.Target);
        }
        finally
        {
            EndAfter(transition, left).Forget();
            settingUp = null;
            setUp.TrySetResult();
        }
    }

    private static async Task EndAfter(Task transition, StepVisit? left)
    {
        try
        {
            await transition;
        }
        finally
        {
            left?.End();
        }
    }
}
