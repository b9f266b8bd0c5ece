/*
 * Simulates a hanging tail on a small skeleton and checks its motion by measurement: how far the
 * tip strays from its place, how much the links stretch and whether it returns to rest. Attach
 * builds the five tail nodes and the recipe, and the tests then move the avatar and step the frame
 * loop. HomeTip gives the place to measure against, and Turn makes the standard movement and
 * reports its extremes. The bounds are ranges, since the result of a simulation isn't an exact
 * number.
 */
using System.Numerics;
using Moxaris.Characters.BonusComponents;
using Moxaris.Characters.Dynamics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Tests;

namespace Moxaris.Characters.Tests.Dynamics;

/// <summary>A ponytail of four links behind a head, on a neck that turns.</summary>
public class DynamicsTests : EngineTest
{
    private const float Link = 0.08f;
    private readonly Node avatar, head;

    public DynamicsTests()
    {
        avatar = new("avatar");
        head = new("Head", new("Neck", avatar) { LocalPosition = new(0, 1.5f, 0) }) { LocalPosition = new(0, 0.1f, 0) };
    }

    private Node Tip => avatar.Find("tail4")!;

    /// <summary>
    /// One step is enough to reach rest because the recipe warms the tail up beforehand, so sixty
    /// more must not move the tip. Gravity may pull it up to 2 cm below its home. The resting place
    /// was read while the avatar stood unturned at the origin, so it also serves as a local point,
    /// which is carried into the turned pose at the end.
    /// </summary>
    [Fact]
    public void It_lags_swings_past_and_comes_to_rest()
    {
        Attach();
        Step();
        var rest = Tip.Position;
        Step(60);
        Assert.Equal(rest, Tip.Position, Near(0.001f));
        Assert.InRange(HomeTip().Y - rest.Y, 0, 0.02f);

        var (swing, stretch) = Turn(60);
        Assert.InRange(swing, 0.03f, 0.25f);
        Assert.InRange(stretch, 0, 0.1f);
        Step(60);
        Assert.Equal(avatar.ToWorldPoint(rest), Tip.Position, Near(0.005f));
    }

    /// <summary>
    /// The run at 60 frames a second is the measure for the slower and the faster one. Turning
    /// about the vertical doesn't change the height at rest, so heights can be compared whatever
    /// way the avatar faces.
    /// </summary>
    [Theory]
    [InlineData(30)]
    [InlineData(144)]
    public void It_moves_alike_at_every_frame_rate(int rate)
    {
        Attach();
        Run(60, 0.5f);
        // The height is read before Turn runs, as the parts of the tuple are evaluated from left
        // to right.
        var (low, (swing, _)) = (Tip.Position.Y, Turn(60));
        avatar.LocalEuler = default;
        Run(rate, 1.5f);
        Assert.InRange(Tip.Position.Y, low - 0.005f, low + 0.005f);
        Assert.InRange(Turn(rate).Swing / swing, 0.9f, 1.1f);
    }

    /// <summary>
    /// The method is changed on the structure that already exists, not in the recipe. The tip must
    /// sag by at least 1 mm, which shows that the simulation runs at all.
    /// </summary>
    [Theory]
    [InlineData(UpdateMethod.Fixed_Update)]
    [InlineData(UpdateMethod.Specified_FPS)]
    public void Other_recipes_step_at_rates_of_their_own(UpdateMethod method)
    {
        Attach();
        var structure = avatar.GetBelow<DynamicsStructure>()!;
        structure.DynamicsUpdateMethod = method;
        Step(60);
        Assert.InRange(HomeTip().Y - Tip.Position.Y, 0.001f, 0.03f);
        Assert.InRange(Turn(60).Swing, 0.03f, 0.25f);
    }

