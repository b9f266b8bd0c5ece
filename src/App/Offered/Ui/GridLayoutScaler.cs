using System.Numerics;

namespace Moxaris.UI.Widgets;

/// <summary>Makes the cells of the grid on its node as large as so many columns and rows allow.</summary>
public sealed class GridLayoutScaler : Component
{
    [Authored] public int columns = 3;
    [Authored] public int rows = 5;

    protected override void OnStart()
    {
        var (grid, size) = (Get<Engine.Ui.GridLayout>()!, Node.Rect!.Size);
        var width = size.X - grid.Spacing.X * (columns - 1) - grid.Padding.Left - grid.Padding.Right;
        var height = size.Y - grid.Spacing.Y * (rows - 1) - grid.Padding.Top - grid.Padding.Bottom;
        grid.CellSize = new Vector2(Math.Min(width / columns, height / rows));
    }
}
