namespace Moxaris.MakeupPresets;

public enum MakeupPresetCategory { Stickers = 0, Lipstick = 1, Freckles = 2, FaceGems = 3, Eyeshadow = 4, Blush = 5 }

public enum TattooCategory { General = 0 }

/// <summary>A kind of make-up. The skin's shader and the documents of avatars name its picture and its colours after its slot.</summary>
/// <param name="Name">The names of its designs begin with it, and it is their label in the catalogues.</param>
/// <param name="Colors">How many it is worn in. Without any it is a plain picture.</param>
public sealed record MakeupKind(MakeupPresetCategory Category, string Name, int Colors)
{
    public static IReadOnlyList<MakeupKind> All { get; } =
    [
        new(MakeupPresetCategory.Stickers, "stickers", 0),
        new(MakeupPresetCategory.Lipstick, "lipstick", 3),
        new(MakeupPresetCategory.Freckles, "freckles", 1),
        new(MakeupPresetCategory.FaceGems, "faceGems", 3),
        new(MakeupPresetCategory.Eyeshadow, "eyeMakeup", 3),
        new(MakeupPresetCategory.Blush, "blush", 3),
    ];

    public string Slot { get; } = Category.ToString();

    /// <summary>Such as "LipstickColor1", or "FrecklesColor" where there is but one.</summary>
    public IReadOnlyList<string> ColorNames { get; } = Colors == 1 ? [Category + "Color"] : [.. Enumerable.Range(1, Colors).Select(i => $"{Category}Color{i}")];

    public static MakeupKind Of(MakeupPresetCategory category) => All.First(kind => kind.Category == category);
}
