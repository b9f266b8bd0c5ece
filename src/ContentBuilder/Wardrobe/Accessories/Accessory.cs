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

    public CharacterPackage[] Make(BodySurface body)
    {
        var mesh = Build(body);
        return [.. Colors.Select((color, i) => Wearable.Pack(Style, i, new(), mesh, [], Paint(color.Parts, $"{Style}_{Wearable.Variant(i)}")))];
    }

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
