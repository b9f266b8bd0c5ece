/*
 * Blurs, glows, tints, bends and darkens finished pictures in place, as a set of switches and
 * amounts says. Such sets come from a camera's features and from enabled volumes, and are applied
 * one after another, each to the result of the one before. If only glow or vignette is on and the
 * picture isn't half float, they are drawn straight over it; otherwise the picture is copied and
 * drawn anew in a single pass. Both ways get their glow from the same chain of shrinking targets,
 * and borrowed targets go back to the pool once the draw that reads them is issued.
 */
using System.Numerics;
using Moxaris.Engine.Json;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Newtonsoft.Json;

namespace Moxaris.Engine.Graphics;

/// <summary>What is done to the finished picture. Amounts at 0 change nothing.</summary>
public record PostSettings
{
    public bool Blur { get; set; }

    /// <summary>
    /// Counts twice: as the width of the blur, and, held between 0 and 1, as its share in the
    /// picture. 2 spreads wider than 1 but mixes in no more.
    /// </summary>
    public float BlurAmount { get; set; } = 1;

    public bool Bloom { get; set; }

    [JsonConverter(typeof(JsonColorConverter))] public Color BloomColor { get; set; } = Color.White;

    public float BloomAmount { get; set; } = 1;

    /// <summary>How wide the glow spreads, 0 to 1.</summary>
    public float BloomDiffuse { get; set; } = 1;

    /// <summary>The brightness from which on things glow.</summary>
    public float BloomThreshold { get; set; }

    public float BloomSoftness { get; set; }

    /// <summary>Switches the colour values below on.</summary>
    public bool ImageFiltering { get; set; }

    [JsonConverter(typeof(JsonColorConverter))] public Color Color { get; set; } = Color.White;

    public float Contrast { get; set; }

    public float Brightness { get; set; }

    public float Saturation { get; set; }

    public float Exposure { get; set; }

    /// <summary>
    /// Neutral at 0, not at 1: switching the filtering off sends 0 for it.
    /// </summary>
    public float Gamma { get; set; }

    public float Sharpness { get; set; }

    public bool ChromaticAberration { get; set; }

    /// <summary>How far the colours part.</summary>
    public float Offset { get; set; }

    /// <summary>How much the colours part towards the edge of the picture.</summary>
    public float FishEyeDistortion { get; set; }

    /// <summary>How much rows of the picture shift at random.</summary>
    public float GlitchAmount { get; set; }

    /// <summary>Switches the bend of the lens on.</summary>
    public bool Distortion { get; set; }

    public float LensDistortion { get; set; }

    public bool Vignette { get; set; }

    [JsonConverter(typeof(JsonColorConverter))] public Color VignetteColor { get; set; } = Color.Black;

    public float VignetteAmount { get; set; }

    public float VignetteSoftness { get; set; }
}

/// <summary>Finishes the pictures of all cameras that allow it, while it is active.</summary>
public sealed class PostVolume : Component
{
    /// <summary>
    /// Kept in the order of enabling, which is also the order in which the volumes are applied.
    /// </summary>
    internal static readonly List<PostVolume> Active = [];

    /// <summary>
    /// Read anew for each picture, so a change shows in the next one.
    /// </summary>
    [Authored] public PostSettings Settings { get; set; } = new();

    protected internal override void OnEnabled() => Active.Add(this);

    protected internal override void OnDisabled() => Active.Remove(this);
}

/// <summary>Finishes the pictures of the cameras whose setup has it.</summary>
public sealed class PostFeature : RenderFeature
{
    public PostFeature() => Place = RenderPlace.BeforePostProcessing;

    public PostSettings Settings { get; set; } = new();

    // Its settings are applied together with the volumes'.
    protected internal override void Draw(CameraView view) { }
}

internal static class PostProcessing
{
    /// <summary>
    /// Shared by all calls, and materials keep their values. Each draw therefore sets what it uses,
    /// even for effects that are off.
    /// </summary>
    private static readonly Material glow = new(Shader.Get("Engine/Glow"));
    private static readonly Material finish = new(Shader.Get("Engine/Finish"));
    private static readonly Material overlay = new(Shader.Get("Engine/Overlay"));

    public static void Apply(Camera camera, RenderTexture picture, bool hasGlow = true)
    {
        foreach (var feature in camera.Setup.Features)
            if (feature is PostFeature { IsOn: true } post) Apply(post.Settings, picture, hasGlow);
        // Holds back the volumes only; the features above have been applied by now.
        if (!camera.HasPostProcessing) return;
        foreach (var volume in PostVolume.Active) Apply(volume.Settings, picture, hasGlow);
    }

