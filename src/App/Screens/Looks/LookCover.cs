/*
 * Covers the stage with a look's picture while the look itself is loading. Make has to be followed
 * by AddPicture before Show, which uses both images. Show clears what was there, loads the new
 * picture and paints its edge colours behind it; Hide fades both out and then lets the picture go.
 * The token and isNeeded decide whether a picture that arrives late is still used.
 */
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Motion;
using Moxaris.UiDataProviders;
using Moxaris.Utils;

namespace Moxaris.Screens;

/// <summary>Until a look stands on the stage, its picture, and around that the colours that it has at the edges, from above to below.</summary>
public sealed class LookCover : Component
{
    private const int Steps = 16;

    private readonly Texture colors = new(1, Steps, "cover") { Wrap = WrapMode.Clamp };
    [Authored] private RawImage ground = null!;
    [Authored] private Image picture = null!;

    private Ref<Sprite> shown;
    private bool isNeeded;

    public static LookCover Make(Area look)
    {
        var area = look.Free("Cover");
        area.Rect.Fill();
        return area.Node.Add<LookCover>(cover => cover.ground = area.Node.Add<RawImage>(set => (set.IsHitTarget, set.Color) = (false, Color.Clear)));
    }

    /// <param name="view">Where the person will stand.</param>
    public void AddPicture(Area view)
    {
        var area = view.Free("Picture");
        area.Node.GetOrAdd<LayoutElement>().IsIgnored = true;
        area.Rect.Fill();
        picture = area.Node.Add<Image>(set =>
            (set.Fit, set.CornerRadius, set.IsHitTarget, set.Color) = (PictureFit.Whole, StyleSheet.CardCorner, false, Color.Clear));
    }

    public async Task Show(string? address, CancellationToken left)
    {
        isNeeded = true;
        foreach (var part in (Graphic[])[ground, picture])
        {
            // A fade left over from Hide would go on with the new picture and release it at its
            // end.
            part.KillTweens();
            part.Color = Color.Clear;
        }
        Release();
        var loaded = await ServiceManager.Need<ImageLoader>(this).LoadLookPictureAsync(address);
        // The look may be quicker.
        if (loaded.Item?.Texture is not { } from || left.IsCancellationRequested || !isNeeded)
        {
            loaded.Dispose();
            return;
        }
        for (var y = 0; y < Steps; y++)
        {
            // The middle of each step is sampled: y = 0 gives 0.03125 and y = 15 gives 0.96875.
            // The colour is halfway between the left and the right edge at that height.
            var height = (y + 0.5f) / Steps;
            colors.SetPixel(0, y, Color.Lerp(from.Sample(0, height), from.Sample(1, height), 0.5f));
        }
        colors.Apply();
        (shown, picture.Sprite) = (loaded, loaded.Item);
        (ground.Texture, ground.Color, picture.Color) = (colors, Color.White, Color.White);
    }

    public void Hide()
    {
        isNeeded = false;
        ground.TweenAlpha(0, StyleSheet.Quick);
        // Released at the end of the fade, as the picture is visible until then.
        picture.TweenAlpha(0, StyleSheet.Quick).OnCompleted(Release);
    }

    protected override void OnDestroyed()
    {
        shown.Dispose();
        colors.Destroy();
    }

    private void Release()
    {
        // The image lets go of the sprite before the reference is given back. The default
        // afterwards keeps a second call from disposing the same one again.
        picture.Sprite = null;
        shown.Dispose();
        shown = default;
    }
}
