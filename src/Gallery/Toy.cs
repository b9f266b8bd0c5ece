/*
 * Builds an animated creature in code, with no model file, and a lit floor for it to stand on. Add
 * makes a chain of bones, skins one body mesh to it, hangs eyes, cheeks, mouth and arms on the
 * bones, and returns the Animator that plays the sway clip. MakeBody gets its outline by asking
 * RadiusAt, and through it IsInside, how far the melted blobs reach at each height. The tables
 * bones, zones and blobs are tied to each other by index and height, and the clip finds its nodes
 * by name, so these must be changed together.
 */
using System.Numerics;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Gallery;

/// <summary>A soft creature that sways on its bones: one skinned mesh, with eyes and arms that hang at them.</summary>
internal static class Toy
{
    /// <summary>
    /// These count steps, not vertices: the mesh has 111 rings of 41 vertices, 4551 in all.
    /// </summary>
    private const int Rings = 110, Segments = 40;

    /// <summary>
    /// Heights are measured from the foot of the toy, and each bone is the parent of the next.
    /// Positions in this list are used as numbers elsewhere: 2 carries the arms, 3 the face.
    /// </summary>
    private static readonly (string Name, float Height)[] bones =
        [("Root", 0), ("Belly", 0.35f), ("Chest", 0.7f), ("Head", 1.0f), ("Stalk", 1.5f), ("Tip", 1.68f)];

    /// <summary>
    /// Entry i is where bone i hands over to bone i + 1, so there must be one zone fewer than
    /// bones, in rising order. Between 1 and 1.36 there is none, which keeps the head stiff.
    /// </summary>
    private static readonly (float From, float To)[] zones = [(0.05f, 0.45f), (0.45f, 0.72f), (0.72f, 1), (1.36f, 1.6f), (1.6f, 1.74f)];

    /// <summary>Round parts that melt into each other: height of the middle, half the width, half the height.</summary>
    private static readonly (float Middle, float Width, float Height)[] blobs =
        [(0.36f, 0.44f, 0.36f), (1.12f, 0.43f, 0.36f), (1.5f, 0.045f, 0.26f), (1.765f, 0.095f, 0.095f)];

    public static Animator Add(Node? parent, Color color)
    {
        var toy = new Node("Toy", parent);
        var skeleton = new Node[bones.Length];
        // Turns heights from the foot into offsets from the parent: Chest sits at 0.7 - 0.35 =
        // 0.35 above Belly.
        for (var i = 0; i < bones.Length; i++)
            skeleton[i] = new(bones[i].Name, i == 0 ? toy : skeleton[i - 1])
            {
                LocalPosition = new(0, bones[i].Height - (i == 0 ? 0 : bones[i - 1].Height), 0),
            };
        // The skeleton must keep the order of the bones table, since weights and bind poses refer
        // to bones by index.
        new Node("Body", toy).Add<SkinnedRenderer>(body =>
            (body.SharedMesh, body.Bones, body.SharedMaterial) = (MakeBody(), skeleton, Material(color, 0.55f)));

        var head = skeleton[3];
        foreach (var side in (int[])[-1, 1])
        {
            var eye = Ball("Eye", head, new(side * 0.16f, 0.2f, -0.39f), new(0.13f, 0.16f, 0.08f), Color.White, 0.85f);
            // A child of the eye, so the eye's scale applies to it as well: a width of 0.62 comes
            // out as 0.62 * 0.13, about 0.08. The offset towards the middle mirrors with side.
            Ball("Pupil", eye, new(-side * 0.08f, -0.04f, -0.3f), new(0.62f, 0.62f, 0.6f), Color.FromRgb(0x241C3A), 0.9f);
            Ball("Glint", eye, new(0.04f, 0.14f, -0.6f), new(0.2f, 0.17f, 0.15f), Color.White, 0.9f, glows: true);
            Ball("Cheek", head, new(side * 0.27f, 0.08f, -0.345f), new(0.1f, 0.06f, 0.05f), Color.Lerp(color, Color.FromRgb(0xFF3B6B), 0.6f), 0.3f);
            // An empty node as the joint: the clip turns it by its name, and the arm below swings
            // around this point instead of its own middle.
            var shoulder = new Node(side < 0 ? "LeftArm" : "RightArm", skeleton[2]) { LocalPosition = new(side * 0.33f, 0.0f, -0.06f) };
            // The slant is set on the ball and not on the shoulder, whose rotation the clip
            // overwrites.
            Ball("Arm", shoulder, new(side * 0.07f, -0.12f, 0), new(0.13f, 0.33f, 0.14f), color, 0.55f).LocalEuler = new(0, 0, side * 28);
        }
        Ball("Mouth", head, new(0, 0.085f, -0.435f), new(0.085f, 0.04f, 0.04f), Color.FromRgb(0x5A1F45), 0.4f);

        var animator = toy.Add<Animator>();
        animator.Controller = AnimatorController.Of(MakeSway());
        return animator;
    }

