/*
 * Renders a small scene at reduced quality steps and holds the live pictures against those of a
 * direct camera.Render(), which must show full work. The constructor builds the scene for each
 * test. A test then sets Quality.Live, steps enough frames for still things to settle, and reads
 * camera.Target. Since every picture lands in that one target, a live picture must be read before
 * the next render. Quality.Live is static and outlasts a test, which is why Dispose sets it back.
 */
using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using SkiaSharp;

namespace Moxaris.Engine.Tests.Graphics;

/// <summary>A ball that moves over a floor, beside a box that stands still.</summary>
public sealed class QualityTests : PictureTest
{
    // Until what stands still is drawn no more.
    private const int Settled = 15;

    /// <summary>
    /// The dictionary is static while the scene belongs to a test instance, so each action takes
    /// the instance it shall change. Relative changes, such as that of the place, add up from one
    /// quality step to the next.
    /// </summary>
    private static readonly Dictionary<string, Action<QualityTests>> changes = new()
    {
        ["nothing"] = _ => { },
        ["a place"] = world => world.box.Node.LocalPosition += new Vector3(0.5f, 0, 0),
        ["a colour"] = world => world.box.SharedMaterial!.SetColor("_Color", new(0.2f, 0.9f, 0.4f)),
        ["a thing less"] = world => world.box.Enabled = false,
        ["a light"] = world => world.light.Node.LocalEuler = new(60, -40, 0),
        ["the air"] = _ => Atmosphere.SetAmbient(Color.White),
        ["the view"] = world => world.camera.Node.LocalPosition += new Vector3(0.3f, 0, 0),
        ["the background"] = world => world.camera.Background = new(0.2f, 0.1f, 0.5f),
    };

    private readonly MeshRenderer box, ball;
    private readonly Light light;
    private readonly Camera camera;

    public QualityTests()
    {
        // The floor's top is at height 0. The box stands on it, and the ball, of radius 0.5, hangs
        // 0.1 above it.
        box = Add(Mesh.CreateCube(), new(1.3f, 0.5f, 0.8f), Vector3.One, 0x6C3BFF);
        ball = Add(Mesh.CreateSphere(), new(-0.5f, 0.6f, 0), Vector3.One, 0xFF4F9A);
        Add(Mesh.CreateCube(), new(0, -0.5f, 0), new(6, 1, 6), 0xEDE8F5);
        light = new Node("Light") { LocalEuler = new(45, 40, 0) }.Add<Light>(light => light.Shadows = ShadowKind.Soft);
        camera = new Node("Camera") { LocalPosition = new(0, 2, -6), LocalEuler = new(15, 0, 0) }
            .Add<Camera>(camera => (camera.FieldOfView, camera.Target) = (40, new(160, 160)));
    }

    /// <summary>
    /// Hands out the names, not the actions, since a runner can list and print strings; the test
    /// looks its action up by name.
    /// </summary>
    public static TheoryData<string> Changes => [.. changes.Keys];

    public override void Dispose()
    {
        Quality.Live = Quality.Full;
        base.Dispose();
    }

    [Theory, MemberData(nameof(Changes))]
    public void Less_work_shows_the_same_scene_whatever_changes_in_it(string change)
    {
        foreach (var quality in Quality.Steps.Skip(1))
        {
            Quality.Live = quality;
            for (var i = 0; i < Settled; i++) Move();
            // Comes only after the box and the floor have settled, so that a picture kept from
            // before the change would show up in the very next frame.
            changes[change](this);
            Move();
            AssertLooksLikeFull(quality, "at once");
            // Settles once more, to catch a change that is shown at first and lost when still
            // things are kept again.
            for (var i = 0; i < Settled; i++) Move();
            AssertLooksLikeFull(quality, "later");
        }
    }

    [Fact]
    public void Pictures_that_are_kept_get_all_the_work()
    {
        var full = camera.Capture(120, 120, Color.Clear).Pixels;
        Quality.Live = Quality.Steps[^1];
        // Steps without Move, so the scene is the same for both captures and they can be compared
        // byte for byte.
        Step(Settled);
        Assert.Equal(full, camera.Capture(120, 120, Color.Clear).Pixels);
    }

