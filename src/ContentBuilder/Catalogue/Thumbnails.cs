using System.Numerics;
using Moxaris.Characters;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Wardrobe;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Models;

namespace Moxaris.ContentBuilder.Catalogue;

/// <summary>Small pictures of the content for pickers: the thing itself from where it is seen best, in soft light, on nothing.</summary>
internal static partial class Thumbnails
{
    private const int Size = 256, Fine = 2 * Size;

    /// <summary>So far out of the picture goes the other one of a pair.</summary>
    private const float Aside = 10;

    private static readonly Color skin = Color.FromRgb(0xE2AC8C);

    /// <summary>Eyes, jaw and so on, as the middle and the height of the picture in metres.</summary>
    private static readonly Dictionary<string, (Vector2 Middle, float Height)> areas = new()
    {
        ["eyes"] = (new(0, 1.622f), 0.13f), ["jaw"] = (new(0, 1.555f), 0.19f), ["lips"] = (new(0, 1.546f), 0.09f),
        ["nose"] = (new(0, 1.588f), 0.11f), ["brow"] = (new(0, 1.65f), 0.13f), ["face"] = (new(0, 1.605f), 0.25f),
        ["eye"] = (new(0.037f, 1.624f), 0.056f), ["cheeks"] = (new(0, 1.596f), 0.14f), ["temples"] = (new(0, 1.628f), 0.155f),
    };

    /// <summary>The tints of the regions 1 to 4 of what people design themselves.</summary>
    private static readonly Vector3[] regions = [new(1), new(0.80f, 0.74f, 1), new(0.56f, 0.42f, 1), new(1, 0.55f, 0.75f)];

    public static Texture OfWearable(CharacterPackage package, string name)
    {
        return Draw([.. package.Slots.Where(slot => slot.MeshData != null).Select(slot => (slot.MeshData!, PaintOf(package, slot)))],
            WearableKind.Of(package.Name), name);
    }

    /// <summary>Elements of a custom wearable with their regions in different tints, to show what can be coloured.</summary>
    public static Texture OfDesign(CharacterPackage[] elements, WearableKind kind, string name)
    {
        return Draw([.. elements.SelectMany(element => element.Slots).Select(slot => (slot.MeshData!, PaintOf(slot.Material.Template)))], kind, name);

        static Func<Vector2, Color> PaintOf(Material material)
        {
            var (albedo, mask) = (material.GetTexture("_AlbedoTransparency")!, material.GetTexture("_RGBAMask")!);
            return uv =>
            {
                var (own, weights) = (albedo.Sample(uv.X, uv.Y), mask.Sample(uv.X, uv.Y));
                var tint = regions[0] * weights.R + regions[1] * weights.G + regions[2] * weights.B
                    + regions[3] * weights.A + Vector3.One * (1 - weights.R - weights.G - weights.B - weights.A);
                return new(own.R * tint.X, own.G * tint.Y, own.B * tint.Z);
            };
        }
    }

    /// <summary>A head with the given shapes, close to the area that they change.</summary>
    /// <param name="decorate">Changes the colour of the skin at a place of its texture.</param>
    public static Texture OfFace(CharacterPackage species, string area, string[] shapes, string name, Func<Vector2, Color, Color>? decorate = null)
    {
        var picture = new Picture { Frame = areas[area] };
        foreach (var slot in species.Slots)
        {
            if (slot.MeshData is not { } mesh || slot.Name == "body_geo") continue;
            var (vertices, normals) = Shaped(mesh, shape => shapes.Contains(shape) || shape == "female" ? 1 : 0);
            var paint = PaintOf(species, slot);
            picture.Draw(mesh, vertices, normals,
                decorate != null && slot.Material.Template.Shader.Name == "Custom/Skin" ? uv => decorate(uv, paint(uv)) : paint);
        }
        return picture.Finish(name);
    }

    private static (Vector3[] Vertices, Vector3[] Normals) Shaped(MeshData mesh, Func<string, float> shareOf)
    {
        Vector3[] vertices = [.. mesh.Vertices], normals = [.. mesh.Normals];
        foreach (var shape in mesh.BlendShapes)
        {
            var share = shareOf(shape.Name);
            for (var i = 0; share > 0 && i < shape.Vertices.Length; i++)
            {
                vertices[shape.Vertices[i]] += share * shape.Positions[i];
                if (shape.Normals != null) normals[shape.Vertices[i]] += share * shape.Normals[i];
            }
        }
        return (vertices, normals);
    }

