using Moxaris.Engine.Graphics;
using Moxaris.Models;
using Moxaris.Refs;

namespace Moxaris.Components.Avatars;

/// <summary>A colour of hair, skin, eyes or brows. Textures that it doesn't bring stay those of what it colours.</summary>
public sealed class ChosenMaterial(string slotId, Ref<MaterialDataContainer> choice) : IMoxariMaterial, IDisposable
{
    public string SlotId => slotId;

    public Material? Material { get; private set; }

    /// <summary>A choice never changes.</summary>
    public event Action? Updated { add { } remove { } }

    public void OnApplyingMaterial(Material? previousMaterial)
    {
        if (choice.Item?.TargetMaterial is not { } chosen) return;
        Material?.Destroy();
        Material = new(chosen);
        if (previousMaterial == null) return;
        foreach (var (property, texture) in MaterialFile.Textures(previousMaterial))
            if (Material.GetTexture(property) == null) Material.SetTexture(property, texture);
    }

    public void Dispose()
    {
        Material?.Destroy();
        choice.Dispose();
    }
}
