/*
 * Checks bodies of different build on the real content, both their bones and what is worn on them.
 * The first tests set modifiers, step the frame loop so that the pose follows, and measure joints
 * by name. The last two bake the posed mesh into a TriangleTree and cast rays at it, and
 * MaterialOf turns the triangle that was hit into the name of a material, which begins with the
 * style of the garment. A step has to come between a change and its measurement.
 */
using System.Numerics;
using Moxaris.Characters.Dynamics;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Assets;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Physics;
using Moxaris.Engine.Resources;
using Moxaris.Models;

namespace Moxaris.App.Tests.Avatar;

public class UnifiedFigureTests : ContentTest
{
    /// <summary>The joints between which a body grows by this share at most. Clips bend nothing there.</summary>
    private static readonly (string Modifier, string From, string To, float Share)[] lengths =
    [
        ("Height", "LeftUpperLeg", "LeftLowerLeg", 1.07f), ("HeadSize", "LeftEye", "RightEye", 1.12f), ("ArmLength", "RightUpperArm", "RightLowerArm", 1.08f),
        ("LegLength", "LeftLowerLeg", "LeftFoot", 1.08f), ("Hips", "LeftUpperLeg", "RightUpperLeg", 1.18f),
    ];

    [Theory]
    [InlineData("pose_standing")]
    [InlineData("pose_seated")]
    public void Legs_of_any_length_reach_the_ground(string pose)
    {
        var avatar = Make(People.All[0]);
        using var clip = Run(assets.LoadAssetAsync<AnimationClip>(pose));
        avatar.Moxari.Animator!.Controller = AnimatorController.Of(clip.Item!);
        FrameLoop.Step(0.02f);
        var foot = avatar.Moxari.Root.Find("LeftFoot")!;
        // Measured in the clip's pose before the legs change, so it is the ground for both the
        // shortest and the longest legs.
        var height = foot.Position.Y;
        foreach (var length in (float[])[-1, 1])
        {
            avatar.BodyVariation!.SetModifierWeight("LegLength", length);
            FrameLoop.Step(0.02f);
            Assert.Equal(height, foot.Position.Y, 0.004f);
        }
        avatar.Dispose();
    }

    [Fact]
    public void Whoever_sits_has_longer_thighs_only_with_longer_legs()
    {
        var avatar = Make(People.All[0]);
        using var clip = Run(assets.LoadAssetAsync<AnimationClip>("pose_seated"));
        avatar.Moxari.Animator!.Controller = AnimatorController.Of(clip.Item!);
        FrameLoop.Step(0.02f);
        var (hip, knee) = (avatar.Moxari.Root.Find("LeftUpperLeg")!, avatar.Moxari.Root.Find("LeftLowerLeg")!);
        var length = Vector3.Distance(hip.Position, knee.Position);
        // Wider hips move the thighs apart, and the seated pose must not make up for that by
        // stretching them.
        avatar.BodyVariation!.SetModifierWeight("Hips", 1);
        FrameLoop.Step(0.02f);
        Assert.Equal(length, Vector3.Distance(hip.Position, knee.Position), 0.004f);
        avatar.Dispose();
    }

    [Fact]
    public void A_figure_changes_while_the_body_moves_and_its_feet_stay_on_the_ground()
    {
        var avatar = Make(People.All[0]);
        var figure = avatar.BodyVariation!;
        FrameLoop.Step(0.02f);
        var (ankle, breast) = (Joint("LeftFoot").Y, Joint("Chest"));
        foreach (var (modifier, from, to, share) in lengths)
        {
            // Taken anew for each modifier, as the share is a ratio: a thigh that grows from 0.400
            // to 0.428 has 1.07.
            var before = Length();
            figure.SetModifierWeight(modifier, 1);
            // Goes through 0.4 seconds of movement, so the length and the ankle are checked in
            // another pose than the one before.
            for (var i = 0; i < 20; i++) FrameLoop.Step(0.02f);
            Assert.True(MathF.Abs(Length() / before - share) < 0.003f, $"{modifier}: {Length() / before}");
            Assert.Equal(ankle, Joint("LeftFoot").Y, 0.008f);
            figure.SetModifierWeight(modifier, 0);
            FrameLoop.Step(0.02f);
            Assert.Equal(before, Length(), 0.0001f);

            float Length() => Vector3.Distance(Joint(from), Joint(to));
        }
        // Shows that the body did move meanwhile. On a body that stood still, the checks above
        // would say little.
        Assert.NotEqual(breast, Joint("Chest"));
        avatar.Dispose();

        Vector3 Joint(string name) => avatar.Moxari.Root.Find(name)!.Position;
    }

