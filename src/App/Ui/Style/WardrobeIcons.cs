/*
 * Maps a wardrobe subcategory to an icon name and has Icon.ToSprite turn that name into the
 * sprite.
 */
using Moxaris.Models;

namespace Moxaris.UI;

/// <summary>What stands for a kind of things to wear beside its name, and in place of a picture that isn't there.</summary>
public static class WardrobeIcons
{
    /// <summary>
    /// Hoodie, jacket, dress and skirt use their own enum name as the icon name, so dress asks for
    /// "dress", and renaming one of these members changes the icon it asks for. A kind without an
    /// arm gets "checkroom" instead of an exception.
    /// </summary>
    public static Sprite Of(WardrobeSubcategory kind) => Icon.ToSprite(kind switch
    {
        WardrobeSubcategory.hair or WardrobeSubcategory.facialHair => "content_cut",
        WardrobeSubcategory.eyebrows or WardrobeSubcategory.eyelashes => "visibility",
        WardrobeSubcategory.shirt => "apparel",
        WardrobeSubcategory.underwearTop => "tank_top",
        WardrobeSubcategory.hoodie or WardrobeSubcategory.jacket or WardrobeSubcategory.dress or WardrobeSubcategory.skirt => kind.ToString(),
        WardrobeSubcategory.pants or WardrobeSubcategory.shorts or WardrobeSubcategory.underwearBottom => "trousers",
        WardrobeSubcategory.shoes => "shoe",
        WardrobeSubcategory.socks => "steps",
        WardrobeSubcategory.bag => "personal_bag",
        WardrobeSubcategory.bracelet or WardrobeSubcategory.watch => "watch",
        WardrobeSubcategory.earrings => "diamond",
        WardrobeSubcategory.glasses => "eyeglasses",
        WardrobeSubcategory.hat => "child_hat",
        WardrobeSubcategory.mask => "domino_mask",
        _ => "checkroom",
    });
}
