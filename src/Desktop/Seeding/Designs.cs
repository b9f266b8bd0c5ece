using Moxaris.Content;
using Moxaris.CustomWearables.Model;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Services.Model;
using Newtonsoft.Json;

namespace Moxaris.Desktop.Seeding;

/// <summary>What users designed: clothes, and the styles, patterns and colours for them.</summary>
internal static class Designs
{
    private const string MaterialVersion = "1-0-0";

    /// <summary>A piece on one of the templates.</summary>
    /// <param name="kind">The template, such as "shirt-0001".</param>
    /// <param name="styles">Of its regions. Those that are left have the last one.</param>
    public static async Task<WearableCreate> Garment(SeedUser by, string kind, string name, bool thriftable, params Style[] styles)
    {
        var style = styles[0];
        var document = new CustomWearables.Model.Wearable
        {
            TemplateId = kind + "_template",
            Splits = [new() { MaterialVersion = MaterialVersion, ElementId = kind + "_lock01", Regions = [.. Enumerable.Range(1, 4).Select(number => new Region { RegionNumber = number, Style = styles[Math.Min(number, styles.Length) - 1] })] }],
        };
        var icon = ImageCodec.DecodeNow(await File.ReadAllBytesAsync(Path.Combine(ContentTree.Folder, "StandaloneLinux64", "generative", kind + "_icon.png")))!;
        for (var i = 0; i < icon.Pixels.Length; i += 4)
            for (var channel = 0; channel < 3; channel++) icon.Pixels[i + channel] = (byte)(icon.Pixels[i + channel] * (channel == 0 ? style.Color.R : channel == 1 ? style.Color.G : style.Color.B));
        return new(name, baseAssetName: document.TemplateId, category: kind.Split('-')[0], icon: ImageCodec.EncodePng(icon), wearableDefinition: JsonConvert.SerializeObject(document),
            createdBy: by.Id, thriftable: thriftable);
    }

    public static Style Plain(int color, string surface = "surface-0001-cotton", Pattern? pattern = null) =>
        new() { MaterialVersion = MaterialVersion, Color = Color.FromRgb(color), SurfaceTextureId = surface, SurfaceScale = 6, Pattern = pattern };

    /// <summary>Brings a picture of its own, which is stored with the user.</summary>
    public static async Task<Pattern> OwnPattern(SeedUser by, string picture, DateTimeOffset now)
    {
        var id = $"custom-pattern_{by.Id}_{now.UtcDateTime:yyyy'-'MM'-'dd'T'HH'-'mm'-'ss.fffffffK}_{Guid.NewGuid()}";
        var bytes = await File.ReadAllBytesAsync(Path.Combine(ContentTree.Folder, "StandaloneLinux64", "library", picture + "_thumbnail.png"));
        var address = await by.Upload($"Patterns/{id}.jpg", await ImageCodec.EncodeJpegAsync(ImageCodec.DecodeNow(bytes)!));
        var pattern = new Pattern { TextureId = id, TextureRemoteUrl = address, Scale = 3 };
        await Keep(by, GameFeature.GameFeatureTypeEnum.UgcCustomPatterns, id, pattern);
        return pattern;
    }

    /// <summary>Keeps a colour that somebody mixed; its id is made for it.</summary>
    public static async Task<string> KeepColor(SeedUser by, GameFeature.GameFeatureTypeEnum type, Func<string, object> document)
    {
        var id = Guid.NewGuid().ToString();
        await Keep(by, type, id, document(id));
        return id;
    }

    public static Task Keep(SeedUser by, GameFeature.GameFeatureTypeEnum type, string id, object document) =>
        by.Features.CreateGameFeatureAsync(new([new(id, type, JsonConvert.SerializeObject(document))]), by.Id);
}
