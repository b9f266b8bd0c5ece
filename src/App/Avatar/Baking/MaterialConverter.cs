namespace Moxaris.Components.Shaders;

/// <summary>Turns materials of some shaders into materials of another one.</summary>
public abstract class MaterialConverter : DataAsset
{
    /// <summary>Its shader and its values are what each result starts from.</summary>
    public Material outputMaterial = null!;

    public List<Shader> supportedShaders = [];

    public virtual bool CanConvert(Material? material) => material.IsAlive() && CanConvert(material.Shader);

    public bool CanConvert(Shader? shader) => shader != null && supportedShaders.Exists(supported => supported == shader || supported.Name == shader.Name);

    /// <summary>The reference owns the new material and every texture that was made for it. Empty when there is no material.</summary>
    public Ref<Material> ConvertWithoutCheck(Material? material, TextureCopier? textureCopier) =>
        material.IsAlive() ? ConvertAsync(material, textureCopier, isSpread: false).GetAwaiter().GetResult() : default;

    /// <summary>The same, spread over frames.</summary>
    public async Task<Ref<Material>> ConvertWithoutCheckAsync(Material? material, TextureCopier? textureCopier) =>
        material.IsAlive() ? await ConvertAsync(material, textureCopier, isSpread: true) : default;

    public Ref<Material> Convert(Material? material, TextureCopier? textureCopier)
    {
        if (!material.IsAlive()) return default;
        if (CanConvert(material)) return ConvertWithoutCheck(material, textureCopier);
        CrashReporter.LogError($"[MaterialConverter] couldn't convert the given material. Material: {material.Name} | Shader: {material.Shader.Name}");
        return default;
    }

    /// <summary>Without spreading, the task must have ended when it is returned.</summary>
    protected abstract Task<Ref<Material>> ConvertAsync(Material material, TextureCopier? textureCopier, bool isSpread);

    protected Material NewOutput(Material source) => new(outputMaterial) { Name = source.Name + "_Converted" };
}
