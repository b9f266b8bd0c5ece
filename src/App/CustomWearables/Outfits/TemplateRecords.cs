using Moxaris.Characters;
using Moxaris.Components.Avatars;
using Moxaris.Models;

namespace Moxaris.CustomWearables.Outfits;

/// <summary>A piece that can be chosen for a split.</summary>
public sealed class UgcTemplateElementData(string elementId, int regions, string materialVersion)
{
    public string ElementId => elementId;

    /// <summary>How many there are; they are numbered from 1.</summary>
    public int Regions => regions;

    public string MaterialVersion => materialVersion;

    /// <inheritdoc cref="Models.ElementContainer.RegionNames"/>
    public IReadOnlyList<string> RegionNames { get; init; } = [];

    /// <inheritdoc cref="Models.ElementContainer.PieceName"/>
    public string? PieceName { get; init; }

    /// <inheritdoc cref="Models.ElementContainer.Fronts"/>
    public IReadOnlyList<RegionFront> Fronts { get; init; } = [];
}

public sealed class UgcTemplateSplitData(int splitIndex, IEnumerable<UgcTemplateElementData> elements)
{
    public int SplitIndex => splitIndex;

    /// <summary>The first one is worn before anybody chooses.</summary>
    public IReadOnlyList<UgcTemplateElementData> Elements { get; } = [.. elements];
}

/// <summary>What clothes of a template are, whatever people make of them.</summary>
public sealed class UgcTemplateData(string templateId, string? slot, string? subcategory,
    bool isBasic, OutfitCollisionData collisionData, IEnumerable<UgcTemplateSplitData> splits)
{
    public string TemplateId => templateId;

    public string? Slot => slot;

    public string? Subcategory => subcategory;

    public bool IsBasic => isBasic;

    public OutfitCollisionData CollisionData => collisionData;

    public IReadOnlyList<UgcTemplateSplitData> Splits { get; } = [.. splits];
}

public sealed class UgcTemplateAsset(UgcTemplateData data, HiddenTriangles[] meshHideAssets, IMoxariComponentCreator[] componentCreators) : IAsset
{
    public string Id => data.TemplateId;

    public string Lod => AssetLod.Mid;

    public UgcTemplateData Data => data;

    /// <summary>What of the body nobody sees below it.</summary>
    public HiddenTriangles[] MeshHideAssets => meshHideAssets;

    public IMoxariComponentCreator[] ComponentCreators => componentCreators;
}

public sealed class UgcElementAsset(string lod, UgcTemplateElementData data, Texture? albedoTransparency, Texture? metallicSmoothness, Texture? normal,
    Texture? rgbaMask, SlotDataAsset[] slotDataAssets, IMoxariComponentCreator[] componentCreators) : IAsset
{
    public string Id => data.ElementId;

    public string Lod => lod;

    public UgcTemplateElementData Data => data;

    public Texture? AlbedoTransparency => albedoTransparency;

    public Texture? MetallicSmoothness => metallicSmoothness;

    public Texture? Normal => normal;

    /// <summary>Which place belongs to which region.</summary>
    public Texture? RgbaMask => rgbaMask;

    /// <summary>Shared by all who wear the element, so nobody changes them.</summary>
    public SlotDataAsset[] SlotDataAssets => slotDataAssets;

    public IMoxariComponentCreator[] ComponentCreators => componentCreators;
}
