/*
 * Judges typed e-mail addresses, phone numbers and passwords by their form alone, and splits camel
 * case into words. E-mail and phone checks answer false for null or malformed input, while the
 * password checks need a string that isn't null.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using PhoneNumbers;

namespace Moxaris.Utils;

/// <summary>Whether what people typed can be what was asked for.</summary>
public static partial class Validators
{
    /// <summary>
    /// Milliseconds that one match may take; beyond that the match throws, and the address counts
    /// as invalid.
    /// </summary>
    private const int Patience = 250;

    public static bool IsValidEmail(string? email)
    {
        if (string.IsNullOrWhiteSpace(email)) return false;
        try
        {
            var at = email.IndexOf('@');
            // The pattern sees an international domain in its ASCII form. A domain that can't be
            // converted throws an ArgumentException, which ends in false.
            if (at >= 0) email = email[..(at + 1)] + new IdnMapping().GetAscii(email[(at + 1)..]);
            return EmailPattern().IsMatch(email);
        }
        catch (Exception exception) when (exception is ArgumentException or RegexMatchTimeoutException)
        {
            return false;
        }
    }

    /// <param name="phone">In international form, beginning with "+".</param>
    public static bool IsPhoneNumberValid(string? phone)
    {
        try
        {
            var numbers = PhoneNumberUtil.GetInstance();
            // With no usable region to fall back on, a number without its country code fails to
            // parse.
            return phone != null && numbers.IsValidNumber(numbers.Parse(phone, "UNSPECIFIED"));
        }
        catch (NumberParseException)
        {
            return false;
        }
    }

    /// <summary>
    /// Eight characters pass, seven don't.
    /// </summary>
    public static bool IsPasswordLongEnough(string password) => password.Length > 7;

    public static bool IsPasswordHasNumbers(string password) => password.Any(char.IsDigit);

    [GeneratedRegex(@"^[^@\s]+@[^@\s]+\.[^@\s]+$", RegexOptions.IgnoreCase, Patience)]
    private static partial Regex EmailPattern();
}

public static partial class TextUtils
{
    /// <summary>"SkinColorPicker" becomes "Skin Color Picker".</summary>
    public static string SplitCamelText(string text) => WordEnd().Replace(text, "$1 $2");

    /// <summary>
    /// Splits only between a lower and an upper case letter, so "myHTML" becomes "my HTML" but
    /// "HTMLPage" stays whole.
    /// </summary>
    [GeneratedRegex(@"(\p{Ll})(\p{Lu})")]
    private static partial Regex WordEnd();
}
