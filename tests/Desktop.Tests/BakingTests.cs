/*
 * Takes two pictures of one person through the same camera, first with live materials and then
 * after BakeMaterials, and compares them byte by byte. FrameLoop.Step runs once, before both, so
 * the test itself lets no time pass between them.
 */
using Moxaris.Components.Shaders;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Gallery;
using Moxaris.Stage;
using Moxaris.UI;

namespace Moxaris.Desktop.Tests;

public sealed class BakingTests(StageFixture stage) : IClassFixture<StageFixture>
{
    [Fact]
    public void A_baked_person_looks_like_the_live_one() => stage.Run(() =>
    {
        var camera = PlainStage.Make(0.95f, 1.95f, StyleSheet.Light.Raised).Parent!.GetBelow<Camera>()!;
        var person = Stage.Run(BakingScene.MakePersonAsync(new("Person")));
        FrameLoop.Step(0.1f);
        Texture Picture(string name)
        {
            var picture = camera.Capture(600, 1000, StyleSheet.Light.Raised);
            if (Environment.GetEnvironmentVariable("MOXARIS_PICTURES") is { Length: > 0 } folder)
                File.WriteAllBytes(Path.Combine(folder, name + ".png"), ImageCodec.EncodePng(picture));
            return picture;
        }
        var live = Picture("live").Pixels;
        person.BakeMaterials();
        Assert.True(person.HasBakedMaterialsAssigned);
        var baked = Picture("baked").Pixels;
        // Sorted upwards, so that [^1] is the largest difference, and one above zero shows that
        // the bake changed something.
        var differences = live.Zip(baked, (a, b) => Math.Abs(a - b)).Order().ToArray();
        Assert.True(differences[^1] > 0, "Nothing was baked.");
        // Only fine lines differ, by the sharpness of the maps.
        Assert.True(differences.Average() < 0.2, $"{differences.Average()} steps apart on average");
        // With 1,000 values this reads [^10], the tenth largest, so nine values may be further
        // apart than 3 without failing.
        Assert.True(differences[^(differences.Length / 100)] <= 3, $"One value in a hundred is {differences[^(differences.Length / 100)]} steps apart.");
    });
}
