using Moxaris.Engine.Video;
using SkiaSharp;

namespace Moxaris.Engine.Graphics;

/// <summary>Pictures of the user's own: no size is a trick there, and what other programs show is taken.</summary>
public static class OwnPicture
{
    /// <summary>Whether it begins like a picture of a kind that is known. A film needn't be read whole to find out.</summary>
    public static bool IsOne(Stream file)
    {
        if (HeifFile.IsOne(file)) return true;
        file.Position = 0;
        return ImageCodec.ReadSize(file) != null;
    }

    /// <summary>Null when it is of no kind that is known.</summary>
    public static (int Width, int Height)? ReadSize(byte[] file) =>
        HeifFile.Read(file) is { } photo ? (photo.Width, photo.Height) : ImageCodec.ReadSize(new MemoryStream(file));

    /// <summary>However large it is, it is scaled down while it is read. Null when it can't be read here, or hardly anything of it is there.</summary>
    public static async Task<Texture?> DecodeAsync(byte[] file, int largestSide, string name = "")
    {
        var image = await Task.Run(() => HeifFile.Read(file) is { } photo ? DecodeAsync(photo, largestSide) : Task.FromResult(Decode(file, largestSide)));
        return image is var (width, height, pixels) ? new Texture(width, height, pixels, name) : null;
    }

    private static (int Width, int Height, byte[] Pixels)? Decode(byte[] file, int largestSide) =>
        // With the mark of its end, the decoder takes a JPEG that was cut off.
        ImageCodec.DecodeOwn(file, largestSide) ?? (HasUpperHalf(file) ? ImageCodec.DecodeOwn([.. file, 0xFF, 0xD9], largestSide) : null);

    private static unsafe bool HasUpperHalf(byte[] file)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data);
        if (codec == null) return false;
        var half = ImageCodec.InfoOf(codec.GetScaledDimensions(1 / 8f));
        if (codec.StartScanlineDecode(half) != SKCodecResult.Success) return false;
        var rows = half.Height / 2;
        fixed (byte* room = new byte[rows * half.RowBytes]) return codec.GetScanlines((nint)room, rows, half.RowBytes) == rows;
    }

    private static async Task<(int Width, int Height, byte[] Pixels)?> DecodeAsync(HeifPicture photo, int largestSide)
    {
        var scale = Math.Min(1, (double)largestSide / Math.Max(photo.Width, photo.Height));
        var (width, height) = (Math.Max(1, (int)(photo.Width * scale)), Math.Max(1, (int)(photo.Height * scale)));
        var pixels = new byte[width * height * 4];
        try
        {
            using var ffmpeg = new Ffmpeg(
            [
                "-f", photo.Format, "-i", "pipe:0", "-frames:v", "1",
                "-vf", $"tile={photo.Columns}x{photo.Rows},crop={photo.Width}:{photo.Height}:0:0,scale={width}:{height}",
                "-f", "rawvideo", "-pix_fmt", "rgba", "pipe:1",
            ], takesInput: true);
            await Task.WhenAll(WriteAsync(ffmpeg.Input, photo.Video), ffmpeg.Output.ReadExactlyAsync(pixels).AsTask());
        }
        catch (Exception exception) when (exception is VideoException or IOException)
        {
            return null;
        }
        var info = ImageCodec.InfoOf(new(width, height));
        if (photo.ColorProfile != null) pixels = ImageCodec.Convert(pixels, info, photo.ColorProfile);
        (width, height) = ImageCodec.SetUpright(pixels, info, photo.Origin);
        return (width, height, pixels);
    }

    private static async Task WriteAsync(Stream input, byte[] video)
    {
        await input.WriteAsync(video);
        input.Close();
    }
}
