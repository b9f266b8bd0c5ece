using System.Numerics;
using Moxaris.Engine.Assets;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.MakeupPresets;
using Moxaris.Models;
using Newtonsoft.Json;

namespace Moxaris.Models;

/// <summary>A picture that is painted onto the avatar's skin.</summary>
public abstract class DecoratedSkinTemplate : OrderedDataAsset, IHasLatePictures
{
    public Texture? Map { get; set; }

    public Texture? Icon { get; set; }

    [JsonIgnore]
    public IEnumerable<Texture?> LatePictures => [Map];
}

/// <summary>
/// Make-up, whose map covers the head. Red, green and blue weigh the three colours of its kind, alpha is how much they cover;
/// stickers are plain pictures. The fallback colours tell what it was designed in.
/// </summary>
public class MakeupTemplate : DecoratedSkinTemplate
{
    [JsonIgnore]
    public virtual MakeupPresetCategory Category { get; set; }
}

public sealed class StickersTemplate : MakeupTemplate
{
    public override MakeupPresetCategory Category => MakeupPresetCategory.Stickers;
}

public sealed class LipstickTemplate : MakeupTemplate
{
    public override MakeupPresetCategory Category => MakeupPresetCategory.Lipstick;

    public Color FallbackColor1 { get; set; } = new(0.7264151f, 0.4831346f, 0.7196573f);

    public Color FallbackColor2 { get; set; } = new(0.3396226f, 0.2162691f, 0.3252606f);

    public Color FallbackColor3 { get; set; } = new(0.7254902f, 0.482353f, 0.7215686f);
}

public sealed class FrecklesTemplate : MakeupTemplate
{
    public override MakeupPresetCategory Category => MakeupPresetCategory.Freckles;

    public Color FallbackColor { get; set; } = new(0.2075472f, 0.0865865f, 0.03622286f);

    public float Opacity { get; set; } = 1;
}

public sealed class FaceGemsTemplate : MakeupTemplate
{
    public override MakeupPresetCategory Category => MakeupPresetCategory.FaceGems;

    public Color FallbackColor1 { get; set; } = new(0.3148642f, 0.5377358f, 0.2815503f);

    public Color FallbackColor2 { get; set; } = new(0.2663507f, 0.2423015f, 0.5188679f);

    public Color FallbackColor3 { get; set; } = new(0.7830189f, 0.4616857f, 0.6539594f);

    public float Opacity { get; set; } = 1;
}

public sealed class EyeshadowTemplate : MakeupTemplate
{
    public override MakeupPresetCategory Category => MakeupPresetCategory.Eyeshadow;

    public Color FallbackColor1 { get; set; } = Color.Black;

    public Color FallbackColor2 { get; set; } = Color.White;

    public Color FallbackColor3 { get; set; } = Color.White;
}

public sealed class BlushTemplate : MakeupTemplate
{
    public override MakeupPresetCategory Category => MakeupPresetCategory.Blush;

    public Color FallbackColor1 { get; set; } = new(0.9339623f, 0.4108703f, 0.3411765f);

    public Color FallbackColor2 { get; set; } = new(0.9339623f, 0.4108703f, 0.3411765f);

    public Color FallbackColor3 { get; set; } = new(0.9339623f, 0.4108703f, 0.3411765f);

    public float Opacity { get; set; } = 1;
}

/// <summary>The three colours that make-up of a kind can be worn in.</summary>
public sealed class MaterialDataMakeupColor : MaterialDataIconColor
{
    public Color IconColor2 { get; set; }

    public Color IconColor3 { get; set; }

    public MakeupPresetCategory MakeupPresetCategory { get; set; }
}

public sealed class TattooTemplate : DecoratedSkinTemplate
{
    public TattooCategory category;
}

/// <summary>A named place for a tattoo on the picture of the skin.</summary>
public sealed class TattooLocationContainer : OrderedDataAsset
{
    public new string? Name { get; set; }

    public Vector2 Position { get; set; }

    public float Rotation { get; set; }

    public float Scale { get; set; }
}
