/*
 * Lays a right-aligned line of text along the bottom of one camera's picture, with a
 * half-transparent dark copy of it slightly lower as a shadow. Initialize builds the canvas and
 * both lines on its first call and afterwards only refills and shows them; Unload hides them but
 * keeps them for the next Initialize.
 */
using System.Numerics;
using Moxaris.Engine.Text;

namespace Moxaris.Stage;

/// <summary>Writes the user's name into whatever a camera draws.</summary>
public sealed class WatermarkRenderer : Component
{
    private const float Margin = 20, Nearness = 0.5f, ShadowDrop = 1;

    private Canvas? canvas;
    private Text[] username = [];

    /// <param name="username">None writes nothing.</param>
    public void Initialize(Camera camera, string? username)
    {
        if (canvas == null)
        {
            canvas = Canvas.Make("Watermark", Node);
            // It can be read on light pictures, too.
            this.username = [Line("Shadow", StyleSheet.Dark.Background.WithAlpha(0.5f), ShadowDrop), Line("Username", Color.White, 0)];
        }
        foreach (var line in this.username) line.Content = string.IsNullOrEmpty(username) ? "" : "@" + username;
        (canvas.Mode, canvas.Camera, canvas.PlaneDistance) = (CanvasMode.Camera, camera, Nearness);
        canvas.Node.IsActive = true;
    }

    public void Unload()
    {
        if (canvas != null) canvas.Node.IsActive = false;
    }

    private Text Line(string name, Color color, float drop)
    {
        var line = new Area(canvas!.Node, StyleSheet.Dark).Label(name, "", StyleSheet.Title, color, HorizontalAlign.Right);
        // Spans the bottom edge, 20 in from each side. The username lies between heights 20 and
        // 50, the shadow, dropped by 1, between 19 and 49.
        var rect = line.Rect;
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (Vector2.Zero, Vector2.UnitX, Vector2.Zero);
        (rect.OffsetMin, rect.OffsetMax) = (new(Margin, Margin - drop), new(-Margin, 2.5f * Margin - drop));
        return line;
    }
}
