namespace Moxaris.Stage;

/// <summary>Takes pictures with one camera at a time, between start and stop. Who gets a picture owns it.</summary>
public sealed class RenderingManager : Component
{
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

    public Texture GetCaptureCameraFrame(string fileName, int frameNumber) => Capture(CaptureCameraBackgroundColor, $"{fileName}_RawCameraCapture_{frameNumber:D4}");

    /// <summary>The picture stays clear where the camera sees nothing.</summary>
    public Texture GetCaptureCameraFrameWithAlpha(string fileName, int frameNumber) => Capture(Color.Clear, $"{fileName}_RGBA_{frameNumber:D4}");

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

    private Texture Capture(Color background, string name)
    {
        var camera = captureCamera ?? throw new InvalidOperationException("No camera is being captured.");
        var picture = camera.Capture(resolution.Width, resolution.Height, background);
        picture.Name = name;
        return picture;
    }
}
