using System.Globalization;
using System.Numerics;
using Moxaris.Assets;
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

/// <summary>
/// One picture of the cast, to judge people by. They stand side by side, and each row looks at them from another side; poses
/// follow each other to the right.
/// </summary>
public static class CastCommand
{
    /// <summary>What people do by themselves, in place of a clip.</summary>
    private const string OwnManner = "own";

    private static readonly Sheet usual = new(230, 500, [OwnManner, "pose_walking", "pose_seated", "idle-hip"],
        [new(0), new(-35), new(-90), new(180), new(-18, IsFace: true)]);

    private static readonly Dictionary<string, Sheet> others = new()
    {
        ["large"] = new(460, 1000, [OwnManner], [new(0, IsFace: true), new(-30, IsFace: true), new(0), new(-32)]),
        ["small"] = new(64, 64, [OwnManner], [new(0, IsFace: true), new(-18, IsFace: true)]),
    };

    /// <param name="choices">"large" or "small" for another sheet, clips to show in place of its own, and the numbers of some people, from 1.</param>
    public static int Save(string file, string[] choices)
    {
        int[] numbers = [.. choices.Where(choice => int.TryParse(choice, out _)).Select(choice => int.Parse(choice, CultureInfo.InvariantCulture))];
        AvatarDefinition[] people = numbers.Length == 0 ? [.. People.All] : [.. numbers.Select(number => People.All[number - 1])];
        var sheet = choices.Select(others.GetValueOrDefault).FirstOrDefault(other => other != null) ?? usual;
        string[] clips = [.. choices.Where(choice => !others.ContainsKey(choice) && !int.TryParse(choice, out _))];
        if (clips.Length > 0) sheet = sheet with { Clips = clips };

        using var stage = new Stage(isHidden: true);
        FrameLoop.DrawsFrames = false;
        var assets = Stage.Run(BuiltContent.OpenAsync());
        using var picture = new PictureSheet(sheet.Width * people.Length * sheet.Clips.Length, sheet.Height * sheet.Views.Length);
        foreach (var (i, definition) in people.Index())
        {
            var node = new Node("Person");
            var place = PlainStage.Make(0, 1, StyleSheet.Light.Raised, node);
            if (Stage.Run(AvatarsFactory.CreateUnifiedMoxariAsync(definition.SerializeDefinition(), place))?.Moxari is not { } person)
                throw new InvalidOperationException($"Person {i + 1} can't be shown.");
            foreach (var (pose, name) in sheet.Clips.Index())
            {
                using var clip = name == OwnManner ? default : Stage.Run(assets.LoadAssetAsync<AnimationClip>(name));
                if (clip.Item != null) person.Animator!.Controller = AnimatorController.Of(clip.Item);
                else if (name != OwnManner) throw new ArgumentException($"There is no clip {name}.");
                foreach (var (row, view) in sheet.Views.Index())
                {
                    place.LocalEuler = new(0, view.Turn, 0);
                    FrameLoop.Step(0.2f);
                    var camera = node.GetBelow<Camera>()!;
                    view.Show(person.Root, camera, (float)sheet.Height / sheet.Width);
                    FrameLoop.Step(0.02f);
                    var seen = camera.Capture(2 * sheet.Width, 2 * sheet.Height, camera.Background);
                    picture.Add(seen, (pose * people.Length + i) * sheet.Width, row * sheet.Height, sheet.Width, sheet.Height);
                    seen.DestroyImmediate();
                }
            }
            node.DestroyImmediate();
        }
        picture.Save(file);
        Console.WriteLine($"{people.Length} people in {file}");
        return 0;
    }

    /// <param name="Width">Of what shows one person from one side, in pixels, as the height.</param>
    private sealed record Sheet(int Width, int Height, string[] Clips, View[] Views);

    /// <param name="Turn">Of the person, in degrees.</param>
    private readonly record struct View(float Turn, bool IsFace = false)
    {
        /// <summary>How much a picture shows, in metres, and how far one looks down at people, in degrees.</summary>
        private const float FaceWidth = 0.42f, Whole = 2.2f, Tilt = 8.2f;

        private static readonly Vector3 fromNeckToFace = new(0, 0.105f, 0), middle = new(0, 0.9f, 0);

        public void Show(Node person, Camera camera, float shape)
        {
            if (IsFace) camera.Show(person.Find("Head")!.Position + fromNeckToFace, FaceWidth * shape);
            // Whoever sits has their feet far ahead.
            else camera.Show((person.Find("Hips")!.Position + person.Find("LeftToes")!.Position) / 2 * new Vector3(1, 0, 1) + middle, Whole, Tilt);
        }
    }
}
