using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Text;

public enum HorizontalAlign { Left, Center, Right }

public enum VerticalAlign { Top, Middle, Bottom }

/// <summary>
/// Text in one colour and style, or marked text (see <see cref="IsRich"/>). Sizes are known right after a change,
/// without any graphics.
/// </summary>
public sealed class Text : Graphic, IPreferredSize
{
    [Authored] private string content = "";
    [Authored] private float size = 16;
    [Authored] private int weight = 400, maxLines;
    [Authored] private HorizontalAlign align;
    [Authored] private VerticalAlign verticalAlign = VerticalAlign.Middle;
    [Authored] private bool wraps = true, isRich, isTabular;
    [Authored] private SpriteAtlas? sprites;
    private List<TextSpan> spans = [];
    private Paragraph? inOneLine, wrapped;
    private float wrappedWidth;

    static Text() => FirstText.Await();

    public string Content { get => content; set => Set(ref content, value ?? ""); }

    /// <summary>In canvas units.</summary>
    public float Size { get => size; set => Set(ref size, value); }

    /// <summary>400 is regular, 600 semi-bold, 800 extra-bold.</summary>
    public int Weight { get => weight; set => Set(ref weight, value); }

    public HorizontalAlign Align { get => align; set => Set(ref align, value); }

    public VerticalAlign VerticalAlign { get => verticalAlign; set => Set(ref verticalAlign, value); }

    /// <summary>Breaks lines at the width of the rectangle.</summary>
    public bool Wraps { get => wraps; set => Set(ref wraps, value); }

    /// <summary>What doesn't fit into so many lines ends in an ellipsis; 0 is without limit.</summary>
    public int MaxLines { get => maxLines; set => Set(ref maxLines, value); }

    /// <summary>Reads marks for bold, size, colour, links and sprites.</summary>
    public bool IsRich { get => isRich; set => Set(ref isRich, value); }

    /// <summary>Gives all digits the same width, for numbers that run or stand below each other.</summary>
    public bool IsTabular { get => isTabular; set => Set(ref isTabular, value); }

    /// <summary>Where the sprites of marked text come from.</summary>
    public SpriteAtlas? Sprites { get => sprites; set => Set(ref sprites, value); }

    public override string ReadableText => string.Concat(Spans.Where(span => span.Sprite == null).Select(span => span.Text));

    /// <summary>What it needs on one line, or with its own line breaks.</summary>
    public float PreferredWidth => MathF.Ceiling(InOneLine.Width);

    /// <summary>What it needs at the rectangle's width.</summary>
    public float PreferredHeight => HeightAt(Rect.Size.X);

    /// <summary>The width of the longest line as it is laid out now.</summary>
    public float LaidOutWidth => Lines.Width;

    public int LineCount => Lines.LineCount;

    /// <summary>Runs whenever the characters were painted: four vertices each, in the order of reading.</summary>
    public event Action<UiMesh>? Painted;

    internal override bool AlignsToPixels => true;

    private List<TextSpan> Spans
    {
        get
        {
            if (spans.Count == 0 && content.Length > 0) spans = isRich ? RichText.Read(content, sprites) : [new(content)];
            return spans;
        }
    }

    private Paragraph Lines => LinesAt(Rect.Size.X);

    private Paragraph InOneLine => inOneLine ??= SetInLines(null);

    public float HeightAt(float width) => MathF.Ceiling(LinesAt(width).Height);

    /// <summary>The link under a point of the rectangle, or null.</summary>
    public string? LinkAt(Vector2 local)
    {
        var at = Lines.Find(FromCorner(local)).Over;
        if (at < 0) return null;
        foreach (var span in Spans)
        {
            at -= span.Text.Length;
            if (at < 0) return span.Link;
        }
        return null;
    }

    /// <summary>Where the caret stands before that character, in the rectangle: its lower end and its height.</summary>
    public (Vector2 Position, float Height) CaretAt(int character)
    {
        var (top, height) = Lines.Caret(character);
        return (Corner + new Vector2(top.X, -top.Y - height), height);
    }

