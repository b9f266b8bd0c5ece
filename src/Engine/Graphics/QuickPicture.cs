using System.Numerics;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Graphics;

/// <summary>
/// Draws a camera's picture with less work than <see cref="SceneRenderer"/> does by itself: shadows are looked for once a
/// pixel, edges are smoothed at the end, and what stands still is drawn once.
/// </summary>
internal sealed class QuickPicture
{
    // Cameras that hold still tremble a little.
    private const float SameView = 1e-4f;

    // Smoothing looks at the pixels around.
    private const float SmoothingReach = 8;

    private static readonly Rect whole = new(Vector2.Zero, Vector2.One);
    private static Material? smoother;

    private readonly CloseUps closeUps = new();
    private readonly ShadowMap?[] shadows = new ShadowMap?[SceneBlock.MaxShadows];
    private LightAndShade? all, still;
    private RenderTexture? stillPicture;
    private Matrix4x4 view;
    private int stillSeen, stillDrawn;

    /// <summary>Whether it can draw what the camera sees. It knows one light that throws shadows, and no features.</summary>
    public static bool Suits(Camera camera, IReadOnlyList<Light> lights) =>
        camera.Clears == CameraClear.Color && lights.Count(light => light.Shadows != ShadowKind.None) <= 1 &&
        !camera.Setup.Features.Exists(feature => feature is not PostFeature) && !CanvasRenderer.HasCanvases(camera) && SceneRenderer.SetsShade();

    public void Draw(Camera camera, RenderTexture target, IReadOnlyList<Light> lights, Quality quality)
    {
        Fit(target, quality.Scale);
        var isStillKnown = KeepStill(camera, lights, quality);
        var rest = isStillKnown ? Things.Moving : Things.All;
        var part = isStillKnown ? SceneRenderer.FindMovingPart(camera, lights.FirstOrDefault(light => light.Shadows != ShadowKind.None)) : whole;
        // Copies wait for what was asked for before them, so they come first.
        if (isStillKnown)
        {
            Blit.Copy(stillPicture!, target);
            all!.CopyFrom(still!, Around(part));
        }
        GpuTextures.TakesRough = true;
        ShadowMap.PlaceAll(camera, lights, shadows, quality.ShadowSize, rest);
        SceneBlock.Set(camera, lights, shadows);
        all!.Begin();
        if (!isStillKnown) GpuTargets.Clear(camera.Background);
        if (quality.FaceSize > 0) closeUps.Find(camera, target, quality);
        GpuPrograms.SetsShadeApart = true;
        SceneRenderer.DrawItems(0, int.MaxValue, things: rest);
        GpuPrograms.SetsShadeApart = false;
        closeUps.ShowWhole();
        // Only joining needs the shadows. While the processor fills the pixels above, these get ready.
        ShadowMap.DrawAll(camera, shadows, rest);
        Finish(all, camera, target, part);
        closeUps.Draw(camera, target, shadows[0]?.Light, all);
        GpuTextures.TakesRough = false;
    }

    public void Release()
    {
        all?.Release();
        still?.Release();
        closeUps.Release();
        stillPicture?.DestroyImmediate();
        (all, still, stillPicture, stillDrawn) = (null, null, null, 0);
    }

    private void Fit(RenderTexture target, float scale)
    {
        var size = new Vector2(MathF.Ceiling(target.Width * scale), MathF.Ceiling(target.Height * scale));
        if (all?.Size == size && stillPicture!.Size == target.Size) return;
        Release();
        (all, still) = (new((int)size.X, (int)size.Y), new((int)size.X, (int)size.Y));
        stillPicture = new(target.Width, target.Height, hasDepth: false, name: "still");
    }

    private void Finish(LightAndShade pictures, Camera camera, RenderTexture target, Rect part)
    {
        if (part.Size == Vector2.Zero) return;
        var joined = RenderTexture.Borrow(pictures.Light.Width, pictures.Light.Height);
        pictures.Join(camera.View * camera.Projection, camera.Background.A, shadows[0]?.Light, joined, Around(part));
        Blit.Draw(joined, target, smoother ??= new(Shader.Get("Engine/Smooth")), part: part);
        RenderTexture.Return(joined);
    }

    /// <summary>Draws what stands still once it has been the same for two pictures. False while it isn't.</summary>
    private bool KeepStill(Camera camera, IReadOnlyList<Light> lights, Quality quality)
    {
        var seen = SceneRenderer.LookAtStill(camera);
        var now = camera.View * camera.Projection;
        var isSame = seen == stillSeen && IsNear(now, view);
        if (!isSame) (stillSeen, view, stillDrawn) = (seen, now, 0);
        if (!isSame || seen == 0) return false;
        if (stillDrawn == seen) return true;
        stillDrawn = seen;
        ShadowMap.PlaceAll(camera, lights, shadows, quality.ShadowSize, Things.Still);
        SceneBlock.Set(camera, lights, shadows);
        ShadowMap.DrawAll(camera, shadows, Things.Still);
        still!.Begin();
        GpuTargets.Clear(camera.Background);
        SceneRenderer.DrawItems(0, int.MaxValue, things: Things.Still);
        SceneBlock.Set(camera, lights, shadows, withoutThrower: true);
        still.BeginShade();
        GpuTargets.Clear(camera.Background, depth: false);
        SceneRenderer.DrawItems(0, int.MaxValue, things: Things.Still);
        // Its own shadows are in it already.
        Array.Clear(shadows);
        Finish(still, camera, stillPicture!, whole);
        return true;
    }

    private Rect Around(Rect part)
    {
        var reach = new Vector2(SmoothingReach) / all!.Size;
        return new(part.Min - reach, part.Size + 2 * reach);
    }

    private static bool IsNear(in Matrix4x4 a, in Matrix4x4 b)
    {
        var difference = a - b;
        for (var i = 0; i < 16; i++)
            if (MathF.Abs(difference[i / 4, i % 4]) > SameView) return false;
        return true;
    }
}
