/*
 * Plays clips on characters with swinging hair and measures where the particles of their
 * DynamicsStructures end up. The four tests with clips set the Animator's controller, then request
 * a pre-warm, and step frames after that; the other two turn the root to set the hair swinging.
 * People supplies the crowd for the first two tests, one person for each pairing of style and
 * build, and the rest make a single person. All of them move on with the shared FrameLoop and
 * Clock, so a test that stops the clock has to start it again.
 */
using System.Numerics;
using Moxaris.Characters.Dynamics;
using Moxaris.Components.Avatars;
using Moxaris.Content;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Assets;
using Moxaris.Stage;

namespace Moxaris.App.Tests.Avatar;

/// <summary>Everything that swings, on both builds, in everything that people do.</summary>
public class HairTests : ContentTest
{
    /// <summary>In so many frames each person's skin is looked at once.</summary>
    private const int Turns = 6;

    /// <summary>
    /// The middle of an asset id: People puts it between "hair-" and "_skin0000".
    /// </summary>
    private static readonly string[] styles = ["0001-bob", "0002-waves", "0003-ponytail", "0006-shag", "0007-braid", "0056-tikTok"];

    /// <param name="chest">How broad people are there. Hair lies on what is fuller, a little off its place.</param>
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void At_rest_it_lies_as_it_was_made(float chest)
    {
        var idle = Run(assets.LoadAssetAsync<AnimationClip>("idle"));
        foreach (var person in People(chest))
        {
            // Who waited long for the others may be stretching.
            person.Moxari.Animator!.Controller = AnimatorController.Of(idle.Item!);
            DynamicsStructure.RequestPreWarmBelow(person.Moxari.Root);
            Step(60);
            foreach (var structure in person.Moxari.Root.GetAllBelow<DynamicsStructure>())
            {
                // Positions are copied out before the reset, which moves these same nodes back to
                // their homes.
                var places = structure.Particles.ConvertAll(particle => particle.Node.Position);
                structure.ResetParticlesToHomeTransforms();
                foreach (var (particle, place) in structure.Particles.Zip(places))
                {
                    var made = particle.Node.Position;
                    // Sagging is held to less than 0.012, while a particle above its home is
                    // judged by distance alone. The distance must stay below 0.035, or 0.045 with
                    // a chest of 1.
                    Assert.True(made.Y - place.Y < 0.012f && Vector3.Distance(made, place) < 0.035f + 0.010f * chest,
                        $"{particle.Node.Name} is {place - made} from its place");
                }
            }
        }
    }

    [Fact]
    public void It_stays_on_the_head_in_one_piece_and_out_of_the_body()
    {
        var people = People();
        var structures = people.SelectMany(person => person.Moxari.Root.GetAllBelow<DynamicsStructure>()).ToArray();
        // Hair and earrings should bring a structure each. Without this count the loops below
        // would pass with nothing to look at.
        Assert.Equal(2 * people.Length, structures.Length);
        var clips = CatalogFile.Parse(File.ReadAllText(Path.Combine(ContentTree.Assets, "looks", "catalog_moxaris.json")))
            .Entries.Where(entry => entry.Type == nameof(AnimationClip)).Select(entry => entry.Address).ToArray();
        var skins = people.Select(person => new SkinBelowHair(person.Moxari.Renderer!)).ToArray();
        var faults = new SortedDictionary<string, float>();
        foreach (var address in clips)
        {
            var clip = Run(assets.LoadAssetAsync<AnimationClip>(address));
            foreach (var person in people)
            {
                person.Moxari.Animator!.Controller = AnimatorController.Of(clip.Item!);
                DynamicsStructure.RequestPreWarmBelow(person.Moxari.Root);
            }
            // The shortest clips still get 0.2 * 30 = 6 frames, as many as Turns, so that each
            // skin has its look in each clip.
            for (var frame = 0; frame < float.Max(clip.Item!.Length, 0.2f) * 30; frame++)
            {
                FrameLoop.Step(1f / 30);
                foreach (var structure in structures) Look(structure, address);
                // Everybody has a turn, as the skin takes long to look at.
                for (var i = frame % Turns; i < people.Length; i += Turns)
                    Check($"{styles[i * styles.Length / people.Length]} is seen in the skin in {address}", skins[i].Depth(), 0.005f);
            }
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults.Select(fault => $"{fault.Key}: {fault.Value:0.000}")));

