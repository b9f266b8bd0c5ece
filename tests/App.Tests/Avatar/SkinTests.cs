/*
 * Checks what the material of the skin shows while colours, make-up, tattoos and bakes come and
 * go. A test gives the skin to a controller together with a Loader, whose loads can fail or be
 * held back, and then reads the shader properties of the live material. The count of the skin's
 * updates tells whether a repeated or failed wish stays silent, and the Loader's list tells
 * whether assets are given back. Several tests end by disposing the controller or the skin and
 * looking at what is left.
 */
using Moxaris.Components.Avatars;

namespace Moxaris.App.Tests.Avatar;

public class SkinTests : AppTest
{
    private readonly PluroSkinMoxariMaterial skin;
    /// <summary>
    /// xUnit makes a new instance for each test, so this starts at zero with a fresh skin.
    /// </summary>
    private int changes;

    public SkinTests()
    {
        AvatarResources.Register();
        skin = new(UnifiedMaterialSlot.Skin, "ultra", null);
        skin.Updated += () => changes++;
    }

    private Material Live => skin.NonBakedMaterial!;

    [Fact]
    public void The_last_colour_that_was_asked_for_stays_and_the_first_one_comes_back_at_the_end()
    {
        var original = Live.GetColor("_SkinColor");
        var loads = new Loader<ColorAsset>(id => new(id, new(0, 1, 0))) { Waits = { ["slow"] = new() } };
        var controller = new SkinColorController(skin, loads);
        var updates = 0;
        controller.Updated += () => updates++;
        // Before any choice the current colour has a made-up id that spells out its four channels.
        Assert.Equal("unknown-RGBA(0.860, 0.650, 0.540, 1.000)", controller.CurrentColor!.Id);
        // This load still waits when red is set, so its green comes too late and must be dropped.
        var slow = controller.LoadAndSetSkinColorAsync("slow");
        for (var i = 0; i < 2; i++) controller.SetSkinColor(new Color(1, 0, 0));
        loads.Waits["slow"].TrySetResult();
        Run(slow);
        Run(controller.LoadAndSetSkinColorAsync("nothing"));
        Assert.True(controller.IsColorEquipped("color: #FF0000FF"));
        // Red was set twice and "nothing" has no asset, yet one update is all that either side may
        // see.
        Assert.Equal((new Color(1, 0, 0), 1, 1), (Live.GetColor("_SkinColor"), updates, changes));
        Run(controller.LoadAndSetSkinColorAsync("green"));
        Assert.Equal(new(0, 1, 0), Live.GetColor("_SkinColor"));
        // As avatars are stored with any colour of their own.
        Run(controller.LoadAndSetSkinColorAsync("color: #0000FFFF"));
        // The loader would make green for this id too, so blue can only come from the id itself.
        Assert.Equal(new(0, 0, 1), Live.GetColor("_SkinColor"));

        controller.Dispose();
        // Red, green, blue and the return to the first colour make four changes.
        Assert.Equal((original, 4), (Live.GetColor("_SkinColor"), changes));
        Assert.Empty(loads.Held);
    }

    [Fact]
    public void The_usual_colour_stands_in_for_one_that_cant_be_had_and_isnt_kept_as_it()
    {
        using var controller = new SkinColorController(skin, new Loader<ColorAsset>(id => new(id, Color.White)));
        controller.SetSkinColor(Color.Black);
        // In the test above a load of "nothing" without this call left the colour alone. After it,
        // the usual colour is shown and the wanted id is remembered.
        controller.Expect("nothing");
        Run(controller.LoadAndSetSkinColorAsync("nothing"));
        Assert.Equal((new(0.624f, 0.467f, 0.369f), "nothing"), (Live.GetColor("_SkinColor"), controller.WantedColorId));
        var (shown, wanted) = (controller.CurrentColor, controller.WantedColorId);
        controller.SetSkinColor(Color.Black);
        Assert.Null(controller.MissingColorId);
        controller.SetSkinColor(shown, wanted);
        Assert.Equal("nothing", controller.MissingColorId);
    }

    [Fact]
    public void Make_up_shows_in_its_colours_and_leaves_the_skin_as_it_was()
    {
        var (pictures, colors) = (new Loader<Texture2DAsset>(id => new(id, AssetLod.Mid, new(1, 1))),
            new Loader<MakeupColorAsset>(id => new(id, new(1, 0, 0), new(0, 1, 0), new(0, 0, 1))));
        var (makeup, makeupColors) = (new MakeupController(skin, pictures), new MakeupColorController(skin, colors));
        var freckles = Live.GetColor("_FrecklesColor");
        // Hat is no slot for make-up. It must end in one report and not keep the other slots from
        // their colours.
        Run(Task.WhenAll(MakeupSlot.All.Append("Hat").Select(slot => makeupColors.LoadAndEquipAssetAsync("rgb", slot))));
        Assert.Equal((new(1, 0, 0), new(0, 0, 1)), (Live.GetColor("_FrecklesColor"), Live.GetColor("_LipstickColor3")));
        // Colours alone don't count as a change while no picture is worn. Below, the picture makes
        // the first change and clearing its colour the second.
        Assert.Equal(0, changes);
        Run(makeup.LoadAndEquipAssetAsync("lips", MakeupSlot.Lipstick));
        Assert.NotNull(Live.GetTexture("_Lipstick"));
        Run(makeupColors.ClearSlotAsync(MakeupSlot.Lipstick));
        Assert.Equal((Color.White, 2), (Live.GetColor("_LipstickColor3"), changes));

        makeup.Dispose();
        makeupColors.Dispose();
        Assert.Null(Live.GetTexture("_Lipstick"));
        Assert.Equal(freckles, Live.GetColor("_FrecklesColor"));
        Assert.Empty(pictures.Held.Concat(colors.Held));
        Assert.Contains("rgb can't be worn as Hat: ", Assert.Single(Reports));
    }

