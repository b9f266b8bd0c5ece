namespace Moxaris.Stage;

/// <summary>Draws all that a camera sees once more, in white, into a texture that is clear elsewhere.</summary>
public sealed class CaptureAlphaRenderFeature : RenderFeature
{
    public RenderTexture? AlphaCaptureRenderTexture { get; set; }

    private Material OverrideMaterial => field ??= new(Shader.Get("Engine/Unlit"));

    protected override void Draw(CameraView view)
    {
        if (AlphaCaptureRenderTexture is { } target) view.DrawAllWith(OverrideMaterial, target);
    }
}
