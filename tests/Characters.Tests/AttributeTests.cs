/*
 * Checks how animator parameters become blend shape weights, on an avatar with one mesh that has
 * the shapes "in" and "out" of the part "head". The tests set the parameter "look", step the frame
 * loop once and read the weights from the renderer. One test attaches the settings straight to the
 * avatar, the other runs them as a rig layer with a weight of its own.
 */
using System.Numerics;
using Moxaris.Characters.Attributes;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Tests;

namespace Moxaris.Characters.Tests;

public class AttributeTests : EngineTest
{
    private readonly Node avatar;
    private readonly Animator animator;
    private readonly SkinnedRenderer body;
    /// <summary>
    /// Both drives name the part "lashes" too, which the mesh lacks, so a missing shape can be told
    /// from a found one.
    /// </summary>
    private readonly AttrManagerComponent settings = new()
    {
        verbose = true,
        configAsset = new()
        {
            channels = [new()
            {
                inputChannelName = "look",
                drivenAttributes = [Drives("in", ChannelRetargetBehavior.PositiveControl), Drives("out", ChannelRetargetBehavior.NegativeControl)],
            }],
        },
    };

    public AttributeTests()
    {
        avatar = new("avatar");
        animator = avatar.Add<Animator>();
        animator.Controller = new() { Parameters = { new("look", ParameterKind.Float) } };
        var mesh = new Mesh { Positions = [Vector3.Zero] };
        mesh.BlendShapes.AddRange([BlendShape.FromAll("head_blendShape.in", [Vector3.One]), BlendShape.FromAll("head_blendShape.out", [Vector3.One])]);
        body = new Node("body", avatar).Add<SkinnedRenderer>();
        body.SharedMesh = mesh;
    }

    /// <summary>
    /// The value -0.4 goes to the shape with negative control as 0.4 of 100, and the other stays at
    /// 0. The second Attach must not add another node: the two children are the body and one for
    /// the settings. Distinct allows for the warning being logged more than once.
    /// </summary>
    [Fact]
    public void A_parameter_drives_one_shape_by_each_sign()
    {
        settings.Attach(avatar);
        settings.Attach(avatar);
        Assert.Equal(2, avatar.Children.Count);
        animator.SetFloat("look", -0.4f);
        FrameLoop.Step();
        Assert.Equal((0, 40), (body.GetWeight(0), body.GetWeight(1)));
        Assert.Equal("Warning: BlendShapes not found:\nlashes_blendShape.in\nlashes_blendShape.out", Log.Distinct().Single());
    }

    /// <summary>
    /// A value of 1 at a layer weight of 0.5 gives 50. Once the node is destroyed, the next step
    /// must bring the shape back to 0 and the builder must hold no layer.
    /// </summary>
    [Fact]
    public void As_a_layer_of_the_rig_it_can_be_weighed_and_leaves_nothing_behind()
    {
        var behaviour = new Node("attributes", avatar).Add<AttrManagerBehavior>();
        behaviour.Refresh(settings, avatar);
        behaviour.Refresh(settings, avatar);
        Assert.Equal(2, behaviour.Node.Children.Count);
        behaviour.Get<Rig>()!.Weight = 0.5f;
        animator.SetFloat("look", 1);
        FrameLoop.Step();
        Assert.Equal((50, 0), (body.GetWeight(0), body.GetWeight(1)));
        behaviour.Node.DestroyImmediate();
        FrameLoop.Step();
        Assert.Equal(0, body.GetWeight(0));
        Assert.Empty(avatar.Get<RigBuilder>()!.Layers);
    }

    private static DrivenAttribute Drives(string shape, ChannelRetargetBehavior behavior) =>
        new() { outputChannelName = shape, targetSubmeshes = ["head", "lashes"], retargetBehavior = behavior };
}
