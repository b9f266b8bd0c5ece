using System.Numerics;
using Moxaris.Characters;
using Moxaris.Content;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Gallery;

/// <summary>A plain stage for avatars: camera, light, and the species as the content builder made it.</summary>
public static class AvatarStage
{
    private static string Folder => Path.Combine(ContentTree.Folder, "StandaloneLinux64", "static");

    public static void Build(Vector3 camera)
    {
        var eye = new Node("Camera") { Position = camera };
        eye.Rotation = Rotation.FromEuler(0, 180, 0);
        eye.Add<Camera>(set => (set.IsMain, set.FieldOfView, set.Background) = (true, 32, Color.FromRgb(0xEDE9F6)));
        Atmosphere.Sky = Color.FromRgb(0xA9A9C4);
        Atmosphere.Equator = Color.FromRgb(0x9A94A8);
        Atmosphere.Ground = Color.FromRgb(0x8C7A76);
        Lamp("Key", new(35, 155, 0), 0xFFF4E6, 1.45f, ShadowKind.Soft);
        Lamp("Fill", new(15, 235, 0), 0xBFD0FF, 0.45f, ShadowKind.None);
        Lamp("Rim", new(30, 0, 0), 0xFFFFFF, 0.7f, ShadowKind.None);
    }

    /// <summary>The package must be kept alive until the characters are built.</summary>
    public static CharacterPackage LoadSpecies() => Load("unified");

    /// <summary>Everything of a kind that can be worn, such as "hair" or "shirt", by its id.</summary>
    public static IEnumerable<string> Wearables(params string[] subcategories) => subcategories.SelectMany(subcategory =>
        Directory.EnumerateFiles(Folder, subcategory + "-*.package").Select(file => Path.GetFileNameWithoutExtension(file)).Order(StringComparer.Ordinal));

    /// <summary>Reads a body or something worn; a pool thread can do it.</summary>
    public static CharacterPackage Load(string name)
    {
        using var file = File.OpenRead(Path.Combine(Folder, name + ".package"));
        var package = PackageFile.Read(file, (name, isLinear) =>
        {
            var texture = ImageCodec.DecodeNow(File.ReadAllBytes(Path.Combine(Folder, name + ".png")), name, isLinear);
            (texture!.HasMips, texture.Filter, texture.Anisotropy) = (true, FilterMode.Trilinear, 4);
            return texture;
        });
        foreach (var part in package.Slots.Concat<EngineObject>(package.Overlays)) AssetIndex.Add(part);
        return package;
    }

    public static AnimationClip LoadClip(string name)
    {
        using var file = File.OpenRead(Path.Combine(ContentTree.Folder, "StandaloneLinux64", "looks", name + ".clip"));
        return ClipFile.Read(file);
    }

    private static void Lamp(string name, Vector3 turn, int color, float intensity, ShadowKind shadows) =>
        new Node(name) { LocalEuler = turn }.Add<Light>(light => (light.Color, light.Intensity, light.Shadows) = (Color.FromRgb(color), intensity, shadows));
}