        void Look(DynamicsStructure structure, string clip)
        {
            foreach (var particle in structure.Particles.Where(particle => particle.HasFixedPosition))
                Check($"{structure.Node.Name} leaves its place in {clip}", Vector3.Distance(particle.Node.Position, particle.GetHomePosition()), 0.001f);
            foreach (var link in structure.Links)
            {
                var (start, end) = (link.StartParticle!.Node.Position, link.EndParticle!.Node.Position);
                // The change is measured as a share of the made length, in both directions: a link
                // of 0.040 that is now 0.045 gives 0.125 and is a fault.
                Check($"{structure.Node.Name} stretches in {clip}", MathF.Abs(Vector3.Distance(start, end) / link.OriginalLength - 1), 0.1f);
                // The middle is measured too, as a link can cut through a capsule while its ends
                // are outside. Depth is the radius less the distance to the capsule's axis: at
                // 0.047 from the axis of a 0.050 capsule it is 0.003, which is still allowed.
                foreach (var place in (Vector3[])[(start + end) / 2, end])
                    foreach (var part in structure.Colliders.Cast<DynamicsCapsuleCollider>())
                        Check($"{structure.Node.Name} is in the {part.Node.Name} in {clip}",
                            part.Radius - Vector3.Distance(place,
                                Characters.Dynamics.Math.ClosestPointOnSegment(place, part.StartPosition, part.EndPosition)), 0.005f);
            }
        }

