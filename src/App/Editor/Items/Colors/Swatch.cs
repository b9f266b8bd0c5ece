/*
 * Chooses the shader of a swatch and writes the colours into its properties. An item takes its
 * shader from here once, when its material is made, and passes that material to the matching Set
 * method each time it is asked for. Hair has two ways of being drawn, and one feature flag decides
 * between them.
 */
namespace Moxaris.UiDataProviders.ColorPresets;

/// <summary>How the materials of swatches are filled.</summary>
internal static class Swatch
{
    // By these numbers the shader knows how many rings there are.
    private const float OneRing = -1.81f, TwoRings = -0.39f;

    /// <summary>
    /// Each name is used twice, to read from the avatar's hair material and to write to the swatch,
    /// so both shaders need properties of these names.
    /// </summary>
    public static string[] HairColors { get; } = ["_ColorBase", "_ColorR", "_ColorG", "_ColorB"];

    public static Shader Rings => Shader.Get("Moxaris/ColorPresetIcon");

    public static Shader FourColors => Shader.Get("Custom/FourColorSwatch");

    /// <summary>
    /// SetHair branches on the same flag. Change both together, or the colours go to properties
    /// that the chosen shader lacks.
    /// </summary>
    public static Shader Hair => HasFourColors ? FourColors : Rings;

    public static bool HasFourColors => FeatureManager.IsOn(SharedFeatureFlags.AppealHairShader);

    /// <summary>Black without a colour.</summary>
    public static Color Opaque(Color? color) => color is { } known ? new(known.R, known.G, known.B) : Color.Black;

    public static void SetSkin(Material material, Color color)
    {
        // One ring needs no _OuterColor, so none is written, unlike in SetTwoRings.
        material.SetFloat("_Border", OneRing);
        material.SetColor("_InnerColor", color);
        material.SetColor("_MidColor", Color.White);
    }

    public static void SetTwoRings(Material material, Color inner, Color middle, Color outer)
    {
        material.SetFloat("_Border", TwoRings);
        material.SetColor("_InnerColor", inner);
        material.SetColor("_MidColor", middle);
        material.SetColor("_OuterColor", outer);
    }

    /// <param name="hair">The material that the avatar gets.</param>
    public static void SetThreeRings(Material material, Material? hair)
    {
        // The rings don't run from dark to light: shadow is inside, highlight in the middle and
        // midtone outside.
        material.SetColor("_InnerColor", ColorOf(hair, "_AlbedoShadowColor"));
        material.SetColor("_MidColor", ColorOf(hair, "_AlbedoHighlightColor"));
        material.SetColor("_OuterColor", ColorOf(hair, "_AlbedoMidtoneColor"));
        material.SetColor("_BorderColor", Color.White);
    }

    /// <inheritdoc cref="SetThreeRings"/>
    public static void SetHair(Material material, Material? hair)
    {
        if (!HasFourColors) SetThreeRings(material, hair);
        else foreach (var property in HairColors) material.SetColor(property, ColorOf(hair, property));
    }

    /// <summary>
    /// Hair that is null or no longer alive gives the default colour and isn't read.
    /// </summary>
    private static Color ColorOf(Material? hair, string property) => hair.IsAlive() ? hair.GetColor(property) : default;
}
