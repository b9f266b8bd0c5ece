using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using SkiaSharp;
using Topten.RichTextKit;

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
    [Authored] private float size = 16, lineHeight = 1.3f, letterSpacing;
    [Authored] private int weight = 400, maxLines;
    [Authored] private HorizontalAlign align;
    [Authored] private VerticalAlign verticalAlign = VerticalAlign.Middle;
    [Authored] private bool wraps = true, isRich;
    [Authored] private SpriteAtlas? sprites;
    private List<TextSpan> spans = [];
    private TextBlock? block;
    private float blockWidth;

    static Text() => Fonts.Use();

    public string Content { get => content; set => Set(ref content, value ?? ""); }

    /// <summary>In canvas units.</summary>
    public float Size { get => size; set => Set(ref size, value); }

    /// <summary>400 is regular, 600 semi-bold, 800 extra-bold.</summary>
    public int Weight { get => weight; set => Set(ref weight, value); }

    /// <summary>Times the font's own line.</summary>
    public float LineHeight { get => lineHeight; set => Set(ref lineHeight, value); }

    public float LetterSpacing { get => letterSpacing; set => Set(ref letterSpacing, value); }

    public HorizontalAlign Align { get => align; set => Set(ref align, value); }

    public VerticalAlign VerticalAlign { get => verticalAlign; set => Set(ref verticalAlign, value); }

    /// <summary>Breaks lines at the width of the rectangle.</summary>
    public bool Wraps { get => wraps; set => Set(ref wraps, value); }

    /// <summary>What doesn't fit into so many lines ends in an ellipsis; 0 is without limit.</summary>
    public int MaxLines { get => maxLines; set => Set(ref maxLines, value); }

    /// <summary>Reads marks for bold, size, colour, links and sprites.</summary>
    public bool IsRich { get => isRich; set => Set(ref isRich, value); }

    /// <summary>Where the sprites of marked text come from.</summary>
    public SpriteAtlas? Sprites { get => sprites; set => Set(ref sprites, value); }

    public override string ReadableText => string.Concat(Spans.Where(span => span.Sprite == null).Select(span => span.Text));

    /// <summary>What it needs on one line, or with its own line breaks.</summary>
    public float PreferredWidth => MathF.Ceiling(LayOut(null).MeasuredWidth);

    /// <summary>What it needs at the rectangle's width.</summary>
    public float PreferredHeight => HeightAt(Rect.Size.X);

    /// <summary>The width of the longest line as it is laid out now.</summary>
    public float LaidOutWidth => Block.MeasuredWidth;

    public int LineCount => Block.LineCount;

    /// <summary>Runs whenever the characters were painted: four vertices each, in the order of reading.</summary>
    public event Action<UiMesh>? Painted;

    internal override bool AlignsToPixels => true;

    private List<TextSpan> Spans
    {
        get
        {
            if (spans.Count == 0 && content.Length > 0) spans = isRich ? RichText.Read(content, sprites) : [new(content, false, null, null, null, null)];
            return spans;
        }
    }

    private TextBlock Block
    {
        get
        {
            var width = Rect.Size.X;
            if (block != null && (blockWidth == width || !wraps && align == HorizontalAlign.Left)) return block;
            blockWidth = width;
            return block = LayOut(wraps ? width : null);
        }
    }

    public float HeightAt(float width) => MathF.Ceiling(LayOut(wraps ? width : null).MeasuredHeight);

    /// <summary>The link under a point of the rectangle, or null.</summary>
    public string? LinkAt(Vector2 local)
    {
        var (text, origin) = (Block, Origin);
        var hit = text.HitTest(local.X - origin.X, origin.Y - local.Y);
        if (hit.OverCodePointIndex < 0) return null;
        var at = hit.OverCodePointIndex;
        foreach (var span in Spans)
        {
            at -= span.Text.EnumerateRunes().Count();
            if (at < 0) return span.Link;
        }
        return null;
    }

    /// <summary>Where the caret stands before that character, in the rectangle: its lower end and its height.</summary>
    public (Vector2 Position, float Height) CaretAt(int character)
    {
        var codePoint = content.AsSpan(0, Math.Clamp(character, 0, content.Length)).ToString().EnumerateRunes().Count();
        var caret = Block.GetCaretInfo(new CaretPosition(codePoint)).CaretRectangle;
        return (Origin + new Vector2(caret.Left, -caret.Bottom), caret.Height);
    }

    /// <summary>The place between characters that is nearest to a point of the rectangle.</summary>
    public int CharacterAt(Vector2 local)
    {
        var hit = Block.HitTest(local.X - Origin.X, Origin.Y - local.Y);
        return content.EnumerateRunes().Take(Math.Max(hit.ClosestCodePointIndex, 0)).Sum(rune => rune.Utf16SequenceLength);
    }

    protected internal override void Paint(UiMesh mesh)
    {
        var (text, origin, scale) = (Block, Origin, PixelsPerUnit);
        foreach (var run in text.FontRuns)
        {
            if (run.RunKind == FontRunKind.TrailingWhitespace) continue;
            var span = ((SpanStyle)run.Style).Span;
            var color = span.Color is { } own ? own with { A = own.A * Color.A } : Color;
            if (span.Sprite is { } sprite)
            {
                var side = run.Style.FontSize;
                mesh.Use(sprite.Texture);
                mesh.AddQuad(new(origin + new Vector2(run.GlyphPositions[0].X, -run.GlyphPositions[0].Y - side * 0.15f), new(side)), sprite.UvMin, sprite.UvMax, Color.White.WithAlpha(color.A));
                continue;
            }
            for (var i = 0; i < run.Glyphs.Length; i++)
            {
                var pen = new Vector2(origin.X + run.GlyphPositions[i].X, origin.Y - run.GlyphPositions[i].Y) * scale;
                var quarters = (int)MathF.Round(pen.X * GlyphAtlas.Places);
                var column = (int)MathF.Floor((float)quarters / GlyphAtlas.Places);
                var glyph = GlyphAtlas.Get(run.Typeface, run.Glyphs[i], run.Style.FontSize * scale, quarters - column * GlyphAtlas.Places);
                if (glyph.Picture.Page == null) continue;
                mesh.Use(glyph.Picture.Page);
                mesh.AddQuad(new((new Vector2(column, MathF.Round(pen.Y)) + glyph.Offset) / scale, glyph.Size / scale), glyph.Picture.UvMin, glyph.Picture.UvMax,
                    glyph.Picture.IsColored ? Color.White.WithAlpha(color.A) : color);
            }
        }
        Painted?.Invoke(mesh);
    }

    // The upper left corner of the laid-out text.
    private Vector2 Origin
    {
        get
        {
            var rect = Rect.Rect;
            var height = Block.MeasuredHeight;
            var top = verticalAlign switch
            {
                VerticalAlign.Top => rect.Max.Y,
                VerticalAlign.Bottom => rect.Min.Y + height,
                _ => rect.Center.Y + height / 2,
            };
            var left = wraps || align == HorizontalAlign.Left ? rect.Min.X
                : align == HorizontalAlign.Center ? rect.Center.X - Block.MeasuredWidth / 2 : rect.Max.X - Block.MeasuredWidth;
            return new(left, top);
        }
    }

    private TextBlock LayOut(float? width)
    {
        var text = new TextBlock
        {
            MaxWidth = width,
            MaxLines = maxLines > 0 ? maxLines : null,
            Alignment = width == null ? TextAlignment.Left : align switch
            {
                HorizontalAlign.Center => TextAlignment.Center,
                HorizontalAlign.Right => TextAlignment.Right,
                _ => TextAlignment.Left,
            },
        };
        foreach (var span in Spans) text.AddText(span.Text, new SpanStyle(span, this));
        if (content.Length == 0) text.AddText("\u200B", new SpanStyle(new("", false, null, null, null, null), this));
        text.Layout();
        return text;
    }

    private void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value)) return;
        field = value;
        (block, spans) = (null, []);
        MarkChanged();
        Node?.Rect?.MarkForLayout();
    }

    private sealed class SpanStyle(TextSpan span, Text text) : IStyle
    {
        public TextSpan Span => span;

        public string FontFamily => Fonts.Family;

        public float FontSize => span.Size ?? text.size;

        public int FontWeight => span.IsBold ? Math.Max(text.weight, 600) : text.weight;

        public SKFontStyleWidth FontWidth => SKFontStyleWidth.Normal;

        public bool FontItalic => false;

        public UnderlineStyle Underline => UnderlineStyle.None;

        public StrikeThroughStyle StrikeThrough => StrikeThroughStyle.None;

        // The library's measure is its own line; 1.3 of the size is what the look asks for.
        public float LineHeight => text.lineHeight / 1.21f;

        public SKColor TextColor => SKColors.White;

        public SKColor BackgroundColor => SKColors.Transparent;

        public SKColor HaloColor => SKColors.Transparent;

        public float HaloWidth => 0;

        public float HaloBlur => 0;

        public float LetterSpacing => text.letterSpacing;

        public FontVariant FontVariant => FontVariant.Normal;

        public TextDirection TextDirection => TextDirection.Auto;

        public char ReplacementCharacter => '\0';
    }
}
