using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.Ui.Look;

namespace Moxaris.Components.Pictures;

/// <summary>Writes the user's name into whatever a camera draws.</summary>
public sealed class WatermarkRenderer : Component
{
    private const float Margin = 20, Nearness = 0.5f, ShadowDrop = 1;

    private Canvas? _canvas;
    private Text[] _username = [];

    /// <param name="username">None writes nothing.</param>
    public void Initialize(Camera camera, string? username)
    {
        if (_canvas == null)
        {
            _canvas = Canvas.Make("Watermark", Node);
            // It can be read on light pictures, too.
            _username = [Line("Shadow", Look.Dark.Background.WithAlpha(0.5f), ShadowDrop), Line("Username", Color.White, 0)];
        }
        foreach (var line in _username) line.Content = string.IsNullOrEmpty(username) ? "" : "@" + username;
        (_canvas.Mode, _canvas.Camera, _canvas.PlaneDistance) = (CanvasMode.Camera, camera, Nearness);
        _canvas.Node.IsActive = true;
    }

    public void Unload()
    {
        if (_canvas != null) _canvas.Node.IsActive = false;
    }

    private Text Line(string name, Color color, float drop)
    {
        var line = new Area(_canvas!.Node, Look.Dark).Label(name, "", Look.Title, color, HorizontalAlign.Right);
        var rect = line.Rect;
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (Vector2.Zero, Vector2.UnitX, Vector2.Zero);
        (rect.OffsetMin, rect.OffsetMax) = (new(Margin, Margin - drop), new(-Margin, 2.5f * Margin - drop));
        return line;
    }
}
