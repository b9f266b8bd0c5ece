/*
 * Follows materials through baking, from a whole renderer's list down to the parts that do the
 * work. A MaterialBaker asks its converters in order and falls back to a chosen behaviour when
 * none accepts the shader; texture copies and their names come from a TextureCopier. Results are
 * counted references, so the tests dispose them, step a frame and then look for materials that are
 * still held. Failures are mostly told by a dead reference and a line in Reports.
 */
using Moxaris.Components.Avatars;
using Moxaris.Components.Shaders;

namespace Moxaris.App.Tests.Avatar;

public class BakingTests : AppTest
{
    private static readonly Shader lit = Shader.Get("Engine/Lit"), unlit = Shader.Get("Engine/Unlit"), skin = Shader.Get("Custom/Skin");

    [Theory, InlineData(false), InlineData(true)]
    public void A_baked_renderer_owns_everything_it_shows(bool isSpread)
    {
        AvatarResources.Register();
        var picture = new Texture(2, 2, [.. Enumerable.Range(0, 16).Select(i => (byte)i)], "picture");
        var (body, shoes) = (new Material(skin) { Name = "body" }, new Material(lit) { Name = "shoes", MainTexture = picture });
        // The list has an empty place and the same material twice. The result must keep the
        // positions, leave null as null and use one baked material for both uses of body.
        Material?[] worn = [body, null, shoes, body];
        var baker = MoxarisShaders.LqPluroSimpleBaker!;
        // The spread and the immediate way must give the same result, so both go through the same
        // assertions.
        var baked = isSpread ? Run(baker.SingleRefBakeAsync(worn)) : baker.SingleRefBake(worn);
        var (first, second, third, last) = (baked.Item![0]!, baked.Item[1], baked.Item[2]!, baked.Item[3]);
        // The skin is converted and gets a new name, while the shoes are only copied and keep
        // theirs.
        Assert.Equal(("body_Converted", "shoes"), (first.Name, third.Name));
        Assert.Null(second);
        Assert.Same(first, last);
        // The body had no textures set, yet gets a map of 512 pixels: the baker draws what the
        // shader shows.
        Assert.Equal(512, first.GetTexture("_MetallicSmoothness")!.Width);
        Assert.Equal("body--_AlbedoTransparency", first.GetTexture("_AlbedoTransparency")!.Name);
        // What it was made of may go.
        var copy = third.MainTexture!;
        Assert.Equal(("picture", picture.GetPixel(1, 1)), (copy.Name, copy.GetPixel(1, 1)));
        // Destroying the source proves that the baked material holds a copy and doesn't lean on
        // the picture.
        picture.DestroyImmediate();
        Assert.NotNull(third.MainTexture);

        baked.Dispose();
        Step();
        Assert.DoesNotContain(typeof(Material), LiveHandles.ByType);
        Assert.All<EngineObject>([first, third, copy], thing => Assert.False(thing.IsAlive()));
        // The baker owns only what it made. The materials passed in must outlive the result.
        Assert.True(body.IsAlive() && shoes.IsAlive());
        Assert.Empty(Log.Concat(Reports));
    }

