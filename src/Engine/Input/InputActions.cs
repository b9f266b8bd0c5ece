using System.Numerics;
using Moxaris.Engine.Loop;

namespace Moxaris.Engine.Input;

public enum InputPhase { Disabled, Waiting, Started, Performed, Cancelled }

/// <summary>What an action listens to, as "&lt;Device&gt;/control", and the group of bindings it belongs to.</summary>
public readonly record struct InputBinding(string Path, string Group);

/// <summary>Bindings that are used together, and the devices without which they are of no use.</summary>
public sealed record ControlScheme(string Name, string Group, params string[] RequiredDevices);

/// <summary>
/// Something that the user can do, whatever the device. A button starts with the press, is performed when it was held
/// long enough, and is cancelled by the release. A value is performed at every change.
/// </summary>
public sealed class InputAction(string name, bool isButton, float holdSeconds = 0, params InputBinding[] bindings)
{
    private float held;
    private bool isFresh;

    public event Action<InputAction>? Started;

    public event Action<InputAction>? Performed;

    public event Action<InputAction>? Cancelled;

    public string Name => name;

    public Guid Id { get; init; } = Guid.NewGuid();

    public IReadOnlyList<InputBinding> Bindings => bindings;

    public InputPhase Phase { get; private set; }

    /// <summary>A button's is 1 on both axes while it is held.</summary>
    public Vector2 Value { get; private set; }

    internal void Enable()
    {
        if (Phase == InputPhase.Disabled) (Phase, isFresh) = (InputPhase.Waiting, true);
    }

    internal void Disable()
    {
        if (Phase is InputPhase.Started or InputPhase.Performed) Enter(InputPhase.Cancelled);
        (Phase, Value) = (InputPhase.Disabled, Vector2.Zero);
    }

    internal void Update(InputActionSet set)
    {
        if (Phase == InputPhase.Disabled) return;
        var before = Value;
        Value = Vector2.Zero;
        foreach (var binding in bindings)
        {
            if (!set.Uses(binding) || InputControl.Read(binding.Path) is not { } value || value == Vector2.Zero) continue;
            Value = value;
            break;
        }
        if (isButton) UpdateButton();
        else if (Value != before || isFresh && Value != Vector2.Zero) UpdateValue();
        isFresh = false;
    }

    private void UpdateButton()
    {
        if (Value == Vector2.Zero)
        {
            if (Phase is InputPhase.Started or InputPhase.Performed) Enter(InputPhase.Cancelled);
            return;
        }
        if (Phase is InputPhase.Waiting or InputPhase.Cancelled)
        {
            held = 0;
            Enter(InputPhase.Started);
        }
        else
        {
            held += Clock.UnscaledDelta;
        }
        if (Phase == InputPhase.Started && held >= holdSeconds) Enter(InputPhase.Performed);
    }

    private void UpdateValue()
    {
        if (Phase is InputPhase.Waiting or InputPhase.Cancelled) Enter(InputPhase.Started);
        Enter(Value == Vector2.Zero ? InputPhase.Cancelled : InputPhase.Performed);
    }

    private void Enter(InputPhase phase)
    {
        Phase = phase;
        var listeners = phase switch { InputPhase.Started => Started, InputPhase.Performed => Performed, _ => Cancelled };
        if (listeners != null) Guard.Run(() => listeners(this));
    }
}

/// <summary>The actions of one part of the program. They follow the devices while the set is enabled.</summary>
public sealed class InputActionSet(IReadOnlyList<InputAction> actions, params ControlScheme[] schemes) : IDisposable
{
    private static readonly List<InputActionSet> enabled = [];

    public IReadOnlyList<InputAction> Actions => actions;

    public IReadOnlyList<ControlScheme> Schemes => schemes;

    /// <summary>Only bindings of this group count; null lets all count.</summary>
    public string? BindingGroup { get; set; }

    /// <summary>Only these devices count, by names such as "Mouse"; null lets all count.</summary>
    public IReadOnlyList<string>? Devices { get; set; }

    public IEnumerable<InputBinding> Bindings => actions.SelectMany(action => action.Bindings);

    public InputAction? Find(string nameOrId) =>
        actions.FirstOrDefault(action => action.Name == nameOrId || action.Id.ToString() == nameOrId);

    public void Enable()
    {
        if (!enabled.Contains(this)) enabled.Add(this);
        foreach (var action in actions) action.Enable();
    }

    public void Disable()
    {
        enabled.Remove(this);
        foreach (var action in actions) action.Disable();
    }

    public void Dispose() => Disable();

    internal static void UpdateAll()
    {
        for (var s = enabled.Count - 1; s >= 0; s--)
            for (var i = 0; s < enabled.Count && i < enabled[s].Actions.Count; i++) enabled[s].Actions[i].Update(enabled[s]);
    }

    internal static void Reset() => enabled.Clear();

    internal bool Uses(InputBinding binding) =>
        (BindingGroup == null || BindingGroup == binding.Group)
        && (Devices == null || Devices.Any(device => binding.Path.StartsWith($"<{device}>", StringComparison.Ordinal)));
}

/// <summary>The controls that bindings can name.</summary>
internal static class InputControl
{
    private static readonly Dictionary<string, Func<Vector2?>> readers = new()
    {
        ["<Mouse>/leftButton"] = () => Pressed(Mouse.IsHeld(MouseButton.Left)),
        ["<Mouse>/rightButton"] = () => Pressed(Mouse.IsHeld(MouseButton.Right)),
        ["<Mouse>/position"] = () => Mouse.Position,
        ["<Touchscreen>/primaryTouch/press"] = () => Pressed(Touches.All.Count > 0 && Mouse.IsHeld()),
        ["<Touchscreen>/primaryTouch/position"] = () => Touches.All.Count > 0 ? Mouse.Position : null,
    };

    public static Vector2? Read(string path) => readers.TryGetValue(path, out var read) ? read() : null;

    private static Vector2 Pressed(bool isPressed) => isPressed ? Vector2.One : Vector2.Zero;
}
