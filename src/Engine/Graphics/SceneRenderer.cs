using System.Numerics;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Silk.NET.OpenGL;

namespace Moxaris.Engine.Graphics;

/// <summary>
/// Draws the picture of one camera: shadows, solid things from near to far, canvases of the camera, see-through things
/// from far to near, then post-processing.
/// </summary>
internal static class SceneRenderer
{
    private const int FirstTransparentQueue = 2500;

    /// <summary>Corners of triangles that take the processor longer than the start of a new picture.</summary>
    private const int ManyCorners = 20000;

    private readonly record struct Item(Renderer Renderer, int Submesh, Material Material, float Distance)
    {
        // What is seen through shows what moves behind it.
        public bool IsStill => Renderer.IsStill && Material.Queue < FirstTransparentQueue;
    }

    private static readonly List<Item> items = [];
    private static readonly List<Light> lights = [];
    private static readonly ShadowMap?[] shadows = new ShadowMap?[SceneBlock.MaxShadows];
    private static Material? depthMaterial;

    /// <summary>Draws the canvases that belong to the camera, between solid and see-through things.</summary>
    public static event Action<Camera>? DrawingCanvases;

    public static void Draw(Camera camera, Quality quality)
    {
        var target = camera.Target.OrNull() ?? (camera.HasSides ? Display.Scene : Display.Picture);
        ChooseLights();
        foreach (var renderer in Renderer.Active)
            if (renderer.Mesh != null) renderer.Prepare();
        Collect(camera);
        if (!quality.IsFull && QuickPicture.Suits(camera, lights)) camera.QuickPicture.Draw(camera, target, lights, quality);
        else DrawFully(camera, target, quality);
        PostProcessing.Apply(camera, target, quality.HasGlow);
        camera.Setup.Draw(RenderPlace.AfterPostProcessing, new(camera, target));
        items.Clear();
        if (camera.HasSides) Display.TakeScene();
        GpuTargets.Begin(null);
    }

    private static void DrawFully(Camera camera, RenderTexture target, Quality quality)
    {
        // Several samples smooth the edges; a target without them gets the finished picture.
        var samples = Math.Max(target.Samples, Math.Min(Math.Min(camera.Samples, quality.Samples), Gpu.MaxSamples));
        var isOwn = target.Samples == samples && target.HasDepth;
        var picture = isOwn ? target : RenderTexture.Borrow(target.Width, target.Height, hasDepth: true, samples, target.IsLinear, target.IsHalfFloat);
        ShadowMap.PlaceAll(camera, lights, shadows, quality.ShadowSize);
        SceneBlock.Set(camera, lights, shadows, samples: samples);
        ShadowMap.DrawAll(camera, shadows);

        var view = new CameraView(camera, picture);
        camera.Setup.Draw(RenderPlace.BeforeOpaque, view);
        if (!isOwn && camera.Clears != CameraClear.Color) Blit.Draw(target, picture);
        GpuTargets.Begin(picture);
        if (camera.Clears == CameraClear.Color) GpuTargets.Clear(camera.Background);
        else if (camera.Clears == CameraClear.Depth) GpuTargets.Clear(null);
        DrawItems(0, FirstTransparentQueue);
        camera.Setup.Draw(RenderPlace.AfterOpaque, view);
        if (DrawingCanvases != null)
        {
            DrawingCanvases(camera);
            GpuTargets.Begin(picture);
        }
        DrawItems(FirstTransparentQueue, int.MaxValue);
        camera.Setup.Draw(RenderPlace.BeforePostProcessing, view);
        if (isOwn) return;
        Blit.Copy(picture, target);
        RenderTexture.Return(picture);
    }

