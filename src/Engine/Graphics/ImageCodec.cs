using System.Buffers;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Moxaris.Engine.Graphics;

/// <summary>PNG and JPEG to textures and back. Decoding and encoding run on the pool.</summary>
public static class ImageCodec
{
    private const int JpegQuality = 75;

    // Strangers' pictures may claim any size: a few bytes can stand for a whole disk of pixels. Photos have far fewer of them for each byte.
    private const long MostPixels = 50_000_000, MostPixelsOfSmallFiles = 4096 * 4096, MostPixelsPerByte = 50;

    private static readonly SKColorSpace colors = SKColorSpace.CreateSrgb();

    /// <summary>The size that the header tells, without decoding; null when it is no image.</summary>
    public static (int Width, int Height)? ReadSize(Stream stream)
    {
        using var codec = SKCodec.Create(stream);
        // Two zeros are all that a WBMP is known by, and films may begin with them.
        return codec is null or { EncodedFormat: SKEncodedImageFormat.Wbmp } ? null : (codec.Info.Width, codec.Info.Height);
    }

    /// <summary>
    /// For pictures that come and go by the thousand, as in lists: they leave nothing behind that frames would wait for. Null when the bytes
    /// are no whole image, or one too large to show. One with a longer side than wanted is scaled down.
    /// </summary>
    public static async Task<Texture?> DecodeAsync(byte[] bytes, string name = "", bool isLinear = false, int largestSide = int.MaxValue)
    {
        var image = await Task.Run(() => Decode(bytes, largestSide));
        return image is var (width, height, pixels) ? new Texture(width, height, pixels, name, isLinear) : null;
    }

    public static Texture? DecodeNow(byte[] bytes, string name = "", bool isLinear = false) =>
        AsArray(Decode(bytes)) is var (width, height, pixels) ? new Texture(width, height, pixels, name, isLinear) : null;

    /// <summary>Reads only the header; the rest when the pixels are needed. Null when it is no image.</summary>
    public static Texture? Open(byte[] bytes, string name = "", bool isLinear = false)
    {
        using var stream = new MemoryStream(bytes);
        return ReadSize(stream) is not var (width, height) || ClaimsTooMuch(new(width, height), bytes) || Area(new(width, height)) > MostPixels
            ? null : new(width, height, room =>
            {
                if (!Decode(bytes, new(width, height), room)) throw new InvalidDataException($"The picture {name} is damaged.");
            }, name, isLinear);
    }

    public static Task<byte[]> EncodePngAsync(Texture texture) => EncodeAsync(texture, SKEncodedImageFormat.Png, 100);

    /// <summary>Such files know no transparency, so what is clear becomes white.</summary>
    public static Task<byte[]> EncodeJpegAsync(Texture texture)
    {
        var (width, height, pixels) = (texture.Width, texture.Height, texture.Pixels);
        return Task.Run(() => Encode(width, height, OnWhite(pixels), picture => picture.Encode(SKEncodedImageFormat.Jpeg, JpegQuality)));
    }

