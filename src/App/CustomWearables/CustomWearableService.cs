/*
 * Gathers the services for designing clothes behind one interface, so that callers need a single
 * dependency. The class hands out what its constructor got and makes only the provider of element
 * pictures itself. Validator is answered by the interface with a cast of Templates, so a template
 * service that isn't an ITemplateValidator too fails there with an InvalidCastException.
 */
using Moxaris.Assets;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Assets;

namespace Moxaris.CustomWearables.Service;

/// <summary>All that designing clothes needs.</summary>
public interface ICustomWearableService
{
    ITemplateService Templates { get; }

    /// <summary>Has designs keep to their templates, which come from the same service.</summary>
    ITemplateValidator Validator => (ITemplateValidator)Templates;

    IStyleAssetsService StyleAssets { get; }

    IWearableRenderer Renderer { get; }

    IPluroMaterialBuilder PluroMaterialBuilder { get; }

    /// <summary>Pictures of elements, by the ids of these.</summary>
    IAssetsProvider<Texture> ElementThumbnailsProvider { get; }
}

/// <inheritdoc/>
public sealed class CustomWearableService(
    ITemplateService templateService, IStyleAssetsService styleAssets, IWearableRenderer wearableRenderer,
    IPluroMaterialBuilder pluroMaterialBuilder, IAssetsService assetsService) : ICustomWearableService
{
    public ITemplateService Templates => templateService;

    public IStyleAssetsService StyleAssets => styleAssets;

    public IWearableRenderer Renderer => wearableRenderer;

    public IPluroMaterialBuilder PluroMaterialBuilder => pluroMaterialBuilder;

    public IAssetsProvider<Texture> ElementThumbnailsProvider { get; } = new ElementThumbnails(assetsService);

    private sealed class ElementThumbnails(IAssetsService assetsService)
        : LabeledAssetsProvider<Texture>(assetsService, ["thumbnail", "unified"], MergingMode.Intersection)
    {
        /// <summary>
        /// Callers pass the bare id of an element, and the suffix is added here: "hat" is looked up
        /// as "hat_thumbnail".
        /// </summary>
        public override Task<IResourceLocation?> LoadResourceLocationAsync(object key) => base.LoadResourceLocationAsync(key + "_thumbnail");
    }
}
