using System.Globalization;
using System.Numerics;
using Moxaris.Assets;
using Moxaris.Characters.Dynamics;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Gallery;
using Moxaris.Refs;
using Moxaris.Stage;
using Moxaris.UI;

namespace Moxaris.Desktop;

/// <summary>One large picture of how clothes sit at a moment of a clip, from all sides.</summary>
public static class WearCommand
{
    private const int Height = 900, Width = Height * 414 / 896;

    private static readonly float[] turns = [0, -45, -90, 180, 90, 45];

    /// <param name="build">"male" or "female", or the number of somebody of the cast.</param>
    /// <param name="bone">What the picture shows closely; "Hips" for everything.</param>
    /// <param name="styles">What is worn, in its first colour unless one is named.</param>
    public static int Save(string file, string build, string clip, string second, string bone, string[] styles)
    {
        using var stage = new Stage(isHidden: true);
        var assets = Stage.Run(BuiltContent.OpenAsync());
        Display.Fit(2 * Width, 2 * Height);
        using var sheet = new PictureSheet(Width * turns.Length, Height);
        var node = new Node("Person");
        var place = PlainStage.Make(0, 1, StyleSheet.Light.Raised, node);
        var camera = node.GetBelow<Camera>()!;
        var definition = int.TryParse(build, out var number) ? People.All[number - 1]
            : new() { Species = MoxariSpecies.Unified, DNA = new() { [build] = 1 }, SkinMaterial = "SkinMaterialData_skin0004" };
        if (!styles.Any(style => style.StartsWith("hair", StringComparison.Ordinal))) styles = [.. styles, "hair-0026-buzz"];
        definition.Outfits = [[.. styles.Select(style => style.Contains("_skin", StringComparison.Ordinal) ? style : style + "_skin0000")]];
        if (Stage.Run(AvatarsFactory.CreateUnifiedMoxariAsync(definition.SerializeDefinition(), place))?.Moxari is not { } person)
            throw new InvalidOperationException("This can't be shown.");
        using var movement = Stage.Run(assets.LoadAssetAsync<AnimationClip>(clip));
        person.Animator!.Controller = AnimatorController.Of(movement.Item!);
        FrameLoop.Step(float.Parse(second, CultureInfo.InvariantCulture) + 0.0001f);
        foreach (var (view, turn) in turns.Index())
        {
            place.LocalEuler = new(0, turn, 0);
            FrameLoop.Step(0);
            DynamicsStructure.PreWarmBelow(person.Root);
            camera.Show(person.Root.Find(bone)!.Position, bone == "Hips" ? 2.06f : 0.63f);
            FrameLoop.Step(0);
            sheet.Add(Display.Picture.ToTexture(), view * Width, 0, Width, Height);
        }
        sheet.Save(file);
        return 0;
    }
}
