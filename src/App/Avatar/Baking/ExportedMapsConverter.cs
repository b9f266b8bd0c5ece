namespace Moxaris.Components.Shaders;

/// <summary>Bakes what a shader computes into textures of a simpler one.</summary>
public sealed class ExportedMapsConverter : MaterialConverter
{
    /// <summary>A texture of the output shader, and what fills it.</summary>
    public record struct Map(string outputPropertyName, MaterialMapExporter? mapExporter, TextureSettings? textureSettings = null);

    /// <summary>For maps without settings of their own.</summary>
    public TextureSettings? textureSettings;
    public List<Map> maps = [];

    /// <summary>Values that the source has while its maps are drawn.</summary>
    public MaterialProperties mapExportingProperties = new();

    public override void OnLoaded()
    {
        foreach (var shader in supportedShaders.Where(shader => !MaterialMapExporter.SupportsMapExporting(shader)))
            CrashReporter.LogError("[ExportedMapsConverter] the following shader does not support map exporting: " + shader.Name);
    }

    protected override async Task<Ref<Material>> ConvertAsync(Material material, TextureCopier? textureCopier, bool isSpread)
    {
        var output = NewOutput(material);
        // The avatar goes on showing its material while the maps are drawn, so they are drawn with a copy.
        var source = new Material(material);
        var properties = mapExportingProperties.Copy();
        properties.RemoveUnusedProperties(source);
        properties.WriteValues(source);
        if (isSpread)
            foreach (var (_, texture) in MaterialFile.Textures(source).ToArray()) await texture.UploadAsync();
        var textures = new List<Ref<Texture>>(maps.Count);
        foreach (var map in maps)
        {
            if (string.IsNullOrEmpty(map.outputPropertyName) || !map.mapExporter.IsAlive()) continue;
            if (!output.HasProperty(map.outputPropertyName))
            {
                CrashReporter.LogWarning(
                    $"[ExportedMapsConverter] {map.outputPropertyName} doesn't exist in the output shader ({output.Shader.Name}). Ignoring...");
                continue;
            }
            try
            {
                if (await map.mapExporter.ExportAsync(source, map.textureSettings.OrNull() ?? textureSettings, isSpread) is not { } texture) continue;
                texture.Name = material.Name + "--" + map.outputPropertyName;
                if (textureCopier != null) texture.Name = textureCopier.CacheAndValidateTextureName(texture.Name);
                output.SetTexture(map.outputPropertyName, texture);
                textures.Add(CreateRef.FromEngineObject(texture));
            }
            catch (Exception exception)
            {
                CrashReporter.LogError(
                    $"[ExportedMapsConverter] Something went wrong while trying to export map {map.mapExporter.Name} ({map.outputPropertyName})\n{exception}");
            }
        }
        source.Destroy();
        return CreateRef.FromDependentResource(CreateRef.FromEngineObject(output), textures);
    }
}