    [Fact]
    public void The_first_converter_that_accepts_a_material_decides()
    {
        // It returns an empty reference, which is how a converter says that it accepted a material
        // but couldn't convert it.
        var failing = new Converter { supportedShaders = [unlit], Convert = _ => default };
        var working = new Converter
        {
            supportedShaders = [unlit, skin],
            Convert = material => CreateRef.FromEngineObject(new Material(lit) { Name = material.Name + "!" }),
        };
        // The null entry is skipped. For the unlit shader failing comes before working, and for
        // the skin only working fits.
        var baker = new MaterialBaker { Name = "Baker", converters = [null, failing, working], materialCopier = new() };
        var (body, sign) = (new Material(skin) { Name = "body" }, new Material(unlit) { Name = "sign" });
        var held = baker.Bake(body);
        Assert.Equal("body!", held.Item!.Name);
        // While a result is held, the same material with the same values gives the same baked one.
        using (var again = baker.Bake(body)) Assert.Same(held.Item, again.Item);
        // Clearing the cache doesn't destroy what is still held; it only makes the next bake start
        // anew.
        baker.ClearCache();
        using (var anew = baker.Bake(body))
        {
            Assert.NotSame(held.Item, anew.Item);
            // The cache goes by the values of a material too, so an edited one is baked again.
            body.SetFloat("_Smoothness", 0.1f);
            using var changed = baker.Bake(body);
            Assert.NotSame(anew.Item, changed.Item);
        }
        // The failure of the first converter is final: working supports this shader as well but
        // isn't asked.
        Assert.False(baker.Bake(sign).IsAlive);
        Assert.StartsWith("Error [MaterialBaker] conversion failed. Material: sign (Material) | Converter: ", Assert.Single(Reports));

        // No converter supports the lit shader, so the result depends on the behaviour set below.
        var other = new Material(lit) { Name = "other" };
        Ref<Material> Fallen(ConversionNotSupportedBehaviour behaviour)
        {
            baker.conversionNotSupportedBehaviour = behaviour;
            return baker.Bake(other);
        }
        using (var copy = Fallen(ConversionNotSupportedBehaviour.Copy)) Assert.True(copy.IsAlive && copy.Item != other);
        using (var same = Fallen(ConversionNotSupportedBehaviour.Passthrough)) Assert.Same(other, same.Item);
        Assert.False(Fallen(ConversionNotSupportedBehaviour.ReturnNull).IsAlive);
        // The behaviour stays at Throw after this, which the bake of two materials below relies
        // on.
        Assert.Contains("Engine/Lit", Assert.Throws<NotSupportedException>(() => Fallen(ConversionNotSupportedBehaviour.Throw)).Message);
        // One that fails takes those before it along.
        Assert.Throws<NotSupportedException>(() => baker.SingleRefBake([body, other]));
        // This is the last reference the test holds. A material still alive afterwards would have
        // been left behind by the bake that threw.
        held.Dispose();
        Step();
        Assert.DoesNotContain(typeof(Material), LiveHandles.ByType);
    }

    [Fact]
    public void A_material_takes_its_values_along_to_another_shader()
    {
        var (own, picture) = (new Texture(1, 1) { Name = "own" }, new Texture(1, 1) { Name = "a picture" });
        // The template supplies what the source doesn't: its smoothness of 0.9 and its texture
        // remain, while the source's red replaces its colour.
        var template = new Material(lit) { MainTexture = own };
        template.SetFloat("_Smoothness", 0.9f);
        var converter = new ShaderSwitchConverter
        {
            outputMaterial = template,
            supportedShaders = [unlit],
            copyTextures = true,
            useCustomNameForTextureCopies = true,
        };
        var source = new Material(unlit) { Name = "sign" };
        source.SetColor("_Color", new(1, 0, 0));
        var copier = new TextureCopier();
        using (var plain = converter.ConvertWithoutCheck(source, copier))
        {
            Assert.Equal((new(1, 0, 0), 0.9f), (plain.Item!.GetColor("_Color"), plain.Item.GetFloat("_Smoothness")));
            Assert.Same(own, plain.Item.MainTexture);
        }
        source.MainTexture = picture;
        using (var copied = converter.ConvertWithoutCheck(source, copier)) Assert.Equal("sign--_MainTex", copied.Item!.MainTexture!.Name);
        // Without a copier the texture is shared, even though copyTextures is on.
        using (var shared = converter.ConvertWithoutCheck(source, null)) Assert.Same(picture, shared.Item!.MainTexture);
        // Unlike ConvertWithoutCheck, Convert refuses a shader that isn't in supportedShaders. The
        // report names the material by its shader, as it was given no name.
        Assert.False(converter.Convert(new(skin), null).IsAlive);
        Assert.EndsWith("Material: Custom/Skin | Shader: Custom/Skin", Assert.Single(Reports));
    }

