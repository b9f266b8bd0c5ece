/*
 * Supplies a component that applies animator parameters to blend shapes of an avatar's mesh from
 * the frame loop. TryInitialize refuses unfit avatars, finds the shapes and registers Update; when
 * the root is rebuilt, the shapes are looked up again in the new mesh. OnRemoved undoes both
 * registrations. AttrManagerAsset creates such components from settings.
 */
using Moxaris.Characters.Attributes;
using Moxaris.Engine.Loop;

namespace Moxaris.Components.Avatars;

public sealed class AttrManagerAsset : MoxariComponentAsset
{
    public AttrManagerChannelConfig channelConfig = null!;
    public bool verbose;

    public override MoxariComponent CreateComponent() => new AttrManager(Name, channelConfig, verbose);
}

/// <summary>Lets parameters of the animator drive blend shapes of the avatar, also after its body was built anew.</summary>
public sealed class AttrManager(string name, AttrManagerChannelConfig channelConfig, bool verbose) : MoxariComponent
{
    /// <summary>
    /// Belongs to the mesh it was found in. It is set from a successful start until removal, which
    /// Update relies on.
    /// </summary>
    private DrivenShapes? driven;

    public override string Name => name;

    public bool Verbose => verbose;

    /// <summary>
    /// The copy shares the config but not the shapes found, which it looks up when it is
    /// initialized itself.
    /// </summary>
    public override MoxariComponent Copy() => new AttrManager(name, channelConfig, verbose);

    protected override bool TryInitialize()
    {
        if (Moxari!.Components?.GetAll<AttrManager>().Exists(other => other.Config == Config) == true)
            return Refuse("this moxari already contains an AttrManager component with the same channel config: " + channelConfig.Name);
        if (Moxari.Animator == null) return Refuse("this moxari does not have an animator: " + Moxari.Root.Name);
        if (Moxari.Renderer == null) return Refuse("this moxari does not have a renderer: " + Moxari.Root.Name);
        // Must come before Update is registered, as Update uses the shapes without a null check.
        OnMoxariRootRebuilt();
        Moxari.RootRebuilt += OnMoxariRootRebuilt;
        FrameLoop.Add(FrameStep.Attributes, Update);
        return true;

        static bool Refuse(string reason)
        {
            CrashReporter.LogError($"[{nameof(AttrManager)}] {reason}");
            return false;
        }
    }

    protected override void OnRemoved()
    {
        // Taken before the field is cleared. A disposed avatar gives no renderer, and then there
        // is nothing to relax.
        var (before, renderer) = (driven, Moxari!.IsDisposed ? null : Moxari.Renderer);
        driven = null;
        FrameLoop.Remove(FrameStep.Attributes, Update);
        Moxari.RootRebuilt -= OnMoxariRootRebuilt;
        // Comes after both registrations are gone, so that no later Update drives the shapes
        // again.
        if (renderer != null) before?.Relax(renderer);
    }

    private AttrManagerChannelConfig Config => channelConfig;

    private void OnMoxariRootRebuilt()
    {
        driven = channelConfig.FindShapes(Moxari!.Renderer!.SharedMesh);
        if (verbose && driven.Missing.Count > 0)
            CrashReporter.LogWarning(
                $"[{nameof(AttrManager)}] there are {driven.Missing.Count} missing blend shapes in the current mesh:\n{string.Join('\n', driven.Missing)}");
    }

    private void Update()
    {
        // With the animator or the renderer missing or disabled, the frame is skipped and nothing
        // is driven.
        if (Moxari is { Animator: { Enabled: true } animator, Renderer: { Enabled: true } renderer }) driven!.Follow(animator, renderer);
    }
}
