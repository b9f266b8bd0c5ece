namespace Moxaris.Models;

// The names are part of the data: rows, recipes, templates and assets hold them as text.

/// <summary>Where something is worn. Each place holds one thing.</summary>
public enum WardrobeSlot
{
    none = 0, hair = 1, eyebrows = 2, eyelashes = 3, facialHair = 4, underwearTop = 5, hoodie = 6, shirt = 7, jacket = 8, dress = 9, legs = 10,
    underwearBottom = 11, socks = 12, shoes = 13, bag = 14, wrist = 15, earrings = 16, glasses = 17, hat = 18, mask = 19,
    skinColor = 20,
}

/// <summary>What kind of thing it is.</summary>
public enum WardrobeSubcategory
{
    none = 0, hair = 1, eyebrows = 2, eyelashes = 3, facialHair = 4, underwearTop = 5, hoodie = 6, shirt = 7, jacket = 8, dress = 9, pants = 10, shorts = 11,
    skirt = 12, underwearBottom = 13, socks = 14, shoes = 15, bag = 16, bracelet = 17, earrings = 18, glasses = 19, hat = 20, mask = 21, watch = 22,
    all = 23,
}

/// <summary>Under what people look for a kind of thing to wear. None for what belongs to the avatar itself, and not to its outfit.</summary>
public enum WearableGroup { None, Tops, Bottoms, Shoes, Accessories }

/// <summary>
/// All that is known of a kind of thing to wear. Who adds one names it, and its slot if that is new, in the lists above and says
/// the rest here.
/// </summary>
/// <param name="Title">What people read.</param>
/// <param name="Icon">Stands beside that, and in place of a picture that isn't there.</param>
/// <param name="Layer">What has more lies over what has less.</param>
/// <param name="Body">The part of the body that carries it. Faces are the same on all bodies, and so is what is worn there or held.</param>
/// <param name="Turn">How far pictures show it from the side, in degrees.</param>
/// <param name="Tilt">How far from above.</param>
/// <param name="IsDesigned">Whether people can design such things. The closet and the galleries of templates list them by their kinds.</param>
public sealed record WearableKind(WardrobeSubcategory Name, WardrobeSlot Slot, WearableGroup Group, string Title, string Icon,
    int Layer, UtilMeshName Body = UtilMeshName.none, float Turn = 0, float Tilt = 0, bool IsDesigned = false)
{
    /// <summary>In the order in which people see them.</summary>
    public static IReadOnlyList<WearableKind> All { get; } =
    [
        new(WardrobeSubcategory.hair, WardrobeSlot.hair, WearableGroup.None, "Hair", "content_cut", 8, UtilMeshName.scalp),
        new(WardrobeSubcategory.eyebrows, WardrobeSlot.eyebrows, WearableGroup.None, "Brows", "visibility", 9),
        new(WardrobeSubcategory.eyelashes, WardrobeSlot.eyelashes, WearableGroup.None, "Lashes", "visibility", 9),
        new(WardrobeSubcategory.facialHair, WardrobeSlot.facialHair, WearableGroup.None, "Facial hair", "content_cut", 9),
        new(WardrobeSubcategory.shirt, WardrobeSlot.shirt, WearableGroup.Tops, "Shirts", "apparel", 6, UtilMeshName.shirt, IsDesigned: true),
        new(WardrobeSubcategory.hoodie, WardrobeSlot.hoodie, WearableGroup.Tops, "Hoodies", "hoodie", 7, UtilMeshName.outerwear, IsDesigned: true),
        new(WardrobeSubcategory.jacket, WardrobeSlot.jacket, WearableGroup.Tops, "Jackets", "jacket", 7, UtilMeshName.outerwear, IsDesigned: true),
        new(WardrobeSubcategory.dress, WardrobeSlot.dress, WearableGroup.Tops, "Dresses", "dress", 6, UtilMeshName.bodysuit, IsDesigned: true),
        new(WardrobeSubcategory.underwearTop, WardrobeSlot.underwearTop, WearableGroup.Tops, "Tank tops", "tank_top", 5, UtilMeshName.shirt, IsDesigned: true),
        new(WardrobeSubcategory.pants, WardrobeSlot.legs, WearableGroup.Bottoms, "Trousers", "trousers", 4, UtilMeshName.pants, IsDesigned: true),
        new(WardrobeSubcategory.shorts, WardrobeSlot.legs, WearableGroup.Bottoms, "Shorts", "trousers", 4, UtilMeshName.pants),
        new(WardrobeSubcategory.skirt, WardrobeSlot.legs, WearableGroup.Bottoms, "Skirts", "skirt", 4, UtilMeshName.skirt, IsDesigned: true),
        new(WardrobeSubcategory.underwearBottom, WardrobeSlot.underwearBottom, WearableGroup.Bottoms, "Underwear", "trousers", 1, UtilMeshName.pants),
        new(WardrobeSubcategory.shoes, WardrobeSlot.shoes, WearableGroup.Shoes, "Shoes", "shoe", 3, UtilMeshName.shoes, Turn: -62, Tilt: 18, IsDesigned: true),
        new(WardrobeSubcategory.socks, WardrobeSlot.socks, WearableGroup.Shoes, "Socks", "steps", 1, Turn: -62, Tilt: 8),
        new(WardrobeSubcategory.hat, WardrobeSlot.hat, WearableGroup.Accessories, "Hats", "child_hat", 9, Turn: -34, Tilt: 10, IsDesigned: true),
        new(WardrobeSubcategory.glasses, WardrobeSlot.glasses, WearableGroup.Accessories, "Glasses", "eyeglasses", 9, Turn: -24, Tilt: 8),
        new(WardrobeSubcategory.earrings, WardrobeSlot.earrings, WearableGroup.Accessories, "Earrings", "diamond", 9, Turn: -58),
        new(WardrobeSubcategory.bag, WardrobeSlot.bag, WearableGroup.Accessories, "Bags", "personal_bag", 10),
        new(WardrobeSubcategory.watch, WardrobeSlot.wrist, WearableGroup.Accessories, "Watches", "watch", 9, UtilMeshName.shirt, Turn: -80),
        new(WardrobeSubcategory.bracelet, WardrobeSlot.wrist, WearableGroup.Accessories, "Bracelets", "watch", 9, UtilMeshName.shirt),
        new(WardrobeSubcategory.mask, WardrobeSlot.mask, WearableGroup.Accessories, "Masks", "domino_mask", 1),
    ];

    public static WearableKind Of(WardrobeSubcategory name) => All.First(kind => kind.Name == name);

    /// <summary>By the beginning of an asset's name, such as "shirt-0001-tee".</summary>
    /// <exception cref="ArgumentException">No kind has such things.</exception>
    public static WearableKind Of(string asset) =>
        All.FirstOrDefault(kind => kind.Name == WardrobeSubcategoryExtensions.FromAssetName(asset))
            ?? throw new ArgumentException($"The name {asset} begins with no kind of thing to wear.", nameof(asset));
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
    public static WardrobeSubcategory FromString(string? wardrobeSubcategoryName) =>
        Names.Parse<WardrobeSubcategory>(wardrobeSubcategoryName, StringComparison.OrdinalIgnoreCase);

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
