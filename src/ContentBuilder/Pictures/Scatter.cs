using Moxaris.ContentBuilder.Surfaces;

namespace Moxaris.ContentBuilder.Pictures;

/// <summary>Places that look thrown by chance, yet never lie on each other.</summary>
internal static class Scatter
{
    /// <summary>One place in each cell of a grid, with a size from 0 to 1.</summary>
    public static IEnumerable<(float X, float Y, float Size)> Over(float left, float top, float width, float height, float cell, int seed)
    {
        for (var row = 0; row < MathF.Round(height / cell); row++)
            for (var column = 0; column < MathF.Round(width / cell); column++)
                yield return (left + (column + 0.15f + 0.7f * Noise.Hash(column, row, seed)) * cell,
                    top + (row + 0.15f + 0.7f * Noise.Hash(column, row, seed + 1)) * cell, Noise.Hash(column, row, seed + 2));
    }
}
