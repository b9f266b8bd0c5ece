/*
 * Checks how an avatar wears a design while it is being edited. The constructor dresses an avatar
 * in three clothes, counts its rebuilds and starts a preview on its outfit; tests then apply
 * designs and mostly end by disposing the preview, which has to give the clothes back.
 * EquippedAssetIds tells what the outfit holds, Seen what the avatar is made of, and the two can
 * differ when a piece is equipped but not drawn.
 */
using Moxaris.App.Tests.Avatar;
using Moxaris.Components.Avatars;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Outfits;
using Moxaris.CustomWearables.Service;
using Color = Moxaris.Engine.Maths.Color;

namespace Moxaris.App.Tests.CustomWearables;

/// <summary>Somebody designs clothes on the own avatar.</summary>
public sealed class PreviewTests : ContentTest
{
    /// <summary>
    /// The shirt has to stay first: tests take clothes[0] for the own top and clothes[1..] for the
    /// rest.
    /// </summary>
    private static readonly string[] clothes = ["shirt-0001-tee_skin0000", "pants-0001-jeans_skin0000", "shoes-0001-sneakers_skin0000"];

    private readonly UnifiedMoxariController person;
    private readonly MoxariPreviewWearableRender preview;
    /// <summary>
    /// Counted only after Make has returned, so tests compare it with an earlier value, not with a
    /// fixed number.
    /// </summary>
    private int builds;

    public PreviewTests()
    {
        var definition = new AvatarDefinition { Species = MoxariSpecies.Unified, Outfits = [[.. clothes]] };
        definition.SetAvatarFeature(new DecoratedSkinDefinition());
        person = Make(definition);
        person.Moxari.RootRebuilt += () => builds++;
        preview = Start();
    }

    [Fact]
    public void Colours_show_at_once_and_only_another_piece_builds_the_avatar()
    {
        var design = Design("jacket-0001", "s01e01", "s02e01");
        Run(preview.ApplyWearableAsync(design));
        var (before, cloth) = (builds, Cloth("jacket-0001_s01e01")!);
        // The design is changed in place and handed over again, so comparing it by reference with
        // the last one would find no difference.
        design.Splits![0].Regions![0].Style!.Color = new(1, 0, 0);
        // Not put through Run: a new colour has to be done when the call returns.
        Assert.True(preview.ApplyWearableAsync(design).IsCompleted);
        Assert.Equal((new Color(1, 0, 0), before), (cloth.GetColor("_Area1Color"), builds));
        design.Splits[1].ElementId = "jacket-0001_s02e02";
        Run(preview.ApplyWearableAsync(design));
        // The new piece costs one build. The piece that stayed keeps its very material, and the
        // replaced one is gone.
        Assert.Equal((before + 1, true, true),
            (builds, Cloth("jacket-0001_s01e01") == cloth, Cloth("jacket-0001_s02e01") == null && Cloth("jacket-0001_s02e02") != null));
        Run(preview.DisposeAsync());
        Assert.Empty(Problems);
    }

    [Fact]
    public void The_last_of_many_quick_choices_is_worn_and_who_leaves_stands_there_as_before()
    {
        string[] templates = ["hoodie-0001", "shirt-0001", "pants-0001", "hat-0001", "shoes-0001"];
        for (var i = 0; i < 20; i++)
        {
            preview.ApplyWearableAsync(Design(templates[i % templates.Length], "lock01")).Forget();
            // Zero, one or two steps in turn, so that choices overtake each other at different
            // stages of their work.
            Step(i % 3);
        }
        Run(preview.ApplyWearableAsync(Design("hoodie-0001", "lock01")));
        Assert.NotNull(Cloth("hoodie-0001_lock01"));
        // Exactly one such material means that none of the overtaken designs is still drawn.
        Assert.Single(person.Moxari.Renderer!.SharedMaterials, material => material!.HasProperty("_RGBAMask"));
        // Pants and shoes were designed on the way, yet the own ones have to be back.
        Assert.Superset(clothes[1..].ToHashSet(), person.Outfit!.EquippedAssetIds.ToHashSet());

        // Still under way when the preview ends; disposal has to settle it and leave no trace.
        preview.ApplyWearableAsync(Design("dress-0001", "s01e01", "s02e02")).Forget();
        Run(preview.DisposeAsync());
        Assert.Equal(clothes.Order(), person.Outfit.EquippedAssetIds.Order());
        Assert.DoesNotContain(person.Moxari.Renderer.SharedMaterials, material => material!.HasProperty("_RGBAMask"));
        Assert.Empty(Problems);
    }

    [Fact]
    public void The_last_of_many_quick_pieces_is_worn_once()
    {
        for (var i = 0; i < 20; i++)
        {
            preview.ApplyWearableAsync(Design("jacket-0001", "s01e01", $"s02e0{1 + i % 2}")).Forget();
            Step(i % 3);
        }
        Run(preview.ApplyWearableAsync(Design("jacket-0001", "s01e01", "s02e02")));
        // The whole list is compared, so a piece worn twice or a leftover s02e01 would fail.
        Assert.Equal(["jacket-0001_s01e01", "jacket-0001_s02e02"], person.Moxari.Renderer!.SharedMaterials.Select(material => material!.Name)
            .Where(name => name.StartsWith("jacket", StringComparison.Ordinal)).Order());
        Assert.Empty(Problems);
    }

