/*
 * Leads from one screen to the next, with no more than one transition running at a time. The
 * public ways in end in the private TransitionTo, which asks the present screen whether it may be
 * left, has Prepare find or make the next one, lets HandOver record the step in the history and
 * leaves animations, callbacks and parking to Change. Screens are made under the ScreenPool layer,
 * move to a visible layer when entered and go back to the pool when left. InitializeScreenService
 * has to run first; until then transitions wait frame by frame.
 */
using System.Numerics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Resources;

namespace Moxaris.UI;

/// <inheritdoc cref="IScreenService"/>
public sealed class ScreenService(ScreenComponents screenComponents, Action<string, string>? newScreenView = null) : IScreenService
{
    private readonly TransitionService transitionService = new();
    private readonly ScreensConfig screensConfig = screenComponents.screensConfig;
    private readonly Canvas? screenCanvas = screenComponents.screenCanvas;
    private readonly Graphic? transitionBackground = screenComponents.transitionBackground;
    private readonly Dictionary<string, ScreenConfig> registeredScreens = [];
    /// <summary>
    /// Makings by screen id, so that callers who come meanwhile share one. Finished tasks may stay
    /// here, since Prepare only heeds those still running.
    /// </summary>
    private readonly Dictionary<string, Task<Screen?>> preparing = [];
    private readonly ScreenHistory history = new();
    /// <summary>
    /// While hasLeave is set, MayLeave says yes without asking and ChosenWays doesn't count.
    /// </summary>
    private bool initialized, hasLeave, isGoingBack;
    /// <summary>
    /// Begins completed, so that the first MayLeave puts its question.
    /// </summary>
    private Task<bool> asking = Task.FromResult(true);
    /// <summary>
    /// The key under which ActiveScreens holds the present screen; it changes only once a
    /// transition is through.
    /// </summary>
    private ScreenLayer activeLayer = ScreenLayer.NormalScreen;

    /// <summary>Everything that was made and not given up since.</summary>
    public Dictionary<string, Screen> ScreensInstances { get; } = [];

    public Dictionary<ScreenLayer, Node> ScreenLayers { get; } = [];

    /// <summary>The screen that was entered last on each layer; it may be parked or destroyed by now.</summary>
    public Dictionary<ScreenLayer, Screen> ActiveScreens { get; } = [];

    public bool IsInTransition { get; private set; }

    /// <summary>
    /// Changes at the start of Change, before the animations, whereas ActiveScreens follows after
    /// them. In between the two name different screens.
    /// </summary>
    public string CurrentScreenId { get; private set; } = "";

    public string PreviousScreenId => history.Before.ScreenId;

    /// <summary>
    /// Goes up for each transition that gets past the question, even if the screen turns out to be
    /// the present one or can't be made. Those within LeaveBy don't count.
    /// </summary>
    public int ChosenWays { get; private set; }

    /// <summary>
    /// Without a living screen or a behaviour this is the default token, which is never cancelled.
    /// </summary>
    public CancellationToken Visit => ScreensInstances.GetValueOrDefault(CurrentScreenId).OrNull()?.Behaviour?.Visit ?? default;

    public event Action<IScreen>? OnScreenEnter;

    public event Action<IScreen>? OnScreenEnterStarted;

    /// <summary>
    /// Null before initialization, without a canvas, or once the layer is destroyed; no screen can
    /// be made then.
    /// </summary>
    private Node? Pool => ScreenLayers.GetValueOrDefault(ScreenLayer.ScreenPool).OrNull();

    public void InitializeScreenService()
    {
        if (!screenCanvas.IsAlive()) CrashReporter.LogError("Could not create layer, ScreenCanvas is invalid.");
        else
            foreach (var layer in Enum.GetValues<ScreenLayer>()) ScreenLayers[layer] = CreateLayer(layer, screenCanvas);
        // Add throws on a name that is there already, so each screenName may occur only once in
        // the config.
        foreach (var config in screensConfig.Configs) registeredScreens.Add(config.screenName, config);
        initialized = true;
    }

