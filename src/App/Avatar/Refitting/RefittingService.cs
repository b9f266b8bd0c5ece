/*
 * Adds to the meshes of a wearable a blend shape for a body variation, computed from the movement
 * of the body part that carries it. A request first joins one for the same asset and variation if
 * that is still running. Otherwise it picks the meshes that lack the shape, finds the body part,
 * waits for AvatarBodyDeformation to load and computes the meshes side by side. Failures are
 * logged and leave the remaining meshes as they are.
 */
using Moxaris.Characters;
using Moxaris.Models;

namespace Moxaris.Components.Avatars;

/// <summary>
/// The catalogue's wearables bring exact shapes for the body variations. Those that don't, such as what people design, get
/// theirs here, from how the skin below them moves.
/// </summary>
public sealed class RefittingService(IUtilityVectorService utilityVectorService) : IRefittingService
{
    private readonly AvatarBodyDeformation bodyDeformation = new(utilityVectorService);
    /// <summary>
    /// Only fits that are still under way. Finished ones are recognised by the blend shape on the
    /// mesh instead.
    /// </summary>
    private readonly Dictionary<(OutfitAsset Asset, string BodyVariation), Task> running = [];

    public Task LoadAllVectorsAsync() => bodyDeformation.LoadBodyDeformVectorsAsync();

    public Task WaitUntilReadyAsync() => bodyDeformation.LoadBodyDeformVectorsAsync();

    /// <summary>
    /// For "male" this gives "refitting.male". The name is also the mark by which a fitted mesh is
    /// recognised, so whoever applies the shape must get it from here.
    /// </summary>
    public string GetBodyVariationBlendShapeName(string? bodyVariation) => "refitting." + bodyVariation;

    public async Task AddBodyVariationBlendShapeAsync(OutfitAsset? asset, string? bodyVariation)
    {
        if (asset == null || string.IsNullOrEmpty(bodyVariation)) return;
        if (running.TryGetValue((asset, bodyVariation), out var other))
        {
            await other;
            return;
        }
        var refit = running[(asset, bodyVariation)] = InternalAddBodyVariationBlendShapeAsync(asset, bodyVariation);
        await refit;
        // Reached after a failed fit too, because the internal method catches its exceptions. A
        // later call can then try again.
        running.Remove((asset, bodyVariation));
    }

    private async Task InternalAddBodyVariationBlendShapeAsync(OutfitAsset asset, string bodyVariation)
    {
        try
        {
            var name = GetBodyVariationBlendShapeName(bodyVariation);
            // Slots without a mesh are skipped, and so are meshes that have the shape already.
            // When none is left, the vectors needn't be loaded.
            var meshes = asset.Slots.Select(slot => slot.MeshData).OfType<MeshData>().Where(mesh => !IsRefittingBlendshapeApplied(mesh, name)).ToArray();
            if (meshes.Length == 0) return;
            var utilMesh = utilityVectorService.GetUtilityMeshFromAssetCategory(asset);
            if (utilMesh == UtilMeshName.none) return;
            // Must come before the question below, since there are no movements until the first
            // load has finished. Loading doesn't throw, so its success shows only in that
            // question.
            await bodyDeformation.LoadBodyDeformVectorsAsync();
            if (bodyDeformation.AllSolvesReadyForDeformation(bodyVariation))
                await Task.WhenAll(meshes.Select(mesh => AddBlendShapeAsync(mesh, name, bodyVariation, utilMesh)));
            else CrashReporter.LogError($"[RefittingService] refitting solves not ready for util mesh {utilMesh} and body variation {bodyVariation}");
        }
        catch (Exception exception)
        {
            CrashReporter.LogError($"[RefittingService] something went wrong while trying to add the body variation blendshapes for {bodyVariation} "
                + $"to the asset {asset.Id}\n{exception}");
        }
    }

    private async Task AddBlendShapeAsync(MeshData mesh, string name, string bodyVariation, UtilMeshName utilMesh)
    {
        var shape = BlendShape.FromAll(name, await bodyDeformation.ComputeMeshRefitDeltasForDeformation(mesh.Vertices, bodyVariation, utilMesh));
        // Another wearable may have the same mesh. The list is new, since avatars may be reading the old one.
        if (!IsRefittingBlendshapeApplied(mesh, name)) mesh.BlendShapes = [.. mesh.BlendShapes, shape];
    }

    private static bool IsRefittingBlendshapeApplied(MeshData mesh, string name) => mesh.BlendShapes.Exists(shape => shape.Name == name);
}
