using System.Globalization;
using System.Text.RegularExpressions;
using PhoneNumbers;

namespace Moxaris.Utils;

/// <summary>Whether what people typed can be what was asked for.</summary>
public static partial class Validators
{
    private const int Patience = 250;

    public static bool IsValidEmail(string? email)
    {
        if (string.IsNullOrWhiteSpace(email)) return false;
        try
        {
            var at = email.IndexOf('@');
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
            return phone != null && PhonePattern().IsMatch(phone) && numbers.IsValidNumber(numbers.Parse(phone, "UNSPECIFIED"));
        }
        catch (Exception exception) when (exception is NumberParseException or RegexMatchTimeoutException)
        {
            return false;
        }
    }

    public static bool IsPasswordLongEnough(string password) => password.Length > 7;

    public static bool IsPasswordHasNumbers(string password) => password.Any(char.IsDigit);

    [GeneratedRegex(@"^[^@\s]+@[^@\s]+\.[^@\s]+$", RegexOptions.IgnoreCase, Patience)]
    private static partial Regex EmailPattern();

    [GeneratedRegex(@"^((\+\d{1,3}(-| )?\(?\d\)?(-| )?\d{1,5})|(\(?\d{2,6}\)?))(-| )?(\d{3,4})(-| )?(\d{4})(( x| ext)\d{1,5}){0,1}$",
        RegexOptions.IgnoreCase, Patience)]
    private static partial Regex PhonePattern();
}

public static partial class TextUtils
{
    /// <summary>"SkinColorPicker" becomes "Skin Color Picker".</summary>
    public static string SplitCamelText(string text) => WordEnd().Replace(text, "$1 $2");

    [GeneratedRegex(@"(\p{Ll})(\p{Lu})")]
    private static partial Regex WordEnd();
}
