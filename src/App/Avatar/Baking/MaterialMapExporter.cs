/*
 * Packs maps that a shader computes into the four channels of one texture. An export picks its
 * settings, derives from the channels whether the texture is linear, and draws into a render
 * texture, which is returned itself or turned into a Texture2D. Drawing goes straight to the
 * target when the channels match one map exactly; otherwise each map is drawn to a scratch texture
 * and its channels are written over. Spread and immediate exports share this path and differ in
 * where they wait.
 */
namespace Moxaris.Components.Shaders;

/// <summary>
/// Draws one map out of a material. The last pass of shaders that can do this writes the map whose number "_ChannelExport"
/// holds; each channel of the result may come from another of them.
/// </summary>
public sealed class MaterialMapExporter : DataAsset
{
    /// <summary>The maps of albedo and emission; all others hold numbers, not colours.</summary>
    internal const int AlbedoIndex = 0, EmissionIndex = 4;

    internal static readonly int ExportChannelPropertyId = PropertyId.Of("_ChannelExport");

    /// <summary>The number of a map, and which of its channels is taken.</summary>
    public record struct Channel(int exportIndex, TextureChannel readChannel);

    /// <summary>What channels hold that read nothing.</summary>
    public Color defaultChannels;
    /// <summary>
    /// With these four defaults the export is raw: map 0 is drawn as it is.
    /// </summary>
    public Channel rChannel = new(0, TextureChannel.R);
    public Channel gChannel = new(0, TextureChannel.G);
    public Channel bChannel = new(0, TextureChannel.B);
    public Channel aChannel = new(0, TextureChannel.A);
    public TextureSettings? defaultTextureSettings;

    /// <summary>The result is a map just as the shader writes it.</summary>
    public bool IsRawExport =>
        (rChannel.readChannel, gChannel.readChannel, bChannel.readChannel, aChannel.readChannel) ==
        (TextureChannel.R, TextureChannel.G, TextureChannel.B, TextureChannel.A) && Channels.All(channel => channel.exportIndex == rChannel.exportIndex);

    /// <summary>The number of that map, or -1.</summary>
    public int RawExportIndex => IsRawExport ? rChannel.exportIndex : -1;

    /// <summary>
    /// Red to alpha, the order on which GetChannelMaps bases the order of its entries.
    /// </summary>
    private Channel[] Channels => [rChannel, gChannel, bChannel, aChannel];

    public static bool SupportsMapExporting(Material? material) => material.IsAlive() && SupportsMapExporting(material.Shader);

    /// <summary>
    /// A shader qualifies by having the property; its passes aren't looked at. A null shader gives
    /// false.
    /// </summary>
    public static bool SupportsMapExporting(Shader? shader) => shader?.Property(ExportChannelPropertyId) != null;

    /// <summary>
    /// The number stays on the material afterwards, so a material that is also shown elsewhere
    /// should be copied first, as ExportedMapsConverter does.
    /// </summary>
    public static void RenderExport(int exportIndex, Material material, RenderTexture destination)
    {
        material.SetFloat(ExportChannelPropertyId, exportIndex);
        Blit.Draw(null, destination, material, pass: ExportPassOf(material));
    }

    /// <summary>Null without any settings. The texture is the caller's.</summary>
    public Texture? Export(Material material, TextureSettings? settings) => ExportAsync(material, settings, isSpread: false).GetAwaiter().GetResult();

    /// <summary>The same, spread over frames.</summary>
    public Task<Texture?> ExportAsync(Material material, TextureSettings? settings) => ExportAsync(material, settings, isSpread: true);

