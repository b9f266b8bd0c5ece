/*
 * Takes a profile picture and forty pictures of garments, surfaces and styles one after another,
 * then asks for all of them at once and compares the results pair by pair. Pictures returns
 * functions, not running tasks, so the caller decides when each one starts. The names of rendering
 * cameras, noted through Camera.BeforeRendering, show how often the booth was used and when the
 * late face may be asked for.
 */
using System.Security.Cryptography;
using Moxaris.Assets;
using Moxaris.Components.Avatars;
using Moxaris.Components.DI;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Outfits;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Assets;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Gallery;
using Moxaris.Looks;
using Moxaris.Refs;
using Moxaris.Stage;
using Moxaris.UGCW.Basic;
using Moxaris.UI;
using Pattern = Moxaris.CustomWearables.Model.Pattern;

namespace Moxaris.Desktop.Tests;

/// <summary>Pictures of clothes and of avatars share a layer of the scene, and turn off each other's light.</summary>
public sealed class DesignPicturesTests(StageFixture stage) : IClassFixture<StageFixture>
{
    private const int Count = 40;

    /// <summary>Takes those of clothes.</summary>
    private const string Booth = "PictureBooth";

    [Fact]
    public void Asked_for_at_once_while_a_profile_picture_is_taken_each_shows_the_same_as_alone() => stage.Run(() =>
    {
        Stage.Run(BuiltContent.OpenStageAsync());
        LookStage.Make(StyleSheet.Dark.Background);
        Stage.Run(SingleRealtimeLook.CreateAndEnable(new(People.All[1].SerializeDefinition()) { SceneId = "scenes-0003-studio_skin0001" }));
        var cameras = new List<string>();
        // The event is static, so the handler has to come off in the finally block, or it would go
        // on noting cameras in later tests.
        Camera.BeforeRendering += Note;
        try
        {
            List<Ref<Texture>> alone = [Stage.Run(FaceAsync()), .. Pictures().Select(take => Stage.Run(take()))];
            // All 41 must differ, or the comparison below couldn't tell when one picture was
            // delivered in place of another.
            Assert.Equal(Count + 1, alone.Select(picture => Convert.ToHexString(SHA1.HashData(picture.Item!.Pixels))).Distinct().Count());
            // Emptied so that the count below covers the second round alone, and so that
            // LateFaceAsync doesn't find a booth from the first round and return at once.
            cameras.Clear();
            // A new list brings its own renderers and loaders instead of those that the first
            // round used.
            var clothes = Pictures();
            // One face is asked for with them, and one when the first of them is there. Some of them are asked for twice.
            var together = Stage.Run(Task.WhenAll([FaceAsync(), .. clothes.Select(take => take()), LateFaceAsync(), .. clothes[^10..].Select(take => take())]));
            // Fifty requests for clothes are made, ten of them repeats, yet the booth may render
            // only forty times: a repeat has to share the picture of the first request.
            Assert.Equal(Count, cameras.Count(name => name == Booth));
            // The first face is appended to match the late one, which makes 42 pairs. Zip stops
            // there, so the ten repeats at the end are not compared. The limit is half a step of a
            // byte on average.
            Assert.Empty(alone.Append(alone[0]).Zip(together).Where(pair => Difference(pair.First.Item!, pair.Second.Item!) > 0.5)
                .Select(pair => pair.First.Item!.Name));
        }
        finally
        {
            Camera.BeforeRendering -= Note;
            SingleRealtimeLook.Unload();
        }

        void Note(Camera camera) => cameras.Add(camera.Node.Parent?.Name ?? "");

        async Task<Ref<Texture>> LateFaceAsync()
        {
            await Waits.Until(() => cameras.Contains(Booth));
            return await FaceAsync();
        }
    });

    /// <summary>The profile picture of whoever is on the stage.</summary>
    private static Task<Ref<Texture>> FaceAsync() =>
        ServiceManager.Need<ProfileExportManager>().RenderIcon(SingleRealtimeLook.RealtimeLookView!.AvatarController);

    /// <summary>Of all garments, all surfaces, and styles.</summary>
    private static List<Func<Task<Ref<Texture>>>> Pictures()
    {
        var assets = ServiceManager.Need<IAssetsService>();
        var (surfaces, patterns, data) = (StyleTextures.Materials(assets), StyleTextures.Patterns(assets), new UgcTemplateDataService(assets));
        var (templates, elements) = (new DefaultWearableCreator(new UgcTemplateLoader(assets, data)), new UgcElementLoader(assets, data));
        var (renderer, garments) = (new WearableRenderer(elements, new PluroMaterialBuilder(elements, surfaces, patterns, null)),
            new WearableSkinIconService());
        var (surfaceIcons, styles) = (new SurfaceTextureIconRenderer(), new StyleThumbnailRenderer(surfaces, patterns));
        // All garment functions of this list share it. It is flipped before use, so the first
        // garment to get there has an active place, the second an inactive one, and so on.
        var isLeft = false;
        string[] surfaceIds = [.. AssetCatalogs.Find("ugcwmaterial").Select(found => found.PrimaryKey)],
            patternIds = [.. AssetCatalogs.Find("ugcwpattern").Select(found => found.PrimaryKey)];
        List<Func<Task<Ref<Texture>>>> pictures = [.. BuiltContent.TemplateIds().Select(Garment), .. surfaceIds.Select(Surface)];
        // Styles fill up what is missing: 12 garments and 18 surfaces would leave room for 10.
        // There must be enough patterns for that, as the test counts on exactly forty.
        pictures.AddRange(patternIds.Take(Count - pictures.Count).Select(Style));
        return pictures;

        Func<Task<Ref<Texture>>> Garment(string id) => async () =>
        {
            // The rendered garment is disposed on return, so the icon has to be taken from it
            // before.
            using var render = await renderer.RenderWearableAsync((await templates.CreateAsync(id))!);
            // Every other one is on a screen that was just left.
            render.Root!.SetParent(new Node("Place") { IsActive = isLeft = !isLeft });
            return CreateRef.FromEngineObject(garments.RenderSkinIcon(id, render)!);
        };

        Func<Task<Ref<Texture>>> Surface(string id) => async () =>
        {
            // Awaiting inside the method keeps the surface loaded until its icon is done. Handing
            // back the inner task would release it too early.
            using var surface = await surfaces.LoadAssetAsync(id);
            return await surfaceIcons.CachedRenderIconAsTexture(id, surface.Item);
        };

        Func<Task<Ref<Texture>>> Style(string pattern) => () =>
            styles.RenderStyleThumbnailAsync(new() { SurfaceTextureId = surfaceIds[0], Pattern = new Pattern { TextureId = pattern, Scale = 4 } });
    }

    /// <summary>Of a pixel, in the mean.</summary>
    private static double Difference(Texture a, Texture b) => a.Pixels.Zip(b.Pixels, (one, other) => Math.Abs(one - other)).Average();
}