    /// <summary>Draws the collected things whose queue lies in the range, all with one material when one is given.</summary>
    /// <param name="of">Leaves out all others.</param>
    public static void DrawItems(int fromQueue, int toQueue, Material? only = null, Things things = Things.All, Renderer? of = null)
    {
        foreach (var item in items)
        {
            if (of != null && item.Renderer != of) continue;
            if (item.Material.Queue < fromQueue || item.Material.Queue >= toQueue || (things & (item.IsStill ? Things.Still : Things.Moving)) == 0) continue;
            var material = only ?? item.Material;
            foreach (var pass in material.Shader.Passes)
                if (!pass.IsExport && !(pass.IsFine && GpuPrograms.SetsShadeApart) && !material.DisabledPasses.Contains(pass.Name))
                    DrawPass(item.Renderer, item.Submesh, material, material.Shader, pass);
            // Without a graphics card the pixels of what was asked for are filled while the rest gets ready.
            if (GpuPrograms.SetsShadeApart && item.Renderer.Mesh!.Submeshes[item.Submesh].Length > ManyCorners) Gpu.Gl.Flush();
        }
        Gpu.Gl.BindVertexArray(0);
    }

    /// <summary>Whether all that was collected can be drawn into <see cref="LightAndShade"/>.</summary>
    public static bool SetsShade()
    {
        foreach (var item in items)
            foreach (var pass in item.Material.Shader.Passes)
                if (!pass.IsExport && !pass.SetsShade) return false;
        return true;
    }

    /// <summary>A number for what stands still and how it is lit; 0 when nothing does.</summary>
    public static int LookAtStill(Camera camera)
    {
        // They come in any order.
        var (things, layers) = (0, 0);
        foreach (var item in items)
        {
            if (!item.IsStill) continue;
            var (node, mesh, material) = (item.Renderer.Node, item.Renderer.Mesh!, item.Material);
            layers |= 1 << node.Layer;
            things += HashCode.Combine(mesh, mesh.Version, item.Submesh, material, material.Version, node.WorldMatrix);
        }
        if (layers == 0) return 0;
        var seen = new HashCode();
        seen.Add((things, camera.Background));
        foreach (var light in lights)
            if ((light.Mask & layers) != 0) PictureChanges.Add(ref seen, light);
        PictureChanges.AddAtmosphere(ref seen);
        return seen.ToHashCode();
    }

    /// <summary>Where moving things and their shadows can be, in parts of the picture's size.</summary>
    public static Rect FindMovingPart(Camera camera, Light? thrower)
    {
        var (whole, lowest) = (new Rect(Vector2.Zero, Vector2.One), float.MaxValue);
        Bounds? moving = null;
        foreach (var item in items)
        {
            var bounds = item.Renderer.RoughBounds;
            if (!item.IsStill) moving = moving?.Union(bounds) ?? bounds;
            else if (item.Material.Shader.Passes[0].IsLit) lowest = Math.Min(lowest, bounds.Min.Y);
        }
        if (moving is not { } box) return default;
        var way = thrower?.Node.Forward ?? Vector3.Zero;
        if (thrower != null && (thrower.Kind != LightKind.Directional || way.Y > -0.1f)) return whole;
        var toPicture = camera.View * camera.Projection;
        var (min, max) = (Vector2.One, Vector2.Zero);
        for (var i = 0; i < 16; i++)
        {
            var corner = box.Corner(i);
            // The shadow ends where nothing lies below.
            if (i >= 8 && way.Y < 0) corner += way * Math.Max(0, (corner.Y - lowest) / -way.Y);
            var seen = Vector4.Transform(corner, toPicture);
            if (seen.W <= camera.Near) return whole;
            var place = new Vector2(seen.X, seen.Y) / seen.W / 2 + new Vector2(0.5f);
            (min, max) = (Vector2.Min(min, place), Vector2.Max(max, place));
        }
        (min, max) = (Vector2.Clamp(min, Vector2.Zero, Vector2.One), Vector2.Clamp(max, Vector2.Zero, Vector2.One));
        return new(min, max - min);
    }

    /// <param name="isQuick">Leaves out the sides that turn away from the light, where the thing doesn't show them either.</param>
    public static void DrawShadow(Renderer renderer, bool isQuick)
    {
        depthMaterial ??= new(Shader.Get("Engine/Depth"));
        var shader = depthMaterial.Shader;
        for (var i = 0; i < renderer.SharedMaterials.Length; i++)
        {
            // The thing's own texture and values decide where it is cut out. What is see-through throws none.
            if (renderer.SharedMaterials[i].OrNull() is { } material && material.Shader.Passes[0].Blend == BlendMode.Opaque)
                DrawPass(renderer, i, material, shader,
                    shader.Passes[isQuick && material.Shader.Passes[0].Cull == CullMode.Back ? 1 : 0], material.MainTexture);
        }
    }