    /// <summary>
    /// Asks once for the whole way and then runs it, however many transitions it holds. False means
    /// that the visit was over or the screen refused, and that the way wasn't begun.
    /// </summary>
    public async Task<bool> LeaveBy(Func<Task> way, CancellationToken visit = default)
    {
        // Waiting comes before asking, so that the question goes to the screen that has arrived
        // and not to the one on its way out.
        await UntilAtRest();
        if (visit.IsCancellationRequested || !await MayLeave(null)) return false;
        // The same answer may have let people go where they were about to.
        await UntilAtRest();
        if (visit.IsCancellationRequested) return false;
        hasLeave = true;
        try
        {
            await way();
        }
        finally
        {
            hasLeave = false;
        }
        return true;
    }

    public Task<bool> MayEnd() => MayLeave(null, appEnds: true);

    /// <summary>
    /// Ends the visit with no next screen; the node stays where it is and CurrentScreenId keeps its
    /// value.
    /// </summary>
    public void Leave()
    {
        if (ScreensInstances.GetValueOrDefault(CurrentScreenId).OrNull() is { } current) BeginLeaving(current, null);
    }

    /// <summary>
    /// A layer that was left for another still names its parked screen here, so being listed isn't
    /// enough: it must also be active in the hierarchy.
    /// </summary>
    public bool GetScreenActiveInAnyLayer(string id) =>
        ActiveScreens.Values.Any(screen => screen.IsAlive() && screen.Node.IsActiveInHierarchy && screen.ScreenId == id);

    /// <summary>
    /// The class name of T serves as the id, so the screen must be registered under it.
    /// </summary>
    public Task TransitionTo<T>(TransitionType transition = TransitionType.Fade, Action<T>? prepare = null, TransitionType? leaving = null,
        ScreenLayer layer = ScreenLayer.NormalScreen, Color background = default) where T : Screen =>
        TransitionTo(typeof(T).Name, background, transition, leaving ?? transition, layer, screen => prepare?.Invoke((T)screen));

    public Task TransitionTo(string newScreenId, TransitionType transitionType = TransitionType.Fade, ScreenLayer inScreenLayer = ScreenLayer.NormalScreen) =>
        TransitionTo(newScreenId, Color.Clear, transitionType, transitionType, inScreenLayer);

    public Task TransitionTo(string newScreenId, Color backgroundColor, TransitionType transitionType = TransitionType.Fade,
        ScreenLayer inScreenLayer = ScreenLayer.NormalScreen) =>
        TransitionTo(newScreenId, backgroundColor, transitionType, transitionType, inScreenLayer);

    public Task TransitionTo(string newScreenId, TransitionType inTransitionType,
        TransitionType outTransitionType, ScreenLayer inScreenLayer = ScreenLayer.NormalScreen) =>
        TransitionTo(newScreenId, Color.Clear, inTransitionType, outTransitionType, inScreenLayer);

    public async Task GoBack(TransitionType transition = TransitionType.Fade, TransitionType? leaving = null)
    {
        // Whoever came by mistake is back as soon as the screen has come. On the way back, a second press is none.
        if (!isGoingBack) await UntilAtRest();
        // A press during the way back doesn't wait above and ends here, as does one that finds a
        // new transition begun after its wait.
        if (IsInTransition) return;
        isGoingBack = true;
        try
        {
            // Read after the wait, since the transition that has just ended changed the history,
            // and kept in a local, since HandOver changes it again before it runs the action
            // below.
            var before = history.Before;
            await TransitionTo(before.ScreenId, Color.Clear, transition, leaving ?? transition, ScreenLayer.NormalScreen, screen =>
            {
                // The screen shows again what it showed then, such as the same profile, and not
                // what it was given last.
                if (before.Subject != null) screen.Behaviour!.Subject = before.Subject;
            });
        }
        finally
        {
            isGoingBack = false;
        }
    }

    public async Task PassThrough(Func<Task> way)
    {
        history.BeginPassing();
        try
        {
            await way();
        }
        finally
        {
            history.EndPassing();
        }
    }

    public Task Prepare<T>() where T : Screen => Prepare(typeof(T).Name);

    /// <summary>
    /// Makes the screen if there is none, which may push another out of the pool. A screen of
    /// another type gives null.
    /// </summary>
    public T? GetScreen<T>() where T : Screen => FindOrMakeScreen(typeof(T).Name) as T;

    public IScreen? GetScreen(string screenId) => FindOrMakeScreen(screenId);

