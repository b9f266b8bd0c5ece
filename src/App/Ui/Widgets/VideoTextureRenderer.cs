namespace Moxaris.UI.Widgets;

/// <summary>Where a camera's living picture is shown.</summary>
[AuthoredRecord]
public sealed class VideoTextureRendererComponents
{
    public RawImage targetImage = null!;

    /// <summary>Gives the picture its height.</summary>
    public RectTransform previewGroup = null!;

    /// <summary>Gets the picture's shape.</summary>
    public RectTransform videoGroup = null!;

    /// <summary>In pixels; 0 stands for those of the screen.</summary>
    public int videoWidth, videoHeight;

    public int VideoWidth => videoWidth > 0 ? videoWidth : (int)VirtualScreen.Size.X;

    public int VideoHeight => videoHeight > 0 ? videoHeight : (int)VirtualScreen.Size.Y;
}

/// <summary>Shows what a camera sees inside a part of the screen, which is empty before and afterwards.</summary>
public sealed class VideoTextureRenderer : IDisposable
{
    private readonly Camera camera;
    private readonly RawImage image;
    private readonly RenderTexture texture;

    public VideoTextureRenderer(Camera targetCamera, VideoTextureRendererComponents components)
    {
        (camera, image) = (targetCamera, components.targetImage);
        texture = new(components.VideoWidth, components.VideoHeight, samples: camera.Samples, name: "Video");
        var shape = components.videoGroup;
        shape.SizeDelta = shape.SizeDelta with { X = components.previewGroup.Size.Y * texture.Width / texture.Height };
        image.Texture = camera.Target = texture;
        image.Enabled = true;
    }

    /// <summary>The camera shows on the screen again. Its last picture stays.</summary>
    public void CleanCamera()
    {
        if (camera.IsAlive() && camera.Target == texture) camera.Target = null;
    }

    public void Dispose()
    {
        CleanCamera();
        if (image.IsAlive() && image.Texture == texture) (image.Texture, image.Enabled) = (null, false);
        texture.Destroy();
    }
}
