using System.Globalization;
using System.Numerics;
using System.Text;
using SkiaSharp;
using Topten.RichTextKit;

namespace Moxaris.Engine.Text;

/// <summary>What all of a text has in common, in canvas units.</summary>
internal readonly record struct TextSetting(float Size, int Weight, int MaxLines, HorizontalAlign Align, bool IsTabular);

/// <summary>
/// Text set in lines. Its coordinates begin at the upper left corner, y going down; its characters are counted as the
/// string counts them. Lines are equally high whatever fonts the characters need.
/// </summary>
internal sealed class Paragraph
{
    // From one line to the next, for a size of 1.
    private const float LineHeight = 1.3f;

    // How far letters reach above and below the line that they stand on, for a size of 1.
    private const float Ascent = 0.97f, Descent = 0.24f;

    // Says that what it stands in is an emoji, whatever other fonts have for its characters. In itself it would only part a family from its members.
    private const char EmojiMark = '\uFE0F';

    // Of a text with a limited number of lines, so many characters a line are set at first. Most often that is enough.
    private const int CharactersInALine = 200;

    // Whatever is wider has no place on any screen.
    private const float WidestLine = 8000;

    private TextBlock block = new();
    private readonly TextSetting setting;
    private readonly List<int> characters = [];
    private readonly List<(float Top, float Size)> lines = [];

    /// <param name="width">Lines break there; null sets each on one line.</param>
    public Paragraph(List<TextSpan> spans, in TextSetting setting, float? width)
    {
        this.setting = setting;
        var length = spans.Sum(span => span.Text.Length);
        // Whoever made the text may have made it longer than anybody reads, and each change of script takes longer than the one before.
        var most = setting.MaxLines > 0 ? setting.MaxLines * CharactersInALine : length;
        for (Set(spans, width, most); most < length && ShowsAll && Width < WidestLine; Set(spans, width, most)) most *= 2;
        if (setting.Align == HorizontalAlign.Center && setting.MaxLines == 0 && width > 0) Balance(width.Value);
        SetWidth = block.MaxWidth ?? Width;
        foreach (var line in block.Lines)
        {
            var size = line.Runs.Count > 0 ? line.Runs.Max(run => run.Style.FontSize) : setting.Size;
            lines.Add((Height, size));
            Height += size * LineHeight;
        }
    }

    public float Width => block.MeasuredWidth;

    /// <summary>Nothing of what was set is left out for want of lines.</summary>
    private bool ShowsAll => block.MeasuredLength == characters.Count - 1;

    /// <summary>The width that its lines were set for. It may be less than what was there, see <see cref="Balance"/>.</summary>
    public float SetWidth { get; }

    public float Height { get; }

    public int LineCount => lines.Count;

    /// <summary>Pieces in one font each, with the line that they stand on.</summary>
    public IEnumerable<(FontRun Run, TextSpan Span, float Line)> Runs
    {
        get
        {
            for (var i = 0; i < lines.Count; i++)
                foreach (var run in block.Lines[i].Runs)
                    if (run.RunKind != FontRunKind.TrailingWhitespace) yield return (run, ((Style)run.Style).Span, Baseline(i));
        }
    }

    /// <summary>The character at that point, or -1, and the place between characters that is nearest.</summary>
    public (int Over, int Nearest) Find(Vector2 point)
    {
        var line = lines.FindLastIndex(line => line.Top <= point.Y);
        var isInside = line >= 0 && point.Y < Height;
        var set = block.Lines[Math.Max(line, 0)];
        var hit = block.HitTest(point.X, set.YCoord + set.Height / 2);
        return (isInside && hit.OverCodePointIndex >= 0 ? characters[hit.OverCodePointIndex] : -1,
            characters[Math.Clamp(hit.ClosestCodePointIndex, 0, characters.Count - 1)]);
    }

    /// <summary>Where a caret before that character has its upper end, and how high it is.</summary>
    public (Vector2 Top, float Height) Caret(int character)
    {
        var caret = CaretInfo(character);
        var (top, height) = Extent(Math.Clamp(caret.LineIndex, 0, lines.Count - 1));
        return (new(caret.CaretXCoord, top), height);
    }

    /// <summary>
    /// The places that a caret passes from there to the left (-1) or to the right (1). At the end of a line it goes on in the next one
    /// that way.
    /// </summary>
    public IEnumerable<int> PlacesBeside(int character, int way)
    {
        // Its first letter says how a text is read.
        var isReadToTheLeft = block.FontRuns.FirstOrDefault(run => Array.Exists(run.CodePoints.ToArray(), letter => Rune.IsLetter(new(letter))))
            is { Direction: TextDirection.RTL };
        var toTheRight = isReadToTheLeft ? -1 : 1;
        var places = block.CaretIndicies.Where(place => place < characters.Count).Select(place => block.GetCaretInfo(new CaretPosition(place)))
            .OrderBy(place => place.LineIndex).ThenBy(place => place.CaretXCoord * toTheRight).Select(place => place.CodePointIndex).ToList();
        var at = places.IndexOf(CaretInfo(character).CodePointIndex);
        return (way == toTheRight ? places.Skip(at + 1) : places.Take(at).Reverse()).Select(place => characters[place]);
    }