    /// <summary>
    /// Never makes one, and gives null for a screen that is being shown, because that one hangs
    /// under its own layer.
    /// </summary>
    public IScreen? GetScreenFromScreenPool(string screenId) => FindInPool(screenId);

    public void DestoryScreenAndResetState(string screenId)
    {
        // ActiveScreens may go on holding the destroyed screen, which is why its readers check
        // with IsAlive or OrNull.
        if (ScreensInstances.Remove(screenId, out var screen)) screen.OrNull()?.Node.Destroy();
    }

    private async Task TransitionTo(string id, Color background, TransitionType inType,
        TransitionType outType, ScreenLayer layer, Action<Screen>? prepare = null)
    {
        while (!initialized) await Waits.NextFrame();
        // Checked again after the question, because another transition may have begun while the
        // user was thinking. Whoever comes during a transition is dropped, not queued.
        if (IsInTransition || (CurrentScreenId != id && !await MayLeave(id)) || IsInTransition) return;
        IsInTransition = true;
        if (!hasLeave) ChosenWays++;
        KeyFocus.WaitWhile(() => IsInTransition);
        try
        {
            if (transitionBackground.IsAlive()) transitionBackground.Color = background;
            var current = ActiveScreens.GetValueOrDefault(activeLayer).OrNull();
            // Taken anew from what is really there. If the current screen was destroyed, this
            // becomes empty, and a call for the same id makes it again instead of ending below.
            CurrentScreenId = current?.ScreenId ?? "";
            if (CurrentScreenId == id)
            {
                // Without a Subject there is nothing else to show, and prepare isn't run.
                if (current?.Behaviour?.Subject != null) ShowAnother(current, prepare);
                return;
            }
            // The present screen stays untouched until the next one exists, so a failure here
            // leaves the user where they were.
            if (await Prepare(id) is not { } next) return;
            // Only started here; Change awaits it together with the entering one, so that both run
            // side by side.
            var leaving = current.IsAlive() ? transitionService.DoTransitionOut(current, outType) : Task.CompletedTask;
            HandOver(current, next, prepare);
            await Change(current, next, id, leaving, inType, layer);
        }
        finally
        {
            IsInTransition = false;
        }
    }

    private Task UntilAtRest() => IsInTransition ? Waits.Until(() => !IsInTransition, ServiceManager.Ended) : Task.CompletedTask;

    private Task<bool> MayLeave(string? toScreen, bool appEnds = false)
    {
        if (hasLeave || ActiveScreens.GetValueOrDefault(activeLayer).OrNull()?.Behaviour is not { } behaviour || behaviour.IsOnlyAside(toScreen))
            return Task.FromResult(true);
        // Whoever wants to lead away meanwhile gets the same answer.
        return asking.IsCompleted ? asking = Ask() : asking;

        async Task<bool> Ask()
        {
            // Stays true unless the behaviour says otherwise, so that a question that fails within
            // the guard holds nobody back.
            var goes = true;
            // Whoever pressed "Save" just before isn't asked about what it saves.
            if (KeyFocus.IsClickDue) await Waits.Until(() => !KeyFocus.IsClickDue);
            await CrashReporter.GuardAsync(async () => goes = await behaviour.MayLeave(appEnds));
            return goes;
        }
    }

    private async Task Change(Screen? current, Screen next, string id, Task leaving, TransitionType inType, ScreenLayer layer)
    {
        CurrentScreenId = id;
        // What it had over others is gone before the next one says what it wants.
        CrashReporter.Guard(() => current?.Behaviour?.EndVisit(next));
        CrashReporter.Guard(() => OnScreenEnterStarted?.Invoke(next));
        next.Node.IsActive = true;
        Place(next, layer);
        var entering = transitionService.DoTransitionIn(next, inType);
        // This calls EndVisit a second time for the same visit, so behaviours must bear the
        // repetition.
        if (current != null) BeginLeaving(current, next);
        // Keys begin anew on each screen.
        Pointers.Selected = null;
        BeginEntering(next, current);
        await Task.WhenAll(leaving, entering);
        // The app was started anew meanwhile, and others have taken over.
        if (!next.IsAlive()) return;

        if (current.IsAlive())
        {
            Park(current);
            CrashReporter.Guard(() => current.OnPostLeavingScreen(next));
        }
        CrashReporter.Guard(() => next.OnPostEnteringScreen(current));
        // Only now does the next screen count as the one to leave. The entry of a layer left
        // behind stays as it was.
        ActiveScreens[layer] = next;
        activeLayer = layer;
        if (transitionBackground.IsAlive()) transitionBackground.Color = Color.Clear;
        newScreenView?.Invoke(ScreenEventTypes.ScreenView, id);
        CrashReporter.Guard(() => OnScreenEnter?.Invoke(next));
    }

