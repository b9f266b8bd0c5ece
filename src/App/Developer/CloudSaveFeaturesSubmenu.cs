/*
 * Offers a developer a choice of cloud features to clear, and buttons that fill the account with
 * random colours. The buttons hand a store function to Add, which runs it up to ten times and then
 * reloads the provider of that kind of colour.
 */
using Moxaris.Components.Avatars;
using Moxaris.Services.Model;
using Moxaris.UiDataProviders;
using Moxaris.UiDataProviders.Base;
using Moxaris.UiDataProviders.UgcColors;

namespace Moxaris.Developer;

/// <summary>What the user keeps in the cloud.</summary>
public sealed class CloudSaveFeaturesSubmenu : Submenu
{
    private const int Added = 10;

    /// <summary>What shall be deleted.</summary>
    [EnumToggleGroup("Clear Cloud", 2,
        hasConfirmationButton: true, confirmationButtonRestartsTheApp: true, buttonSetText: "Reset", buttonResetText: "Apply", valuesToIgnore: "NONE")]
    public Dictionary<GameFeature.GameFeatureTypeEnum, bool> CloudSaveFeatures =
        Enum.GetValues<GameFeature.GameFeatureTypeEnum>().ToDictionary(feature => feature, _ => false);

    /// <summary>
    /// Computed anew on each read, so each part of a hair colour gets its own.
    /// </summary>
    private static Color AnyColor => Color.FromHsv(Random.Shared.NextSingle(), Random.Shared.NextSingle(), Random.Shared.NextSingle());

    [Button("Add 10", "Add Custom Skin", 3)]
    private Task<string> AddSkin()
    {
        var colors = ServiceManager.Need<SkinColorService>();
        return Add<SkinColorUiData>(async () => await colors.CreateOrUpdateCustomSkin(new() { BaseColor = AnyColor }) != null);
    }

    [Button("Add 10", "Add Custom Hair", 4)]
    private Task<string> AddCustomHair()
    {
        var colors = ServiceManager.Need<HairColorService>();
        return Add<HairColorUiData>(async () =>
            await colors.CreateOrUpdateCustomHair(new() { ColorBase = AnyColor, ColorR = AnyColor, ColorG = AnyColor, ColorB = AnyColor }) != null);
    }

    private static async Task<string> Add<T>(Func<Task<bool>> store) where T : IAssetUiData
    {
        // One at a time, so that i is the number already stored when one fails: if the fourth is
        // refused, i is 3 and the message says so.
        for (var i = 0; i < Added; i++)
            if (!await store()) throw new MenuException($"{i} colours were added, then no more. Are own colours switched on?");
        // Reached only when all ten were stored; after a failure nothing is reloaded here.
        await ServiceManager.Need<IAssetUiDataProvider<T>>().ReloadAsync();
        return $"{Added} colours were added.";
    }
}
