/*
 * Makes the five materials of a body: skin, eyes, brows, lashes and teeth, under the names that
 * the caller gives. Build paints the textures, those of the skin from the body itself, and Make
 * wraps each finished material in a package entry. UnifiedSpecies looks materials up by these
 * names and expects exactly one match, so they must differ.
 */
using Moxaris.Characters;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;

namespace Moxaris.ContentBuilder.Species;

/// <summary>What skin, eyes, brows and lashes are drawn with before anybody changes them.</summary>
internal static class SpeciesMaterials
{
    public static PackageMaterial[] Build(BodyMesh body, string skin, string eyes, string brows, string lashes, string teeth)
    {
        var (detail, gloss, translucency) = SkinPainter.Paint(body);
        return
        [
            Make(skin, "Custom/Skin", material =>
            {
                material.SetTexture("_Detail", detail);
                material.SetTexture("_MetallicSmoothness", gloss);
                material.SetTexture("_Translucency", translucency);
            }),
            Make(eyes, "Custom/Eyes", _ => { }),
            Make(brows, "Custom/Brows", material => material.SetTexture("_MainTex", FacePainter.Brow())),
            Make(lashes, "Custom/Brows", material =>
            {
                material.SetColor("_Color", Color.FromRgb(0x120C0A));
                material.SetTexture("_MainTex", FacePainter.Lashes());
            }),
            Make(teeth, "Custom/Teeth", material => material.SetTexture("_MainTex", FacePainter.Teeth())),
        ];
    }

    /// <summary>
    /// The same name goes to the material and its entry. The set-up runs on the new material before
    /// it becomes the template; for the eyes it does nothing, which leaves the shader's own values.
    /// </summary>
    private static PackageMaterial Make(string name, string shader, Action<Material> setUp)
    {
        var material = new Material(Shader.Get(shader)) { Name = name };
        setUp(material);
        return new() { Name = name, Template = material, TextureProperties = [] };
    }
}
