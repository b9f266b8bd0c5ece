/*
 * Holds a scene's template and, in OnLoaded, gathers the materials of its renderers, so
 * ShaderlessMaterials stays empty until that has run.
 */
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Objects;
using Newtonsoft.Json;

namespace Moxaris.Models;

/// <summary>What stands behind and around the avatar in one scene.</summary>
public sealed class LooksScenesContainer : OrderedDataAsset, IShaderlessAsset
{
    public string? AssetId { get; set; }

    public Template? ObjectTemplate { get; set; }

    public Texture? Thumbnail { get; set; }

    /// <summary>Those of the template.</summary>
    [JsonIgnore] public ShaderlessMaterials ShaderlessMaterials { get; set; } = new();

    public override void OnLoaded()
    {
        var renderers = ObjectTemplate?.Root.GetAllBelow<Renderer>(includeInactive: true) ?? [];
        // OfType drops null entries, and Of keeps a material once even if several renderers share
        // it.
        ShaderlessMaterials = ShaderlessMaterials.Of(renderers.SelectMany(renderer => renderer.SharedMaterials).OfType<Material>());
    }
}
