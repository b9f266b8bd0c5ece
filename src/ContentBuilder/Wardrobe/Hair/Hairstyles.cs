using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe.Hair;

public static class Hairstyles
{
    private static readonly LooseHair bob = new();

    private static readonly LooseHair curtains = new()
    {
        Front = new(0, 1.715f, 0.144f),
        Back = new(0, 1.753f, 0.03f),
        Layers = [(0.45f, 0.010f, 22, 0.020f), (0.2f, 0.018f, 24, 0.021f), (0, 0.027f, 30, 0.020f)],
        End = place => float.Lerp(1.565f, 1.625f, Soft.Step(-0.02f, 0.07f, place.Z)),
        Ragged = 0.035f,
        Wave = (0.005f, 0.09f),
        Tuck = 0.5f,
        Curtain = 0.07f,
    };

    public static Hairstyle[] All { get; } =
    [
        new() { Style = "hair-0026-buzz", IsStubble = true },
        new() { Style = "hair-0001-bob", Locks = bob.Grow, Parting = bob.Parting },
        new() { Style = "hair-0056-tikTok", Locks = curtains.Grow, Parting = curtains.Parting },
        new() { Style = "hair-0007-braid", Locks = Braid },
    ];

    /// <summary>Combed back to the nape, and from there as a braid over one shoulder.</summary>
    private static IEnumerable<Lock> Braid(Comb comb)
    {
        var tie = new Vector3(0.012f, 1.535f, -0.062f);
        foreach (var pulled in TiedHair.PullBack(comb, tie, _ => 0.004f)) yield return pulled;
        var way = comb.Through([tie, new(0.055f, 1.485f, -0.055f), new(0.088f, 1.462f, 0.01f), new(0.098f, 1.41f, 0.085f), new(0.094f, 1.33f, 0.135f), new(0.088f, 1.25f, 0.165f), new(0.084f, 1.18f, 0.17f)], 0.033f);
        foreach (var cord in TiedHair.Braid(comb, way, 0.019f)) yield return cord;
        foreach (var end in TiedHair.Tail(comb, way[^1], 0.07f, (_, _) => -Vector3.UnitY, 0.010f, 6, 0.010f, (_, _) => 0.024f)) yield return end;
    }
}
