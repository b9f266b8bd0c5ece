using System.Reflection;
using Moxaris.Engine.Resources;

namespace Moxaris.Components.Avatars;

/// <summary>The figures that people choose from. Each lies among the built-in resources, and its picture beside it, as <c>./run figures</c> makes it.</summary>
public static class BodyPresets
{
    private const string Folder = "BodyPresets/";

    private static readonly string[] modifiers = ["Height", "HeadSize", "ArmLength", "LegLength", "Shoulders", "Chest", "Waist", "Hips"];

    private static readonly (string Name, float[] Weights)[] figures =
    [
        ("Classic", [0, 0, 0, 0, 0, 0, 0, 0]),
        ("Petite", [-0.8f, 0.3f, -0.2f, -0.3f, -0.6f, -0.7f, -0.6f, -0.6f]),
        ("Tall", [0.7f, -0.3f, 0.4f, 0.7f, 0.2f, -0.2f, -0.4f, -0.2f]),
        ("Strong", [0.3f, -0.3f, 0, 0, 1, 1, 0, -0.2f]),
        ("Full", [-0.2f, 0, 0, -0.2f, 0.5f, 1, 1, 1]),
    ];

    /// <summary>The body that a figure is laid over, and what changes of it.</summary>
    private static readonly (MxSkelPresetGender Gender, string Variation, float[] Weights)[] bodies =
    [
        (MxSkelPresetGender.Female, UnifiedBodyVariation.Female, [0, 0, 0, 0, 0, 0, 0, 0]),
        (MxSkelPresetGender.Androgynous, UnifiedBodyVariation.Female, [0.2f, 0, 0, 0, 0.5f, -0.2f, 0.5f, -0.7f]),
        (MxSkelPresetGender.Male, UnifiedBodyVariation.Male, [0, 0, 0, 0, 0, 0, 0, 0]),
    ];

    /// <summary>The names in the order in which pickers show them.</summary>
    public static IReadOnlyList<string> Names { get; } = [.. from body in bodies from figure in figures select $"{body.Gender}{figure.Name}"];

    public static string PathOf(string name) => Folder + name;

    public static string IconPathOf(string name) => Folder + name + "Icon";

    internal static void Register()
    {
        foreach (var (gender, variation, changes) in bodies)
            foreach (var (figure, weights) in figures)
            {
                var name = $"{gender}{figure}";
                BuiltInResources.Add(PathOf(name), () => new MxSkelModifierPreset
                {
                    Name = name,
                    StartingBodyVariation = variation,
                    MxSkelModValues = [.. modifiers.Select((modifier, i) => new MxSkelModValue(modifier, Math.Clamp(weights[i] + changes[i], -1, 1)))],
                });
                BuiltInResources.Add(IconPathOf(name),
                    () => new MxSkelModifierPresetIcon { Name = name, PresetAddress = PathOf(name), Icon = LoadIcon(name), FilterGender = gender });
            }
    }

    private static Sprite LoadIcon(string name)
    {
        using var stream = Assembly.GetExecutingAssembly().GetManifestResourceStream(name + ".webp")!;
        using var bytes = new MemoryStream();
        stream.CopyTo(bytes);
        // The legs are cut off at the lower edge, and would show again at the upper one.
        var picture = ImageCodec.Open(bytes.ToArray(), name)!;
        picture.Wrap = WrapMode.Clamp;
        return new(picture);
    }
}
