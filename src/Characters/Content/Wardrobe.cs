namespace Moxaris.Models;

// The names are part of the data: rows, recipes, templates and assets hold them as text.

/// <summary>Where something is worn. Each place holds one thing.</summary>
public enum WardrobeSlot
{
    none = 0, hair = 1, eyebrows = 2, eyelashes = 3, facialHair = 4, underwearTop = 5, hoodie = 6, shirt = 7, jacket = 8, dress = 9, legs = 10,
    underwearBottom = 11, socks = 12, shoes = 13, bag = 14, wrist = 15, earrings = 16, glasses = 17, hat = 18, mask = 19, skinColor = 20,
}

/// <summary>What kind of thing it is.</summary>
public enum WardrobeSubcategory
{
    none = 0, hair = 1, eyebrows = 2, eyelashes = 3, facialHair = 4, underwearTop = 5, hoodie = 6, shirt = 7, jacket = 8, dress = 9, pants = 10, shorts = 11,
    skirt = 12, underwearBottom = 13, socks = 14, shoes = 15, bag = 16, bracelet = 17, earrings = 18, glasses = 19, hat = 20, mask = 21, watch = 22, all = 23,
}

public enum BodyType { none = 0, male = 1, female = 2, nonbinary = 3, unified = 4 }

public static class WardrobeSlotExtensions
{
    public static WardrobeSlot FromString(string? slotName) => Names.Parse<WardrobeSlot>(slotName, StringComparison.Ordinal);

    public static bool IsTop(this WardrobeSlot slot) => slot is WardrobeSlot.hoodie or WardrobeSlot.shirt or WardrobeSlot.jacket;

    public static bool IsTop(string? slotName) => FromString(slotName).IsTop();
}

public static class WardrobeSubcategoryExtensions
{
    public static WardrobeSubcategory FromString(string? wardrobeSubcategoryName) => Names.Parse<WardrobeSubcategory>(wardrobeSubcategoryName, StringComparison.OrdinalIgnoreCase);

    /// <summary>The names of assets begin with what they are.</summary>
    public static WardrobeSubcategory FromAssetName(string? assetName) =>
        Enum.GetValues<WardrobeSubcategory>().FirstOrDefault(kind => assetName?.StartsWith(kind.ToString(), StringComparison.OrdinalIgnoreCase) == true);
}

public static class BodyTypeExtensions
{
    public static BodyType FromString(string? bodyTypeLabel) => Names.Parse<BodyType>(bodyTypeLabel, StringComparison.Ordinal);

    public static string GetPrefix(this BodyType type) => type switch
    {
        BodyType.male => "m_",
        BodyType.female => "f_",
        BodyType.nonbinary => "nb_",
        BodyType.unified => "uh_",
        _ => "",
    };
}

file static class Names
{
    /// <summary>The member 0 for what is none's name; numbers are no names.</summary>
    public static T Parse<T>(string? name, StringComparison comparison) where T : struct, Enum =>
        Enum.GetValues<T>().FirstOrDefault(value => string.Equals(value.ToString(), name, comparison));
}
