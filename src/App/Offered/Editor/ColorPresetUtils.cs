/*
 * Groups colour categories into fixed lists of names, each made once when the class is first used.
 * The texts are the enum members' own names, so renaming a member changes what is looked up by
 * them.
 */
using Moxaris.ColorPresetManager;
using Moxaris.MakeupPresets;

namespace Moxaris.UiDataProviders.ColorPresets;

/// <summary>The categories of colours that belong together.</summary>
public static class ColorPresetUtils
{
    public static IReadOnlyList<string> DnaColorCategories { get; } =
        Names(ColorPresetCategory.EyeColor, ColorPresetCategory.EyeBrowColor, ColorPresetCategory.FacialHairColor, ColorPresetCategory.HairColor);

    /// <summary>
    /// Takes in the whole enum, so a new makeup category joins by itself, while the other lists
    /// name their members one by one.
    /// </summary>
    public static IReadOnlyList<string> MakeupColorCategories { get; } = Enum.GetNames<MakeupPresetCategory>();

    public static IReadOnlyList<string> SkinColorCategories { get; } = Names(ColorPresetCategory.SkinColor, ColorPresetCategory.SkinColorIcon);

    private static string[] Names(params ColorPresetCategory[] categories) => [.. categories.Select(category => category.ToString())];
}
