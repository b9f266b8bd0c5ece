using System.Numerics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>
/// A finger or toe: a small tube that closes at its tip. Its ring runs over the nail's side, and comes back below.
/// </summary>
public sealed class Digit(Cage cage, Vector3 across, Vector3 up, Chart topChart, Chart bottomChart)
{
    /// <summary>A ring: where it is, its half width and half height, the bones that move it, and how far along it lies on the chart.</summary>
    public readonly record struct Station(Vector3 Middle, float Width, float Height, BoneMix Bones, float Along);

    public void Grow(int[] root, Station[] stations, float chartMiddle, Func<int, Vector2> rootPlace)
    {
        var last = root;
        var columns = root.Length / 2 - 1;
        for (var s = 0; s < stations.Length; s++)
        {
            var station = stations[s];
            var next = new int[root.Length];
            for (var i = 0; i < root.Length; i++)
            {
                var (side, height) = Corner(i, columns);
                next[i] = cage.Add(station.Middle + across * (side * station.Width) + up * (height * station.Height), station.Bones);
            }
            for (var i = 0; i < root.Length; i++)
            {
                var after = (i + 1) % root.Length;
                var isTop = i <= columns;
                // the third corner of a strip's last face is the other side's: it continues the strip
                Vector2 Place(Station at, bool end) =>
                    new(chartMiddle + ((i % (columns + 1) + (end ? 1 : 0)) / (columns + 1f) - 0.5f) * (isTop ? 1 : -1) * 3.1f * (at.Width + at.Height) / 2,
                        at.Along);
                Vector2 Before(bool end) => s > 0 ? Place(stations[s - 1], end) : rootPlace(end && i % (columns + 1) < columns ? after : i);
                cage.Add(isTop ? topChart : bottomChart, [next[i], next[after], last[after], last[i]],
                    Place(station, false), Place(station, true), Before(true), Before(false));
            }
            last = next;
        }
        // the end rounds off by itself
        cage.Loose.UnionWith(last);
        var tip = stations[^1];
        void Close(params int[] corners) => cage.Add(topChart, [.. corners.Select(i => last[i])],
            [.. corners.Select(i => new Vector2(chartMiddle + Corner(i, columns).Side * tip.Width, tip.Along + (i <= columns ? 0.002f : 0.008f)))]);
        if (columns == 1) Close(3, 2, 1, 0);
        else
        {
            Close(5, 4, 1, 0);
            Close(4, 3, 2, 1);
        }
    }

    /// <summary>Place of a corner of the ring on the unit circle.</summary>
    private static (float Side, float Height) Corner(int i, int columns)
    {
        var isTop = i <= columns;
        var share = 2f * (isTop ? i : 2 * columns + 1 - i) / columns - 1;
        var (side, height) = columns == 1 ? (share * 0.78f, 0.74f) : (share * 0.9f, share == 0 ? 1 : 0.52f);
        return (side, isTop ? height : -height);
    }
}
