/*
 * Describes the painted surface of an avatar as plain data, which is stored as one JSON text among
 * the avatar's features. DecoratedSkinDefinition joins base skin, make-up and tattoos; its
 * overrides supply the key and version that the base record exposes as properties. The parts are
 * records and compare by value, but an array doesn't, so the whole has its own Equals. Make-up can
 * also be read and written by property name, which lets AvatarDefinitionFilter go through its
 * kinds in a loop.
 */
using Newtonsoft.Json;

namespace Moxaris.Components.Avatars;

/// <summary>Skin, make-up and tattoos.</summary>
public sealed record DecoratedSkinDefinition : AvatarFeatureDefinition
{
    public BaseSkinDefinition? BaseSkin { get; set; } = new();

    public MakeupDefinition? Makeup { get; set; } = new();

    /// <summary>One for each place on the skin; null where there is none.</summary>
    public TattooDefinition?[]? Tattoos { get; set; } = new TattooDefinition?[UnifiedTattooSlot.All.Count];

    public override string GetFeatureKey() => AvatarFeatureType.DecoratedSkin;

    public override string GetDefinitionVersion() => "1-0-0";

    /// <summary>Shares the base skin and copies make-up and tattoos into what the destination has.</summary>
    public void DeepCopy(DecoratedSkinDefinition? destination)
    {
        if (destination == null) return;
        destination.BaseSkin = BaseSkin;
        // Happens only when both sides have make-up; otherwise the destination keeps what it had.
        if (Makeup != null && destination.Makeup != null) destination.Makeup = Makeup with { };
        // The destination needs an array with at least as many places. A copied tattoo takes the
        // shader version already at that place: "1-0-0" copied over one with "1-1-0" becomes
        // "1-1-0", and on an empty place it gets "1-0-0". An empty place here clears the one
        // there.
        for (var i = 0; i < Tattoos?.Length; i++)
            destination.Tattoos![i] = Tattoos[i] is { } tattoo ? tattoo with { ShaderVersion = destination.Tattoos[i]?.ShaderVersion ?? "1-0-0" } : null;
    }

    /// <summary>
    /// The equality a record gets by itself would compare the tattoo arrays by reference. Here they
    /// are compared place by place, so the same tattoo at another place makes a difference.
    /// </summary>
    public bool Equals(DecoratedSkinDefinition? other) =>
        ReferenceEquals(this, other) || other != null && JsonVersion == other.JsonVersion && Equals(BaseSkin, other.BaseSkin) && Equals(Makeup, other.Makeup)
        && (Tattoos is not { Length: > 0 } || other.Tattoos != null && Tattoos.SequenceEqual(other.Tattoos));

    /// <summary>
    /// Leaves out the tattoos, which is allowed: equal skins still have equal hashes, and skins
    /// that differ only in tattoos share one.
    /// </summary>
    public override int GetHashCode() => HashCode.Combine(BaseSkin, Makeup);
}

public sealed record BaseSkinDefinition
{
    public string? MetallicSmoothness { get; set; } = "";
    public string? Normal { get; set; } = "";
    public string? Translucency { get; set; } = "";
    public string? SkinColor { get; set; } = "";
}

/// <summary>Ids of textures and colours "#RRGGBBAA". Without its first colour, a slot has its default ones.</summary>
public sealed record MakeupDefinition
{
    public string? Freckles { get; set; } = "";
    public string? FrecklesColor { get; set; } = "";
    public float FrecklesOpacity { get; set; }
    public string? Blush { get; set; } = "";
    public string? BlushColor1 { get; set; } = "";
    public string? BlushColor2 { get; set; } = "";
    public string? BlushColor3 { get; set; } = "";
    public float BlushOpacity { get; set; }
    public string? Lipstick { get; set; } = "";
    public string? LipstickColor1 { get; set; } = "";
    public string? LipstickColor2 { get; set; } = "";
    public string? LipstickColor3 { get; set; } = "";
    public string? Eyeshadow { get; set; } = "";
    public string? EyeshadowColor1 { get; set; } = "";
    public string? EyeshadowColor2 { get; set; } = "";
    public string? EyeshadowColor3 { get; set; } = "";
    public string? FaceGems { get; set; } = "";
    public string? FaceGemsColor1 { get; set; } = "";
    public string? FaceGemsColor2 { get; set; } = "";
    public string? FaceGemsColor3 { get; set; } = "";
    public float FaceGemsOpacity { get; set; }
    public string? Stickers { get; set; } = "";

    /// <summary>A text by the name of its property, as <see cref="MakeupPresets.MakeupKind"/> has them.</summary>
    public string? Get(string name) => (string?)typeof(MakeupDefinition).GetProperty(name)!.GetValue(this);

    /// <summary>
    /// The name must be exactly that of a text property. An unknown one finds no property and ends
    /// in a NullReferenceException, and an opacity refuses a text. Renaming a property therefore
    /// also breaks callers that pass its name.
    /// </summary>
    public void Set(string name, string? value) => typeof(MakeupDefinition).GetProperty(name)!.SetValue(this, value);
}

public sealed record TattooDefinition
{
    /// <summary>
    /// Json.NET refuses a tattoo whose text lacks this or has null for it, so the default only
    /// serves tattoos made in code.
    /// </summary>
    [JsonProperty(Required = Required.Always)]
    public string ShaderVersion { get; set; } = "1-0-0";

    public string? BodyPartId { get; set; }
    public string? Tattoo { get; set; } = "";
    public string? Name { get; set; }
    public float PositionX { get; set; }
    public float PositionY { get; set; }
    public float Rotation { get; set; }
    /// <summary>
    /// Stays 1 when a stored tattoo doesn't mention it.
    /// </summary>
    public float Scale { get; set; } = 1;
}

public static class DecoratedSkinExtensions
{
    public static string SerializeDefinition(this DecoratedSkinDefinition skin) => JsonConvert.SerializeObject(skin, Formatting.Indented);

    /// <summary>
    /// A new object on each call, so callers can change theirs without affecting others.
    /// </summary>
    public static DecoratedSkinDefinition DefaultDefinition() => new();
}
