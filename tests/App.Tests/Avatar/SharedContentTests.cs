/*
 * Checks content that several assets depend on, from recorded materials to settings read from a
 * catalogue. Materials are recorded with ShaderlessMaterials or ShaderPropertiesData and then
 * restored or made from the record. Wearables and shaders come from a BuiltinAssetsService filled
 * by hand, catalogue entries from TestContent, which must be loaded before
 * AddressableAssetsService is asked for them. Loaded items are held by references, and disposing
 * the last one undoes what loading did to a shared asset.
 */
using Moxaris.App.Tests.Assets;
using Moxaris.Assets;
using Moxaris.Characters;
using Moxaris.Components.Animations.Model;
using Moxaris.Components.Avatars;
using Moxaris.Models;

namespace Moxaris.App.Tests.Avatar;

/// <summary>What content shares: its shaders, its surfaces, and the settings that its authors keep.</summary>
public class SharedContentTests : AppTest
{
    [Fact]
    public void A_material_without_its_shader_is_drawn_as_it_was_recorded()
    {
        var (bare, whole) = (new Material(Shader.Get("Custom/Hair")), new Material(Shader.Get("Custom/Skin")) { Queue = 7 });
        var wearable = new AssetContainer { ShaderlessMaterials = ShaderlessMaterials.Of([bare, whole]) };
        // The record was taken while the material still had its hair shader. What is changed here
        // is in the record alone, so the values asserted below can have come from nowhere else.
        var recorded = wearable.ShaderlessMaterials.materials[0].data;
        recorded.serializedFields[0].Data = new StringListField { value = ["GLOSSY"] };
        recorded.serializedFields[2].Data = new IntField { value = 3100 };
        recorded.serializedProperties.Add(new() { name = "_ColorBase", type = ShaderPropertyType.Color, Data = Color.White });
        // As it comes from elsewhere.
        bare.Shader = Shader.Get("Custom/Eyes");
        // With its fields gone, the second record can't restore anything, and the assets have no
        // skin shader to offer. The material has to keep its own shader and queue.
        wearable.ShaderlessMaterials.materials[1].data.serializedFields.Clear();

        // The key is the shader's name with "shader_" before it and "_" for the slash: Custom/Hair
        // is found as shader_Custom_Hair.
        var assets = new BuiltinAssetsService(
            new BuiltinAssets([new() { key = "shader_Custom_Hair", asset = new ShadersContainer { Material = new(Shader.Get("Custom/Hair")) } }]));
        using var loaded = Run(new ShaderlessAssetService(assets).LoadShadersAsync(CreateRef.FromAny(wearable)));
        Assert.Same(wearable, loaded.Item);
        Assert.Equal(("Custom/Hair", 3100, "GLOSSY"), (bare.Shader.Name, bare.Queue, Assert.Single(bare.Keywords)));
        Assert.Equal(Color.White, bare.GetColor("_ColorBase"));
        Assert.Equal(("Custom/Skin", 7), (whole.Shader.Name, whole.Queue));
    }

    [Fact]
    public void A_wearable_has_its_own_surface_again_when_the_last_who_loaded_it_lets_go()
    {
        PackageMaterial Surface() => new() { Name = "denim", Template = new(Shader.Get("Custom/Skin")), TextureProperties = [] };
        var (own, shared) = (Surface(), Surface());
        // Slot and jeans are single objects that both loads get, so a surface put in by one is
        // seen by the other. The shared one is found by name: the material is called "denim", and
        // so is the key.
        var slot = new SlotDataAsset { Material = own };
        var jeans = new AssetContainer { Recipe = new() { WardrobeSlot = "legs", Entries = [] }, Slots = [slot] };
        var assets = new BuiltinAssetsService(new BuiltinAssets([new() { key = "jeans", asset = jeans }, new() { key = "denim", asset = shared }]));
        var loader = new StaticWearableLoader(assets, new ShaderlessAssetService(assets));
        var (first, second) = (Run(loader.LoadAsync("jeans", AssetLod.Mid)), Run(loader.LoadAsync("jeans", AssetLod.Mid)));
        first.Dispose();
        // One of the two has let go, and the other still needs the shared surface. Putting the own
        // one back now would change what it is wearing.
        Assert.Same(shared, slot.Material);
        second.Dispose();
        Assert.Same(own, slot.Material);
    }

