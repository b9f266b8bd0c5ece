using Moxaris.Components.DI;
using Moxaris.Engine.Files;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Gallery;
using Moxaris.Looks;
using Moxaris.Refs;
using Moxaris.Stage;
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
        var look = author.LookAt(number);
        hasFace = number == 0;
        name = Path.Combine(folder, $"{author.Name}-{HashingUtils.GetCombinedHashCode(look.AvatarDefinition, look.SceneId, look.AnimationId):x8}");
    }

    public string Face => name + "-face.jpg";

    public string Picture => name + ".jpg";

    public string Video => name + ".mp4";

    /// <summary>Only the first look of each author has a picture of the face.</summary>
    public bool NeedsFace => hasFace && !File.Exists(Face);

    /// <summary>It is taken after the picture.</summary>
    public bool NeedsVideo => !File.Exists(Video);
}

/// <summary>Takes the pictures and videos of looks with what the app itself uses for it.</summary>
internal static class Photographer
{
    private const int FrameRate = 24, BitRate = 600_000;

    private static readonly (int, int) videoSize = (360, 640);

    /// <summary>Takes those of some authors that aren't there yet; others take the rest at the same time.</summary>
    public static int Run(string folder, IEnumerable<Author> authors)
    {
        Folders.Data = Directory.CreateTempSubdirectory("moxaris-pictures-").FullName;
        using (new Stage(isHidden: true))
        {
            FrameLoop.DrawsFrames = false;
            CastCommand.Run(TakeAll(folder, authors));
        }
        Directory.Delete(Folders.Data, recursive: true);
        return 0;
    }

    private static async Task TakeAll(string folder, IEnumerable<Author> authors)
    {
        await BuiltContent.OpenStageAsync();
        LookStage.Make(StyleSheet.Dark.Background);
        var (exports, recorder) = (ServiceManager.Get<ProfileExportManager>()!, ServiceManager.Get<SceneRecorderController>()!);
        (recorder.Resolution, recorder.FramerateOverride, recorder.BitRate) = (videoSize, FrameRate, BitRate);
        foreach (var author in authors)
        {
            for (var i = 0; i < author.Looks.Length; i++)
            {
                var files = new LookFiles(folder, author, i);
                if (!files.NeedsFace && !files.NeedsVideo) continue;
                await SingleRealtimeLook.CreateAndEnable(author.LookAt(i));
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
}