    /// <summary>What these characters cover, by their upper left corners: where the direction of reading changes, they may lie apart.</summary>
    public IEnumerable<(Vector2 Top, Vector2 Size)> Boxes(int from, int to)
    {
        var (start, end) = (Place(from), Place(to));
        for (var i = 0; i < lines.Count; i++)
        {
            var (top, height) = Extent(i);
            foreach (var run in block.Lines[i].Runs)
            {
                var (first, last) = (Math.Max(run.Start, start), Math.Min(run.End, end));
                if (first >= last) continue;
                var (one, other) = (run.GetXCoordOfCodePointIndex(first), run.GetXCoordOfCodePointIndex(last));
                yield return (new(Math.Min(one, other), top), new(Math.Abs(one - other), height));
            }
        }
    }

    private int Place(int character)
    {
        var place = characters.BinarySearch(character);
        return place < 0 ? ~place : place;
    }

    private CaretInfo CaretInfo(int character) => block.GetCaretInfo(new CaretPosition(Place(character)));

    private (float Top, float Height) Extent(int line) => (Baseline(line) - lines[line].Size * Ascent, lines[line].Size * (Ascent + Descent));

    private void Set(List<TextSpan> spans, float? width, int most)
    {
        block = new() { MaxWidth = width, MaxLines = setting.MaxLines > 0 ? setting.MaxLines : null };
        block.Alignment = width == null ? TextAlignment.Left : setting.Align switch
        {
            HorizontalAlign.Center => TextAlignment.Center,
            HorizontalAlign.Right => TextAlignment.Right,
            _ => TextAlignment.Left,
        };
        characters.Clear();
        var length = 0;
        foreach (var span in spans)
        {
            Add(span, length, most);
            length += span.Text.Length;
        }
        characters.Add(Math.Min(length, most));
        // Nothing, and what comes after the last line break, is a line as well.
        if (length == 0 || (length <= most && spans[^1].Text.EndsWith('\n'))) block.AddText("\u200B", new Style(new(""), setting));
        block.Layout();
    }

    // Makes centred lines about equally long, so that no single word stands below a full line.
    private void Balance(float width)
    {
        const int Steps = 5, MostLines = 8;
        var count = block.Lines.Count;
        if (count is < 2 or > MostLines) return;
        var (tooNarrow, enough) = (width / 2, width);
        for (var i = 0; i < Steps; i++)
        {
            block.MaxWidth = (tooNarrow + enough) / 2;
            block.Layout();
            if (block.Lines.Count > count || BreaksWord()) tooNarrow = block.MaxWidth.Value;
            else enough = block.MaxWidth.Value;
        }
        block.MaxWidth = enough;
        block.Layout();

        bool BreaksWord() => block.Lines.SkipLast(1).Any(line => line.Runs.Count > 0 && line.Runs[^1].RunKind != FontRunKind.TrailingWhitespace);
    }

    private float Baseline(int line) => lines[line].Top + lines[line].Size * (LineHeight + Ascent - Descent) / 2;

    private void Add(TextSpan span, int start, int most)
    {
        var plain = new Style(span, setting);
        var style = plain;
        var widths = setting.IsTabular ? DigitWidths(plain) : null;
        var piece = new StringBuilder();
        var (begin, hasEmoji, end) = (start, span.Text.Contains(EmojiMark), start);
        foreach (var rune in span.Text.EnumerateRunes())
        {
            var at = start;
            if (at >= most) break;
            if (hasEmoji && at == end)
            {
                // What people see as one character may be many.
                var length = StringInfo.GetNextTextElementLength(span.Text, at - begin);
                end += length;
                var isEmoji = span.Text.AsSpan(at - begin, length).Contains(EmojiMark);
                if (isEmoji != style.IsEmoji) Flush();
                style = isEmoji ? new(span, setting) { IsEmoji = true } : plain;
            }
            start += rune.Utf16SequenceLength;
            if (rune.Value == EmojiMark) continue;
            characters.Add(at);
            if (widths == null || style.IsEmoji || !char.IsAsciiDigit((char)rune.Value))
            {
                piece.Append(rune.ToString());
                continue;
            }
            Flush();
            block.AddText(rune.ToString(), new Style(span, setting, widths.Max() - widths[rune.Value - '0']));
        }
        Flush();

        void Flush()
        {
            if (piece.Length > 0) block.AddText(piece.ToString(), style);
            piece.Clear();
        }
    }

    private static float[] DigitWidths(Style style)
    {
        using var font = new SKFont(Fonts.Get(style.FontWeight, style.FontSize), style.FontSize)
        {
            LinearMetrics = true, Subpixel = true, Hinting = SKFontHinting.None,
        };
        return font.GetGlyphWidths("0123456789");
    }

    internal sealed class Style(TextSpan span, TextSetting setting, float room = 0) : IStyle
    {
        public TextSpan Span => span;

        /// <summary>What a digit gets beyond its own width.</summary>
        public float Room => room;

        public bool IsEmoji { get; init; }

        public string FontFamily => "";

        public float FontSize => span.Size ?? setting.Size;

        public int FontWeight => span.IsBold ? Math.Max(setting.Weight, 600) : setting.Weight;

        public SKFontStyleWidth FontWidth => SKFontStyleWidth.Normal;

        public bool FontItalic => false;

        public UnderlineStyle Underline => UnderlineStyle.None;

        public StrikeThroughStyle StrikeThrough => StrikeThroughStyle.None;

        public float LineHeight => 1;

        public SKColor TextColor => SKColors.White;

        public SKColor BackgroundColor => SKColors.Transparent;

        public SKColor HaloColor => SKColors.Transparent;

        public float HaloWidth => 0;

        public float HaloBlur => 0;

        public float LetterSpacing => room;

        public FontVariant FontVariant => FontVariant.Normal;

        public TextDirection TextDirection => TextDirection.Auto;

        public char ReplacementCharacter => '\0';
    }
}
