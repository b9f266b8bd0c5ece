/*
 * Renders icons of garments, surfaces and styles and lays them out on a page in three sections.
 * ShowAsync opens the content, builds the loaders and renderers, and starts three groups of tasks
 * before it awaits the first, so the groups run side by side. StyleOf gives garments and styles
 * their look from the palettes and the catalogue ids. Kept ties a finished picture to the page's
 * node and passes its texture on.
 */
using Moxaris.Components.Avatars;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Outfits;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Assets;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Ui;
using Moxaris.Refs;
using Moxaris.UGCW.Basic;
using Moxaris.UI;
using Pattern = Moxaris.CustomWearables.Model.Pattern;

namespace Moxaris.Gallery;

/// <summary>The pictures that stand for garments, surfaces and styles. All are taken at once.</summary>
public sealed class DesignPicturesScene : GalleryScene
{
    /// <summary>For the regions 1 to 4.</summary>
    private static readonly int[][] palettes =
        [[0xFFC94D, 0xFF7A59, 0x3B2A6B, 0xFFF4E0], [0xF4F1FA, 0x6C3BFF, 0xFF4F9A, 0x2A2050],
            [0x2F6F73, 0xE8E2D0, 0xD9603B, 0x7FB7A6], [0xF7A8C4, 0xFDF3F6, 0xB3262E, 0x7A1F3D]];

    public override void Build(Canvas canvas) => Loading = ShowAsync(Area.Page(canvas.Node, StyleSheet.Light, 10));

    private static async Task ShowAsync(Area page)
    {
        var assets = await BuiltContent.OpenAsync();
        var (surfaces, patterns) = (StyleTextures.Materials(assets), StyleTextures.Patterns(assets));
        var data = new UgcTemplateDataService(assets);
        var (templates, elements) = (new DefaultWearableCreator(new UgcTemplateLoader(assets, data)), new UgcElementLoader(assets, data));
        var (renderer, icons) = (new WearableRenderer(elements, new PluroMaterialBuilder(elements, surfaces, patterns, null)), new WearableSkinIconService());
        string[] surfaceIds = [.. AssetCatalogs.Find("ugcwmaterial").Select(found => found.PrimaryKey)],
            patternIds = [.. AssetCatalogs.Find("ugcwpattern").Select(found => found.PrimaryKey)];

        // WhenAll starts a task per template at once and returns the results in the order of the
        // ids, whichever ends first.
        var garments = Task.WhenAll(BuiltContent.TemplateIds().Select(async (id, i) =>
        {
            var design = (await templates.CreateAsync(id))!;
            foreach (var split in design.Splits!)
            {
                split.UseDefaultColors = false;
                // RegionNumber counts from 1 and a palette from 0. With i = 5, region 2 gets
                // palettes[5 % 4][1], which is 0x6C3BFF.
                foreach (var region in split.Regions!) region.Style = StyleOf(i, region.RegionNumber - 1);
            }
            using var render = await renderer.RenderWearableAsync(design);
            return (id, Kept(CreateRef.FromEngineObject(icons.RenderSkinIcon(id, render)!)));
        }));
        var surfaceIcons = new SurfaceTextureIconRenderer();
        var swatches = Task.WhenAll(surfaceIds.Select(async id =>
        {
            using var surface = await surfaces.LoadAssetAsync(id);
            return (id, Kept(await surfaceIcons.CachedRenderIconAsTexture(id, surface.Item)));
        }));
        var styleIcons = new StyleThumbnailRenderer(surfaces, patterns);
        // i % 4 walks through the four colours of a palette, and i % 3 leaves out the pattern on
        // each third style. Together with the limit in StyleOf, the styles 1, 4, 5, 8 and 13 have
        // a pattern.
        var balls = Task.WhenAll(Enumerable.Range(0, 15)
            .Select(async i => ($"Style{i}", Kept(await styleIcons.RenderStyleThumbnailAsync(StyleOf(i, i % 4, hasPattern: i % 3 > 0))))));

        page.Node.Borrow(CreateRef.FromDisposable(surfaceIcons), CreateRef.FromDisposable(styleIcons));
        page.Label("Garments", "Garments", StyleSheet.Title);
        page.PictureCells("GarmentIcons", 117, 6, await garments);
        page.Label("Surfaces", "Surfaces", StyleSheet.Title);
        page.PictureCells("SurfaceIcons", 55, 0, await swatches);
        page.Label("Styles", "Styles", StyleSheet.Title);
        page.PictureCells("StyleIcons", 66, 4, await balls);

        Texture? Kept(Ref<Texture> picture)
        {
            page.Node.Borrow(picture);
            return picture.Item;
        }

        // Region must be 0 to 3, as a palette has four colours, while palette can be any index
        // from 0, as it wraps round. Patterns go on regions 0 and 1 alone, so 2 and 3 stay plain
        // even with hasPattern. Without a surface in the catalogue the remainder by zero throws.
        Style StyleOf(int palette, int region, bool hasPattern = true) => new()
        {
            Color = Color.FromRgb(palettes[palette % palettes.Length][region]),
            SurfaceTextureId = surfaceIds[palette % surfaceIds.Length],
            SurfaceScale = 5,
            Pattern = hasPattern && region < 2 ? new Pattern { TextureId = patternIds[(palette + region) % patternIds.Length], Scale = 4 } : null,
        };
    }
}