    internal async Task<Texture?> ExportAsync(Material material, TextureSettings? settings, bool isSpread)
    {
        // The caller's settings go first, and the exporter's own step in only when those are
        // missing or no longer alive.
        settings = settings.OrNull() ?? defaultTextureSettings.OrNull();
        if (settings == null)
        {
            CrashReporter.LogError("[MaterialMapExporter] no texture settings were provided and this map exporter doesn't have defaults");
            return null;
        }
        // One channel that reads a map other than 0 or 4 makes the whole texture linear. Red from
        // map 0 and green from map 2 give linear; red from 0 and green from 4 don't. Channels that
        // read nothing don't count.
        var config = settings.GetTextureConfig(
            isLinear: Channels.Any(channel => channel.readChannel != TextureChannel.None && channel.exportIndex is not (AlbedoIndex or EmissionIndex)));
        switch (settings.textureType)
        {
            case TextureSettings.Type.RenderTexture:
                var result = config.CreateRenderTexture();
                await DrawAsync(material, result, isSpread);
                return result;
            case TextureSettings.Type.Texture2D:
                // Only a stage on the way to the Texture2D, so it is destroyed below whether the
                // export succeeds or throws.
                var target = config.CreateRenderTexture();
                try
                {
                    await DrawAsync(material, target, isSpread);
                    if (isSpread) await target.UploadAsync();
                    // A texture that must stay readable is made by ToTexture2D; one that needn't
                    // be takes over the target's content instead.
                    if (!settings.nonReadable) return target.ToTexture2D(nonReadable: false, settings.Compression);
                    var texture = config.CreateTexture2D();
                    texture.Compression = settings.Compression;
                    texture.TakeOver(target);
                    return texture;
                }
                finally
                {
                    target.Destroy();
                }
            default:
                throw new ArgumentOutOfRangeException(nameof(settings), $"Unkown shader export map texture type: {settings.textureType}");
        }
    }

    /// <summary>One entry for each map that is drawn, in the order of the channels that use them first.</summary>
    public List<(int ExportIndex, ChannelMap Map)> GetChannelMaps()
    {
        var maps = new List<(int, ChannelMap)>();
        // Channels with the same map share one entry, so that map is drawn once. If no channel
        // reads anything the list is empty, and DrawAsync only clears the target.
        foreach (var index in Channels.Where(channel => channel.readChannel != TextureChannel.None).Select(channel => channel.exportIndex).Distinct())
        {
            // With red (2, R), green (2, G), blue (5, R) and alpha reading nothing, map 2 gets R,
            // G, None, None and map 5 gets None, None, R, None.
            TextureChannel Read(Channel channel) => channel.exportIndex == index ? channel.readChannel : TextureChannel.None;
            maps.Add((index, new(null, Read(rChannel), Read(gChannel), Read(bChannel), Read(aChannel))));
        }
        return maps;
    }

    private async Task DrawAsync(Material material, RenderTexture target, bool isSpread)
    {
        if (IsRawExport)
        {
            await RenderExportAsync(rChannel.exportIndex, material, target, isSpread);
            return;
        }
        if (isSpread) await target.MakeRoomAsync();
        // Must come before the maps are written, since it fills the whole target. Without a
        // channel that reads nothing it isn't needed, as each channel is then written by one of
        // the maps.
        if (Channels.Any(channel => channel.readChannel == TextureChannel.None)) target.Clear(defaultChannels);
        // Has the target's size and colour space, and is used again for each map, so a map's
        // channels must be written before the next is drawn.
        var scratch = RenderTexture.Borrow(target.Width, target.Height, isLinear: target.IsLinear);
        try
        {
            foreach (var (index, map) in GetChannelMaps())
            {
                await RenderExportAsync(index, material, scratch, isSpread);
                TextureChannelTool.WriteChannels(target, map with { Texture = scratch });
            }
        }
        finally
        {
            RenderTexture.Return(scratch);
        }
    }

    /// <summary>
    /// Passes count from 0, so a shader with 3 passes exports with pass 2.
    /// </summary>
    private static int ExportPassOf(Material material) => material.Shader.Passes.Count - 1;

    private static async Task RenderExportAsync(int exportIndex, Material material, RenderTexture destination, bool isSpread)
    {
        if (!isSpread)
        {
            RenderExport(exportIndex, material, destination);
            return;
        }
        // Waits for its turn before touching the material, so the number is set just before the
        // drawing that reads it.
        await OperationQueue.EnqueueAsync(OperationCost.Low);
        material.SetFloat(ExportChannelPropertyId, exportIndex);
        await Blit.DrawInStripsAsync(destination, material, ExportPassOf(material));
    }
}
