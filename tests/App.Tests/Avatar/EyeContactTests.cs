/*
 * Measures where the eyes of a complete avatar point by comparing pupil positions on the posed
 * mesh with the eye bones. The constructor makes the avatar and puts it into a standing pose; a
 * test then places the main camera relative to the head, lets frames pass and compares angles.
 * Seen, Pupils and Degrees do the geometry, in world space.
 */
using System.Numerics;
using Moxaris.Characters.EyeAim;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Animation;

namespace Moxaris.App.Tests.Avatar;

/// <summary>Where the pupils of a whole avatar point to.</summary>
public class EyeContactTests : ContentTest
{
    private readonly IMoxari moxari;
    private readonly Node head;

    public EyeContactTests()
    {
        moxari = Make(new() { Species = MoxariSpecies.Unified, DNA = new() { ["female"] = 1 } }).Moxari;
        moxari.Animator!.Controller = AnimatorController.Of(Load<AnimationClip>("pose_standing"));
        // One frame puts the clip's pose on the bones, which the tests then measure from.
        Step();
        head = moxari.Root.Find("Head")!;
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(25, 0)]
    [InlineData(-25, 15)]
    [InlineData(12, -15)]
    public void People_meet_its_eyes(float aside, float up)
    {
        var camera = Place(aside, up);
        // The eyes turn over time, so they get sixty frames to arrive.
        Step(60);
        foreach (var (pupil, eye) in Pupils()) Assert.InRange(Degrees(pupil - eye, camera.Node.Position - eye), 0, 2);
    }

    [Fact]
    public void It_looks_ahead_when_nobody_is_before_it_and_at_its_own_things_when_a_clip_says_so()
    {
        // Taken before there is a camera, as the measure of looking ahead.
        var ahead = Pupils();
        // At 90 degrees the camera is level with the side of the head, too far round to be looked
        // at.
        var camera = Place(90, 0);
        Step(60);
        Assert.All(Pupils().Zip(ahead), pair => Assert.InRange(Vector3.Distance(pair.First.Pupil, pair.Second.Pupil), 0, 0.0002f));

        // For a picture it does so at once.
        camera.Node.Position = Seen(20, 0);
        // No frame passes between this call and the check, so the pose must be right on return.
        moxari.Root.Get<EyeContact>()!.LookInto(camera);
        foreach (var (pupil, eye) in Pupils()) Assert.InRange(Degrees(pupil - eye, camera.Node.Position - eye), 0, 2);

        // It glances away, with its eyes fixed on nothing but what the clip says.
        moxari.Animator!.Controller = AnimatorController.Of(Load<AnimationClip>("idle"));
        moxari.Animator.Play("Idle", time: 5);
        Step();
        camera.Node.Position = Seen(0, 0);
        Step(2);
        // The camera is straight ahead, so an angle above 8 degrees can only come from the clip.
        foreach (var (pupil, eye) in Pupils()) Assert.True(Degrees(pupil - eye, camera.Node.Position - eye) > 8);
    }

    private Camera Place(float aside, float up) => new Node("Camera") { Position = Seen(aside, up) }.Add<Camera>(camera => camera.IsMain = true);

    /// <summary>A place before the face.</summary>
    private Vector3 Seen(float aside, float up)
    {
        var eyes = (moxari.Root.Find("LeftEye")!.Position + moxari.Root.Find("RightEye")!.Position) / 2;
        // Goes 2.5 units along the head's own Z axis. The upward angle is negated because a
        // positive turn about X tips that axis down.
        return eyes + Vector3.Transform(Vector3.UnitZ * 2.5f, head.Rotation * Rotation.FromEuler(-up, aside, 0));
    }

    /// <summary>
    /// Gives, for each eye, the pupil on the mesh as currently posed and the position of the eye
    /// bone, from which the direction of the gaze follows.
    /// </summary>
    private (Vector3 Pupil, Vector3 Eye)[] Pupils()
    {
        var renderer = moxari.Renderer!;
        var (mesh, posed) = (renderer.Mesh!, renderer.Bake());
        // The var pattern matches anything and just gives the list a name inside the expression.
        return [.. ((string, string)[])[("L", "Left"), ("R", "Right")] is var eyes ? eyes.Select(eye =>
        {
            // The foremost point of an eyeball at rest is its pupil.
            var shape = mesh.BlendShapes[mesh.FindBlendShape($"eye_{eye.Item1}_geo_blendShape.eyeLookIn{eye.Item2}")];
            // Searches only the vertices that the eye's look shape moves, and does so in the
            // unposed mesh. The index found there holds for the baked mesh too, where the same
            // vertex is read in its turned position.
            var pupil = shape.Vertices.MaxBy(vertex => mesh.Positions[vertex].Z);
            return (renderer.Node.ToWorldPoint(posed.Positions[pupil]), moxari.Root.Find(eye.Item2 + "Eye")!.Position);
        }) : []];
    }

    /// <summary>
    /// Rounding can push the product of two unit vectors slightly past 1, where Acos gives NaN,
    /// hence the clamp. Parallel vectors give 0 degrees, perpendicular ones 90.
    /// </summary>
    private static float Degrees(Vector3 a, Vector3 b) =>
        MathF.Acos(Math.Clamp(Vector3.Dot(Vector3.Normalize(a), Vector3.Normalize(b)), -1, 1)) / VectorMath.DegreesToRadians;
}
