using Moxaris.Components.Shaders;
using Moxaris.Engine.Resources;

namespace Moxaris.Components.Avatars;

/// <summary>
/// The avatar's skin with all that is painted on it. Who changes <see cref="NonBakedMaterial"/> calls
/// <see cref="NotifyUpdate"/> afterwards.
/// </summary>
public sealed class PluroSkinMoxariMaterial : IMoxariMaterial, IDisposable
{
    private const string pluroSkinTattooSettingsPath = "DefaultPluroSkinTattooSettings";

    // They belong to the body: its fine shades, pores and gloss.
    private static readonly int[] bodyTextures = [.. ((string[])["_Detail", "_NormalMap", "_MetallicSmoothness", "_Translucency"]).Select(PropertyId.Of)];

    private readonly PluroSkinTattooSettings? tattooSettings;
    private readonly MaterialBaker? baker;
    private RenderTexture? tattoosTexture;
    private Ref<Material> bakedMaterialRef, shownMaterialRef;
    private int changes;

    // The last one that was begun, and what it is to show.
    private (Task Task, int Changes) baking = (Task.CompletedTask, -1);

    /// <param name="tattooSettings">Null for the usual ones.</param>
    public PluroSkinMoxariMaterial(string slot, string lod, PluroSkinTattooSettings? tattooSettings)
    {
        (SlotId, Lod) = (slot, lod);
        this.tattooSettings = tattooSettings ??= BuiltInResources.Load<PluroSkinTattooSettings>(pluroSkinTattooSettingsPath);
        if (tattooSettings == null)
        {
            CrashReporter.LogError("[PluroSkinMoxariMaterial] no tattoo settings were provided and couldn't load default ones from path: "
                + pluroSkinTattooSettingsPath);
            return;
        }
        TattooSlotCount = tattooSettings.slots;
        NonBakedMaterial = MoxarisShaders.PluroSkin!.NewMaterial();
        baker = MoxarisShaders.GetBakerForLod(lod);
    }

    public string SlotId { get; }

    public string Lod { get; }

    public int TattooSlotCount { get; }

    public bool IsBaked { get; private set; }

    /// <summary>The live material; null after disposal.</summary>
    public Material? NonBakedMaterial { get; private set; }

    public Material? Material => IsBaked ? bakedMaterialRef.Item ?? NonBakedMaterial : NonBakedMaterial;

    public event Action? Updated;

    /// <summary>The first tattoo then shows without holding up its frame.</summary>
    public async Task MakeRoomForTattoosAsync()
    {
        if (NonBakedMaterial == null || tattoosTexture != null) return;
        var room = tattooSettings!.CreateTattoosRenderTexture();
        await room.MakeRoomAsync();
        if (NonBakedMaterial != null && tattoosTexture == null) TakeForTattoos(room);
        else room.Destroy();
    }

    /// <summary>Stretches the picture over the whole slot. Without one the slot becomes empty.</summary>
    public void EquipTattoo(int slotIndex, Texture? tattoo)
    {
        if (NonBakedMaterial == null) return;
        if (tattoosTexture == null)
        {
            // Most people have none, and the pictures take some megabytes.
            if (!tattoo.IsAlive()) return;
            TakeForTattoos(tattooSettings!.CreateTattoosRenderTexture());
        }
        Blit.Draw(tattoo.OrNull() ?? Texture.Black, tattoosTexture, layer: slotIndex);
        NotifyUpdate();
    }

    public void ClearTattoo(int slotIndex) => EquipTattoo(slotIndex, null);

    /// <summary>Has the avatar show the live material again.</summary>
    public void NotifyUpdate()
    {
        changes++;
        IsBaked = false;
        bakedMaterialRef.Dispose();
        Updated?.Invoke();
    }

    /// <summary>Makes the skin quick to draw, until it changes.</summary>
    public void Bake()
    {
        changes++;
        if (IsBaked || !TryBake()) return;
        IsBaked = true;
        Updated?.Invoke();
    }

    /// <summary>The same, spread over frames. A skin that changes meanwhile stays live.</summary>
    public Task BakeAsync()
    {
        if (IsBaked || NonBakedMaterial == null || baker == null) return Task.CompletedTask;
        // People go from one page to the next while it is on its way.
        if (baking.Task.IsCompleted || baking.Changes != changes) baking = (BakeAsync(NonBakedMaterial, baker, changes), changes);
        return baking.Task;
    }

    public void OnApplyingMaterial(Material? previousMaterial)
    {
        if (TakeOverBodyTextures(previousMaterial))
        {
            changes++;
            if (IsBaked) IsBaked = TryBake();
        }
        // The avatar shows its textures until it is given the next material, which may be long after a change.
        shownMaterialRef.Dispose();
        shownMaterialRef = bakedMaterialRef.New();
    }

    public void Dispose()
    {
        changes++;
        NonBakedMaterial?.Destroy();
        tattoosTexture?.Destroy();
        bakedMaterialRef.Dispose();
        shownMaterialRef.Dispose();
        (NonBakedMaterial, IsBaked) = (null, false);
    }

    private void TakeForTattoos(RenderTexture texture) => NonBakedMaterial!.SetTexture("_Tattoos", tattoosTexture = texture);

    private async Task BakeAsync(Material live, MaterialBaker baker, int change)
    {
        var source = new Material(live);
        var baked = await baker.BakeAsync(source);
        source.Destroy();
        if (change != changes || !baked.IsAlive)
        {
            baked.Dispose();
            return;
        }
        (bakedMaterialRef, IsBaked) = (baked, true);
        Updated?.Invoke();
    }

    private bool TryBake()
    {
        if (NonBakedMaterial == null || baker == null) return false;
        // The baker knows materials that it baked before, and this one has changed since.
        var source = new Material(NonBakedMaterial);
        bakedMaterialRef.Dispose();
        bakedMaterialRef = baker.Bake(source);
        source.Destroy();
        return bakedMaterialRef.IsAlive;
    }

    private bool TakeOverBodyTextures(Material? body)
    {
        if (NonBakedMaterial == null || !body.IsAlive() || body.Shader != NonBakedMaterial.Shader) return false;
        var isChanged = false;
        foreach (var property in bodyTextures)
        {
            var texture = body.GetTexture(property);
            if (texture == NonBakedMaterial.GetTexture(property)) continue;
            NonBakedMaterial.SetTexture(property, texture);
            isChanged = true;
        }
        return isChanged;
    }
}