    /// <inheritdoc cref="Paragraph.PlacesBeside"/>
    public IEnumerable<int> PlacesBeside(int character, int way) => Lines.PlacesBeside(character, way);

    /// <summary>What these characters cover of the rectangle.</summary>
    public IEnumerable<Rect> BoxesOf(int from, int to) =>
        Lines.Boxes(from, to).Select(box => new Rect(Corner + new Vector2(box.Top.X, -box.Top.Y - box.Size.Y), box.Size));

    /// <summary>The place between characters that is nearest to a point of the rectangle.</summary>
    public int CharacterAt(Vector2 local) => Lines.Find(FromCorner(local)).Nearest;

    protected internal override void Paint(UiMesh mesh)
    {
        var (corner, scale) = (Corner, PixelsPerUnit);
        foreach (var (run, span, line) in Lines.Runs)
        {
            var color = span.Color is { } own ? own with { A = own.A * Color.A } : Color;
            var (size, room) = (run.Style.FontSize, ((Paragraph.Style)run.Style).Room);
            if (span.Sprite is { } sprite)
            {
                mesh.Use(sprite.Texture);
                mesh.AddQuad(new(corner + new Vector2(run.GlyphPositions[0].X, -line - size * 0.15f), new(size)),
                    sprite.UvMin, sprite.UvMax, Color.White.WithAlpha(color.A));
                continue;
            }
            var row = MathF.Round((corner.Y - line) * scale);
            if (mesh.QuadCount == 0) mesh.Rounding = new(0, row - (corner.Y - line) * scale);
            for (var i = 0; i < run.Glyphs.Length; i++)
            {
                // A narrow digit has a run of its own, and stands in the middle of its room.
                var x = room > 0 ? run.XCoord + room / 2 : run.GlyphPositions[i].X;
                var quarters = (int)MathF.Round((corner.X + x) * scale * GlyphAtlas.Places);
                var column = (int)MathF.Floor((float)quarters / GlyphAtlas.Places);
                var glyph = GlyphAtlas.Get(run.Typeface, run.Glyphs[i], size * scale, quarters - column * GlyphAtlas.Places);
                if (glyph.Picture.Page == null) continue;
                mesh.Use(glyph.Picture.Page);
                mesh.AddQuad(new((new Vector2(column, row) + glyph.Offset) / scale, glyph.Size / scale), glyph.Picture.UvMin, glyph.Picture.UvMax,
                    glyph.Picture.IsColored ? Color.White.WithAlpha(color.A) : color);
            }
        }
        Painted?.Invoke(mesh);
    }

    // The upper left corner of the lines.
    private Vector2 Corner
    {
        get
        {
            var rect = Rect.Rect;
            var (width, height) = (Lines.Width, Lines.Height);
            var top = verticalAlign switch
            {
                VerticalAlign.Top => rect.Max.Y,
                VerticalAlign.Bottom => rect.Min.Y + height,
                _ => rect.Center.Y + height / 2,
            };
            var left = align == HorizontalAlign.Center ? rect.Center.X - Lines.SetWidth / 2
                : wraps || align == HorizontalAlign.Left ? rect.Min.X : rect.Max.X - width;
            return new(left, top);
        }
    }

    private Vector2 FromCorner(Vector2 local) => (local - Corner) * new Vector2(1, -1);

    // Layout asks for several widths in turn, and most often for the same ones.
    private Paragraph LinesAt(float width)
    {
        if (!wraps) return InOneLine;
        if (wrapped != null && wrappedWidth == width) return wrapped;
        wrappedWidth = width;
        return wrapped = SetInLines(width);
    }

    private Paragraph SetInLines(float? width) =>
        new(Spans, new(size, weight, maxLines, align, isTabular), width);

    private new void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        (inOneLine, wrapped, spans) = (null, null, []);
        MarkChanged();
        Node?.Rect?.MarkForLayout();
    }
}
