using Moxaris.Components.Avatars;

namespace Moxaris.Apps;

/// <summary>Makes avatars live.</summary>
public sealed class AvatarServicesInitializer : IMoxarisInitializer
{
    public async Task Initialize()
    {
        // It needs a good part of all services, and what starts beside it waits for others. So they are made in frames of their own.
        await Waits.NextFrame();
        ServiceManager.TryGet<HairColorService>();
        await Waits.NextFrame();
        ServiceManager.TryGet<IPluroMaterialBuilder>();
        await Waits.NextFrame();
        DefaultAvatarsContext.Instance = AvatarsContextFactory.CreateContextOfServices();
    }
}
