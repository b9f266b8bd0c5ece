namespace Moxaris.Components.Shaders;

/// <summary>Makes copies of materials, and on request of their textures, that don't need their source any more.</summary>
public sealed class MaterialCopier : DataAsset
{
    public TextureCopier? textureCopier;
    public bool cacheCopies = true;
    public bool copyTextures = true;

    /// <summary>A material that somebody holds by a reference is shared and not copied.</summary>
    public bool createNewRefForReferencedMaterials;

    /// <summary>Copies of textures are named by the format: 0 is the material, 1 the texture, 2 the property.</summary>
    public bool useCustomNameForTextureCopies;
    public string customTextureNamesFormat = "{0}--{2}";

    private readonly HandleCache<Material, Material> copiesCache = new();

    /// <summary>Empty when there is no material.</summary>
    public Ref<Material> Copy(Material? material) => CopyAsync(material, isSpread: false).GetAwaiter().GetResult();

    /// <summary>The same, spread over frames.</summary>
    public Task<Ref<Material>> CopyAsync(Material? material) => CopyAsync(material, isSpread: true);

    /// <summary>One reference for each material, in their order.</summary>
    public Ref<Material>[] Copy(IEnumerable<Material?>? materials) =>
        MaterialRefs.Each(materials, material => CopyAsync(material, isSpread: false)).GetAwaiter().GetResult();

    public Task<Ref<Material>[]> CopyAsync(IEnumerable<Material?>? materials) => MaterialRefs.Each(materials, CopyAsync);

    /// <summary>One reference that owns all copies, as a renderer takes them.</summary>
    public Ref<Material?[]> SingleRefCopy(IEnumerable<Material?>? materials) => MaterialRefs.Join(Copy(materials));

    public async Task<Ref<Material?[]>> SingleRefCopyAsync(IEnumerable<Material?>? materials) => MaterialRefs.Join(await CopyAsync(materials));

    /// <summary>Forgets all copies. Whoever holds one keeps it.</summary>
    public void ClearCache()
    {
        copiesCache.Clear();
        textureCopier?.ClearCache();
    }

    internal async Task<Ref<Material>> CopyAsync(Material? material, bool isSpread)
    {
        if (!material.IsAlive()) return default;
        if (createNewRefForReferencedMaterials && ReferencedResourcesTracker.TryGetNewReference(material, out var source)) return source;
        if (cacheCopies && copiesCache.TryGetNewReference(material, out var known)) return known;
        var copy = new Material(material);
        var reference = CreateRef.FromEngineObject(copy);
        if (copyTextures && textureCopier != null)
            reference = CreateRef.FromDependentResource(reference, await CopyTexturesAsync(copy, textureCopier, isSpread));
        if (cacheCopies) copiesCache.CacheHandle(material, reference);
        return reference;
    }

    /// <summary>A texture that can't be copied stays shared.</summary>
    private async Task<List<Ref<Texture>>> CopyTexturesAsync(Material material, TextureCopier copier, bool isSpread)
    {
        var copies = new List<Ref<Texture>>();
        foreach (var (property, texture) in MaterialFile.Textures(material).ToArray())
        {
            var name = useCustomNameForTextureCopies ? TextureCopier.NameOf(customTextureNamesFormat, material, texture, property) : null;
            var copy = isSpread ? await copier.CopyAsync(texture, name) : copier.Copy(texture, name);
            if (!copy.IsAlive) continue;
            material.SetTexture(property, copy.Item);
            copies.Add(copy);
        }
        return copies;
    }
}
