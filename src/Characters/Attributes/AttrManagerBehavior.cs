/*
 * Lets animator parameters drive blend shapes through the avatar's RigBuilder. Refresh makes a rig
 * on this node with one child constraint for each driven attribute, enters it as a layer, builds,
 * and has every later CharacterUpdated event build again. When the rig is evaluated, each
 * constraint reads its parameter and writes the retargeted weight into the pose. Destroying the
 * behaviour takes back both the layer and the subscription.
 */
using Moxaris.Engine;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Objects;

namespace Moxaris.Characters.Attributes;

/// <summary>Drives the same shapes as <see cref="CompositeAttrRig"/>, but as a layer of the animation rig, which others can weigh and follow.</summary>
public sealed class AttrManagerBehavior : Component
{
    private RigBuilder? rigBuilder;
    private CharacterData? characterData;
    private Rig? rig;

    public void Refresh(AttrManagerComponent component, Node avatarTransform)
    {
        // Checked before anything changes, so a refresh that stops here keeps the former rig and
        // subscription.
        if (avatarTransform.Get<Animator>() is not { } animator)
        {
            Log.Error($"No Animator Controller found on object {avatarTransform.Name}. Aborting.");
            return;
        }
        // Must come before characterData is replaced: the handler would otherwise stay on the old
        // data, or be added twice and build twice for each update.
        CleanUpListeners();
        characterData = avatarTransform.Get<CharacterData>();
        rig = Get<Rig>();
        // Constraints are made only along with the rig. A later Refresh finds the rig and leaves
        // them with the settings they got at first.
        if (rig == null)
        {
            rig = Node.Add<Rig>();
            foreach (var channel in component.configAsset!.channels)
                foreach (var attribute in channel.drivenAttributes)
                    new Node(attribute.outputChannelName + "_Constraint", Node).Add<SingleChannelConstraint>(set =>
                    {
                        set.Animator = animator;
                        set.Renderer = avatarTransform.GetBelow<SkinnedRenderer>();
                        set.Parameter = channel.inputChannelName;
                        set.Attribute = attribute;
                        set.IsVerbose = component.verbose;
                    });
        }
        rigBuilder = avatarTransform.GetOrAdd<RigBuilder>();
        // Refresh may run repeatedly, but the rig must be a layer only once.
        if (!rigBuilder.Layers.Exists(layer => layer.Rig == rig)) rigBuilder.Layers.Add(new(rig));
        Rebuild();
        if (characterData != null) characterData.CharacterUpdated += Rebuild;
    }

    public void Rebuild()
    {
        // There is no builder yet if no Refresh has succeeded, and it may be destroyed before this
        // component.
        if (rigBuilder.IsAlive()) rigBuilder.Build();
    }

    protected override void OnDestroyed()
    {
        if (rigBuilder.IsAlive()) rigBuilder.Layers.RemoveAll(layer => layer.Rig == rig);
        CleanUpListeners();
    }

    private void CleanUpListeners()
    {
        if (characterData != null) characterData.CharacterUpdated -= Rebuild;
        characterData = null;
    }
}

/// <summary>One parameter of the animator, and one attribute that follows it.</summary>
public sealed class SingleChannelConstraint : RigConstraint
{
    private Mesh? mesh;
    private int[] shapes = [];

    [Authored] public Animator? Animator { get; set; }

    [Authored] public SkinnedRenderer? Renderer { get; set; }

    [Authored] public string Parameter { get; set; } = "";

    [Authored] public DrivenAttribute Attribute { get; set; } = new();

    [Authored] public bool IsVerbose { get; set; }

    protected override void Apply(RigPose pose, float weight)
    {
        if (!Animator.IsAlive() || !Renderer.IsAlive()) return;
        // Shape indices hold for one mesh only, so a new mesh on the renderer means looking them
        // up again.
        if (mesh != Renderer.SharedMesh) Bind(Renderer.SharedMesh);
        // A parameter of 0.5 under PositiveControl is 50, and a layer weight of 0.5 brings it down
        // to 25.
        foreach (var shape in shapes) pose.SetWeight(Renderer, shape, weight * Attribute.retargetBehavior.Retarget(Animator.GetFloat(Parameter)));
    }

    private void Bind(Mesh? current)
    {
        mesh = current;
        if (!Animator!.Parameters.Any(parameter => parameter.Name == Parameter)) Log.Warning($"No parameter {Parameter} exists on animator.");
        // Grouping by index writes a shape once even if two names lead to it. Names that aren't
        // found, or all of them without a mesh, gather under -1 for the warning.
        var found = Attribute.ShapeNames.ToLookup(name => current?.FindBlendShape(name) ?? -1);
        shapes = [.. found.Select(group => group.Key).Where(shape => shape >= 0)];
        if (IsVerbose && found[-1].Any()) Log.Warning("BlendShapes not found:\n" + string.Join('\n', found[-1]));
    }
}
