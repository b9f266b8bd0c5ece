using Moxaris.Utils.UndoRedo;

namespace Moxaris.Customization.Framework.Navigation;

/// <summary>The way that the user took through one editor, from its root on, and what they did in it.</summary>
public sealed class NavigationStack
{
    private const int HistorySize = 200;

    // Without the root. The current node is last.
    private readonly List<INavigationNode> stack = [];
    private readonly List<string> breadCrumbs = [];
    private readonly Dictionary<INavigationNode, INavigationNode> lastSelected = [];
    private UndoRedoService<ICommand> history = new(HistorySize);
    private UndoRedoService<ICommand>? historyBefore;
    private INavigationNode? rootNode;
    private INavigationNode[] finishedWay = [];
    private Completion? undoRedo;

    /// <summary>The lowest place that one can go back to, as a number of nodes. A root that can't be stacked is none.</summary>
    private int Floor => rootNode is { IsStackable: true } ? 0 : 1;

    /// <summary>
    /// Enters a node; the first one is the root. A node that can't be stacked is only remembered as the last one that
    /// was selected here.
    /// </summary>
    public void Push(INavigationNode node)
    {
        if (rootNode == null)
        {
            rootNode = node;
            if (node.IsStackable) AddBreadCrumb(node);
            return;
        }
        if (node == rootNode || node == CurrentNode()) return;
        if (node.IsStackable)
        {
            stack.Add(node);
            AddBreadCrumb(node);
        }
        else if (CurrentNode()!.Children.Find(child => child.GetEvaluatedNode() == node) is { } child)
        {
            lastSelected[CurrentNode()!] = child;
        }
    }

    public void Pop() => Remove(stack[^1]);

    public INavigationNode? CurrentNode() => stack.Count > 0 ? stack[^1] : rootNode;

    public INavigationNode? CurrentRootNode() => rootNode;

    public bool IsEmpty() => stack.Count == 0 && rootNode == null;

    public bool CanGoBack() => rootNode != null && stack.Count > Floor;

    /// <summary>As far as possible. False when that is nowhere.</summary>
    public bool GoBack(int count)
    {
        if (count < 1 || !CanGoBack()) return false;
        for (; count > 0 && CanGoBack(); count--) Pop();
        return true;
    }

    /// <summary>Where going back would lead.</summary>
    public INavigationNode? NodeBefore(int count)
    {
        if (count < 1 || !CanGoBack()) return null;
        var left = Math.Max(stack.Count - count, Floor);
        return left > 0 ? stack[left - 1] : rootNode;
    }

    public INavigationNode? GetLastNonStackableChild(INavigationNode forNode) => lastSelected.GetValueOrDefault(forNode);

    /// <summary>The names of the places, the oldest first. The list stays true.</summary>
    public IReadOnlyList<string> GetBreadCrumbs() => breadCrumbs;

    public int GetBreadCrumbCount() => breadCrumbs.Count;

    /// <summary>Takes a command that was executed.</summary>
    public void RegisterCommand(ICommand command) => history.RegisterUndo(command);

    public bool HasUndo() => history.HasUndo();

    public bool HasRedo() => history.HasRedo();

    public void ClearUndoRedoService() => history.ClearHistory();

    /// <summary>What was done before can't be undone or done again until the chapter ends.</summary>
    public void BeginChapter() => (historyBefore, history) = (history, new(HistorySize));

    /// <param name="lasts">Whether something that was done in the chapter can still be undone after it.</param>
    public void EndChapter(Func<ICommand, bool> lasts)
    {
        if (historyBefore == null) return;
        var (chapter, undone, commands) = (history, 0, new Stack<ICommand>());
        (history, historyBefore) = (historyBefore, null);
        while (chapter.Redo() is { } command) undone += lasts(command) ? 1 : 0;
        while (chapter.Undo() is { } command) if (lasts(command)) commands.Push(command);
        foreach (var command in commands) history.RegisterUndo(command);
        for (; undone > 0; undone--) history.Undo();
    }

    public async Task AwaitUndoRedoAsync()
    {
        while (undoRedo != null) await undoRedo;
    }

    public Task UndoCommand() => Run(() => history.Undo(), command => command.UndoAsync(CancellationToken.None));

    public Task RedoCommand() => Run(() => history.Redo(), command => command.ExecuteAsync(CancellationToken.None));

    /// <summary>
    /// Asks the steps, from the current one down to the root, for their save, create or discard action. The first that
    /// has one decides: refused, nothing changes; done, the editor goes back behind that step. Without any the whole
    /// stack is emptied.
    /// </summary>
    /// <returns>Whether the editor goes back.</returns>
    public async Task<bool> SaveOrExitAsync(bool isDiscard, bool isCreate)
    {
        if (IsEmpty()) return false;
        var passed = 0;
        foreach (var node in stack.AsEnumerable().Reverse().ToArray())
        {
            if (node.Config is not { } step)
            {
                Remove(node);
                CrashReporter.LogError($"NavigationStack's SaveOrExitAsync encountered a null or null config node with isDiscard {isDiscard}, " +
                    $"isCreate {isCreate}, and at counter {passed}. Skipping it.");
                continue;
            }
            passed++;
            if (ActionOf(step, isDiscard, isCreate) is not { } action) continue;
            if (!await action()) return false;
            // The user may have gone on meanwhile, or back.
            while (stack.Contains(node)) Pop();
            return true;
        }
        if (rootNode?.Config is { } root && ActionOf(root, isDiscard, isCreate) is { } last && !await last()) return false;
        finishedWay = [.. stack.SelectMany(node => new[] { node, GetLastNonStackableChild(node)?.GetEvaluatedNode() }).OfType<INavigationNode>()];
        while (stack.Count > 0) Pop();
        rootNode = null;
        breadCrumbs.Clear();
        return true;
    }

    /// <summary>Leads from the root to where the user was when the stack was emptied.</summary>
    public void TakeFinishedWay()
    {
        foreach (var node in finishedWay) Push(node);
    }

    private static Func<Task<bool>>? ActionOf(ICustomizationController step, bool isDiscard, bool isCreate) => (isDiscard, isCreate) switch
    {
        (true, _) => step.HasDiscardAction() ? step.OnDiscardAsync : null,
        (_, true) => step.HasCreateAction() ? step.OnCreateAsync : null,
        _ => step.HasSaveAction() ? step.OnSaveAsync : null,
    };

    private void AddBreadCrumb(INavigationNode node) => breadCrumbs.Add(node.Config?.BreadcrumbName ?? "");

    private void Remove(INavigationNode node)
    {
        var at = stack.LastIndexOf(node);
        breadCrumbs.RemoveAt(breadCrumbs.Count - stack.Count + at);
        stack.RemoveAt(at);
        lastSelected.Remove(node);
    }

    // One after the other. The command is on the other side before it runs, and stays there if it fails.
    private async Task Run(Func<ICommand?> take, Func<ICommand, Task> run)
    {
        await AwaitUndoRedoAsync();
        if (take() is not { } command) return;
        var done = undoRedo = new();
        try
        {
            await run(command);
        }
        finally
        {
            undoRedo = null;
            done.TrySetResult();
        }
    }
}
