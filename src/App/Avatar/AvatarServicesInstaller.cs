using Moxaris.Assets;
using Moxaris.CustomWearables.Outfits;

namespace Moxaris.Components.Avatars;

/// <summary>The user's avatar, and what makes avatars live.</summary>
public sealed class AvatarServicesInstaller : IMoxarisInstaller, IMoxarisInitializer
{
    public int OperationOrder => DefaultInstallationGroups.DefaultServices;

    public void Install(MoxarisContainerBuilder builder) => builder.Register<AvatarService>().As<IAvatarService>();

    public Task Initialize()
    {
        var assets = ServiceManager.GetService<IAssetsService>(this)!;
        DefaultAvatarsContext.Instance = AvatarsContextFactory.CreateContext(
            assets,
            ServiceManager.Get<HairColorService>() is { } hairColors ? new AvatarUgcMaterialLoader(hairColors, assets) : null,
            ServiceManager.Get<SkinColorService>() is { } skinColors ? new AvatarUgcSkinColorLoader(skinColors) : null,
            ServiceManager.Get<IPluroMaterialBuilder>(),
            ServiceManager.Get<IUgcWearableDefinitionService>());
        return Task.CompletedTask;
    }
}