    /// <summary>Draws one mesh on its own, where the matrix puts it.</summary>
    public static void DrawMesh(Mesh mesh, int submesh, in Matrix4x4 matrix, Material material, ShaderPass pass)
    {
        var program = GpuPrograms.Get(material.Shader, pass, material.Defines, isSkinned: false);
        program.Use(material, null);
        program.Place(matrix, ~0);
        GpuPrograms.SetState(material, pass);
        GpuMesh.Use(mesh).Draw(submesh);
    }

    private static void DrawPass(Renderer renderer, int submesh, Material material, Shader shader, ShaderPass pass, Texture? source = null)
    {
        var program = GpuPrograms.Get(shader, pass, material.Defines, renderer.IsSkinned);
        program.Use(material, renderer.Overrides, source);
        program.Place(renderer.Node.WorldMatrix, LightMask(renderer));
        GpuPrograms.SetState(material, pass);
        renderer.Draw(submesh);
    }

    private static int LightMask(Renderer renderer)
    {
        var mask = 0;
        for (var i = 0; i < lights.Count; i++)
            if ((lights[i].Mask & 1 << renderer.Node.Layer) != 0) mask |= 1 << i;
        return mask;
    }

    private static void ChooseLights()
    {
        lights.Clear();
        foreach (var light in Light.Active)
            if (light.Intensity > 0 && light.Mask != 0) lights.Add(light);
        if (lights.Count <= SceneBlock.MaxLights) return;
        // More than fit: the strongest stay.
        lights.Sort(static (a, b) => b.Intensity.CompareTo(a.Intensity));
        lights.RemoveRange(SceneBlock.MaxLights, lights.Count - SceneBlock.MaxLights);
    }

    private static void Collect(Camera camera)
    {
        items.Clear();
        var frustum = new Frustum(camera.View * camera.Projection);
        var (position, forward) = (camera.Node.Position, camera.Node.Forward);
        foreach (var renderer in Renderer.Active)
        {
            if ((camera.CullingMask & 1 << renderer.Node.Layer) == 0 || renderer.Mesh == null) continue;
            var bounds = renderer.RoughBounds;
            if (!frustum.Touches(bounds)) continue;
            var distance = Vector3.Dot(bounds.Center - position, forward);
            for (var i = 0; i < renderer.SharedMaterials.Length && i < renderer.Mesh.Submeshes.Count; i++)
                if (renderer.SharedMaterials[i].OrNull() is { } material) items.Add(new(renderer, i, material, distance));
        }
        items.Sort(static (a, b) => a.Material.Queue != b.Material.Queue ? a.Material.Queue.CompareTo(b.Material.Queue)
            : a.Material.Queue < FirstTransparentQueue ? a.Distance.CompareTo(b.Distance)
            : a.Renderer == b.Renderer ? a.Submesh.CompareTo(b.Submesh) : b.Distance.CompareTo(a.Distance));
    }
}

/// <summary>The six planes of what a camera sees.</summary>
internal readonly struct Frustum
{
    private readonly Vector4 left, right, bottom, top, near, far;

    public Frustum(Matrix4x4 m)
    {
        Vector4 Column(int i) => new(m[0, i], m[1, i], m[2, i], m[3, i]);
        var (x, y, z, w) = (Column(0), Column(1), Column(2), Column(3));
        left = w + x;
        right = w - x;
        bottom = w + y;
        top = w - y;
        near = w + z;
        far = w - z;
    }

    public bool Touches(Bounds box) => IsInside(left, box) && IsInside(right, box) && IsInside(bottom, box) &&
        IsInside(top, box) && IsInside(near, box) && IsInside(far, box);

    // The corner that lies farthest along the plane's direction decides.
    private static bool IsInside(Vector4 plane, Bounds box) =>
        plane.X * (plane.X > 0 ? box.Max.X : box.Min.X) + plane.Y * (plane.Y > 0 ? box.Max.Y : box.Min.Y) +
        plane.Z * (plane.Z > 0 ? box.Max.Z : box.Min.Z) + plane.W >= 0;
}