    /// <summary>Several times as fast as <see cref="EncodePngAsync"/>; the file is somewhat larger.</summary>
    public static byte[] EncodePng(Texture texture) =>
        Encode(texture.Width, texture.Height, texture.Pixels, picture => picture.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.Sub, zLibLevel: 1)));

    private static Task<byte[]> EncodeAsync(Texture texture, SKEncodedImageFormat format, int quality)
    {
        var (width, height, pixels) = (texture.Width, texture.Height, texture.Pixels);
        return Task.Run(() => Encode(width, height, pixels, picture => picture.Encode(format, quality)));
    }

    private static byte[] OnWhite(byte[] pixels)
    {
        var result = new byte[pixels.Length];
        for (var i = 0; i < pixels.Length; i += 4)
        {
            var cover = pixels[i + 3];
            for (var channel = 0; channel < 3; channel++) result[i + channel] = (byte)((pixels[i + channel] * cover + 255 * (255 - cover) + 127) / 255);
            result[i + 3] = 255;
        }
        return result;
    }

    /// <summary>See <see cref="OwnPicture"/>.</summary>
    internal static (int Width, int Height, byte[] Pixels)? DecodeOwn(byte[] bytes, int largestSide)
    {
        using var data = SKData.CreateCopy(bytes);
        using var codec = SKCodec.Create(data);
        return codec == null ? null : AsArray(Decode(codec, largestSide, isOwn: true));
    }

    /// <summary>The same pixels, whose colours were stored in the way that the ICC profile describes.</summary>
    internal static unsafe byte[] Convert(byte[] pixels, SKImageInfo info, byte[] profile)
    {
        using var stored = SKColorSpace.CreateIcc(profile);
        if (stored == null) return pixels;
        var result = new byte[pixels.Length];
        fixed (byte* from = pixels, to = result)
        {
            using var picture = new SKPixmap(info.WithColorSpace(stored), (nint)from);
            picture.ReadPixels(info, (nint)to, info.RowBytes);
        }
        return result;
    }

    /// <summary>For those who go on to work with the pixels.</summary>
    private static (int Width, int Height, byte[] Pixels)? AsArray((int Width, int Height, PixelMemory Pixels)? image)
    {
        if (image is not var (width, height, pixels)) return null;
        using (pixels) return (width, height, pixels.Span.ToArray());
    }

    private static (int Width, int Height, PixelMemory Pixels)? Decode(byte[] bytes, int largestSide = int.MaxValue)
    {
        using var data = SKData.CreateCopy(bytes);
        using var codec = SKCodec.Create(data);
        return codec == null || ClaimsTooMuch(codec.Info.Size, bytes) ? null : Decode(codec, largestSide, isOwn: false);
    }

    private static (int Width, int Height, PixelMemory Pixels)? Decode(SKCodec codec, int largestSide, bool isOwn)
    {
        var size = SizeToDecode(codec, largestSide);
        if (Area(size) > MostPixels && !isOwn) return null;
        var info = InfoOf(size);
        (info, var pixels) = Math.Max(size.Width, size.Height) > largestSide ? ReadSmaller(codec, info, largestSide) : (info, ReadWhole(codec, info));
        if (pixels == null) return null;
        var (width, height) = SetUpright(pixels.Span, info, codec.EncodedOrigin);
        return (width, height, pixels);
    }

    /// <summary>False when the picture is damaged, or another size than was said.</summary>
    private static bool Decode(byte[] bytes, SKSizeI size, Span<byte> room)
    {
        using var data = SKData.CreateCopy(bytes);
        using var codec = SKCodec.Create(data);
        var info = InfoOf(size);
        return codec != null && codec.Info.Size == size && Read(codec, info, room) && SetUpright(room, info, codec.EncodedOrigin) == (info.Width, info.Height);
    }

    private static PixelMemory? ReadWhole(SKCodec codec, SKImageInfo info)
    {
        var pixels = new PixelMemory(info.BytesSize);
        if (Read(codec, info, pixels.Span)) return pixels;
        pixels.Dispose();
        return null;
    }

    private static unsafe bool Read(SKCodec codec, SKImageInfo info, Span<byte> room)
    {
        fixed (byte* target = room) return codec.GetPixels(info, (nint)target) == SKCodecResult.Success;
    }

    /// <summary>Photos may store their colours in another way, by which they would look pale here.</summary>
    internal static SKImageInfo InfoOf(SKSizeI size) => new(size.Width, size.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul, colors);

    private static bool ClaimsTooMuch(SKSizeI size, byte[] bytes) => Area(size) > Math.Max(MostPixelsOfSmallFiles, bytes.Length * MostPixelsPerByte);

    private static long Area(SKSizeI size) => (long)size.Width * size.Height;

    /// <summary>Some formats can leave out detail while decoding, which saves most of the memory.</summary>
    private static SKSizeI SizeToDecode(SKCodec codec, int largestSide)
    {
        for (var scale = (float)largestSide / Math.Max(codec.Info.Width, codec.Info.Height); scale < 1; scale += 1 / 8f)
            if (codec.GetScaledDimensions(scale) is var size && Math.Max(size.Width, size.Height) >= largestSide) return size;
        return codec.Info.Size;
    }

    private static unsafe (SKImageInfo, PixelMemory?) ReadSmaller(SKCodec codec, SKImageInfo info, int largestSide)
    {
        // The colours of clear pixels count for nothing.
        var whole = info.WithAlphaType(SKAlphaType.Premul);
        if (Area(info.Size) > MostPixels)
        {
            using var strips = ReadStrips(codec, whole, largestSide);
            return strips == null ? (info, null) : Finish(strips);
        }
        // The room is used again for the next picture.
        var room = ArrayPool<byte>.Shared.Rent(info.BytesSize);
        try
        {
            if (!Read(codec, whole, room)) return (info, null);
            fixed (byte* start = room)
            {
                using var picture = new SKBitmap();
                picture.InstallPixels(whole, (nint)start);
                return Finish(picture);
            }
        }
        finally
        {
            ArrayPool<byte>.Shared.Return(room);
        }

        (SKImageInfo, PixelMemory) Finish(SKBitmap picture)
        {
            var longer = Math.Max(info.Width, info.Height);
            using var smaller = Resized(picture, Fitting(info.Width), Fitting(info.Height));
            var small = info.WithSize(smaller.Info.Size);
            var result = new PixelMemory(small.BytesSize);
            using var pixels = smaller.PeekPixels();
            fixed (byte* target = result.Span) pixels.ReadPixels(small, (nint)target, small.RowBytes);
            return (small, result);

            int Fitting(int length) => (int)Math.Max(1, (long)length * largestSide / longer);
        }
    }

    /// <summary>
    /// For pictures that there is no room for as a whole: strip after strip is read and halved until all of them together are less than
    /// twice as large as wanted. Null when they are damaged, or of a kind that can't be read so.
    /// </summary>
    private static SKBitmap? ReadStrips(SKCodec codec, SKImageInfo whole, int largestSide)
    {
        var halvings = 0;
        while (Math.Max(whole.Width, whole.Height) >> (halvings + 1) >= largestSide) halvings++;
        var rows = (int)(MostPixels / whole.Width) >> halvings << halvings;
        if (rows == 0) return null;
        var picture = new SKBitmap(whole.WithSize(Halved(whole.Width), Halved(whole.Height)));
        for (var from = 0; from < whole.Height; from += rows)
        {
            var part = whole.WithSize(whole.Width, Math.Min(rows, whole.Height - from));
            using var strip = new SKBitmap(part);
            var options = new SKCodecOptions(SKRectI.Create(0, from, part.Width, part.Height));
            if (codec.StartIncrementalDecode(whole, strip.GetPixels(), part.RowBytes, options) != SKCodecResult.Success
                || codec.IncrementalDecode(out _) != SKCodecResult.Success)
            {
                picture.Dispose();
                return null;
            }
            using var smaller = Resized(strip, Halved(part.Width), Halved(part.Height));
            using var pixels = smaller.PeekPixels();
            pixels.ReadPixels(smaller.Info, picture.GetPixels() + (from >> halvings) * picture.RowBytes, picture.RowBytes);
        }
        return picture;

        int Halved(int length) => (length - 1 >> halvings) + 1;
    }

    private static SKBitmap Resized(SKBitmap picture, int width, int height)
    {
        var from = picture;
        while (true)
        {
            // A larger step would leave pixels out.
            var size = new SKSizeI(Math.Max(width, (from.Width + 1) / 2), Math.Max(height, (from.Height + 1) / 2));
            var smaller = from.Resize(picture.Info.WithSize(size), new SKSamplingOptions(SKFilterMode.Linear));
            if (from != picture) from.Dispose();
            if (size.Width == width && size.Height == height) return smaller;
            from = smaller;
        }
    }

    /// <summary>Has the rows start at the bottom, and tells the size then. Cameras store how they were held instead of turning the picture.</summary>
    internal static (int Width, int Height) SetUpright(Span<byte> pixels, SKImageInfo info, SKEncodedOrigin origin)
    {
        if (origin == SKEncodedOrigin.TopLeft)
        {
            FlipRows(pixels, info.Width, info.Height);
            return (info.Width, info.Height);
        }
        var turned = origin >= SKEncodedOrigin.LeftTop;
        var (width, height) = turned ? (info.Height, info.Width) : (info.Width, info.Height);
        var target = MemoryMarshal.Cast<byte, uint>(pixels);
        var source = target.ToArray();
        for (var y = 0; y < height; y++)
        {
            for (var x = 0; x < width; x++)
            {
                var (fromX, fromY) = origin switch
                {
                    SKEncodedOrigin.TopRight => (width - 1 - x, y),
                    SKEncodedOrigin.BottomRight => (width - 1 - x, height - 1 - y),
                    SKEncodedOrigin.BottomLeft => (x, height - 1 - y),
                    SKEncodedOrigin.LeftTop => (y, x),
                    SKEncodedOrigin.RightTop => (y, width - 1 - x),
                    SKEncodedOrigin.RightBottom => (height - 1 - y, width - 1 - x),
                    _ => (height - 1 - y, x),
                };
                target[(height - 1 - y) * width + x] = source[fromY * info.Width + fromX];
            }
        }
        return (width, height);
    }

    private static unsafe byte[] Encode(int width, int height, byte[] pixels, Func<SKPixmap, SKData?> encode)
    {
        var flipped = (byte[])pixels.Clone();
        FlipRows(flipped, width, height);
        fixed (byte* start = flipped)
        {
            using var picture = new SKPixmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul), (nint)start);
            using var data = encode(picture) ?? throw new InvalidOperationException("The picture could not be encoded.");
            return data.ToArray();
        }
    }

    internal static void FlipRows(Span<byte> pixels, int width, int height)
    {
        var stride = width * 4;
        Span<byte> row = new byte[stride];
        for (var y = 0; y < height / 2; y++)
        {
            var low = pixels.Slice(y * stride, stride);
            var high = pixels.Slice((height - 1 - y) * stride, stride);
            low.CopyTo(row);
            high.CopyTo(low);
            row.CopyTo(high);
        }
    }
}
