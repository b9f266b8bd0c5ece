/*
 * Chooses typefaces and remembers them, for the text layout and for code that measures digits
 * itself. Use hands the one shared instance to RichTextKit, which then asks TypefaceFromStyle for
 * the font of a style and MatchCharacter for characters which that font lacks. The answers are
 * kept in two dictionaries, each locked on itself, so that several threads may ask.
 */
using SkiaSharp;
using Topten.RichTextKit;

namespace Moxaris.Engine.Text;

/// <summary>Which font shows a character: the family asked for, else one made for the script.</summary>
internal sealed class Fonts : FontMapper, ICharacterMatcher
{
    private const string Family = "Inter", LargeFamily = "Inter Display", Emoji = "Noto Color Emoji";

    // From here on the cut with finer shapes and closer letters looks better.
    private const float LargeSize = 24;

    // The system's own choice for these is often a plain font without their proper shapes.
    private static readonly (int First, int Last, string Family)[] scripts =
    [
        (0x0590, 0x05FF, "Noto Sans Hebrew"),
        (0x0600, 0x08FF, "Noto Sans Arabic"),
        (0x0900, 0x097F, "Noto Sans Devanagari"),
        (0x0E00, 0x0E7F, "Noto Sans Thai"),
        (0x203C, 0x203C, Emoji),
        (0x2600, 0x27BF, Emoji),
        (0x2B05, 0x2B55, Emoji),
        (0xFB50, 0xFDFF, "Noto Sans Arabic"),
        (0x1F000, 0x1FAFF, Emoji),
    ];

    private readonly Lazy<SKTypeface> emoji = new(() => SKTypeface.FromFamilyName(Emoji));
    private readonly Dictionary<(int, int), SKTypeface?> known = [];
    private readonly Dictionary<(int Weight, bool IsLarge), SKTypeface> typefaces = [];

    private static readonly Fonts fonts = new();

    public static void Use() => (Default, FontFallback.CharacterMatcher) = (fonts, fonts);

    /// <summary>
    /// The system may give another family in place of a missing one, so the name is compared.
    /// Without the emoji font the style gets its ordinary typeface.
    /// </summary>
    public override SKTypeface TypefaceFromStyle(IStyle style, bool ignoreFontVariants) =>
        style is Paragraph.Style { IsEmoji: true } && emoji.Value is { FamilyName: Emoji } typeface ? typeface : Get(style.FontWeight, style.FontSize);

    public static SKTypeface Get(int weight, float size)
    {
        // The system takes most of a millisecond to find a font.
        lock (fonts.typefaces)
        {
            // Only the side of LargeSize matters: 16 and 20 share an entry, and 24 begins the
            // other.
            var key = (weight, size >= LargeSize);
            if (fonts.typefaces.TryGetValue(key, out var typeface)) return typeface;
            if (key.Item2) typeface = Find(LargeFamily);
            // For small sizes typeface is null, and where the large cut is missing it has another
            // name; both lead to Family.
            return fonts.typefaces[key] = typeface?.FamilyName == LargeFamily ? typeface : Find(Family);
        }

        SKTypeface Find(string family) => SKTypeface.FromFamilyName(family, weight, (int)SKFontStyleWidth.Normal, SKFontStyleSlant.Upright);
    }

    public SKTypeface? MatchCharacter(string familyName, int weight, int width, SKFontStyleSlant slant, string[] languages, int character)
    {
        lock (known)
        {
            // A kept null is an answer too, so a character without any font is searched for once
            // for each weight.
            if (known.TryGetValue((character, weight), out var typeface)) return typeface;
            foreach (var (first, last, family) in scripts)
            {
                if (character < first || character > last) continue;
                var candidate = SKTypeface.FromFamilyName(family, weight, width, slant);
                // The family may be missing or lack this very character; then the system chooses
                // below.
                if (candidate.FamilyName == family && candidate.ToFont().ContainsGlyph(character)) return known[(character, weight)] = candidate;
            }
            return known[(character, weight)] = SKFontManager.Default.MatchCharacter(familyName, weight, width, slant, languages, character);
        }
    }
}
