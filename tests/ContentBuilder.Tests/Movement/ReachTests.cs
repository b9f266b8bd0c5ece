/*
 * Poses both arms towards a target and checks the direction of the wrist, its distance from the
 * target and the side to which the elbow bends. Targets are given for the right arm and mirrored
 * for the left.
 */
using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Movement;

namespace Moxaris.ContentBuilder.Tests.Movement;

public class ReachTests
{
    /// <summary>In front of the chest, above the head, on the hip, behind the back; the last is too far away.</summary>
    [Theory]
    [InlineData(0.04f, 1.2f, 0.33f, 0.4f, -1, -0.3f)]
    [InlineData(0.4f, 1.75f, 0.05f, 1, -0.3f, -0.2f)]
    [InlineData(0.26f, 1.03f, 0.03f, 1, -0.1f, -0.5f)]
    [InlineData(0.3f, 1, -0.25f, 0.5f, 0.2f, -1)]
    [InlineData(0.9f, 1.9f, 0, 1, -0.3f, -0.2f)]
    public void Hands_are_where_they_should_be_and_elbows_point_to_their_side(float out1,
        float up, float ahead, float elbowOut, float elbowUp, float elbowAhead)
    {
        var (hand, elbow) = (new Vector3(out1, up, ahead), new Vector3(elbowOut, elbowUp, elbowAhead));
        var reach = new Reach(hand, elbow, Grip.Easy);
        var bones = Pose.Relaxed.Reaching(reach, reach).ToBones();
        foreach (var (side, mirror) in new[] { ("Left", new Vector3(-1, 1, 1)), ("Right", Vector3.One) })
        {
            // Carries the resting joint along with its bone to where it is in the pose.
            Vector3 At(string bone) => Vector3.Transform(Skeleton.Joint(side + bone), bones[Skeleton.Index(side + bone)]);
            var (shoulder, wrist) = (At("UpperArm"), At("Hand"));
            var way = Vector3.Normalize(hand * mirror - shoulder);
            // Holds for the target out of reach too: the arm must still point at it.
            Assert.True(Vector3.Distance(way, Vector3.Normalize(wrist - shoulder)) < 0.01f);
            // Leaves out the last row, whose target at 0.9 can't be touched.
            if (out1 < 0.9f) Assert.True(Vector3.Distance(hand * mirror, wrist) < 0.005f);
            // A positive dot product means that the elbow lies off the middle between shoulder and
            // wrist, less than 90 degrees from the wanted direction.
            Assert.True(Vector3.Dot(At("LowerArm") - (shoulder + wrist) / 2, elbow * mirror) > 0);
        }
    }
}
