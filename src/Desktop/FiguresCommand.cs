using Moxaris.Components.Avatars;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Resources;
using Moxaris.Gallery;
using Moxaris.Models;
using Moxaris.Refs;
using Moxaris.Stage;
using Moxaris.UI;
using SkiaSharp;

namespace Moxaris.Desktop;

/// <summary>The small pictures of the figures that people choose from, which lie beside <see cref="BodyPresets"/>.</summary>
public static class FiguresCommand
{
    private const int Width = 263, Height = 288;

    /// <summary>What the pictures show, in metres: from the knees to above the tallest.</summary>
    private const float Middle = 1.2f, Shown = 1.6f;

    private static readonly string[] clothes = ["underwearTop-0002-tankTop_skin0002", "pants-0002-joggers_skin0001"];

    public static int Save(string folder)
    {
        using var stage = new Stage(isHidden: true);
        FrameLoop.DrawsFrames = false;
        using var clip = Stage.Run(Stage.Run(BuiltContent.OpenAsync()).LoadAssetAsync<AnimationClip>("idle"));
        foreach (var name in BodyPresets.Names)
        {
            var figure = BuiltInResources.Load<MxSkelModifierPreset>(BodyPresets.PathOf(name))!;
            var node = new Node("Person");
            var place = PlainStage.Make(Middle, Shown, Color.Clear, node);
            if (Stage.Run(AvatarsFactory.CreateUnifiedMoxariAsync(Newcomer(figure).SerializeDefinition(), place))?.Moxari is not { } person)
                throw new InvalidOperationException($"{name} can't be shown.");
            person.Animator!.Controller = AnimatorController.Of(clip.Item!);
            FrameLoop.Step(1);
            var seen = node.GetBelow<Camera>()!.Capture(Width, Height, Color.Clear);
            using var picture = SKImage.FromEncodedData(ImageCodec.EncodePng(seen));
            using var file = picture.Encode(SKEncodedImageFormat.Webp, 90);
            File.WriteAllBytes(Path.Combine(folder, name + ".webp"), file.ToArray());
            seen.DestroyImmediate();
            node.DestroyImmediate();
        }
        return 0;
    }

    /// <summary>As people are who pick the figure first. In a row, only what they choose differs: they would miss another face, hair or skin.</summary>
    private static AvatarDefinition Newcomer(MxSkelModifierPreset figure)
    {
        var build = figure.StartingBodyVariation!;
        var (hair, face) = UnifiedDefaults.Heads[build];
        var person = AvatarExtensions.DeserializeDefinition(AvatarCreatorUtil.DefaultAvatarDefinition);
        person.Outfits = [[hair, .. clothes]];
        // The skin alone is drawn in warm colours.
        (person.HairMaterial, person.EyebrowMaterial) = ("HairMaterialData_RegBlack", UnifiedDefaults.DefaultEyebrowsColor);
        person.DNA = ((string[])["eyes", "jaw", "lips", "nose", "brow"]).ToDictionary(part => part + face, _ => 1f);
        person.DNA[build] = 1;
        foreach (var measure in figure.MxSkelModValues) person.DNA[measure.Name] = measure.Value;
        return person;
    }
}