    /// <summary>Slim people have what clips and clothes were made for.</summary>
    [Fact]
    public void Heavy_people_are_fuller_all_over()
    {
        var avatar = Make(People.All[0]);
        string[] flesh = ["Cheeks", "NeckFlesh", "ChestFlesh", "SpineFlesh", "HipsFlesh",
            "LeftUpperArmFlesh", "RightLowerArmFlesh", "LeftUpperLegFlesh", "RightLowerLegFlesh"];
        // Zero and -1 must leave the flesh as it is, and just 1 may make it fuller.
        foreach (var weight in (float[])[0, -1, 1])
        {
            foreach (var measure in (string[])["Chest", "Waist", "Hips"]) avatar.BodyVariation!.SetModifierWeight(measure, weight);
            FrameLoop.Step(0.02f);
            // An unscaled bone has (1, 1, 1), whose length is about 1.732. A scale of 1.01 all
            // round gives about 1.749, which is enough to pass the margin.
            Assert.All(flesh, name => Assert.Equal(weight > 0, avatar.Moxari.Root.Find(name)!.LocalScale.Length() > Vector3.One.Length() + 0.01f));
        }
        avatar.Dispose();
    }

    /// <param name="measure">How far chest, waist and hips are drawn.</param>
    /// <param name="turn">From where one looks at a round spot, in degrees from behind.</param>
    /// <param name="up">How far the spot is above the bone.</param>
    /// <param name="styles">What lies above everything there comes first.</param>
    [Theory]
    [InlineData(-1, 0, "Neck", -0.06f, 0.07f, "hair-0002-waves", "hoodie-0001-classic")]
    [InlineData(-1, 0, "Neck", -0.06f, 0.07f, "hair-0002-waves", "hoodie-0002-zip")]
    [InlineData(1, 0, "Neck", -0.06f, 0.07f, "hair-0002-waves", "hoodie-0001-classic")]
    [InlineData(1, 90, "Head", 0.02f, 0.06f, "mask-0001-cloth")]
    [InlineData(1, 0, "LeftFoot", 0, 0.03f, "shoes-0002-boots", "pants-0002-joggers")]
    public void On_slim_and_heavy_people_nothing_comes_through(float measure, float turn, string bone, float up, float radius, params string[] styles)
    {
        var person = Make(new()
        {
            Species = MoxariSpecies.Unified,
            DNA = new() { [UnifiedBodyVariation.Female] = 1, ["Chest"] = measure, ["Waist"] = measure, ["Hips"] = measure },
            Outfits = [[.. styles.Select(style => style + "_skin0000")]],
        });
        Run(person.RebuildMoxariAsync());
        person.Moxari.Animator!.Controller = AnimatorController.Of(Load<AnimationClip>("pose_walking"));
        DynamicsStructure.RequestPreWarmBelow(person.Moxari.Root);
        Step();
        var renderer = person.Moxari.Renderer!;
        // The rays need triangles where the pose has put them, so the mesh is baked after the
        // step.
        var (all, spot) = (new TriangleTree(renderer.Bake()), person.Moxari.Root.Find(bone)!.Position + up * Vector3.UnitY);
        // At a turn of 0 this is +Z, the way that the body faces, so one looks at its back.
        var way = Vector3.Transform(Vector3.UnitZ, Rotation.FromEuler(0, turn, 0));
        var aside = Vector3.Cross(Vector3.UnitY, way);
        // Fills a circle with 317 points of a grid. At a radius of 0.07 they are 0.007 apart, and
        // each starts one unit before the spot.
        var looks = from x in Enumerable.Range(-10, 21) from y in Enumerable.Range(-10, 21)
                    where x * x + y * y <= 100
                    select spot - way + radius / 10 * (x * aside + y * Vector3.UnitY);
        Assert.All(looks, look => Assert.StartsWith(styles[0], Seen(look), StringComparison.Ordinal));
        person.Dispose();

        string Seen(Vector3 from)
        {
            // Reaches one unit beyond the spot. It is passed by reference, so each ray needs a
            // fresh one.
            var distance = 2f;
            return MaterialOf(renderer, all.Cast(from, way, ref distance, out _));
        }
    }