    private void HandOver(Screen? current, Screen next, Action<Screen>? prepare)
    {
        // ShowAnother passes the same screen twice, so the history must be told of leaving before
        // prepare swaps the Subject, and of entering after it.
        if (current != null) history.Leave(current);
        CrashReporter.Guard(() => prepare?.Invoke(next));
        var place = history.Enter(next);
        if (next.Behaviour is { } behaviour) behaviour.Place = place;
    }

    /// <summary>From one profile to another, for instance: the screen is left and entered, but stays where it is.</summary>
    private void ShowAnother(Screen screen, Action<Screen>? prepare)
    {
        // Kept before HandOver overwrites it. From subject A to B the screen is left and entered;
        // from A to A it ends after the history was told. No animation runs and no enter event is
        // raised.
        var shown = screen.Behaviour!.Subject;
        HandOver(screen, screen, prepare);
        if (Equals(shown, screen.Behaviour.Subject)) return;
        BeginLeaving(screen, screen);
        CrashReporter.Guard(() => screen.OnPostLeavingScreen(screen));
        BeginEntering(screen, screen);
        CrashReporter.Guard(() => screen.OnPostEnteringScreen(screen));
    }

    private static void BeginEntering(Screen next, Screen? current)
    {
        next.Behaviour?.BeginVisit(current);
        CrashReporter.Guard(() => next.OnPreEnteringScreen(current));
    }

    private static void BeginLeaving(Screen current, Screen? next)
    {
        // The visit is already over when OnPreLeavingScreen runs.
        CrashReporter.Guard(() => current.Behaviour?.EndVisit(next));
        CrashReporter.Guard(() => current.OnPreLeavingScreen(next));
    }

    private Task<Screen?> Prepare(string id)
    {
        if (preparing.GetValueOrDefault(id) is { IsCompleted: false } begun) return begun;
        // An unknown id or a missing pool goes this way too, since FindOrMakeScreen reports the
        // error and gives null.
        if (Pool == null || ScreensInstances.GetValueOrDefault(id).IsAlive() || !registeredScreens.TryGetValue(id, out var config))
            return Task.FromResult(FindOrMakeScreen(id));
        return preparing[id] = Make(id, config);
    }

    /// <summary>A new screen takes a frame for its template and one for itself; what it does on entering comes last.</summary>
    private async Task<Screen?> Make(string id, ScreenConfig config)
    {
        // Loaded ahead for MakeScreen, which asks for the same path a frame later.
        BuiltInResources.Load<Screen>(config.GetTemplatePath);
        await Waits.NextFrame();
        // The app may be started anew meanwhile.
        var made = Pool == null ? null : FindOrMakeScreen(id);
        await Waits.NextFrame();
        return made.OrNull();
    }

    private Screen? FindOrMakeScreen(string id)
    {
        if (ScreensInstances.GetValueOrDefault(id).OrNull() is { } known)
        {
            Log.Info("[ScreenService] screen already created: " + id);
            return known;
        }
        if (FindInPool(id) is { } pooled) return pooled;
        if (Pool is not { } pool)
        {
            CrashReporter.LogError($"The the ScreenPool layer was not found while trying to start instantiating screen: '{id}'.");
            return null;
        }
        // Room is made beforehand: with a threshold of 1, trimming afterwards would take the new
        // screen itself.
        TrimPool(pool);
        var made = MakeScreen(id, pool);
        if (made == null)
            CrashReporter.LogError($"The Screen '{id}'was not found in the ScreenPool nor in the Supported Screens and it could not be instantiated.");
        return made;
    }

    private Screen? FindInPool(string id)
    {
        // Walks over a copy, because Remove destroys children on the way.
        foreach (var child in Pool?.Children.ToArray() ?? [])
        {
            if (child.Get<Screen>() is not { } screen) Remove(child);
            else if (screen.ScreenId == id) return screen;
        }
        return null;
    }

