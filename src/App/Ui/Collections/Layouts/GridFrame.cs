/*
 * Turns a grid's settings into a frame in which rows follow each other down from the upper left,
 * so that GridLayout needs one calculation for all corners and scroll axes. Sides are mirrored
 * first, then X and Y change places if scrolling is horizontal; the axes and directions lead back
 * to real positions.
 */
using System.Numerics;

namespace Moxaris.UI;

/// <summary>The settings as a grid sees them that grows down from the upper left corner. The shares say how much spare room comes first.</summary>
public readonly record struct GridFrame(
    Vector2 ViewSize, Vector2 ChildSize, Vector2 Spacing, Padding Padding, float SpareAcross, float SpareAlong,
    Vector2 MainAxis, float MainDirection, Vector2 CrossAxis, float CrossDirection)
{
    public static GridFrame Of(
        Vector2 viewSize, Vector2 childSize, Vector2 spacing, Padding padding, StartCorner startCorner, ChildAlignment alignment, bool isVerticalScrolling)
    {
        var isRight = startCorner is StartCorner.UpperRight or StartCorner.LowerRight;
        var isLower = startCorner is StartCorner.LowerLeft or StartCorner.LowerRight;
        var (left, right) = isRight ? (padding.Right, padding.Left) : (padding.Left, padding.Right);
        var (top, bottom) = isLower ? (padding.Bottom, padding.Top) : (padding.Top, padding.Bottom);
        // The remainder picks the column and the whole quotient the row: 5 gives 1 across and 0.5
        // down.
        var (spareX, spareY) = ((int)alignment % 3 / 2f, (int)alignment / 3 / 2f);
        // Shares count from the start corner, so 0 from the left is 1 from the right.
        if (isRight) spareX = 1 - spareX;
        if (isLower) spareY = 1 - spareY;
        var (view, child) = (Vector2.Max(viewSize, Vector2.One), Vector2.Max(childSize, Vector2.One));
        var (toRight, up) = (isRight ? -1 : 1, isLower ? 1 : -1);
        return isVerticalScrolling
            ? new(view, child, spacing, new(left, right, top, bottom), spareX, spareY, Vector2.UnitY, up, Vector2.UnitX, toRight)
            : new(Swap(view), Swap(child), Swap(spacing), new(top, bottom, left, right), spareY, spareX, Vector2.UnitX, toRight, Vector2.UnitY, up);

        static Vector2 Swap(Vector2 size) => new(size.Y, size.X);
    }
}
