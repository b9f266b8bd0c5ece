using Moxaris.Engine.Graphics;
using SkiaSharp;

namespace Moxaris.Desktop;

/// <summary>One large picture that is put together out of others.</summary>
internal sealed class PictureSheet(int width, int height) : IDisposable
{
    private readonly SKSurface surface = SKSurface.Create(new SKImageInfo(width, height));

    public SKCanvas Canvas => surface.Canvas;

    /// <summary>Places are measured from the upper left corner.</summary>
    public void Add(Texture picture, int x, int y, int width, int height)
    {
        using var image = SKImage.FromEncodedData(ImageCodec.EncodePng(picture));
        Canvas.DrawImage(image, SKRect.Create(x, y, width, height), new SKSamplingOptions(SKCubicResampler.Mitchell));
    }

    public void Save(string file)
    {
        using var whole = surface.Snapshot();
        using var png = whole.Encode(SKEncodedImageFormat.Png, 100);
        File.WriteAllBytes(file, png.ToArray());
    }

    public void Dispose() => surface.Dispose();
}
