using System.Numerics;

namespace Moxaris.ContentBuilder.Species.Dolls;

/// <summary>An egg, or one that is drawn out from one place to another and gets thicker or thinner on its way.</summary>
internal readonly record struct Lump(Vector3 From, Vector3 To, Vector3 Radii, float EndSize = 1)
{
    public Lump(Vector3 middle, Vector3 radii) : this(middle, middle, radii) { }

    public Lump Mirrored => this with { From = From * new Vector3(-1, 1, 1), To = To * new Vector3(-1, 1, 1) };

    public float DistanceTo(Vector3 place)
    {
        var way = To - From;
        var share = way == Vector3.Zero ? 0 : Math.Clamp(Vector3.Dot(place - From, way) / way.LengthSquared(), 0, 1);
        var radii = Radii * float.Lerp(1, EndSize, share);
        return (((place - From - way * share) / radii).Length() - 1) * MathF.Min(radii.X, MathF.Min(radii.Y, radii.Z));
    }
}

/// <summary>Round parts that melt into each other.</summary>
/// <param name="Melting">How far the parts reach out for each other.</param>
internal sealed record SoftForm(float Melting, params Lump[] Lumps)
{
    /// <summary>Ends flat on the ground.</summary>
    public bool Stands { get; init; }

    public (Vector3 Min, Vector3 Max) Bounds => (
        Lumps.Select(lump => Vector3.Min(lump.From, lump.To) - lump.Radii * MathF.Max(1, lump.EndSize)).Aggregate(Vector3.Min) - new Vector3(Melting),
        Lumps.Select(lump => Vector3.Max(lump.From, lump.To) + lump.Radii * MathF.Max(1, lump.EndSize)).Aggregate(Vector3.Max) + new Vector3(Melting));

    /// <summary>About how far the surface is, negative inside.</summary>
    public float DistanceTo(Vector3 place)
    {
        var sum = 0f;
        foreach (var lump in Lumps) sum += MathF.Exp(Math.Clamp(-lump.DistanceTo(place) / Melting, -60, 60));
        var distance = -MathF.Log(sum) * Melting;
        const float Edge = 0.004f;
        return Stands ? Edge * MathF.Log(MathF.Exp(Math.Clamp(distance / Edge, -60, 60)) + MathF.Exp(Math.Clamp(-place.Y / Edge, -60, 60))) : distance;
    }

    public Vector3 NormalAt(Vector3 place) => Vector3.Normalize(Slope(place));

    /// <summary>The surface that one meets from the front.</summary>
    public Vector3 InFront(float x, float y)
    {
        var place = new Vector3(x, y, Bounds.Max.Z);
        for (var step = 0; step < 200 && DistanceTo(place) > 1e-4f; step++) place.Z -= MathF.Max(DistanceTo(place) * 0.5f, 1e-4f);
        return place;
    }

    public Vector3 OnSurface(Vector3 near)
    {
        for (var step = 0; step < 5; step++)
        {
            var slope = Slope(near);
            near -= slope * (DistanceTo(near) / slope.LengthSquared());
        }
        return near;
    }

    private Vector3 Slope(Vector3 place)
    {
        const float Step = 0.0005f;
        return new Vector3(
            DistanceTo(place with { X = place.X + Step }) - DistanceTo(place with { X = place.X - Step }),
            DistanceTo(place with { Y = place.Y + Step }) - DistanceTo(place with { Y = place.Y - Step }),
            DistanceTo(place with { Z = place.Z + Step }) - DistanceTo(place with { Z = place.Z - Step })) / (2 * Step);
    }
}
