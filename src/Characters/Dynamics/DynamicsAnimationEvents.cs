/*
 * Passes calls from animation clips on to the one DynamicsManager, which acts on the structures of
 * all avatars it tracks, so a clip on one avatar affects the others too.
 */
using Moxaris.Characters.BonusComponents;
using Moxaris.Engine;
using Moxaris.Engine.Objects;

namespace Moxaris.Characters.Dynamics;

/// <summary>Clips call these by their names, on the avatar's root.</summary>
public sealed class DynamicsAnimationEvents : Component
{
    public void PreWarmDynamics() => Tell("prewarm dynamics", static manager => manager.PrewarmDynamicsStructures());

    public void PauseDynamics() => Tell("pause dynamics", static manager => manager.PauseDynamics());

    public void PlayDynamics() => Tell("resume dynamics", static manager => manager.PlayDynamics());

    /// <summary>
    /// The settling is only requested here, for the next frame, and the pause follows at once.
    /// </summary>
    public void InitAndPauseDynamics() => Tell("initialize and pause dynamics", static manager => manager.InitAndPauseDynamics());

    public void InitAndPlayDynamics() => Tell("initialize and play dynamics", static manager => manager.InitAndPlayDynamics());

    private static void Tell(string what, Action<DynamicsManager> tell)
    {
        // Looked up anew at each call; without a manager the call is logged and not repeated
        // later.
        if (DynamicsManager.Instance is { } manager) tell(manager);
        else Log.Warning($"Unable to {what}. No manager found.");
    }
}

/// <summary>Lets the clips of an avatar pause and settle all that swings.</summary>
public sealed class DynamicsAnimationEventsComponent : BonusComponent
{
    /// <summary>
    /// Attaching again finds the component already there and adds no second one.
    /// </summary>
    public override void Attach(Node avatarTransform) => avatarTransform.GetOrAdd<DynamicsAnimationEvents>();
}
