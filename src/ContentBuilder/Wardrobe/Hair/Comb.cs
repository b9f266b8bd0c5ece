using System.Numerics;
using Moxaris.ContentBuilder.Body;

namespace Moxaris.ContentBuilder.Wardrobe.Hair;

/// <summary>Lays locks over head and shoulders: each one goes where it is combed, and the body, or what it wears, is in its way.</summary>
public sealed record Comb(DistanceField Below)
{
    internal const float Step = 0.006f;

    private const float Reach = 0.046f;

    /// <summary>Above this height hair lies on the head.</summary>
    public float Loose { get; init; } = 1.62f;

    /// <summary>
    /// From a root along the wished directions, until it is long enough or ends. Travelled metres tell how far it has come.
    /// On the head a lock keeps the given distance to the skin; below it hangs freely.
    /// </summary>
    public Vector3[] Draw(Vector3 root, float length, Func<Vector3, float, Vector3> wish, Func<Vector3, float, float> lift, Func<Vector3, bool>? isEnd = null)
    {
        var at = On(root, lift(root, 0));
        var (way, direction) = (new List<Vector3> { at }, Vector3.Zero);
        for (var travelled = 0f; travelled < length && isEnd?.Invoke(at) != true; travelled += Step)
        {
            var (distance, wanted, room) = (Below.At(at, out var away), Vector3.Normalize(wish(at, travelled)), lift(at, travelled));
            // It leaves the head little by little.
            var hold = distance < Reach ? Soft.Step(Loose - 0.03f, Loose + 0.03f, at.Y) : 0;
            wanted = Unit(wanted - away * (Vector3.Dot(wanted, away) * (distance < room + 0.006f ? 1 : hold)));
            direction = direction == Vector3.Zero ? wanted : Unit(Vector3.Lerp(direction, wanted, 0.3f));
            at += direction * Step;
            distance = Below.At(at, out away);
            if (distance < room) at += away * (room - distance);
            else at -= away * ((distance - room) * 0.4f * hold);
            way.Add(at);
        }
        Soften(way, 24);
        return [.. way];
    }

    /// <summary>Takes sharp bends out of a way. Its ends stay.</summary>
    internal static void Soften(IList<Vector3> way, int rounds)
    {
        for (var round = 0; round < rounds; round++)
            for (var i = 1; i < way.Count - 1; i++) way[i] = way[i] / 2 + (way[i - 1] + way[i + 1]) / 4;
    }

    /// <summary>Hair that leaves in a direction behind the head, as out of a band, and falls onto the back.</summary>
    public Vector3[] Fall(Vector3 from, Vector3 direction, float length, float lift)
    {
        var way = new List<Vector3> { from };
        for (var (at, travelled) = (from, 0f); travelled < length; travelled += Step)
        {
            direction = Unit(direction + new Vector3(0, -0.12f, 0.02f));
            at += direction * Step;
            if (Below.At(at, out var away) is var distance && distance < lift) at += away * (lift - distance);
            way.Add(at);
        }
        Soften(way, 6);
        return [.. way];
    }

    /// <summary>The same way with so many even parts, starting and ending at these shares of it.</summary>
    public static Vector3[] Even(Vector3[] way, int parts, float from = 0, float to = 1) =>
        [.. Enumerable.Range(0, parts + 1)
            .Select(i => float.Lerp(from, to, (float)i / parts) * (way.Length - 1))
            .Select(at => Vector3.Lerp(way[(int)at], way[Math.Min((int)at + 1, way.Length - 1)], at - (int)at))];

    /// <summary>The direction away from the skin along a way, without jumps.</summary>
    public Vector3[] Outwards(Vector3[] way)
    {
        var result = new Vector3[way.Length];
        for (var i = 0; i < way.Length; i++)
        {
            var along = Unit(way[Math.Min(i + 1, way.Length - 1)] - way[Math.Max(i - 1, 0)]);
            var distance = Below.At(way[i], out var away);
            if (distance > Reach) away = i > 0 ? result[i - 1] : way[i] - new Vector3(0, 1.65f, 0.04f);
            var wanted = i == 0 ? away : Vector3.Lerp(result[i - 1], away, 0.5f);
            var across = wanted - along * Vector3.Dot(wanted, along);
            result[i] = Vector3.Normalize(across.LengthSquared() > 1e-4f
                ? across
                : Vector3.Cross(along, Vector3.UnitX) + Vector3.Cross(along, Vector3.UnitZ) * 0.1f);
        }
        return result;
    }

    /// <summary>A smooth way through places, no nearer to the skin than the lift, which depends on the share of the way.</summary>
    /// <param name="soft">How far bends spread.</param>
    public Vector3[] Through(Vector3[] places, Func<float, float> lift, int soft = 6)
    {
        const int Fine = 12;
        var way = new Vector3[(places.Length - 1) * Fine + 1];
        for (var i = 0; i < way.Length; i++)
        {
            var (part, share) = (Math.Min(i / Fine, places.Length - 2), (float)i / Fine - Math.Min(i / Fine, places.Length - 2));
            var (a, b, c, d) = (places[Math.Max(part - 1, 0)], places[part], places[part + 1], places[Math.Min(part + 2, places.Length - 1)]);
            way[i] = 0.5f * (2 * b + (c - a) * share + (2 * a - 5 * b + 4 * c - d) * (share * share) + (3 * b - a - 3 * c + d) * (share * share * share));
            var room = lift(i / (way.Length - 1f));
            if (Below.At(way[i], out _) < room) way[i] = On(way[i], room);
        }
        Soften(way, soft);
        return way;
    }

    /// <summary>How something heavy lies over what is below it: from the first place to the last in one soft bow, on the side of those between.</summary>
    /// <param name="lift">How far its middle stays from the skin.</param>
    public Vector3[] Drape(Vector3[] places, float lift)
    {
        const int Parts = 60, Rounds = 3000;
        // With more it would sag below its own end, and turn up there.
        const float Weight = 0.00006f;
        var way = Even(Through(places, _ => lift), Parts);
        way[0] = places[0];
        // Thick clothes bring its end forwards, not aside.
        for (way[^1] = places[^1]; Below.At(way[^1], out _) < lift;) way[^1].Z += 0.001f;
        for (var round = 0; round < Rounds; round++)
        {
            Soften(way, 1);
            for (var i = 1; i < Parts; i++)
            {
                var share = (float)i / Parts;
                var off = Off(way[i] - new Vector3(0, Weight, 0), lift * Soft.Step(0, 0.15f, share));
                // Where it hangs, nothing brings it aside.
                way[i] = off with { X = float.Lerp(off.X, way[i].X, Soft.Step(0.25f, 0.45f, share)) };
            }
        }
        Soften(way, 24);
        return way;
    }

    /// <summary>Where there is no direction, down will do.</summary>
    private static Vector3 Unit(Vector3 way) => way.LengthSquared() > 1e-10f ? Vector3.Normalize(way) : -Vector3.UnitY;

    /// <summary>The place, or the nearest one that far from the skin.</summary>
    public Vector3 Off(Vector3 place, float lift)
    {
        for (var round = 0; round < 2 && Below.At(place, out var away) is var distance && distance < lift; round++) place += (lift - distance) * away;
        return place;
    }

    /// <summary>The place at that distance from the skin nearby.</summary>
    public Vector3 On(Vector3 place, float lift)
    {
        for (var round = 0; round < 4; round++) place += (lift - Below.At(place, out var away)) * away;
        return place;
    }
}
