namespace Moxaris.UI.Gestures;

/// <summary>The side to which a panel grows.</summary>
public enum Direction { Up, Down, Right, Left }

/// <summary>A panel that rests at one of several sizes. Its states are ordered by size.</summary>
public interface IExpandablePanel<TState>
{
    /// <summary>Between two neighbouring states, the smaller one first.</summary>
    delegate void TransitionStartedHandler(TState fromState, TState toState);

    /// <summary>0 is the size of the first state, 1 that of the second.</summary>
    delegate void TransitionUpdatedHandler(TState fromState, TState toState, float lerp);

    delegate void TransitionEndedHandler(TState state);

    TState State { get; }

    TState MinState { get; }

    TState MaxState { get; }

    /// <summary>Whether some states can't be reached.</summary>
    bool IsLocked { get; }

    float Size { get; }

    bool IsTransitioning { get; }

    float StateSize { get; }

    float MinStateSize { get; }

    float MaxStateSize { get; }

    event TransitionStartedHandler? TransitionStarted;

    event TransitionUpdatedHandler? TransitionUpdated;

    event TransitionEndedHandler? TransitionEnded;

    void SetState(TState state, bool smoothTransition = true);

    void SetStateSize(TState state, float size, bool transitionToState = false);

    float GetStateSize(TState state);

    void Lock(TState minState, TState maxState, bool smoothTransition = true);

    void Unlock();

    void LockMin(TState minState, bool smoothTransition = true);

    void LockMax(TState maxState, bool smoothTransition = true);
}

/// <summary>
/// Follows the finger between its sizes, gives way beyond the outer ones, and glides to the nearest when it is let go,
/// or to the next one after a flick.
/// </summary>
public sealed class ExpandablePanel : Component, IExpandablePanel<int>
{
    /// <summary>So near to its goal, a glide is over.</summary>
    private const float arrived = 1;

    /// <summary>Without one the panel doesn't move at all.</summary>
    [Authored] public DragInputHandler? dragHandler;
    [Authored] public bool enableInput = true;
    [Authored] public Direction direction;
    [Authored] public bool transitionOnAwake = true;

    /// <summary>How far it can be dragged beyond the smallest and the largest state.</summary>
    [Authored] public float minElasticity, maxElasticity;
    [Authored] public float transitionSmoothTime = 0.15f;

    /// <summary>From this speed on, in units a second, letting go is a flick.</summary>
    [Authored] public float minSpeedForSwap = 1000;

    [Authored] private List<float> states = [];
    private int targetState;
    private float velocity;
    private bool initialized;

    public event IExpandablePanel<int>.TransitionStartedHandler? TransitionStarted;

    public event IExpandablePanel<int>.TransitionUpdatedHandler? TransitionUpdated;

    public event IExpandablePanel<int>.TransitionEndedHandler? TransitionEnded;

    /// <summary>The sizes, smallest first.</summary>
    public IReadOnlyList<float> States { get => states; set => states = [.. value.Distinct().Order()]; }

    public int State { get; private set; }

    public int MinState { get; private set; }

    public int MaxState { get; private set; }

    public bool IsLocked => MinState != 0 || MaxState + 1 != states.Count;

    public float Size { get; private set; }

    public bool IsTransitioning { get; private set; }

    public float StateSize => GetStateSize(Math.Max(Math.Min(State, MaxState), MinState));

    public float MinStateSize => GetStateSize(MinState);

    public float MaxStateSize => GetStateSize(MaxState);

    private int Axis => direction is Direction.Up or Direction.Down ? 1 : 0;

    private int Way => direction is Direction.Up or Direction.Right ? 1 : -1;

    public float GetStateSize(int state) => Has(state) ? states[state] : 0;

    public void SetState(int state, bool smoothTransition = true)
    {
        if (!Initialize() || state < MinState || state > MaxState) return;
        // Stored in both cases, or the panel would slide back to its last goal.
        targetState = state;
        if (smoothTransition)
        {
            StartTransition(state);
            return;
        }
        (State, velocity) = (state, 0);
        Apply(GetStateSize(state));
        StopTransition(state);
    }

    public void SetStateSize(int state, float size, bool transitionToState = false)
    {
        if (!Has(state)) return;
        states[state] = size;
        Normalize();
        if (!transitionToState) return;
        StopTransition(State);
        SetState(State);
    }

    /// <summary>The range of states that can be reached still has to be widened, by a lock or unlock.</summary>
    public void AddState(float size, int? insertAtState = null, bool doTransition = true)
    {
        states.Insert(insertAtState ?? states.Count, size);
        Normalize();
        if (doTransition) CheckForTransition();
    }

    /// <inheritdoc cref="AddState"/>
    public void RemoveState(int state, bool doTransition = true)
    {
        if (!Has(state)) return;
        states.RemoveAt(state);
        if (doTransition) CheckForTransition();
    }

    public void RemoveStateBySize(float size)
    {
        RemoveState(states.IndexOf(size), doTransition: false);
        CheckForTransition();
    }

    public void Lock(int minState, int maxState, bool smoothTransition = true)
    {
        if (Has(maxState)) MaxState = maxState;
        if (minState >= 0 && minState <= MaxState) MinState = minState;
        if (State < MinState) SetState(MinState, smoothTransition);
        else if (State > MaxState) SetState(MaxState, smoothTransition);
    }

