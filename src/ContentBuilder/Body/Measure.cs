namespace Moxaris.ContentBuilder.Body;

/// <summary>
/// Distances in millimetres from the middle of each ring of a part to the skin, for a woman and a man of the same height.
/// Rows are rings, columns follow the ring's points.
/// </summary>
public sealed record Measure(int[][] Woman, int[][] Man)
{
    /// <summary>In metres, between woman (0) and man (1).</summary>
    public float At(int ring, int column, float man) => float.Lerp(Woman[ring][column], Man[ring][column], man) / 1000;
}
