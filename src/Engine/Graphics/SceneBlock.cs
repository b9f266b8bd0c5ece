/*
 * Fills one uniform buffer with camera, atmosphere, light and shadow values. Set writes them in
 * order into a static array, and Upload sends that to the card and binds it. SetProjection
 * overwrites just the matrix at the buffer's start, which lasts until the next Set. Shadow maps
 * must be placed before Set, since it reads their matrices.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Silk.NET.OpenGL;

namespace Moxaris.Engine.Graphics;

/// <summary>The values that all shaders of solid things share, laid out as scene.glsl has them.</summary>
internal static class SceneBlock
{
    public const uint Binding = 1;
    public const int MaxLights = 8, MaxShadows = 4;

    /// <summary>
    /// 64 vectors: 12 for camera, atmosphere and counts, then lights from 12, shadow matrices from
    /// 44 and shadow shapes from 60.
    /// </summary>
    private static readonly Vector4[] values = new Vector4[4 + 2 + 3 + 3 + 4 * MaxLights + 5 * MaxShadows];
    private static uint buffer;
    private static int generation = -1;

    /// <summary>Sets all values for a camera and the lights that count for it.</summary>
    /// <param name="withoutThrower">Leaves out the light of lights that throw shadows.</param>
    public static void Set(Camera camera, IReadOnlyList<Light> lights, ShadowMap?[] shadows, bool withoutThrower = false, int samples = 1)
    {
        var at = 0;
        AddMatrix(camera.View * camera.Projection);
        Add(new(camera.Node.Position, camera.IsOrthographic ? 0 : 1));
        Add(new(camera.Node.Forward, 0));
        Add(Atmosphere.Sky.ToLinear().ToVector4());
        Add(Atmosphere.Equator.ToLinear().ToVector4());
        Add(Atmosphere.Ground.ToLinear().ToVector4());
        Add(Atmosphere.FogColor.ToLinear().ToVector4());
        // The end is kept above the start, so the fog's range is never zero.
        Add(new((int)Atmosphere.Fog, Atmosphere.FogStart, Math.Max(Atmosphere.FogEnd, Atmosphere.FogStart + 0.001f), Atmosphere.FogDensity));
        Add(new(lights.Count, Clock.Now, samples, 0));

        // Lights are stored by property, not by light: light 2 has its position at 14, direction
        // at 22, color at 30 and cone at 38. More than MaxLights would spill into the next group;
        // SceneRenderer cuts the list beforehand. Slots past the count keep old values.
        var (positions, directions) = (at, at + MaxLights);
        var (colors, cones) = (at + 2 * MaxLights, at + 3 * MaxLights);
        for (var i = 0; i < lights.Count; i++)
        {
            var light = lights[i];
            var kind = light.Kind switch { LightKind.Directional => 0, LightKind.Spot => 1, LightKind.Point => 2, _ => 3 };
            values[positions + i] = new(light.Node.Position, kind);
            values[directions + i] = new(light.Node.Forward, Math.Max(light.Range, 0.001f));
            // A light left out turns black but keeps its slot, so the bits of
            // SceneRenderer.LightMask still match.
            var color = light.Color.ToLinear() * (withoutThrower && light.Shadows != ShadowKind.None ? 0 : light.Intensity);
            // The last component is the index of the light's shadow map, or -1 without one.
            values[colors + i] = new(color.R, color.G, color.B, Array.FindIndex(shadows, shadow => shadow?.Light == light));
            var size = kind == 3 ? light.Size.Length() / 2 : 0;
            values[cones + i] = new(HalfCosine(Math.Min(light.InnerAngle, light.OuterAngle - 0.1f)), HalfCosine(light.OuterAngle), size, 0);
        }
        at += 4 * MaxLights;
        // Unused places are filled too, so that the shapes after them stay at their offset.
        for (var i = 0; i < MaxShadows; i++) AddMatrix(shadows[i]?.Matrix ?? Matrix4x4.Identity);
        for (var i = 0; i < MaxShadows; i++) Add(shadows[i]?.Shape ?? Vector4.Zero);
        Upload(values);

        void Add(Vector4 value) => values[at++] = value;

        void AddMatrix(Matrix4x4 value)
        {
            MemoryMarshal.Cast<Matrix4x4, Vector4>([value]).CopyTo(values.AsSpan(at));
            at += 4;
        }
    }

    /// <summary>Sets where things are projected to, and leaves the rest.</summary>
    public static void SetProjection(Matrix4x4 matrix) => Upload(MemoryMarshal.Cast<Matrix4x4, Vector4>([matrix]));

    /// <summary>
    /// Takes the full angle of a cone: 90 degrees give cos 45°, about 0.707. The limit of 179 keeps
    /// the result above zero.
    /// </summary>
    private static float HalfCosine(float degrees) => MathF.Cos(Math.Clamp(degrees, 0, 179) / 2 * VectorMath.DegreesToRadians);

    private static unsafe void Upload(ReadOnlySpan<Vector4> data)
    {
        var gl = Gpu.Gl;
        // A new generation needs a new buffer, allocated at full size because SetProjection sends
        // only four vectors.
        if (generation != Gpu.Generation)
        {
            (generation, buffer) = (Gpu.Generation, gl.GenBuffer());
            gl.BindBuffer(BufferTargetARB.UniformBuffer, buffer);
            gl.BufferData(BufferTargetARB.UniformBuffer, (nuint)(values.Length * sizeof(Vector4)), null, BufferUsageARB.DynamicDraw);
        }
        gl.BindBuffer(BufferTargetARB.UniformBuffer, buffer);
        fixed (Vector4* start = data) gl.BufferSubData(BufferTargetARB.UniformBuffer, 0, (nuint)(data.Length * sizeof(Vector4)), start);
        gl.BindBufferBase(BufferTargetARB.UniformBuffer, Binding, buffer);
    }
}
