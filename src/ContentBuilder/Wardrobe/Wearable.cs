/*
 * Turns a finished mesh and its textures into the package of one colour of a style. What is named
 * after the style, the material and the slot, has the same name in each colour; overlay, recipe
 * and package carry the id with the colour's number. The recipe joins slot and overlay by these
 * names, so they have to match exactly.
 */
using Moxaris.Characters;
using Moxaris.Engine.Graphics;
using Moxaris.Models;

namespace Moxaris.ContentBuilder.Wardrobe;

/// <summary>How a wearable meets others: higher layers lie over lower ones, and closed ones hide them.</summary>
public sealed record Collision(int Layer = 0, bool IsClosed = true, string Mode = "None", string HatMode = "None");

/// <summary>Packages of things that are worn. All colours of a style share mesh, normals and gloss.</summary>
public static class Wearable
{
    /// <summary>
    /// Pads to four digits, so 12 becomes "skin0012". WardrobeContent builds the ids of its names
    /// with this too, which keeps them equal to those of packages.
    /// </summary>
    public static string Variant(int color) => $"skin{color:0000}";

    public static string SlotName(string style) => style + "_slot";

    public static CharacterPackage Pack(string style, int color, Collision collision, MeshData mesh,
        HiddenTriangles[] hides, (Texture Albedo, Texture Normals, Texture Gloss) textures)
    {
        var id = $"{style}_{Variant(color)}";
        var kind = WearableKind.Of(style);
        var material = new PackageMaterial
        {
            Name = style + "_material",
            Template = new(Shader.Get("Engine/Lit")) { Name = style + "_material" },
            TextureProperties = ["_MainTex", "_NormalMap", "_MetallicSmoothness"],
        };
        material.Template.SetFloat("_Metallic", 1);
        material.Template.SetFloat("_Smoothness", 1);
        material.Template.SetFloat("_Cloth", 1);
        // Textures pair up with the material's TextureProperties by position: albedo, normals,
        // gloss. Reorder one list and the other has to follow.
        var overlay = new OverlayDataAsset { Name = id + "_overlay", Material = material, Textures = [textures.Albedo, textures.Normals, textures.Gloss] };
        var slot = new SlotDataAsset { Name = SlotName(style), Material = material, MeshData = mesh };
        return new()
        {
            Name = id,
            Materials = [material],
            Overlays = [overlay],
            Slots = [slot],
            Recipe = new() { Name = id + "_Recipe", WardrobeSlot = kind.Slot.ToString(), Entries = [new(slot.Name, [overlay.Name])], Hides = hides },
            Facts = new()
            {
                ["subcategory"] = kind.Name.ToString(),
                ["layer"] = collision.Layer.ToString(),
                ["type"] = collision.IsClosed ? "Closed" : "Open",
                ["mode"] = collision.Mode,
                ["hatHairMode"] = collision.HatMode,
            },
        };
    }
}