    [Fact]
    public void Large_textures_come_in_a_small_size_first_and_soon_whole()
    {
        Quality.Live = Quality.Steps[1];
        // So near that one sees its fine stripes.
        camera.FieldOfView = 0.5f;
        (camera.Node.LocalPosition, camera.Node.LocalEuler) = (box.Node.LocalPosition - new Vector3(0, 0, 5), Vector3.Zero);
        // Each round needs a fresh texture, because that of the first round is already whole at
        // its end.
        Texture Striped() => PictureAtlas.Make(1024, 1024, canvas =>
        {
            canvas.Clear(SKColors.White);
            // Two black columns, then two white. A small size of the texture blends them to an
            // even grey, so contrast tells which size is on screen.
            for (var x = 0; x < 1024; x += 4) canvas.DrawRect(x, 0, 2, 1024, new());
        });
        foreach (var isKept in (bool[])[true, false])
        {
            var texture = Striped();
            (texture.HasMips, texture.Filter) = (true, FilterMode.Trilinear);
            box.SharedMaterial!.MainTexture = texture;
            Step();
            Assert.InRange(Contrast(), 0, 20);
            // A direct render must bring the whole texture at once; live frames may take until
            // they have settled.
            if (isKept) camera.Render();
            else Step(Settled);
            Assert.InRange(Contrast(), 80, 255);
        }

        // Between the darkest and the brightest fifth.
        int Contrast()
        {
            // Every fourth byte from the third on is a blue. Of 160 × 160 sorted values, those at
            // 20480 and 5120 are compared, which leaves out the few extremes at stripe edges.
            var blues = camera.Target!.ToTexture().Pixels.Where((_, at) => at % 4 == 2).Order().ToArray();
            return blues[blues.Length * 4 / 5] - blues[blues.Length / 5];
        }
    }

    [Fact]
    public void Faces_keep_their_details_and_are_hidden_by_what_stands_before_them()
    {
        var face = AddFace();
        Step(Settled);
        // Measured before the loop lowers the quality, as the measure for each step after it.
        var full = Contrast();
        foreach (var quality in Quality.Steps.Skip(1))
        {
            Quality.Live = quality;
            Step(Settled);
            Keep(camera.Target!.ToTexture(), $"face-{quality.Scale}");
            Assert.InRange(Contrast(), 0.7 * full, 1.3 * full);
        }

        // A hand, as it were.
        ball.Node.LocalPosition = face.Node.Position + 0.15f * (camera.Node.Position - face.Node.Position);
        // The ball's centre is now 0.9 from the face's, towards the camera, and covers its middle.
        // A single frame must show that, still at the last quality step.
        Step();
        Assert.InRange(Contrast(), 0, 0.2 * full);

        // How much neighbours differ in the middle of the face.
        double Contrast()
        {
            var (picture, middle) = (camera.Target!.ToTexture(), camera.WorldToScreen(face.Node.Position));
            // Two pixels are half the way from one stripe to the next, so a dark pixel meets a
            // bright one. Blurred or covered stripes bring the average down.
            return Enumerable.Range((int)middle.X - 8, 16)
                .Average(x => Math.Abs(picture.GetPixel(x, (int)middle.Y).G - picture.GetPixel(x + 2, (int)middle.Y).G));
        }
    }

    [Fact]
    public void Hair_shows_no_layer_below_it_where_a_face_ends()
    {
        var face = AddFace();
        var mesh = face.SharedMesh!;
        // Taken before the arrays are doubled: count is where the inner copy's vertices begin.
        // That copy has radius 0.48 and a black material, so a gap in the outer layer shows as a
        // dark pixel.
        var (count, outside) = (mesh.Positions.Length, mesh.Submeshes[0]);
        (mesh.Positions, mesh.Normals) = ([.. mesh.Positions, .. mesh.Positions.Select(place => place * 0.96f)], [.. mesh.Normals, .. mesh.Normals]);
        // It ends between two rings of the ball: one more of the inner layer is within it.
        (mesh.Uv, mesh.Weights, mesh.Face) = ([], [.. mesh.Weights, .. mesh.Weights], new(0, new(0, 0.3f, 0), 0.522f));
        // The same triangles over the second half of the vertices, as a submesh of their own,
        // which takes the second material.
        mesh.Submeshes.Add([.. outside.Select(corner => corner + count)]);
        mesh.Apply();
        face.SharedMaterials = [new(Shader.Get("Engine/Lit")), new(Shader.Get("Engine/Lit"))];
        face.SharedMaterials[1]!.SetColor("_Color", Color.Black);
        Step(Settled);
        var full = Darkest();
        foreach (var quality in Quality.Steps.Skip(1))
        {
            Quality.Live = quality;
            Step(Settled);
            Keep(camera.Target!.ToTexture(), $"layers-{quality.Scale}");
            Assert.InRange(Darkest(), 0.8 * full, 1);
        }

        // Down the middle of the ball.
        float Darkest()
        {
            var (picture, middle) = (camera.Target!.ToTexture(), camera.WorldToScreen(face.Node.Position));
            // The ball's radius is about 18 pixels, so 14 to either side of the middle stay on it.
            // The minimum lets one dark pixel fail the test.
            return Enumerable.Range((int)middle.Y - 14, 28).Min(y => picture.GetPixel((int)middle.X, y).G);
        }
    }

