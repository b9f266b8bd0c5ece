namespace Moxaris.Components.Shaders;

public enum ConversionNotSupportedBehaviour { Copy = 0, Passthrough = 1, ReturnNull = 2, Throw = 3 }

/// <summary>
/// Turns the materials that an avatar carries into simpler ones that look the same. Whoever asked owns them, and releases
/// them with their textures by disposing the reference.
/// </summary>
public sealed class MaterialBaker : DataAsset
{
    /// <summary>The first that accepts a material bakes it.</summary>
    public List<MaterialConverter?> converters = [];

    /// <summary>For materials that no converter accepts.</summary>
    public ConversionNotSupportedBehaviour conversionNotSupportedBehaviour;
    public MaterialCopier? materialCopier;

    /// <summary>A material that is asked for again, while somebody holds its baked one, isn't baked anew unless it changed.</summary>
    public bool cacheConversions = true;

    private readonly HandleCache<(Material Source, int Version), Material> conversionHandles = new();

    /// <summary>Empty when there is nothing to show for the material.</summary>
    public Ref<Material> Bake(Material? material) => BakeAsync(material, isSpread: false).GetAwaiter().GetResult();

    /// <summary>The same, spread over frames.</summary>
    public Task<Ref<Material>> BakeAsync(Material? material) => BakeAsync(material, isSpread: true);

    /// <summary>One reference for each material, in their order.</summary>
    public Ref<Material>[] Bake(IEnumerable<Material?>? materials) =>
        MaterialRefs.Each(materials, material => BakeAsync(material, isSpread: false)).GetAwaiter().GetResult();

    public Task<Ref<Material>[]> BakeAsync(IEnumerable<Material?>? materials) => MaterialRefs.Each(materials, BakeAsync);

    /// <summary>One reference that owns all of them, as a renderer takes them.</summary>
    public Ref<Material?[]> SingleRefBake(IEnumerable<Material?>? materials) => MaterialRefs.Join(Bake(materials));

    public async Task<Ref<Material?[]>> SingleRefBakeAsync(IEnumerable<Material?>? materials) => MaterialRefs.Join(await BakeAsync(materials));

    /// <summary>Has everything baked anew from now on. Whoever holds a baked material keeps it.</summary>
    public void ClearCache()
    {
        conversionHandles.Clear();
        materialCopier?.ClearCache();
    }

    private async Task<Ref<Material>> BakeAsync(Material? material, bool isSpread)
    {
        if (!material.IsAlive()) return default;
        var key = (material, material.Version);
        if (cacheConversions && conversionHandles.TryGetNewReference(key, out var known)) return known;
        if (converters.Find(converter => converter.IsAlive() && converter.CanConvert(material)) is not { } converter)
            return await FallBackAsync(material, isSpread);
        var copier = materialCopier?.textureCopier;
        var baked = isSpread ? await converter.ConvertWithoutCheckAsync(material, copier) : converter.ConvertWithoutCheck(material, copier);
        if (!baked.IsAlive) CrashReporter.LogError($"[MaterialBaker] conversion failed. Material: {material} | Converter: {converter}");
        else if (cacheConversions) conversionHandles.CacheHandle(key, baked);
        return baked;
    }

    private async Task<Ref<Material>> FallBackAsync(Material material, bool isSpread)
    {
        switch (conversionNotSupportedBehaviour)
        {
            case ConversionNotSupportedBehaviour.Copy:
                if (materialCopier != null) return await materialCopier.CopyAsync(material, isSpread);
                CrashReporter.LogError("[MaterialBaker] conversion-not-supported behaviour is set to copy but no MaterialCopier has been provided");
                return default;
            case ConversionNotSupportedBehaviour.Passthrough: return CreateRef.FromAny(material);
            case ConversionNotSupportedBehaviour.ReturnNull: return default;
            default: throw new NotSupportedException("[MaterialBaker] could not find a MaterialConverter for shader: " + material.Shader.Name);
        }
    }
}
