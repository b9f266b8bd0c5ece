using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Objects;

namespace Moxaris.Characters;

/// <summary>What belongs together on the disk: a body, or something that it wears.</summary>
public sealed record CharacterPackage
{
    public required string Name { get; init; }

    public PackageMaterial[] Materials { get; init; } = [];

    public SlotDataAsset[] Slots { get; init; } = [];

    public OverlayDataAsset[] Overlays { get; init; } = [];

    /// <summary>Of a body only.</summary>
    public Race? Race { get; init; }

    public DnaAsset? Dna { get; init; }

    /// <summary>How a body stands. It is an asset of its own, beside the package.</summary>
    public AnimatorController? IdleAnimator { get; init; }

    /// <summary>Of something worn only.</summary>
    public WardrobeRecipe? Recipe { get; init; }

    /// <summary>Whatever else travels with it, such as features of the avatars that wear it. They are assets of their own, beside the package.</summary>
    public DataAsset[] Extras { get; init; } = [];

    /// <summary>Everything else that whoever shows it wants to know, by name.</summary>
    public Dictionary<string, string> Facts { get; init; } = [];

    /// <summary>All textures that materials and overlays use.</summary>
    public IEnumerable<Texture> Textures => Overlays.SelectMany(overlay => overlay.Textures).OfType<Texture>()
        .Concat(Materials.SelectMany(material => material.Template.Shader.Properties.Where(property => property.Type == PropertyType.Texture)
            .Select(property => material.Template.GetTexture(property.Id)).OfType<Texture>())).Distinct();
}
