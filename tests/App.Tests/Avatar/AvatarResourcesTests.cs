/*
 * Checks the built-in avatar resources against each other: body modifiers against the skeleton of
 * the loaded body, icons against the presets they point to, and settings against the textures and
 * materials made from them. Resources are found by path or name, so a renamed joint, modifier or
 * preset shows up here.
 */
using Moxaris.Components.Avatars;
using Moxaris.Components.Shaders;
using Moxaris.Engine.Resources;
using Moxaris.Models;

namespace Moxaris.App.Tests.Avatar;

public class AvatarResourcesTests : ContentTest
{
    /// <summary>
    /// xUnit makes a new instance for each test, so the registration runs again before each one and
    /// has to bear repetition.
    /// </summary>
    public AvatarResourcesTests() => AvatarResources.Register();

    [Fact]
    public void The_figure_changes_joints_that_the_body_has()
    {
        var modifiers = BuiltInResources.Load<MxSkelModifierData>("MxSkelModifierData/body_childJointRegionalized_mxSkelModifierData")!.MxSkelMods;
        using var body = Run(assets.LoadAssetAsync<BodyTypeContainer>("unified"));
        var bones = body.Item!.Race!.TPose.Bones.Select(bone => bone.Name).ToArray();
        // Names are counted once, so several enabled entries that share a name count as one of the
        // 8.
        Assert.Equal(8, modifiers.Where(modifier => modifier.Enabled).DistinctBy(modifier => modifier.Name).Count());
        // Faces are told from figures by their names.
        Assert.DoesNotContain(modifiers, modifier => modifier.Name.Contains("_var") || modifier.Name.Contains("faceshape"));
        foreach (var (joint, attributes) in modifiers.SelectMany(modifier => modifier.Joints))
        {
            Assert.Contains(joint, bones);
            // A modifier without an axis, or with equal ends of its range, would move nothing
            // however far it is turned.
            Assert.All(attributes,
                attribute => Assert.True(attribute.Axis != TransformAxis.none && attribute.DisplacementMinMax.X != attribute.DisplacementMinMax.Y));
        }
    }

    [Fact]
    public void People_can_choose_from_different_figures_of_each_kind()
    {
        var icons = BodyPresets.Names.Select(name => BuiltInResources.Load<MxSkelModifierPresetIcon>(BodyPresets.IconPathOf(name))!).ToArray();
        var presets = icons.Select(icon => BuiltInResources.Load<MxSkelModifierPreset>(icon.PresetAddress)!).ToArray();
        Assert.All(icons, icon => Assert.NotNull(icon.Icon));
        Assert.All([MxSkelPresetGender.Female, MxSkelPresetGender.Androgynous, MxSkelPresetGender.Male],
            gender => Assert.Contains(icons, icon => icon.FilterGender == gender));
        // Exactly one preset may look like this one, and that is the preset itself; two that look
        // alike would fail here.
        Assert.All(presets, preset => Assert.Same(preset, Assert.Single(presets, preset.EqualsVisually)));
        // The picker knows a body by all of its weights.
        var modifiers = BuiltInResources.Load<MxSkelModifierData>("MxSkelModifierData/body_childJointRegionalized_mxSkelModifierData")!.MxSkelMods;
        // Sequences are compared, so a preset must name all modifiers in the same order as the
        // data, not just contain them.
        Assert.All(presets, preset => Assert.Equal(modifiers.Select(modifier => modifier.Name), preset.MxSkelModValues.Select(value => value.Name)));
    }

    [Fact]
    public void Materials_and_tattoos_start_from_settings()
    {
        var tattoos = BuiltInResources.Load<PluroSkinTattooSettings>("DefaultPluroSkinTattooSettings")!.CreateTattoosRenderTexture();
        Assert.Equal((512, 512, 8, true), (tattoos.Width, tattoos.Height, tattoos.Layers, tattoos.HasMips));
        var (skin, hair) = (MoxarisShaders.PluroSkin!, MoxarisShaders.PluroHair!.NewMaterial());
        // Two calls must give two materials, or a change for one avatar would show on another.
        Assert.NotSame(skin.NewMaterial(), skin.NewMaterial());
        Assert.True(skin.NewMaterial().HasProperty("_Tattoos") && hair.HasProperty("_ColorBase"));
        Assert.NotEmpty(skin.Version);
    }
}
