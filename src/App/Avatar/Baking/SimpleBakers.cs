namespace Moxaris.Components.Shaders;

/// <summary>
/// The bakers of the three levels of detail. Skin and designed garments become textures, all other materials are copied
/// with theirs, so that a baked avatar needs nothing of what it was made of.
/// </summary>
internal static class SimpleBakers
{
    private const int TranslucencySize = 256, LargestColorSize = 2048;

    public static MaterialBaker Make(string name, int size)
    {
        var copier = new TextureCopier { Name = name + "-TextureCopier" };
        return new()
        {
            Name = name,
            converters = [SkinConverter(size), GarmentConverter(size)],
            conversionNotSupportedBehaviour = ConversionNotSupportedBehaviour.Copy,
            materialCopier = new() { Name = name + "-MaterialCopier", textureCopier = copier },
        };
    }

    private static ExportedMapsConverter SkinConverter(int size)
    {
        var output = new Material(Shader.Get("Custom/Baked")) { Name = "BakedSkin" };
        // As the skin has it: light that stays in a fold turns red.
        output.SetVector("_Folds", new(0.02f, 0.14f, 0.16f, 0.25f));
        output.SetFloat("_Glow", 1);
        output.SetFloat("_TwoSided", 0);
        return new()
        {
            Name = "Skin",
            outputMaterial = output,
            supportedShaders = [Shader.Get("Custom/Skin")],
            textureSettings = Settings(size),
            // The face is a small part of it, and freckles are a small part of the face.
            maps = [Albedo() with { textureSettings = Settings(Math.Min(2 * size, LargestColorSize)) }, Normal(),
                MetallicSmoothness(), new("_Translucency", Raw("Translucency", 10), Settings(Math.Min(size, TranslucencySize)))],
        };
    }

    private static ExportedMapsConverter GarmentConverter(int size)
    {
        var output = new Material(Shader.Get("Custom/Baked")) { Name = "BakedGarment" };
        output.SetFloat("_Cloth", 1);
        return new()
        {
            Name = "Garment",
            outputMaterial = output,
            supportedShaders = [Shader.Get("Custom/Regions")],
            textureSettings = Settings(size),
            maps = [Albedo(), Normal(), MetallicSmoothness(), new("_Emissive", Raw("Emission", 4))],
        };
    }

    private static ExportedMapsConverter.Map Albedo() => new("_AlbedoTransparency", Raw("Albedo", 0));

    private static ExportedMapsConverter.Map Normal() => new("_Normal", Raw("Normal", 1));

    private static ExportedMapsConverter.Map MetallicSmoothness() => new("_MetallicSmoothness", new()
    {
        Name = "MetallicSmoothness",
        rChannel = new(2, TextureChannel.R),
        gChannel = new(0, TextureChannel.None),
        bChannel = new(0, TextureChannel.None),
        aChannel = new(3, TextureChannel.R),
        defaultChannels = Color.Clear,
    });

    private static MaterialMapExporter Raw(string name, int index) => new()
    {
        Name = name,
        rChannel = new(index, TextureChannel.R),
        gChannel = new(index, TextureChannel.G),
        bChannel = new(index, TextureChannel.B),
        aChannel = new(index, TextureChannel.A),
    };

    private static TextureSettings Settings(int size) => new() { width = size, height = size, filterMode = FilterMode.Trilinear };
}
