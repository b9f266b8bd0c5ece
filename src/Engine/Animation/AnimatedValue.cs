using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Animation;

/// <summary>
/// One value that clips drive, found below the animator's node. It remembers what stood there without any clip, and
/// puts that back when no clip drives it any more. A copied animator knows it too.
/// </summary>
[AuthoredRecord]
internal sealed class AnimatedValue(Animator animator, string path, TrackKind kind, string name)
{
    private Node? node;
    private Component? component;
    private Mesh? mesh;
    private int shape;
    private Vector4 rest, written, sum, result;
    private float weight;
    private bool isWritten, isDriven;

    /// <summary>Adds a clip's value to the layer that is being worked out.</summary>
    public void Add(Vector4 value, float share)
    {
        if (kind == TrackKind.Rotation && Vector4.Dot(value, weight > 0 ? sum : rest) < 0) value = -value;
        sum += value * share;
        weight += share;
    }

    /// <summary>Lays the layer's value over those below it.</summary>
    public void FinishLayer(float layerWeight, bool isAdditive)
    {
        if (weight <= 0) return;
        var below = isDriven ? result : kind == TrackKind.Offset ? Vector4.Zero : rest;
        // What only one of two mixed clips drives comes from, or goes to, its rest.
        var value = weight < 0.999f ? sum + (kind == TrackKind.Offset ? Vector4.Zero : Near(rest, sum)) * (1 - weight) : sum;
        if (kind == TrackKind.Rotation)
        {
            value = Vector4.Normalize(value);
            var turn = new Quaternion(value.X, value.Y, value.Z, value.W);
            var under = new Quaternion(below.X, below.Y, below.Z, below.W);
            var mixed = isAdditive ? under * Quaternion.Slerp(Quaternion.Identity, turn, layerWeight) : Quaternion.Slerp(under, turn, layerWeight);
            result = new(mixed.X, mixed.Y, mixed.Z, mixed.W);
        }
        else
        {
            result = isAdditive ? below + value * layerWeight : Vector4.Lerp(below, value, layerWeight);
        }
        (sum, weight, isDriven) = (Vector4.Zero, 0, true);
    }

    /// <summary>Takes note of a change that others made since the last frame.</summary>
    public void Begin()
    {
        if (!Find()) return;
        var current = Read();
        if (!isWritten || current != written) rest = current;
    }

    public void Write()
    {
        if (isDriven || isWritten) Put(isDriven ? kind == TrackKind.Offset ? rest + result : result : rest);
        isWritten = isDriven;
        isDriven = false;
    }

    /// <summary>Puts back what stood there before any clip.</summary>
    public void Restore()
    {
        if (isWritten && Find() && Read() == written) Put(rest);
        isWritten = false;
    }

    private void Put(Vector4 value)
    {
        if (!Find()) return;
        switch (kind)
        {
            case TrackKind.Position or TrackKind.Offset: node!.LocalPosition = new(value.X, value.Y, value.Z); break;
            case TrackKind.Rotation: node!.LocalRotation = new(value.X, value.Y, value.Z, value.W); break;
            case TrackKind.Scale: node!.LocalScale = new(value.X, value.Y, value.Z); break;
            case TrackKind.BlendShape: ((SkinnedRenderer)component!).SetWeight(shape, value.X); break;
            case TrackKind.Parameter: animator.SetFloat(name, value.X); break;
            case TrackKind.FieldOfView: ((Camera)component!).FieldOfView = value.X; break;
            case TrackKind.FocalLength: ((Camera)component!).FocalLength = value.X; break;
        }
        written = Read();
    }

    private Vector4 Read() => kind switch
    {
        TrackKind.Position or TrackKind.Offset => new(node!.LocalPosition, 0),
        TrackKind.Rotation => node!.LocalRotation is var turn ? new(turn.X, turn.Y, turn.Z, turn.W) : default,
        TrackKind.Scale => new(node!.LocalScale, 0),
        TrackKind.BlendShape => new(((SkinnedRenderer)component!).GetWeight(shape)),
        TrackKind.Parameter => new(animator.GetFloat(name)),
        TrackKind.FieldOfView => new(((Camera)component!).FieldOfView),
        _ => new(((Camera)component!).FocalLength),
    };

    /// <summary>False where the avatar lacks what the clip names; a part that was replaced is found again.</summary>
    private bool Find()
    {
        if (kind == TrackKind.Parameter) return true;
        if (!node.IsAlive())
        {
            (node, component, mesh, isWritten) = (FindNode(), null, null, false);
            if (node == null) return false;
        }
        if (kind == TrackKind.BlendShape)
        {
            if (!component.IsAlive()) component = node.Get<SkinnedRenderer>() ?? node.GetBelow<SkinnedRenderer>(includeInactive: true);
            if (component is not SkinnedRenderer { SharedMesh: { } current }) return false;
            if (current != mesh) (mesh, shape, isWritten) = (current, current.FindBlendShape(name), false);
            return shape >= 0;
        }
        if (kind is not (TrackKind.FieldOfView or TrackKind.FocalLength)) return true;
        if (!component.IsAlive()) component = node.Get<Camera>();
        return component != null;
    }

    private Node? FindNode()
    {
        if (path.Length == 0) return animator.Node;
        var found = animator.Node;
        foreach (var part in path.Split('/'))
        {
            found = found.Child(part);
            if (found == null) break;
        }
        return found ?? (path.Contains('/') ? null : animator.Node.Find(path));
    }

    private Vector4 Near(Vector4 value, Vector4 other) => kind == TrackKind.Rotation && Vector4.Dot(value, other) < 0 ? -value : value;
}
