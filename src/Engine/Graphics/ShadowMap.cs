using System.Numerics;
using Moxaris.Engine.Maths;
using Silk.NET.OpenGL;

namespace Moxaris.Engine.Graphics;

/// <summary>What a light sees, drawn into one layer of the shadow texture.</summary>
internal sealed class ShadowMap
{
    /// <summary>Things farther from the camera neither throw nor receive the shadows of directional lights.</summary>
    private const float Distance = 20;

    // By their width: pictures that are kept have finer shadows than those of the moment.
    private static readonly Dictionary<int, (uint Handle, int Layers)> textures = [];
    private static uint frameBuffer, depthSampler;
    private static int generation = -1, size = Quality.Full.ShadowSize;

    private ShadowMap(Light light) => Light = light;

    public Light Light { get; }

    /// <summary>From the world to the light's picture.</summary>
    public Matrix4x4 Matrix { get; private init; }

    /// <summary>
    /// At a distance of 1: the part of the picture and of its depth that one world unit takes; then the softness in world
    /// units, and 0 for parallel light, else the depth of what is infinitely far.
    /// </summary>
    public Vector4 Shape { get; private init; }

    /// <summary>The texture of all shadows; what no light draws stays lit.</summary>
    public static uint Texture
    {
        get
        {
            if (generation != Gpu.Generation || !textures.ContainsKey(size)) Create(layers: 1);
            return textures[size].Handle;
        }
    }

    /// <summary>Reads the texture as plain depths.</summary>
    public static uint DepthSampler => depthSampler;

    /// <summary>Finds the first lights in which these things throw shadows, and what each sees.</summary>
    public static void PlaceAll(Camera camera, IReadOnlyList<Light> lights, ShadowMap?[] maps, int newSize, Things things = Things.All)
    {
        Array.Clear(maps);
        size = newSize;
        MakeRoom(lights);
        var count = 0;
        foreach (var light in lights)
        {
            if (light.Shadows == ShadowKind.None || light.Intensity <= 0 || count == SceneBlock.MaxShadows) continue;
            if (Place(camera, light, things) is { } map) maps[count++] = map;
        }
    }

    /// <summary>Draws what the lights see. The scene's values are those of the camera, also afterwards.</summary>
    public static void DrawAll(Camera camera, ShadowMap?[] maps, Things things = Things.All)
    {
        if (maps[0] == null) return;
        Begin();
        for (var i = 0; i < maps.Length; i++) maps[i]?.Draw(i, things);
        Gpu.Gl.Disable(EnableCap.DepthClamp);
        SceneBlock.SetProjection(camera.View * camera.Projection);
    }

    private static ShadowMap? Place(Camera camera, Light light, Things things)
    {
        Bounds? casters = null;
        foreach (var renderer in Renderer.Active)
        {
            if (!Throws(renderer, light) || !renderer.IsAmong(things)) continue;
            var bounds = renderer.RoughBounds;
            casters = casters?.Union(bounds) ?? bounds;
        }
        if (casters is not { } box) return null;
        var softness = light.Shadows == ShadowKind.Soft ? light.ShadowSoftness : 0;
        return light.Kind == LightKind.Directional ? Directional(camera, light, box, softness) : Spot(light, box, softness);
    }

