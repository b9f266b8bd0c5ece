using Moxaris.Engine.Input;

namespace Moxaris.UI;

public interface IScreen
{
    void RestoreDefaultBehaviour();

    /// <summary>Does what a link into the app asks for, once the screen is entered. False when it can't.</summary>
    Task<bool> OnProcessDeepLink(IReadOnlyDictionary<string, string> deepLinkParams);
}

/// <summary>What an entering or leaving animation moves and fades.</summary>
public interface ITransitionable
{
    RectTransform RectTransform { get; }

    CanvasGroup CanvasGroup { get; }
}

/// <summary>
/// The view half of a screen: it owns the widgets of its template and passes each step of its coming and going on to
/// its behaviour, which holds the logic.
/// </summary>
public abstract class Screen : Component, IScreen, ITransitionable
{
    private const float FocusDelay = 0.2f;

    [Authored] public string screenName = "";

    private BehaviourBase? defaultBehaviour;
    private BehaviourBase? currentBehaviour;
    private CanvasGroup? canvasGroup;

    public abstract string ScreenId { get; }

    public Canvas Canvas { get; set; } = null!;

    public CanvasRaycaster? CanvasRaycaster { get; set; }

    public virtual RectTransform RectTransform => Node.Rect ?? throw new InvalidOperationException("Could not find Rect component for Screen");

    public virtual CanvasGroup CanvasGroup => canvasGroup ??= Get<CanvasGroup>() ?? AddMissing<CanvasGroup>("CanvasGroup");

    /// <summary>The first one ever set is the default, to which the screen can return.</summary>
    public BehaviourBase? Behaviour
    {
        get => currentBehaviour;
        set
        {
            currentBehaviour = value;
            defaultBehaviour ??= value;
        }
    }

    public T? GetBehaviourAs<T>() where T : class => currentBehaviour as T;

    public virtual void RestoreDefaultBehaviour() => Behaviour = defaultBehaviour;

    /// <summary>Releases loaded content before another scene is loaded.</summary>
    public virtual void CleanUp() { }

    public virtual void OnScreenReady() => currentBehaviour?.OnScreenReady();

    public virtual void OnPreEnteringScreen(Screen? fromScreen) => currentBehaviour?.OnPreEnteringScreen(fromScreen);

    public virtual void OnPostEnteringScreen(Screen? fromScreen) => currentBehaviour?.OnPostEnteringScreen(fromScreen);

    public virtual void OnPreLeavingScreen(Screen? toScreen) => currentBehaviour?.OnPreLeavingScreen(toScreen);

    public virtual void OnPostLeavingScreen(Screen? toScreen) => currentBehaviour?.OnPostLeavingScreen(toScreen);

    public abstract Task<bool> OnProcessDeepLink(IReadOnlyDictionary<string, string> deepLinkParams);

    /// <summary>Shows the object for a while.</summary>
    public async Task ShowWithDuration(Node target, int millisecs)
    {
        target.IsActive = true;
        await Waits.Milliseconds(millisecs, Lifetime);
        target.IsActive = false;
    }

    /// <summary>Columns first, then rows.</summary>
    public void RebuildLayout()
    {
        foreach (var group in Node.GetAllBelow<ColumnLayout>(includeInactive: true).Concat<LayoutGroup>(Node.GetAllBelow<RowLayout>(includeInactive: true)))
        {
            group.Node.LocalScale = System.Numerics.Vector3.One;
            group.LayOut();
        }
    }

    /// <summary>Gives the field the focus once the screen has settled, unless somebody types in another one by then.</summary>
    public async void FocusField(InputField field)
    {
        var before = Pointers.Selected;
        await Waits.Seconds(FocusDelay);
        var isElsewhere = Pointers.Selected != before && Pointers.Selected.OrNull()?.Get<InputField>() != null;
        if (field.IsAlive() && field.IsActiveAndEnabled && !isElsewhere) field.Activate();
    }

    protected override void OnCreated()
    {
        Canvas = Node.GetOrAdd<Canvas>();
        CreateScreenBehaviour();
        CanvasRaycaster ??= Get<CanvasRaycaster>() ?? AddMissing<CanvasRaycaster>("GraphicsRaycaster");
        InitializeWidgets();
        OnScreenInitialized();
        OnPostScreenInit();
    }

    /// <summary>Makes the behaviour and assigns it.</summary>
    protected abstract void CreateScreenBehaviour();

    protected virtual void InitializeWidgets() { }

    protected virtual void OnScreenInitialized() { }

    protected abstract void OnPostScreenInit();

    private T AddMissing<T>(string name) where T : Component, new()
    {
        CrashReporter.LogWarning($"Could not find {name} for screen, adding one...");
        return Node.Add<T>();
    }
}

/// <summary>The logic half of a screen. A flow can put another in its place for a while.</summary>
public abstract class BehaviourBase(Screen? ownerScreen = null)
{
    private CancellationTokenSource? visit;

    public Screen? OwnerScreen { get; set; } = ownerScreen;

    /// <summary>Begins before the screen comes in, and ends as soon as people leave it. What is answered later is dropped.</summary>
    public CancellationToken Visit => visit?.Token ?? new(canceled: true);

    /// <summary>
    /// What the screen shows of all that it can show, such as whose profile. Set before people come back to it. None where there is
    /// only one thing.
    /// </summary>
    public virtual object? Subject { get => null; set { } }

    /// <summary>How far people have gone on the screen, such as down a list. Set before it comes in: none for those who come anew.</summary>
    public virtual object? Place { get => null; set { } }

    public T? GetOwnerScreenAs<T>() where T : class => OwnerScreen as T;

    public virtual void OnScreenReady() { }

    public virtual void OnPreEnteringScreen(Screen? fromScreen) { }

    public virtual void OnPostEnteringScreen(Screen? fromScreen) { }

    public virtual void OnPreLeavingScreen(Screen? toScreen) { }

    public virtual void OnPostLeavingScreen(Screen? toScreen) { }

    /// <summary>Its button in the navigation bar was pressed while it is shown: what lies over it is to go.</summary>
    public virtual void OnChosenAgain() { }

    /// <summary>
    /// Asked by all that leads away, before anything moves: an editor says here what it has unsaved. What can be kept is kept,
    /// anything else is asked for, and what is unchanged goes without a word.
    /// </summary>
    /// <param name="appEnds">What is to be kept must be stored by the answer.</param>
    /// <returns>False when people stay.</returns>
    protected internal virtual Task<bool> MayLeave(bool appEnds) => Task.FromResult(true);

    internal void BeginVisit(Screen? fromScreen)
    {
        if (visit != null && IsOnlyAside(fromScreen?.ScreenId)) return;
        visit?.Cancel();
        visit = new();
    }

    internal void EndVisit(Screen? toScreen)
    {
        if (!IsOnlyAside(toScreen?.ScreenId)) visit?.Cancel();
    }

    /// <summary>Whoever goes to that screen comes back to this one as it is: the visit goes on meanwhile.</summary>
    protected internal virtual bool IsOnlyAside(string? screenId) => false;
}
