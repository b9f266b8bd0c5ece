using System.Numerics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Silk.NET.OpenGL;

namespace Moxaris.Engine.Graphics;

/// <summary>The card's copies of textures.</summary>
internal static class GpuTextures
{
    private const int MaxAnisotropy = 0x84FE;
    private const int Decode = 0x8A48, DoDecode = 0x8A49, SkipDecode = 0x8A4A;

    /// <summary>Smaller sizes than this are made in no time.</summary>
    private const int LargeMip = 128;

    /// <summary>Bytes of a picture whose smaller sizes are made in less than a millisecond.</summary>
    private const int SmallPicture = 128 * 128 * 4;

    /// <summary>Where the processor draws, one would wait for larger sizes of pictures.</summary>
    private const int RoughSize = 256;

    /// <summary>Frames between two pictures that get their larger sizes.</summary>
    private const int Pause = 4;

    private static readonly Queue<Texture> rough = new();
    private static int lastRefined;

    /// <summary>On while a picture of the moment is drawn. New textures then come without their largest sizes, which follow soon after.</summary>
    public static bool TakesRough { get; set; }

    /// <summary>The card's texture, brought up to date.</summary>
    public static unsafe uint Use(Texture texture)
    {
        if (texture is DepthPicture { Target: var drawn })
        {
            GpuTargets.Prepare(drawn);
            return drawn.DepthBuffer;
        }
        if (texture is RenderTexture target)
        {
            GpuTargets.Prepare(target);
            return target.Handle;
        }
        if (IsUploaded(texture) && (texture.LeftOut == 0 || TakesRough)) return texture.Handle;
        var gl = Gpu.Gl;
        if (texture.UploadedVersion >= 0 && texture.DeviceGeneration == Gpu.Generation && !texture.HasMips
            && texture.ChangedRows is var (first, end) && end - first < texture.Height)
        {
            texture.UploadedVersion = texture.Version;
            gl.BindTexture(TextureTarget.Texture2D, texture.Handle);
            fixed (byte* pixels = &texture.Pixels[first * texture.Width * 4])
                gl.TexSubImage2D(TextureTarget.Texture2D, 0, 0, first, (uint)texture.Width,
                    (uint)(end - first), PixelFormat.Rgba, PixelType.UnsignedByte, pixels);
            return texture.Handle;
        }
        Begin(texture);
        if (!TakesRough || !FillRoughly(texture)) Fill(texture, hasRoom: false);
        return texture.Handle;
    }

    /// <summary>Gives one texture what it lacks, now and then.</summary>
    public static void Refine()
    {
        if (rough.Count == 0 || Clock.Frame - lastRefined < Pause || !Gpu.IsAvailable) return;
        lastRefined = Clock.Frame;
        var texture = rough.Dequeue();
        if (!texture.IsAlive() || !IsUploaded(texture) || texture.LeftOut == 0) return;
        Begin(texture);
        Fill(texture, hasRoom: false);
        PictureChanges.Mark();
    }

    /// <summary>Does over a few frames what <see cref="Use"/> else does in the one that draws the texture first.</summary>
    public static async Task UploadAsync(Texture texture)
    {
        if (texture is RenderTexture target)
        {
            await MakeMipsAsync(target);
            return;
        }
        await texture.DecodeAsync();
        if (texture.Handle != 0 || !texture.IsAlive()) return;
        var generation = Gpu.Generation;
        var room = await Gpu.MakeBeside(() => MakeRoom(texture));
        if (generation != Gpu.Generation) return;
        // Somebody may have drawn it by now, or nobody needs it any more.
        if (texture.Handle != 0 || !texture.IsAlive())
        {
            Gpu.Gl.DeleteTexture(room);
            return;
        }
        texture.Handle = room;
        (texture.DeviceGeneration, texture.IsReadAsDisplay) = (generation, false);
        Gpu.NoteNews();
        Fill(texture, hasRoom: true);
    }

