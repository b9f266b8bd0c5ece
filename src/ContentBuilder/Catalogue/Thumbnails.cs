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

    /// <summary>What is worn on the head is shown on one that is nobody's. Black and white hair can both be seen on it.</summary>
    private static readonly Color mannequin = Color.FromRgb(0xB8B2C4);

    /// <summary>Clothes are cut for everybody: so far from what lies between women and men to these, as that is waisted already.</summary>
    private const float Men = 0.6f;

    /// <summary>Pictures of faces look friendly.</summary>
    private const float Smile = 0.6f;

    private static readonly (Vector2 Middle, float Height) aroundHead = (new(0, 1.63f), 0.37f);

    /// <summary>
    /// Eyes, jaw and so on, as the middle and the height of the picture in metres. Shapes are drawn stronger than they are: so small, nobody
    /// could tell them apart.
    /// </summary>
    private static readonly Dictionary<string, (Vector2 Middle, float Height, float Strength)> areas = new()
    {
        ["eyes"] = (new(0, 1.622f), 0.13f, 1.8f), ["jaw"] = (new(0, 1.56f), 0.2f, 2.4f), ["lips"] = (new(0, 1.551f), 0.085f, 1.4f),
        ["nose"] = (new(0, 1.592f), 0.085f, 1.8f), ["brow"] = (new(0, 1.643f), 0.14f, 1.2f), ["face"] = (new(0, 1.61f), 0.31f, 1.4f),
        ["eye"] = (new(0.037f, 1.624f), 0.056f, 1), ["cheeks"] = (new(0, 1.598f), 0.13f, 1), ["temples"] = (new(0, 1.63f), 0.13f, 1),
    };

    /// <summary>The tints of the regions 1 to 4 of what people design themselves.</summary>
    private static readonly Vector3[] regions = [new(1), new(0.80f, 0.74f, 1), new(0.56f, 0.42f, 1), new(1, 0.55f, 0.75f)];

    public static Texture OfWearable(CharacterPackage package, string name)
    {
        return Draw([.. package.Slots.Where(slot => slot.MeshData != null).Select(slot => (slot.MeshData!, PaintOf(package, slot)))],
            WearableKind.Of(package.Name), name);
    }

    /// <summary>Hair and beards as they are worn.</summary>
    public static Texture OfHair(CharacterPackage package, CharacterPackage species, string name)
    {
        var picture = new Picture { Frame = aroundHead };
        var head = species.Slots.Single(slot => slot.Name == "headOnly_geo").MeshData!;
        DrawFromFront(picture, head, Asleep, _ => mannequin);
        foreach (var slot in package.Slots) if (slot.MeshData is { } mesh) DrawFromFront(picture, mesh, _ => 0, PaintOf(package, slot));
        return picture.Finish(name);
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
        var (middle, height, strength) = areas[area];
        var picture = new Picture { Frame = (middle, height), Everywhere = 0.6f, Gloss = 0.1f };
        var build = shapes.Any(shape => shape.Contains("_male_", StringComparison.Ordinal)) ? "male" : "female";
        foreach (var slot in species.Slots)
        {
            if (slot.MeshData is not { } mesh || slot.Name == "body_geo" || (area == "nose" && slot.Name == Lashes.Name)) continue;
            var paint = PaintOf(species, slot);
            DrawFromFront(picture, mesh, shape => shapes.Contains(shape) ? strength : shape == build ? 1
                : shape.EndsWith("_blendShape.mouthSmile", StringComparison.Ordinal) ? Smile
                : area == "nose" ? Asleep(shape) : 0,
                decorate != null && slot.Material.Template.Shader.Name == "Custom/Skin" ? uv => decorate(uv, paint(uv)) : paint);
        }
        return picture.Finish(name);
    }

    private static void DrawFromFront(Picture picture, MeshData mesh, Func<string, float> share, Func<Vector2, Color> paint)
    {
        var (vertices, normals) = Shaped(mesh, share);
        // Who looks at people sees their right side on the left.
        picture.Draw(mesh, [.. vertices.Select(vertex => vertex with { X = -vertex.X })],
            [.. normals.Select(normal => normal with { X = -normal.X })], paint);
    }

    /// <summary>Closes the eyes where nobody should look into them.</summary>
    private static float Asleep(string shape) => shape.Contains("_blendShape.eyeBlink", StringComparison.Ordinal) ? 1 : 0;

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
        var (vertices, normals) = Shaped(mesh, shape => shape == Tailor.Men ? Men : 0);
        var ways = vertices.Zip(mesh.Weights, (vertex, weight) =>
            (hasArms ? Stance.Upright.Of(BoneMix.Of(weight)) : Matrix4x4.Identity) * view
                * Matrix4x4.CreateTranslation(isPair && vertex.X < 0 ? -Aside : 0, 0, 0))
                .ToArray();
        return ([.. vertices.Zip(ways, Vector3.Transform)], [.. normals.Zip(ways, Vector3.TransformNormal)]);
    }

    /// <summary>The colour at a place of its texture.</summary>
    /// <param name="wearer">Null for the colours that the app changes into people's own.</param>
    private static Func<Vector2, Color> PaintOf(CharacterPackage package, SlotDataAsset slot, Model? wearer = null)
    {
        var (skin, hair) = wearer == null ? (PictureColors.Skin, PictureColors.Hair) : (Color.FromRgb(wearer.Skin), Color.FromRgb(wearer.Hair));
        var material = slot.Material.Template;
        var texture = package.Overlays.FirstOrDefault(overlay => overlay.Material == slot.Material)?.Textures.FirstOrDefault();
        return (material.Shader.Name, texture) switch
        {
            ("Custom/Hair", not null) => uv => Strands(hair, texture.Sample(uv.X, uv.Y)),
            ("Custom/FacialHair", not null) => uv => texture.Sample(uv.X, uv.Y) is var beard ? Strands(hair, new(beard.R, 0, 0, beard.A)) : default,
            (_, not null) => uv => texture.Sample(uv.X, uv.Y),
            ("Custom/Skin", _) => uv => skin * (material.GetTexture("_Detail")?.Sample(uv.X, uv.Y) ?? Color.White),
            ("Custom/Eyes", _) => uv => Eye(uv - new Vector2(0.5f), material),
            ("Custom/Teeth", _) => uv => material.GetTexture("_MainTex")!.Sample(uv.X, uv.Y),
            ("Custom/Brows", _) => uv => (material.GetTexture("_MainTex")?.Sample(uv.X, uv.Y) ?? Color.White) is var brow
                ? new(0.16f, 0.1f, 0.08f, brow.A)
                : default,
            _ => _ => Color.White,
        };
    }

    /// <summary>Grey eyes with a light in them, under the shade of the lid.</summary>
    private static Color Eye(Vector2 away, Material eye)
    {
        var (pupil, iris, middle) = (eye.GetFloat("_PupilSize"), eye.GetFloat("_IrisSize"), away.Length());
        if (Vector2.Distance(away, new(-0.075f, 0.085f)) < 0.045f) return Color.White;
        var shade = 1 - 0.4f * Soft.Step(0.05f, 0.2f, away.Y);
        var color = middle < pupil ? new Vector3(0.07f, 0.07f, 0.09f)
            : middle < iris ? Vector3.Lerp(new(0.50f, 0.58f, 0.66f), new(0.20f, 0.24f, 0.32f), Soft.Step(pupil, iris, middle))
            : new(1.15f);
        return new(color.X * shade, color.Y * shade, color.Z * shade);
    }

    private static Color Strands(Color hair, Color weights)
    {
        var light = 0.5f + Math.Clamp(0.35f + weights.R * 1.2f - weights.G * 0.5f, 0, 1);
        return (hair * new Color(light, light, light)).WithAlpha(weights.A);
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

        /// <summary>How much of the light comes from all sides.</summary>
        public float Everywhere { get; init; } = 0.42f;

        /// <summary>How bright a lamp is seen in what is drawn. By that, also dark skin shows its form.</summary>
        public float Gloss { get; init; }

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
                        var lamps = 0.86f * MathF.Max(0, Vector3.Dot(normal, new(-0.35f, 0.55f, 0.76f)))
                            + 0.38f * MathF.Max(0, Vector3.Dot(normal, new(0.6f, 0.1f, 0.79f)));
                        var light = shade * (1 - Gloss) * float.Lerp(lamps, 1, Everywhere);
                        var shine = Gloss * MathF.Pow(MathF.Max(0, Vector3.Dot(normal, new(-0.19f, 0.29f, 0.94f))), 14);
                        // Hair is there or it isn't. Only make-up lets a little through, so that the app finds it.
                        var cover = color.A < PictureColors.Makeup ? 1 : color.A;
                        colors[at] = cover * new Vector4(color.R * light + shine, color.G * light + shine, color.B * light + shine, 1);
                    }
            }
        }

        public Texture Finish(string name)
        {
            var pixels = new byte[Size * Size * 4];
            // Some are shown as textures that repeat: what one edge cuts off would be seen at the other one.
            for (var y = 2; y < Size - 2; y++)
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
