using Moxaris.Characters;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;

namespace Moxaris.ContentBuilder.Species;

/// <summary>What skin, eyes, brows and lashes are drawn with before anybody changes them.</summary>
internal static class SpeciesMaterials
{
    public static PackageMaterial[] Build(string skin, string eyes, string brows, string lashes) =>
    [
        Plain(skin, 0xE8B894, 0.35f),
        Plain(eyes, 0xF4F2F0, 0.9f),
        Plain(brows, 0x3A2A22, 0.2f),
        Plain(lashes, 0x15100E, 0.2f),
    ];

    private static PackageMaterial Plain(string name, int color, float smoothness)
    {
        var material = new Material(Shader.Get("Engine/Lit")) { Name = name };
        material.SetColor("_Color", Color.FromRgb(color));
        material.SetFloat("_Smoothness", smoothness);
        return new() { Name = name, Template = material, TextureProperties = [] };
    }
}