    [Fact]
    public void What_was_saved_meanwhile_stays_on()
    {
        Run(preview.ApplyWearableAsync(Design("shirt-0001", "lock01")));
        Run(person.Outfit!.LoadAndEquipAssetAsync("hoodie-0001-classic_skin0000"));
        // The designed shirt is equipped under its template's id, so this takes the design off
        // while the preview still runs.
        Run(person.Outfit.UnequipAssetAsync("shirt-0001_template"));
        Run(preview.DisposeAsync());
        Assert.Contains("hoodie-0001-classic_skin0000", person.Outfit.EquippedAssetIds);
        // The own shirt must not come back over what was put on in the meantime.
        Assert.DoesNotContain(clothes[0], person.Outfit.EquippedAssetIds);
    }

    [Theory]
    [InlineData("shirt-0001", "jacket-0001-biker_skin0002")]
    [InlineData("underwearTop-0001", "jacket-0001-biker_skin0002")]
    [InlineData("hoodie-0001", "bag-0001-backpack_skin0000")]
    [InlineData("pants-0001", "shirt-0001-tee_skin0000")]
    [InlineData("pants-0001", "underwearTop-0002-tankTop_skin0000")]
    [InlineData("shoes-0001", "pants-0001-jeans_skin0000")]
    public void What_lies_over_a_garment_steps_aside_while_somebody_designs_that(string template, string over)
    {
        Run(person.Outfit!.LoadAndSetEquippedAssetsAsync([over]));
        // Makes the avatar follow the new outfit before Seen is read for comparison.
        Run(person.RebuildMoxariAsync());
        var before = Seen();
        Run(preview.ApplyWearableAsync(Design(template, "lock01")));
        // The piece stays equipped and is merely not drawn.
        Assert.True(person.Outfit.IsAssetEquipped(over));
        Assert.DoesNotContain(over, Seen());
        Run(preview.DisposeAsync());
        Assert.Equal(before, Seen());
    }

    [Fact]
    public void Shorts_stay_on_while_somebody_designs_shoes_and_nobody_is_naked()
    {
        Run(person.BodyVariation!.SetBodyVariationAsync(UnifiedBodyVariation.Female));
        string[] worn = ["shirt-0001-tee_skin0000", "shorts-0001-denim_skin0000"];
        Run(person.Outfit!.LoadAndSetEquippedAssetsAsync(worn));
        Run(preview.ApplyWearableAsync(Design("shoes-0001", "lock01")));
        Assert.Superset(worn.ToHashSet(), Seen().ToHashSet());
        Run(preview.ApplyWearableAsync(Design("pants-0001", "lock01")));
        // The shorts give way to the pants and the shirt steps aside, so a bra has to fill in.
        Assert.Equal(["pants-0001_template", "underwearTop-0003-bra_skin0001"], Seen());
    }

    [Fact]
    public void Without_the_template_the_avatar_shows_its_own_clothes()
    {
        Run(preview.ApplyWearableAsync(Design("shirt-0001", "lock01")));
        var design = Design("shirt-0001", "lock01");
        // The elements exist and only the template doesn't. The failed call must still take the
        // earlier design off.
        design.TemplateId = "gone-0001";
        Assert.Throws<InvalidOperationException>(() => Run(preview.ApplyWearableAsync(design)));
        Assert.Equal(clothes.Order(), person.Outfit!.EquippedAssetIds.Order());
        Assert.Null(Cloth("shirt-0001_lock01"));
    }

    [Fact]
    public void Many_designs_hold_no_more_than_the_first()
    {
        Dictionary<Type, int>? held = null;
        for (var i = 0; i < 4; i++)
        {
            var next = Start();
            Run(next.ApplyWearableAsync(Design("hoodie-0001", "lock01")));
            Run(next.DisposeAsync());
            Step(3);
            // Taken after the first round, when whatever is loaded once and kept is already there.
            // The next three rounds may add nothing to it.
            held ??= LiveHandles.ByType.ToDictionary();
        }
        Assert.Equal(held, LiveHandles.ByType);
    }

    /// <summary>
    /// Services and loaders are new with each call; only the avatar and the assets are shared
    /// between previews.
    /// </summary>
    private MoxariPreviewWearableRender Start()
    {
        var templates = new UgcTemplateDataService(assets);
        var elements = new UgcElementLoader(assets, templates);
        return new(person, person.Outfit!, new(new UgcTemplateLoader(assets, templates), elements,
            new PluroMaterialBuilder(elements, StyleTextures.Materials(assets), StyleTextures.Patterns(assets), null)));
    }

    private string[] Seen() => [.. person.Moxari.OutfitAssets.Select(piece => piece.Id!).Order()];

    /// <summary>
    /// Materials bear the name of their element, and null means that the element isn't on the
    /// avatar.
    /// </summary>
    private Material? Cloth(string element) => person.Moxari.Renderer!.SharedMaterials.FirstOrDefault(material => material!.Name == element);

    /// <summary>
    /// Joins template and piece, so "shirt-0001" and "lock01" give "shirt-0001_lock01". Only region
    /// 1 gets a style.
    /// </summary>
    private static Wearable Design(string template, params string[] elements) => new()
    {
        TemplateId = template,
        Splits = [.. elements.Select(
            element => new Split { ElementId = $"{template}_{element}", Regions = [new() { RegionNumber = 1, Style = new() { Color = Color.White } }] })],
    };
}