    private static Texture Draw((MeshData Mesh, Func<Vector2, Color> Paint)[] parts, WearableKind kind, string name)
    {
        var across = parts.SelectMany(part => part.Mesh.Vertices).Select(vertex => vertex.X).ToArray();
        var isPair = across.All(x => MathF.Abs(x) > 0.012f) && across.Any(x => x > 0);
        var forms = parts.Select(part => Placed(part.Mesh, kind, isPair)).ToArray();
        var picture = new Picture { Frame = Frame([.. forms.SelectMany(form => form.Vertices).Where(vertex => vertex.X > -Aside / 2)]) };
        foreach (var ((mesh, paint), (vertices, normals)) in parts.Zip(forms)) picture.Draw(mesh, vertices, normals, paint);
        return picture.Finish(name);
    }

    /// <summary>As it is shown best: with lowered arms, turned, and one of a pair only.</summary>
    private static (Vector3[] Vertices, Vector3[] Normals) Placed(MeshData mesh, WearableKind kind, bool isPair)
    {
        // Who looks at people sees their right side on the left.
        var view =
            Matrix4x4.CreateScale(-1, 1, 1) * Matrix4x4.CreateRotationY(kind.Turn * MathF.PI / 180) * Matrix4x4.CreateRotationX(kind.Tilt * MathF.PI / 180);
        var hasArms = mesh.Bones == Skeleton.MeshBones;
        var ways = mesh.Vertices.Zip(mesh.Weights, (vertex, weight) =>
            (hasArms ? Stance.Upright.Of(BoneMix.Of(weight)) : Matrix4x4.Identity) * view
                * Matrix4x4.CreateTranslation(isPair && vertex.X < 0 ? -Aside : 0, 0, 0))
                .ToArray();
        return ([.. mesh.Vertices.Zip(ways, Vector3.Transform)], [.. mesh.Normals.Zip(ways, Vector3.TransformNormal)]);
    }

    /// <summary>The colour at a place of its texture.</summary>
    private static Func<Vector2, Color> PaintOf(CharacterPackage package, SlotDataAsset slot)
    {
        var material = slot.Material.Template;
        var texture = package.Overlays.FirstOrDefault(overlay => overlay.Material == slot.Material)?.Textures.FirstOrDefault();
        return (material.Shader.Name, texture) switch
        {
            ("Custom/Hair", not null) => uv => Strands(texture.Sample(uv.X, uv.Y)),
            (_, not null) => uv => texture.Sample(uv.X, uv.Y),
            ("Custom/Skin", _) => uv => skin * (material.GetTexture("_Detail")?.Sample(uv.X, uv.Y) ?? Color.White),
            ("Custom/Eyes", _) => uv => Eye((uv - new Vector2(0.5f)).Length(), material),
            ("Custom/Brows", _) => uv => (material.GetTexture("_MainTex")?.Sample(uv.X, uv.Y) ?? Color.White) is var hair
                ? new(0.16f, 0.1f, 0.08f, hair.A)
                : default,
            _ => _ => Color.White,
        };
    }

    private static Color Eye(float out1, Material eye) =>
        out1 < eye.GetFloat("_PupilSize") ? new(0.03f, 0.02f, 0.02f)
            : out1 < eye.GetFloat("_IrisSize") ? eye.GetColor("_InnerColor")
            : eye.GetColor("_WhiteColor");

    private static Color Strands(Color weights)
    {
        Vector3 dark = new(0.13f, 0.08f, 0.055f), lit = new(0.52f, 0.34f, 0.22f);
        var color = Vector3.Lerp(dark, lit, Math.Clamp(0.35f + weights.R * 1.2f - weights.G * 0.5f, 0, 1));
        return new(color.X, color.Y, color.Z, weights.A);
    }

