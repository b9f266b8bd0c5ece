using System.Numerics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Graphics;

public enum LightKind
{
    /// <summary>From far away, everywhere along the same way.</summary>
    Directional,
    Spot,
    Point,

    /// <summary>A shining rectangle.</summary>
    Area,

    /// <summary>A shining disc.</summary>
    Disc,
}

public enum ShadowKind { None, Hard, Soft }

public sealed class Light : Component
{
    private static readonly List<Light> active = [];

    public static IReadOnlyList<Light> Active => active;

    [Authored] public LightKind Kind { get; set; }

    [Authored] public Color Color { get; set; } = Color.White;

    /// <summary>
    /// At 1 a directional light shows a white surface that faces it as white; others do so at a distance of 1.
    /// </summary>
    [Authored] public float Intensity { get; set; } = 1;

    /// <summary>How far a light with a place reaches; it fades to nothing there.</summary>
    [Authored] public float Range { get; set; } = 10;

    /// <summary>The whole angle of the even middle of a spot, in degrees.</summary>
    [Authored] public float InnerAngle { get; set; } = 21.8f;

    /// <summary>The whole angle of a spot, in degrees.</summary>
    [Authored] public float OuterAngle { get; set; } = 30;

    /// <summary>Of a rectangle, or twice the radius of a disc.</summary>
    [Authored] public Vector2 Size { get; set; } = Vector2.One;

    [Authored] public ShadowKind Shadows { get; set; }

    /// <summary>
    /// Half the width of a soft shadow's edge where it falls one world unit behind the thing; nearer it is sharper.
    /// </summary>
    [Authored] public float ShadowSoftness { get; set; } = 0.09f;

    /// <summary>The layers of things that it lights, a bit each.</summary>
    [Authored] public int Mask { get; set; } = -1;

    protected internal override void OnEnabled() => active.Add(this);

    protected internal override void OnDisabled() => active.Remove(this);
}

public enum FogKind { None = 0, Linear = 1, Exponential = 2, ExponentialSquared = 3 }

/// <summary>The light from everywhere, and the air between the things.</summary>
public static class Atmosphere
{
    /// <summary>What comes from above, from the sides and from below.</summary>
    public static Color Sky { get; set; }

    public static Color Equator { get; set; }

    public static Color Ground { get; set; }

    public static FogKind Fog { get; set; }

    public static Color FogColor { get; set; }

    /// <summary>Where linear fog begins and where it hides everything.</summary>
    public static float FogStart { get; set; }

    public static float FogEnd { get; set; }

    /// <summary>How thick both exponential kinds are.</summary>
    public static float FogDensity { get; set; }

    static Atmosphere() => Reset();

    public static void SetAmbient(Color all) => (Sky, Equator, Ground) = (all, all, all);

    internal static void Reset()
    {
        (Sky, Equator, Ground) = (new(0.62f, 0.64f, 0.70f), new(0.50f, 0.49f, 0.52f), new(0.36f, 0.33f, 0.33f));
        Fog = FogKind.None;
        FogColor = Color.White;
        FogStart = 0;
        FogEnd = 50;
        FogDensity = 0.02f;
    }
}
