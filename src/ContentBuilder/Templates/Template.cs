using System.Numerics;
using Moxaris.Characters;
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.ContentBuilder.Wardrobe;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Models;

namespace Moxaris.ContentBuilder.Templates;

/// <summary>A part of a garment that people can choose, and how it is divided into regions that they colour and print.</summary>
public sealed record Element
{
    /// <summary>
    /// Which part it is, by places of the cloth and their way to the hem that they were sewn on to. Elements that share this differ in their
    /// textures only.
    /// </summary>
    public Func<Vector3, float, bool> Part { get; init; } = (_, _) => true;

    /// <summary>What people call the part. The same for all elements of a split, and none for a whole garment.</summary>
    public string PieceName { get; init; } = "";

    /// <summary>What people call each region, in a word.</summary>
    public required string[] RegionNames { get; init; }

    /// <summary>1 to 4, or 0 for what keeps its own colour.</summary>
    public required Func<Spot, int> Region { get; init; }

    public required Func<Spot, Vector3, Ink> Paint { get; init; }
}

/// <summary>
/// What custom wearables are designed on. All elements are cut from one garment as it hangs, so that they meet in the same seams.
/// </summary>
public sealed record Template
{
    /// <summary>Cloth before anyone colours it.</summary>
    private static readonly Vector3 white = new(0.94f, 0.935f, 0.93f);

    /// <summary>Cloth is a little uneven; what is darker than this share of its white is a line.</summary>
    private const float Plain = 0.85f;

    /// <summary>How much darker lines are than painted, and how much of them is seen in the colours of a region.</summary>
    private const float LineContrast = 3, LineShare = 0.9f;

    /// <summary>Its subcategory and a number, with "-" between them: those who save a design take the category from there.</summary>
    public required string AssetId { get; init; }

    public required string Name { get; init; }

    public required Garment Garment { get; init; }

    /// <summary>Whether the first split has one element only, which is always worn.</summary>
    public bool HasLock { get; init; }

    public required Element[][] Splits { get; init; }

    /// <summary>The wearable whose owners alone get this; null for everyone.</summary>
    public string? Parent { get; init; }

    public WearableKind Kind => Garment.Kind;

    public string ElementId(int split, int element) => UgcTemplate.ElementIdsOf(AssetId, split, element + 1, HasLock).Last();

    /// <summary>The elements of each split, and what of the body all of them cover.</summary>
    public (CharacterPackage[][] Splits, HiddenTriangles[] Hides) Make(BodySurface body)
    {
        var cloth = Garment.Hung(body);
        var held = Splits.SelectMany(elements => elements).Select(element => element.Part).Distinct().ToDictionary(part => part, part => Held(cloth, part));
        var patterns = Splits.SelectMany((elements, split) => elements.Select(element => (element.Part, split)))
            .DistinctBy(element => element.Part)
            .AsParallel()
            .ToDictionary(element => element.Part, element => Lay(cloth, held[element.Part],
                Splits.Where((_, i) => i != element.split).SelectMany(elements => elements).Select(other => held[other.Part]).ToArray()));
        // Prints have the same size on all of them.
        var size = patterns.Values.Max(pattern => pattern.Pattern.Size);
        foreach (var (_, pattern) in patterns.Values) pattern.Size = size;
        var meshes = patterns.AsParallel().ToDictionary(part => part.Key,
            part => Tailor.Sew(part.Value.Cloth, part.Value.Pattern, body, Garment.Thickness, Garment.Hem, Garment.Fit, Garment.IsLined));

        var (finer, halves) = cloth.Divided();
        var folds = Garment.Fit.Hangs ? Drape.Crease(cloth, finer, body.Common, Garment.Fit) : null;
        CharacterPackage[][] splits = [.. Splits.Select((elements, split) => elements.AsParallel().AsOrdered().Select((element, i) =>
        {
            var (part, pattern) = patterns[element.Part];
            var painter = new GarmentPainter(part, pattern, Garment.TextureSize);
            if (folds != null) painter.Crease(part, pattern, folds, halves, Garment.Fit.Worn, isFolded: false);
            return Pack(ElementId(split, i), meshes[element.Part], painter, element, pattern, Garment.Pieces);
        }).ToArray())];

        // Only what the smallest choice covers is never seen.
        var smallest =
            Splits.Select(elements => elements.Select(element => held[element.Part]).MinBy(triangles => triangles.Count(isHeld => isHeld))!).ToArray();
        return (splits, Garment.Hides(body, cloth.Part(triangle => smallest.Any(triangles => triangles[triangle]), _ => false)));
    }