    /// <summary>Wherever a jacket is seen on the first figure that the app offers, no shirt comes through it on the others.</summary>
    [Fact]
    public void Shirts_stay_below_jackets_on_all_offered_figures()
    {
        var idle = AnimatorController.Of(Load<AnimationClip>("idle"));
        var figures = BodyPresets.Names.Select(name => BuiltInResources.Load<MxSkelModifierPreset>(BodyPresets.PathOf(name))!).ToArray();
        foreach (var (jacket, shirt) in from jacket in Styles("jacket") from shirt in Styles("shirt") select (jacket, shirt))
        {
            var person = Make(new() { Species = MoxariSpecies.Unified, Outfits = [[jacket + "_skin0000", shirt + "_skin0000"]] });
            person.Moxari.Animator!.Controller = idle;
            int[]? seen = null;
            // The first figure decides which triangles are looked at. The others use the same
            // numbers, which holds as long as the mesh keeps its order of triangles from figure to
            // figure.
            foreach (var figure in figures)
            {
                Run(person.BodyVariation!.SetPresetAsync(figure));
                Step();
                var renderer = person.Moxari.Renderer!;
                var all = new TriangleTree(renderer.Bake());
                // From afar no lining is seen, and from near by no arm.
                seen ??= [.. Enumerable.Range(0, all.Corners.Length / 3).Where(i => IsOf(jacket, i) && Above(i, 0.5f) == i)];
                // Starts close above the jacket, so an arm farther off doesn't count. Where the
                // shirt is met first, the area of the jacket's triangle is added.
                var torn = seen.Where(i => IsOf(shirt, Above(i, 0.03f))).Sum(i => Across(i).Length() / 2);
                // The limit is 3 cm², as 0.0003 times 1e4 is 3.
                Assert.True(torn < 0.0003f, $"{torn * 1e4f:0} cm² of {shirt} come through {jacket} on {figure.Name}");

                int Above(int i, float from)
                {
                    // Starts outside the middle of the triangle and goes as far below it as it
                    // began above, so 0.03 searches 3 cm on either side.
                    var (way, distance) = (Vector3.Normalize(Across(i)), 2 * from);
                    return all.Cast((Corner(i, 0) + Corner(i, 1) + Corner(i, 2)) / 3 + from * way, -way, ref distance, out _);
                }

                // Points out of the front of the triangle and is twice as long as its area, hence
                // the half in the sum.
                Vector3 Across(int i) => Vector3.Cross(Corner(i, 1) - Corner(i, 0), Corner(i, 2) - Corner(i, 0));

                Vector3 Corner(int i, int corner) => all.Positions[all.Corners[i * 3 + corner]];

                bool IsOf(string style, int i) => MaterialOf(renderer, i).StartsWith(style, StringComparison.Ordinal);
            }
            person.Dispose();
        }

        // Skins of one style differ after the underscore, so "shirt-0001-tee_skin0000" gives
        // "shirt-0001-tee", and Distinct leaves one of each.
        static string[] Styles(string kind) => [.. AssetCatalogs.Find(MoxariSpecies.Unified, typeof(AssetContainer))
            .Select(found => found.PrimaryKey.Split('_')[0]).Where(style => style.StartsWith(kind, StringComparison.Ordinal)).Distinct()];
    }

    /// <summary>
    /// Takes the triangles of one submesh after another off the number until it falls below zero.
    /// With submeshes of 10 and 5 triangles, number 12 becomes 2 and then -3, so it is in the
    /// second. This needs triangles that are numbered through the submeshes in order.
    /// </summary>
    private static string MaterialOf(SkinnedRenderer renderer, int triangle) =>
        renderer.SharedMaterials[renderer.SharedMesh!.Submeshes.FindIndex(corners => (triangle -= corners.Length / 3) < 0)]!.Name;
}
