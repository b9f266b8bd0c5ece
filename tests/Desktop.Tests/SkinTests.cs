/*
 * Renders skin and compares colours, at first on the bare material and then on a whole avatar. The
 * first two tests paint a skin material through a tattoo controller or directly, export it to a
 * texture and read single pixels. The third captures an avatar before and after baking and
 * make-up, and measures how far the pictures are apart. Its steps build on each other: each
 * picture is compared with an earlier one, so their order matters.
 */
using Moxaris.Assets;
using Moxaris.Components.Avatars;
using Moxaris.Components.Shaders;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Gallery;
using Moxaris.Refs;
using Moxaris.Stage;
using Moxaris.UI;

namespace Moxaris.Desktop.Tests;

public sealed class SkinTests(StageFixture stage) : IClassFixture<StageFixture>
{
    [Fact]
    public void A_tattoo_is_right_at_every_size_and_leaves_nothing_behind() => stage.Run(() =>
    {
        AvatarResources.Register();
        using var skin = new PluroSkinMoxariMaterial(UnifiedMaterialSlot.Skin, AssetLod.Mid, null);
        // One that covers the whole skin.
        new TattooController(skin, null!).SlotControllers[2].Scale = 1;
        // The small target makes the skin shrink a lot, where a tattoo could be blended
        // differently than at full size.
        RenderTexture[] targets = [new(512, 512), new(4, 4)];
        // Taken before any tattoo, as the measure for the end.
        var bare = Seen();
        foreach (var color in (Color[])[new(1, 0, 0), new(0, 0, 1)])
        {
            skin.EquipTattoo(2, Plain(color));
            // The second colour must replace the first entirely, at both sizes.
            Assert.Equal([color, color], Seen());
        }
        // Slot 3 keeps its own scale and must not reach the middle, so once slot 2 is cleared the
        // middle is bare again though a tattoo is still on.
        skin.EquipTattoo(3, Plain(new(0, 1, 0)));
        skin.ClearTattoo(2);
        Assert.Equal(bare, Seen());

        Color[] Seen() => [.. targets.Select(target =>
        {
            MaterialMapExporter.RenderExport(0, skin.NonBakedMaterial!, target);
            return target.ToTexture().GetPixel(target.Width / 2, target.Height / 2);
        })];

        static Texture Plain(Color color) => new(1, 1, BitConverter.GetBytes(color.ToRgba32()));
    });

    [Theory]
    [InlineData("Eyeshadow", "EyeshadowColor2", 0xB08AC4, 2.5f), InlineData("Freckles", "FrecklesColor", 0x8A5233, 1)]
    public void Make_up_keeps_its_colour_on_fair_skin_and_is_no_light_on_dark_skin(string slot, string name, int rgb, float lightest) => stage.Run(() =>
    {
        AvatarResources.Register();
        using var skin = new PluroSkinMoxariMaterial(UnifiedMaterialSlot.Skin, AssetLod.Mid, null);
        var (material, target, color, dark) = (skin.NonBakedMaterial!, new RenderTexture(64, 64), Color.FromRgb(rgb), Color.FromRgb(0x482A1C));
        // A single texel makes the make-up the same everywhere, so it doesn't matter which pixel
        // On reads.
        material.SetTexture("_" + slot, new Texture(1, 1, [0, 255, 0, 255], isLinear: true));
        material.SetColor("_" + name, color);
        Assert.Equal(color.ToRgba32(), On(Color.FromRgb(0xF3D3BE)).ToRgba32());
        // Compared in linear light, where a multiple means that much more light. With a limit of
        // 1, freckles may not be lighter than the dark skin at all; eyeshadow may reach 2.5 times
        // its green.
        Assert.InRange(On(dark).ToLinear().G, 0, dark.ToLinear().G * lightest);

        Color On(Color bare)
        {
            material.SetColor("_SkinColor", bare);
            MaterialMapExporter.RenderExport(0, material, target);
            return target.ToTexture().GetPixel(12, 12);
        }
    });

    /// <summary>The body's fine shades are no part of what the skin is painted with.</summary>
    [Fact]
    public void An_avatar_keeps_the_skin_of_its_body_when_that_is_painted_and_baked() => stage.Run(() =>
    {
        AvatarResources.Register();
        var place = PlainStage.Make(1.5f, 0.52f, StyleSheet.Light.Raised);
        var camera = place.Parent!.GetBelow<Camera>()!;
        var assets = Stage.Run(BuiltContent.OpenAsync());
        var person = Stage.Run(AvatarsFactory.CreateUnifiedMoxariAsync(People.All[0].SerializeDefinition(), place))!;
        using var lipstick = Stage.Run(new MakeupLoader(assets).LoadAsync("lipstick-0001-classic", AssetLod.Mid));
        FrameLoop.Step(0.1f);

        // Nobody moves from here on, as no frame runs.
        var own = Picture("own");
        person.OptimizeSkin();
        person.RebuildMoxariAsync();
        var baked = Picture("baked");
        // The lower bound proves that baking changed something at all, the upper one that nobody
        // would see it.
        Assert.InRange(Apart(own, baked), 0.001, 0.2);
        person.Makeup!.EquipAssetAsync(lipstick.New(), MakeupSlot.Lipstick);
        // New make-up must not show until the next rebuild.
        Assert.Equal(0, Apart(baked, Picture("waiting")));
        // Not awaited: the picture is taken right after, so the new skin must be there when the
        // call returns.
        person.RebuildMoxariAsync();
        Assert.InRange(Apart(own, Picture("painted")), 0.05, 10);
        person.Makeup.ClearSlotAsync(MakeupSlot.Lipstick);
        person.RebuildMoxariAsync();
        // Compared with the first picture, not the baked one: without make-up the avatar must look
        // exactly as it did before baking.
        Assert.Equal(0, Apart(own, Picture("bare")));
        person.Dispose();

        byte[] Picture(string name)
        {
            var picture = camera.Capture(400, 600, StyleSheet.Light.Raised);
            // Set this variable to a folder to look at the pictures when a bound fails.
            if (Environment.GetEnvironmentVariable("MOXARIS_PICTURES") is { Length: > 0 } folder)
                File.WriteAllBytes(Path.Combine(folder, name + ".png"), ImageCodec.EncodePng(picture));
            return picture.Pixels;
        }

        // The mean difference per byte, from 0 for equal pictures to 255. A few strongly changed
        // pixels weigh as much as a faint change all over.
        static double Apart(byte[] one, byte[] other) => one.Zip(other, (a, b) => Math.Abs(a - b)).Average();
    });
}
