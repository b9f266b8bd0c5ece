namespace Moxaris.Stage;

/// <summary>Takes pictures with one camera at a time, between start and stop. Who gets a picture owns it.</summary>
public sealed class RenderingManager : Component
{
    private readonly CaptureAlphaRenderFeature alphaCapture = new();
    private Camera? captureCamera;
    private (int Width, int Height) resolution;

    /// <summary>Shows where the camera sees nothing.</summary>
    [Authored] public Color CaptureCameraBackgroundColor { get; set; } = new(0.5f, 0.5f, 0.5f);

    public WatermarkRenderer WatermarkRenderer => field ??= Node.GetOrAdd<WatermarkRenderer>();

    /// <param name="watermark">The name that is written into the pictures.</param>
    public void StartCapturingCamera(Camera camera, (int Width, int Height) resolution, string? watermark)
    {
        if (watermark != null) WatermarkRenderer.Initialize(camera, watermark);
        (captureCamera, this.resolution) = (camera, resolution);
    }

    public Texture GetCaptureCameraFrame(string fileName, int frameNumber) =>
        Capture(CaptureCameraBackgroundColor, $"{fileName}_RawCameraCapture_{frameNumber:D4}");

    /// <summary>The picture stays clear where the camera sees nothing.</summary>
    public Texture GetCaptureCameraFrameWithAlpha(string fileName, int frameNumber) => Capture(Color.Clear, $"{fileName}_RGBA_{frameNumber:D4}");

    /// <summary>White where the camera sees something, and clear elsewhere.</summary>
    public Texture GetRawAlphaCapture(string fileName, int frameNumber) => CaptureAlpha($"{fileName}_RawAlphaCapture_{frameNumber:D4}");

    /// <summary>White where the camera sees something, and black elsewhere, as other programs take masks.</summary>
    public Texture GetAlphaMask(string fileName, int frameNumber)
    {
        var mask = CaptureAlpha($"{fileName}_AlphaMask_{frameNumber:D4}");
        var pixels = mask.Pixels;
        for (var i = 0; i < pixels.Length; i += 4)
            (pixels[i], pixels[i + 1], pixels[i + 2], pixels[i + 3]) = (pixels[i + 3], pixels[i + 3], pixels[i + 3], byte.MaxValue);
        mask.Apply();
        return mask;
    }

    /// <summary>The frame before a background, which is stretched to its size.</summary>
    public static Texture CompositeFrameWithBackground(Texture captureFrame, Texture background)
    {
        var result = background.Resample(captureFrame.Width, captureFrame.Height);
        result.Name = captureFrame.Name + "_bg";
        var (front, pixels) = (captureFrame.Pixels, result.Pixels);
        for (var i = 0; i < pixels.Length; i++)
        {
            var alpha = front[i | 3];
            pixels[i] = (i & 3) == 3 ? byte.MaxValue : (byte)((front[i] * alpha + pixels[i] * (byte.MaxValue - alpha)) / byte.MaxValue);
        }
        result.Apply();
        return result;
    }

    public void StopCapturing()
    {
        WatermarkRenderer.Unload();
        captureCamera = null;
    }

    protected override void OnCreated() => ServiceManager.RegisterSelf(this);

    private Texture CaptureAlpha(string name)
    {
        var camera = captureCamera ?? throw new InvalidOperationException("No camera is being captured.");
        var (setup, target) = (camera.Setup, RenderTexture.Borrow(resolution.Width, resolution.Height, hasDepth: true, samples: 4));
        (camera.Setup, alphaCapture.AlphaCaptureRenderTexture) = (new() { Features = { alphaCapture } }, target);
        try
        {
            Capture(Color.Clear, name).Destroy();
            var alpha = target.ToTexture();
            alpha.Name = name;
            return alpha;
        }
        finally
        {
            (camera.Setup, alphaCapture.AlphaCaptureRenderTexture) = (setup, null);
            RenderTexture.Return(target);
        }
    }

    private Texture Capture(Color background, string name)
    {
        var camera = captureCamera ?? throw new InvalidOperationException("No camera is being captured.");
        var picture = camera.Capture(resolution.Width, resolution.Height, background, camera.Samples);
        picture.Name = name;
        return picture;
    }
}
