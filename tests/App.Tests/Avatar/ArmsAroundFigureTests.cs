/*
 * Measures how far hands and forearms sink into the trunk and clothes of an avatar while it plays
 * idle clips, and fails beyond a few centimetres. Make builds an avatar from DNA weights and an
 * outfit, the test sets a clip and steps the frames, and only then does Depth bake the posed mesh
 * and compare its vertices.
 */
using System.Numerics;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Animation;

namespace Moxaris.App.Tests.Avatar;

public class ArmsAroundFigureTests : ContentTest
{
    /// <summary>A finger may press into the thickest clothes, and a thick sleeve into a thick hoodie.</summary>
    private const float Soft = 0.022f, Softest = 0.030f;

    private static readonly string[] hand = ["Hand", "1", "2", "3"];

    [Theory]
    [InlineData("male", "hoodie-0001-classic"), InlineData("male", "shirt-0001-tee bag-0002-beltBag"), InlineData("female", "jacket-0003-puffer")]
    public void Arms_stay_out_of_heavy_bodies_and_what_is_worn(string build, string worn)
    {
        using var avatar = Make(build, weight: 1, worn);
        // Copies have the same figure, and arms of their own.
        using var copy = MoxariClone.Create(avatar.Moxari);
        foreach (var person in (IMoxari[])[avatar.Moxari, copy])
            foreach (var clip in (string[])["idle", "idle-hip", "idle-behind", "anim-0013-guitar"])
            {
                person.Animator!.Controller = AnimatorController.Of(Load<AnimationClip>(clip));
                Step(17);
                var (hands, arms) = (Depth(person, hand), Depth(person, "LowerArm"));
                Assert.True(hands < Soft && arms < Softest, $"{clip}: hands {hands:0.000} m, forearms {arms:0.000} m");
            }
    }

    [Theory, InlineData("male"), InlineData("female")]
    public void There_is_room_for_folded_hands_below_a_belt_bag(string build)
    {
        using var avatar = Make(build, weight: 0, "shirt-0001-tee bag-0002-beltBag");
        avatar.Moxari.Animator!.Controller = AnimatorController.Of(Load<AnimationClip>("idle-folded"));
        Step(17);
        // The lower bound matters as well: hands more than 2.2 cm away from the body would be
        // floating in front of it.
        Assert.InRange(Depth(avatar.Moxari, hand), -Soft, Soft);
    }

    private static UnifiedMoxariController Make(string build, float weight, string worn) => Make(new()
    {
        Species = MoxariSpecies.Unified,
        DNA = new() { [build] = 1, ["Chest"] = weight, ["Waist"] = weight, ["Hips"] = weight },
        Outfits = [[.. worn.Split(' ').Select(piece => piece + "_skin0000")]],
    });

    /// <summary>How far limbs are inside the trunk and what is worn there, in metres; negative outside.</summary>
    private static float Depth(IMoxari person, params string[] limbs)
    {
        var renderer = person.Renderer!;
        var (places, weights) = (renderer.Bake().Positions, renderer.SharedMesh!.Weights);
        var (low, high) = (At("Hips"), At("Neck"));
        var trunk = places.Where((_, i) => IsOn(i, "Hips", "Spine", "Chest")).ToArray();
        // Stays at this value when no limb vertex is beside the trunk, which reads as far outside.
        var most = float.MinValue;
        foreach (var place in places.Where((_, i) => IsOn(i, limbs)))
        {
            // The place along the line from hips to neck, 0 at the hips and 1 at the neck.
            // Vertices well below or above have no trunk beside them and are skipped.
            var height = Vector3.Dot(place - low, high - low) / (high - low).LengthSquared();
            if (height is < -0.2f or > 1) continue;
            var middle = Vector3.Lerp(low, high, height);
            var (way, distance) = ((place - middle).Normalized(), Vector3.Distance(place, middle));
            foreach (var skin in trunk)
            {
                // Looks from the middle line through the limb vertex and takes trunk vertices
                // within 1 cm of that ray. With skin at 0.15 m and a finger at 0.13 m, the finger
                // is 0.02 m deep.
                var along = Vector3.Dot(skin - middle, way);
                if (along - distance > most && Vector3.Distance(skin, middle + way * along) < 0.01f) most = along - distance;
            }
        }
        return most;

        Vector3 At(string bone) => renderer.Node.ToLocalPoint(person.Root.Find(bone)!.Position);
        // Goes by the first bone of the vertex alone, and by part of its name, so one word can
        // match several bones.
        bool IsOn(int vertex, params string[] bones) => Array.Exists(bones, renderer.Bones[weights[vertex].Bone0].Name.Contains);
    }
}
