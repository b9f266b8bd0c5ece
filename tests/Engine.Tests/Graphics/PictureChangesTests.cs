/*
 * Checks that PictureChanges notices whatever may alter the screen, tells how much has changed,
 * and that a picture redrawn in part equals one drawn as a whole. Build makes a small scene with
 * something of each kind to change. Draw runs a frame and settles its changes; FindNext runs one
 * without drawing and returns what has changed since. A test has to call Draw before its change,
 * or the making of the scene would count as well.
 */
using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Tests.Graphics;

public class PictureChangesTests : PictureTest
{
    /// <summary>
    /// Each entry changes one thing in a fresh world. The keys are the theory's data, so a new
    /// entry is tested without further work.
    /// </summary>
    private static readonly Dictionary<string, Action<World>> changes = new()
    {
        ["a colour"] = world => world.Image.Color = new(1, 0, 0),
        ["a place"] = world => world.Image.Rect.AnchoredPosition += new Vector2(3, 0),
        ["a fading group"] = world => world.Image.Node.Get<CanvasGroup>()!.Alpha = 0.5f,
        ["a mask"] = world => world.Image.Node.Parent!.Get<RectMask>()!.Padding = new(5),
        ["a hidden node"] = world => world.Image.Node.IsActive = false,
        ["a removed canvas"] = world => world.Image.Node.Parent!.Parent!.Destroy(),
        ["another texture"] = world => world.Image.Texture = Texture.Grey,
        ["other pixels of a texture"] = world => world.Pixels.Apply(),
        ["a picture drawn into a texture"] = world => Blit.Draw(Texture.White, world.Drawn),
        ["a material"] = world => world.Cube.SharedMaterial!.SetColor("_Color", new(0, 1, 0)),
        ["a moved thing"] = world => world.Cube.Node.LocalPosition += Vector3.UnitX,
        ["a light"] = world => world.Light.Intensity = 0.5f,
        ["a camera"] = world => world.Camera.FieldOfView = 50,
        ["a filter"] = world => world.Post.Settings.Saturation = 0.5f,
        ["the air"] = _ => Atmosphere.FogColor = new(0.5f, 0, 0),
    };

    private sealed record World(RawImage Image, Texture Pixels, RenderTexture Drawn, MeshRenderer Cube, Light Light, Camera Camera, PostVolume Post);

    public static TheoryData<string> Changes => [.. changes.Keys];

    [Theory, MemberData(nameof(Changes))]
    public void A_screen_is_out_of_date_once_for_each_change(string change)
    {
        var world = Build();
        Draw();
        // The world has to be at rest first, or the next assertion would prove nothing about the
        // change.
        Assert.Equal(PictureChange.Nothing, FindNext());

        changes[change](world);
        Assert.Equal(PictureChange.Anything, FindNext());
        Draw();
        // One drawn picture has to be enough to use up the change.
        Assert.Equal(PictureChange.Nothing, FindNext());
    }

    [Fact]
    public void What_was_never_drawn_can_change_unseen()
    {
        Build();
        // Nothing in the scene uses these two, so neither their changes nor the end of the texture
        // may cause a redraw.
        var (material, pixels) = (new Material(Shader.Get("Engine/Lit")), new Texture(2, 2));
        Draw();
        material.SetColor("_Color", new(0, 1, 0));
        pixels.Apply();
        pixels.DestroyImmediate();
        Assert.Equal(PictureChange.Nothing, FindNext());
    }

    [Fact]
    public void People_who_only_move_their_limbs_change_no_more_than_their_poses()
    {
        var world = Build();
        var bone = new Node("Bone");
        var person = new Node("Person").Add<SkinnedRenderer>(renderer =>
        {
            (renderer.SharedMesh, renderer.SharedMaterial, renderer.Bones) = (Mesh.CreateCube(), world.Cube.SharedMaterial, [bone]);
        });
        Draw();
        // The steps go from the least change to the greatest: a bone that turns is a matter of
        // poses, one that shifts is movement, and a turn of the person's own node may change
        // anything.
        bone.LocalRotation = Rotation.FromEuler(new(0, 10, 0));
        Assert.Equal(PictureChange.Poses, FindNext());
        bone.LocalPosition = new(0, 0.02f, 0);
        Assert.Equal(PictureChange.Movement, FindNext());
        person.Node.LocalRotation = bone.LocalRotation;
        Assert.Equal(PictureChange.Anything, FindNext());
    }

