using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;

namespace Moxaris.ContentBuilder.Surfaces;

/// <summary>Makes textures out of functions.</summary>
public static class TexturePainter
{
    /// <summary>Asks for the colour of each pixel, by its column and row from the lower left corner.</summary>
    public static Texture Paint(string name, int width, int height, Func<int, int, Color> colorAt, bool isLinear = false)
    {
        var pixels = new byte[width * height * 4];
        Parallel.For(0, height, y =>
        {
            for (var x = 0; x < width; x++) BitConverter.TryWriteBytes(pixels.AsSpan((y * width + x) * 4), colorAt(x, y).ToRgba32());
        });
        return new(width, height, pixels, name, isLinear) { HasMips = true, Filter = FilterMode.Trilinear };
    }

    /// <summary>The slopes of a height field that repeats at its edges. A strength of 1 is as steep as a pixel is wide.</summary>
    public static Texture Normals(string name, int size, Func<int, int, float> heightAt, float strength)
    {
        var heights = new float[size * size];
        Parallel.For(0, size, y =>
        {
            for (var x = 0; x < size; x++) heights[y * size + x] = heightAt(x, y);
        });
        float At(int x, int y) => heights[(y + size) % size * size + (x + size) % size];
        return Paint(name, size, size, (x, y) =>
        {
            var slope = new Vector3((At(x - 1, y) - At(x + 1, y)) * strength, (At(x, y - 1) - At(x, y + 1)) * strength, 1);
            var normal = Vector3.Normalize(slope) / 2 + new Vector3(0.5f);
            return new(normal.X, normal.Y, normal.Z);
        }, isLinear: true);
    }
}
