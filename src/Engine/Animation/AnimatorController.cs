using Moxaris.Engine.Objects;
using Newtonsoft.Json;

namespace Moxaris.Engine.Animation;

public enum ParameterKind { Float, Trigger }

public sealed record AnimatorParameter(string Name, ParameterKind Kind, float Default = 0);

/// <summary>
/// Leads to another state as soon as everything that it asks for holds: its trigger is set, the clip has run so many
/// rounds, a float stands above or below a limit.
/// </summary>
public sealed record StateTransition(string Target)
{
    public string? Trigger { get; init; }

    /// <summary>In rounds of the clip; 0.9 is shortly before its end.</summary>
    public float? ExitTime { get; init; }

    public string? Parameter { get; init; }

    public float? Above { get; init; }

    public float? Below { get; init; }

    /// <summary>Seconds over which one state fades into the other.</summary>
    public float Duration { get; init; } = 0.25f;
}

public sealed class AnimatorState(string name, AnimationClip? clip)
{
    public string Name { get; init; } = name;

    public AnimationClip? Clip { get; init; } = clip;

    public float Speed { get; init; } = 1;

    /// <summary>The first that holds is taken.</summary>
    public List<StateTransition> Transitions { get; init; } = [];

    /// <summary>Each animator has copies of its own.</summary>
    [JsonProperty(ItemTypeNameHandling = TypeNameHandling.Objects)] public List<StateBehaviour> Behaviours { get; init; } = [];
}

/// <summary>Code that runs with a state of an animator. What is public of it are settings, which are stored with the controller.</summary>
public abstract class StateBehaviour
{
    internal StateBehaviour Copy() => (StateBehaviour)MemberwiseClone();

    protected internal virtual void OnEnter(Animator animator, StateInfo state, int layer) { }

    protected internal virtual void OnUpdate(Animator animator, StateInfo state, int layer) { }
}

/// <summary>How a state stands. The time counts rounds of the clip and goes on past 1.</summary>
public readonly record struct StateInfo(string Name, float Length, float NormalizedTime);

/// <summary>States that run at the same time as those of other layers. Later layers lie over earlier ones.</summary>
public sealed class AnimatorLayer(string name)
{
    public string Name { get; init; } = name;

    public float Weight { get; init; } = 1;

    /// <summary>Added to the layers below, and not shown in their place.</summary>
    public bool IsAdditive { get; init; }

    /// <summary>The first is the one to start with.</summary>
    public List<AnimatorState> States { get; init; } = [];

    public AnimatorState? Find(string state) => States.Find(known => known.Name == state);
}

/// <summary>What an animator plays: layers of states with clips, and the parameters that lead from one to another.</summary>
public class AnimatorController : DataAsset
{
    public virtual List<AnimatorParameter> Parameters { get; init; } = [];

    public virtual List<AnimatorLayer> Layers { get; init; } = [];

    /// <summary>The clips of all states, each once, in their order.</summary>
    public IReadOnlyList<AnimationClip> Clips =>
        [.. Layers.SelectMany(layer => layer.States).Select(state => ClipOf(state)).OfType<AnimationClip>().Distinct()];

    /// <summary>A controller whose one state "Idle" plays the clip.</summary>
    /// <param name="speed">0 shows only how it begins.</param>
    public static AnimatorController Of(AnimationClip clip, float speed = 1)
    {
        var controller = new AnimatorController { Name = clip.Name };
        controller.AddState("Idle", clip, speed);
        return controller;
    }

    /// <summary>Adds a state to the first layer, which is made when missing.</summary>
    public AnimatorState AddState(string name, AnimationClip? clip, float speed = 1)
    {
        if (Layers.Count == 0) Layers.Add(new("Base"));
        var state = new AnimatorState(name, clip) { Speed = speed };
        Layers[0].States.Add(state);
        return state;
    }

    internal virtual AnimationClip? ClipOf(AnimatorState state) => state.Clip.OrNull();
}

/// <summary>Another controller with some of its clips replaced.</summary>
public sealed class OverrideController(AnimatorController original) : AnimatorController
{
    private readonly Dictionary<string, AnimationClip> replacements = [];

    public AnimatorController Original { get; set; } = original;

    public override List<AnimatorParameter> Parameters => Original.Parameters;

    public override List<AnimatorLayer> Layers => Original.Layers;

    /// <summary>The clips of the original, each with what replaces it.</summary>
    public IReadOnlyList<(AnimationClip Original, AnimationClip? Replacement)> Overrides =>
        [.. Original.Clips.Select(clip => (clip, replacements.GetValueOrDefault(clip.Name).OrNull()))];

    /// <summary>Replaces the original's clip of that name; null brings it back. Other names change nothing.</summary>
    public void Replace(string clipName, AnimationClip? replacement)
    {
        if (replacement == null) replacements.Remove(clipName);
        else if (Original.Clips.Any(clip => clip.Name == clipName)) replacements[clipName] = replacement;
    }

    internal override AnimationClip? ClipOf(AnimatorState state)
    {
        var clip = Original.ClipOf(state);
        return clip == null ? null : replacements.GetValueOrDefault(clip.Name).OrNull() ?? clip;
    }
}
