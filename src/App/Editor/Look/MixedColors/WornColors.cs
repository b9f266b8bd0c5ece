using Moxaris.Components.Avatars;
using Moxaris.Looks;
using Newtonsoft.Json;

namespace Moxaris.Customization.PluroEditor;

/// <summary>The colours of skin and hair that the user's avatar and saved looks have.</summary>
internal sealed class WornColors
{
    // By the definitions of the avatars in looks, so that no visit reads thousands of them again.
    private Dictionary<string, (string? Skin, string? Hair)> known = [];
    private int searches;
    private Task keeping = Task.CompletedTask;

    public string? OwnSkin { get; set; }

    public string? OwnHair { get; set; }

    public IReadOnlySet<string> Skin { get; private set; } = new HashSet<string>();

    public IReadOnlySet<string> Hair { get; private set; } = new HashSet<string>();

    public bool AreKnown { get; private set; }

    /// <param name="look">Ends when a look that somebody is leaving is kept. Until then, nobody knows of its colours.</param>
    public async Task FindAsync(Task? look = null)
    {
        if (look != null) keeping = Task.WhenAll(keeping, look);
        var (search, before, service) = (++searches, known, ServiceManager.Need<ILooksService>());
        AreKnown = false;
        await keeping;
        var looks = await service.GetAllLooksAsync();
        if (service.IsOutOfReach) return;
        // Thousands of them would hold up a frame.
        var read = await Task.Run(() => looks.Select(look => look.AvatarDefinition).OfType<string>().Distinct()
            .ToDictionary(avatar => avatar, avatar => before.TryGetValue(avatar, out var colors) ? colors : Read(avatar)));
        if (search != searches) return;
        known = read;
        (string? Skin, string? Hair)[] all = [.. read.Values, (OwnSkin, OwnHair)];
        (Skin, Hair, AreKnown) = (all.Select(worn => worn.Skin).OfType<string>().ToHashSet(), all.Select(worn => worn.Hair).OfType<string>().ToHashSet(), true);
    }

    private static (string? Skin, string? Hair) Read(string avatar)
    {
        try
        {
            if (JsonConvert.DeserializeObject<AvatarDefinition>(avatar) is { } definition) return (definition.SkinMaterial, definition.HairMaterial);
        }
        catch (Exception exception)
        {
            CrashReporter.LogWarning(exception);
        }
        return default;
    }
}
