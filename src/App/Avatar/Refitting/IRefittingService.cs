namespace Moxaris.Components.Avatars;

/// <summary>Makes wearables follow the body variations: each of their meshes gets a blend shape for each variation.</summary>
public interface IRefittingService
{
    /// <summary>Starts loading what fitting needs, or joins it. The first wearable that needs it does so, too.</summary>
    Task LoadAllVectorsAsync();

    string GetBodyVariationBlendShapeName(string? bodyVariation);

    /// <summary>Never fails: a wearable that can't be fitted keeps the shape it has.</summary>
    Task AddBodyVariationBlendShapeAsync(OutfitAsset? asset, string? bodyVariation);

    Task WaitUntilReadyAsync();
}
