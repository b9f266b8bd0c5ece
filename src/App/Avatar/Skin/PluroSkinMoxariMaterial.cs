using Moxaris.Components.Shaders;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Resources;
using Moxaris.Refs;

namespace Moxaris.Components.Avatars;

/// <summary>
/// The avatar's skin with all that is painted on it. Who changes <see cref="NonBakedMaterial"/> calls
/// <see cref="NotifyUpdate"/> afterwards.
/// </summary>
public sealed class PluroSkinMoxariMaterial : IMoxariMaterial, IDisposable
{
    private const string _pluroSkinTattooSettingsPath = "DefaultPluroSkinTattooSettings";

    // They belong to the body: its fine shades, pores and gloss.
    private static readonly int[] _bodyTextures = [.. ((string[])["_Detail", "_NormalMap", "_MetallicSmoothness", "_Translucency"]).Select(PropertyId.Of)];

    private readonly PluroSkinTattooSettings? _tattooSettings;
    private readonly MaterialBaker? _baker;
    private RenderTexture? _tattoosTexture;
    private Ref<Material> _bakedMaterialRef, _shownMaterialRef;

    /// <param name="tattooSettings">Null for the usual ones.</param>
    public PluroSkinMoxariMaterial(string slot, string lod, PluroSkinTattooSettings? tattooSettings)
    {
        (SlotId, Lod) = (slot, lod);
        _tattooSettings = tattooSettings ??= BuiltInResources.Load<PluroSkinTattooSettings>(_pluroSkinTattooSettingsPath);
        if (tattooSettings == null)
        {
            CrashReporter.LogError("[PluroSkinMoxariMaterial] no tattoo settings were provided and couldn't load default ones from path: " + _pluroSkinTattooSettingsPath);
            return;
        }
        TattooSlotCount = tattooSettings.slots;
        NonBakedMaterial = MoxarisShaders.PluroSkin!.NewMaterial();
        _baker = lod switch
        {
            AssetLod.Low => MoxarisShaders.LqPluroSimpleBaker,
            AssetLod.High => MoxarisShaders.HqPluroSimpleBaker,
            _ => MoxarisShaders.MqPluroSimpleBaker,
        };
    }

    public string SlotId { get; }

    public string Lod { get; }

    public int TattooSlotCount { get; }

    public bool IsBaked { get; private set; }

    /// <summary>The live material; null after disposal.</summary>
    public Material? NonBakedMaterial { get; private set; }

    public Material? Material => IsBaked ? _bakedMaterialRef.Item ?? NonBakedMaterial : NonBakedMaterial;

    public event Action? Updated;

    /// <summary>Stretches the picture over the whole slot. Without one the slot becomes empty.</summary>
    public void EquipTattoo(int slotIndex, Texture? tattoo)
    {
        if (NonBakedMaterial == null) return;
        if (_tattoosTexture == null)
        {
            // Most people have none, and the pictures take some megabytes.
            if (!tattoo.IsAlive()) return;
            _tattoosTexture = _tattooSettings!.CreateTattoosRenderTexture();
            _tattoosTexture.Clear(Color.Clear);
            NonBakedMaterial.SetTexture("_Tattoos", _tattoosTexture);
        }
        Blit.Draw(tattoo.OrNull() ?? Texture.Black, _tattoosTexture, layer: slotIndex);
        NotifyUpdate();
    }

    public void ClearTattoo(int slotIndex) => EquipTattoo(slotIndex, null);

    /// <summary>Has the avatar show the live material again.</summary>
    public void NotifyUpdate()
    {
        IsBaked = false;
        _bakedMaterialRef.Dispose();
        Updated?.Invoke();
    }

    /// <summary>Makes the skin quick to draw, until it changes.</summary>
    public void Bake()
    {
        if (IsBaked || !TryBake()) return;
        IsBaked = true;
        Updated?.Invoke();
    }

    public void OnApplyingMaterial(Material? previousMaterial)
    {
        if (TakeOverBodyTextures(previousMaterial) && IsBaked) IsBaked = TryBake();
        // The avatar shows its textures until it is given the next material, which may be long after a change.
        _shownMaterialRef.Dispose();
        _shownMaterialRef = _bakedMaterialRef.New();
    }

    public void Dispose()
    {
        NonBakedMaterial?.Destroy();
        _tattoosTexture?.Destroy();
        _bakedMaterialRef.Dispose();
        _shownMaterialRef.Dispose();
        (NonBakedMaterial, IsBaked) = (null, false);
    }

    private bool TryBake()
    {
        if (NonBakedMaterial == null || _baker == null) return false;
        // The baker knows materials that it baked before, and this one has changed since.
        var source = new Material(NonBakedMaterial);
        _bakedMaterialRef.Dispose();
        _bakedMaterialRef = _baker.Bake(source);
        source.Destroy();
        return _bakedMaterialRef.IsAlive;
    }

    private bool TakeOverBodyTextures(Material? body)
    {
        if (NonBakedMaterial == null || !body.IsAlive() || body.Shader != NonBakedMaterial.Shader) return false;
        var isChanged = false;
        foreach (var property in _bodyTextures)
        {
            var texture = body.GetTexture(property);
            if (texture == NonBakedMaterial.GetTexture(property)) continue;
            NonBakedMaterial.SetTexture(property, texture);
            isChanged = true;
        }
        return isChanged;
    }
}
