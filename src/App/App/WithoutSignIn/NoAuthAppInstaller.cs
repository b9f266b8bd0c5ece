using Moxaris.Assets;
using Moxaris.Closet;
using Moxaris.CMS.Service.Animation;
using Moxaris.CMS.Service.Scenes;
using Moxaris.Components.Avatars;
using Moxaris.Components.Shaders;
using Moxaris.Components.Ugc.CustomPattern;
using Moxaris.Content;
using Moxaris.CustomWearables.Styles;
using Moxaris.Looks;
using Moxaris.UiDataProviders;
using Moxaris.Stage;
using Moxaris.UiDataProviders.Base;
using Moxaris.UiDataProviders.BlendShapes;
using Moxaris.UiDataProviders.ColorPresets;
using Moxaris.UiDataProviders.Install;
using Moxaris.UiDataProviders.Makeup;
using Moxaris.UiDataProviders.Outfits;
using Moxaris.UiDataProviders.Tattoos;
using Moxaris.UiDataProviders.UgcColors;

namespace Moxaris.Apps.WithoutSignIn;

/// <summary>
/// Starts what the editors need for somebody who has no account. What they make stays on this device; the content comes
/// from the tables in which people edit it.
/// </summary>
public sealed class NoAuthAppInstaller
{
    /// <summary>What the flags say without a network.</summary>
    public FeatureConfig? FeatureConfig { get; init; } = AppSettings.Features;

    /// <summary>For hair colours that people mix. Null for that of the app.</summary>
    public MoxarisShaderInfo? CustomHairShader { get; init; }

    /// <summary>A stage that isn't known to the services yet.</summary>
    public LooksDependencies? LooksDependencies { get; init; }

    public async Task InstallAsync()
    {
        AvatarResources.Register();
        LooksViewFactory.Register();
        CustomInstrumentationManager.Initialize([]);
        ServiceManager.RegisterSelf(AppSettings.Experiments);
        if (FeatureConfig != null) ServiceManager.RegisterSelf(FeatureConfig);
        if (LooksDependencies != null)
        {
            ServiceManager.RegisterSelf(LooksDependencies);
            ServiceManager.RegisterSelf(LooksDependencies.VirtualCameraService);
            ServiceManager.RegisterSelf(LooksDependencies.VirtualCameraService.CameraController);
            ServiceManager.RegisterSelf(LooksDependencies.VirtualCameraService.AnimationCameraController);
        }
        await ServiceManager.InitializeAppAsync(
            [
                new NoAuthAccountServicesInstaller(),
                new NoAuthAvatarServicesInstaller(),
                new NoAuthContentServicesInstaller(),
                new NoAuthLooksServicesInstaller(),
                new NoAuthUserDataServicesInstaller(CustomHairShader),
                new MobileServicesInstaller(),
                new CoreServicesInstaller(),
            ],
            overrideSettings: new()
            {
                ResolverSettingsList =
                [
                    new() { ResolverInstance = new AddressableServicesInstaller { HoldsUpOthers = true } },
                    .. Replaced.Select(installer =>
                        new ResolverSettings { ResolverInstance = installer, IsInstallerEnabled = false, IsInitializerEnabled = false }),
                ],
            });
    }

    /// <summary>Reads what the pickers list, once <see cref="InstallAsync"/> has ended.</summary>
    public Task InitializeServicesAsync() => Task.WhenAll(
        Get<HairColorService>().InitializeAsync(),
        Get<SkinColorService>().InitializeAsync(),
        List<HairColorUiData>(),
        List<SkinColorUiData>(),
        Get<IUserOutfitUiDataProvider>().InitializeAsync(),
        List<UgcTemplateOutfitAssetUiData>(),
        List<MakeupUiData>(),
        List<TattooUiData>(),
        List<FacePresetUiData>(),
        List<BlendShapeUiData>(),
        List<ColorPresetUiData>(),
        List<UgcSplitElementAssetUiData>());

    /// <summary>They need an account, or the tables that only those with one may ask. Others do their work here.</summary>
    private static IMoxarisInstaller[] Replaced =>
    [
        new AccountServicesInstaller(),
        new AvatarServiceInstaller(),
        new AvatarCmsInstaller(),
        new SceneCmsInstaller(),
        new AnimationCmsInstaller(),
        new UiDataProvidersInstaller(),
        new LooksServicesInstaller(),
        new ClosetServiceInstaller(),
        new WearableServiceInstaller(),
        new StyleServiceInstaller(),
        new CustomPatternServiceInstaller(),
        new CustomHairColorServiceInstaller(),
        new CustomSkinServiceInstaller(),
    ];

    private Task List<TItem>() where TItem : IAssetUiData => Get<IAssetUiDataProvider<TItem>>().InitializeAsync();

    private T Get<T>() where T : class => ServiceManager.Need<T>(this);
}
