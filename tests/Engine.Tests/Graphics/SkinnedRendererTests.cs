/*
 * Bends and widens a skinned strip and checks that pictures, bounds, baked meshes and copies
 * follow its bones and blend shapes. MakeStrip builds the mesh, two bones and the renderer; each
 * test then turns the upper bone or sets the shape's weight. The expected bounds are worked out
 * from the strip's size of 0.5 by 2, so they change with it.
 */
using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Tests.Graphics;

public class SkinnedRendererTests : PictureTest
{
    private const int Rings = 20;

    /// <summary>A flat strip, 2 high, whose upper half follows a second bone; the shape "wide" doubles its width.</summary>
    private static SkinnedRenderer MakeStrip()
    {
        var mesh = new Mesh { Name = "Strip" };
        var (positions, weights, triangles) = (new List<Vector3>(), new List<BoneWeight>(), new List<int>());
        for (var ring = 0; ring <= Rings; ring++)
        {
            var y = 2f * ring / Rings;
            // The upper bone's share rises from 0 at height 0.9 through 0.5 at 1 to 1 at 1.1,
            // which makes a smooth bend.
            var upper = Math.Clamp((y - 0.9f) / 0.2f, 0, 1);
            foreach (var x in (float[])[-0.25f, 0.25f])
            {
                positions.Add(new(x, y, 0));
                weights.Add(new(0, 1, 0, 0, new(1 - upper, upper, 0, 0)));
            }
            // The last ring has none above it to join with; going on would index vertices that do
            // not exist.
            if (ring == Rings) continue;
            var at = ring * 2;
            triangles.AddRange([at, at + 2, at + 3, at, at + 3, at + 1]);
        }
        (mesh.Positions, mesh.Weights) = ([.. positions], [.. weights]);
        mesh.Submeshes.Add([.. triangles]);
        mesh.RecalculateNormals();
        // Undoes the upper bone's rest height of 1. At rest bone and bind pose cancel out and the
        // strip stays as it was modelled.
        mesh.BindPoses = [Matrix4x4.Identity, Matrix4x4.CreateTranslation(0, -1, 0)];
        // The offsets equal the vertices' own x, so full weight moves 0.25 to 0.5.
        mesh.BlendShapes.Add(BlendShape.FromAll("wide", [.. positions.Select(position => new Vector3(position.X, 0, 0))]));

        var root = new Node("Strip");
        var lower = new Node("Lower", root);
        var upperBone = new Node("Upper", lower) { LocalPosition = new(0, 1, 0) };
        var material = new Material(Shader.Get("Engine/Unlit"));
        return root.Add<SkinnedRenderer>(renderer =>
            (renderer.SharedMesh, renderer.Bones, renderer.SharedMaterial) = (mesh, [lower, upperBone], material));
    }

    [Fact]
    public void Bones_and_shapes_move_what_is_drawn_and_what_is_measured()
    {
        var strip = MakeStrip();
        strip.HasExactBounds = true;
        var camera = new Node("Camera") { LocalPosition = new(0, 1, -5) }.Add<Camera>(camera => (camera.IsOrthographic, camera.OrthographicSize) = (true, 2));
        // Size 2 is half the height seen, so 32 pixels span 4 units, 8 to each, with the camera's
        // height of 1 at pixel 16.
        bool Shows(Texture picture, float x, float y) => picture.GetPixel((int)(16 + x * 8), (int)(16 + (y - 1) * 8)).A > 0.5f;

        var straight = camera.Capture(32, 32, Color.Clear);
        Assert.True(Shows(straight, 0, 1.8f) && !Shows(straight, 0.8f, 1) && !Shows(straight, 0.4f, 0.5f));

        // The upper half turns to the right, and the strip gets wider, at once.
        strip.Bones[1].LocalEuler = new(0, 0, -90);
        strip.SetWeight(strip.SharedMesh!.FindBlendShape("wide"), 100);
        // The top corners, 1 above the joint and 0.5 to either side, turn to x = 1 and heights 0.5
        // and 1.5. The lower half still reaches from −0.5 at height 0.
        Assert.True(strip.Bounds.Max.IsNear(new(1, 1.5f, 0)) && strip.Bounds.Min.IsNear(new(-0.5f, 0, 0)), strip.Bounds.ToString());
        var bent = camera.Capture(32, 32, Color.Clear);
        Assert.True(!Shows(bent, 0, 1.8f) && Shows(bent, 0.8f, 1) && Shows(bent, 0.4f, 0.5f));

        // A baked pose stands where the thing stood, with the same triangles.
        strip.Node.LocalPosition = new(0, 5, 0);
        var baked = strip.Bake();
        // The same bounds as before the node moved up by 5, so the baked mesh is relative to the
        // node.
        Assert.True(baked.Bounds.Max.IsNear(new(1, 1.5f, 0)));
        Assert.Equal(strip.SharedMesh.Submeshes[0], baked.Submeshes[0]);
    }

    [Fact]
    public void A_copy_follows_its_own_bones_and_keeps_the_weights()
    {
        var strip = MakeStrip();
        strip.SetWeight(0, 100);
        var copy = strip.Node.Copy().Get<SkinnedRenderer>()!;
        copy.HasExactBounds = true;
        // Turned after copying, and only on the first strip. A copy that shared its bones would
        // reach (1, 1.5); its own reach (0.5, 2), where 0.5 proves the weight of 100 was kept.
        strip.Bones[1].LocalEuler = new(0, 0, -90);
        Assert.True(copy.Bounds.Max.IsNear(new(0.5f, 2, 0)), copy.Bounds.ToString());
    }
}
