namespace Moxaris.Components.Avatars;

public static class MakeupSlot
{
    public const string Stickers = "Stickers";
    public const string Lipstick = "Lipstick";
    public const string Freckles = "Freckles";
    public const string FaceGems = "FaceGems";
    public const string Eyeshadow = "Eyeshadow";
    public const string Blush = "Blush";

    public static readonly IReadOnlyList<string> All = [Stickers, Lipstick, Freckles, FaceGems, Eyeshadow, Blush];
}

/// <summary>Where the skin's material has the picture and the colours of a make-up slot.</summary>
public readonly record struct MakeupSlotPropertyIds(int TextureId, IReadOnlyList<int> ColorIds)
{
    public static readonly IReadOnlyDictionary<string, MakeupSlotPropertyIds> PropertyIdsBySlotId = new Dictionary<string, MakeupSlotPropertyIds>
    {
        [MakeupSlot.Stickers] = Of("_Stickers"),
        [MakeupSlot.Lipstick] = Of("_Lipstick", "_LipstickColor1", "_LipstickColor2", "_LipstickColor3"),
        [MakeupSlot.Freckles] = Of("_Freckles", "_FrecklesColor"),
        [MakeupSlot.FaceGems] = Of("_FaceGems", "_FaceGemsColor1", "_FaceGemsColor2", "_FaceGemsColor3"),
        [MakeupSlot.Eyeshadow] = Of("_Eyeshadow", "_EyeshadowColor1", "_EyeshadowColor2", "_EyeshadowColor3"),
        [MakeupSlot.Blush] = Of("_Blush", "_BlushColor1", "_BlushColor2", "_BlushColor3"),
    };

    private static MakeupSlotPropertyIds Of(string texture, params string[] colors) => new(PropertyId.Of(texture), [.. colors.Select(PropertyId.Of)]);
}
