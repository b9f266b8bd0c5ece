/*
 * Photographs a member of the cast in flat colours, in each of three poses and from four sides,
 * and searches each picture for enclosed spots of skin. The theory runs once for each index into
 * People.All. Holes does the search by flood fill, and the test collects what it yields, so that
 * one failure lists the spots of all poses and turns together.
 */
using Moxaris.Assets;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Gallery;
using Moxaris.Refs;
using Moxaris.Stage;
using Moxaris.UI;

namespace Moxaris.Desktop.Tests;

/// <summary>Everyone of the cast in white light with a pink body and black clothes: what is pink in the midst of black came through.</summary>
public sealed class ClothesTests(StageFixture stage) : IClassFixture<StageFixture>
{
    private const int Width = 360, Height = 720;

    /// <summary>Larger spots are parts that no cloth covers, and smaller ones slivers of hands that hang behind.</summary>
    private const int SmallestHole = 6, LargestHole = 250;

    private static readonly string[] poses = ["idle", "pose_walking", "pose_seated"];

    public static TheoryData<int> Cast => [.. Enumerable.Range(0, People.All.Count)];

    [Theory, MemberData(nameof(Cast))]
    public void No_skin_comes_through_in_any_pose(int person) => stage.Run(() =>
    {
        var assets = Stage.Run(BuiltContent.OpenAsync());
        var place = PlainStage.Make(0.9f, 2.12f, StyleSheet.Light.Raised);
        var camera = place.Parent!.GetBelow<Camera>()!;
        var definition = People.All[person];
        // Whatever is worn may be painted black below, so hair could enclose skin just as cloth
        // does.
        string[] clothes = [.. definition.FirstOutfit().Where(id => !id.Contains("hair", StringComparison.OrdinalIgnoreCase))];
        var moxari = Stage.Run(AvatarsFactory.CreateUnifiedMoxariAsync(new AvatarDefinition
        {
            Species = definition.Species, DNA = definition.DNA, Outfits = [clothes],
        }.SerializeDefinition(), place))!.Moxari;
        // The material's name decides: one that begins with the species becomes magenta and counts
        // as skin, and all others become black.
        moxari.Renderer!.SharedMaterials = [.. moxari.Renderer.SharedMaterials.Select(
            material => Plain(material!.Name.StartsWith(definition.Species, StringComparison.Ordinal) ? new(1, 0, 1) : Color.Black))];
        // The platform isn't repainted, so its own colours could be taken for skin or cloth.
        place.Parent.Find("Platform")!.IsActive = false;
        var holes = new List<string>();
        foreach (var pose in poses)
        {
            using var clip = Stage.Run(assets.LoadAssetAsync<AnimationClip>(pose));
            moxari.Animator!.Controller = AnimatorController.Of(clip.Item!);
            foreach (var turn in (int[])[0, 90, 180, 270])
            {
                place.LocalEuler = new(0, turn, 0);
                // The new pose and turn need a frame before they can show in the picture.
                FrameLoop.Step(0.2f);
                // With one sample for each pixel, edges don't blend into colours between pink,
                // black and white, which the limits of 0.5 would sort by chance.
                var picture = camera.Capture(Width, Height, Color.White, samples: 1);
                // An entry reads like "idle 90: (120, 300, 14)", which is the pose, the turn, the
                // first pixel and the size.
                holes.AddRange(Holes(picture).Select(hole => $"{pose} {turn}: {hole}"));
            }
        }
        Assert.Empty(holes);
    });

    private static Material Plain(Color color)
    {
        var material = new Material(Shader.Get("Engine/Unlit"));
        material.SetColor("_Color", color);
        return material;
    }

    /// <summary>
    /// Scans row by row and fills each spot from the first of its pixels that it meets, which is
    /// also the place it reports. The picture must be Width by Height, as indices are computed from
    /// these.
    /// </summary>
    private static IEnumerable<(int X, int Y, int Size)> Holes(Texture picture)
    {
        var isSeen = new bool[Width * Height];
        for (var start = 0; start < isSeen.Length; start++)
        {
            if (isSeen[start] || !IsSkin(start)) continue;
            var (spot, isClosed) = (new Queue<int>([start]), true);
            isSeen[start] = true;
            var size = 0;
            while (spot.TryDequeue(out var at))
            {
                size++;
                foreach (var next in (int[])[at - 1, at + 1, at - Width, at + Width])
                {
                    if (next < 0 || next >= isSeen.Length || isSeen[next]) continue;
                    if (!IsSkin(next))
                    {
                        // Black beside the spot has R 0 and keeps it closed, while the white
                        // background has R 1 and opens it for good. The filling goes on even then,
                        // so that the rest of the spot is marked and doesn't start another.
                        isClosed &= picture.GetPixel(next % Width, next / Width).R < 0.5f;
                        continue;
                    }
                    isSeen[next] = true;
                    spot.Enqueue(next);
                }
            }
            // An enclosed spot of 5 pixels is dropped, one of 6 or 250 is reported, and one of 251
            // is dropped again.
            if (isClosed && size is >= SmallestHole and <= LargestHole) yield return (start % Width, start / Width, size);
        }

        // White fails by its green and black by its red, so of the three colours only magenta
        // passes.
        bool IsSkin(int at) => picture.GetPixel(at % Width, at / Width) is { R: > 0.5f, G: < 0.5f };
    }
}
