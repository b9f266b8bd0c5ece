/*
 * Names the make-up slots and maps each to the shader properties for its picture and colours, all
 * drawn from MakeupKind.All.
 */
using Moxaris.MakeupPresets;

namespace Moxaris.Components.Avatars;

public static class MakeupSlot
{
    public const string Stickers = "Stickers";
    public const string Lipstick = "Lipstick";
    public const string Freckles = "Freckles";
    public const string FaceGems = "FaceGems";
    public const string Eyeshadow = "Eyeshadow";
    public const string Blush = "Blush";

    public static readonly IReadOnlyList<string> All = [.. MakeupKind.All.Select(kind => kind.Slot)];
}

/// <summary>Where the skin's material has the picture and the colours of a make-up slot.</summary>
public readonly record struct MakeupSlotPropertyIds(int TextureId, IReadOnlyList<int> ColorIds)
{
    /// <summary>
    /// The property is the slot's name after an underscore, so "Blush" has its picture in "_Blush".
    /// Two kinds with the same slot would make ToDictionary throw when the type is first used.
    /// </summary>
    public static readonly IReadOnlyDictionary<string, MakeupSlotPropertyIds> PropertyIdsBySlotId = MakeupKind.All.ToDictionary(
        kind => kind.Slot, kind => new MakeupSlotPropertyIds(PropertyId.Of("_" + kind.Slot), [.. kind.ColorNames.Select(name => PropertyId.Of("_" + name))]));
}
