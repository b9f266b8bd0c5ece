using Moxaris.Customization.PluroEditor;
using Moxaris.CustomWearables.Model;

namespace Moxaris.Customization.Designer;

/// <summary>Puts pictures on a piece, or takes them off.</summary>
/// <param name="projectedTextures">Nobody changes the list afterwards. Null for none.</param>
public sealed class UgcEditingProjectedTexturesCommand(CustomizableUgcWearable customizableUgcWearable, List<ProjectedTexture>? projectedTextures) : UgcEditingCommand(customizableUgcWearable)
{
    private readonly List<ProjectedTexture>? previousProjectedTextures = customizableUgcWearable.GetCurrentSplit()?.ProjectedTextures;

    protected override Task ExecuteModificationAsync(CancellationToken cancellationToken) => Show(projectedTextures);

    protected override Task UndoModificationAsync(CancellationToken cancellationToken) => Show(previousProjectedTextures);

    private Task Show(List<ProjectedTexture>? pictures)
    {
        if (Split is not { } piece) return Task.CompletedTask;
        piece.ProjectedTextures = pictures;
        // Cloth keeps its picture until it gets another one.
        if (pictures is not { Count: > 0 }) CustomizationContext.PreviewWearableRender?.ClothOf(piece.ElementId)?.ClearProjectedTexture();
        return Task.CompletedTask;
    }
}
