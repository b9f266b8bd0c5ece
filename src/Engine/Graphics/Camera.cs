using System.Numerics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Graphics;

public enum GateFit
{
    /// <summary>The height of the picture is the height of the sensor.</summary>
    Vertical,

    /// <summary>The picture shows all of the sensor, and more where their shapes differ.</summary>
    Overscan,
}

public enum CameraClear { Color, Depth, Nothing }

/// <summary>Draws what stands before it into its target, or onto the screen.</summary>
public sealed class Camera : Component, ICanvasCamera
{
    private static readonly List<Camera> active = [];

    [Authored] private float fieldOfView = 60;

    /// <summary>Runs before each rendered camera. Lights switched here count for that camera only.</summary>
    public static event Action<Camera>? BeforeRendering;

    /// <summary>The first active camera that is marked as the main one.</summary>
    public static Camera? Main => active.Find(camera => camera.IsMain);

    public static IReadOnlyList<Camera> Active => active;

    [Authored] public bool IsMain { get; set; }

    /// <summary>Draws only when it is told to, and not with every frame.</summary>
    public bool IsOnDemand { get; set; }

    /// <summary>Cameras with lower numbers draw first.</summary>
    [Authored] public int Order { get; set; }

    /// <summary>The layers that it sees, a bit each.</summary>
    [Authored] public int CullingMask { get; set; } = -1;

    [Authored] public CameraClear Clears { get; set; }

    [Authored] public Color Background { get; set; } = Color.FromRgb(0xF5F3FA);

    /// <summary>Null draws onto the screen.</summary>
    [Authored] public RenderTexture? Target { get; set; }

    /// <summary>Samples of each pixel; more than one smooth the edges.</summary>
    [Authored] public int Samples { get; set; } = 4;

    /// <summary>Whether active <see cref="PostVolume"/>s finish its picture.</summary>
    [Authored] public bool HasPostProcessing { get; set; }

    /// <summary>What it does beyond drawing the scene. Cameras may share one.</summary>
    [Authored] public RenderSetup Setup { get; set; } = RenderSetup.Default;

    [Authored] public float Near { get; set; } = 0.1f;

    [Authored] public float Far { get; set; } = 200;

    [Authored] public bool IsOrthographic { get; set; }

    /// <summary>Half the height of what an orthographic camera sees.</summary>
    [Authored] public float OrthographicSize { get; set; } = 5;

    /// <summary>The lens is described by sensor and focal length, and not by an angle.</summary>
    [Authored] public bool IsPhysical { get; set; }

    /// <summary>In millimetres.</summary>
    [Authored] public Vector2 SensorSize { get; set; } = new(36, 24);

    /// <summary>In millimetres.</summary>
    [Authored] public float FocalLength { get; set; } = 50;

    [Authored] public GateFit GateFit { get; set; }

    /// <summary>Width by height of the picture; 0 follows the target.</summary>
    [Authored] public float FixedAspect { get; set; }

    /// <summary>Bottom to top, in degrees. Setting it on a physical lens changes the focal length.</summary>
    public float FieldOfView
    {
        get
        {
            if (!IsPhysical) return fieldOfView;
            var height = GateFit == GateFit.Overscan ? Math.Max(SensorSize.Y, SensorSize.X / Aspect) : SensorSize.Y;
            return 2 * MathF.Atan(height / (2 * FocalLength)) / VectorMath.DegreesToRadians;
        }
        set
        {
            fieldOfView = value;
            if (IsPhysical) FocalLength = SensorSize.Y / (2 * MathF.Tan(value * VectorMath.DegreesToRadians / 2));
        }
    }

    internal QuickPicture QuickPicture { get; } = new();

    public Vector2 PixelSize => Target.IsAlive() ? Target.Size : VirtualScreen.Size;

    public float Aspect => FixedAspect > 0 ? FixedAspect : PixelSize.X / PixelSize.Y;

    /// <summary>How many times as wide as its part of the screen its picture is.</summary>
    public float Overhang => HasSides ? Display.SceneWidth : 1;

    /// <summary>In a wide window, the main camera's picture goes on beside the phone.</summary>
    internal bool HasSides => IsMain && FixedAspect <= 0 && !Target.IsAlive();

    public Matrix4x4 View
    {
        get
        {
            var place = Matrix4x4.CreateFromQuaternion(Node.Rotation);
            place.Translation = Node.Position;
            return Matrix4x4.Invert(place, out var view) ? view : Matrix4x4.Identity;
        }
    }