    public void Unlock() => (MinState, MaxState) = (0, states.Count - 1);

    public void LockMin(int minState, bool smoothTransition = true) => Lock(minState, MaxState, smoothTransition);

    public void LockMax(int maxState, bool smoothTransition = true) => Lock(MinState, maxState, smoothTransition);

    protected override void OnCreated()
    {
        if (Initialize() && transitionOnAwake) CheckForTransition();
    }

    protected override void OnUpdate()
    {
        if (dragHandler == null || states.Count == 0) return;
        if (enableInput && dragHandler.PointerDown) FollowDrag();
        else if (enableInput && dragHandler.PointerReleased) Release();
        else if (IsTransitioning) Glide();
        if (IsTransitioning) UpdateState();
    }

    private bool Initialize()
    {
        if (initialized) return true;
        if (Node.Rect is not { } rect)
        {
            CrashReporter.LogError("The ExpandablePanel component needs a RectTransform component to work");
            return false;
        }
        Normalize();
        Size = rect.Size[Axis];
        Unlock();
        State = StateFor(Size);
        return initialized = true;
    }

    private void Normalize() => States = states;

    private bool Has(int state) => state >= 0 && state < states.Count;

    // The largest state that is not above the size, or the one below the smallest.
    private int StateFor(float size)
    {
        if (states.Count == 0) return 0;
        var state = MinState - 1;
        while (state < MaxState && GetStateSize(state + 1) <= size) state++;
        return state;
    }

    private int NearerOf(int state) => Size - GetStateSize(state) >= GetStateSize(state + 1) - Size ? state + 1 : state;

    private void StartTransition(int state)
    {
        IsTransitioning = true;
        TransitionStarted?.Invoke(state, state + 1);
    }

    private void StopTransition(int state)
    {
        IsTransitioning = state != targetState;
        TransitionEnded?.Invoke(state);
    }

    private void CheckForTransition()
    {
        if (Size == StateSize) return;
        State = targetState = StateFor(Size);
        if (State < MinState) targetState = MinState;
        else if (State < MaxState) targetState = NearerOf(State);
        StartTransition(State);
    }

    private void Apply(float size)
    {
        Size = size;
        Node.Rect!.SetSize(Axis, size);
    }

    private void FollowDrag()
    {
        var step = dragHandler!.DragDelta[Axis] * Way;
        var (low, high) = (MinStateSize, MaxStateSize);
        if (step < 0) step *= GiveWay(low - Size, minElasticity);
        else step *= GiveWay(Size - high, maxElasticity);
        Apply(Math.Min(Math.Max(Size + step, low - minElasticity), high + maxElasticity));
        if (IsTransitioning || Size == StateSize) return;
        State = StateFor(Size);
        StartTransition(State);
    }

    // The further it is stretched, the less it follows.
    private static float GiveWay(float beyond, float elasticity) =>
        elasticity == 0 || beyond <= 0 ? 1 : 1 - Math.Min(beyond / elasticity, 1);

    private void Release()
    {
        velocity = dragHandler!.ReleaseVelocity[Axis] * Way;
        if (Size == StateSize)
        {
            State = targetState = StateFor(Size);
            if (IsTransitioning) StopTransition(State);
            return;
        }
        IsTransitioning = true;
        var state = StateFor(Size);
        if (state < MinState) targetState = MinState;
        else if (state >= MaxState) targetState = MaxState;
        else if (MathF.Abs(velocity) >= minSpeedForSwap) targetState = velocity >= 0 ? state + 1 : state;
        else targetState = NearerOf(state);
        if (targetState != State) StartTransition(targetState);
    }

    private void Glide()
    {
        var goal = GetStateSize(targetState);
        var size = VectorMath.SmoothDamp(Size, goal, ref velocity, transitionSmoothTime, Clock.Delta);
        if (MathF.Abs(goal - size) >= arrived)
        {
            Apply(size);
            return;
        }
        Apply(goal);
        (velocity, State) = (0, targetState);
        StopTransition(targetState);
    }

    // Tells of each state that the size has crossed, and how far it is to the next.
    private void UpdateState()
    {
        var state = StateFor(Size);
        if (minElasticity == 0 && Size == MinStateSize)
        {
            StopTransition(MinState);
            return;
        }
        if (state != State)
        {
            var crossed = Math.Max(state, State);
            State = state;
            StopTransition(crossed);
            if (maxElasticity != 0 || state < MaxState) StartTransition(state);
        }
        if (IsTransitioning) ReportProgress();
    }

    private void ReportProgress()
    {
        if (State < MinState) Report(MinState - 1, MinStateSize - Size, minElasticity);
        else if (State < MaxState) Report(State, Size - GetStateSize(State), GetStateSize(State + 1) - GetStateSize(State));
        else Report(MaxState, Size - MaxStateSize, maxElasticity);

        void Report(int from, float passed, float whole) =>
            TransitionUpdated?.Invoke(from, from + 1, whole != 0 ? Math.Clamp(passed / whole, 0, 1) : passed > 0 ? 1 : 0);
    }
}
