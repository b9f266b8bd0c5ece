using Moxaris.Assets;
using Moxaris.Characters;
using Moxaris.Models;

namespace Moxaris.Components.Avatars;

/// <summary>
/// Where the content has a surface on its own, wearables show it in place of theirs of the same name. When nobody who loaded
/// a wearable holds it any more, it has its own surface again.
/// </summary>
internal sealed class SharedSurfaces(IAssetsService assetsService)
{
    private readonly Dictionary<EngineObject, (PackageMaterial Own, int Users)> replaced = [];

    /// <summary>Takes over the reference, and gives one that keeps the surfaces as well.</summary>
    public async Task<Ref<AssetContainer>> UpdateBodyMaterialsAsync(Ref<AssetContainer> container)
    {
        var surfaces = new List<Ref>();
        try
        {
            foreach (var slot in container.Item!.Slots) await Replace(slot, slot.Material, surface => slot.Material = surface);
            foreach (var overlay in container.Item!.Overlays) await Replace(overlay, overlay.Material, surface => overlay.Material = surface);
        }
        catch (Exception exception)
        {
            CrashReporter.LogError(
                $"{nameof(StaticWearableLoader)}'s {nameof(UpdateBodyMaterialsAsync)} couldn't update body materials with exception: {exception}.");
        }
        return surfaces.Count == 0 ? container : CreateRef.FromDependentResource(container.Item!, [(Ref)container, .. surfaces]);

        async Task Replace(EngineObject part, PackageMaterial shown, Action<PackageMaterial> show)
        {
            if (string.IsNullOrEmpty(shown.Name)
                || await assetsService.LoadResourceLocationsAsync(shown.Name, typeof(PackageMaterial)) is not [{ } location, ..]) return;
            var loaded = await assetsService.LoadAssetAsync<PackageMaterial>(location);
            if (loaded.Item is not { } surface) return;
            var (own, users) = replaced.GetValueOrDefault(part, (shown, 0));
            replaced[part] = (own, users + 1);
            show(surface);
            surfaces.Add(CreateRef.FromAny(surface, _ =>
            {
                users = replaced[part].Users - 1;
                if (users > 0)
                {
                    replaced[part] = (own, users);
                }
                else
                {
                    replaced.Remove(part);
                    show(own);
                }
                loaded.Dispose();
            }));
        }
    }
}
