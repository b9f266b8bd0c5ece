using Moxaris.Assets;
using Moxaris.Characters;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Assets;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.Models;
using Moxaris.Refs;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>Somebody in clothes of their own design. The pictures choose the template; the buttons show its next pieces, colours, surface and pattern.</summary>
public sealed class DesignScene : GalleryScene
{
    /// <summary>For the regions 1 to 4; the last one leaves the cloth as it is before anyone colours it.</summary>
    private static readonly int[][] palettes =
    [
        [0xFFC94D, 0xFF7A59, 0x3B2A6B, 0xFFF4E0], [0xF4F1FA, 0x6C3BFF, 0xFF4F9A, 0x2A2050], [0x1F3A3D, 0xE8E2D0, 0xD9603B, 0x7FB7A6], [0xF7A8C4, 0xFDF3F6, 0xB3262E, 0x7A1F3D], [],
    ];

    /// <summary>What is worn with the design, as far as it goes with it.</summary>
    private static readonly string[] others = ["hair-0007-braid_skin0000", "underwearTop-0002-tankTop_skin0000", "pants-0001-jeans_skin0000", "shoes-0001-sneakers_skin0000"];

    public override float PictureAfter => 0.5f;

    public override void Build(Canvas canvas)
    {
        Loading = ShowAsync(canvas, AvatarStage.Build(canvas, 0.56f, 2.81f));
        Loading.Forget();
    }

    private static async Task ShowAsync(Canvas canvas, Node place)
    {
        var assets = await BuiltContent.OpenAsync();
        var addresses = AssetCatalogs.Find("elementcontainer").Select(element => element.PrimaryKey[..element.PrimaryKey.IndexOf('_')] + "_template").Distinct();
        var templates = new List<UgcTemplate>();
        foreach (var address in addresses) templates.AddRange(await assets.LoadAsync<UgcTemplate>(canvas.Node, address));
        // After the last one comes plain cloth.
        Texture?[] surfaces = [null, .. await assets.LoadAsync<Texture>(canvas.Node, "ugcwmaterial")], patterns = [.. await assets.LoadAsync<Texture>(canvas.Node, "ugcwpattern"), null];
        var (template, pieces, palette, surface, pattern, build) = (templates[0], 0, 0, 0, 0, 1);
        var person = await AvatarStage.EnterAsync(place, "female", others);
        var last = WearAsync();
        await last;

        var page = Area.Overlay(canvas.Node, StyleSheet.Light, 16);
        page.Push();
        var card = page.Card("Designer", 12, 12);
        card.Node.Get<Panel>()!.Color = StyleSheet.Light.Background;
        card.PictureCells("Templates", 58, 4, templates.Select(found => (found.Name, found.Icon)), name => Change(() => (template, pieces) = (templates.First(found => found.Name == name), 0)));
        var row = card.Row("Choices", 8, alignment: ChildAlignment.MiddleCenter);
        row.IconButton("Pieces", "content_cut").Clicked.Add(() => Change(() => pieces++));
        row.IconButton("Colours", "palette").Clicked.Add(() => Change(() => palette++));
        row.IconButton("Surface", "texture").Clicked.Add(() => Change(() => surface++));
        row.IconButton("Pattern", "local_florist").Clicked.Add(() => Change(() => pattern++));
        row.IconButton("Build", "accessibility_new").Clicked.Add(() => Change(() => build++));

        void Change(Action change)
        {
            change();
            // One after the other, so that the last choice is what is seen.
            (last = WearAfterAsync(last)).Forget();
        }

        async Task WearAfterAsync(Task before)
        {
            await before;
            await WearAsync();
        }

        async Task WearAsync()
        {
            var slots = new List<SlotDataAsset>();
            for (var split = 0; split < template.ElementsPerSplit.Count; split++)
            {
                // Each split goes on to its next element after another number of steps, so that all combinations are seen.
                var element = (split == 0 ? pieces : pieces / template.ElementsPerSplit[split - 1]) % template.ElementsPerSplit[split] + 1;
                var id = template.AssetId + (template.IsLockAvailable && split == 0 ? "_lock01" : $"_s{split + 1:00}e{element:00}");
                slots.AddRange((await assets.LoadAsync<ElementContainer>(canvas.Node, id)).Single().SlotDataAssets);
            }
            await person.BodyVariation!.SetBodyVariationAsync(UnifiedBodyVariation.All[build % 2]);
            await person.Outfit!.LoadAndSetEquippedAssetsAsync(others);
            await person.Outfit.EquipAssetAsync(CreateRef.FromAny(Sew(template, slots)));
            await person.RebuildMoxariAsync();
            foreach (var material in person.Moxari.Renderer!.SharedMaterials.OfType<Material>().Where(material => material.HasProperty("_RGBAMask")))
                Colour(material, palettes[palette % palettes.Length], surfaces[surface % surfaces.Length], patterns[pattern % patterns.Length]);
        }
    }

    private static OutfitAsset Sew(UgcTemplate template, List<SlotDataAsset> slots)
    {
        var metadata = new OutfitAssetMetadata(null, null)
        {
            Id = string.Join('+', slots.Select(slot => slot.Name)),
            Slot = template.Slot,
            Subcategory = template.Subcategory,
            CollisionData = template.CollisionData.ToOutfitCollisionData(),
        };
        var recipe = new WardrobeRecipe { Name = template.Name, WardrobeSlot = template.Slot!, Entries = [.. slots.Select(slot => new RecipeEntry(slot.Name, []))], Hides = [.. template.MeshHideAssets] };
        return new(AssetLod.Mid, metadata, recipe, [.. slots], []);
    }

    private static void Colour(Material material, int[] palette, Texture? surface, Texture? pattern)
    {
        material.SetFloat("_CustomColors", palette.Length > 0 ? 1 : 0);
        for (var region = 1; region <= palette.Length; region++)
        {
            material.SetColor($"_Area{region}Color", Color.FromRgb(palette[region - 1]));
            material.SetTexture($"_Area{region}Material", surface);
            material.SetFloat($"_Area{region}MaterialScale", 5);
        }
        material.SetTexture("_Area1PatternTexture", pattern);
        material.SetFloat("_Area1PatternScale", 5);
        material.SetFloat("_Area1PatternGain", 1);
    }
}