    public static void Apply(PostSettings settings, RenderTexture picture, bool hasGlow = true)
    {
        // Works on a copy of the record, so the owner's settings keep their glow.
        if (!hasGlow && settings.Bloom) settings = settings with { Bloom = false };
        if (settings is { Blur: false, Bloom: false, ImageFiltering: false, ChromaticAberration: false, Distortion: false, Vignette: false }) return;
        // With the other switches off, only glow and vignette can be left here, and neither moves
        // a pixel.
        if (!picture.IsHalfFloat && settings is { Blur: false, ImageFiltering: false, ChromaticAberration: false, Distortion: false })
        {
            Cover(settings, picture);
            return;
        }
        // A shader can't reliably read the texture that it draws into, so the source has to be a
        // second one.
        var copy = RenderTexture.Borrow(picture.Width, picture.Height, isLinear: picture.IsLinear, isHalfFloat: picture.IsHalfFloat);
        Blit.Copy(picture, copy);
        var blurred = settings.Blur && settings.BlurAmount > 0 ? Spread(copy, 0, 0, 1, settings.BlurAmount) : null;
        // Diffuse 0 to 1 becomes a width of 0.35 to 1; 0.5 gives 0.675. Even at 0 some spread
        // remains.
        var bloom = settings.Bloom && settings.BloomAmount > 0
            ? Spread(copy, settings.BloomThreshold, settings.BloomSoftness, 3, 0.35f + 0.65f * settings.BloomDiffuse) : null;

        // Set even when null, or the material would hold on to the target of an earlier call.
        finish.SetTexture("_Blurred", blurred);
        finish.SetFloat("_BlurAmount", blurred == null ? 0 : Math.Clamp(settings.BlurAmount, 0, 1));
        finish.SetTexture("_Bloom", bloom);
        finish.SetColor("_BloomColor", settings.BloomColor);
        finish.SetFloat("_BloomAmount", bloom == null ? 0 : settings.BloomAmount);
        finish.SetColor("_Color", settings.ImageFiltering ? settings.Color : Color.White);
        // As a factor of 0 or 1 it blanks whole vectors at once.
        var filter = settings.ImageFiltering ? 1 : 0;
        finish.SetVector("_Tones", new Vector4(settings.Contrast, settings.Brightness, settings.Saturation, settings.Exposure) * filter);
        finish.SetVector("_Details", new Vector4(settings.Gamma, settings.Sharpness, 0, 0) * filter);
        finish.SetVector("_Parting",
            new Vector4(settings.Offset, settings.FishEyeDistortion, settings.GlitchAmount, 0) * (settings.ChromaticAberration ? 1 : 0));
        finish.SetFloat("_LensDistortion", settings.Distortion ? settings.LensDistortion : 0);
        finish.SetColor("_VignetteColor", settings.VignetteColor);
        finish.SetVector("_Vignette", settings.Vignette ? new(settings.VignetteAmount, settings.VignetteSoftness, 0, 0) : Vector4.Zero);
        finish.SetFloat("_Time", Loop.Clock.Now);
        Blit.Draw(copy, picture, finish);

        // Only after the draw: from here on the next borrower may overwrite them.
        if (blurred != null) RenderTexture.Return(blurred);
        if (bloom != null) RenderTexture.Return(bloom);
        RenderTexture.Return(copy);
    }

    /// <summary>Draws over the picture what leaves all in its place, which is much quicker than drawing it anew.</summary>
    private static void Cover(PostSettings settings, RenderTexture picture)
    {
        const int ColorsOnly = 14;
        if (settings.Bloom && settings.BloomAmount > 0)
        {
            // The glow is complete in a target of its own before the picture is drawn into, so no
            // copy is needed.
            var bloom = Spread(picture, settings.BloomThreshold, settings.BloomSoftness, 3, 0.35f + 0.65f * settings.BloomDiffuse);
            overlay.SetColor("_Color", settings.BloomColor);
            overlay.SetFloat("_Amount", settings.BloomAmount);
            Blit.Draw(bloom, picture, overlay, pass: 0, channels: ColorsOnly);
            RenderTexture.Return(bloom);
        }
        if (!settings.Vignette) return;
        // Both passes share this colour, so the glow's must be replaced. Coming second, the
        // vignette also covers the glow.
        overlay.SetColor("_Color", settings.VignetteColor);
        overlay.SetVector("_Vignette", new(settings.VignetteAmount, settings.VignetteSoftness, 0, 0));
        Blit.Draw(null, picture, overlay, pass: 1, channels: ColorsOnly);
    }

    /// <summary>The bright parts of the picture, halved and blurred as often as the steps say, and joined again.</summary>
    private static RenderTexture Spread(RenderTexture source, float threshold, float softness, int steps, float width)
    {
        var levels = new RenderTexture[steps + 1];
        var from = source;
        glow.SetVector("_Cut", new(threshold, Math.Max(softness, 0.001f), width, 0));
        for (var i = 0; i <= steps; i++)
        {
            // A height of 3 goes 1, 1, 1: a side never reaches 0. Half floats can hold brightness
            // above 1.
            levels[i] = RenderTexture.Borrow(Math.Max(1, from.Width / 2), Math.Max(1, from.Height / 2), isHalfFloat: true);
            // Only the first level takes the full picture, through pass 0; the later ones shrink
            // what that left.
            Blit.Draw(from, levels[i], glow, pass: i == 0 ? 0 : 1);
            from = levels[i];
        }
        // From the smallest up: with three steps 3 goes into 2, 2 into 1, 1 into 0. Each level is
        // given back as soon as it has been read.
        for (var i = steps; i > 0; i--)
        {
            Blit.Draw(levels[i], levels[i - 1], glow, pass: 2);
            RenderTexture.Return(levels[i]);
        }
        // Half as wide and high as the source, and still borrowed: the caller has to return it.
        return levels[0];
    }
}