    [Fact]
    public void Copies_of_textures_have_clean_names_of_their_own()
    {
        var copier = new TextureCopier { cacheAndEnsureUniqueNames = true, noWhiteSpacesInNames = true, ensureFileSystemCompatibleNames = true };
        // The order matters, as names are remembered. White space at the ends goes, a run of it
        // inside becomes one underscore, and the slash is dropped, so three inputs come to a_b and
        // the later two get a number. Blank stays empty, and null becomes unnamed.
        Assert.Equal(["a_b", "a_b(1)", "a_b(2)", "", "unnamed"], new[] { " a \t b ", "a b", "a/_b", " ", null }.Select(copier.CacheAndValidateTextureName));
        copier.ClearCache();
        Assert.Equal("a_b", copier.CacheAndValidateTextureName("a b"));
        // A texture with two layers isn't copied: the reference is dead and a report says so.
        Assert.False(copier.Copy(new RenderTexture(1, 1, layers: 2)).IsAlive);
        Assert.Contains("not supported for copying", Assert.Single(Reports));
    }

    [Fact]
    public void Values_of_properties_are_kept_and_put_back()
    {
        var material = new Material(lit);
        material.SetFloat("_Smoothness", 0.7f);
        var properties = new MaterialProperties { floats = [new("_Unknown", 1), new("_Smoothness", 0.1f)], colors = [new("_Color", new(0, 1, 0))] };
        // The lit shader has no _Unknown, so that entry is dropped and only _Smoothness remains
        // among the floats.
        properties.RemoveUnusedProperties(material);
        // The copy has values of its own. Reading the material into it must not overwrite the 0.1
        // that is written next.
        var before = properties.Copy();
        before.ReadValues(material);
        properties.WriteValues(material);
        Assert.Equal((0.1f, new Color(0, 1, 0)), (material.GetFloat("_Smoothness"), material.GetColor("_Color")));
        before.WriteValues(material);
        Assert.Equal((0.7f, Color.White), (material.GetFloat("_Smoothness"), material.GetColor("_Color")));
        Assert.Equal("_Smoothness", Assert.Single(before.floats).name);
    }

    [Fact]
    public void A_renderer_changes_between_baked_and_own_materials()
    {
        var own = new Material(lit);
        var renderer = new Node("Thing").Add<MeshRenderer>(set => set.SharedMaterial = own);
        var switcher = renderer.Node.Add<RendererMaterialBaker>();
        // Without a baker this reports once, and the switch after it has nothing to change and
        // adds no report.
        switcher.BakeMaterials();
        switcher.SwitchBakedMaterials();
        Assert.Equal("Error [RendererMaterialBaker] no MaterialBaker has been provided", Assert.Single(Reports));
        switcher.materialBaker = new() { materialCopier = new() };
        // Baking twice must neither lose the renderer's own material nor leave the first result
        // behind; the checks below cover both.
        for (var i = 0; i < 2; i++) switcher.BakeMaterials();
        Assert.NotSame(own, renderer.SharedMaterial);
        switcher.SwitchBakedMaterials();
        Assert.Same(own, renderer.SharedMaterial);
        switcher.SwitchBakedMaterials();
        Assert.NotSame(own, renderer.SharedMaterial);
        // Destroying the component gives the renderer its own material back and releases the baked
        // ones.
        switcher.DestroyImmediate();
        Assert.Same(own, renderer.SharedMaterial);
        Step();
        Assert.DoesNotContain(typeof(Material), LiveHandles.ByType);
    }

    private sealed class Converter : MaterialConverter
    {
        /// <summary>
        /// Hides the method of the base class, so that each test can hand in its conversion as a
        /// delegate.
        /// </summary>
        public new Func<Material, Ref<Material>> Convert { get; init; } = null!;

        /// <summary>
        /// The task is already complete, so baking with this converter needs no frames, whatever
        /// isSpread says.
        /// </summary>
        protected override Task<Ref<Material>> ConvertAsync(Material material, TextureCopier? textureCopier, bool isSpread) =>
            Task.FromResult(Convert(material));
    }
}
