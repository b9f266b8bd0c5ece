using Newtonsoft.Json.Linq;

namespace Moxaris.Engine.Files;

/// <summary>Settings of this device: whole numbers and texts by key.</summary>
public static class Preferences
{
    private static readonly ValueFile file = new("preferences.json", isPrivate: false);

    public static bool Has(string key) => file.Has(key);

    /// <summary>A number that is too large has come there by damage, and counts as none.</summary>
    public static int GetInt(string key, int otherwise = 0) =>
        file.Get(key, JTokenType.Integer) is JValue { Value: >= (long)int.MinValue and <= (long)int.MaxValue and long number } ? (int)number : otherwise;

    public static string GetText(string key, string otherwise = "") => (string?)file.Get(key, JTokenType.String) ?? otherwise;

    public static void Set(string key, int value) => file.Set(key, value);

    public static void Set(string key, string value) => file.Set(key, value);

    public static void Delete(string key) => file.Delete(key);
}

/// <summary>Secrets such as sign-in tokens, by entry name, in a file that only the user can read.</summary>
public static class SecureStore
{
    private static readonly ValueFile file = new("secrets.json", isPrivate: true);

    /// <summary>Null when there is no such entry.</summary>
    public static string? Read(string name) => (string?)file.Get(name, JTokenType.String);

    public static void Write(string name, string secret) => file.Set(name, secret);

    public static void Delete(string name) => file.Delete(name);
}