    private void TrimPool(Node pool)
    {
        if (screensConfig.ScreenPoolThreshold == 0) return;
        // Leaves one place free. With a threshold of 3 and 4 children, two go, and the new screen
        // makes it 3 again.
        while (pool.Children.Count >= screensConfig.ScreenPoolThreshold)
        {
            var oldest = pool.Children[0];
            if (oldest.Get<Screen>() is not { } screen)
            {
                Remove(oldest);
                // The count has to fall before the loop looks again, or the same child would come
                // up forever.
                oldest.DestroyImmediate();
                continue;
            }
            var id = screen.ScreenId;
            ScreensInstances.Remove(id);
            // A layer left earlier may still name this parked screen; entries that are already
            // dead go along with it.
            foreach (var (layer, active) in ActiveScreens.ToArray())
                if (!active.IsAlive() || active.ScreenId == id) ActiveScreens.Remove(layer);
            oldest.DestroyImmediate();
            Log.Info($"[ScreenService] {id}' was removed from the ScreenPool.");
        }
    }

    private static void Remove(Node stranger)
    {
        CrashReporter.LogError($"The ScreenPool layer had a child that was not a screen, it was cleaned up: {stranger.Name}");
        stranger.Destroy();
    }

    private Screen? MakeScreen(string id, Node layer)
    {
        if (!registeredScreens.TryGetValue(id, out var config))
        {
            CrashReporter.LogError($"The Screen '{id}' was not found in the Supported Screens.");
            return null;
        }
        Log.Info("[ScreenService] try to instantiate " + config.screenName);
        if (BuiltInResources.Load<Screen>(config.GetTemplatePath) is not { } template)
        {
            CrashReporter.LogError($"Screen {config.screenName} was not found");
            CrashReporter.LogError($"The Screen was not instantiated: '{id}'.");
            return null;
        }
        var screen = template.Node.Copy(name: template.Node.Name).Get<Screen>()!;
        Log.Info("[ScreenService] the screen was created: " + screen.screenName);
        screen.Node.SetParent(layer);
        var rect = screen.RectTransform;
        // Until now the screen's canvas was a root and fitted itself to the display.
        (rect.Pivot, rect.AnchorMin, rect.AnchorMax) = (template.RectTransform.Pivot, template.RectTransform.AnchorMin, template.RectTransform.AnchorMax);
        (rect.OffsetMin, rect.OffsetMax, screen.Node.LocalRotation, screen.Node.LocalScale) = (Vector2.Zero, Vector2.Zero, Quaternion.Identity, Vector3.One);
        // Kept under the config's name, while FindInPool and TrimPool go by ScreenId, so the two
        // must agree. It is entered before OnScreenReady, so that a callback asking for this id
        // gets this screen and not a second one.
        ScreensInstances[id] = screen;
        CrashReporter.Guard(screen.OnScreenReady);
        return screen;
    }

    private void Place(Screen screen, ScreenLayer layer)
    {
        var parent = ScreenLayers.GetValueOrDefault(layer).OrNull();
        if (parent == null)
            CrashReporter.LogError($"Screen layer '{layer}' could not be found. Using ScreenCanvas as default screen parent for '{screen.ScreenId}'.");
        screen.Node.SetParent(parent ?? screenCanvas?.Node);
        // Behind whatever the layer holds already, such as the screen that is leaving.
        screen.Node.MoveLast();
    }

    private void Park(Screen screen)
    {
        screen.Node.IsActive = false;
        if (Pool == null) CrashReporter.LogError($"ScreenPool layer could not be found. Screen parent set to ScreenCanvas for '{screen.Node.Name}'.");
        // Under the canvas it is no longer found by FindInPool, but still through
        // ScreensInstances.
        screen.Node.SetParent(Pool ?? screenCanvas?.Node);
    }

    private static Node CreateLayer(ScreenLayer layer, Canvas canvas)
    {
        // The pool is inactive as a whole, so a newly made screen doesn't show although its own
        // node may be active.
        var node = new Node(layer.ToString(), canvas.Node, active: layer != ScreenLayer.ScreenPool);
        node.Add<RectTransform>().Fill();
        return node;
    }
}
