using System.Numerics;
using Moxaris.Characters;
using Moxaris.Content;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Gallery;

/// <summary>The avatar on the plain stage.</summary>
public sealed class AvatarScene : GalleryScene
{
    public override float PictureAfter => 1.5f;

    public override void Build(Canvas canvas)
    {
        var camera = new Node("Camera") { Position = new(0, 1.5f, 1.5f) };
        camera.Rotation = Rotation.FromEuler(0, 180, 0);
        camera.Add<Camera>(set => (set.IsMain, set.FieldOfView, set.Background) = (true, 32, Color.FromRgb(0xEDE9F6)));
        Atmosphere.Sky = Color.FromRgb(0xA9A9C4);
        Atmosphere.Equator = Color.FromRgb(0x9A94A8);
        Atmosphere.Ground = Color.FromRgb(0x8C7A76);
        Lamp("Key", new(35, 155, 0), 0xFFF4E6, 1.45f, ShadowKind.Soft);
        Lamp("Fill", new(15, 235, 0), 0xBFD0FF, 0.45f, ShadowKind.None);
        Lamp("Rim", new(30, 0, 0), 0xFFFFFF, 0.7f, ShadowKind.None);
        ShowAsync().Forget();
    }

    private static async Task ShowAsync()
    {
        var folder = Path.Combine(ContentTree.Folder, "StandaloneLinux64", "static");
        using var file = File.OpenRead(Path.Combine(folder, "unified.package"));
        var package = PackageFile.Read(file, (name, isLinear) =>
        {
            var texture = ImageCodec.DecodeNow(File.ReadAllBytes(Path.Combine(folder, name + ".png")), name, isLinear);
            (texture!.HasMips, texture.Filter, texture.Anisotropy) = (true, FilterMode.Trilinear, 4);
            return texture;
        });
        foreach (var part in package.Slots.Concat<EngineObject>(package.Overlays)) AssetIndex.Add(part);
        var character = new Node("Avatar").Add<Character>();
        character.ChangeRace(package.Race!, package.Dna);
        character.DnaSetters["female"].Set(1);
        await character.BuildAsync();
        GC.KeepAlive(package);
        foreach (var (bone, angle) in ((string, float)[])[("LeftUpperArm", 68), ("RightUpperArm", -68), ("LeftLowerArm", 8), ("RightLowerArm", -8)])
            character.FindBone(bone)!.LocalEuler = new(0, 0, angle);
    }

    private static void Lamp(string name, Vector3 turn, int color, float intensity, ShadowKind shadows) =>
        new Node(name) { LocalEuler = turn }.Add<Light>(light => (light.Color, light.Intensity, light.Shadows) = (Color.FromRgb(color), intensity, shadows));
}
