/*
 * Generates a rectangular grid in the XZ plane, centred on the node and raised along Y by a curve
 * for each direction. The mesh is built when the component is created and given to a renderer on
 * the same node, if there is one. Changed fields have no effect until GenerateMesh runs again,
 * which refills the same mesh.
 */
using System.Numerics;

namespace Moxaris.Customization.Designer;

/// <summary>Makes a curved sheet, such as rays are cast from to see how cloth lies.</summary>
public sealed class GridGenerator : Component
{
    [Authored] public float width = 10, height = 10;
    /// <summary>
    /// Counts of cells, not of vertices. Both have to be above 0, because the size of a cell is
    /// found by dividing by them.
    /// </summary>
    [Authored] public int resolutionX = 10, resolutionY = 10;
    [Authored] public float curveAmountX, curveHeightX, curveAmountY, curveHeightY, curveCo = 0.001f;

    public Mesh Mesh { get; } = new() { Name = "Grid" };

    /// <summary>Again after each change.</summary>
    public void GenerateMesh()
    {
        // A row has one vertex more than it has cells. With 10 by 10 cells there are 11 * 11 = 121
        // vertices, and vertex 12 is column 1 of row 1.
        var stride = resolutionX + 1;
        Mesh.Positions = [.. Enumerable.Range(0, stride * (resolutionY + 1)).Select(i =>
        {
            var (x, z) = (width / resolutionX * (i % stride) - width / 2, height / resolutionY * (i / stride) - height / 2);
            // Places are scaled to -1 at one edge and 1 at the other before they are curved, so
            // the shape doesn't depend on the sheet's size.
            return new Vector3(x, curveCo * (Curve(x / (width / 2), curveAmountX, curveHeightX) + Curve(z / (height / 2), curveAmountY, curveHeightY)), z);
        })];
        Mesh.Uv = [.. Mesh.Positions.Select(point => new Vector2(point.X / width, point.Z / height) + new Vector2(0.5f))];
        Mesh.Submeshes.Clear();
        // Leaves out the last vertex of each row, whose cell would otherwise reach over into the
        // next row. The other vertices each begin a cell of two triangles, both wound the same way
        // so that they face up.
        Mesh.Submeshes.Add([.. Enumerable.Range(0, stride * resolutionY).Where(first => first % stride < resolutionX)
            .SelectMany(first => (int[])[first + stride, first + 1, first, first + stride, first + stride + 1, first + 1])]);
        Mesh.RecalculateNormals();
        Mesh.Apply();

        // Squaring the place makes both sides alike and leaves the middle at 0. With an amount of
        // 0 the sheet is flat.
        static float Curve(float place, float amount, float height) => height * MathF.Sin(place * amount * place);
    }

    protected override void OnCreated()
    {
        GenerateMesh();
        Node.Get<MeshRenderer>()?.SetMesh(Mesh);
    }

    protected override void OnReleased() => Mesh.Destroy();
}