    /// <summary>A key light from the front left, a cool fill, a rim from behind, and a floor.</summary>
    public static void AddStage(Color floor)
    {
        // The box is 1 high with its middle at -0.5, so its top lies at 0, where the toy's heights
        // begin.
        var ground = Part("Floor", Mesh.CreateCube(), null, new(0, -0.5f, 0), new(60, 1, 60), Material(floor, 0.25f));
        ground.CastsShadows = false;
        Atmosphere.Sky = Color.FromRgb(0x9C97BE);
        Atmosphere.Equator = Color.FromRgb(0x8A84A6);
        Atmosphere.Ground = Color.FromRgb(0x75687E);
        (Atmosphere.Fog, Atmosphere.FogColor, Atmosphere.FogStart, Atmosphere.FogEnd) = (FogKind.Linear, floor, 8, 26);
        Lamp(new(48, 32, 0), 0xFFF0DC, 0.85f).Shadows = ShadowKind.Soft;
        Lamp(new(15, -55, 0), 0xC4D4FF, 0.22f);
        Lamp(new(25, 165, 0), 0xFFE3F4, 0.55f);
    }

    private static Light Lamp(Vector3 turn, int color, float intensity) =>
        new Node("Lamp") { LocalEuler = turn }.Add<Light>(light => (light.Color, light.Intensity) = (Color.FromRgb(color), intensity));

    private static Node Ball(string name, Node parent, Vector3 position, Vector3 size, Color color, float smoothness, bool glows = false)
    {
        // A glowing ball takes the unlit shader as it comes; color and smoothness apply to the lit
        // material alone.
        var material = glows ? new Material(Shader.Get("Engine/Unlit")) : Material(color, smoothness);
        return Part(name, Mesh.CreateSphere(24), parent, position, size, material).Node;
    }

    private static MeshRenderer Part(string name, Mesh mesh, Node? parent, Vector3 position, Vector3 size, Material material)
    {
        var renderer = new Node(name, parent) { LocalPosition = position, LocalScale = size }.Add<MeshRenderer>();
        renderer.SetMesh(mesh);
        renderer.SharedMaterial = material;
        return renderer;
    }

    private static Material Material(Color color, float smoothness)
    {
        var material = new Material(Shader.Get("Engine/Lit"));
        material.SetColor("_Color", color);
        material.SetFloat("_Smoothness", smoothness);
        return material;
    }

    private static Mesh MakeBody()
    {
        // The parts reach a little higher together than each of them does.
        var top = 1.8f;
        while (IsInside(0, top)) top += 0.001f;
        var (positions, weights, triangles) = (new List<Vector3>(), new List<BoneWeight>(), new List<int>());
        for (var ring = 0; ring <= Rings; ring++)
        {
            // Closer together at both ends, where the outline turns.
            var height = top * (1 - MathF.Cos(MathF.PI * ring / Rings)) / 2;
            // Both ends are closed to a point; the rings between them take the outline's radius.
            var radius = ring is 0 or Rings ? 0 : RadiusAt(height);
            for (var segment = 0; segment <= Segments; segment++)
            {
                var (sin, cos) = MathF.SinCos(2 * MathF.PI * segment / Segments);
                positions.Add(new(cos * radius, height, sin * radius));
                weights.Add(Weigh(height));
                // The last ring and the last segment close the faces of their neighbours, and no
                // new face begins at them.
                if (ring == Rings || segment == Segments) continue;
                // Indices of the same segment on this ring and the next. For ring 0, segment 0
                // they are 0 and 41, which gives the triangles 0, 41, 42 and 0, 42, 1.
                var (low, high) = (ring * (Segments + 1) + segment, (ring + 1) * (Segments + 1) + segment);
                triangles.AddRange([low, high, high + 1, low, high + 1, low + 1]);
            }
        }
        var mesh = new Mesh { Name = "Toy", Positions = [.. positions], Weights = [.. weights] };
        mesh.Submeshes.Add([.. triangles]);
        mesh.RecalculateNormals();
        // The first and the last vertex of a ring are one point.
        for (var ring = 0; ring <= Rings; ring++)
        {
            // Each of the two has been given normals from the faces on its own side only; sharing
            // their sum keeps the seam from showing in the light.
            var (first, last) = (ring * (Segments + 1), ring * (Segments + 1) + Segments);
            mesh.Normals[first] = mesh.Normals[last] = (mesh.Normals[first] + mesh.Normals[last]).Normalized();
        }
        // At rest the bones are not turned, so taking off the bone's height is enough to bring a
        // point into its space.
        mesh.BindPoses = [.. bones.Select(bone => Matrix4x4.CreateTranslation(0, -bone.Height, 0))];
        // Holds offsets, not positions. They are strongest at height 0.3, where a point moves out
        // by 30 percent of its X and Z and down by 12 percent of its height, and they fade to
        // almost nothing towards the head.
        mesh.BlendShapes.Add(BlendShape.FromAll("squash", [.. positions.Select(point =>
            new Vector3(point.X, -point.Y * 0.4f, point.Z) * 0.3f * MathF.Exp(-MathF.Pow((point.Y - 0.3f) / 0.28f, 2)))]));
        return mesh;
    }