    /// <summary>
    /// Resting places are compared in the avatar's space, so they hold wherever it stands. A jump
    /// of 4 m in one frame, a quarter turn in a frame of half a second and a turn made while
    /// inactive must each carry the tail along without a swing.
    /// </summary>
    [Fact]
    public void Cuts_long_frames_and_another_figure_leave_it_at_rest()
    {
        Attach();
        Step(10);
        var rest = avatar.ToLocalPoint(Tip.Position);
        avatar.Position = new(4, 0, 0);
        Step();
        Assert.Equal(rest, avatar.ToLocalPoint(Tip.Position), Near(0.001f));
        avatar.LocalEuler = new(0, 90, 0);
        FrameLoop.Step(0.5f);
        Assert.Equal(rest, avatar.ToLocalPoint(Tip.Position), Near(0.001f));

        avatar.IsActive = false;
        avatar.LocalEuler = default;
        avatar.IsActive = true;
        Step();
        Assert.Equal(rest, avatar.ToLocalPoint(Tip.Position), Near(0.001f));

        // A larger head must lengthen the links too: 4 × 0.08 × 1.2 = 0.384. The root is held to
        // the head much more strictly than the rest, to a tenth of a millimetre.
        head.LocalScale = new(1.2f);
        Step(60);
        Assert.Equal(4 * Link * 1.2f, Length(), 0.02f);
        Assert.Equal(head.ToWorldPoint(new(0, 0, -0.1f)), avatar.Find("tail0")!.Position, Near(0.0001f));
    }

    /// <summary>
    /// The copy is made while the original is still swinging, so it must take its rest from what
    /// the original knows, not from the pose it was copied in.
    /// </summary>
    [Fact]
    public void Copies_know_its_rest_and_it_takes_along_what_it_brought()
    {
        var manager = new Node("manager").Add<DynamicsManager>();
        Attach();
        Step(5);
        var rest = Tip.Position;
        avatar.LocalEuler = new(0, 40, 0);
        Step(3);
        var copy = avatar.Copy();
        copy.LocalEuler = default;
        Step();
        Assert.Equal(rest, copy.Find("tail4")!.Position, Near(0.001f));

        manager.DisableDynamics();
        // HomeTip reads the original's head, so the point goes through the avatar's space to reach
        // the copy. No step comes between, so disabling must restore the pose at once, without the
        // sag.
        Assert.Equal(copy.ToWorldPoint(avatar.ToLocalPoint(HomeTip())), copy.Find("tail4")!.Position, Near(0.0001f));
        // Losing the tail's root must also remove what the recipe had put on the copy's head,
        // while the original keeps its own.
        copy.Find("tail0")!.Destroy();
        Step();
        Assert.Empty(copy.Find("Head")!.Components);
        Assert.NotEmpty(head.Components);
    }

    /// <summary>
    /// While paused, the tail turns with the avatar as if it were stiff, so its tip stays put in
    /// the avatar's space.
    /// </summary>
    [Fact]
    public void Paused_it_holds_still_and_a_shut_gate_builds_nothing()
    {
        var manager = new Node("manager").Add<DynamicsManager>();
        Attach();
        Step(5);
        manager.LogsPreWarming = true;
        avatar.Add<DynamicsAnimationEvents>().InitAndPauseDynamics();
        Step();
        Assert.Single(Log, line => line.Contains("settled in"));
        var held = avatar.ToLocalPoint(Tip.Position);
        avatar.LocalEuler = new(0, 50, 0);
        Step(5);
        Assert.Equal(held, avatar.ToLocalPoint(Tip.Position), Near(0.0001f));

        // From here the gate refuses. The copy brings along the node of the first attachment,
        // which is removed first, so that a structure found afterwards could only come from the
        // new attempt.
        manager.OnCheckDynamicsEnabled += () => false;
        var other = avatar.Copy();
        other.Find("New_BonusComponent")!.DestroyImmediate();
        Recipe().Attach(other);
        Assert.Empty(other.GetAllBelow<DynamicsStructure>());
    }

