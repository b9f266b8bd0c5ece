namespace Moxaris.UI.Gestures;

/// <summary>Something that fingers can do, looked for in every frame.</summary>
public interface IGesture
{
    string Name { get; }

    /// <param name="values">How far it went since the last frame; null when the gesture has no measure.</param>
    bool IsGestureDetected(out List<float>? values);
}

/// <summary>Tells screens about swipes, and about two fingers that turn, move or pinch.</summary>
public sealed class GestureTracker : Component
{
    private readonly List<IGesture> gestures = [new SwipeLeft(), new SwipeRight(), new SwipeDown(), new RotateGesture(), new PanGesture(), new ZoomGesture()];

    /// <summary>Gets the gesture's name and its values.</summary>
    public event Action<string, List<float>?>? GestureAction;

    protected override void OnCreated() => ServiceManager.RegisterSelf(this);

    protected override void OnUpdate()
    {
        foreach (var gesture in gestures)
            if (gesture.IsGestureDetected(out var values)) GestureAction?.Invoke(gesture.Name, values);
    }
}
