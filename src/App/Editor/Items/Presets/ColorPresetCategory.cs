using Moxaris.Models;

namespace Moxaris.ColorPresetManager;

/// <summary>What there are ready-made colours for.</summary>
public enum ColorPresetCategory { EyeColor = 0, EyeBrowColor = 1, FacialHairColor = 2, SkinColorIcon = 3, HairColor = 4, SkinColor = 5, MakeupColor = 6 }

public static class ColorPresetCategoryExtensions
{
    /// <summary>The records of the same name. Make-up has records of its own.</summary>
    public static AvatarDnaAssetType ToDnaAssetType(this ColorPresetCategory category) => category < ColorPresetCategory.MakeupColor
        ? Enum.Parse<AvatarDnaAssetType>(category.ToString()) : throw new ArgumentOutOfRangeException(nameof(category));
}
