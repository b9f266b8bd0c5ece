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
        var rig = holder == null ? new Node(generatedChildName, avatarTransform).Add<CompositeAttrRig>() : holder.Get<CompositeAttrRig>();
        if (rig != null) rig.Refresh(configAsset!, avatarTransform, verbose);
        else if (verbose) Log.Error("Unable to find Composite Attribute Rig on specified game object.");
    }
}

/// <summary>Writes all driven shapes after each animation, and reads each parameter once for that.</summary>
public sealed class CompositeAttrRig : Component
{
    private Animator? animator;
    private SkinnedRenderer? renderer;
    private string[] inputs = [];
    private float[] values = [];
    private (int Channel, int Shape, ChannelRetargetBehavior Behavior)[] driven = [];

    public void Refresh(AttrManagerChannelConfig configAsset, Node avatarTransform, bool verbose)
    {
        animator = avatarTransform.Get<Animator>();
        renderer = avatarTransform.GetBelow<SkinnedRenderer>();
        Enabled = animator != null && renderer != null;
        if (!Enabled)
        {
            Log.Error($"No {(animator == null ? "Animator Controller" : "Skinned Mesh Renderer")} found on object {avatarTransform.Name}. Aborting.");
            return;
        }
        inputs = [.. configAsset.channels.Select(channel => channel.inputChannelName)];
        values = new float[inputs.Length];
        var (found, missing) = configAsset.FindShapes(renderer!.SharedMesh);
        driven = [.. found];
        if (missing.Count > 0 && verbose) Log.Warning("BlendShapes not found:\n" + string.Join('\n', missing));
    }

    protected override void OnLateUpdate()
    {
        if (!animator.IsAlive() || !renderer.IsAlive()) return;
        for (var i = 0; i < inputs.Length; i++) values[i] = animator.GetFloat(inputs[i]);
        foreach (var (channel, shape, behavior) in driven) renderer.SetWeight(shape, behavior.Retarget(values[channel]));
    }
}
