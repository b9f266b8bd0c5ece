using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.Engine.Text;

namespace Moxaris.Customization.Framework;

/// <summary>
/// The editor: it leads through a graph of steps, shows them in its view, and keeps what can be undone. Nodes that are
/// roots open an editor within the editor, which has its own way back and its own history.
/// </summary>
public sealed partial class Customizer : Component
{
    [Authored] public Text? _nodeDebugText;
    [Authored] public CustomizerViewBase _view = null!;

    /// <summary>Takes no touches while something is undone.</summary>
    [Authored] public CanvasGroup _inputGroup = null!;

    // The main editor first, the one that is open now last.
    private readonly List<NavigationStack> navigationStacks = [];
    private NavigationGraph? navGraph;
    private NavigationGraph? waitingGraph;
    private Task stopping = Task.CompletedTask;

    // What the step that is shown still works on, before it can be undone.
    private Task? change;

    /// <summary>The user is done with the whole editor, in one way or another. It is back at its root by then.</summary>
    public event Action? SaveRequested;
    public event Action? ShareRequested;
    public event Action? CreateRequested;
    public event Action? ExitRequested;

    /// <summary>A step reports that an edit is finished. <see cref="IsEditKept"/> says how.</summary>
    public event Action? EditFinished;

    /// <summary>The editor closes, whatever the user was doing. It waits for those who have to put something back.</summary>
    public event Func<Task>? Stopping;

    /// <summary>Set by what is open within the editor and kept nowhere yet: asks for it if it has changed, and answers whether to leave it.</summary>
    public Func<Task<bool>>? GivesUp { get; set; }

    /// <summary>Takes back what was picked last and isn't in the history yet. False when all is there.</summary>
    public Func<bool>? TakesBackPick { get; set; }

    /// <summary>Whether the last edit that was finished is stored, or was given up.</summary>
    public bool IsEditKept { get; private set; }

    /// <summary>From the start until it is closed for good.</summary>
    public bool IsEditing { get; private set; }

    /// <summary>While a step stops because the user goes to another place of the same editor, where its changes can still be undone, or saves them.</summary>
    public bool IsGoingOn { get; private set; }

    /// <summary>The one whose step is shown. Nodes that were asked for may stand for it.</summary>
    public INavigationNode? CurrentNode { get; private set; }

    public CustomizerViewBase View => _view;

    public bool HasEditingNode => CurrentNode?.EditItemNode != null;

    public bool HasCreateNode => CurrentNode?.CreateItemNode != null;

    /// <summary>The way through the main editor, with what can be undone there.</summary>
    public NavigationStack? MainWay => navigationStacks.FirstOrDefault();

    /// <summary>The way through the editor that is open now.</summary>
    public NavigationStack? CurrentStack => navigationStacks.LastOrDefault();

    /// <summary>Does nothing in an open editor. One that is just closing opens again afterwards.</summary>
    public async Task StartCustomization(NavigationGraph? navGraph)
    {
        if (!stopping.IsCompleted)
        {
            waitingGraph = navGraph;
            await stopping;
            navGraph = waitingGraph;
            waitingGraph = null;
            if (navGraph == null) return;
        }
        if (IsEditing) return;
        if (navGraph?.GetRootNode() == null)
        {
            CrashReporter.Log("No nav graph assigned to the customizer", LogSeverity.Log);
            return;
        }
        this.navGraph = navGraph;
        Open();
        GoToRoot();
    }

    /// <summary>What the user was done for has failed. They are where they were before, also when the editor has closed meanwhile.</summary>
    public async Task GoOnAsync(NavigationStack way)
    {
        await stopping;
        if (!IsEditing)
        {
            navigationStacks.Add(way);
            Open();
        }
        way.TakeFinishedWay();
        await Go(new(way.CurrentNode()!, way, () => { }, IsGoingBack: false, IsFinal: true));
    }

