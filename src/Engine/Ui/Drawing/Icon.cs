/*
 * Draws a named icon as a white picture in an atlas, tinted by the graphic's colour. The paths are
 * read once from an embedded resource, and Find looks a name up there and throws for one that is
 * missing. Painting picks the pixel size, takes the picture of that name and size from the cache
 * or draws it through Skia, and places it on whole pixels.
 */
using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using SkiaSharp;

namespace Moxaris.Engine.Ui;

/// <summary>
/// One of the icon family, by its name, fitted into the rectangle: "favorite" is a heart, "favorite-fill" the same one
/// filled. `build/icon` adds others.
/// </summary>
public sealed class Icon : Graphic
{
    private const float DrawnSize = 24;
    private const int SpriteSize = 72;
    private const string Filled = "-fill";
    private static readonly Dictionary<string, string> paths = LoadPaths();
    private static readonly Dictionary<(string Name, int Size), AtlasPicture> pictures = PictureAtlas.KeepBy<(string, int), AtlasPicture>();

    [Authored] private string symbol = "";

    public string Symbol
    {
        get => symbol;
        set
        {
            if (symbol == value) return;
            // Looked up only to throw on an unknown name, before the field takes it.
            Find(value);
            symbol = value;
            MarkChanged();
        }
    }

    /// <summary>The filled form is that of things that are selected.</summary>
    public bool IsFilled
    {
        get => symbol.EndsWith(Filled, StringComparison.Ordinal);
        set
        {
            if (value != IsFilled) Symbol = value ? symbol + Filled : symbol[..^Filled.Length];
        }
    }

    internal override bool AlignsToPixels => true;

    /// <summary>A white sprite of the icon, for data that holds pictures of any kind.</summary>
    public static Sprite ToSprite(string symbol)
    {
        Find(symbol);
        return new(PictureAtlas.Make(SpriteSize, SpriteSize, Drawing(symbol, SpriteSize))) { Symbol = symbol };
    }

    /// <summary>
    /// Any lookup makes the static fields load, so the resource is read now and not at the first
    /// icon.
    /// </summary>
    internal static void LoadNames() => Find("favorite");

    protected internal override void Paint(UiMesh mesh)
    {
        if (symbol.Length > 0) Paint(mesh, symbol, Rect.Rect, PixelsPerUnit, Color);
    }

    /// <param name="scale">Real pixels for each unit.</param>
    internal static void Paint(UiMesh mesh, string symbol, Rect rect, float scale, Color color)
    {
        // The shorter side decides: 24 by 30 units at a scale of 1.5 give a square of 36 pixels.
        var size = (int)MathF.Round(Math.Min(rect.Width, rect.Height) * scale);
        if (size <= 0) return;
        if (!pictures.TryGetValue((symbol, size), out var picture)) pictures[(symbol, size)] = picture = PictureAtlas.Add(size, size, Drawing(symbol, size));
        // Low corner in pixels before rounding: a centre at 50.5 units, scale 1.5 and size 36 give
        // 57.75, which becomes 58 and leaves 0.25 in Rounding.
        var exact = rect.Center * scale - new Vector2(size / 2f);
        var min = new Vector2(MathF.Round(exact.X), MathF.Round(exact.Y));
        mesh.Rounding = min - exact;
        mesh.Use(picture.Page);
        mesh.AddQuad(new(min / scale, new Vector2(size) / scale), picture.UvMin, picture.UvMax, color);
    }

    private static Action<SKCanvas> Drawing(string symbol, int size) => canvas =>
    {
        using var path = SKPath.ParseSvgPathData(Find(symbol));
        using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
        canvas.Scale(size / DrawnSize);
        canvas.DrawPath(path, paint);
    };

    private static string Find(string symbol) =>
        paths.GetValueOrDefault(symbol) ?? throw new ArgumentException($"There is no icon \"{symbol}\".", nameof(symbol));

    private static Dictionary<string, string> LoadPaths()
    {
        using var lines = new StreamReader(typeof(Icon).Assembly.GetManifestResourceStream("icons.txt")!);
        var found = new Dictionary<string, string>();
        while (lines.ReadLine() is { } line)
        {
            // The name ends at the first space; the path after it may hold more. A line without a
            // space throws.
            var end = line.IndexOf(' ');
            found[line[..end]] = line[(end + 1)..];
        }
        return found;
    }
}