    [Fact]
    public void What_is_drawn_anew_in_part_looks_as_if_all_were()
    {
        var canvas = Canvas.Make("canvas").Node;
        Panel Add(Node parent, Color color, float size, Vector2 place)
        {
            // Round corners, shadows and the see-through front let a panel's pixels depend on what
            // lies beneath, so a part redrawn without its surroundings would look different.
            var panel = new Node("panel", parent)
                .Add<Panel>(panel => (panel.Color, panel.CornerRadius, panel.Shadow) = (color, 20, new(8, 24, new(0, 0, 0, 0.4f))));
            (panel.Rect.SizeDelta, panel.Rect.AnchoredPosition) = (new(size), place);
            return panel;
        }
        var back = Add(canvas, new(0.9f, 0.9f, 1), 300, Vector2.Zero);
        // The front panel is a child of this one and is cut to its shape, so a new corner radius
        // here changes the front too.
        back.Node.Add<ImageMask>();
        var front = Add(back.Node, new(1, 0.3f, 0.6f, 0.7f), 90, new(100, 40));
        var other = Add(Canvas.Make("above", sortingOrder: 1).Node, new(0.4f, 0.2f, 1), 60, new(-80, -90));
        Draw();
        // The steps build on each other: the panel above is switched off, on again, and at last
        // removed with its canvas.
        Action[] steps =
        [
            () => front.Color = new(0.2f, 0.8f, 0.4f, 0.7f),
            () => front.Rect.AnchoredPosition += new Vector2(13.5f, 7),
            () => other.Enabled = false,
            () => Add(canvas, new(1, 0.8f, 0), 40, new(20, 60)),
            () => back.CornerRadius = 60,
            () => other.Enabled = true,
            () => other.Node.Parent!.DestroyImmediate(),
        ];
        foreach (var step in steps)
        {
            step();
            Draw();
            // Taken after a frame that had to redraw only what the step changed.
            var part = Display.Picture.ToTexture();
            // Puts the whole screen out of date, so the next Draw gives the picture to compare
            // with.
            PictureChanges.Mark();
            Draw();
            // Cut off, the card may round otherwise.
            Assert.InRange(Display.Picture.ToTexture().Pixels.Zip(part.Pixels, (whole, part) => Math.Abs(whole - part)).Max(), 0, 2);
        }
    }

    private static World Build()
    {
        var mask = new Node("mask", Canvas.Make("canvas").Node).Add<Image>();
        mask.Node.Add<RectMask>();
        // The changes find the mask as the image's parent and the canvas as the parent of that, so
        // this nesting has to stay.
        var image = new Node("image", mask.Node).Add<RawImage>();
        image.Node.Add<CanvasGroup>();
        var pixels = new Texture(2, 2);
        image.Texture = pixels;
        var cube = new Node("cube") { LocalPosition = new(0, 0, 3) }.Add<MeshRenderer>(renderer =>
        {
            renderer.SetMesh(Mesh.CreateCube());
            renderer.SharedMaterial = new(Shader.Get("Engine/Lit"));
        });
        // Nothing in the scene shows the 4 by 4 render texture, yet a picture drawn into it is
        // expected to count as a change.
        return new(image, pixels, new(4, 4), cube, new Node("light").Add<Light>(),
            new Node("camera").Add<Camera>(camera => camera.HasPostProcessing = true), new Node("post").Add<PostVolume>());
    }

    private static void Draw()
    {
        FrameLoop.DrawsFrames = true;
        Step();
        // Find takes in what the frame brought and Settle closes it, so that the next Find starts
        // from this picture.
        PictureChanges.Find();
        PictureChanges.Settle();
    }

    /// <summary>After a frame in which nothing is drawn.</summary>
    private static PictureChange FindNext()
    {
        // A drawn frame could use up the changes before Find sees them. The switch is static, so
        // it is turned on again for the frames that follow.
        FrameLoop.DrawsFrames = false;
        Step();
        FrameLoop.DrawsFrames = true;
        return PictureChanges.Find();
    }
}
