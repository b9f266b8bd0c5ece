/*
 * Describes the wheel's categories and their subcategories with names, icons and cameras; no items
 * are loaded here. The public Make writes out the avatar category by hand and derives the clothing
 * categories from WearableKind.All. Of serves what is not clothing and the Clothes overloads what
 * is, and they all end in the private Make, which fills in one Subcategory. Nothing is kept
 * between calls.
 */
using Moxaris.Models;
using Moxaris.Stage;
using static Moxaris.Stage.MoxarisVirtualCameraCatalog;
using Kind = Moxaris.UI.WheelPanelComponents.Subcategory.Type;

namespace Moxaris.UI.WheelPanelComponents;

/// <summary>What the wheel offers, in its order.</summary>
public static class WheelContents
{
    /// <summary>
    /// Builds new objects on each call. The makeup colours share the kind MakeupColor and are told
    /// apart by name: Lipstick gets LipstickColor, Blush gets BlushColor.
    /// </summary>
    public static List<Category> Make() =>
    [
        new()
        {
            Name = "Avatar",
            Icon = Icon.ToSprite("mood"),
            Subcategories =
            [
                Of("SkinColor", Kind.SkinColor, FullBodyFocusCamera),
                Of("Face", Kind.FacePreset, HeadFrontFocusCamera),
                // The wheel finds the shapes of these by their names.
                .. new[] { BlendShapeType.Eyes, BlendShapeType.Brow, BlendShapeType.Nose, BlendShapeType.Lips, BlendShapeType.Jaw }
                    .Select(area => Of(area.ToString(), Kind.FaceElement, HeadFrontFocusCamera)),
                Of("EyeColor", Kind.EyeColor, HeadFrontFocusCamera),
                Of("EyebrowColor", Kind.EyebrowColor, HeadFrontFocusCamera),
                Clothes(WardrobeSubcategory.hair, colors: Of("HairColor", Kind.HairColor, HeadFrontFocusCamera)),
                Clothes(WardrobeSubcategory.facialHair, colors: Of("FacialHairColor", Kind.FacialHairColor, HeadFrontFocusCamera)),
                Clothes(WardrobeSubcategory.eyelashes),
                Of("Stickers", Kind.Stickers, HeadFrontFocusCamera),
                .. new[] { Kind.Lipstick, Kind.Eyeshadow, Kind.Blush, Kind.Freckles, Kind.FaceGems }
                    .Select(kind => Of(kind.ToString(), kind, HeadFrontFocusCamera, Of(kind + "Color", Kind.MakeupColor, HeadFrontFocusCamera))),
                Of("Forearm", Kind.LeftTopForearmTattoos, LeftTopForearmFocusCamera),
                Of("OuterArm", Kind.LeftTopOuterArmTattoos, LeftTopOuterArmFocusCamera),
                Of("Thigh", Kind.RightSideThighTattoos, RightSideThighFocusCamera),
                Of("AboveKnee", Kind.RightSideAboveTheKneeTattoos, RightSideAboveTheKneeFocusCamera),
                Of("Calf", Kind.LeftSideCalfTattoos, LeftSideCalfFocusCamera),
                Of("BelowKnee", Kind.LeftSideBelowKneeTattoos, LeftSideBelowKneeFocusCamera),
                Of("Back", Kind.LowerBackTattoos, LowerBackFocusCamera),
                Of("Stomach", Kind.LowerStomachTattoos, LowerStomachFocusCamera),
            ],
        },
        Clothes(WearableGroup.Tops), Clothes(WearableGroup.Bottoms), Clothes(WearableGroup.Shoes), Clothes(WearableGroup.Accessories),
    ];

    /// <summary>
    /// The icon follows from the kind alone, so the five face areas, which are all FaceElement,
    /// share "mood".
    /// </summary>
    private static Subcategory Of(string name, Kind kind, MoxarisVirtualCameraCatalog view, Subcategory? colors = null) =>
        Make(name, kind, WardrobeSubcategory.none, IconOf(kind), view, colors);

    private static Category Clothes(WearableGroup group)
    {
        // Keeps the order of WearableKind.All, which so becomes the order of the subcategories.
        // The group needs at least one kind: the category borrows the icon of the first, and an
        // empty list would throw there.
        var kinds = WearableKind.All.Where(kind => kind.Group == group).ToList();
        return new() { Name = group.ToString(), Icon = Icon.ToSprite(kinds[0].Icon), Subcategories = [.. kinds.Select(kind => Clothes(kind.Name))] };
    }

    private static Subcategory Clothes(WardrobeSubcategory name, Subcategory? colors = null)
    {
        var kind = WearableKind.Of(name);
        // A close view of its own goes first; only when CloseView gives null does the group
        // decide.
        return Make(kind.Title, Kind.WardrobeAsset, name, Icon.ToSprite(kind.Icon), name.CloseView() ?? ViewOf(kind), colors);
    }

    /// <summary>
    /// A dress fails the guard of the first arm and falls through to the full body, as shoes and
    /// accessories do. Any other top gets the upper body.
    /// </summary>
    private static MoxarisVirtualCameraCatalog ViewOf(WearableKind kind) => kind.Group switch
    {
        WearableGroup.Tops when kind.Name != WardrobeSubcategory.dress => UpperBodyFocusCamera,
        WearableGroup.Bottoms => LowerBodyFocusCamera,
        _ => FullBodyFocusCamera,
    };

    /// <summary>
    /// The one icon serves as placeholder too.
    /// </summary>
    private static Subcategory Make(string name, Kind kind, WardrobeSubcategory clothes,
        Sprite icon, MoxarisVirtualCameraCatalog view, Subcategory? colors) => new()
        {
            Name = name, SubcategoryType = kind, WardrobeSubcategory = clothes, Icon = icon,
            PlaceholderIcon = icon, VirtualCamera = view, ColorSubcategory = colors,
        };

    /// <summary>
    /// The tattoos are matched as a range, so this rests on the order in which the enum declares
    /// its kinds: one put between the two ends gets "local_florist" as well. A kind that no arm
    /// names gets "palette".
    /// </summary>
    private static Sprite IconOf(Kind kind) => Icon.ToSprite(kind switch
    {
        Kind.FacePreset or Kind.FaceElement => "mood",
        Kind.Stickers => "sticker",
        Kind.Lipstick => "lips",
        Kind.Freckles => "grain",
        Kind.FaceGems => "diamond",
        Kind.Eyeshadow => "visibility",
        Kind.Blush => "face_retouching_natural",
        >= Kind.LeftTopForearmTattoos and <= Kind.LowerStomachTattoos => "local_florist",
        _ => "palette",
    });
}