    /// <summary>To the target's space: x and y from -1 to 1, z from -1 (near) to 1 (far).</summary>
    public Matrix4x4 Projection => IsOrthographic
        ? Lens.Orthographic(OrthographicSize * Aspect * Overhang, OrthographicSize, Near, Far)
        : Lens.Perspective(FieldOfView, Aspect * Overhang, Near, Far);

    /// <inheritdoc/>
    public Vector2 ViewSizeAt(float distance)
    {
        var height = IsOrthographic ? 2 * OrthographicSize : 2 * distance * MathF.Tan(FieldOfView * VectorMath.DegreesToRadians / 2);
        return new(height * Aspect, height);
    }

    /// <summary>The point behind a pixel of the picture; z is the distance along the camera's view.</summary>
    public Vector3 ScreenToWorld(Vector3 pixel)
    {
        var size = ViewSizeAt(pixel.Z);
        var place = (pixel.Xy() / PixelSize - new Vector2(0.5f)) * size;
        return Node.Position + Vector3.Transform(place.WithZ(pixel.Z), Node.Rotation);
    }

    /// <summary>The pixel before a point, counted from the lower left; z is its distance along the camera's view.</summary>
    public Vector3 WorldToScreen(Vector3 point)
    {
        var seen = Vector3.Transform(point, View);
        var size = ViewSizeAt(seen.Z);
        return ((seen.Xy() / size + new Vector2(0.5f)) * PixelSize).WithZ(seen.Z);
    }

    /// <summary>From the camera through a pixel of its picture.</summary>
    public (Vector3 Origin, Vector3 Direction) Ray(Vector2 pixel)
    {
        var origin = ScreenToWorld(pixel.WithZ(Near));
        return (origin, IsOrthographic ? Node.Forward : (origin - Node.Position).Normalized());
    }

    /// <summary>Draws once, now, whatever the frame is doing, with all the quality that there is.</summary>
    public void Render() => Render(Quality.Full);

    /// <summary>The same with as much as the quality says, for pictures of the moment.</summary>
    public void Render(Quality quality)
    {
        BeforeRendering?.Invoke(this);
        if (Gpu.IsAvailable) SceneRenderer.Draw(this, quality);
    }

    /// <summary>A picture of any size. A clear background stays clear.</summary>
    public Texture Capture(int width, int height, Color background, int samples = 4)
    {
        var target = RenderTexture.Borrow(width, height, hasDepth: true, samples);
        var (oldTarget, oldBackground, oldClears, oldAspect) = (Target, Background, Clears, FixedAspect);
        (Target, Background, Clears, FixedAspect) = (target, background, CameraClear.Color, 0);
        try
        {
            Render();
            return target.ToTexture().WithStraightAlpha();
        }
        finally
        {
            (Target, Background, Clears, FixedAspect) = (oldTarget, oldBackground, oldClears, oldAspect);
            RenderTexture.Return(target);
        }
    }

    internal static void RenderAll()
    {
        if (active.Count == 0) return;
        // A camera may be switched by another's events.
        var cameras = active.ToArray();
        foreach (var camera in cameras)
            if (camera.IsActiveAndEnabled && !camera.IsOnDemand) camera.Render(Quality.Live);
    }

    protected internal override void OnEnabled()
    {
        var at = active.FindIndex(other => other.Order > Order);
        active.Insert(at < 0 ? active.Count : at, this);
    }

    protected internal override void OnDisabled()
    {
        active.Remove(this);
        QuickPicture.Release();
    }
}

/// <summary>How cameras and lights project space: z from -1 (near) to 1 (far), looking along z.</summary>
public static class Lens
{
    public static Matrix4x4 Perspective(float fieldOfView, float aspect, float near, float far)
    {
        var scale = 1 / MathF.Tan(fieldOfView * VectorMath.DegreesToRadians / 2);
        return new(scale / aspect, 0, 0, 0, 0, scale, 0, 0,
            0, 0, (far + near) / (far - near), 1, 0, 0, -2 * far * near / (far - near), 0);
    }

    public static Matrix4x4 Orthographic(float halfWidth, float halfHeight, float near, float far) =>
        new(1 / halfWidth, 0, 0, 0, 0, 1 / halfHeight, 0, 0,
            0, 0, 2 / (far - near), 0, 0, 0, -(far + near) / (far - near), 1);
}
