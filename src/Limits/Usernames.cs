namespace Moxaris.Limits;

/// <summary>By its username people know who somebody is, so each of its letters looks like no other.</summary>
public static class Usernames
{
    public const int Shortest = 4;

    public static bool IsValid(string name) =>
        name.Length is >= Shortest and <= Most.Username && name.All(letter => char.IsAsciiLetterOrDigit(letter) || letter == '_');
}
