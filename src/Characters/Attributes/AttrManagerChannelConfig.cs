using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Objects;

namespace Moxaris.Characters.Attributes;

/// <summary>How a value between -1 and 1 becomes the weight of a blend shape. Two opposite shapes share one value, each with its sign.</summary>
public enum ChannelRetargetBehavior { Unchanged = 0, PositiveControl = 1, NegativeControl = 2 }

public static class ChannelRetargetBehaviorExtensions
{
    /// <returns>0 to 100.</returns>
    public static float Retarget(this ChannelRetargetBehavior behavior, float value) => 100 * behavior switch
    {
        ChannelRetargetBehavior.PositiveControl => MathF.Max(value, 0),
        ChannelRetargetBehavior.NegativeControl => MathF.Max(-value, 0),
        _ => value,
    };
}

/// <summary>A blend shape that several parts of a body have.</summary>
public sealed class DrivenAttribute
{
    public string outputChannelName = "";
    public string[] targetSubmeshes = [];
    public ChannelRetargetBehavior retargetBehavior;

    /// <summary>As the mesh of a whole body names them.</summary>
    public IEnumerable<string> ShapeNames => targetSubmeshes.Select(submesh => $"{submesh}_blendShape.{outputChannelName}");
}

/// <summary>A float parameter of the animator, and all that it drives.</summary>
public sealed class AttrManagerChannel
{
    public string inputChannelName = "";
    public DrivenAttribute[] drivenAttributes = [];
}

/// <summary>What clips move on a face by parameters of the animator.</summary>
public sealed class AttrManagerChannelConfig : DataAsset
{
    public AttrManagerChannel[] channels = [];

    /// <summary>What of it can be driven on a mesh.</summary>
    public DrivenShapes FindShapes(Mesh? mesh) => new(this, mesh);
}

/// <summary>The blend shapes of one mesh that parameters of an animator drive.</summary>
public sealed class DrivenShapes
{
    private readonly (string Parameter, (int Index, ChannelRetargetBehavior Behavior)[] Shapes)[] channels;
    private readonly List<string> missing = [];

    internal DrivenShapes(AttrManagerChannelConfig config, Mesh? mesh)
    {
        channels = [.. config.channels.Select(channel => (channel.inputChannelName, channel.drivenAttributes.SelectMany(Find).ToArray()))];

        IEnumerable<(int, ChannelRetargetBehavior)> Find(DrivenAttribute attribute)
        {
            foreach (var name in attribute.ShapeNames)
            {
                var index = mesh?.FindBlendShape(name) ?? -1;
                if (index < 0) missing.Add(name);
                else yield return (index, attribute.retargetBehavior);
            }
        }
    }

    /// <summary>The names of those that the mesh lacks.</summary>
    public IReadOnlyList<string> Missing => missing;

    public void Follow(Animator animator, SkinnedRenderer body)
    {
        foreach (var (parameter, shapes) in channels)
        {
            var value = animator.GetFloat(parameter);
            foreach (var (index, behavior) in shapes) body.SetWeight(index, behavior.Retarget(value));
        }
    }

    public void Relax(SkinnedRenderer body)
    {
        foreach (var (_, shapes) in channels)
            foreach (var (index, _) in shapes) body.SetWeight(index, 0);
    }
}
