using Moxaris.Engine;
using Moxaris.Engine.Objects;
using Newtonsoft.Json;

namespace Moxaris.Characters.BonusComponents;

/// <summary>Settings of a feature that avatars get once their body is built. Whatever belongs to one avatar lives below its root, never here.</summary>
public abstract class BonusComponent : DataAsset
{
    /// <summary>Runs after every build, so it may find what it made before.</summary>
    /// <param name="avatarTransform">The avatar's root.</param>
    public abstract void Attach(Node avatarTransform);
}

/// <summary>A feature with a component of its own on a node below the avatar, which is made once.</summary>
public abstract class BonusComponentWithBehavior<T> : BonusComponent where T : Component, new()
{
    /// <summary>The node below which the component's node hangs.</summary>
    public string parentName = "";

    public string generatedChildName = "New_BonusComponent";

    public override void Attach(Node avatarTransform)
    {
        if (avatarTransform.Find(parentName) is not { } parent)
        {
            Log.Warning($"[BONUS COMPONENT] Transform '{parentName}' not found.");
            return;
        }
        if (parent.Child(generatedChildName) is { } holder) OnBehaviorUpdated(holder.Get<T>(), avatarTransform);
        else OnBehaviorAttached(new Node(generatedChildName, parent).Add<T>(), avatarTransform);
    }

    protected virtual void OnBehaviorAttached(T behaviour, Node avatarTransform) { }

    /// <param name="behaviour">Null when somebody took it off its node.</param>
    /// <param name="avatarTransform">The avatar's root.</param>
    protected virtual void OnBehaviorUpdated(T? behaviour, Node avatarTransform) { }
}

/// <summary>Attaches another one, or its predecessor where there is none yet.</summary>
public sealed class FallbackBonusComponent : BonusComponent
{
    [JsonProperty(TypeNameHandling = TypeNameHandling.Objects)] public BonusComponent? CurrentBonusComponent { get; set; }

    [JsonProperty(TypeNameHandling = TypeNameHandling.Objects)] public BonusComponent? LegacyBonusComponent { get; set; }

    public override void Attach(Node avatarTransform)
    {
        if ((CurrentBonusComponent.OrNull() ?? LegacyBonusComponent.OrNull()) is { } chosen) chosen.Attach(avatarTransform);
        else Log.Error("Failure to attach fallback bonus component.");
    }
}