        void Check(string what, float measured, float allowed)
        {
            // Written as a negation so that NaN, for which each comparison is false, counts as a
            // fault as well. Under one text the worst value is kept, and the test fails at its end
            // with the whole list.
            if (!(measured <= allowed)) faults[what] = MathF.Max(faults.GetValueOrDefault(what), measured);
        }
    }

    [Fact]
    public void Where_long_hair_lands_after_a_leap_each_point_of_it_stays_out_of_the_skin()
    {
        var person = Make(new()
        {
            Species = MoxariSpecies.Unified,
            DNA = new() { [UnifiedBodyVariation.Female] = 1 },
            Outfits = [["hair-0002-waves_skin0000"]],
        });
        Run(person.RebuildMoxariAsync());
        var skin = new SkinBelowHair(person.Moxari.Renderer!, step: 1);
        person.Moxari.Animator!.Controller = AnimatorController.Of(Load<AnimationClip>("anim-0007-starJump"));
        DynamicsStructure.RequestPreWarmBelow(person.Moxari.Root);
        Step(70);
        // Max runs the lambda 15 times, and each run steps before it measures, so this is the
        // deepest point over the frames after the first 70 steps.
        Assert.InRange(Enumerable.Range(0, 15).Max(_ =>
        {
            Step();
            return skin.Depth();
        }), 0, 0.005f);
    }

    [Fact]
    public void On_film_it_leaps_as_on_the_stage()
    {
        var root = Make(new() { Species = MoxariSpecies.Unified, Outfits = [["hair-0003-ponytail_skin0000"]] }).Moxari.Root;
        var clip = Load<AnimationClip>("anim-0007-starJump");
        // Both runs use the same person one after the other, which is why Leap sets the controller
        // and requests the pre-warm anew. The highest point has ten times the tolerance of the
        // average, as a short peak can fall between two frames at 30 a second.
        var (film, stage) = (Leap(30), Leap(60));
        Assert.InRange(film.Height, stage.Height - 0.005f, stage.Height + 0.005f);
        Assert.InRange(film.Highest, stage.Highest - 0.05f, stage.Highest + 0.05f);

        (float Height, float Highest) Leap(int rate)
        {
            root.Get<Animator>()!.Controller = AnimatorController.Of(clip);
            DynamicsStructure.RequestPreWarmBelow(root);
            var (tip, head) = (root.GetBelow<DynamicsStructure>()!.Particles[^1].Node, root.Find("Head")!);
            // The frame count follows the rate, so both runs cover the same time: a clip of 1.5
            // seconds gives 45 or 90 heights. Heights are taken from the head, which leaves the
            // leap of the body itself out.
            float[] heights = [.. Enumerable.Range(0, (int)(clip.Length * rate)).Select(_ =>
            {
                FrameLoop.Step(1f / rate);
                return tip.Position.Y - head.Position.Y;
            })];
            return (heights.Average(), heights.Max());
        }
    }

    [Fact]
    public void Changes_of_clothes_leave_it_alone_and_changes_of_hair_leave_nothing_behind()
    {
        var person = Make(new() { Species = MoxariSpecies.Unified, Outfits = [["hair-0003-ponytail_skin0000"]] });
        var root = person.Moxari.Root;
        Step(5);
        var (tip, before) = (root.GetBelow<DynamicsStructure>()!.Particles[^1], CountComponents());
        root.LocalEuler = new(0, 60, 0);
        Step();
        // However long it takes until the shirt is there, the hair is then in the middle of its swing.
        Clock.Scale = 0;
        Wear("shirt-0001-tee_skin0000");
        Clock.Scale = 1;
        Step();
        // The particle from before the change must still be alive, so the structure wasn't made
        // anew, and its last two positions must differ, so its speed wasn't lost either.
        Assert.True(tip.IsAlive() && Vector3.Distance(tip.CurrentPosition, tip.LastPosition) > 0.0002f, "It doesn't swing on.");

        // The list ends with the ponytail that was worn when the components were counted, so the
        // two counts can be compared. The shirt is still on and must add none.
        foreach (var hair in (string[])["hair-0002-waves_skin0000", "hair-0026-buzz_skin0000",
            "hair-0003-ponytail_skin0000", "hair-0007-braid_skin0000", "hair-0003-ponytail_skin0000"]) Wear(hair);
        Step(2);
        Assert.Equal(before, CountComponents());
        Assert.Single(root.GetAllBelow<DynamicsStructure>());

        void Wear(string id)
        {
            Run(person.Outfit!.LoadAndEquipAssetAsync(id));
            Run(person.RebuildMoxariAsync());
        }

        int CountComponents() => root.GetAllBelow<Component>(includeInactive: true).Count;
    }

    [Fact]
    public void A_picture_taken_while_it_flies_shows_it_at_rest()
    {
        var moxari = Make(new() { Species = MoxariSpecies.Unified, Outfits = [["hair-0003-ponytail_skin0000"]] }).Moxari;
        var pose = Run(assets.LoadAssetAsync<AnimationClip>("pose_standing"));
        Step(5);
        for (var turn = 0; turn < 10; turn++)
        {
            moxari.Root.LocalEuler = new(0, turn * 15, 0);
            Step();
        }
        var flying = TipOf(moxari.Root).Position;
        var picture = new Node("Picture").Add<MoxariCloneController>();
        var clone = moxari.Clone()!;
        clone.Root.SetParent(picture.Node, keepWorldPlacement: false);
        picture.Initialize(clone, pose.Item);
        // Read before any further step: the clone has to hang still at once. The 60 steps below
        // let it settle, and it may move less than 0.004 in them.
        var shown = TipOf(picture.Node).Position;
        // Exactly equal, as taking the picture must not move the hair of the one who is pictured.
        Assert.Equal(flying, TipOf(moxari.Root).Position);
        Step(60);
        Assert.True(Vector3.Distance(shown, TipOf(picture.Node).Position) < 0.004f);

        static Node TipOf(Node root) => root.GetBelow<DynamicsStructure>()!.Particles[^1].Node;
    }

    private static UnifiedMoxariController[] People(float chest = 0)
    {
        // Styles are the outer loop, and the fault texts rely on it to get from a person's index
        // back to the style: with two builds there are 12 people, and number 5 has styles[5 * 6 /
        // 12], the third one.
        var people = (from style in styles from build in UnifiedBodyVariation.All select Make(new()
        {
            Species = MoxariSpecies.Unified,
            DNA = new() { [build] = 1, ["Chest"] = chest },
            Outfits = [[$"hair-{style}_skin0000", "earrings-0001-hoops_skin0000"]],
        })).ToArray();
        foreach (var person in people) Run(person.RebuildMoxariAsync());
        return people;
    }
}