    private static ShadowMap? Directional(Camera camera, Light light, Bounds casters, float softness)
    {
        var turn = Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(light.Node.Rotation));
        var seen = casters.Transform(turn);
        var view = Bounds.Of(Corners(camera)).Transform(turn);
        // Only what is both thrown and seen needs room; steps of the size keep the edges from crawling.
        var min = Vector3.Max(seen.Min, view.Min).Xy() - new Vector2(softness);
        var max = Vector3.Min(seen.Max, view.Max).Xy() + new Vector2(softness);
        if (min.X >= max.X || min.Y >= max.Y) return null;
        var width = MathF.Ceiling(Math.Max(max.X - min.X, max.Y - min.Y) * 4 + 1) / 4;
        var texel = width / size;
        var center = (min + max) / 2;
        center = new(MathF.Round(center.X / texel) * texel, MathF.Round(center.Y / texel) * texel);
        var (near, far) = (seen.Min.Z - 0.1f, seen.Max.Z + 0.1f);
        return new(light)
        {
            Matrix = turn * Matrix4x4.CreateTranslation(-center.X, -center.Y, 0) * Lens.Orthographic(width / 2, width / 2, near, far),
            Shape = new(1 / width, 1 / (far - near), softness, 0),
        };
    }

    // Lights that shine all round throw their shadow towards the things, as a wide spot does.
    private static ShadowMap? Spot(Light light, Bounds casters, float softness)
    {
        var position = light.Node.Position;
        var rotation = light.Node.Rotation;
        var angle = light.OuterAngle;
        if (light.Kind != LightKind.Spot)
        {
            var way = casters.Center - position;
            if (light.Kind == LightKind.Point) rotation = Rotation.Look(way);
            angle = light.Kind == LightKind.Point && way.Length() > casters.Size.Length() / 2
                ? 2.2f * MathF.Asin(Math.Min(1, casters.Size.Length() / 2 / way.Length())) / VectorMath.DegreesToRadians : 120;
        }
        angle = Math.Clamp(angle, 5, 150);
        var (near, far) = (0.05f, Math.Max(light.Range, 0.1f));
        var view = Matrix4x4.CreateTranslation(-position) * Matrix4x4.CreateFromQuaternion(Quaternion.Inverse(rotation));
        return new(light)
        {
            Matrix = view * Lens.Perspective(angle, 1, near, far),
            Shape = new(0.5f / MathF.Tan(angle / 2 * VectorMath.DegreesToRadians), far * near / (far - near), softness, far / (far - near)),
        };
    }

    private static Vector3[] Corners(Camera camera)
    {
        var corners = new Vector3[8];
        for (var i = 0; i < 8; i++)
        {
            var distance = (i & 4) == 0 ? camera.Near : Math.Min(camera.Far, Distance);
            var corner = new Vector2(((i & 1) - 0.5f) * camera.Overhang + 0.5f, (i & 2) / 2);
            corners[i] = camera.ScreenToWorld((corner * camera.PixelSize).WithZ(distance));
        }
        return corners;
    }

    private static bool Throws(Renderer renderer, Light light) =>
        renderer.CastsShadows && renderer.Mesh != null && (light.Mask & 1 << renderer.Node.Layer) != 0;

    private void Draw(int layer, Things things)
    {
        var gl = Gpu.Gl;
        gl.FramebufferTextureLayer(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment, Texture, 0, layer);
        gl.Clear(ClearBufferMask.DepthBufferBit);
        SceneBlock.SetProjection(Matrix);
        foreach (var renderer in Renderer.Active)
            if (Throws(renderer, Light) && renderer.IsAmong(things)) SceneRenderer.DrawShadow(renderer, size < Quality.Full.ShadowSize);
    }

    private static void Begin()
    {
        var gl = Gpu.Gl;
        _ = Texture;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, frameBuffer);
        gl.Viewport(0, 0, (uint)size, (uint)size);
        gl.Disable(EnableCap.ScissorTest);
        gl.DepthMask(true);
        gl.Enable(EnableCap.DepthClamp);
        GpuPrograms.ForgetState();
    }

    /// <summary>Most scenes have one light that throws shadows, and room for more takes long to make where the processor draws.</summary>
    private static void MakeRoom(IReadOnlyList<Light> lights)
    {
        var wanted = 0;
        foreach (var light in lights)
            if (light.Shadows != ShadowKind.None && wanted < SceneBlock.MaxShadows) wanted++;
        if (generation == Gpu.Generation && textures.TryGetValue(size, out var known))
        {
            if (known.Layers >= wanted) return;
            Gpu.Gl.DeleteTexture(known.Handle);
        }
        if (wanted > 0) Create(wanted);
    }

    private static unsafe void Create(int layers)
    {
        var gl = Gpu.Gl;
        if (generation != Gpu.Generation) CreateShared();
        var texture = gl.GenTexture();
        textures[size] = (texture, layers);
        gl.BindTexture(TextureTarget.Texture2DArray, texture);
        gl.TexImage3D(TextureTarget.Texture2DArray, 0, InternalFormat.DepthComponent24, (uint)size, (uint)size, (uint)layers, 0,
            PixelFormat.DepthComponent, PixelType.UnsignedInt, null);
        foreach (var (name, value) in ((TextureParameterName, int)[])
        [
            (TextureParameterName.TextureMinFilter, (int)TextureMinFilter.Linear),
            (TextureParameterName.TextureMagFilter, (int)TextureMagFilter.Linear),
            (TextureParameterName.TextureWrapS, (int)TextureWrapMode.ClampToEdge),
            (TextureParameterName.TextureWrapT, (int)TextureWrapMode.ClampToEdge),
            (TextureParameterName.TextureCompareMode, (int)TextureCompareMode.CompareRefToTexture),
            (TextureParameterName.TextureCompareFunc, (int)DepthFunction.Lequal),
        ])
            gl.TexParameter(TextureTarget.Texture2DArray, name, value);
    }

    private static void CreateShared()
    {
        var gl = Gpu.Gl;
        generation = Gpu.Generation;
        textures.Clear();
        depthSampler = gl.GenSampler();
        gl.SamplerParameter(depthSampler, SamplerParameterI.MinFilter, (int)TextureMinFilter.Nearest);
        gl.SamplerParameter(depthSampler, SamplerParameterI.MagFilter, (int)TextureMagFilter.Nearest);
        gl.SamplerParameter(depthSampler, SamplerParameterI.WrapS, (int)TextureWrapMode.ClampToEdge);
        gl.SamplerParameter(depthSampler, SamplerParameterI.WrapT, (int)TextureWrapMode.ClampToEdge);
        frameBuffer = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, frameBuffer);
        gl.DrawBuffer(DrawBufferMode.None);
        gl.ReadBuffer(ReadBufferMode.None);
        // This may be the first use, in the middle of drawing into something else.
        GpuTargets.Restore(GpuTargets.Save());
    }
}
