/*
 * Checks the pictures that a capturing camera delivers, using a black cube straight ahead of it.
 * One test compares the raw alpha capture, the mask and the coloured frame; the other reads the
 * texture that the copy feature leaves among the global shader values.
 */
using Moxaris.Engine.Tests.Graphics;
using Moxaris.Stage;

namespace Moxaris.App.Tests.Stage;

public class CaptureTests : PictureTest
{
    private readonly Camera camera = new Node("Camera").Add<Camera>(camera => (camera.Enabled, camera.Setup) = (false, new()));

    public CaptureTests() => new Node("Cube") { Position = new(0, 0, 3) }.Add<MeshRenderer>(renderer =>
    {
        renderer.SetMesh(Mesh.CreateCube());
        renderer.SharedMaterial = new(Shader.Get("Engine/Unlit"));
        renderer.SharedMaterial.SetColor("_Color", Color.Black);
    });

    [Fact]
    public void Masks_tell_where_something_is_seen()
    {
        var manager = new Node("Pictures").Add<RenderingManager>();
        manager.StartCapturingCamera(camera, (32, 32), watermark: null);
        var (raw, mask) = (manager.GetRawAlphaCapture("look", 0), manager.GetAlphaMask("look", 12345));
        // Numbers are padded to four digits, so 0 becomes 0000, while a longer one such as 12345
        // is kept whole.
        Assert.Equal(("look_RawAlphaCapture_0000", "look_AlphaMask_12345"), (raw.Name, mask.Name));
        // Off the cube the raw capture is transparent, whereas the mask below is solid black
        // there.
        Assert.Equal((Color.White, Color.Clear), (raw.GetPixel(16, 16), raw.GetPixel(2, 2)));
        Assert.Equal((Color.White, Color.Black), (mask.GetPixel(16, 16), mask.GetPixel(2, 2)));
        // Black as it is, it is still in the picture itself.
        Assert.Equal(Color.Black, manager.GetCaptureCameraFrameWithAlpha("look", 0).GetPixel(16, 16));
        manager.StopCapturing();
    }

    [Fact]
    public void Shaders_get_the_middle_of_the_finished_picture()
    {
        using var copy = new PostPostProcessingCopyRenderFeature();
        camera.Setup.Features.Add(copy);
        // The cube fills the height; beside it is the background.
        (camera.FieldOfView, camera.Background) = (15, Color.White);
        camera.Capture(64, 32, Color.White).Destroy();
        var part = Assert.IsType<RenderTexture>(Material.Globals.GetTexture(PropertyId.Of(PostPostProcessingCopyRenderFeature.CopiedTextureName))).ToTexture();
        // The copy keeps the full height and an upright 9:16 part of the width: 32 * 9 / 16 = 18,
        // out of 64.
        Assert.Equal((18, 32), (part.Width, part.Height));
        AssertColor(Color.Black, part.GetPixel(0, 16));
        AssertColor(Color.Black, part.GetPixel(17, 16));
    }
}
