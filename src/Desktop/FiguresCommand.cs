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

    private static readonly string[] clothes = ["underwearTop-0002-tankTop_skin0000", "pants-0002-joggers_skin0000"];

    public static int Save(string folder)
    {
        using var stage = new Stage(isHidden: true);
        FrameLoop.DrawsFrames = false;
        using var clip = Stage.Run(Stage.Run(BuiltContent.OpenAsync()).LoadAssetAsync<AnimationClip>("idle"));
        foreach (var (i, name) in BodyPresets.Names.Index())
        {
            var figure = BuiltInResources.Load<MxSkelModifierPreset>(BodyPresets.PathOf(name))!;
            var node = new Node("Person");
            var place = PlainStage.Make(Middle, Shown, Color.Clear, node);
            if (Stage.Run(AvatarsFactory.CreateUnifiedMoxariAsync(Somebody(figure, i).SerializeDefinition(), place))?.Moxari is not { } person)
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

    /// <summary>Another one of the cast for each figure, all dressed alike.</summary>
    private static AvatarDefinition Somebody(MxSkelModifierPreset figure, int number)
    {
        var build = figure.StartingBodyVariation!;
        AvatarDefinition[] cast = [.. People.All.Where(person => person.DNA!.ContainsKey(build))];
        var person = cast[number % cast.Length];
        person.Outfits = [[.. person.Outfits![0].Where(IsHair), .. clothes]];
        foreach (var measure in figure.MxSkelModValues) person.DNA![measure.Name] = measure.Value;
        return person;

        static bool IsHair(string thing) =>
            WardrobeSubcategoryExtensions.FromAssetName(thing) is WardrobeSubcategory.hair or WardrobeSubcategory.facialHair;
    }
}