    /// <summary>
    /// Hanging straight, the third and fourth tail nodes would be about 6.4 cm from the sphere's
    /// centre, inside its radius of 10 cm, so the tail has to give way. The check is made on the
    /// tip.
    /// </summary>
    [Fact]
    public void Nothing_gets_into_the_body_and_nothing_is_left_behind()
    {
        Attach(new SphereColliderRecipe("Head", 0.1f, new(0, -0.2f, -0.15f)));
        Step(60);
        Assert.True(Vector3.Distance(Tip.Position, head.ToWorldPoint(new(0, -0.2f, -0.15f))) > 0.1f);
        AssertAllocatesNothing();
    }

    /// <summary>As far as it hangs when nothing pulls at it.</summary>
    private Vector3 HomeTip() => head.ToWorldPoint(new(0, -4 * Link, -0.1f));

    private float Length() => Enumerable.Range(0, 4).Sum(i => Vector3.Distance(avatar.Find("tail" + i)!.Position, avatar.Find("tail" + (i + 1))!.Position));

    /// <summary>A quarter turn in 0.3 s.</summary>
    /// <returns>How far the tip got from its place, and by how much of its length the tail was stretched.</returns>
    private (float Swing, float Stretch) Turn(int rate)
    {
        var (swing, stretch, from) = (0f, 0f, avatar.LocalEuler.Y);
        for (var time = 0f; time < 1.2f; time += 1f / rate)
        {
            avatar.LocalEuler = new(0, from + 90 * float.Clamp(time / 0.3f, 0, 1), 0);
            FrameLoop.Step(1f / rate);
            (swing, stretch) = (float.Max(swing, Vector3.Distance(Tip.Position, HomeTip())), float.Max(stretch, Length() / (4 * Link) - 1));
        }
        return (swing, stretch);
    }

    private static void Run(int rate, float seconds)
    {
        for (var time = 0f; time < seconds; time += 1f / rate) FrameLoop.Step(1f / rate);
    }

    /// <summary>
    /// The nodes must exist before the recipe is attached, as it refers to them by name. Extra
    /// spheres are added to the one the recipe already has.
    /// </summary>
    private void Attach(params SphereColliderRecipe[] colliders)
    {
        var bone = head;
        for (var i = 0; i < 5; i++) bone = new("tail" + i, bone) { LocalPosition = i == 0 ? new(0, 0, -0.1f) : new(0, -Link, 0) };
        var recipe = Recipe();
        recipe.SphereColliderRecipes.AddRange(colliders);
        new BonusComponentManager { bonusComponents = [recipe] }.BodyAttachComponents(avatar.Add<CharacterData>());
    }

    /// <summary>
    /// Makes new lists at each call, so a test can add to one recipe without changing another. Only
    /// "tail0" gets 1 for the last two values, and it is the node that the tests expect to follow
    /// the head exactly; the four links join the five nodes in a chain.
    /// </summary>
    private static DynamicsRecipe Recipe() => new()
    {
        parentName = "tail0",
        StructureName = "tail",
        DynamicsUpdateMethod = UpdateMethod.Update,
        Iterations = 4,
        Friction = 0.08f,
        PreWarmTime = 2,
        ParticleRecipes = [.. Enumerable.Range(0, 5).Select(i => new ParticleRecipe("tail" + i, 0.02f, i == 0 ? 1 : 0, i == 0 ? 1 : 0))],
        LinkRecipes = [.. Enumerable.Range(0, 4).Select(i => new LinkRecipe("tail" + i, "tail" + (i + 1), 0.2f, 0.3f))],
        SphereColliderRecipes = [new("Head", 0.05f, new(0, 0, 0.1f))],
    };

    /// <summary>
    /// Compares points by distance, since Assert.Equal would otherwise ask for identical
    /// coordinates.
    /// </summary>
    private static Func<Vector3, Vector3, bool> Near(float reach) => (a, b) => Vector3.Distance(a, b) < reach;
}
