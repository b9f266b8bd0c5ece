namespace Moxaris.UI;

/// <summary>The colour that stands behind a picture, and a material of its own to show it with.</summary>
public readonly record struct ProminentColorResource(string TextureId, Material Material, Color Color);

public interface IProminentColorResourcesService : IDisposable
{
    /// <summary>Looks at each picture once. The id names it.</summary>
    Task<ProminentColorResource> TryGetColor(string? textureId, Texture rawTexture, Material materialTemplate);
}

public sealed class ProminentColorResourcesService : IProminentColorResourcesService
{
    private readonly Dictionary<string, Ref<ProminentColorResource>> resources = [];

    public Task<ProminentColorResource> TryGetColor(string? textureId, Texture rawTexture, Material materialTemplate)
    {
        try
        {
            if (textureId != null && resources.TryGetValue(textureId, out var known) && known.IsAlive) return Task.FromResult(known.Item);
            var resource = new ProminentColorResource(textureId ?? "", new(materialTemplate), ColorOf(rawTexture));
            // What has no name can't be found again.
            if (!string.IsNullOrEmpty(textureId)) resources[textureId] = CreateRef.FromAny(resource);
            return Task.FromResult(resource);
        }
        catch (Exception exception)
        {
            return Task.FromException<ProminentColorResource>(exception);
        }
    }

    public void Dispose()
    {
        foreach (var resource in resources.Values) resource.Dispose();
    }

    /// <summary>Pictures without an opaque pixel get the colour of grouped areas.</summary>
    private static Color ColorOf(Texture texture) =>
        ProminentColor.GetHexColorsFromImage(texture, 1, 70, 20, 40) is [var hex, ..] && Color.TryParseHex(hex, out var color) ? color
            : Moxaris.UI.StyleSheet.Light.Raised;
}

[AutoResolve(1)]
public sealed class ProminentColorInstaller : IMoxarisInstaller
{
    public void Install(MoxarisContainerBuilder builder) => builder.Register<ProminentColorResourcesService>().As<IProminentColorResourcesService>();
}
