using Moxaris.Engine.Graphics;
using Moxaris.Engine.Motion;
using Moxaris.UiDataProviders;
using Moxaris.Utils;

namespace Moxaris.Screens;

/// <summary>Until a look stands on the stage, the colours that its picture has at the edges, from above to below.</summary>
public sealed class LookCover : Component
{
    private const int Steps = 16;

    private readonly Texture colors = new(1, Steps, "cover") { Wrap = WrapMode.Clamp };
    [Authored] private RawImage image = null!;

    public static LookCover Make(Area look)
    {
        var area = look.Free("Cover");
        area.Rect.Fill();
        return area.Node.Add<LookCover>(cover => cover.image = area.Node.Add<RawImage>(set => (set.IsHitTarget, set.Color) = (false, Color.Clear)));
    }

    public async Task Show(string? picture, CancellationToken left)
    {
        image.KillTweens();
        image.Color = Color.Clear;
        using var loaded = await ServiceManager.Need<ImageLoader>(this).LoadLookPictureAsync(picture);
        if (loaded.Item?.Texture is not { } from || left.IsCancellationRequested) return;
        for (var y = 0; y < Steps; y++)
        {
            var height = (y + 0.5f) / Steps;
            colors.SetPixel(0, y, Color.Lerp(from.Sample(0, height), from.Sample(1, height), 0.5f));
        }
        colors.Apply();
        (image.Texture, image.Color) = (colors, Color.White);
    }

    public void Hide() => image.TweenAlpha(0, StyleSheet.Quick);

    protected override void OnDestroyed() => colors.Destroy();
}
