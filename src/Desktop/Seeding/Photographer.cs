using Moxaris.Assets;
using Moxaris.Components.Avatars;
using Moxaris.Components.DI;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Outfits;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Assets;
using Moxaris.Engine.Files;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Gallery;
using Moxaris.Looks;
using Moxaris.Refs;
using Moxaris.Stage;
using Moxaris.UGCW.Basic;
using Moxaris.UI;
using Moxaris.Utils;

namespace Moxaris.Desktop.Seeding;

/// <summary>Where the pictures and the video of one look are. A changed look has other files.</summary>
internal sealed class LookFiles
{
    private readonly string name;
    private readonly bool hasFace;

    public LookFiles(string folder, Author author, int number)
    {
        var (look, worn) = (author.LookAt(number), Designs.WornIn(author, number));
        // Designs have no ids yet, and go by their names.
        look.AvatarDefinition = author.Wearing(number, design => design.Name);
        (Look, hasFace) = (look, number == 0);
        var hash = HashingUtils.GetCombinedHashCode(look.AvatarDefinition, look.SceneId, look.AnimationId) ^ worn.Aggregate(0,
            (all, design) => all ^ design.Document().ComputeHash());
        name = Path.Combine(folder, $"{author.Name}-{hash:x8}");
    }

    /// <summary>What the pictures show.</summary>
    public LookData Look { get; }

    public string Face => name + "-face.jpg";

    public string Picture => name + ".jpg";

    public string Video => name + ".mp4";

    /// <summary>Only the first look of each author has a picture of the face.</summary>
    public bool NeedsFace => hasFace && !File.Exists(Face);

    /// <summary>It is taken after the picture.</summary>
    public bool NeedsVideo => !File.Exists(Video);
}

/// <summary>Where the icon of a design is. A changed one has another.</summary>
internal readonly struct DesignFile(string folder, Design design)
{
    public string Icon { get; } = Path.Combine(folder, $"design-{design.Document().ComputeHash():x8}.png");
}

/// <summary>Takes the pictures and videos of looks with what the app itself uses for it.</summary>
internal static class Photographer
{
    private const int FrameRate = 24, BitRate = 900_000;

    private static readonly (int, int) videoSize = (540, 960);

    /// <summary>Takes those of some authors that aren't there yet; others take the rest at the same time.</summary>
    public static int Run(string folder, IEnumerable<Author> authors)
    {
        using (new Stage(isHidden: true))
        {
            FrameLoop.DrawsFrames = false;
            Stage.Run(TakeAll(folder, authors));
        }
        return 0;
    }

    private static async Task TakeAll(string folder, IEnumerable<Author> authors)
    {
        await BuiltContent.OpenStageAsync();
        await TakeDesigns(folder);
        LookStage.Make(StyleSheet.Dark.Background);
        var (exports, recorder) = (ServiceManager.Need<ProfileExportManager>(), ServiceManager.Need<SceneRecorderController>());
        (recorder.Resolution, recorder.FramerateOverride, recorder.BitRate) = (videoSize, FrameRate, BitRate);
        foreach (var author in authors)
        {
            for (var i = 0; i < author.Looks.Length; i++)
            {
                var files = new LookFiles(folder, author, i);
                if (!files.NeedsFace && !files.NeedsVideo) continue;
                await SingleRealtimeLook.CreateAndEnable(files.Look);
                if (files.NeedsFace)
                {
                    using var face = await exports.RenderIcon(SingleRealtimeLook.RealtimeLookView!.AvatarController);
                    await Save(files.Face, face.Item!);
                }
                if (!files.NeedsVideo) continue;
                using var picture = await SingleRealtimeLook.RenderFullBodyThumbnailTexture();
                await Save(files.Picture, picture.Item!);
                await SingleRealtimeLook.RecordScreen(author.Name, isWatermarkActive: false);
                // The last one, as it tells that the others are there.
                File.Move(SceneRecorderController.CurrentPath, files.Video, overwrite: true);
            }
        }

        static async Task Save(string file, Texture picture) => await File.WriteAllBytesAsync(file, await ImageCodec.EncodeJpegAsync(picture));
    }

    /// <summary>The icons of designs. The avatars of the looks can wear them from then on.</summary>
    private static async Task TakeDesigns(string folder)
    {
        var assets = ServiceManager.Need<IAssetsService>();
        var elements = new UgcElementLoader(assets, new UgcTemplateDataService(assets));
        // The pictures that people brought are among the thumbnails. Like all patterns, they repeat.
        string[] prints = [.. Designs.All.Select(design => design.Print).OfType<string>()];
        var loaded = await Task.WhenAll(prints.Select(assets.LoadAssetAsync<Texture>));
        foreach (var print in loaded) print.Item!.Wrap = WrapMode.Repeat;
        new Node("Prints").Borrow(loaded.Select(print => (Ref)print));
        var patterns = new AssetsProviderByLocations<Texture>(assets, [.. ((string[])["ugcwpattern", .. prints]).SelectMany(key => AssetCatalogs.Find(key))]);
        var cloth = new PluroMaterialBuilder(elements, StyleTextures.Materials(assets), patterns, null);
        DefaultAvatarsContext.Instance = AvatarsContextFactory.CreateContext(assets,
            pluroMaterialBuilder: cloth, ugcWearableDefinitionService: new DesignsByName());
        var (renderer, icons) = (new WearableRenderer(elements, cloth), new WearableSkinIconService());
        foreach (var design in Designs.All)
        {
            var file = new DesignFile(folder, design).Icon;
            if (File.Exists(file)) continue;
            using var render = await renderer.RenderWearableAsync(design.Document());
            SafeFile.Write(file, ImageCodec.EncodePng(icons.RenderSkinIcon(design.Name, render)!));
        }
    }

    private sealed class DesignsByName : IUgcWearableDefinitionService
    {
        public Task<Wearable?> FetchAsync(string wearableId) => Task.FromResult(Designs.All.FirstOrDefault(design => design.Name == wearableId)?.Document());
    }
}
