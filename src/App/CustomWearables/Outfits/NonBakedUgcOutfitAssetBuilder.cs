using Moxaris.Characters;
using Moxaris.Components.Avatars;

namespace Moxaris.CustomWearables.Outfits;

/// <summary>Builds designs piece by piece, so that who changes one builds only what is new.</summary>
public sealed class NonBakedUgcOutfitAssetBuilder(IAssetLoader<UgcTemplateAsset> templateLoader,
    IAssetLoader<UgcElementAsset> elementLoader, IPluroMaterialBuilder pluroMaterialBuilder)
{
    /// <inheritdoc cref="OutfitAssetElement.BuildAsync"/>
    public Task<OutfitAssetElement?> BuildElementAsync(string? elementId, string? materialVersion) =>
        OutfitAssetElement.BuildAsync(elementLoader, pluroMaterialBuilder, elementId, materialVersion);

    /// <summary>A garment of elements, which stay the caller's. Its id is the template's. Empty when there is no such template.</summary>
    public async Task<Ref<OutfitAsset>> BuildOutfitAssetAsync(string templateId, string? species, IReadOnlyList<OutfitAssetElement> elements)
    {
        var templateRef = await templateLoader.LoadAsync(templateId, AssetLod.Mid);
        if (templateRef.Item is not { } template) return default;
        var recipe = LodUgcOutfitAssetBuilder.BuildBodyWardrobeRecipe(template, species,
            elements.SelectMany(element => element.Slots).Select(slot => new RecipeEntry(slot.Name, [])));
        recipe.Name = $"uh_{template.Id}_previewRecipe";
        var metadata = new OutfitAssetMetadata(null, null)
        {
            Id = template.Id,
            Slot = template.Data.Slot,
            Subcategory = template.Data.Subcategory,
            Type = OutfitAssetType.Ugc,
            CollisionData = template.Data.CollisionData,
        };
        return CreateRef.FromDisposable(new OutfitAsset(AssetLod.Mid, metadata, recipe, [.. elements.SelectMany(element => element.Slots)], [],
            [.. template.ComponentCreators, .. elements.SelectMany(element => element.ComponentCreators)], templateRef) { IsBeingDesigned = true });
    }
}