    /// <summary>Whether each triangle of the cloth belongs to the part.</summary>
    private static bool[] Held(Cloth cloth, Func<Vector3, float, bool> part) => [.. Enumerable.Range(0, cloth.Corners.Count / 3).Select(triangle =>
        part(cloth.Middle(triangle) is var middle ? middle with { X = MathF.Abs(middle.X) } : default,
            Enumerable.Range(triangle * 3, 3).Average(i => cloth.Points[cloth.Corners[i]].SewnOn)))];

    private (Cloth Cloth, Pattern Pattern) Lay(Cloth cloth, bool[] own, bool[][] others)
    {
        var part = cloth.Part(triangle => own[triangle], triangle => others.Any(triangles => triangles[triangle]));
        return (part, Pattern.Of(part, Garment.Pieces, Garment.HasCentreSeam, isWhole: true));
    }

    /// <summary>
    /// The painted cloth, which shows its form by light: its colours, half as large, and the mask with one channel a region. Dark lines,
    /// such as seams and stitches, belong to no region altogether, so they are seen in all colours.
    /// </summary>
    private static (Texture Albedo, Texture Mask, int Regions) Divide(string id, GarmentPainter painter, Texture painted, Func<Spot, int> regionAt)
    {
        var size = painted.Width;
        var albedo = TexturePainter.Paint(id + "_albedo", size / 2, size / 2, (x, y) =>
        {
            var sum = Vector4.Zero;
            for (var i = 0; i < 4; i++)
                if (painted.GetPixel(x * 2 + i % 2, y * 2 + i / 2).ToVector4() is var color) sum += color * MathF.Pow(Lightness(color), LineContrast);
            return new(sum.X / 4, sum.Y / 4, sum.Z / 4);
        });
        var regions = new int[size * size];
        Parallel.For(0, regions.Length, i => regions[i] = painter.At(i % size, i / size) is { Piece: >= 0 } spot ? regionAt(spot) : 1);
        var mask = TexturePainter.Paint(id + "_mask", size, size, (x, y) =>
        {
            // Regions blend within a few pixels, as their slanting edges would show steps otherwise.
            var sum = Vector4.Zero;
            for (var i = 0; i < 9; i++)
            {
                var (right, up) = (i % 3 - 1, i / 3 - 1);
                var region = regions[Math.Clamp(y + up, 0, size - 1) * size + Math.Clamp(x + right, 0, size - 1)];
                if (region > 0) sum[region - 1] += (2 - Math.Abs(right)) * (2 - Math.Abs(up)) / 16f;
            }
            sum *= 1 - LineShare * (1 - Lightness(painted.GetPixel(x, y).ToVector4()));
            return new(sum.X, sum.Y, sum.Z, sum.W);
        }, isLinear: true);
        return (albedo, mask, regions.Max());

        static float Lightness(Vector4 color) => MathF.Min(1, color.Y / white.Y / Plain);
    }

    private static CharacterPackage Pack(string id, MeshData mesh, GarmentPainter painter, Element element, Pattern pattern, Piece[] pieces)
    {
        var (painted, normals, gloss) = painter.Paint(id, [white], element.Paint)[0];
        var (albedo, mask, regions) = Divide(id, painter, painted, element.Region);
        if (regions != element.RegionNames.Length)
            throw new InvalidOperationException($"{id} has {regions} regions, and names for {element.RegionNames.Length}.");
        var template = new Material(Shader.Get("Custom/Regions")) { Name = id };
        template.SetTexture("_AlbedoTransparency", albedo);
        template.SetTexture("_MetallicSmoothness", gloss);
        template.SetTexture("_Normal", normals);
        template.SetTexture("_RGBAMask", mask);
        var fronts = new Fronts(pattern, pieces, mesh, mask);
        for (var region = 1; region <= regions; region++)
        {
            var front = fronts.Of(region);
            template.SetVector($"_Area{region}PatternFrontRight", front.Right);
            template.SetVector($"_Area{region}PatternFrontLeft", front.Left);
        }
        // The material has its textures already, so nothing is laid over it.
        var material = new PackageMaterial { Name = id, Template = template, TextureProperties = [] };
        return new()
        {
            Name = id,
            Materials = [material],
            Slots = [new() { Name = id + "_slot", Material = material, MeshData = mesh }],
            Facts = new()
            {
                [ElementContainer.Regions] = regions.ToString(),
                [ElementContainer.Piece] = element.PieceName,
                [ElementContainer.Names] = string.Join(',', element.RegionNames),
            },
        };
    }
}
