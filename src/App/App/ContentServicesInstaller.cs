/*
 * Registers the providers of wardrobe items, colours, face shapes, makeup and tattoos, together
 * with the manager of wardrobe assets. It names no order of its own, so it belongs to the default
 * group of the interface.
 */
using Moxaris.AddressableColorPresets;
using Moxaris.ColorPresetManager;
using Moxaris.ColorPresets;
using Moxaris.FacePresets;
using Moxaris.MakeupPresets;
using Moxaris.TattooPresets;
using Moxaris.WardrobeAssets;

namespace Moxaris.Apps;

/// <summary>What the customisation wheel offers. It ends with the services, and what it loaded goes with it.</summary>
public sealed class ContentServicesInstaller : IMoxarisInstaller
{
    public void Install(MoxarisContainerBuilder builder)
    {
        builder.Register<MoxarisCmsUgcWardrobeAssetProvider>().As<IUgcWardrobeAssetProvider>();
        // This one and the next are registered by class, not by an interface, so whoever needs
        // them has to name the class.
        builder.Register<WardrobeAssetsFromAddressablesProvider>();
        builder.Register<MoxarisCmsWardrobeAssetProvider>();
        builder.Register<AddressableColorPresetFromCmsProvider>().As<IColorPresetProvider>();
        builder.Register<FaceBlendshapesAddressableFromCmsProvider>().As<IFaceBlendShapesProvider>();
        builder.Register<AddressableMakeupPresetProvider>().As<IMakeupPresetsProvider>();
        builder.Register<AddressableTattooPresetProvider>().As<ITattooPresetsProvider>();
        builder.Register<WardrobeAssetManager>();
    }
}
