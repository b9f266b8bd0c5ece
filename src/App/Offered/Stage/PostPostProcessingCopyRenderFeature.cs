/*
 * Copies the middle part of the picture into a global texture once post-processing is done. Draw
 * gets the part from CropCalculator, renews the copy when its size or format no longer fits, and
 * blits through a scale and an offset. Dispose unsets the global texture before destroying it.
 */
using System.Numerics;

namespace Moxaris.Stage;

/// <summary>Gives all shaders the part of 9 to 16 of the last finished picture, as a texture.</summary>
public sealed class PostPostProcessingCopyRenderFeature : RenderFeature, IDisposable
{
    public const string CopiedTextureName = "_PostPostProcessingGrab";

    private readonly Material cutter = new(Shader.Get("Engine/Blit"));
    private RenderTexture? copy;

    public PostPostProcessingCopyRenderFeature() => Place = RenderPlace.AfterPostProcessing;

    public void Dispose()
    {
        Material.Globals.SetTexture(CopiedTextureName, null);
        copy?.Destroy();
        cutter.Destroy();
    }

    protected override void Draw(CameraView view)
    {
        var picture = view.Picture;
        var (size, offset) = CropCalculator.Get16_9(picture.Width, picture.Height);
        if (copy == null || (copy.Width, copy.Height, copy.IsLinear, copy.IsHalfFloat) != (size.Width, size.Height, picture.IsLinear, picture.IsHalfFloat))
        {
            copy?.Destroy();
            copy = new(size.Width, size.Height, hasDepth: false, name: CopiedTextureName, isLinear: picture.IsLinear, isHalfFloat: picture.IsHalfFloat);
            Material.Globals.SetTexture(CopiedTextureName, copy);
        }
        // As shares of the picture: 1920 by 1080 gives a part of 607 by 1080 at (656, 0), so the
        // scale is about (0.316, 1) and the offset (0.342, 0).
        cutter.SetTextureTransform("_MainTex", new Vector2(size.Width, size.Height) / picture.Size, new Vector2(offset.X, offset.Y) / picture.Size);
        Blit.Draw(picture, copy, cutter);
    }
}
