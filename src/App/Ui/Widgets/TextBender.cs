/*
 * Lays flat text along a circle by moving the four corners of each glyph once the text has painted
 * its mesh. Bend listens to the text only while this component is enabled. Enabling, disabling and
 * a new Radius each mark the text as changed, so that the bend is worked out again from flat
 * corners.
 */
using System.Numerics;
using Moxaris.Engine.Text;

namespace Moxaris.UI;

/// <summary>Bends the text on its node around a point that lies so far below the middle of the text. Zero and infinity leave it flat.</summary>
public sealed class TextBender : Component
{
    [Authored] private float radius;
    private Text text = null!;

    public float Radius
    {
        get => radius;
        set
        {
            if (radius == value) return;
            radius = value;
            text?.MarkChanged();
        }
    }

    protected override void OnCreated() => text = Get<Text>()!;

    protected override void OnEnabled()
    {
        text.Painted += Bend;
        text.MarkChanged();
    }

    protected override void OnDisabled()
    {
        text.Painted -= Bend;
        text.MarkChanged();
    }

    private void Bend(UiMesh mesh)
    {
        if (radius == 0 || !float.IsFinite(radius)) return;
        var corners = mesh.Vertices;
        for (var first = 0; first < corners.Count; first += 4)
        {
            var middle = (corners[first].Position.X + corners[first + 2].Position.X) / 2;
            var (sin, cos) = MathF.SinCos(middle / radius);
            for (var i = first; i < first + 4; i++)
            {
                var (x, y) = (corners[i].Position.X - middle, corners[i].Position.Y);
                // Turns the glyph about its middle, then moves it along the circle. With radius
                // 200 and middle 100 the angle is 0.5, so the middle goes to about (95.9, -24.5).
                corners[i] = corners[i] with { Position = new Vector2(x * cos + y * sin, y * cos - x * sin) + new Vector2(radius * sin, radius * (cos - 1)) };
            }
        }
    }
}
