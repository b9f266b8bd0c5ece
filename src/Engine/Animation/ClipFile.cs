/*
 * Stores a clip as a flat binary sequence: a header, the clip's settings, its tracks with their
 * keys, then its events. Nothing in it tells fields apart, so `Read` and `ReadTrack` must take
 * them in just the order and width in which `Write` puts them down. Both sides ask `Size` how many
 * floats a key holds. The caller keeps ownership of the stream, which stays open afterwards.
 */
using System.Numerics;
using System.Text;
using Moxaris.Engine.Files;

namespace Moxaris.Engine.Animation;

/// <summary>Reads and writes clips as ".clip" files.</summary>
public static class ClipFile
{
    private const uint Mark = 0x50494C43;
    /// <summary>
    /// Goes up with any change of the layout, since `Read` refuses every other number.
    /// </summary>
    private const int Version = 1;

    public static void Write(AnimationClip clip, Stream stream)
    {
        using var writer = new BinaryWriter(stream, Encoding.UTF8, leaveOpen: true);
        writer.Write(Mark);
        writer.Write(Version);
        writer.Write(clip.Name);
        writer.Write(clip.Length);
        writer.Write(clip.FrameRate);
        writer.Write(clip.IsLooping);
        writer.Write(clip.Tracks.Count);
        foreach (var track in clip.Tracks)
        {
            writer.Write(track.Path);
            writer.Write((byte)track.Kind);
            writer.Write(track.Name);
            writer.Write(track.Times.Length);
            var size = Size(track.Kind);
            for (var i = 0; i < track.Times.Length; i++)
            {
                writer.Write(track.Times[i]);
                // Only the parts that the kind uses are stored: a rotation key takes 4 + 4 * 4 =
                // 20 bytes with its time, a position key 16.
                for (var part = 0; part < size; part++) writer.Write(track.Values[i][part]);
            }
        }
        writer.Write(clip.Events.Count);
        foreach (var (time, method) in clip.Events)
        {
            writer.Write(time);
            writer.Write(method);
        }
    }

    /// <exception cref="InvalidDataException">The stream holds no clip, or one of a later version.</exception>
    public static AnimationClip Read(Stream stream)
    {
        using var reader = new BinaryReader(stream, Encoding.UTF8, leaveOpen: true);
        try
        {
            if (reader.ReadUInt32() != Mark || reader.ReadInt32() != Version) throw new InvalidDataException("This is no clip that can be read.");
            // Initializers run in the order they are written, so moving one of these lines changes
            // which bytes it gets.
            var clip = new AnimationClip
            {
                Name = reader.ReadString(),
                Length = reader.ReadSingle(),
                FrameRate = reader.ReadSingle(),
                IsLooping = reader.ReadBoolean(),
            };
            for (var left = reader.ReadCount(); left > 0; left--) clip.Tracks.Add(ReadTrack(reader));
            for (var left = reader.ReadCount(); left > 0; left--) clip.Events.Add(new(reader.ReadSingle(), reader.ReadString()));
            return clip;
        }
        catch (Exception exception) when (exception is EndOfStreamException or ArgumentException or FormatException)
        {
            throw new InvalidDataException("The clip is damaged.", exception);
        }
    }

    private static ClipTrack ReadTrack(BinaryReader reader)
    {
        var (path, kind, name) = (reader.ReadString(), (TrackKind)reader.ReadByte(), reader.ReadString());
        var keys = new List<(float, Vector4)>();
        var size = Size(kind);
        for (var left = reader.ReadCount(); left > 0; left--)
        {
            var (time, value) = (reader.ReadSingle(), Vector4.Zero);
            // Parts that weren't stored stay zero, so a single float comes back in X alone.
            for (var part = 0; part < size; part++) value[part] = reader.ReadSingle();
            keys.Add((time, value));
        }
        // The constructor throws an ArgumentException for a track without keys, which `Read`
        // reports as a damaged clip.
        return new(path, kind, keys, name);
    }

    /// <summary>
    /// A kind that isn't named here counts as one float, also when reading an unknown byte.
    /// </summary>
    private static int Size(TrackKind kind) => kind switch
    {
        TrackKind.Position or TrackKind.Offset or TrackKind.Scale => 3,
        TrackKind.Rotation => 4,
        _ => 1,
    };
}
