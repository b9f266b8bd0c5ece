using System.Numerics;
using Moxaris.Characters;
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;

namespace Moxaris.ContentBuilder.Wardrobe.Accessories;

/// <summary>What a part of an accessory is made of.</summary>
public readonly record struct Finish(int Color, float Gloss = 0.4f, float Metal = 0)
{
    public static Finish Gold { get; } = new(0xE3B65C, 0.78f, 1);

    public static Finish Silver { get; } = new(0xD4D6DA, 0.8f, 1);

    public static Finish Steel { get; } = new(0x8C8F96, 0.7f, 1);
}

/// <summary>A hard thing to wear, in several colours, each of which says what the parts are made of.</summary>
public sealed record Accessory(string Style, string Name, Func<BodySurface, MeshData> Build, (string Name, Finish[] Parts)[] Colors)
{
    private const int Width = 64;

    /// <summary>Hair that hangs lies on a bag of a higher layer.</summary>
    public Collision Collision { get; init; } = new();

    /// <summary>The right one of two that hang and swing, such as earrings, from where it hangs to its end.</summary>
    public Func<BodySurface, Vector3[]>? Hangs { get; init; }

    public CharacterPackage[] Make(BodySurface body)
    {
        var (mesh, strands) = (Build(body), Hangs?.Invoke(body) is { } right ? Both(right) : null);
        if (strands != null) mesh = strands.Carry(mesh, place => [new(place.X > 0 ? 0 : 1, Down: 1, Share: 1)]);
        return [.. Colors.Select((color, i) => Wearable.Pack(Style, i, Collision, mesh, [], Paint(color.Parts, $"{Style}_{Wearable.Variant(i)}"))
            with { Extras = strands == null ? [] : [strands.Recipe] })];
    }

    private StrandBones Both(Vector3[] right) =>
        new(Style, [new("Head", right), new("Head", [.. right.Select(joint => joint with { X = -joint.X })])], Swing.Long);

    private static (Texture, Texture, Texture) Paint(Finish[] finishes, string name)
    {
        Finish At(int x) => finishes[Math.Min(x * Solid.Materials / Width, finishes.Length - 1)];
        return (
            TexturePainter.Paint(name + "_albedo", Width, 8, (x, _) => Color.FromRgb(At(x).Color)),
            TexturePainter.Paint("flat_normal", 8, 8, (_, _) => new(0.5f, 0.5f, 1), isLinear: true),
            TexturePainter.Paint(name + "_gloss", Width, 8,
                (x, _) => At(x) is var finish ? new(finish.Metal, finish.Metal, finish.Metal, finish.Gloss) : default, isLinear: true));
    }
}
