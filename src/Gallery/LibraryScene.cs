/*
 * Fills a page with swatches from the built content, under three headings. Build only makes the
 * page and leaves the rest to ShowAsync, whose task it keeps in Loading. The sections are awaited
 * one after the other, so their order in the code is their order on the page.
 */
using Moxaris.Assets;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Ui;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>What clothes are designed with: surfaces in some colours, patterns on cloth, prints and patches.</summary>
public sealed class LibraryScene : GalleryScene
{
    private const float Swatch = 55;

    private static readonly int[] cloth = [0xF0708F, 0xF2B84B, 0x5A7FB8, 0x8E74F0, 0x5FAE8B, 0xF4EFE4];

    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, 10);
        Loading = ShowAsync(page);
    }

    private static async Task ShowAsync(Area page)
    {
        var assets = await BuiltContent.OpenAsync();
        page.Label("Surfaces", "Surfaces", StyleSheet.Title);
        page.PictureCells("SurfaceSwatches", Swatch, 0,
            (await assets.LoadAsync<Texture>(page.Node, "ugcwmaterial")).Select(surface => (surface.Name, (Texture?)surface)), tints: cloth);
        page.Label("Patterns", "Patterns", StyleSheet.Title);
        page.PictureCells("PatternSwatches", Swatch, 0, await Pictures("pattern"));
        page.Label("Prints", "Prints and patches", StyleSheet.Title);
        page.PictureCells("PrintSwatches", Swatch, 5, [.. await Pictures("decal"), .. await Pictures("patch")]);

        async Task<IEnumerable<(string, Texture?)>> Pictures(string kind)
        {
            // The loads of one kind run together, and WhenAll returns them in the order of the
            // rows. A row without an asset_type turns into empty text here and matches none of the
            // kinds asked for.
            var pictures = await Task.WhenAll(BuiltContent.Rows("image_library_cms").Where(row => $"{row["asset_type"]}" == kind)
                .Select(row => assets.LoadAsync<Texture>(page.Node, row["asset_address"] + "_thumbnail")));
            // A load gives a list of textures and the first is shown, so each address has to yield
            // at least one.
            return pictures.Select(found => (found[0].Name, (Texture?)found[0]));
        }
    }
}
