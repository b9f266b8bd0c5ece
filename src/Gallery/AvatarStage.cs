using System.Numerics;
using Moxaris.Characters;
using Moxaris.Components.Avatars;
using Moxaris.Content;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.Ui.Look;
using Moxaris.UI.Gestures;

namespace Moxaris.Gallery;

/// <summary>A plain stage for avatars: camera, light, and the species as the content builder made it.</summary>
public static class AvatarStage
{
    private static string Folder => Path.Combine(ContentTree.Folder, "StandaloneLinux64", "static");

    public static Node Build(Vector3 camera) => PlainStage.Make(camera, Look.Light.Raised);

    /// <summary>The same with somebody on it whom a drag turns.</summary>
    public static Mannequin Build(Vector3 camera, Canvas canvas)
    {
        Build(camera);
        var mannequin = new Mannequin("Avatar");
        AddTurntable(canvas, mannequin.Node);
        return mannequin;
    }

    public static void AddTurntable(Canvas canvas, Node target)
    {
        var touch = new Node("Turn", canvas.Node).Add<Image>(set => set.Color = Color.Clear);
        touch.Rect.Fill();
        touch.Node.Add<InteractionController>(set => set.Controllable = target);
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
}
