using System.Numerics;
using Moxaris.Characters;
using Moxaris.ContentBuilder.Body;
using Moxaris.Engine.Animation;

namespace Moxaris.ContentBuilder.Fitting;

/// <summary>A moment of a clip, as the app shows it: the ways of the bones from rest, and the shapes that it gives to clothes.</summary>
internal sealed record Still(string Clip, float Time, Matrix4x4[] Bones, (string Name, float Share)[] Shapes)
{
    private const float Step = 0.2f;

    private static readonly Characters.PoseBone[] rest = Skeleton.TPose("rest").Bones;

    /// <param name="figure">How much wider than usual bones make the trunk of somebody.</param>
    public static IEnumerable<Still> Of(AnimationClip clip, params (string Bone, float Width)[] figure)
    {
        var widths = figure.ToDictionary(part => part.Bone, part => new Vector3(part.Width, 1, part.Width));
        var tracks = clip.Tracks.Where(track => track.Kind is TrackKind.Rotation or TrackKind.Offset).ToDictionary(track => (track.Path, track.Kind));
        var shapes = clip.Tracks.Where(track => track.Kind == TrackKind.BlendShape).ToArray();
        var count = tracks.Values.Any(track => track.Times.Length > 1) ? (int)MathF.Round(clip.Length / Step) : 1;
        for (var i = 0; i < count; i++)
        {
            var time = clip.Length * i / count;
            yield return new(clip.Name, time, BonesAt(tracks, time, widths),
                [.. shapes.Select(track => (track.Name, track.At(time).X / 100)).Where(shape => shape.Item2 > 0)]);
        }
    }

    private static Matrix4x4[] BonesAt(Dictionary<(string, TrackKind), ClipTrack> tracks, float time, IReadOnlyDictionary<string, Vector3> widths)
    {
        var places = new Matrix4x4[rest.Length];
        for (var i = 0; i < rest.Length; i++)
        {
            var bone = rest[i];
            var turn = tracks.TryGetValue((bone.Name, TrackKind.Rotation), out var rotation) && rotation.At(time) is var value
                ? new(value.X, value.Y, value.Z, value.W)
                : bone.Rotation;
            var move = tracks.TryGetValue((bone.Name, TrackKind.Offset), out var offset) ? offset.At(time).AsVector3() : default;
            places[i] = Matrix4x4.CreateScale(bone.Scale) * Matrix4x4.CreateFromQuaternion(turn)
                * Matrix4x4.CreateTranslation((bone.Position + move) * Width(bone.Parent))
                * (bone.Parent == null ? Matrix4x4.Identity : places[Skeleton.Index(bone.Parent)]);
        }
        return [.. places.Select((place, i) => Skeleton.MeshBones[i].BindPose * Matrix4x4.CreateScale(Width(rest[Skeleton.Within(i)].Name)) * place)];

        // What hangs on a wider bone moves with it and keeps its own width.
        Vector3 Width(string? name) => name != null && widths.TryGetValue(name, out var width) ? width : Vector3.One;
    }
}
