using Moxaris.Engine.Maths;

namespace Moxaris.Engine.Graphics;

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

    public bool HasDepth { get; }

    public int Samples { get; }

    public bool IsHalfFloat { get; }

    /// <summary>More than one makes a texture array.</summary>
    public int Layers { get; }

    /// <summary>New mips after every drawing; else only on <see cref="GenerateMips"/>.</summary>
    public bool HasAutomaticMips { get; set; } = true;

    /// <summary>The card's frame buffers: one for drawing, and one to resolve several samples into.</summary>
    internal uint DrawBuffer { get; set; }

    internal uint ResolveBuffer { get; set; }

    internal uint SampleBuffer { get; set; }

    internal uint DepthBuffer { get; set; }

    internal bool NeedsResolve { get; set; }

    public void GenerateMips() => GpuTargets.GenerateMips(this);

    public void Clear(Color color) => GpuTargets.Clear(this, color);

    /// <summary>Reads the picture back now, and waits for the card.</summary>
    public Texture ToTexture() => new(Width, Height, ReadBack(), Name, IsLinear) { Wrap = WrapMode.Clamp };

    protected override byte[] ReadBack() => GpuTargets.Read(this);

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
