using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Ui;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>Pictures to choose from, as pickers show them.</summary>
internal static class PictureGrid
{
    /// <param name="inset">How much of its cell a picture leaves free on each side.</param>
    /// <param name="tints">Colours that the pictures are seen in, by turns.</param>
    public static void PictureCells(this Area area, string name, float size, int inset,
        IEnumerable<(string Name, Texture? Picture)> pictures, Action<string>? choose = null, params int[] tints)
    {
        var grid = area.Grid(name, size, size, 8);
        foreach (var (i, (picture, texture)) in pictures.Index())
        {
            var cell = grid.Free(picture);
            cell.Node.Add<Panel>(set => (set.Color, set.CornerRadius) = (inset > 0 ? StyleSheet.Light.Raised : Color.Clear, 12));
            var shown = cell.Free("Picture").Node
                .Add<RawImage>(set => (set.Texture, set.Fit, set.IsHitTarget, set.CornerRadius) = (texture, PictureFit.Cover, false, inset > 0 ? 0 : 12));
            shown.Rect.Fill(inset, inset, inset, inset);
            if (tints.Length > 0) shown.Color = Color.FromRgb(tints[i % tints.Length]);
            if (choose != null) cell.Node.Add<Button>().Clicked.Add(() => choose(picture));
        }
    }
}
