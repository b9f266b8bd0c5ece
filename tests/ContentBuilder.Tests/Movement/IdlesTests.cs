using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Movement;

namespace Moxaris.ContentBuilder.Tests.Movement;

public class IdlesTests
{
    [Fact]
    public void Variations_begin_and_end_as_people_stand_and_never_move_their_feet()
    {
        var ease = Places(Clips.IdleAt(0));
        foreach (var variation in Idles.Variations)
            for (var time = 0f; time <= variation.Length; time += 0.1f)
            {
                var (places, isEnd) = (Places(variation.At(time)), time < 0.05f || time > variation.Length - Idles.FadeOut);
                foreach (var (bone, place) in places)
                    if (isEnd || bone.EndsWith("Foot")) Assert.True(Vector3.Distance(ease[bone], place) < 0.015f,
                        $"{variation.Name}: {bone} at {time:0.0} s is {Vector3.Distance(ease[bone], place)} m away");
            }
    }

    private static Dictionary<string, Vector3> Places(Pose pose)
    {
        var bones = pose.ToBones();
        return Skeleton.Bones.ToDictionary(bone => bone.Name, bone => Vector3.Transform(bone.Position, bones[Skeleton.Index(bone.Name)]));
    }
}
