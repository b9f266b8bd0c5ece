/*
 * Follows a clone of an avatar through a pose and back, and checks that it shares neither camera
 * nor materials with the avatar it was made from. The clone is destroyed before that avatar is
 * disposed of.
 */
using Moxaris.App.Tests.Avatar;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Animation;
using Moxaris.Stage;

namespace Moxaris.App.Tests.Stage;

/// <summary>The second avatar that has its picture taken.</summary>
public class CloneTests : ContentTest
{
    [Fact]
    public void It_stands_on_the_ground_in_each_pose_and_goes_back_to_its_first()
    {
        AnimationClip Pose(string name) => Load<AnimationClip>(name);
        var avatar = Run(AvatarControllerFactory.CreateUnifiedMoxari(AvatarExtensions.DefaultDefinition().SerializeDefinition(), null));
        var clone = avatar.CreateClone(Pose("pose_portrait"))!;
        var hand = clone.Moxari.Animator!.GetBone(HumanBone.LeftHand)!;
        // Kept to show twice what happens: the hand must leave this place with the new pose and
        // return to it on Reset.
        var first = hand.Position;
        clone.LoadAnimationClip(Pose("pose_standing"));
        Assert.False(first.IsNear(hand.Position));
        Assert.Equal(0, clone.GetBounds().Min.Y, 3);
        clone.Reset();
        Assert.True(first.IsNear(hand.Position));
        Assert.True(clone.CloneCamera is { IsPhysical: true } && clone.CloneCamera != avatar.AnimatedCamera);

        var plain = new Material(Shader.Get("Custom/Skin"));
        // One plain material for each slot, so that a list shared with the avatar would show it
        // below.
        clone.UpdateMaterials([.. clone.Moxari.Renderer!.SharedMaterials.Select(_ => plain)]);
        Assert.DoesNotContain(plain, avatar.Controller.Moxari.Renderer!.SharedMaterials);
        clone.Node.DestroyImmediate();
        avatar.Dispose();
    }
}
