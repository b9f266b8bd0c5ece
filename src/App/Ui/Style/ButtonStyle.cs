namespace Moxaris.UI;

/// <summary>How much a button calls.</summary>
public enum ButtonTone { Main, Second, Bad }

/// <summary>
/// How a button looks while it is on, pressed and off, and how it gives way. All buttons have the corner, the height and
/// the give that stand here, unless a style says otherwise.
/// </summary>
public sealed record ButtonStyle
{
    public required Color Face { get; init; }

    public required Color PressedFace { get; init; }

    public required Color OffFace { get; init; }

    /// <summary>Words and icons on it.</summary>
    public required Color Ink { get; init; }

    public required Color OffInk { get; init; }

    public float Corner { get; init; } = StyleSheet.MainButtonHeight / 2;

    public float Height { get; init; } = StyleSheet.MainButtonHeight;

    public float PressedScale { get; init; } = Control.UsualPressedScale;

    public static ButtonStyle Of(Palette colors, ButtonTone tone) => tone switch
    {
        ButtonTone.Main => Solid(colors, colors.Accent, colors.AccentPressed, colors.OnAccent),
        ButtonTone.Second => Solid(colors, colors.Tint, Color.Lerp(colors.Tint, colors.Accent, 0.15f), colors.AccentText),
        ButtonTone.Bad => Solid(colors, colors.Bad, Color.Lerp(colors.Bad, Color.Black, 0.15f), colors.OnAccent),
        _ => throw new ArgumentOutOfRangeException(nameof(tone), tone, null),
    };

    /// <summary>Only its words or its icon.</summary>
    public static ButtonStyle Plain(Palette colors, Color ink) =>
        Solid(colors, Color.Clear, Color.Clear, ink) with { OffFace = Color.Clear, Height = StyleSheet.Touch };

    private static ButtonStyle Solid(Palette colors, Color face, Color pressed, Color ink) =>
        new() { Face = face, PressedFace = pressed, Ink = ink, OffFace = colors.Line, OffInk = colors.Disabled };
}
