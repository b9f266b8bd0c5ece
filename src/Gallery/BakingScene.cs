/*
 * Makes two people by the same steps and bakes the materials of the right one, to compare the two.
 * MakePersonAsync dresses and paints somebody, swaps the shirt's material for a designed one and
 * returns a baker that has not baked yet. ShowAsync calls it for one and then the other, and bakes
 * the second when it is complete.
 */
using Moxaris.Assets;
using Moxaris.Components.Avatars;
using Moxaris.Components.Shaders;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.Models;
using Moxaris.Stage;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>The same person twice. What the right one wears, and its skin, was baked: nobody should see a difference.</summary>
public sealed class BakingScene : GalleryScene
{
    /// <summary>
    /// Counted from the middle to either side, so the two stand 0.54 from each other.
    /// </summary>
    private const float Apart = 0.27f;

    public override float PictureAfter => 0.3f;

    public override void Build(Canvas canvas) => Loading = ShowAsync(PlainStage.Make(0.95f, 2.3f, StyleSheet.Light.Raised));

    /// <summary>Somebody with make-up, tattoos and a designed shirt, who can show baked materials in their place.</summary>
    public static async Task<RendererMaterialBaker> MakePersonAsync(Node place)
    {
        var assets = await BuiltContent.OpenAsync();
        var person = await AvatarStage.EnterAsync(place, "female", "hair-0001-bob_skin0000", "shirt-0001-tee_skin0000", "shorts-0001-denim_skin0000");
        person.Skin!.SetSkinColor(Color.FromRgb(0xF6DCCB));
        await person.Makeup!.LoadAndSetEquippedAssetsAsync([("lipstick-0001-classic", MakeupSlot.Lipstick),
            ("eyeMakeup-0005-sunset", MakeupSlot.Eyeshadow), ("faceGems-0001-tears", MakeupSlot.FaceGems)]);
        // They are borrowed by the place and stay loaded as long as that node is there.
        var tattoos = await assets.LoadAsync<TattooTemplate>(place, "tattoo");
        // Goes through the slots and starts again with the first tattoo when they run out: of 3
        // tattoos, the fourth slot gets number 0. At least one has to be found.
        await person.Tattoos!.LoadAndSetEquippedAssetsAsync(
            UnifiedTattooSlot.All.Select((slot, i) => ((string?)tattoos[i % tattoos.Length].Name, (string?)slot)));
        // Has to come before the materials are read, which are those of the finished avatar.
        await person.RebuildMoxariAsync();
        var renderer = person.Moxari.Renderer!;
        // Sets the whole list anew with the same length and order, since a material belongs to a
        // part of the mesh by its place in it.
        renderer.SharedMaterials =
            [.. renderer.SharedMaterials.Select(material => material!.Name.StartsWith("shirt", StringComparison.Ordinal) ? Designed(material) : material)];
        return renderer.Node.Add<RendererMaterialBaker>(baker => baker.materialBaker = MoxarisShaders.MqPluroSimpleBaker);
    }

    private static async Task ShowAsync(Node stage)
    {
        await MakePersonAsync(new("Live", stage) { LocalPosition = new(-Apart, 0, 0) });
        var baked = await MakePersonAsync(new("Baked", stage) { LocalPosition = new(Apart, 0, 0) });
        baked.BakeMaterials();
    }

    /// <summary>The garment as somebody could design it: in two colours, with dots.</summary>
    private static Material Designed(Material plain)
    {
        // The two shaders name the same textures differently, so "_MainTex" goes to
        // "_AlbedoTransparency" and "_NormalMap" to "_Normal". The name stays that of the plain
        // material and still begins with "shirt".
        var material = new Material(Shader.Get("Custom/Regions")) { Name = plain.Name };
        material.SetTexture("_AlbedoTransparency", plain.GetTexture("_MainTex"));
        material.SetTexture("_Normal", plain.GetTexture("_NormalMap"));
        material.SetTexture("_MetallicSmoothness", plain.GetTexture("_MetallicSmoothness"));
        // A single pixel covers the whole garment. It has red alone, and the settings below are
        // those of area 1 alone. Linear, as these are amounts and not colours to be converted.
        material.SetTexture("_RGBAMask", new Texture(1, 1, [255, 0, 0, 0], isLinear: true));
        material.SetFloat("_CustomColors", 1);
        material.SetColor("_Area1Color", Color.FromRgb(0x2E8B8B));
        material.SetTexture("_Area1PatternTexture", Dots());
        material.SetFloat("_Area1PatternGain", 1);
        material.SetFloat("_Area1PatternScale", 24);
        return material;
    }

    /// <summary>
    /// One round dot in the middle of a tile. The alpha is 16 less the distance from (32, 32), kept
    /// between 0 and 1: full up to 15 pixels away, half at 15.5 and none from 16 on, which gives a
    /// soft edge. The colour is the same where it is clear, so filtering brings no other colour
    /// into the edge.
    /// </summary>
    private static Texture Dots()
    {
        var texture = new Texture(64, 64) { HasMips = true, Filter = FilterMode.Trilinear };
        for (var y = 0; y < texture.Height; y++)
            for (var x = 0; x < texture.Width; x++)
                texture.SetPixel(x, y, Color.FromRgb(0xFFE08A).WithAlpha(Math.Clamp(16 - MathF.Sqrt((x - 32) * (x - 32) + (y - 32) * (y - 32)), 0, 1)));
        return texture;
    }
}
