using Moxaris.Components.Avatars;
using Moxaris.Engine.Assets;
using Moxaris.Models;
using Moxaris.Stage;

namespace Moxaris.UI.WheelPanelComponents;

/// <summary>One of the wheel's categories. Its name is what people read.</summary>
public sealed class Category : DataAsset
{
    public List<Subcategory> Subcategories { get; init; } = [];

    public Sprite? Icon { get; init; }

    /// <summary>How the avatar is seen meanwhile.</summary>
    public MoxarisVirtualCameraCatalog VirtualCamera { get; init; } = MoxarisVirtualCameraCatalog.FullBodyFocusCamera;
}

/// <summary>One kind of things to choose. People read its name, a word for each capital.</summary>
public sealed class Subcategory : DataAsset
{
    public enum Type
    {
        WardrobeAsset = 0, FaceElement = 1, FacePreset = 2, EyeColor = 3, HairColor = 4, SkinColor = 5, FacialHairColor = 6, EyebrowColor = 7,
        Stickers = 8, Lipstick = 9, Freckles = 10, FaceGems = 11, Eyeshadow = 12, Blush = 13, MakeupColor = 14,
        LeftTopForearmTattoos = 15, LeftTopOuterArmTattoos = 16, RightSideThighTattoos = 17, RightSideAboveTheKneeTattoos = 18,
        LeftSideCalfTattoos = 19, LeftSideBelowKneeTattoos = 20, LowerBackTattoos = 21, LowerStomachTattoos = 22, Invalid = 23,
    }

    public Type SubcategoryType { get; init; }

    /// <summary>Shown when there is nothing else to show of it.</summary>
    public Sprite? Icon { get; init; }

    /// <summary>In place of items whose pictures aren't there.</summary>
    public Sprite? PlaceholderIcon { get; init; }

    /// <summary>The colours that these things can have, if they have any of their own.</summary>
    public Subcategory? ColorSubcategory { get; init; }

    /// <inheritdoc cref="Category.VirtualCamera"/>
    public MoxarisVirtualCameraCatalog VirtualCamera { get; init; }

    /// <summary>Which clothes, where it is about clothes.</summary>
    public WardrobeSubcategory WardrobeSubcategory { get; init; }

    /// <summary>What people look at meanwhile, see <see cref="RevealSubject.Subject"/>. Null for the whole avatar.</summary>
    public string? Subject => SubcategoryType switch
    {
        Type.WardrobeAsset when WardrobeSubcategory is not (WardrobeSubcategory.none or WardrobeSubcategory.all) => WardrobeSubcategory.ToString(),
        Type.FaceElement when Name is not (nameof(BlendShapeType.Eyes) or nameof(BlendShapeType.Brow)) => RevealSubject.Face,
        Type.FaceElement or Type.FacePreset or Type.EyeColor or Type.EyebrowColor or Type.Eyeshadow => RevealSubject.Eyes,
        >= Type.Stickers and <= Type.Blush => RevealSubject.Face,
        >= Type.LeftTopForearmTattoos and <= Type.LowerStomachTattoos => AvatarWheelCategoryCreator.GetTattooSlot(SubcategoryType),
        _ => null,
    };

    /// <summary>Colours have no colours of their own.</summary>
    public bool IsValid() => ColorSubcategory?.ColorSubcategory == null;
}
