/*
 * Turns the items of a canvas layer into one list of vertices and a short list of draw calls, and
 * keeps both between frames. Update first lets PlaceAll match the kept vertices with the items by
 * index, then CollectRuns builds the runs and a record of what takes part, which FindDifference
 * holds against the record of the update before. Draw uploads the vertices only if they changed
 * and then goes through the runs. It reads what the last Update left behind, so Update has to come
 * first, with the same layer.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Ui;

/// <summary>
/// The quads of one canvas layer in pixels. Only what moved, faded or was painted anew since the last frame is placed
/// again; neighbours with the same texture, material and masks are drawn at once.
/// </summary>
internal sealed class LayerPicture
{
    private static readonly Material plain = new(Shader.Get("Engine/Canvas"));
    private static readonly Material shape = new(plain) { Keywords = ["SHAPE"] }, roundShape = new(plain) { Keywords = ["SHAPE", "ROUND"] };

    /// <summary>How the quads of one item were placed last, and the area that they cover.</summary>
    private record struct Placed(UiMesh Mesh, int Version, int FirstQuad, float Alpha, Matrix3x2 Place, Rect Area);

    /// <summary>
    /// Quads that one call can draw. Add compares runs by value, so any field added here also keeps
    /// unlike neighbours apart.
    /// </summary>
    private record struct Run(int FirstQuad, int QuadCount, Texture? Texture, Material Material,
        Rect? Clip, RoundArea? Round, Vector4 Fade, StencilUse? Stencil, int Level);

    private readonly QuadBuffer buffer = new();
    private readonly List<Placed> placed = [];
    private readonly List<UiVertex> vertices = [];
    private readonly List<Run> runs = [];
    /// <summary>
    /// The records of this update and the one before. Update swaps the two lists, so that neither
    /// is allocated anew.
    /// </summary>
    private List<(Placed Quads, Run How)> seen = [], seenBefore = [];
    /// <summary>
    /// False while the buffer lacks the newest vertices. It stays false over several updates until
    /// Draw fills the buffer.
    /// </summary>
    private bool isFilled;

    /// <summary>Brings the quads in line with the layer. Gives the area that looks different from then on, in the layer's pixels.</summary>
    public Rect Update(CanvasLayer layer)
    {
        // The single & matters: PlaceAll has to run even when isFilled is already false. It also
        // has to come before CollectRuns, which reads placed by the index of the item.
        isFilled &= !PlaceAll(layer);
        (seen, seenBefore) = (seenBefore, seen);
        CollectRuns(layer);
        return FindDifference();
    }

    /// <summary>Draws what the last update found.</summary>
    public void Draw(CanvasLayer layer)
    {
        // A changed clip, fade or mask alters only the runs, so the vertices need no new upload
        // for it.
        if (!isFilled) buffer.Fill(CollectionsMarshal.AsSpan(vertices));
        isFilled = true;
        var scale = ScaleOf(layer);
        Run last = default;
        for (var i = 0; i < runs.Count; i++)
        {
            var run = runs[i];
            // State is set only where it differs from the run before. The first run sets all of
            // it, since a default run would pass for one without a clip and leave in force what
            // was set earlier.
            if (i == 0 || run.Clip != last.Clip) QuadBuffer.Clip(run.Clip is { } clip ? new Rect(clip.Min * scale, clip.Size * scale) : null);
            if (i == 0 || run.Round != last.Round)
                QuadBuffer.ClipRound(run.Round is { } round ? new(new(round.Rect.Min * scale, round.Rect.Size * scale), round.Radius * scale) : default);
            if (i == 0 || run.Fade != last.Fade) QuadBuffer.Fade(run.Fade * scale);
            if (i == 0 || (run.Stencil, run.Level) != (last.Stencil, last.Level)) QuadBuffer.Mask(run.Stencil, run.Level);
            buffer.Draw(run.FirstQuad, run.QuadCount, run.Material, run.Texture, testsDepth: layer.Camera != null);
            last = run;
        }
    }

    /// <summary>Real pixels for each of the layer's. Only the screen has fewer or more of them.</summary>
    private static float ScaleOf(CanvasLayer layer) => layer.Camera is Camera { Target: { IsDestroyed: false } } ? 1 : Display.PixelScale;

    /// <summary>True when any quad changed.</summary>
    private bool PlaceAll(CanvasLayer layer)
    {
        var scale = ScaleOf(layer);
        var items = layer.items;
        var isChanged = placed.Count != items.Count;
        for (var i = 0; i < items.Count; i++)
        {
            var (kind, graphic, scope) = items[i];
            var mesh = graphic.GetPainted(out var shift);
            var world = graphic.Node.WorldMatrix;
            if (layer.Camera != null) world *= layer.WorldToPixels;
            // A mask's shape ignores the fading of its scope; only graphics take the alpha.
            var alpha = kind == DrawKind.Graphic ? scope.Alpha : 1;
            var place = new Matrix3x2(world.M11, world.M12, world.M21, world.M22, world.M41, world.M42);
            if (shift != Vector2.Zero) place.Translation = Vector2.Transform(shift, place);
            // Rounding is what the mesh already moved its corner by, in real pixels. With a
            // translation of 10.6 and a corner at -5.3, painted at -5, it is 0.3: 10.3 rounds to
            // 10 and the corner lands on 5, close to the exact 5.3. Without it, 11 - 5 would give
            // 6.
            if (graphic.AlignsToPixels) place.Translation = Round(place.Translation * scale - mesh.Rounding) / scale;
            var now = new Placed(mesh, mesh.Version, 0, alpha, place, default);
            if (i < placed.Count)
            {
                var before = placed[i];
                (now.FirstQuad, now.Area) = (before.FirstQuad, before.Area);
                // FirstQuad and Area were copied from before, so this compares only mesh, version,
                // alpha and place.
                if (now == before) continue;
                // With another number of quads, everything behind moves up.
                var last = i + 1 < placed.Count ? placed[i + 1].FirstQuad : vertices.Count / 4;
                if (before.FirstQuad + mesh.QuadCount != last)
                {
                    // Cuts off this item and all behind it. From here on i equals placed.Count, so
                    // that each further item is appended with a new FirstQuad. With an unchanged
                    // number of quads the vertices are overwritten where they are.
                    placed.RemoveRange(i, placed.Count - i);
                    vertices.RemoveRange(before.FirstQuad * 4, vertices.Count - before.FirstQuad * 4);
                }
            }
            isChanged = true;
            if (i == placed.Count)
            {
                now.FirstQuad = vertices.Count / 4;
                placed.Add(now);
                CollectionsMarshal.SetCount(vertices, vertices.Count + mesh.Vertices.Count);
            }
            placed[i] = now with { Area = Place(now) };
        }
        if (placed.Count > items.Count)
        {
            // Fewer items than last time: the vertices of the surplus go first, while placed still
            // tells where they begin.
            vertices.RemoveRange(placed[items.Count].FirstQuad * 4, vertices.Count - placed[items.Count].FirstQuad * 4);
            placed.RemoveRange(items.Count, placed.Count - items.Count);
        }
        return isChanged;
    }

    private static Vector2 Round(Vector2 pixel) => new(MathF.Round(pixel.X), MathF.Round(pixel.Y));

    /// <summary>
    /// Writes the item's vertices into their reserved room, which must exist already, and gives the
    /// box around them. An empty mesh gives an empty area instead of the extreme starting values.
    /// </summary>
    private Rect Place(in Placed item)
    {
        var source = CollectionsMarshal.AsSpan(item.Mesh.Vertices);
        var target = CollectionsMarshal.AsSpan(vertices).Slice(item.FirstQuad * 4, source.Length);
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        for (var i = 0; i < source.Length; i++)
        {
            var color = source[i].Color;
            // Alpha sits in the top eight bits, the colour below stays: 200 at an alpha of 0.5
            // becomes 100.
            if (item.Alpha != 1) color = color & 0xFFFFFF | (uint)MathF.Round((color >> 24) * Math.Clamp(item.Alpha, 0, 1)) << 24;
            target[i] = new(Vector2.Transform(source[i].Position, item.Place), source[i].Uv, color);
            (min, max) = (Vector2.Min(min, target[i].Position), Vector2.Max(max, target[i].Position));
        }
        return source.Length == 0 ? default : new(min, max - min);
    }

    private void CollectRuns(CanvasLayer layer)
    {
        runs.Clear();
        seen.Clear();
        for (var i = 0; i < layer.items.Count; i++)
        {
            var (kind, graphic, scope) = layer.items[i];
            // Only graphics are left out. A mask's shape is drawn even when clear, as it has to
            // raise and lower the stencil in pairs.
            if (kind == DrawKind.Graphic && (scope.Alpha <= 0 || graphic.IsClear)) continue;
            var (mesh, first) = (placed[i].Mesh, placed[i].FirstQuad);
            var run = new Run(first, 0, null, kind == DrawKind.Graphic ? graphic.Material.OrNull() ?? plain : scope.RoundClip == null ? shape : roundShape,
                scope.IsClipped ? scope.Clip : null, kind == DrawKind.Graphic ? scope.RoundClip : null,
                kind == DrawKind.Graphic ? scope.Fade : default, Stencil(kind, scope.StencilDepth), scope.StencilDepth);
            // With a StencilDepth of 1 a mask is raised at level 0, while testing and lowering use
            // level 1.
            if (kind == DrawKind.MaskBegin) run.Level--;
            // Without the quad numbers, an item that merely moved up in the buffer does not count
            // as different.
            seen.Add((placed[i] with { FirstQuad = 0 }, run with { FirstQuad = 0 }));
            // Each entry in Textures closes the quads before it and opens its own; the extra round
            // closes the last. With 10 quads from 100 on and textures starting at 0 and 6, the
            // rounds give 0, 6 and 4 quads, and the empty one is dropped.
            for (var part = 0; part <= mesh.Textures.Count; part++)
            {
                var end = part < mesh.Textures.Count ? mesh.Textures[part].FirstQuad : mesh.QuadCount;
                run.QuadCount = first + end - run.FirstQuad;
                if (run.QuadCount > 0) Add(run);
                if (part < mesh.Textures.Count) (run.FirstQuad, run.Texture) = (first + end, mesh.Textures[part].Texture);
            }
        }
    }

    // What came, went or changed lies between the same things before and behind.
    private Rect FindDifference()
    {
        // If A B C D becomes A C D, the first loop stops behind A and the second takes off D and
        // C. Only B in the old list is left, so only its area counts.
        var (start, end, endBefore) = (0, seen.Count, seenBefore.Count);
        while (start < Math.Min(end, endBefore) && seen[start] == seenBefore[start]) start++;
        while (Math.Min(end, endBefore) > start && seen[end - 1] == seenBefore[endBefore - 1]) (end, endBefore) = (end - 1, endBefore - 1);
        var area = default(Rect);
        for (var i = start; i < end; i++) area = area.Union(seen[i].Quads.Area);
        // The old areas count too, because what lay there has to disappear.
        for (var i = start; i < endBefore; i++) area = area.Union(seenBefore[i].Quads.Area);
        return area;
    }

    /// <summary>
    /// Lengthens the last run if only the quads differ and they follow directly: 4 quads from 0 and
    /// 2 from 4 become 6 from 0. A skipped graphic leaves its quads in the buffer and so parts its
    /// neighbours. Raising and lowering runs are never joined to the one before.
    /// </summary>
    private void Add(Run run)
    {
        if (run.Texture is { IsDestroyed: true }) return;
        if (runs.Count > 0 && runs[^1] is var last && last with { QuadCount = 0 } == run with { FirstQuad = last.FirstQuad, QuadCount = 0 }
            && last.FirstQuad + last.QuadCount == run.FirstQuad && run.Stencil is null or StencilUse.Test)
            runs[^1] = last with { QuadCount = last.QuadCount + run.QuadCount };
        else
            runs.Add(run);
    }

    private static StencilUse? Stencil(DrawKind kind, int depth) => kind switch
    {
        DrawKind.MaskBegin => StencilUse.Raise,
        DrawKind.MaskEnd => StencilUse.Lower,
        _ => depth > 0 ? StencilUse.Test : null,
    };
}
