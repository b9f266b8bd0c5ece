namespace Moxaris.Components.Shaders;

/// <summary>What clothes with regions have once. In the shader each has "_" before its name.</summary>
public enum PluroShaderProperty : byte
{
    UserColor = 0,
    AlbedoTransparency = 1,
    MetallicSmoothness = 2,
    Emissive = 3,
    EmissiveGain = 4,
    Normal = 5,
    RGBAMask = 6,
    DistressedAlbedoTransparency = 7,
    DistressedColorTint = 8,
    DistressedInnerColor = 9,
    DistressedHoles = 10,
    DistressedMetallicSmoothness = 11,
    DistressedEmissive = 12,
    DistressedEmissiveGain = 13,
    DistressedNormal = 14,
    DistressedRGBAMask = 15,
    DistressedScale = 16,
    DistressedShadowPower = 17,
    DistressedRotation = 18,
    DistressedOffset = 19,
    DistressedPatternTexture = 20,
    DistressedPatternScale = 21,
    DistressedPatternRotation = 22,
    DistressedPatternOffset = 23,
    DistressedMaterial = 24,
    DistressedMaterialScale = 25,
    DistressedMaterialRotation = 26,
    DistressedMaterialOffset = 27,

    /// <summary>0 shows the cloth in the colours that it was made in, 1 as the regions say.</summary>
    CustomColors = 28,
    GlitterTiling = 29,
    ChannelExport = 30,
    DecalAlbedoTransparency = 31,
}

/// <summary>What each region has. In the shader each has "_Area" and the region's number before its name.</summary>
public enum PluroShaderRegionProperty : byte
{
    Color = 0,
    PatternTexture = 1,
    PatternScale = 2,
    PatternRotation = 3,
    PatternOffset = 4,
    PatternHue = 5,
    PatternSaturation = 6,
    PatternGain = 7,
    PatternDuotone = 8,
    PatternDuoColor1 = 9,
    PatternDuoColor2 = 10,
    PatternDuoContrast = 11,
    Material = 12,
    MaterialScale = 13,
    MaterialRotation = 14,
    MaterialOffset = 15,

    /// <summary>The scale at which a picture is as large as it fits; 0 for patterns.</summary>
    PatternWholeAt = 16,
    PatternFrontRight = 17,
    PatternFrontLeft = 18,
}
