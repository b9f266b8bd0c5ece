/*
 * Computes a grid's cell size from the room its rectangle offers, at the start, whenever that
 * rectangle changes size, and when SetSize gives a new ratio.
 */
namespace Moxaris.UI.Widgets;

public enum Axis { X = 0, Y = 1 }

public enum RatioMode { Free = 0, Fixed = 1 }

/// <summary>Keeps a grid's cells as wide, or as high, as its columns or rows leave room for.</summary>
public sealed class AdjustGridLayoutCellSize : Component
{
    [Authored] public Axis expand;
    [Authored] public RatioMode ratioMode;

    /// <summary>The other side, in lengths of the filled one.</summary>
    [Authored] public float cellRatio = 1;

    private Engine.Ui.GridLayout? grid;

    public void SetSize(float width, float height)
    {
        // Turns a sample size into the ratio: with X filled, 200 by 100 gives 0.5, so cells 100
        // wide become 50 high in Fixed mode. Free mode ignores it.
        cellRatio = expand == Axis.Y ? width / height : height / width;
        UpdateCellSize();
    }

    protected override void OnCreated()
    {
        grid = Get<Engine.Ui.GridLayout>();
        Node.Rect!.SizeChanged += UpdateCellSize;
    }

    protected override void OnStart() => UpdateCellSize();

    private void UpdateCellSize()
    {
        if (grid == null) return;
        var (count, padding, spacing, size) = (grid.ConstraintCount, grid.Padding, grid.Spacing, Node.Rect!.Rect.Size);
        if (expand == Axis.X)
        {
            // Padding and the gaps between cells come off first: 340 wide, 10 padding on each side
            // and 3 columns 10 apart leave (340 - 20 - 20) / 3 = 100. The constraint count has to
            // be at least 1.
            var width = (size.X - padding.Left - padding.Right - spacing.X * (count - 1)) / count;
            grid.CellSize = new(width, ratioMode == RatioMode.Fixed ? width * cellRatio : grid.CellSize.Y);
        }
        else
        {
            var height = (size.Y - padding.Top - padding.Bottom - spacing.Y * (count - 1)) / count;
            grid.CellSize = new(ratioMode == RatioMode.Fixed ? height * cellRatio : grid.CellSize.X, height);
        }
    }
}
