using System.Numerics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Graphics;

/// <summary>
/// Draws faces apart from the rest of a quick picture, with more pixels than they would have there: they are small, and what people
/// look at. What else of a person is seen there is drawn in both: where one layer of hair ended, those below it would show.
/// </summary>
internal sealed class CloseUps
{
    /// <summary>In metres. What lies so far before a face in the rest of the picture hides it.</summary>
    private const float Before = 0.025f;

    private static readonly Rect whole = new(Vector2.Zero, Vector2.One);
    private static Material? layer;

    private readonly List<(SkinnedRenderer Renderer, Rect Place, float Distance)> faces = [];
    private LightAndShade? pictures;

    /// <summary>Leaves those out of the picture that are to be drawn by themselves.</summary>
    public void Find(Camera camera, RenderTexture target, Quality quality)
    {
        if (pictures?.Size.X != quality.FaceSize)
        {
            Release();
            pictures = new(quality.FaceSize, quality.FaceSize);
        }
        var (toPicture, projection) = (camera.View * camera.Projection, camera.Projection);
        foreach (var renderer in Renderer.Active.OfType<SkinnedRenderer>())
        {
            if (renderer.Face is not var (middle, radius) || (camera.CullingMask & 1 << renderer.Node.Layer) == 0) continue;
            var seen = Vector4.Transform(middle, toPicture);
            var size = radius * new Vector2(projection.M11, projection.M22) / seen.W;
            var place = new Rect((new Vector2(seen.X, seen.Y) / seen.W + Vector2.One - size) / 2, size);
            // A large one has pixels enough.
            if (seen.W <= camera.Near || size.Y * target.Height * quality.Scale > quality.FaceSize
                || place.Intersect(whole).Size is not { X: > 0, Y: > 0 }) continue;
            faces.Add((renderer, place, seen.W));
            renderer.Part = MeshPart.Rest;
        }
    }

    /// <summary>What isn't this picture shows them with all else.</summary>
    public void ShowWhole()
    {
        foreach (var (renderer, _, _) in faces) renderer.Part = MeshPart.Whole;
    }

    /// <summary>Lays them over the picture of the rest. The shadows are there already.</summary>
    public void Draw(Camera camera, RenderTexture target, Light? thrower, LightAndShade rest)
    {
        if (faces.Count == 0) return;
        foreach (var (renderer, place, distance) in faces)
        {
            var view = camera.View * camera.Projection * Enlarge(place, Before * DepthPerMetre(camera, distance));
            SceneBlock.SetProjection(view);
            pictures!.Begin();
            GpuTargets.Clear(Color.Clear);
            pictures.TakeDepths(rest, place);
            GpuPrograms.SetsShadeApart = true;
            SceneRenderer.DrawItems(0, int.MaxValue, of: renderer);
            GpuPrograms.SetsShadeApart = false;
            var joined = RenderTexture.Borrow(pictures.Light.Width, pictures.Light.Height);
            pictures.Join(view, cover: 0, thrower, joined, whole);
            layer ??= new(Shader.Get("Engine/CloseUp"));
            layer.SetVector("_Place", new(place.Min, place.Width, place.Height));
            Blit.Draw(joined, target, layer, part: place);
            RenderTexture.Return(joined);
        }
        faces.Clear();
    }

    public void Release()
    {
        pictures?.Release();
        pictures = null;
    }

    /// <summary>Has a part of the picture fill all of it, and brings it a little nearer.</summary>
    private static Matrix4x4 Enlarge(Rect part, float nearer)
    {
        var (size, middle) = (part.Size, 2 * part.Center - Vector2.One);
        return new(1 / size.X, 0, 0, 0, 0, 1 / size.Y, 0, 0, 0, 0, 1, 0, -middle.X / size.X, -middle.Y / size.Y, -nearer, 1);
    }

    private static float DepthPerMetre(Camera camera, float distance)
    {
        var depth = 2 / (camera.Far - camera.Near);
        return camera.IsOrthographic ? depth : depth * camera.Far * camera.Near / (distance * distance);
    }
}
