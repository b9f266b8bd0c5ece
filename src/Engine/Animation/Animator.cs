using System.Reflection;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Animation;

/// <summary>
/// Moves what stands below its node as the clips of its controller say. It runs once a frame, after the components'
/// updates and before their late updates.
/// </summary>
public sealed class Animator : Component
{
    private static readonly List<Animator> active = [];

    [Authored] private readonly Dictionary<(string, TrackKind, string), AnimatedValue> values = [];
    private readonly Dictionary<AnimationClip, AnimatedValue[]> bound = [];
    [Authored] private readonly Dictionary<string, float> floats = [];
    private readonly HashSet<string> triggers = [];
    [Authored] private AnimatorController? controller;
    private LayerPlayer[]? layers;

    public static IReadOnlyList<Animator> Active => active;

    /// <summary>Setting another one begins it anew; that shows in the next animation step.</summary>
    public AnimatorController? Controller
    {
        get => controller.OrNull();
        set
        {
            if (controller == value) return;
            controller = value;
            Restart();
        }
    }

    /// <summary>A disabled animator goes on where it was; else it begins anew.</summary>
    [Authored] public bool KeepsStateWhileDisabled { get; set; }

    /// <summary>Which bones the body's parts are.</summary>
    [Authored] public HumanRig? Rig { get; set; }

    public IReadOnlyList<AnimatorParameter> Parameters => Controller?.Parameters ?? [];

    /// <summary>A clip that is played by hand takes the controller's place.</summary>
    internal PlayedClip? Played { get; set; }

    public float GetFloat(string name) => floats.GetValueOrDefault(name);

    public void SetFloat(string name, float value) => floats[name] = value;

    /// <summary>Stays set until a transition takes it.</summary>
    public void SetTrigger(string name) => triggers.Add(name);

    /// <summary>Goes to the state at once, so many seconds into it. False when the layer has no such state.</summary>
    public bool Play(string state, int layer = 0, float time = 0)
    {
        var players = Layers();
        if (layer >= players.Length || players[layer].Layer.Find(state) is not { } found) return false;
        players[layer].Play(found, time);
        return true;
    }

    /// <summary>The state that plays, or that is being faded to.</summary>
    public StateInfo? GetState(int layer = 0) => Layers().ElementAtOrDefault(layer)?.State;

    public AnimationClip? GetClip(int layer = 0) => Layers().ElementAtOrDefault(layer)?.Clip;

    /// <summary>The bone of that part of the body, or null.</summary>
    public Node? GetBone(HumanBone bone) => Rig.OrNull()?.Description.BoneOf(bone) is { } name ? Node.Find(name) : null;

    /// <summary>Moves on by so many seconds and shows the pose at once, rig constraints included.</summary>
    public void Update(float seconds)
    {
        var rig = Node.Get<RigBuilder>();
        rig?.Restore();
        Step(seconds);
        rig?.Apply();
    }

    internal static void UpdateAll()
    {
        RigBuilder.RestoreAll();
        for (var i = 0; i < active.Count; i++)
        {
            try
            {
                active[i].Step(Clock.Delta);
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }
    }

    internal bool TakeTrigger(string name) => triggers.Remove(name);

    /// <summary>What the clip's tracks drive, in their order.</summary>
    internal AnimatedValue[] ValuesOf(AnimationClip clip)
    {
        if (bound.TryGetValue(clip, out var list) && list.Length == clip.Tracks.Count) return list;
        list = new AnimatedValue[clip.Tracks.Count];
        for (var i = 0; i < list.Length; i++)
        {
            var track = clip.Tracks[i];
            if (!values.TryGetValue((track.Path, track.Kind, track.Name), out var value))
            {
                values[(track.Path, track.Kind, track.Name)] = value = new(this, track.Path, track.Kind, track.Name);
                value.Begin();
            }
            list[i] = value;
        }
        return bound[clip] = list;
    }

    internal void Call(string method)
    {
        var isFound = false;
        foreach (var component in Node.Components.ToArray())
        {
            if (component.GetType().GetMethod(method, BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, []) is not { } target) continue;
            isFound = true;
            Guard.Run(() => target.Invoke(component, null));
        }
        if (!isFound) Log.Warning($"An event of {GetClip()?.Name} calls \"{method}\", which nothing on {Node.Name} has.");
    }

    protected internal override void OnEnabled() => active.Add(this);

    protected internal override void OnDisabled()
    {
        active.Remove(this);
        if (!KeepsStateWhileDisabled) Restart();
    }

    private void Restart()
    {
        layers = null;
        triggers.Clear();
    }

    private LayerPlayer[] Layers()
    {
        if (layers != null) return layers;
        if (Controller is not { } current) return [];
        layers = new LayerPlayer[current.Layers.Count];
        for (var i = 0; i < layers.Length; i++) layers[i] = new(this, current, i);
        foreach (var parameter in current.Parameters)
            if (parameter.Kind == ParameterKind.Float) floats.TryAdd(parameter.Name, parameter.Default);
        return layers;
    }

    private void Step(float seconds)
    {
        foreach (var value in values.Values) value.Begin();
        if (Played != null)
        {
            Played.Step(seconds);
            FinishLayer(1, isAdditive: false);
        }
        else
        {
            foreach (var layer in Layers())
            {
                layer.Update(seconds);
                layer.Evaluate();
                FinishLayer(layer.Layer.Weight, layer.Layer.IsAdditive);
            }
        }
        foreach (var value in values.Values) value.Write();
    }

    private void FinishLayer(float weight, bool isAdditive)
    {
        foreach (var value in values.Values) value.FinishLayer(weight, isAdditive);
    }
}