    [Fact]
    public void Settings_of_things_movements_and_authors_are_read_from_a_catalogue()
    {
        // Entries name each other by address and list the same addresses as deps: table needs leg,
        // leg needs oak, and oak needs mask3.
        Run(new TestContent()
            .Add("mask3", "Texture")
            .Add("oak", "ThingsSkinContainer", """{"AssetId":"table_leg_oak","Maps":[{"Type":"RgbaMask","Texture":"mask3"}]}""", deps: ["mask3"])
            .Add("leg", "ThingsSplitContainer", """{"AssetId":"table_leg","Skins":["oak"]}""", deps: ["oak"])
            .Add("table", "ThingsTemplate", """{"AssetId":"table","Category":"gnrlthing","Splits":["leg"]}""", deps: ["leg"])
            .Add("wheels", "ThingsAnimationContainer", """{"AnimationHooks":["BiWheel"],"Order":4}""")
            .Add("wave", "LooksAnimationContainer", """{"AssetId":"wave","Thumbnail":"mask3"}""", deps: ["mask3"])
            .Add("moves", "LocalAnimationCollections", """{"CollectionMetadata":[{"collection":"Wave","animation_type_from_link":["Camera"]}]}""")
            .Add("brown", "MaterialDataHairContainer", """{"AssetId":"brown"}""")
            .Add("colours", "MaterialDataContainerList", """{"MaterialContainers":["brown"]}""", deps: ["brown"])
            .LoadAsync());
        var assets = new AddressableAssetsService();
        T Load<T>(string address) where T : class => Run(assets.LoadAssetAsync<T>(address)).Item!;

        // Below the table the lookup goes by AssetId, "table_leg" and "table_leg_oak", while
        // AssetName gives the address "oak". The entry for oak states no number of regions, just
        // its RgbaMask map.
        var skin = Load<ThingsTemplate>("table").GetSplits("table_leg")!.GetSkin("table_leg_oak")!;
        Assert.Equal(("oak", 3), (skin.AssetName, skin.AvailableRegions));
        Assert.Equal(ThingsAnimationHook.BiWheel, Assert.Single(Load<ThingsAnimationContainer>("wheels").AnimationHooks));
        Assert.Equal(2, Load<LooksAnimationContainer>("wave").Thumbnail!.Width);
        Assert.Equal(AnimationType.Camera, Assert.Single(Assert.Single(Load<LocalAnimationCollections>("moves").CollectionMetadata).AnimationType!));
        // The list must give back the hair type itself, which IsType checks exactly: a base type
        // wouldn't pass.
        Assert.IsType<MaterialDataHairContainer>(Assert.Single(Load<MaterialDataContainerList>("colours").MaterialContainers));
    }

    [Fact]
    public void A_recorded_setup_makes_a_new_material()
    {
        var satin = new ShaderPropertyContainer { shaderProperties = ShaderPropertiesData.Of(new(Shader.Get("Custom/Skin")) { Name = "satin", Queue = 7 }) };
        // No material is passed to fill, so a new one is made, with name, shader and queue from
        // the record.
        var made = ShaderlessMaterialUtility.SetShaderPropsData(satin.shaderProperties, null);
        Assert.Equal((satin.materialName, satin.shaderName, 7), (made.Name, made.Shader.Name, made.Queue));
        Assert.Equal("", satin.materialData);
    }

    [Fact]
    public void Recipes_say_which_part_of_the_body_carries_them()
    {
        Assert.Equal(UtilMeshName.outerwear,
            UtilityVectorContainer.GetUtilityMeshFromBodyRecipe(new WardrobeRecipe { Name = "jacket-denim_v2", WardrobeSlot = "jacket", Entries = [] }));
        // This recipe is given no wardrobe slot, so "jacket" has to be found in its name, behind
        // the "m_".
        Assert.Equal(UtilMeshName.outerwear, UtilityVectorContainer.GetUtilityMeshFromBodyRecipe(new BaseRaceRecipe { Name = "m_jacket-denim", Entries = [] }));
    }
}