    /// <summary>Where the melted parts end at that height.</summary>
    private static float RadiusAt(float height)
    {
        // Halves the range 20 times, down to less than a millionth. It relies on 0.6 being outside
        // everywhere, so wider blobs need a larger bound. Where not even the axis is inside, the
        // result is 0.
        var (inside, outside) = (0f, 0.6f);
        for (var step = 0; step < 20; step++)
        {
            var radius = (inside + outside) / 2;
            if (IsInside(radius, height)) inside = radius;
            else outside = radius;
        }
        return inside;
    }

    private static bool IsInside(float radius, float height) => blobs.Sum(blob =>
    {
        // Roughly the distance to the blob's edge, negative inside. At the edge a blob adds
        // exactly 1, so alone it ends there. Two blobs that are each 0.049 away add about 0.5
        // each, which just passes the limit and makes them flow together.
        var away = (new Vector2(radius / blob.Width, (height - blob.Middle) / blob.Height).Length() - 1) * Math.Min(blob.Width, blob.Height);
        return MathF.Exp(-away * 14);
    }) > 1;

    // Each bone hands over to the next within a zone of its own; the head between two of them stays stiff.
    private static BoneWeight Weigh(float height)
    {
        // Finds the highest zone that begins at or below this height, or the first one. At 0.585,
        // the middle of the second zone, Belly and Chest get half each; at 1.2 the share is
        // clamped to 1 and Head gets everything.
        var bone = zones.Length - 1;
        while (bone > 0 && height < zones[bone].From) bone--;
        var t = Math.Clamp((height - zones[bone].From) / (zones[bone].To - zones[bone].From), 0, 1);
        // Smooths the share so that it starts and ends flat, which avoids a crease at the borders
        // of a zone.
        t = t * t * (3 - 2 * t);
        return new((ushort)bone, (ushort)(bone + 1), 0, 0, new(1 - t, t, 0, 0));
    }

    private static AnimationClip MakeSway()
    {
        const float Length = 2.4f;
        var clip = new AnimationClip { Name = "Sway", Length = Length };
        // Writes 25 keys 0.1 apart, with one at both ends, so the last equals the first and the
        // loop closes. The delay is a share of the length: 0.1 for Head means 0.24 later, which
        // lets the movement travel upwards. The nod runs twice for each sway.
        void Turn(string bone, float angle, float delay, float nod = 0) => clip.Tracks.Add(ClipTrack.Rotation(bone,
            Enumerable.Range(0, 25).Select(i => i * Length / 24).Select(time =>
            {
                var wave = MathF.Sin(2 * MathF.PI * (time / Length - delay));
                return (time, Rotation.FromEuler(nod * MathF.Cos(4 * MathF.PI * (time / Length - delay)), 0, wave * angle));
            })));
        Turn("Belly", 5, 0);
        Turn("Chest", 7, 0.04f);
        Turn("Head", 6, 0.1f, 3);
        Turn("Stalk", 16, 0.18f, 6);
        Turn("Tip", 26, 0.26f, 10);
        Turn("LeftArm", 14, 0.12f);
        Turn("RightArm", 14, 0.12f);
        // Squashes twice in a loop, fullest at 0, 1.2 and 2.4. "Body" and "squash" must match the
        // names of the node and the blend shape made above.
        clip.Tracks.Add(ClipTrack.Float("Body", TrackKind.BlendShape, "squash", (0, 60), (Length / 4, 0), (Length / 2, 60), (Length * 3 / 4, 0), (Length, 60)));
        return clip;
    }
}