    private static (Vector2 Middle, float Height) Frame(Vector3[] vertices)
    {
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var vertex in vertices) (low, high) = (Vector2.Min(low, new(vertex.X, vertex.Y)), Vector2.Max(high, new(vertex.X, vertex.Y)));
        var size = high - low;
        return ((low + high) / 2, MathF.Max(size.X, size.Y) * 1.12f);
    }

    /// <summary>Four samples for each pixel, with depth.</summary>
    private sealed class Picture
    {
        private readonly float[] depth = new float[Fine * Fine];
        private readonly Vector4[] colors = new Vector4[Fine * Fine];

        public (Vector2 Middle, float Height)? Frame { get; set; }

        public void Draw(MeshData mesh, Vector3[] vertices, Vector3[] normals, Func<Vector2, Color> paint)
        {
            var (middle, height) = Frame!.Value;
            var places = Array.ConvertAll(vertices,
                vertex => new Vector3(((vertex.X - middle.X) / height + 0.5f) * Fine, ((vertex.Y - middle.Y) / height + 0.5f) * Fine, vertex.Z + 10));
            foreach (var triangles in mesh.Submeshes)
                for (var i = 0; i < triangles.Length; i += 3)
                    DrawTriangle(triangles[i], triangles[i + 1], triangles[i + 2]);

            void DrawTriangle(int first, int second, int third)
            {
                var (a, b, c) = (places[first], places[second], places[third]);
                var area = (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
                if (MathF.Abs(area) < 1e-6f) return;
                var (left, right) = (Math.Max(0, (int)MathF.Min(a.X, MathF.Min(b.X, c.X))), Math.Min(Fine - 1, (int)MathF.Max(a.X, MathF.Max(b.X, c.X))));
                var (top, bottom) = (Math.Max(0, (int)MathF.Min(a.Y, MathF.Min(b.Y, c.Y))), Math.Min(Fine - 1, (int)MathF.Max(a.Y, MathF.Max(b.Y, c.Y))));
                for (var y = top; y <= bottom; y++)
                    for (var x = left; x <= right; x++)
                    {
                        var (px, py) = (x + 0.5f, y + 0.5f);
                        var u = ((b.X - px) * (c.Y - py) - (b.Y - py) * (c.X - px)) / area;
                        var v = ((c.X - px) * (a.Y - py) - (c.Y - py) * (a.X - px)) / area;
                        var w = 1 - u - v;
                        if (u < 0 || v < 0 || w < 0) continue;
                        var near = u * a.Z + v * b.Z + w * c.Z;
                        var at = y * Fine + x;
                        var normal = Vector3.Normalize(u * normals[first] + v * normals[second] + w * normals[third]);
                        // Both sides of a lens are in one place. The one that looks here is seen.
                        if (normal.Z < 0) near -= 0.0005f;
                        if (near <= depth[at]) continue;
                        var color = paint(u * mesh.Uv0[first] + v * mesh.Uv0[second] + w * mesh.Uv0[third]);
                        if (color.A < 0.15f) continue;
                        depth[at] = near;
                        // What is seen from inside lies in the shade.
                        var shade = normal.Z < 0 ? 0.55f : 1;
                        if (normal.Z < 0) normal = -normal;
                        var light = shade * (0.42f + 0.5f * MathF.Max(0, Vector3.Dot(normal, new(-0.35f, 0.55f, 0.76f)))
                            + 0.22f * MathF.Max(0, Vector3.Dot(normal, new(0.6f, 0.1f, 0.79f))));
                        colors[at] = new(color.R * light, color.G * light, color.B * light, 1);
                    }
            }
        }

        public Texture Finish(string name)
        {
            var pixels = new byte[Size * Size * 4];
            for (var y = 0; y < Size; y++)
                for (var x = 0; x < Size; x++)
                {
                    var at = 2 * y * Fine + 2 * x;
                    var sum = colors[at] + colors[at + 1] + colors[at + Fine] + colors[at + Fine + 1];
                    if (sum.W <= 0) continue;
                    var color = new Color(MathF.Min(1, sum.X / sum.W), MathF.Min(1, sum.Y / sum.W), MathF.Min(1, sum.Z / sum.W), sum.W / 4);
                    BitConverter.TryWriteBytes(pixels.AsSpan((y * Size + x) * 4), color.ToRgba32());
                }
            return new(Size, Size, pixels, name) { Wrap = WrapMode.Clamp };
        }
    }
}
