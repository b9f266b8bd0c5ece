extern alias MaterialIcons;

using System.Numerics;
using MaterialIcons::Material.Icons;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using SkiaSharp;

namespace Moxaris.Engine.Ui;

/// <summary>One of the icon family, by its name ("HeartOutline"), fitted into the rectangle.</summary>
public sealed class Icon : Graphic
{
    private const float DrawnSize = 24;
    private static readonly Dictionary<(string Name, int Size), AtlasPicture> pictures = PictureAtlas.KeepBy<(string, int), AtlasPicture>();

    [Authored] private string symbol = "";

    public string Symbol
    {
        get => symbol;
        set
        {
            if (symbol == value) return;
            symbol = value;
            MarkChanged();
        }
    }

    internal override bool AlignsToPixels => true;

    /// <summary>A white sprite of the icon, for data that holds pictures of any kind.</summary>
    public static Sprite ToSprite(string symbol, int size = 72)
    {
        if (!Enum.TryParse<MaterialIconKind>(symbol, out var kind)) throw new ArgumentException($"There is no icon \"{symbol}\".", nameof(symbol));
        return new(PictureAtlas.Make(size, size, canvas => Draw(canvas, kind, size)));
    }

    internal static void LoadNames() => MaterialIconDataProvider.GetData(Enum.Parse<MaterialIconKind>("Heart"));

    public static bool Exists(string symbol) => Enum.TryParse<MaterialIconKind>(symbol, out _);

    protected internal override void Paint(UiMesh mesh)
    {
        if (symbol.Length == 0) return;
        var (rect, scale) = (Rect.Rect, PixelsPerUnit);
        var size = (int)MathF.Round(Math.Min(rect.Width, rect.Height) * scale);
        if (size <= 0) return;
        var picture = Find(symbol, size);
        var exact = rect.Center * scale - new Vector2(size / 2f);
        var min = new Vector2(MathF.Round(exact.X), MathF.Round(exact.Y));
        mesh.Rounding = min - exact;
        mesh.Use(picture.Page);
        mesh.AddQuad(new(min / scale, new Vector2(size) / scale), picture.UvMin, picture.UvMax, Color);
    }

    private static AtlasPicture Find(string symbol, int size) =>
        pictures.TryGetValue((symbol, size), out var known) ? known : pictures[(symbol, size)] = Draw(symbol, size);

    private static AtlasPicture Draw(string symbol, int size)
    {
        if (!Enum.TryParse<MaterialIconKind>(symbol, out var kind))
        {
            Log.Error($"[{nameof(Icon)}] there is no icon \"{symbol}\"");
            return default;
        }
        return PictureAtlas.Add(size, size, canvas => Draw(canvas, kind, size));
    }

    private static void Draw(SKCanvas canvas, MaterialIconKind kind, int size)
    {
        using var path = SKPath.ParseSvgPathData(MaterialIconDataProvider.GetData(kind));
        using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
        canvas.Scale(size / DrawnSize);
        canvas.DrawPath(path, paint);
    }
}
