using Moxaris.Engine.Graphics;
using Moxaris.Engine.Objects;
using Moxaris.Models;

namespace Moxaris.Models;

/// <summary>A whole face: the shapes of all areas whose ids end in its own.</summary>
public sealed class BlendshapeDataFacePresetContainer : OrderedDataAsset
{
    public Texture? MaleIcon { get; set; }

    public Texture? FemaleIcon { get; set; }

    public Texture? UnifiedIcon { get; set; }

    public string? FacePresetIdentifier { get; set; }
}

/// <summary>Faces that their authors keep together.</summary>
public sealed class FacePresetsList : DataAsset
{
    public List<BlendshapeDataFacePresetContainer> FacePresetContainers { get; set; } = [];
}
