/*
 * Makes blend shapes of a body follow float parameters of its animator. Attach finds or makes a
 * named child below the avatar and calls Refresh on its CompositeAttrRig, which looks up animator,
 * renderer and shape indices. OnLateUpdate then only copies the current values over, so Refresh
 * has to come first.
 */
using Moxaris.Characters.BonusComponents;
using Moxaris.Engine;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Objects;

namespace Moxaris.Characters.Attributes;

/// <summary>Lets parameters of the animator drive blend shapes of the body.</summary>
public sealed class AttrManagerComponent : BonusComponent
{
    public string generatedChildName = "New_BonusComponent";
    public AttrManagerChannelConfig? configAsset;
    public bool verbose;

    public override void Attach(Node avatarTransform)
    {
        var holder = avatarTransform.Child(generatedChildName);
        // A child that already has this name but lacks the component is left alone; the error
        // shows only when verbose.
        var rig = holder == null ? new Node(generatedChildName, avatarTransform).Add<CompositeAttrRig>() : holder.Get<CompositeAttrRig>();
        if (rig != null) rig.Refresh(configAsset!, avatarTransform, verbose);
        else if (verbose) Log.Error("Unable to find Composite Attribute Rig on specified game object.");
    }
}

/// <summary>Has all driven shapes follow after each animation.</summary>
public sealed class CompositeAttrRig : Component
{
    private Animator? animator;
    private SkinnedRenderer? renderer;
    private DrivenShapes? driven;

    public void Refresh(AttrManagerChannelConfig configAsset, Node avatarTransform, bool verbose)
    {
        animator = avatarTransform.Get<Animator>();
        renderer = avatarTransform.GetBelow<SkinnedRenderer>();
        // A later Refresh that finds both turns the component on again.
        Enabled = animator != null && renderer != null;
        if (!Enabled)
        {
            Log.Error($"No {(animator == null ? "Animator Controller" : "Skinned Mesh Renderer")} found on object {avatarTransform.Name}. Aborting.");
            return;
        }
        // The indices belong to the mesh of this moment; a different mesh needs another Refresh.
        driven = configAsset.FindShapes(renderer!.SharedMesh);
        if (driven.Missing.Count > 0 && verbose) Log.Warning("BlendShapes not found:\n" + string.Join('\n', driven.Missing));
    }

    protected override void OnLateUpdate()
    {
        // Either one may be destroyed between two refreshes.
        if (animator.IsAlive() && renderer.IsAlive()) driven?.Follow(animator, renderer);
    }
}
