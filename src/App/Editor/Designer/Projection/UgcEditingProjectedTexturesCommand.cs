using Moxaris.CustomWearables.Model;

namespace Moxaris.Customization.Designer;

/// <summary>Puts pictures on a piece, or takes them off.</summary>
/// <param name="projectedTextures">Nobody changes the list afterwards. Null for none.</param>
public sealed class UgcEditingProjectedTexturesCommand(CustomizableUgcWearable customizableUgcWearable, List<ProjectedTexture>? projectedTextures)
    : UgcEditingCommand(customizableUgcWearable)
{
    private readonly List<ProjectedTexture>? previousProjectedTextures = customizableUgcWearable.GetCurrentSplit()?.ProjectedTextures;

    protected override Task ExecuteModificationAsync(CancellationToken cancellationToken) => Put(projectedTextures);

    protected override Task UndoModificationAsync(CancellationToken cancellationToken) => Put(previousProjectedTextures);

    private Task Put(List<ProjectedTexture>? pictures)
    {
        Split?.ProjectedTextures = pictures;
        return Task.CompletedTask;
    }
}