    [Fact]
    public void Each_tattoo_has_its_place_and_the_ninth_has_none()
    {
        var tattoos = new Loader<Texture2DAsset>(id => new(id, AssetLod.Mid, new(1, 1)));
        var presets = UnifiedTattooSlot.TattooTransformPresets;
        // The skin has eight places, so the ninth preset is reported and left out.
        var controller = new TattooPresetController(skin, tattoos, [.. presets, new("Nose", 1, 1, 1, 1)]);
        Assert.Contains("more tattoo transform presets", Assert.Single(Reports));
        // Builds the presets again from what the material holds, so a value written to the wrong
        // property makes them unequal.
        Assert.Equal(presets,
            presets.Select((preset, i) => new TattooTransformPreset(preset.Id, Value(i, "PosX"), Value(i, "PosY"), Value(i, "Rotation"), Value(i, "Scale"))));
        var before = changes;
        // Nose comes to nothing and the second wish for the same rose is silent, so both calls
        // together make one change.
        Run(controller.LoadAndSetEquippedAssetsAsync([("rose", UnifiedTattooSlot.LowerBack), ("rose", "Nose")]));
        Run(controller.LoadAndEquipAssetAsync("rose", UnifiedTattooSlot.LowerBack));
        Assert.Equal(["rose"], controller.EquippedAssetIds);
        Assert.Equal(before + 1, changes);
        controller.Dispose();
        Assert.Equal(before + 2, changes);
        Assert.Equal(20, Value(6, "Scale"));
        Assert.Empty(tattoos.Held);

        // The shader counts from one: index 6 reads _Tattoo7Scale.
        float Value(int index, string name) => Live.GetFloat($"_Tattoo{index + 1}{name}");
    }

    [Fact]
    public void A_tattoo_without_a_preset_can_be_moved_and_changed()
    {
        var tattoos = new Loader<Texture2DAsset>(id => new(id, AssetLod.Mid, new(1, 1))) { Waits = { ["slow"] = new() } };
        var controller = new TattooController(skin, tattoos);
        var updates = 0;
        controller.Updated += () => updates++;
        var slot = controller.SlotControllers[^1];
        for (var i = 0; i < 2; i++) slot.Rotation = 30;
        Assert.Equal((30, 1), (Live.GetFloat("_Tattoo8Rotation"), updates));
        // The slow picture is asked for first and let through last. The later wish wins, and the
        // two count as one update.
        var wishes = Task.WhenAll(slot.LoadAndEquipTattooAsync("slow"), slot.LoadAndEquipTattooAsync("quick"));
        tattoos.Waits["slow"].TrySetResult();
        Run(wishes);
        Run(slot.LoadAndEquipTattooAsync("nothing"));
        Assert.Equal(("quick", 2), (slot.AssetId, updates));
        // An empty slot has nothing to clear, so the second call raises no update.
        for (var i = 0; i < 2; i++) slot.ClearTattoo();
        Assert.Equal((false, 3), (slot.IsEquipped, updates));
        Assert.Empty(tattoos.Held);
    }

    [Fact]
    public void A_baked_skin_is_shown_until_it_changes()
    {
        skin.Bake();
        var baked = skin.Material!;
        Assert.Equal(1024, baked.GetTexture("_Normal")!.Width);
        skin.Bake();
        Assert.Equal((baked, 1), (skin.Material, changes));
        // Tells the skin which material is being replaced, here none. Further down it is the old
        // bake, whose textures are gone a step later.
        skin.OnApplyingMaterial(null);

        skin.NotifyUpdate();
        Assert.Same(Live, skin.Material);
        skin.Bake();
        Step();
        Assert.NotSame(baked, skin.Material);
        // What the avatar still shows stays whole until it is given the new one.
        Assert.NotNull(baked.GetTexture("_AlbedoTransparency"));
        skin.OnApplyingMaterial(baked);
        Step();
        Assert.Null(baked.GetTexture("_AlbedoTransparency"));

        skin.Dispose();
        Step();
        Assert.Null(skin.Material);
        Assert.DoesNotContain(typeof(Material), LiveHandles.ByType);
    }

    [Fact]
    public void A_skin_that_changes_while_it_is_baked_stays_live()
    {
        var baking = skin.BakeAsync();
        Step();
        // Comes in the middle of the bake, whose result is then out of date and must not be shown.
        // The next bake runs undisturbed and is kept.
        skin.NotifyUpdate();
        Run(baking);
        Assert.Same(Live, skin.Material);
        Run(skin.BakeAsync());
        Assert.True(skin.IsBaked);
        skin.Dispose();
        Step();
        Assert.DoesNotContain(typeof(Material), LiveHandles.ByType);
    }

    /// <summary>Makes an asset for any id but "nothing". Loads wait for what is in <see cref="Waits"/>.</summary>
    private sealed class Loader<T>(Func<string, T> make) : IAssetLoader<T>
    {
        public readonly Dictionary<string, Completion> Waits = [];
        /// <summary>
        /// An id that is loaded twice stands here twice and a release takes out one, so the list is
        /// empty only when loads and releases match.
        /// </summary>
        public readonly List<string> Held = [];

        public async Task<Ref<T>> LoadAsync(string? assetId, string lod)
        {
            // Waiting comes before the look at "nothing", so a load that fails can be held back
            // too.
            if (Waits.TryGetValue(assetId!, out var wait)) await wait;
            if (assetId == "nothing") return default;
            Held.Add(assetId!);
            return CreateRef.FromAny(make(assetId!), _ => Held.Remove(assetId!));
        }
    }
}
