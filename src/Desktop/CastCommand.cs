using System.Numerics;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Gallery;
using Moxaris.Ui.Look;
using SkiaSharp;

namespace Moxaris.Desktop;

/// <summary>One picture of the whole cast: each person from all sides in three poses, and their faces.</summary>
public static class CastCommand
{
    private const int CellWidth = 230, CellHeight = 500;

    private static readonly string[] poses = ["idle", "pose_walking", "pose_seated"];

    private static readonly (float Turn, Vector3 Eye)[] views =
    [
        (0, new(0, 0.9f, 3.7f)), (-35, new(0, 0.9f, 3.7f)), (-90, new(0, 0.9f, 3.7f)), (180, new(0, 0.9f, 3.7f)), (-18, new(0, 1.6f, 0.85f)),
    ];

    /// <param name="numbers">Whom to show, from 1; nobody for everyone.</param>
    public static int Save(string file, string[] numbers)
    {
        AvatarDefinition[] people = [.. People.All.Where((_, i) => numbers.Length == 0 || numbers.Contains($"{i + 1}"))];
        using var stage = new Stage(isHidden: true);
        var assets = Run(BuiltContent.OpenAsync());
        Display.Fit(2 * CellWidth, 2 * CellHeight);
        using var surface = SKSurface.Create(new SKImageInfo(CellWidth * views.Length * poses.Length, CellHeight * people.Length));
        for (var row = 0; row < people.Length; row++)
        {
            var node = new Node("Person");
            var place = PlainStage.Make(views[0].Eye, Look.Light.Raised, node);
            var camera = node.GetBelow<Camera>()!.Node;
            if (Run(AvatarsFactory.CreateUnifiedMoxariAsync(people[row].SerializeDefinition(), place))?.Moxari is not { } person) throw new InvalidOperationException($"Person {row + 1} can't be shown.");
            for (var pose = 0; pose < poses.Length; pose++)
            {
                using var clip = Run(assets.LoadAssetAsync<AnimationClip>(poses[pose]));
                person.Animator!.Controller = AnimatorController.Of(clip.Item!);
                for (var view = 0; view < views.Length; view++)
                {
                    place.LocalEuler = new(0, views[view].Turn, 0);
                    FrameLoop.Step(0.2f);
                    // A face is looked at from where it is.
                    var head = person.Root.Find("Head")!.Position;
                    camera.Position = view == views.Length - 1 ? new(head.X, head.Y + 0.09f, head.Z + 0.85f) : views[view].Eye;
                    FrameLoop.Step(0.02f);
                    using var picture = SKImage.FromEncodedData(ImageCodec.EncodePng(Display.Picture.ToTexture()));
                    var (x, y) = ((pose * views.Length + view) * CellWidth, row * CellHeight);
                    surface.Canvas.DrawImage(picture, new SKRect(x, y, x + CellWidth, y + CellHeight), new SKSamplingOptions(SKCubicResampler.Mitchell));
                }
            }
            node.DestroyImmediate();
        }
        using var sheet = surface.Snapshot();
        File.WriteAllBytes(file, sheet.Encode(SKEncodedImageFormat.Png, 100).ToArray());
        Console.WriteLine($"{people.Length} people in {file}");
        return 0;
    }

    public static T Run<T>(Task<T> task)
    {
        Run((Task)task);
        return task.Result;
    }

    public static void Run(Task task)
    {
        while (!task.IsCompleted)
        {
            FrameLoop.Step();
            Thread.Sleep(1);
        }
        task.GetAwaiter().GetResult();
    }
}
