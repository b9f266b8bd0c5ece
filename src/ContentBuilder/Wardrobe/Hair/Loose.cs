using System.Numerics;
using Moxaris.ContentBuilder.Body;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Wardrobe.Hair;

/// <summary>Hair that swings: on which strands, and which points of the mesh follow them.</summary>
public interface ILoose
{
    Strand[] Strands(Mesh hair);

    Swing Swing { get; }

    /// <summary>None for what stays with the body.</summary>
    IEnumerable<Hold> Hold(int vertex, Vector3 place);

    /// <summary>The places with which a point of the mesh goes along where it doesn't swing.</summary>
    Vector3[] Around(int vertex, Vector3 place) => [place];
}

/// <summary>Hair that hangs in one piece.</summary>
/// <param name="Bone">The bone of the body on which it hangs.</param>
/// <param name="Way">The line around which it lies.</param>
/// <param name="From">The share of the way from which it swings. What comes before stands off the head by itself.</param>
/// <param name="Links">How many bones swing.</param>
/// <param name="FirstVertex">The mesh has it last.</param>
public sealed record Tail(string Bone, Vector3[] Way, float From, int Links, int FirstVertex) : ILoose
{
    private readonly float[] metres = [.. Way.Select((_, i) => Way.Take(i).Zip(Way.Skip(1), Vector3.Distance).Sum())];

    public Swing Swing => Swing.Long;

    private float LinkLength => metres[^1] * (1 - From) / Links;

    public Strand[] Strands(Mesh hair) => [new(Bone, [.. Enumerable.Range(0, Links + 1).Select(i => At(metres[^1] * From + i * LinkLength))])];

    public IEnumerable<Hold> Hold(int vertex, Vector3 place) => vertex < FirstVertex ? [] : [new(0, (Along(place) - metres[^1] * From) / LinkLength, 1)];

    /// <summary>It keeps its form: what lies side by side goes along as one.</summary>
    public Vector3[] Around(int vertex, Vector3 place)
    {
        const int Steps = 4;
        const float Reach = 0.05f;
        if (vertex < FirstVertex) return [place];
        // Where it begins, it is one with the hair on the head.
        var along = Along(place);
        return [.. Enumerable.Range(-Steps, 2 * Steps + 1).Select(i => At(along + MathF.Min(Reach, along) * i / Steps))];
    }

    /// <summary>It would fall onto a pack.</summary>
    public bool IsBehind => Way[^1].Z < -0.1f;

    /// <summary>How far each vertex of the hair moves when this falls behind something that reaches as high and as far back.</summary>
    public Vector3[] MovesBehind(float top, float back, Vector3[] hair)
    {
        const float Thick = 0.03f, Bow = 0.15f;
        var aside = Math.Max(Way.Where(at => at.Y < top).Max(at => at.Z) + Thick - back, 0);
        return [.. hair.Select((place, i) => i < FirstVertex ? default : new Vector3(0, 0, -aside * Soft.Step(top + Bow, top, place.Y)))];
    }

    private Vector3 At(float distance)
    {
        var i = Math.Max(Array.FindLastIndex(metres[..^1], metre => metre <= distance) + 1, 1);
        return Vector3.Lerp(Way[i - 1], Way[i], Math.Clamp((distance - metres[i - 1]) / (metres[i] - metres[i - 1]), 0, 1));
    }

    /// <summary>How far down the way the nearest place on it is.</summary>
    private float Along(Vector3 place)
    {
        var (nearest, along) = (float.MaxValue, 0f);
        for (var i = 1; i < Way.Length; i++)
        {
            var at = Characters.Dynamics.Math.ClosestPointOnSegment(place, Way[i - 1], Way[i]);
            if (Vector3.DistanceSquared(at, place) is var distance && distance >= nearest) continue;
            (nearest, along) = (distance, metres[i - 1] + Vector3.Distance(at, Way[i - 1]));
        }
        return along;
    }
}

/// <summary>Hair that hangs all around: strands side by side, between which it is shared, so that it stays closed.</summary>
/// <param name="Bone">The bone of the body on which it hangs.</param>
/// <param name="Top">The height from which it swings.</param>
/// <param name="Bottom">The height at which it ends.</param>
/// <param name="Links">How many bones of each strand swing.</param>
/// <param name="Turns">Where strands hang, in rising degrees: 0 is before the face, 90 beside the right ear.</param>
public sealed record Curtain(string Bone, float Top, float Bottom, int Links, params float[] Turns) : ILoose
{
    private const float Middle = 0.02f;

    public Swing Swing { get; init; } = Swing.Short;

    private float LinkLength => (Top - Bottom) / Links;

    public Strand[] Strands(Mesh hair) =>
        [.. Turns.Select(turn => new Strand(Bone, [.. Enumerable.Range(0, Links + 1).Select(i => Place(hair, turn, Top - i * LinkLength))]))];

    public IEnumerable<Hold> Hold(int vertex, Vector3 place)
    {
        var (down, turn) = ((Top - place.Y) / LinkLength, Turn(place));
        if (down <= -0.5f) yield break;
        var right = Array.FindIndex(Turns, known => known >= turn) is >= 0 and var found ? found : 0;
        var left = (right + Turns.Length - 1) % Turns.Length;
        var (before, between) = ((turn - Turns[left] + 360) % 360, (Turns[right] - Turns[left] + 360) % 360);
        yield return new(left, down, 1 - before / between);
        yield return new(right, down, before / between);
    }

    /// <summary>What lies on shoulders bends softly: hair above and below goes along.</summary>
    public Vector3[] Around(int vertex, Vector3 place)
    {
        const int Steps = 4;
        const float Reach = 0.035f;
        if (Bone == "Head") return [place];
        return [.. Enumerable.Range(-Steps, 2 * Steps + 1).Select(i => place with { Y = place.Y + Reach * i / Steps })];
    }

    /// <summary>The middle of the hair there.</summary>
    private static Vector3 Place(Mesh hair, float turn, float height)
    {
        const float High = 0.03f, Wide = 25;
        var (sum, all) = (Vector3.Zero, 0f);
        foreach (var place in hair.Positions)
        {
            var aside = MathF.Abs((Turn(place) - turn + 540) % 360 - 180);
            var share = Math.Max(1 - MathF.Abs(place.Y - height) / High, 0) * Math.Max(1 - aside / Wide, 0);
            (sum, all) = (sum + place * share, all + share);
        }
        return all > 0 ? (sum / all) with { Y = height }
            : throw new InvalidOperationException($"There is no hair at {turn} degrees, {height} m above the ground.");
    }

    private static float Turn(Vector3 place) => (MathF.Atan2(place.X, place.Z - Middle) * 180 / MathF.PI + 360) % 360;
}
