using System.Numerics;
using Moxaris.Engine.Physics;

namespace Moxaris.Customization.Designer;

/// <summary>Looks for the place on a piece where a picture has most room around it.</summary>
internal static class RoomOnCloth
{
    /// <summary>How finely the view is searched, each way.</summary>
    private const int Steps = 22;

    /// <param name="isSeen">Whether nothing hides the piece where a ray meets it.</param>
    /// <returns>The place, and how many pixels it is away from the edge. Null when the piece isn't in view.</returns>
    public static (RayHit Place, float Room)? Find(TargetCloth cloth, Camera camera, Func<Ray, bool> isSeen)
    {
        var pixels = PixelsAround(cloth.Bounds, camera);
        var met = new List<(Vector2 Pixel, RayHit Hit)>();
        foreach (var pixel in pixels)
            if (cloth.Cast(Ray.Through(pixel, camera), out var hit)) met.Add((pixel, hit));
        var seen = met.Where(place => isSeen(Ray.Through(place.Pixel, camera))).ToList();
        // All of it may lie below other clothes.
        if (seen.Count == 0) seen = met;
        if (seen.Count == 0) return null;

        var beside = pixels.Except(seen.Select(place => place.Pixel)).ToArray();
        var middle = seen.Aggregate(Vector2.Zero, (sum, place) => sum + place.Pixel) / seen.Count;
        var best = seen.Select(place => (place.Pixel, place.Hit, Room: beside.Min(other => Vector2.Distance(place.Pixel, other))))
            .MaxBy(place => place.Room - Vector2.Distance(place.Pixel, middle) / 4);
        return (best.Hit, best.Room);
    }

    /// <summary>A grid over a little more than the box, so that what is in it ends inside.</summary>
    private static Vector2[] PixelsAround(Bounds box, Camera camera)
    {
        var corners = Enumerable.Range(0, 8).Select(i => camera.WorldToScreen(box.Corner(i)).Xy()).ToArray();
        var (low, high) = (corners.Aggregate(Vector2.Min), corners.Aggregate(Vector2.Max));
        var margin = (high - low) / Steps;
        (low, high) = (low - margin, high + margin);
        return [.. Enumerable.Range(0, Steps * Steps).Select(i => low + new Vector2(i % Steps, i / Steps) / (Steps - 1) * (high - low))];
    }
}
