namespace Moxaris.Components.Shaders;

/// <summary>Moves a material to another shader. Properties that both have under one name keep their values.</summary>
public sealed class ShaderSwitchConverter : MaterialConverter
{
    public TextureCopier? textureCopier;

    /// <summary>Prefers the own copier to the caller's.</summary>
    public bool overrideTextureCopier;

    /// <summary>Without it, or without any copier, textures are shared with the source.</summary>
    public bool copyTextures;

    /// <summary>Copies of textures are named by the format: 0 is the material, 1 the texture, 2 the property.</summary>
    public bool useCustomNameForTextureCopies;
    public string customTextureNamesFormat = "{0}--{2}";

    protected override async Task<Ref<Material>> ConvertAsync(Material material, TextureCopier? givenCopier, bool isSpread)
    {
        textureCopier?.ClearCache();
        var copier = overrideTextureCopier ? textureCopier ?? givenCopier : givenCopier ?? textureCopier;
        var output = NewOutput(material);
        var copies = new List<Ref<Texture>>();
        foreach (var property in output.Shader.Properties.Where(property => !property.IsFixedTexture && material.HasProperty(property.Id)))
        {
            // The shader that reads the value says what it is.
            if (property.Type != PropertyType.Texture) output.SetVector(property.Id, material.GetVector(property.Id));
            else if (!copyTextures || copier == null) output.SetTexture(property.Id, material.GetTexture(property.Id));
            else if (material.GetTexture(property.Id) is { } texture)
            {
                var name = useCustomNameForTextureCopies ? TextureCopier.NameOf(customTextureNamesFormat, material, texture, property.Name) : null;
                var copy = isSpread ? await copier.CopyAsync(texture, name) : copier.Copy(texture, name);
                if (!copy.IsAlive) continue;
                output.SetTexture(property.Id, copy.Item);
                copies.Add(copy);
            }
        }
        return CreateRef.FromDependentResource(CreateRef.FromEngineObject(output), copies);
    }
}
