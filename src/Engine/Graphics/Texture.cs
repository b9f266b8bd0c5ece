using System.Numerics;
using System.Runtime.InteropServices;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Graphics;

public enum WrapMode { Repeat, Clamp, Mirror }

public enum FilterMode { Point, Bilinear, Trilinear }

public enum TextureCompression { None, Normal, High }

/// <summary>
/// A picture of 8-bit RGBA pixels with straight alpha; rows start at the bottom. It lives on the CPU and goes to the
/// graphics card when something first draws it.
/// </summary>
public class Texture : EngineObject
{
    private static int lastId;

    // Other threads may read the pixels, too.
    private readonly Lock gate = new();

    private byte[]? pixels;

    // Those of a picture that nobody needed so far, and of one that nobody needed as an array.
    private Lazy<Task<(PixelMemory Pixels, PixelMemory[]? Smaller)>>? undecoded;
    private PixelMemory? decoded;

    public Texture(int width, int height, string name = "", bool isLinear = false)
    {
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(width);
        ArgumentOutOfRangeException.ThrowIfNegativeOrZero(height);
        (Width, Height, Name, IsLinear) = (width, height, name, isLinear);
    }

    /// <summary>Takes the bytes as they are, without a copy.</summary>
    public Texture(int width, int height, byte[] pixels, string name = "", bool isLinear = false)
        : this(width, height, name, isLinear)
    {
        if (pixels.Length != 4L * width * height) throw new ArgumentException("Four bytes a pixel are needed.", nameof(pixels));
        this.pixels = pixels;
    }

    /// <summary>Takes the memory over, and frees it when it is destroyed.</summary>
    internal Texture(int width, int height, PixelMemory pixels, string name, bool isLinear) : this(width, height, name, isLinear) => decoded = pixels;

    /// <summary>Until the pixels are needed, it takes no more memory than its file.</summary>
    internal Texture(int width, int height, Action<Span<byte>> decode, string name, bool isLinear) : this(width, height, name, isLinear) =>
        undecoded = new(() => Task.Run(() =>
        {
            var room = new PixelMemory(width * height * 4);
            decode(room.Span);
            return (room, HasMips ? MipMaps.Of(room.Span, width, height, IsLinear) : null);
        }));

    /// <summary>Stable for the texture's life and never given twice.</summary>
    public int Id { get; } = Interlocked.Increment(ref lastId);

    public int Width { get; private set; }

    public int Height { get; private set; }

    /// <summary>Values are data (normals, masks) and not display colours.</summary>
    public bool IsLinear { get; init; }

    public WrapMode WrapU { get; set; } = WrapMode.Repeat;

    public WrapMode WrapV { get; set; } = WrapMode.Repeat;

    public WrapMode Wrap { set => (WrapU, WrapV) = (value, value); }

    public FilterMode Filter { get; set; } = FilterMode.Bilinear;

    public int Anisotropy { get; set; } = 1;

    public float MipBias { get; set; }

    public bool HasMips { get; set; }

    public int MipCount => HasMips ? 1 + BitOperations.Log2((uint)Math.Max(Width, Height)) : 1;

    /// <summary>What was asked for. Pixels are kept whole all the same.</summary>
    public TextureCompression Compression { get; set; }

    public bool IsReadable => pixels != null || undecoded != null || decoded != null;

    /// <summary>Counts the changes of the pixels; the graphics card's copy follows it.</summary>
    internal int Version { get; private set; }

    /// <summary>The card's copy, and the version that it shows.</summary>
    internal uint Handle { get; set; }

    internal int UploadedVersion { get; set; } = -1;

    /// <summary>How many of the largest sizes the card's copy lacks so far.</summary>
    internal int LeftOut { get; set; }

    /// <summary>The rows that changed since that version.</summary>
    internal (int First, int End) ChangedRows { get; private set; }

    internal int DeviceGeneration { get; set; }

    /// <summary>The card gives shaders its display colours as they are, and not as linear light.</summary>
    internal bool IsReadAsDisplay { get; set; }

    /// <summary>The pixels themselves. Call <see cref="Apply"/> after changing them.</summary>
    public virtual byte[] Pixels
    {
        get
        {
            TakeDecoded();
            if (pixels == null) lock (gate) pixels ??= decoded?.Span.ToArray();
            return pixels ??= Handle == 0 ? new byte[Width * Height * 4] : GpuTextures.Read(this);
        }
    }

    /// <summary>The pixels for the main thread, which reads them at once and needs no array.</summary>
    internal ReadOnlySpan<byte> Content
    {
        get
        {
            TakeDecoded();
            return pixels == null && decoded != null ? decoded.Span : Pixels;
        }
    }

    /// <summary>The pixels in all smaller sizes, if they were made with them. Only the graphics card needs them, once.</summary>
    internal PixelMemory[]? Smaller
    {
        get;
        set
        {
            foreach (var size in field ?? []) size.Dispose();
            field = value;
        }
    }

    public Vector2 Size => new(Width, Height);

    public static Texture White { get; } = Plain("white", 255, 255, 255, 255);

