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

/// <summary>Shows what a camera sees inside a part of the screen, until it is cleaned.</summary>
public sealed class VideoTextureRenderer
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
    }

    /// <summary>The camera shows on the screen again.</summary>
    public void CleanCamera()
    {
        if (camera.IsAlive() && camera.Target == texture) camera.Target = null;
        if (image.IsAlive() && image.Texture == texture) image.Texture = null;
        texture.Destroy();
    }
}
