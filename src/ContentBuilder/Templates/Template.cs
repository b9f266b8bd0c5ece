using System.Collections.Concurrent;
using System.Numerics;
using Moxaris.Characters;
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.ContentBuilder.Wardrobe;
using Moxaris.Engine.Graphics;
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

    public required string AssetId { get; init; }

    public required string Name { get; init; }

    public required Garment Garment { get; init; }

    /// <summary>Whether the first split has one element only, which is always worn.</summary>
    public bool HasLock { get; init; }

    public required Element[][] Splits { get; init; }

    /// <summary>The wearable whose owners alone get this; null for everyone.</summary>
    public string? Parent { get; init; }

    public string Subcategory => Garment.Style[..Garment.Style.IndexOf('-')];

    public string ElementId(int split, int element) => HasLock && split == 0 ? AssetId + "_lock01" : $"{AssetId}_s{split + 1:00}e{element + 1:00}";

    /// <summary>The elements of each split, and what of the body all of them cover.</summary>
    public (CharacterPackage[][] Splits, HiddenTriangles[] Hides) Make(BodySurface body)
    {
        var cloth = Garment.Hung(body);
        var (finer, halves) = cloth.Divided();
        var folds = Garment.Fit.Hangs ? Drape.Crease(cloth, finer, body.Common, Garment.Fit) : null;
        var held = new ConcurrentDictionary<Func<Vector3, float, bool>, bool[]>();
        var sewn = new ConcurrentDictionary<Func<Vector3, float, bool>, Lazy<(Cloth Cloth, Pattern Pattern, MeshData Mesh)>>();
        var splits = Splits.Select((elements, split) => elements.AsParallel().AsOrdered().Select((element, i) => Make(element, split, ElementId(split, i))).ToArray()).ToArray();

        // Only what the smallest choice covers is never seen.
        var smallest = Splits.Select(elements => elements.Select(element => Held(element.Part)).MinBy(triangles => triangles.Count(isHeld => isHeld))!).ToArray();
        var surface = cloth.Part(triangle => smallest.Any(triangles => triangles[triangle]), _ => false).Surface();
        var covering = new MeshData { Vertices = surface.Positions, Normals = surface.Normals, Tangents = [], Uv0 = [], Submeshes = [.. surface.Submeshes], Bones = [], Weights = [] };
        return (splits, Garment.Hides(body, covering));

        bool[] Held(Func<Vector3, float, bool> part) => held.GetOrAdd(part, _ => [.. Enumerable.Range(0, cloth.Corners.Count / 3).Select(triangle =>
            part(cloth.Middle(triangle) is var middle ? middle with { X = MathF.Abs(middle.X) } : default, Enumerable.Range(triangle * 3, 3).Average(i => cloth.Points[cloth.Corners[i]].SewnOn)))]);

        CharacterPackage Make(Element element, int split, string id)
        {
            var (part, pattern, mesh) = sewn.GetOrAdd(element.Part, _ => new(() =>
            {
                var own = Held(element.Part);
                bool[][] others = [.. Splits.Where((_, i) => i != split).SelectMany(elements => elements).Select(other => Held(other.Part))];
                var part = cloth.Part(triangle => own[triangle], triangle => others.Any(triangles => triangles[triangle]));
                var pattern = new Pattern(part, Garment.Pieces, Garment.HasCentreSeam, isWhole: true);
                return (part, pattern, Tailor.Sew(part, pattern, body, Garment.Thickness, Garment.Hem, Garment.Fit, Garment.IsLined));
            })).Value;
            var painter = new GarmentPainter(part, pattern, Garment.TextureSize);
            if (folds != null) painter.Crease(part, pattern, folds, halves, isFolded: false);
            var (albedo, normals, gloss) = painter.Paint(id, [white], element.Paint)[0];
            var (mask, regions) = Mask(id, painter, albedo, element.Region);
            return Pack(id, mesh, albedo, normals, gloss, mask, regions);
        }
    }

    /// <summary>
    /// One channel a region. Dark lines, such as seams and stitches, belong to no region altogether: they are seen in all colours.
    /// </summary>
    private static (Texture Mask, int Regions) Mask(string id, GarmentPainter painter, Texture albedo, Func<Spot, int> regionAt)
    {
        var size = albedo.Width;
        var mask = TexturePainter.Paint(id + "_mask", size / 2, size / 2, (x, y) =>
        {
            var weights = Vector4.Zero;
            for (var i = 0; i < 4; i++)
            {
                var (column, row) = (x * 2 + i % 2, y * 2 + i / 2);
                var region = regionAt(painter.At(column, row));
                if (region == 0) continue;
                var shade = albedo.GetPixel(column, row).G / white.Y;
                weights[region - 1] += (1 - Math.Clamp((0.85f - shade) * 1.5f, 0, 0.5f)) / 4;
            }
            return new(weights.X, weights.Y, weights.Z, weights.W);
        }, isLinear: true);
        return (mask, Enumerable.Range(1, 4).Last(region => mask.Pixels.Where((_, i) => i % 4 == region - 1).Any(weight => weight > 0)));
    }

    private static CharacterPackage Pack(string id, MeshData mesh, Texture albedo, Texture normals, Texture gloss, Texture mask, int regions)
    {
        var template = new Material(Shader.Get("Custom/Regions")) { Name = id };
        template.SetTexture("_AlbedoTransparency", albedo);
        template.SetTexture("_MetallicSmoothness", gloss);
        template.SetTexture("_Normal", normals);
        template.SetTexture("_RGBAMask", mask);
        // The material has its textures already, so nothing is laid over it.
        var material = new PackageMaterial { Name = id, Template = template, TextureProperties = [] };
        return new()
        {
            Name = id,
            Materials = [material],
            Slots = [new() { Name = id + "_slot", Material = material, MeshData = mesh }],
            Facts = new() { [ElementContainer.Regions] = regions.ToString() },
        };
    }
}
