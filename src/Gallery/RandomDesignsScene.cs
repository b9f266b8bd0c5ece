/*
 * Shows, for each template, several wearables with random designs as pictures in a grid, and makes
 * new ones at a press of the button. Build puts up the empty page at once and leaves the rest to
 * OpenAsync, which makes the loaders and the renderer, hooks up the button and starts the first
 * throw. ThrowAsync runs one MakeAsync for each picture and then replaces the whole column of the
 * throw before.
 */
using Moxaris.Components.Avatars;
using Moxaris.CustomWearables.Outfits;
using Moxaris.CustomWearables.Randomizer;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.Refs;
using Moxaris.UGCW.Basic;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>What the dice make of each template. Another throw gives others.</summary>
public sealed class RandomDesignsScene : GalleryScene
{
    private const int DesignsOfEach = 4;

    public override string Steps => """
        tap Throw
        """;

    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, 10);
        var designs = page.Column("Designs", 0);
        var again = page.MainButton("Throw", "Throw the dice");
        Loading = OpenAsync();

        async Task OpenAsync()
        {
            var assets = await BuiltContent.OpenAsync();
            var data = new UgcTemplateDataService(assets);
            var elements = new UgcElementLoader(assets, data);
            var (templates, icons) = (new DefaultWearableCreator(new UgcTemplateLoader(assets, data)), new WearableSkinIconService());
            var renderer = new WearableRenderer(elements,
                new PluroMaterialBuilder(elements, StyleTextures.Materials(assets), StyleTextures.Patterns(assets), null));
            var ids = BuiltContent.TemplateIds();
            // Until this line has run the button has no handler, so a press during loading starts
            // no throw with services that are not there yet.
            again.Clicked.Add(() => ThrowAsync().Forget());
            await ThrowAsync();

            async Task ThrowAsync()
            {
                // Task.WhenAll keeps the order of its tasks, so the pictures of a template stay
                // together, numbered 1 to 4, whichever is done first. The old pictures stay up
                // while it waits.
                var pictures = await Task.WhenAll(ids.SelectMany(id => Enumerable.Range(1, DesignsOfEach).Select(number => MakeAsync(id, number))));
                // ToArray takes a copy, as destroying a child can change the list that is being
                // walked.
                foreach (var old in designs.Node.Children.ToArray()) old.Destroy();
                var shown = designs.Column("Pictures", 0);
                // The new column borrows the textures, not the lasting designs area, because this
                // column is what the next throw destroys.
                shown.Node.Borrow(pictures.Select(picture => (Ref)picture.Picture));
                shown.PictureCells("Grid", 78, 4, pictures.Select(picture => (picture.Name, picture.Picture.Item)));
            }

            async Task<(string Name, Ref<Texture> Picture)> MakeAsync(string template, int number)
            {
                var design = (await templates.CreateAsync(template))!;
                WearableRandomizer.RandomizeWearable(design);
                // The render serves only to draw the icon and is disposed when the method returns;
                // the icon goes on in its own ref.
                using var render = await renderer.RenderWearableAsync(design);
                return ($"{template} {number}", CreateRef.FromEngineObject(icons.RenderSkinIcon(template, render)!));
            }
        }
    }
}