    /// <summary>False when people stay for what is unsaved within the editor.</summary>
    public async Task<bool> MayLeaveAsync()
    {
        // It may be all that has changed.
        if (IsEditing) await GetLastPick();
        return GivesUp == null || await GivesUp();
    }

    public Task StopCustomization()
    {
        waitingGraph = null;
        if (IsEditing && stopping.IsCompleted) stopping = Stop();
        return stopping;
    }

    /// <summary>Executes a command, which can be undone then.</summary>
    public async Task DoAsync(ICommand command, CancellationToken cancellationToken = default)
    {
        if (command.ChangesNothing) return;
        await command.ExecuteAsync(cancellationToken);
        RegisterCommand(command, onMainStack: false);
    }

    /// <summary>Takes a command that was executed.</summary>
    /// <param name="onMainStack">It can be undone in the main editor, after the one within is closed.</param>
    public void RegisterCommand(ICommand command, bool onMainStack)
    {
        if (command.ChangesNothing) return;
        (onMainStack ? navigationStacks[0] : CurrentStack!).RegisterCommand(command);
        ShowHistory();
    }

    /// <summary>
    /// For a change that takes a while, and can be undone then. As long as the user waits for it in this step, nothing that was done before
    /// is undone in its place.
    /// </summary>
    public async Task HoldHistoryAsync(Task change)
    {
        if (change.IsCompleted) return;
        this.change = change;
        ShowHistory();
        await CrashReporter.GuardAsync(() => change);
        if (this.change != change) return;
        this.change = null;
        ShowHistory();
    }

    public void ClearUndoRedo()
    {
        CurrentStack!.ClearUndoRedoService();
        ShowHistory();
    }

    public void FinishingEdit(bool isKept)
    {
        IsEditKept = isKept;
        EditFinished?.Invoke();
    }

    public void SetSelectedNavBarIndex(int index) => _view.NavBar.SetSelected(index);

    public bool HasUndo() => change == null && CurrentStack!.HasUndo();

    public bool HasRedo() => change == null && CurrentStack!.HasRedo();

    public bool CanGoBack() => CurrentStack!.CanGoBack();

    public IReadOnlyList<string> GetBreadCrumbs() => CurrentStack!.GetBreadCrumbs();

    public int GetBreadCrumbCount() => CurrentStack!.GetBreadCrumbCount();

    public INavigationNode? GetLastSelectedChildForNode(INavigationNode targetNode) => CurrentStack!.GetLastNonStackableChild(targetNode);

    public bool IsLeafNode(INavigationNode targetNode) => targetNode.Children.Count == 0;

    /// <summary>Whether the navigation bar changes there.</summary>
    public bool HasNewNavOptions(INavigationNode targetNode) =>
        targetNode.Config?.GetCustomNavBarOptions() is { Count: > 0 } || !IsLeafNode(targetNode) || targetNode.IsStackable;

    protected override void OnCreated() => _view.AnimateOut(immediate: true, backgroundColor: null).Forget();

    private void Open()
    {
        IsEditing = true;
        _view.Initialize(this);
        Bind();
    }

    private void ShowHistory() => _view.OnUndoRedo(HasUndo(), HasRedo());

    private async Task Stop()
    {
        Unbind();
        (newest, asking) = (null, null);
        await CrashReporter.GuardAsync(() => _view.AnimateOut(immediate: false, backgroundColor: null));
        StepVisit.EndAll(this);
        var endings = Stopping?.GetInvocationList().Cast<Func<Task>>() ?? [];
        await Task.WhenAll(endings.Select(end => CrashReporter.GuardAsync(end)).ToArray());
        (CurrentNode, shown, change) = (null, null, null);
        navigationStacks.Clear();
        _view.Dispose();
        ItemPickerCellPool.Dispose();
        IsEditing = false;
        if (_nodeDebugText != null) _nodeDebugText.Node.IsActive = false;
    }
}
