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

/// <summary>One picture of the whole cast: each person from all sides in three poses, and their faces.</summary>
public static class CastCommand
{
    private const int CellWidth = 230, CellHeight = 500;

    private const string Seated = "pose_seated";

    private static readonly string[] poses = ["idle", "pose_walking", Seated];

    /// <summary>How much the pictures show in height, in metres, and how far one looks down at people, in degrees.</summary>
    private const float Whole = 2.2f, Face = 0.49f, Tilt = 8.2f;

    private static readonly Vector3 middle = new(0, 0.9f, 0);

    /// <summary>The last view is the face.</summary>
    private static readonly float[] turns = [0, -35, -90, 180, -18];

    /// <param name="numbers">Whom to show, from 1; nobody for everyone.</param>
    public static int Save(string file, string[] numbers)
    {
        AvatarDefinition[] people = [.. People.All.Where((_, i) => numbers.Length == 0 || numbers.Contains($"{i + 1}"))];
        using var stage = new Stage(isHidden: true);
        var assets = Stage.Run(BuiltContent.OpenAsync());
        Display.Fit(2 * CellWidth, 2 * CellHeight);
        using var sheet = new PictureSheet(CellWidth * turns.Length * poses.Length, CellHeight * people.Length);
        for (var row = 0; row < people.Length; row++)
        {
            var node = new Node("Person");
            var place = PlainStage.Make(middle.Y, Whole, StyleSheet.Light.Raised, node);
            var camera = node.GetBelow<Camera>()!;
            if (Stage.Run(AvatarsFactory.CreateUnifiedMoxariAsync(people[row].SerializeDefinition(), place))?.Moxari is not { } person)
                throw new InvalidOperationException($"Person {row + 1} can't be shown.");
            for (var pose = 0; pose < poses.Length; pose++)
            {
                using var clip = Stage.Run(assets.LoadAssetAsync<AnimationClip>(poses[pose]));
                person.Animator!.Controller = AnimatorController.Of(clip.Item!);
                for (var view = 0; view < turns.Length; view++)
                {
                    place.LocalEuler = new(0, turns[view], 0);
                    FrameLoop.Step(0.2f);
                    // A face is looked at from where it is.
                    var head = person.Root.Find("Head")!.Position;
                    var aside = poses[pose] == Seated ? (person.Root.Find("Hips")!.Position + person.Root.Find("LeftToes")!.Position) / 2 : default;
                    if (view == turns.Length - 1) camera.Show(head + new Vector3(0, 0.09f, 0), Face);
                    else camera.Show(middle + aside with { Y = 0 }, Whole, Tilt);
                    FrameLoop.Step(0.02f);
                    sheet.Add(Display.Picture.ToTexture(), (pose * turns.Length + view) * CellWidth, row * CellHeight, CellWidth, CellHeight);
                }
            }
            node.DestroyImmediate();
        }
        sheet.Save(file);
        Console.WriteLine($"{people.Length} people in {file}");
        return 0;
    }
}
