using Moxaris.Engine.Maths;

namespace Moxaris.Engine.Graphics;

/// <summary>What of a render texture a shader reads.</summary>
public enum RenderTextureSubElement { Color = 0, Depth = 1, Default = 3 }

/// <summary>A texture that the graphics card draws into, with a depth buffer when something solid is drawn.</summary>
public sealed class RenderTexture : Texture
{
    private static readonly List<(RenderTexture Target, int FreeSince)> pool = [];

    public RenderTexture(int width, int height, bool hasDepth = true, int samples = 1, string name = "",
        bool isLinear = false, bool isHalfFloat = false, int layers = 1) : base(width, height, name, isLinear || isHalfFloat)
    {
        (HasDepth, Samples, IsHalfFloat, Layers) = (hasDepth, samples, isHalfFloat, layers);
        Wrap = WrapMode.Clamp;
    }

    /// <summary>Stands for an array texture that is not set.</summary>
    internal static RenderTexture EmptyLayers { get; } = new(2, 2, hasDepth: false, name: "black", layers: 2) { Wrap = WrapMode.Repeat, HasMips = true };

    public bool HasDepth { get; }

    /// <summary>Shaders can read the depths, too. Not with several samples.</summary>
    public bool HasReadableDepth { get; init; }

    /// <summary>Red tells how far things are: 0 near the camera, 1 at the end of what it sees.</summary>
    public Texture Depth => field ??= HasReadableDepth ? new DepthPicture(this) : throw new InvalidOperationException($"The depths of {Name} can't be read.");

    public int Samples { get; }

    public bool IsHalfFloat { get; }

    /// <summary>More than one makes a texture array.</summary>
    public int Layers { get; }

    /// <summary>The card's frame buffers: one for drawing, and one to resolve several samples into.</summary>
    internal uint DrawBuffer { get; set; }

    internal uint ResolveBuffer { get; set; }

    internal uint SampleBuffer { get; set; }

    internal uint DepthBuffer { get; set; }

    internal bool NeedsResolve { get; set; }

    /// <summary>Read back from the card at every call.</summary>
    public override byte[] Pixels => ReadBack.Now(this);

    /// <summary>Has the card make room for it beside the frames; else the one that draws into it first waits for that.</summary>
    public Task MakeRoomAsync() => Gpu.IsAvailable ? GpuTargets.MakeRoomAsync(this) : Task.CompletedTask;

    /// <summary>Fills all layers with the colour.</summary>
    public void Clear(Color color)
    {
        if (Gpu.IsAvailable) GpuTargets.Clear(this, color);
    }

    /// <summary>Reads the picture back now, and waits for the card. Half floats become display colours.</summary>
    public Texture ToTexture(int layer = 0) => new(Width, Height, ReadBack.Now(this, layer: layer), Name, IsLinear && !IsHalfFloat) { Wrap = WrapMode.Clamp };

    /// <summary>A target for a moment; give it back with <see cref="Return"/>.</summary>
    public static RenderTexture Borrow(int width, int height, bool hasDepth = false, int samples = 1, bool isLinear = false,
        bool isHalfFloat = false)
    {
        for (var i = 0; i < pool.Count; i++)
        {
            var target = pool[i].Target;
            if (target.Width != width || target.Height != height || target.HasDepth != hasDepth || target.Samples != samples ||
                target.IsLinear != (isLinear || isHalfFloat) || target.IsHalfFloat != isHalfFloat) continue;
            pool.RemoveAt(i);
            return target;
        }
        return new(width, height, hasDepth, samples, "borrowed", isLinear, isHalfFloat);
    }

    public static void Return(RenderTexture target)
    {
        pool.Add((target, Loop.Clock.Frame));
        // What nobody wanted for two seconds of frames is freed.
        for (var i = pool.Count - 1; i >= 0; i--)
        {
            if (Loop.Clock.Frame - pool[i].FreeSince < 120) continue;
            pool[i].Target.DestroyImmediate();
            pool.RemoveAt(i);
        }
    }
}

/// <summary>The depths of a target, which the card keeps beside its picture.</summary>
internal sealed class DepthPicture(RenderTexture target) : Texture(target.Width, target.Height, target.Name + " depth", isLinear: true)
{
    public RenderTexture Target => target;
}
