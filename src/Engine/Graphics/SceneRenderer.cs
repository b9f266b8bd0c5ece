using System.Numerics;
using Moxaris.Engine.Objects;
using Silk.NET.OpenGL;

namespace Moxaris.Engine.Graphics;

/// <summary>
/// Draws the picture of one camera: shadows, solid things from near to far, canvases of the camera, see-through things
/// from far to near, then post-processing.
/// </summary>
internal static class SceneRenderer
{
    private const int FirstTransparentQueue = 2500;

    private readonly record struct Item(Renderer Renderer, int Submesh, Material Material, float Distance);

    private static readonly List<Item> items = [];
    private static readonly List<Light> lights = [];
    private static readonly ShadowMap?[] shadows = new ShadowMap?[SceneBlock.MaxShadows];
    private static Material? depthMaterial;

    /// <summary>Draws the canvases that belong to the camera, between solid and see-through things.</summary>
    public static event Action<Camera>? DrawingCanvases;

    public static void Draw(Camera camera)
    {
        var target = camera.Target.OrNull() ?? Display.Picture;
        // Several samples smooth the edges; a target without them gets the finished picture.
        var samples = Math.Max(target.Samples, Math.Min(camera.Samples, Gpu.MaxSamples));
        var isOwn = target.Samples == samples && target.HasDepth;
        var picture = isOwn ? target : RenderTexture.Borrow(target.Width, target.Height, hasDepth: true, samples, target.IsLinear, target.IsHalfFloat);

        ChooseLights();
        foreach (var renderer in Renderer.Active)
            if (renderer.Mesh != null) renderer.Prepare();
        ShadowMap.DrawAll(camera, lights, shadows);
        SceneBlock.Set(camera, lights, shadows);
        Collect(camera);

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
        if (!isOwn) Blit.Copy(picture, target);
        PostProcessing.Apply(camera, target);
        camera.Setup.Draw(RenderPlace.AfterPostProcessing, new(camera, target));
        items.Clear();
        if (!isOwn) RenderTexture.Return(picture);
        GpuTargets.Begin(null);
    }

    /// <summary>Draws the collected things whose queue lies in the range, all with one material when one is given.</summary>
    public static void DrawItems(int fromQueue, int toQueue, Material? only = null)
    {
        foreach (var item in items)
        {
            if (item.Material.Queue < fromQueue || item.Material.Queue >= toQueue) continue;
            var material = only ?? item.Material;
            foreach (var pass in material.Shader.Passes)
                if (!pass.IsExport && !material.DisabledPasses.Contains(pass.Name)) DrawPass(item.Renderer, item.Submesh, material, material.Shader, pass);
        }
        Gpu.Gl.BindVertexArray(0);
    }

    public static void DrawShadow(Renderer renderer)
    {
        depthMaterial ??= new(Shader.Get("Engine/Depth"));
        var shader = depthMaterial.Shader;
        for (var i = 0; i < renderer.SharedMaterials.Length; i++)
        {
            // The thing's own texture and values decide where it is cut out. What is see-through throws none.
            if (renderer.SharedMaterials[i].OrNull() is { } material && material.Shader.Passes[0].Blend == BlendMode.Opaque)
                DrawPass(renderer, i, material, shader, shader.Passes[0], material.MainTexture);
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
        (left, right, bottom, top, near, far) = (w + x, w - x, w + y, w - y, w + z, w - z);
    }

    public bool Touches(Bounds box) => IsInside(left, box) && IsInside(right, box) && IsInside(bottom, box) &&
        IsInside(top, box) && IsInside(near, box) && IsInside(far, box);

    // The corner that lies farthest along the plane's direction decides.
    private static bool IsInside(Vector4 plane, Bounds box) =>
        plane.X * (plane.X > 0 ? box.Max.X : box.Min.X) + plane.Y * (plane.Y > 0 ? box.Max.Y : box.Min.Y) +
        plane.Z * (plane.Z > 0 ? box.Max.Z : box.Min.Z) + plane.W >= 0;
}
