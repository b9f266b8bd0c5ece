using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Windowing;

namespace Moxaris.Engine.Tests.Graphics;

/// <summary>Draws for real, without a display. One graphics context serves all tests.</summary>
public abstract class PictureTest : EngineTest
{
    private static readonly Lazy<Window> window = new(() => new("Pictures", 64, 64, isHidden: true));

    // Each test may run on another thread of the runner.
    protected PictureTest() => window.Value.IsCurrent = true;

    public override void Dispose()
    {
        base.Dispose();
        window.Value.IsCurrent = false;
        GC.SuppressFinalize(this);
    }

    protected static Window Window => window.Value;

    /// <summary>Equal to within one step of 8-bit channels, or what the tolerance says.</summary>
    protected static void AssertColor(Color expected, Color actual, float tolerance = 1.01f / 255)
    {
        var difference = Math.Max(Math.Max(Math.Abs(expected.R - actual.R), Math.Abs(expected.G - actual.G)),
            Math.Max(Math.Abs(expected.B - actual.B), Math.Abs(expected.A - actual.A)));
        Assert.True(difference <= tolerance, $"Expected {expected}, but it is {actual}.");
    }

    /// <summary>Keeps a picture for people to look at, when MOXARIS_PICTURES names a folder.</summary>
    protected static void Keep(Texture picture, string name)
    {
        if (Environment.GetEnvironmentVariable("MOXARIS_PICTURES") is { Length: > 0 } folder)
            File.WriteAllBytes(Path.Combine(folder, name + ".png"), ImageCodec.EncodePng(picture));
    }
}
