namespace Moxaris.Components.Avatars;

/// <summary>Shows the chosen material in a slot of the avatar, and without one what the avatar had there at first.</summary>
public class MaterialSlotController(string slotId) : IMoxariMaterial, IDisposable
{
    public string SlotId => slotId;

    /// <summary>Belongs to the asset that it came with.</summary>
    public Material? EquippedMaterial { get; private set; }

    /// <summary>A copy.</summary>
    public Material? OriginalMaterial { get; private set; }

    public Material? Material => EquippedMaterial.OrNull() ?? OriginalMaterial.OrNull();

    public event Action? Updated;

    public void EquipMaterial(Material? material)
    {
        if (!material.IsAlive() || material == EquippedMaterial) return;
        EquippedMaterial = material;
        NotifyUpdate();
    }

    public void ClearSlot()
    {
        if (!EquippedMaterial.IsAlive()) return;
        EquippedMaterial = null;
        NotifyUpdate();
    }

    public virtual void OnApplyingMaterial(Material? previousMaterial)
    {
        if (!OriginalMaterial.IsAlive() && previousMaterial.IsAlive()) OriginalMaterial = new(previousMaterial);
    }

    public void Dispose() => OriginalMaterial.OrNull()?.Destroy();

    protected void NotifyUpdate() => Updated?.Invoke();
}

/// <summary>Hair of any colour keeps the strands of its style.</summary>
public sealed class HairMaterialSlotController(string slotId) : MaterialSlotController(slotId)
{
    private const string HairShader = "Custom/Hair";

    private static readonly string[] hairTextures = ["_AlbedoControlTexture", "_FlowMapTexture", "_NormalMapTexture"];
    private static readonly string[] facialHairTextures = ["_AlbedoTransparency", "_MetallicSmoothness", "_NormalAO", "_RGBAMask"];

    public override void OnApplyingMaterial(Material? previousMaterial)
    {
        base.OnApplyingMaterial(previousMaterial);
        if (Material is not { } shown || !previousMaterial.IsAlive() || shown == previousMaterial) return;
        foreach (var texture in previousMaterial.Shader.Name == HairShader ? hairTextures : facialHairTextures)
            shown.SetTexture(texture, previousMaterial.GetTexture(texture));
    }
}
