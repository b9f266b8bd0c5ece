/*
 * Checks the idle movements against the manner of standing they belong to, by comparing where the
 * joints are rather than how they are turned. Manner.All, Idles.Variations and the app's
 * Manners.All are matched by index, so their order matters.
 */
using System.Numerics;
using Moxaris.Characters;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Movement;

namespace Moxaris.ContentBuilder.Tests.Movement;

public class IdlesTests
{
    public static TheoryData<string> Names => [.. Manner.All.Select(manner => manner.Name)];

    [Theory, MemberData(nameof(Names))]
    public void Variations_begin_and_end_as_people_stand_and_never_move_their_feet(string name)
    {
        var manner = Array.FindIndex(Manner.All, manner => manner.Name == name);
        var ease = Places(Manner.All[manner].At(0));
        foreach (var variation in Idles.Variations[manner])
            for (var time = 0f; time <= variation.Length; time += 0.1f)
            {
                // With steps of 0.1 s only time 0 counts as the beginning; the end is the whole
                // fade-out. There each bone must be within 1.5 cm of the standing pose, in between
                // only the feet.
                var (places, isEnd) = (Places(variation.At(time)), time < 0.05f || time > variation.Length - Idles.FadeOut);
                foreach (var (bone, place) in places)
                    if (isEnd || bone.EndsWith("Foot")) Assert.True(Vector3.Distance(ease[bone], place) < 0.015f,
                        $"{variation.Name}: {bone} at {time:0.0} s is {Vector3.Distance(ease[bone], place)} m away");
            }
    }

    /// <summary>
    /// Equal compares in order, so swapping two manners on one side alone fails here.
    /// </summary>
    [Fact]
    public void The_app_finds_each_manner_by_its_place() => Assert.Equal(Manners.All, Manner.All.Select(manner => manner.Name));

    private static Dictionary<string, Vector3> Places(Pose pose)
    {
        var bones = pose.ToBones();
        return Skeleton.Bones.ToDictionary(bone => bone.Name, bone => Vector3.Transform(bone.Position, bones[Skeleton.Index(bone.Name)]));
    }
}