    /// <summary>Transparent black: what is drawn with it changes nothing.</summary>
    public static Texture Black { get; } = Clear("black", isLinear: false);

    /// <summary>The same for a texture that says where something is.</summary>
    public static Texture EmptyMask { get; } = Clear("mask", isLinear: true);

    public static Texture Grey { get; } = Plain("grey", 128, 128, 128, 255);

    public static Texture FlatNormal { get; } = Plain("normal", 128, 128, 255, 255, isLinear: true);

    /// <summary>Any thread may say that the pixels will be needed.</summary>
    internal void BeginDecoding() => _ = undecoded?.Value;

    /// <summary>Gets the pixels ready beside the frames, if nothing needed them before.</summary>
    public async Task DecodeAsync()
    {
        if (undecoded is not { } waiting) return;
        await waiting.Value;
        TakeDecoded();
    }

    public Color GetPixel(int x, int y)
    {
        var at = (y * Width + x) * 4;
        var source = Pixels;
        return Color.FromBytes(source[at], source[at + 1], source[at + 2], source[at + 3]);
    }

    public void SetPixel(int x, int y, Color color)
    {
        var packed = color.ToRgba32();
        BitConverter.TryWriteBytes(Pixels.AsSpan((y * Width + x) * 4), packed);
    }

    /// <summary>Puts a block of the other's pixels at a place of this texture.</summary>
    public void CopyBlock(Texture source, int sourceX, int sourceY, int width, int height, int x, int y)
    {
        for (var row = 0; row < height; row++)
            source.Pixels.AsSpan(((sourceY + row) * source.Width + sourceX) * 4, width * 4)
                .CopyTo(Pixels.AsSpan(((y + row) * Width + x) * 4));
    }

    /// <summary>Reads between pixels at normalised coordinates, whole coordinates meeting pixel corners.</summary>
    public Color Sample(float u, float v)
    {
        var (x, y) = (u * Width, v * Height);
        var (left, bottom) = (MathF.Floor(x), MathF.Floor(y));
        int X(float column) => Wrapped((int)column, Width, WrapU);
        int Y(float row) => Wrapped((int)row, Height, WrapV);
        var low = Color.Lerp(GetPixel(X(left), Y(bottom)), GetPixel(X(left + 1), Y(bottom)), x - left);
        var high = Color.Lerp(GetPixel(X(left), Y(bottom + 1)), GetPixel(X(left + 1), Y(bottom + 1)), x - left);
        return Color.Lerp(low, high, y - bottom);
    }

    /// <summary>Another size of the same picture: what <see cref="Sample"/> reads, with all that rows and columns share worked out once.</summary>
    public Texture Resample(int width, int height)
    {
        var result = new Texture(width, height, new byte[width * height * 4], Name, IsLinear);
        var (from, to) = (Pixels, result.Pixels);
        var (columns, rows) = (Neighbours(Width, width, WrapU), Neighbours(Height, height, WrapV));
        Parallel.For(0, height, y =>
        {
            var (below, above, up) = rows[y];
            var source = MemoryMarshal.Cast<byte, uint>(from.AsSpan());
            var line = MemoryMarshal.Cast<byte, uint>(to.AsSpan()).Slice(y * width, width);
            for (var x = 0; x < width; x++)
            {
                var (left, right, along) = columns[x];
                var low = Vector4.Lerp(Channels(source[below * Width + left]), Channels(source[below * Width + right]), along);
                var high = Vector4.Lerp(Channels(source[above * Width + left]), Channels(source[above * Width + right]), along);
                var pixel = Vector4.Lerp(low, high, up) + new Vector4(0.5f);
                line[x] = (uint)pixel.X | (uint)pixel.Y << 8 | (uint)pixel.Z << 16 | (uint)pixel.W << 24;
            }
        });
        return result;

        static Vector4 Channels(uint pixel) => new(pixel & 255, pixel >> 8 & 255, pixel >> 16 & 255, pixel >> 24);
    }

    /// <summary>Half as wide and as high: each pixel is what four of these are together.</summary>
    public Texture Halve()
    {
        var half = new Texture(Width / 2, Height / 2, new byte[Width / 2 * (Height / 2) * 4], Name, IsLinear);
        // All threads read the same ones.
        _ = Pixels;
        Parallel.For(0, half.Height, y =>
        {
            for (var x = 0; x < half.Width; x++)
            {
                var (sum, cover) = (Vector3.Zero, 0f);
                for (var i = 0; i < 4; i++)
                {
                    var color = GetPixel(2 * x + i % 2, 2 * y + i / 2);
                    (sum, cover) = (sum + new Vector3(color.R, color.G, color.B) * color.A, cover + color.A);
                }
                if (cover > 0) half.SetPixel(x, y, new(sum.X / cover, sum.Y / cover, sum.Z / cover, cover / 4));
            }
        });
        return half;
    }