    /// <summary>Gives the target the picture of a texture of the same size, without a way over the processor.</summary>
    public static unsafe void Copy(Texture source, Texture target)
    {
        var (gl, from) = (Gpu.Gl, Use(source));
        if (target.Handle == 0 || target.DeviceGeneration != Gpu.Generation) target.Handle = gl.GenTexture();
        (target.UploadedVersion, target.DeviceGeneration, target.IsReadAsDisplay) = (target.Version, Gpu.Generation, false);
        gl.BindTexture(TextureTarget.Texture2D, target.Handle);
        SetSampling(target, TextureTarget.Texture2D);
        gl.Disable(EnableCap.FramebufferSrgb);
        var buffer = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, buffer);
        var format = target.IsLinear ? InternalFormat.Rgba8 : InternalFormat.Srgb8Alpha8;
        var hasAllMips = target.HasMips && source.HasMips;
        for (var level = 0; level < (hasAllMips ? target.MipCount : 1); level++)
        {
            var (width, height) = ((uint)Math.Max(1, target.Width >> level), (uint)Math.Max(1, target.Height >> level));
            gl.TexImage2D(TextureTarget.Texture2D, level, format, width, height, 0, PixelFormat.Rgba, PixelType.UnsignedByte, null);
            gl.FramebufferTexture2D(FramebufferTarget.ReadFramebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, from, level);
            gl.CopyTexSubImage2D(TextureTarget.Texture2D, level, 0, 0, 0, 0, width, height);
        }
        if (target.HasMips && !hasAllMips) gl.GenerateMipmap(TextureTarget.Texture2D);
        gl.DeleteFramebuffer(buffer);
        GpuTargets.Restore(GpuTargets.Save());
    }

    public static void SetSampling(Texture texture, TextureTarget target)
    {
        var gl = Gpu.Gl;
        var minify = (texture.Filter, texture.HasMips) switch
        {
            (FilterMode.Point, false) => TextureMinFilter.Nearest,
            (FilterMode.Point, true) => TextureMinFilter.NearestMipmapNearest,
            (_, false) => TextureMinFilter.Linear,
            (FilterMode.Bilinear, true) => TextureMinFilter.LinearMipmapNearest,
            _ => TextureMinFilter.LinearMipmapLinear,
        };
        gl.TexParameter(target, TextureParameterName.TextureMinFilter, (int)minify);
        gl.TexParameter(target, TextureParameterName.TextureMagFilter,
            (int)(texture.Filter == FilterMode.Point ? TextureMagFilter.Nearest : TextureMagFilter.Linear));
        gl.TexParameter(target, TextureParameterName.TextureWrapS, Wrap(texture.WrapU));
        gl.TexParameter(target, TextureParameterName.TextureWrapT, Wrap(texture.WrapV));
        if (texture.MipBias != 0) gl.TexParameter(target, TextureParameterName.TextureLodBias, texture.MipBias);
        if (texture.Anisotropy > 1) gl.TexParameter(target, (TextureParameterName)MaxAnisotropy, (float)texture.Anisotropy);

        static int Wrap(WrapMode mode) => (int)(mode switch
        {
            WrapMode.Clamp => TextureWrapMode.ClampToEdge,
            WrapMode.Mirror => TextureWrapMode.MirroredRepeat,
            _ => TextureWrapMode.Repeat,
        });
    }

    /// <summary>Whether shaders see the bound texture's display colours or linear light.</summary>
    public static void SetDecoding(Texture texture, TextureTarget target, bool asDisplay)
    {
        texture.IsReadAsDisplay = asDisplay;
        Gpu.Gl.TexParameter(target, (TextureParameterName)Decode, asDisplay ? SkipDecode : DoDecode);
    }

    public static unsafe byte[] Read(Texture texture)
    {
        var pixels = new byte[texture.Width * texture.Height * 4];
        Gpu.Gl.BindTexture(TextureTarget.Texture2D, texture.Handle);
        fixed (byte* target = pixels) Gpu.Gl.GetTexImage(TextureTarget.Texture2D, 0, PixelFormat.Rgba, PixelType.UnsignedByte, target);
        return pixels;
    }

    private static bool IsUploaded(Texture texture) =>
        texture.Handle != 0 && texture.UploadedVersion == texture.Version && texture.DeviceGeneration == Gpu.Generation;

    private static void Begin(Texture texture)
    {
        var gl = Gpu.Gl;
        if (texture.Handle == 0 || texture.DeviceGeneration != Gpu.Generation) texture.Handle = gl.GenTexture();
        if (texture.DeviceGeneration != Gpu.Generation) texture.IsReadAsDisplay = false;
        (texture.UploadedVersion, texture.DeviceGeneration, texture.LeftOut) = (-1, Gpu.Generation, 0);
        Gpu.NoteNews();
        gl.BindTexture(TextureTarget.Texture2D, texture.Handle);
        // First, as it tells the driver to make room for all sizes at once.
        SetSampling(texture, TextureTarget.Texture2D);
    }

    private static unsafe uint MakeRoom(Texture texture)
    {
        var handle = Gpu.Gl.GenTexture();
        Gpu.Gl.BindTexture(TextureTarget.Texture2D, handle);
        SetSampling(texture, TextureTarget.Texture2D);
        Put(texture, 0, null);
        return handle;
    }

    private static unsafe bool FillRoughly(Texture texture)
    {
        var leftOut = BitOperations.Log2((uint)Math.Max(texture.Width, texture.Height) / RoughSize);
        // They are made with the pixels.
        _ = texture.Content;
        if (leftOut == 0 || texture.Smaller is not { } smaller) return false;
        for (var level = leftOut; level <= smaller.Length; level++)
            fixed (byte* pixels = smaller[level - 1].Span) Put(texture, level, pixels, leftOut);
        (texture.UploadedVersion, texture.LeftOut, lastRefined) = (texture.Version, leftOut, Clock.Frame);
        rough.Enqueue(texture);
        return true;
    }

    private static unsafe void Fill(Texture texture, bool hasRoom)
    {
        var gl = Gpu.Gl;
        texture.UploadedVersion = texture.Version;
        gl.BindTexture(TextureTarget.Texture2D, texture.Handle);
        var whole = texture.Content;
        fixed (byte* pixels = whole)
        {
            if (hasRoom)
                gl.TexSubImage2D(TextureTarget.Texture2D, 0, 0, 0, (uint)texture.Width, (uint)texture.Height, PixelFormat.Rgba, PixelType.UnsignedByte, pixels);
            else Put(texture, 0, pixels);
        }
        if (!texture.HasMips) return;
        // Even for the smallest picture the driver may take longer than a frame. And of odd sides it may keep the middle alone.
        if (whole.Length <= SmallPicture || !BitOperations.IsPow2(texture.Width) || !BitOperations.IsPow2(texture.Height))
            texture.Smaller ??= MipMaps.Of(whole, texture.Width, texture.Height, texture.IsLinear);
        if (texture.Smaller is not { } smaller) gl.GenerateMipmap(TextureTarget.Texture2D);
        else
            for (var level = 1; level <= smaller.Length; level++)
                fixed (byte* pixels = smaller[level - 1].Span) Put(texture, level, pixels);
        texture.Smaller = null;
    }

    private static unsafe void Put(Texture texture, int level, byte* pixels, int leftOut = 0) =>
        Gpu.Gl.TexImage2D(TextureTarget.Texture2D, level - leftOut, Format(texture), (uint)Math.Max(1, texture.Width >> level),
            (uint)Math.Max(1, texture.Height >> level), 0, PixelFormat.Rgba, PixelType.UnsignedByte, pixels);

    private static InternalFormat Format(Texture texture) => texture.IsLinear ? InternalFormat.Rgba8 : InternalFormat.Srgb8Alpha8;

    /// <summary>Makes one size out of the one before it, and waits in between: drivers do so, too, but hold up the frame.</summary>
    private static async Task MakeMipsAsync(RenderTexture target)
    {
        if (target is not { Samples: 1, HasMips: true, NeedsResolve: true }) return;
        target.NeedsResolve = false;
        var kind = target.Layers > 1 ? TextureTarget.Texture2DArray : TextureTarget.Texture2D;
        for (var level = 1; level < target.MipCount; level++)
        {
            // Each layer is drawn for itself, and drivers halt whoever asks for many pictures at once.
            if (target.Layers > 1 || Math.Max(target.Width, target.Height) >> level >= LargeMip) await Gpu.Finished();
            if (target.Handle == 0) return;
            var gl = Gpu.Gl;
            gl.BindTexture(kind, target.Handle);
            gl.TexParameter(kind, TextureParameterName.TextureBaseLevel, level - 1);
            // Who draws the picture meanwhile does with the sizes that are there.
            gl.TexParameter(kind, TextureParameterName.TextureMaxLevel, level);
            gl.GenerateMipmap(kind);
            gl.TexParameter(kind, TextureParameterName.TextureBaseLevel, 0);
        }
    }
}
