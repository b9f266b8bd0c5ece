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

    /// <summary>The shapes that the mesh has, each with the number of its channel, and the names of those that it lacks.</summary>
    public (List<(int Channel, int Shape, ChannelRetargetBehavior Behavior)> Found, List<string> Missing) FindShapes(Mesh? mesh)
    {
        var (found, missing) = (new List<(int, int, ChannelRetargetBehavior)>(), new List<string>());
        foreach (var (i, channel) in channels.Index())
            foreach (var attribute in channel.drivenAttributes)
                foreach (var name in attribute.ShapeNames)
                {
                    var shape = mesh?.FindBlendShape(name) ?? -1;
                    if (shape < 0) missing.Add(name);
                    else found.Add((i, shape, attribute.retargetBehavior));
                }
        return (found, missing);
    }
}