    /// <summary>
    /// Makes colours that were drawn over a clear background whole again where they are partly transparent.
    /// </summary>
    internal Texture WithStraightAlpha()
    {
        for (var i = 0; i < Pixels.Length; i += 4)
        {
            var alpha = Pixels[i + 3];
            if (alpha is 0 or 255) continue;
            // Drawing adds up light, so the colour is divided as light too.
            var color = Color.FromBytes(Pixels[i], Pixels[i + 1], Pixels[i + 2]).ToLinear() * (255f / alpha);
            BitConverter.TryWriteBytes(Pixels.AsSpan(i), color.ToDisplay().WithAlpha(alpha / 255f).ToRgba32());
        }
        return this;
    }

    /// <summary>Takes over a decoded picture, its size included.</summary>
    public void Replace(int width, int height, byte[] newPixels)
    {
        (Width, Height) = (width, height);
        Take(newPixels);
        Apply();
    }

    /// <summary>Shows the changed pixels from the next drawing on.</summary>
    public void Apply() => Apply(0, Height);

    /// <summary>Shows some changed rows from the next drawing on.</summary>
    public void Apply(int firstRow, int count)
    {
        var (first, end) = (firstRow, firstRow + count);
        ChangedRows = UploadedVersion == Version ? (first, end) : (Math.Min(ChangedRows.First, first), Math.Max(ChangedRows.End, end));
        Version++;
        Smaller = null;
        if (pixels != null) lock (gate) DropDecoded();
        if (Handle != 0) PictureChanges.Mark();
    }

    /// <summary>Takes over a picture of the same size. The graphics card copies it and alone keeps it, if there is one.</summary>
    public void CopyFrom(Texture source)
    {
        if (source.Size != Size) throw new ArgumentException("Both must have the same size.", nameof(source));
        if (!Gpu.IsAvailable)
        {
            Replace(Width, Height, (byte[])source.Pixels.Clone());
            return;
        }
        Apply();
        GpuTextures.Copy(source, this);
        Take(null);
    }

    /// <summary>Takes the picture out of a target that was made alike. Nothing is copied.</summary>
    public void TakeOver(RenderTexture drawn)
    {
        if (drawn.Size != Size) throw new ArgumentException("Both must have the same size.", nameof(drawn));
        Apply();
        Take(null);
        // Without a card nothing was drawn, and who asks for the pixels finds them clear.
        if (!Gpu.IsAvailable) return;
        Gpu.Release(this);
        Handle = GpuTargets.TakeFrom(drawn);
        (UploadedVersion, DeviceGeneration, IsReadAsDisplay) = (Version, Gpu.Generation, drawn.IsReadAsDisplay);
    }

    /// <summary>Has the card get its copy over a few frames; else the one that draws it first waits for all of that.</summary>
    public Task UploadAsync() => Gpu.IsAvailable ? GpuTextures.UploadAsync(this) : Task.CompletedTask;

    protected override void OnDestroying()
    {
        if (Handle != 0) PictureChanges.Mark();
        Gpu.Release(this);
        Take(null);
    }

    private void Take(byte[]? newPixels)
    {
        Smaller = null;
        Lazy<Task<(PixelMemory Pixels, PixelMemory[]? Smaller)>>? unwanted;
        lock (gate)
        {
            (unwanted, undecoded, pixels) = (undecoded, null, newPixels);
            DropDecoded();
        }
        if (unwanted is { IsValueCreated: true })
            unwanted.Value.ContinueWith(Free, default, TaskContinuationOptions.OnlyOnRanToCompletion, TaskScheduler.Default);

        static void Free(Task<(PixelMemory Pixels, PixelMemory[]? Smaller)> decoding)
        {
            foreach (var size in (PixelMemory[])[decoding.Result.Pixels, .. decoding.Result.Smaller ?? []]) size.Dispose();
        }
    }

    private void TakeDecoded()
    {
        if (undecoded is not { } waiting) return;
        var ready = waiting.Value.GetAwaiter().GetResult();
        lock (gate)
        {
            if (undecoded == waiting) (decoded, Smaller, undecoded) = (ready.Pixels, ready.Smaller, null);
        }
    }

    private void DropDecoded()
    {
        decoded?.Dispose();
        decoded = null;
    }

    // For each place of the other size: the two nearest here, and how far it is from the first to the second.
    private static (int Low, int High, float Between)[] Neighbours(int size, int otherSize, WrapMode wrap) => [.. Enumerable.Range(0, otherSize).Select(at =>
    {
        var place = (float)at / otherSize * size;
        var low = (int)place;
        return (low, Wrapped(low + 1, size, wrap), place - low);
    })];

    private static int Wrapped(int at, int size, WrapMode mode) => mode switch
    {
        WrapMode.Clamp => Math.Clamp(at, 0, size - 1),
        WrapMode.Mirror => ((at % (2 * size)) + 2 * size) % (2 * size) is var place && place < size ? place : 2 * size - 1 - place,
        _ => (at % size + size) % size,
    };

    // Sampled as pictures from files are: some drivers compile a shader anew for another way of sampling, in the frame that needs it.
    private static Texture Clear(string name, bool isLinear) => new(2, 2, new byte[16], name, isLinear) { HasMips = true, Filter = FilterMode.Trilinear };

    private static Texture Plain(string name, byte r, byte g, byte b, byte a, bool isLinear = false) =>
        new(1, 1, [r, g, b, a], name, isLinear);
}
