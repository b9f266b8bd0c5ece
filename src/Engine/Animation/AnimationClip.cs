using System.Numerics;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Animation;

/// <summary>What a track of a clip moves. The numbers are those in clip files.</summary>
public enum TrackKind
{
    /// <summary>The node's local position.</summary>
    Position = 0,

    /// <summary>Added to where the node stands without any clip, so that one clip fits bodies of all sizes.</summary>
    Offset = 1,

    /// <summary>The node's local rotation, as a quaternion.</summary>
    Rotation = 2,

    Scale = 3,

    /// <summary>The weight of the blend shape with the track's name, 0 to 100.</summary>
    BlendShape = 4,

    /// <summary>A float parameter of the animator itself.</summary>
    Parameter = 5,

    FieldOfView = 6,

    FocalLength = 7,
}

/// <summary>Calls the method of that name on the animator's node when the clip passes the time.</summary>
public readonly record struct ClipEvent(float Time, string Method);

/// <summary>
/// One value over time. The path leads from the animator's node down to the target, names joined by slashes; a single
/// name is searched for at any depth.
/// </summary>
public sealed class ClipTrack
{
    private readonly bool endsAsItBegins;

    public ClipTrack(string path, TrackKind kind, IReadOnlyList<(float Time, Vector4 Value)> keys, string name = "")
    {
        if (keys.Count == 0) throw new ArgumentException($"The track of \"{path}\" has no keys.", nameof(keys));
        (Path, Kind, Name) = (path, kind, name);
        Times = [.. keys.Select(key => key.Time)];
        Values = [.. keys.Select(key => key.Value)];
        // Neighbouring rotations take the short way.
        if (kind == TrackKind.Rotation)
            for (var i = 1; i < Values.Length; i++)
                if (Vector4.Dot(Values[i], Values[i - 1]) < 0) Values[i] = -Values[i];
        endsAsItBegins = Vector4.Distance(Values[0], Values[^1]) < 1e-4f;
    }

    public string Path { get; }

    public TrackKind Kind { get; }

    /// <summary>Of the blend shape or parameter.</summary>
    public string Name { get; }

    public float[] Times { get; }

    public Vector4[] Values { get; }

    public static ClipTrack Rotation(string path, params IEnumerable<(float Time, Quaternion Value)> keys) =>
        new(path, TrackKind.Rotation, [.. keys.Select(key => (key.Time, new Vector4(key.Value.X, key.Value.Y, key.Value.Z, key.Value.W)))]);

    public static ClipTrack Float(string path, TrackKind kind, string name, params IEnumerable<(float Time, float Value)> keys) =>
        new(path, kind, [.. keys.Select(key => (key.Time, new Vector4(key.Value)))], name);

    public static ClipTrack Vector(string path, TrackKind kind, params IEnumerable<(float Time, Vector3 Value)> keys) =>
        new(path, kind, [.. keys.Select(key => (key.Time, new Vector4(key.Value, 0)))]);

    /// <summary>Smooth between the keys, without swinging beyond them; constant outside.</summary>
    public Vector4 At(float time)
    {
        if (Times.Length == 1 || time <= Times[0]) return Values[0];
        if (time >= Times[^1]) return Values[^1];
        var found = Array.BinarySearch(Times, time);
        if (found >= 0) return Values[found];
        var next = ~found;
        var (from, span) = (next - 1, Times[next] - Times[next - 1]);
        var t = (time - Times[from]) / span;
        var (square, cube) = (t * t, t * t * t);
        var value = (2 * cube - 3 * square + 1) * Values[from] + (cube - 2 * square + t) * span * Slope(from) +
            (3 * square - 2 * cube) * Values[next] + (cube - square) * span * Slope(next);
        return Kind == TrackKind.Rotation ? Vector4.Normalize(value) : value;
    }

    // Flat where the value turns round, else the mean of both sides that keeps the curve between its keys. A track
    // that ends as it begins runs on smoothly into its next round; any other starts and ends at rest.
    private Vector4 Slope(int key)
    {
        var last = Times.Length - 1;
        var isEnd = key == 0 || key == last;
        if (isEnd && !endsAsItBegins) return Vector4.Zero;
        var (from, to) = (isEnd ? last : key, isEnd ? 0 : key);
        var before = (Values[from] - Values[from - 1]) / (Times[from] - Times[from - 1]);
        var after = (Values[to + 1] - Values[to]) / (Times[to + 1] - Times[to]);
        return new(Mean(before.X, after.X), Mean(before.Y, after.Y), Mean(before.Z, after.Z), Mean(before.W, after.W));

        static float Mean(float a, float b) => a * b <= 0 ? 0 : 2 * a * b / (a + b);
    }
}

/// <summary>A movement that animators play.</summary>
public sealed class AnimationClip : EngineObject
{
    /// <summary>In seconds.</summary>
    public float Length { get; set; } = 1;

    public float FrameRate { get; set; } = 30;

    public bool IsLooping { get; set; } = true;

    public List<ClipTrack> Tracks { get; } = [];

    /// <summary>In order of time.</summary>
    public List<ClipEvent> Events { get; } = [];

    /// <summary>Where the clip stands after so many seconds of playing.</summary>
    public float Wrap(float seconds)
    {
        if (Length <= 0) return 0;
        if (!IsLooping) return Math.Clamp(seconds, 0, Length);
        var time = seconds % Length;
        return time < 0 ? time + Length : time;
    }
}
