/*
 * Registers the providers behind the pickers and makes them forget their lists when the account or
 * the closet changes. Add registers each provider under its contract and under its own class:
 * pickers can ask for the contract, while the change handlers here look providers up by class to
 * call Forget. Initialize attaches those handlers. The second installer uses the same Add for
 * drafts, scenes and animations, and its drafts are forgotten by the first one's account handler.
 */
using Moxaris.Accounts;
using Moxaris.Closet;
using Moxaris.UiDataProviders.Animations;
using Moxaris.UiDataProviders.BlendShapes;
using Moxaris.UiDataProviders.ColorPresets;
using Moxaris.UiDataProviders.Drafts;
using Moxaris.UiDataProviders.ImageLibrary;
using Moxaris.UiDataProviders.Makeup;
using Moxaris.UiDataProviders.Outfits;
using Moxaris.UiDataProviders.Patterns;
using Moxaris.UiDataProviders.Scenes;
using Moxaris.UiDataProviders.Tattoos;
using Moxaris.UiDataProviders.UgcColors;
using Moxaris.WardrobeAssets;

namespace Moxaris.UiDataProviders.Install;

/// <summary>What the pickers of the editors and of the closet show. Each provider is found by its items, or by its class.</summary>
[AutoResolve(10)]
public sealed class UiDataProvidersInstaller : IMoxarisInstaller, IMoxarisInitializer
{
    /// <summary>
    /// The flag is asked at each use, so installing and a later closet change each see its value at
    /// that moment.
    /// </summary>
    private static bool HasRewards => FeatureManager.IsOn(SharedFeatureFlags.UnlockablesMiniScope);

    /// <summary>
    /// Hands the flag over as a parameter, so that InstallProviders itself doesn't depend on the
    /// feature manager.
    /// </summary>
    public void Install(MoxarisContainerBuilder builder) => InstallProviders(builder, HasRewards);

    /// <param name="hasRewards">Without them, the others do without their provider.</param>
    internal static void InstallProviders(MoxarisContainerBuilder builder, bool hasRewards)
    {
        Add<UgcWearableOutfitUiDataProvider, IAssetUiDataProvider<UgcWearableOutfitAssetUiData>>(builder);
        Add<NFTPresetOutfitAssetUiDataProvider, INFTPresetOutfitAssetUiDataProvider>(builder);
        Add<PresetOutfitAssetUiDataProvider, IPresetOutfitAssetUiDataProvider>(builder);
        // When rewards are off, neither the contract nor the class is registered, so whoever uses
        // this provider has to manage without it.
        if (hasRewards) Add<UserUnlockablesUiDataProvider, IUserUnlockablesUiDataProvider>(builder);
        Add<UserOutfitUiDataProvider, IUserOutfitUiDataProvider>(builder);
        Add<UserClosetUiDataProvider, IUserClosetUiDataProvider>(builder);
        Add<MakeupUiDataProvider, IAssetUiDataProvider<MakeupUiData>>(builder);
        Add<PatternUiDataProviderFromAssetService, IAssetUiDataProvider<PatternUiData>>(builder);
        Add<TattooUiDataProvider, IAssetUiDataProvider<TattooUiData>>(builder);
        Add<FacePresetUiDataProvider, IAssetUiDataProvider<FacePresetUiData>>(builder);
        Add<BlendShapeUiDataProvider, IAssetUiDataProvider<BlendShapeUiData>>(builder);
        Add<ColorPresetUiDataProvider, IAssetUiDataProvider<ColorPresetUiData>>(builder);
        Add<UgcTemplateOutfitAssetUiDataProvider, IAssetUiDataProvider<UgcTemplateOutfitAssetUiData>>(builder);
        Add<UgcSplitElementAssetUiDataProvider, IAssetUiDataProvider<UgcSplitElementAssetUiData>>(builder);
        Add<HairColorUiDataProvider, IAssetUiDataProvider<HairColorUiData>>(builder);
        Add<SkinColorUiDataProvider, IAssetUiDataProvider<SkinColorUiData>>(builder);
        Add<ImageLibraryUiDataProvider, IAssetUiDataProvider<ImageLibraryUiData>>(builder);
    }

    public Task Initialize()
    {
        // Closet and account are followed separately: a closet change concerns the lists of
        // clothes, a change of user the mixed colours and the drafts.
        FollowCloset();
        ServiceManager.Need<IAccountService>().UserChanged += () =>
        {
            // A provider that TryGet doesn't find is passed over. This matters for the drafts,
            // which the other installer registers.
            ServiceManager.TryGet<HairColorUiDataProvider>()?.Forget();
            ServiceManager.TryGet<SkinColorUiDataProvider>()?.Forget();
            ServiceManager.TryGet<DraftUiDataProvider>()?.Forget();
        };
        return Task.CompletedTask;
    }

    /// <summary>Clothes are listed anew once the user has others.</summary>
    internal static void FollowCloset() => ServiceManager.Need<IClosetService>().Changed += () =>
    {
        // These are looked up by class, not by contract, which works because Add also registers
        // the class. A new provider whose list depends on the closet needs its own line here, or
        // it keeps showing the former clothes.
        ServiceManager.TryGet<PresetOutfitAssetUiDataProvider>()?.Forget();
        ServiceManager.TryGet<NFTPresetOutfitAssetUiDataProvider>()?.Forget();
        // Asked again because the provider is registered only when rewards are on.
        if (HasRewards) ServiceManager.TryGet<UserUnlockablesUiDataProvider>()?.Forget();
        ServiceManager.TryGet<UgcWearableOutfitUiDataProvider>()?.Forget();
        ServiceManager.TryGet<UgcTemplateOutfitAssetUiDataProvider>()?.Forget();
        // This one feeds the customisation wheel and isn't registered here. Its Forget only clears
        // the version it remembers, so the clothes are listed again when somebody next asks.
        ServiceManager.TryGet<WardrobeAssetManager>()?.Forget();
    };

    /// <summary>
    /// One registration answers to both the contract and the class. Without AsSelf the lookups by
    /// class in the change handlers would find nothing, and the lists would stay old without any
    /// error. The constraint lets the compiler refuse a provider that doesn't implement its
    /// contract.
    /// </summary>
    internal static void Add<TProvider, TContract>(MoxarisContainerBuilder builder)
        where TProvider : class, TContract => builder.Register<TProvider>().As<TContract>().AsSelf();
}

/// <summary>What the pickers of the look creation show.</summary>
[AutoResolve(9)]
public sealed class LookUiDataProvidersInstaller : IMoxarisInstaller
{
    /// <summary>
    /// The drafts must go through Add like the others, since the account handler finds them by
    /// their class.
    /// </summary>
    public void Install(MoxarisContainerBuilder builder)
    {
        UiDataProvidersInstaller.Add<DraftUiDataProvider, IAssetUiDataProvider<DraftUiData>>(builder);
        UiDataProvidersInstaller.Add<SceneUiDataProvider, IAssetUiDataProvider<SceneUiData>>(builder);
        UiDataProvidersInstaller.Add<AnimationUiDataProviderFromAssetService, IAssetUiDataProvider<AnimationUiData>>(builder);
    }
}