    [Fact]
    public void Ground_in_low_light_throws_no_shadows_onto_itself()
    {
        (box.Enabled, ball.Enabled, light.Node.LocalEuler) = (false, false, new(25, 40, 0));
        // Its top at 0.5 hides the small floor, whose top is at 0. With box and ball off, nothing
        // else can throw a shadow on it.
        Add(Mesh.CreateCube(), Vector3.Zero, new(40, 1, 40), 0xEDE8F5);
        foreach (var quality in Quality.Steps)
        {
            Quality.Live = quality;
            Step(Settled);
            var picture = camera.Target!.ToTexture();
            Keep(picture, $"ground-{quality.Scale}");
            var greens = Enumerable.Range(40, 80).Select(x => picture.GetPixel(x, (int)camera.WorldToScreen(new(0, 0.5f, -2)).Y).G).ToArray();
            // Even ground changes little from pixel to pixel, whereas stripes of its own shadow
            // would jump by more than 0.01, about 2.5 steps of 255.
            Assert.InRange(greens.Zip(greens.Skip(1), (a, b) => Math.Abs(a - b)).Max(), 0, 0.01f);
        }
    }

    /// <summary>A ball with upright stripes, four pixels from one to the next.</summary>
    private SkinnedRenderer AddFace()
    {
        var mesh = Mesh.CreateSphere();
        // Indices left at zero and a weight of 1 tie each vertex to bone 0, the renderer's own
        // node. With the identity as bind pose, the ball moves as a rigid thing.
        mesh.Weights = [.. mesh.Positions.Select(_ => new BoneWeight { Weights = Vector4.UnitX })];
        (mesh.BindPoses, mesh.Face) = ([Matrix4x4.Identity], new(0, Vector3.Zero, 0.6f));
        mesh.Apply();
        var stripes = PictureAtlas.Make(256, 4, canvas =>
        {
            canvas.Clear(SKColors.White);
            // 256 / 8 gives 32 stripes around the ball. At this camera's distance they are nearly
            // four pixels apart in the middle.
            for (var x = 0; x < 256; x += 8) canvas.DrawRect(x, 0, 4, 4, new());
        });
        return new Node("Face") { LocalPosition = new(-0.2f, 1.5f, 0) }.Add<SkinnedRenderer>(renderer =>
        {
            (renderer.SharedMesh, renderer.Bones) = (mesh, [renderer.Node]);
            renderer.SharedMaterial = new(Shader.Get("Engine/Lit")) { MainTexture = stripes };
        });
    }

    private void Move()
    {
        // Moves in every frame, so that the ball does not settle while box and floor do.
        ball.Node.LocalPosition += new Vector3(0.01f, 0, 0);
        Step();
    }

    private void AssertLooksLikeFull(Quality quality, string when)
    {
        // Must be read before Render, which draws over the same target.
        var live = camera.Target!.ToTexture();
        camera.Render();
        var full = camera.Target.ToTexture();
        Keep(live, $"quality-{quality.Scale}");
        Keep(full, "quality-full");
        var differences = live.Pixels.Zip(full.Pixels, (a, b) => Math.Abs(a - b)).ToArray();
        // Both limits count channel values of 0 to 255. The average catches a slight change all
        // over; the count allows at most 4096 of the 102400 values to be more than 24 off, which
        // catches a wrong patch that the average would hide.
        Assert.True(differences.Average() < 3.5, $"{quality}, {when}: {differences.Average():F2} on average");
        // Edges differ, but no whole part of the picture.
        Assert.True(differences.Count(difference => difference > 24) < differences.Length / 25,
            $"{quality}, {when}: {differences.Count(difference => difference > 24)} values");
    }

    private static MeshRenderer Add(Mesh mesh, Vector3 position, Vector3 scale, int color) =>
        new Node(mesh.Name) { LocalPosition = position, LocalScale = scale }.Add<MeshRenderer>(renderer =>
        {
            renderer.SetMesh(mesh);
            // Each thing gets its own material, so that a new colour for the box leaves ball and
            // floor as they are.
            renderer.SharedMaterial = new(Shader.Get("Engine/Lit"));
            renderer.SharedMaterial.SetColor("_Color", Color.FromRgb(color));
        });
}
