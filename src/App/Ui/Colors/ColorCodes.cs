namespace Moxaris.UI;

/// <summary>Fields for the code of a colour, such as FF8000.</summary>
public static class ColorCodes
{
    /// <summary>For <see cref="InputField.Filter"/>: codes are often copied with a "#" and spaces around them.</summary>
    public static char? DigitOf(string text, int place, char typed) => char.IsAsciiHexDigit(typed) ? char.ToUpperInvariant(typed) : null;
}
