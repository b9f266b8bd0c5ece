/*
 * Holds a colour as four floats in display space and converts it to and from bytes, hex text,
 * hue-saturation-value and linear light. Values are immutable, so each operation returns a new
 * colour. Construction and arithmetic don't limit the channels; they are clamped only when Channel
 * turns them into bytes for ToRgba32 and ToHex. Text is tried as hex first, then as a name.
 */
using System.Globalization;
using System.Numerics;

namespace Moxaris.Engine.Maths;

/// <summary>Four display (sRGB) channels, each normally 0 to 1.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1);
    public static readonly Color Black = new(0, 0, 0);
    public static readonly Color Clear = new(0, 0, 0, 0);

    /// <summary>
    /// Must stay below White and Black: static fields are initialized in textual order, and the
    /// table copies both values.
    /// </summary>
    private static readonly Dictionary<string, Color> names = new(StringComparer.OrdinalIgnoreCase)
    {
        ["red"] = new(1, 0, 0),
        ["cyan"] = new(0, 1, 1),
        ["blue"] = new(0, 0, 1),
        ["darkblue"] = FromBytes(0, 0, 160),
        ["lightblue"] = FromBytes(173, 216, 230),
        ["purple"] = FromBytes(128, 0, 128),
        ["yellow"] = new(1, 1, 0),
        ["lime"] = new(0, 1, 0),
        ["fuchsia"] = new(1, 0, 1),
        ["magenta"] = new(1, 0, 1),
        ["white"] = White,
        ["silver"] = FromBytes(192, 192, 192),
        ["grey"] = FromBytes(128, 128, 128),
        ["gray"] = FromBytes(128, 128, 128),
        ["black"] = Black,
        ["orange"] = FromBytes(255, 165, 0),
        ["brown"] = FromBytes(165, 42, 42),
        ["maroon"] = FromBytes(128, 0, 0),
        ["green"] = FromBytes(0, 128, 0),
        ["olive"] = FromBytes(128, 128, 0),
        ["navy"] = FromBytes(0, 0, 128),
        ["teal"] = FromBytes(0, 128, 128),
        ["aqua"] = new(0, 1, 1),
    };

    public static Color FromBytes(byte r, byte g, byte b, byte a = 255) => new(r / 255f, g / 255f, b / 255f, a / 255f);

    /// <summary>0xRRGGBB.</summary>
    public static Color FromRgb(int rgb, float alpha = 1) =>
        FromBytes((byte)(rgb >> 16), (byte)(rgb >> 8), (byte)rgb) with { A = alpha };

    public Color WithAlpha(float alpha) => this with { A = alpha };

    /// <summary>
    /// Blends the display values directly, without going through linear light. A t outside 0 to 1
    /// is clamped, so 2 acts like 1.
    /// </summary>
    public static Color Lerp(Color from, Color to, float t)
    {
        t = Math.Clamp(t, 0, 1);
        return new(from.R + (to.R - from.R) * t, from.G + (to.G - from.G) * t,
            from.B + (to.B - from.B) * t, from.A + (to.A - from.A) * t);
    }

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    /// <summary>
    /// Scales alpha too; use WithAlpha to change the opacity alone.
    /// </summary>
    public static Color operator *(Color color, float factor) =>
        new(color.R * factor, color.G * factor, color.B * factor, color.A * factor);

    /// <summary>From display values to linear light.</summary>
    public Color ToLinear() => new(Linear(R), Linear(G), Linear(B), A);

    /// <summary>From linear light to display values.</summary>
    public Color ToDisplay() => new(Display(R), Display(G), Display(B), A);

    /// <summary>
    /// Near black the curve is a straight line, above it a power: 0.5 becomes about 0.214. Negative
    /// values take the straight branch, so Pow never gets a negative base.
    /// </summary>
    private static float Linear(float value) =>
        value <= 0.04045f ? value / 12.92f : MathF.Pow((value + 0.055f) / 1.055f, 2.4f);

    /// <summary>
    /// Inverse of Linear; the limit is the same point seen from the other side, as 0.04045 / 12.92
    /// is about 0.0031308.
    /// </summary>
    private static float Display(float value) =>
        value <= 0.0031308f ? value * 12.92f : 1.055f * MathF.Pow(value, 1 / 2.4f) - 0.055f;

    public Vector4 ToVector4() => new(R, G, B, A);

    /// <summary>Red in the lowest byte, as GL reads it.</summary>
    public uint ToRgba32() => Channel(R) | (uint)Channel(G) << 8 | (uint)Channel(B) << 16 | (uint)Channel(A) << 24;

    /// <summary>"#RRGGBBAA" in upper case.</summary>
    public string ToHex() => $"#{Channel(R):X2}{Channel(G):X2}{Channel(B):X2}{Channel(A):X2}";

    /// <summary>Reads #RGB, #RGBA, #RRGGBB and #RRGGBBAA.</summary>
    public static bool TryParseHex(string? text, out Color color)
    {
        // Set before any check, so a failed parse leaves white.
        color = White;
        // The lengths count the leading '#'.
        if (text is not { Length: 4 or 5 or 7 or 9 } || text[0] != '#') return false;
        // Short forms double each digit: "#F80" becomes "FF8800", then "FF8800FF" with the opaque
        // alpha added below, so red always ends up in the top byte.
        var digits = text.Length > 5 ? text[1..] : string.Concat(text.Skip(1).Select(digit => new string(digit, 2)));
        if (digits.Length == 6) digits += "FF";
        if (!uint.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var value)) return false;
        color = FromBytes((byte)(value >> 24), (byte)(value >> 16), (byte)(value >> 8), (byte)value);
        return true;
    }

    /// <summary>Reads the hex forms and colour names.</summary>
    public static bool TryParse(string? text, out Color color) =>
        TryParseHex(text, out color) || (text != null && names.TryGetValue(text, out color));

    /// <summary>Hue, saturation and value, each 0 to 1.</summary>
    public static Color FromHsv(float hue, float saturation, float value, float alpha = 1)
    {
        // Only the fraction of the hue counts, so -0.25 is the same as 0.75. The circle is split
        // into six sectors.
        var sector = (hue - MathF.Floor(hue)) * 6;
        if (hue >= 1 && hue == MathF.Floor(hue)) sector = 0;
        float Part(float offset)
        {
            // Hue 1/3 gives sector 2. With full saturation and value, k is 1 for red, 5 for green
            // and 3 for blue, which yields 0, 1 and 0: pure green.
            var k = (offset + sector) % 6;
            return value - value * saturation * Math.Max(0, Math.Min(Math.Min(k, 4 - k), 1));
        }
        return new(Part(5), Part(3), Part(1), alpha);
    }

    public (float Hue, float Saturation, float Value) ToHsv()
    {
        var max = Math.Max(R, Math.Max(G, B));
        var range = max - Math.Min(R, Math.Min(G, B));
        // Greys have no hue and report 0; leaving here also avoids dividing by a zero range.
        if (range <= 0) return (0, 0, max);
        // The largest channel picks the base sector (0, 2 or 4), and the other two shift it by up
        // to 1 either way. (1, 0, 0.5) gives -0.5, which wraps to 5.5, a hue of about 0.917.
        var sector = max == R ? (G - B) / range : max == G ? 2 + (B - R) / range : 4 + (R - G) / range;
        return ((sector < 0 ? sector + 6 : sector) / 6, range / max, max);
    }

    /// <summary>
    /// Rounds to the nearest byte, so values made by FromBytes come back unchanged; 0.5 gives 127.5
    /// and thus 128.
    /// </summary>
    private static byte Channel(float value) =>
        (byte)Math.Clamp(MathF.Round(value * 255, MidpointRounding.ToEven), 0, 255);
}
