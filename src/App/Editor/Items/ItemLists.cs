using Moxaris.Components.Avatars.Context;
using Moxaris.UiDataProviders.BlendShapes;
using Moxaris.UiDataProviders.ColorPresets;
using Moxaris.UiDataProviders.Drafts;
using Moxaris.UiDataProviders.ImageLibrary;
using Moxaris.UiDataProviders.Makeup;
using Moxaris.UiDataProviders.Outfits;
using Moxaris.UiDataProviders.Patterns;
using Moxaris.UiDataProviders.Tattoos;
using Moxaris.UiDataProviders.UgcColors;

namespace Moxaris.UiDataProviders;

/// <summary>Lists what the editors offer before somebody opens one.</summary>
public static class ItemLists
{
    private static readonly Func<Task>[] all =
    [
        () => Prepare<ICustomPatternService>(patterns => patterns.InitializeAsync()),
        () => Prepare<IUserOutfitUiDataProvider>(PrepareAsync),
        List<HairColorUiData>, List<SkinColorUiData>, List<ColorPresetUiData>, List<MakeupUiData>, List<TattooUiData>, List<PatternUiData>,
        List<FacePresetUiData>, List<BlendShapeUiData>, List<UgcTemplateOutfitAssetUiData>,
        List<UgcSplitElementAssetUiData>, List<DraftUiData>, List<ImageLibraryUiData>,
    ];

    /// <summary>One after the other, so that their work doesn't meet in one frame. What fails is reported, and asked for again by whoever needs it.</summary>
    public static async Task PrepareAsync(CancellationToken stop)
    {
        foreach (var prepare in all)
        {
            await Task.Yield();
            stop.ThrowIfCancellationRequested();
            await prepare();
        }
    }

    // What makes an item is compiled with the first one. The last in the list are ready-made, and come from this device.
    private static async Task PrepareAsync(IUserOutfitUiDataProvider outfits)
    {
        if (await outfits.GetAllIdsAsync() is [.., var last]) (await outfits.GetDataAsync(last)).Dispose();
    }

    private static Task List<TItem>() where TItem : IAssetUiData => Prepare<IAssetUiDataProvider<TItem>>(items => items.InitializeAsync());

    private static Task Prepare<T>(Func<T, Task> prepare) where T : class => CrashReporter.GuardAsync(() => prepare(ServiceManager.Need<T>()));
}
