/*
 * Makes the textures and frame buffers of render targets when they are first needed, and keeps
 * track of the one that is drawn into. Begin chooses a target and layer; Bind makes that choice
 * real on the card, and has to follow whatever binds another frame buffer. Binding marks the
 * target as out of date where it has several samples or smaller sizes, and Prepare brings its
 * texture up to date before it is read. Release gives the frame buffers back, but leaves the
 * picture itself to its owner.
 */
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Silk.NET.OpenGL;

namespace Moxaris.Engine.Graphics;

/// <summary>Frame buffers of render textures, and which one is drawn into.</summary>
public static class GpuTargets
{
    /// <summary>
    /// Null stands for the screen. This is the choice, not what the card has bound: the two differ
    /// while Prepare, Copy or Create work, until Bind is called.
    /// </summary>
    private static RenderTexture? current;
    private static int currentLayer;

    /// <summary>What is drawn into now; without a choice the screen.</summary>
    public static RenderTexture Current => current.OrNull() ?? Display.Picture;

    /// <summary>Draws into the target, or one layer of it, from now on; null is the screen.</summary>
    public static void Begin(RenderTexture? target, int layer = 0)
    {
        (current, currentLayer) = (target, layer);
        Bind();
    }

    /// <summary>Goes on with the current target after other frame buffers were bound.</summary>
    private static void Bind()
    {
        var (gl, target) = (Gpu.Gl, Current);
        // Comes first, as making a target binds other frame buffers.
        Create(target);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, target.DrawBuffer);
        // One frame buffer serves all layers, so the wanted one is attached at every binding.
        if (target.Layers > 1)
            gl.FramebufferTextureLayer(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, target.Handle, 0, currentLayer);
        // Whatever is bound counts as drawn into from here on.
        target.NeedsResolve = target.Samples > 1 || target.HasMips;
        gl.Viewport(0, 0, (uint)target.Width, (uint)target.Height);
        // Whether a pass encodes its colours depends on the target, and the callers may have
        // switched that as well.
        GpuPrograms.ForgetState();
        PictureChanges.Mark();
    }

    /// <summary>Clears what <see cref="Begin"/> chose. The colour is a display colour.</summary>
    public static void Clear(Color? color, bool depth = true, bool isClipped = false)
    {
        var gl = Gpu.Gl;
        // The scissor would limit the clearing to its rectangle. It stays off afterwards.
        if (!isClipped) gl.Disable(EnableCap.ScissorTest);
        // The masks of the last pass hold for clearing too, and could keep a channel or the depth
        // from being cleared.
        gl.ColorMask(true, true, true, true);
        gl.DepthMask(true);
        ClearBufferMask mask = 0;
        if (color is { } value)
        {
            // With the encoding off, the number is stored as given. Half floats hold light, so the
            // display colour is converted for them here.
            gl.Disable(EnableCap.FramebufferSrgb);
            var stored = Current.IsHalfFloat ? value.ToLinear() : value;
            gl.ClearColor(stored.R, stored.G, stored.B, stored.A);
            mask |= ClearBufferMask.ColorBufferBit;
        }
        if (depth) mask |= ClearBufferMask.DepthBufferBit | ClearBufferMask.StencilBufferBit;
        gl.Clear(mask);
        GpuPrograms.ForgetState();
    }

    /// <summary>
    /// Clears all layers, depth included, and then goes back to the target and layer of before.
    /// </summary>
    internal static void Clear(RenderTexture target, Color color)
    {
        var (before, layerBefore) = (current, currentLayer);
        for (var layer = 0; layer < target.Layers; layer++)
        {
            Begin(target, layer);
            Clear(color);
        }
        Begin(before, layerBefore);
    }

    /// <summary>Does beside the frames what else the one does that draws into the target first.</summary>
    internal static async Task MakeRoomAsync(RenderTexture target)
    {
        if (IsMade(target)) return;
        // The device may change during the wait. Then the texture went with it, and its name must
        // not be touched.
        var generation = Gpu.Generation;
        var room = await Gpu.MakeBeside(() => MakeRoom(target));
        if (generation != Gpu.Generation) return;
        // Somebody may have drawn into it by now, or nobody needs it any more.
        if (IsMade(target) || !target.IsAlive()) Gpu.Gl.DeleteTexture(room);
        else if (Create(target, room)) Bind();
    }

    /// <summary>Makes the picture of the target ready to be sampled.</summary>
    internal static void Prepare(RenderTexture target)
    {
        // Create leaves another frame buffer bound, so the current one is bound again.
        if (Create(target)) Bind();
        if (!target.NeedsResolve) return;
        // Lowered before the work, since the Bind below raises it again if this target is the
        // current one and may be drawn into further.
        target.NeedsResolve = false;
        var gl = Gpu.Gl;
        if (target.Samples > 1)
        {
            // Samples are joined as light, not as display values.
            if (target.IsLinear) gl.Disable(EnableCap.FramebufferSrgb);
            else gl.Enable(EnableCap.FramebufferSrgb);
            // Joining samples needs rectangles of equal size on both sides, hence the nearest
            // filter and no scaling.
            gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, target.DrawBuffer);
            gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, target.ResolveBuffer);
            gl.BlitFramebuffer(0, 0, target.Width, target.Height, 0, 0, target.Width, target.Height,
                ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
            Bind();
        }
        // After the samples, as the smaller sizes are made from the joined picture.
        if (target.HasMips) MakeMips(target);
    }

    /// <summary>Copies pixels between two targets of the same kind.</summary>
    internal static void Copy(RenderTexture source, RenderTexture target)
    {
        // A single bar, so that the second target is made even when the first one was.
        if (Create(source) | Create(target)) Bind();
        var gl = Gpu.Gl;
        // Several samples are joined as light here too; else the encoding is off and the values
        // pass unchanged.
        if (source.Samples > 1 && !source.IsLinear) gl.Enable(EnableCap.FramebufferSrgb);
        else gl.Disable(EnableCap.FramebufferSrgb);
        // The scissor would cut the copy as well.
        gl.Disable(EnableCap.ScissorTest);
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, source.DrawBuffer);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, target.DrawBuffer);
        // The target's size holds for both sides, so the source must not be smaller.
        gl.BlitFramebuffer(0, 0, target.Width, target.Height, 0, 0, target.Width, target.Height,
            ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
        // The copy reaches the first size alone, which leaves the smaller ones out of date.
        target.NeedsResolve = target.HasMips;
        Bind();
    }

    /// <summary>
    /// For code that draws elsewhere in between: Restore takes the result and binds that target
    /// again.
    /// </summary>
    internal static (RenderTexture?, int) Save() => (current, currentLayer);

    internal static void Restore((RenderTexture? Target, int Layer) saved)
    {
        (current, currentLayer) = saved;
        Bind();
    }

    private static void MakeMips(RenderTexture target)
    {
        var kind = Kind(target);
        Gpu.Gl.BindTexture(kind, target.Handle);
        Gpu.Gl.GenerateMipmap(kind);
    }

    /// <summary>Lets the pixels of one layer be read, its samples joined before.</summary>
    internal static void BindForReading(RenderTexture target, int layer)
    {
        Prepare(target);
        // Pixels cannot be read from a buffer with several samples, so the joined picture is taken
        // there. Drawing still goes where it went.
        Gpu.Gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, target.Samples > 1 ? target.ResolveBuffer : target.DrawBuffer);
        if (target.Layers > 1)
            Gpu.Gl.FramebufferTextureLayer(FramebufferTarget.ReadFramebuffer, FramebufferAttachment.ColorAttachment0, target.Handle, 0, layer);
    }

    /// <summary>The picture, with its smaller sizes, belongs to the caller from now on.</summary>
    internal static uint TakeFrom(RenderTexture target)
    {
        // Samples and smaller sizes have to be finished while the frame buffers still exist.
        Prepare(target);
        Release(target);
        var handle = target.Handle;
        // Without a handle the target no longer owns the texture, and makes another when it is
        // next used.
        target.Handle = 0;
        return handle;
    }

    /// <summary>
    /// Frees everything but the picture, whose handle stays. The names are copied and the fields
    /// set to zero at once, so the target can be made anew before the release runs.
    /// </summary>
    internal static void Release(RenderTexture target)
    {
        uint[] buffers = [target.DrawBuffer, target.ResolveBuffer];
        // DepthBuffer names a texture when the depth is readable and a renderbuffer otherwise, and
        // each kind has its own way of being deleted.
        var depths = target.HasReadableDepth ? target.DepthBuffer : 0;
        uint[] surfaces = [target.SampleBuffer, target.HasReadableDepth ? 0 : target.DepthBuffer];
        (target.DrawBuffer, target.ResolveBuffer, target.SampleBuffer, target.DepthBuffer) = (0, 0, 0, 0);
        Gpu.Later(() =>
        {
            foreach (var buffer in buffers.Where(buffer => buffer != 0)) Gpu.Gl.DeleteFramebuffer(buffer);
            foreach (var surface in surfaces.Where(surface => surface != 0)) Gpu.Gl.DeleteRenderbuffer(surface);
            if (depths != 0) Gpu.Gl.DeleteTexture(depths);
        });
    }

    private static TextureTarget Kind(RenderTexture target) => target.Layers > 1 ? TextureTarget.Texture2DArray : TextureTarget.Texture2D;

    /// <summary>
    /// Half floats come first, then plain numbers; what is left holds display values, which the
    /// card can decode when reading.
    /// </summary>
    private static InternalFormat Format(RenderTexture target) =>
        target.IsHalfFloat ? InternalFormat.Rgba16f : target.IsLinear ? InternalFormat.Rgba8 : InternalFormat.Srgb8Alpha8;

    /// <summary>
    /// A handle of an earlier device does not count.
    /// </summary>
    private static bool IsMade(RenderTexture target) => target.Handle != 0 && target.DeviceGeneration == Gpu.Generation;

    /// <summary>
    /// Makes the texture alone and leaves the target's handle to the caller. It may run on the
    /// helper's thread, and contexts share textures but not frame buffers.
    /// </summary>
    private static unsafe uint MakeRoom(RenderTexture target)
    {
        var (gl, kind, width, height) = (Gpu.Gl, Kind(target), (uint)target.Width, (uint)target.Height);
        var handle = gl.GenTexture();
        gl.BindTexture(kind, handle);
        // Drivers that know this before make room for the smaller sizes at once.
        GpuTextures.SetSampling(target, kind);
        if (target.Layers > 1)
            gl.TexImage3D(kind, 0, Format(target), width, height, (uint)target.Layers, 0, PixelFormat.Rgba, PixelType.UnsignedByte, null);
        else
            gl.TexImage2D(kind, 0, Format(target), width, height, 0, PixelFormat.Rgba, PixelType.UnsignedByte, null);
        return handle;
    }

    /// <summary>False when the card has it already; else another frame buffer is bound afterwards.</summary>
    /// <param name="room">A texture that was made for it.</param>
    private static unsafe bool Create(RenderTexture target, uint room = 0)
    {
        if (IsMade(target)) return false;
        var (gl, kind) = (Gpu.Gl, Kind(target));
        (target.DeviceGeneration, target.NeedsResolve) = (Gpu.Generation, target.HasMips);
        target.Handle = room != 0 ? room : MakeRoom(target);
        gl.BindTexture(kind, target.Handle);
        // A picture of 2 by 2 has one smaller size, a single pixel. Its layers are filled with
        // zeros here, four bytes each, so nothing is left to be made.
        if (target is { HasMips: true, Layers: > 1, Width: 2, Height: 2 })
        {
            // Made from the first size, it would take some drivers longer than a frame.
            fixed (byte* clear = new byte[4 * target.Layers])
                gl.TexImage3D(kind, 1, Format(target), 1, 1, (uint)target.Layers, 0, PixelFormat.Rgba, PixelType.UnsignedByte, clear);
            target.NeedsResolve = false;
        }

        // Of several samples a pixel the picture is made afterwards. Layers are bound when they are drawn.
        target.DrawBuffer = BindNewBuffer();
        // With several samples drawing goes into a renderbuffer, and the texture hangs on
        // ResolveBuffer instead.
        if (target.Samples > 1) target.SampleBuffer = AddStorage(target, Format(target), FramebufferAttachment.ColorAttachment0);
        else if (target.Layers == 1) AddPicture(target);
        if (target.HasReadableDepth) AddReadableDepth(target);
        else if (target.HasDepth) target.DepthBuffer = AddStorage(target, InternalFormat.Depth24Stencil8, FramebufferAttachment.DepthStencilAttachment);
        if (target.Samples > 1)
        {
            // Leaves the new buffer bound, which is where AddPicture attaches the texture.
            target.ResolveBuffer = BindNewBuffer();
            AddPicture(target);
        }

        // Create can run in the midst of clipped drawing, so the scissor is put back afterwards.
        var isClipped = gl.IsEnabled(EnableCap.ScissorTest);
        gl.Disable(EnableCap.ScissorTest);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, target.DrawBuffer);
        gl.ClearColor(0, 0, 0, 0);
        // A new texture holds undefined pixels, so all its layers are cleared, one after the other
        // through the same frame buffer.
        for (var layer = 0; layer < target.Layers; layer++)
        {
            if (target.Layers > 1)
                gl.FramebufferTextureLayer(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, target.Handle, 0, layer);
            gl.Clear(ClearBufferMask.ColorBufferBit);
        }
        if (isClipped) gl.Enable(EnableCap.ScissorTest);
        // Tells the caller to bind the current target again.
        return true;
    }

    /// <summary>
    /// The methods that attach something rely on the buffer staying bound.
    /// </summary>
    private static uint BindNewBuffer()
    {
        var buffer = Gpu.Gl.GenFramebuffer();
        Gpu.Gl.BindFramebuffer(FramebufferTarget.Framebuffer, buffer);
        return buffer;
    }

    private static void AddPicture(RenderTexture target) =>
        Gpu.Gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, target.Handle, 0);

    private static uint AddStorage(RenderTexture target, InternalFormat format, FramebufferAttachment attachment)
    {
        var gl = Gpu.Gl;
        var (width, height, storage) = ((uint)target.Width, (uint)target.Height, gl.GenRenderbuffer());
        gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, storage);
        // More samples than the card can do are cut to its most: 8 become 4 where 4 is the limit.
        if (target.Samples > 1)
            gl.RenderbufferStorageMultisample(RenderbufferTarget.Renderbuffer, (uint)Math.Min(target.Samples, Gpu.MaxSamples), format, width, height);
        else gl.RenderbufferStorage(RenderbufferTarget.Renderbuffer, format, width, height);
        gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, attachment, RenderbufferTarget.Renderbuffer, storage);
        return storage;
    }

    /// <summary>
    /// Like the depth of AddStorage, but as a texture, so that shaders can read it. It is attached
    /// to the bound frame buffer.
    /// </summary>
    private static unsafe void AddReadableDepth(RenderTexture target)
    {
        var gl = Gpu.Gl;
        target.DepthBuffer = gl.GenTexture();
        gl.BindTexture(TextureTarget.Texture2D, target.DepthBuffer);
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.Depth24Stencil8, (uint)target.Width,
            (uint)target.Height, 0, PixelFormat.DepthStencil, PixelType.UnsignedInt248, null);
        // Works on the texture that was bound above.
        GpuTextures.SetSampling(target.Depth, TextureTarget.Texture2D);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthStencilAttachment, TextureTarget.Texture2D, target.DepthBuffer, 0);
    }
}
