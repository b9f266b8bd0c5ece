/*
 * Turns the description of a doll's part into a package that can be worn. Make first has Shape
 * build the mesh, with texture places, bone weights and blend shapes, then has Inks colour the
 * texture by asking Paint about the place on the surface behind each used texel. Both must agree
 * on the layout of the texture: six fields, one for each direction that a surface can face, and a
 * strip of plain colours for beads. Beads follow the surface in the list of vertices, which is how
 * moves tell the two apart.
 */
using System.Numerics;
using Moxaris.Characters;
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.ContentBuilder.Wardrobe;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;

namespace Moxaris.ContentBuilder.Species.Dolls;

/// <summary>Something small and round of one colour that sits on a part, such as an eye.</summary>
internal sealed record Bead(Vector3 Middle, Vector3 Radii, int Rgb, float Gloss = 0.85f);

/// <summary>Something that a face does: where each place of the surface, or of the beads on it, goes.</summary>
internal sealed record FaceMove(string Name, Func<Vector3, Vector3> To, bool IsOfBeads);

/// <summary>A part of a doll that is worn by itself. It ends in a round cap inside its neighbour, so that those of different animals fit together.</summary>
internal sealed record DollPart(string Slot, SoftForm Form, Func<Vector3, Ink> Paint, Func<Vector3, BoneWeight> Bones)
{
    private const float Cell = 0.0065f;

    /// <summary>On the texture, each of the six sides has a field, and beads have their colours in a strip above them.</summary>
    private const float FieldWidth = 1 / 3f, FieldHeight = 0.46f, Margin = 0.012f, Strip = 0.94f;

    /// <summary>
    /// Each bead colour gets a cell 768 / 16 = 48 texels wide, so a part can have at most 16
    /// different ones.
    /// </summary>
    private const int Colors = 16, TextureSize = 768;

    public Bead[] Beads { get; init; } = [];

    public FaceMove[] Moves { get; init; } = [];

    /// <summary>
    /// Null for parts without them; otherwise they add bones, weights and a recipe of their own.
    /// </summary>
    public SwingingEars? Ears { get; init; }

    /// <summary>The other arm or leg.</summary>
    public DollPart Mirrored(string slot)
    {
        // Paint and Bones know only the first side, so places are flipped back before they are
        // asked. Moves and Ears are not taken along.
        var flip = new Vector3(-1, 1, 1);
        return new(slot, Form with { Lumps = [.. Form.Lumps.Select(lump => lump.Mirrored)] }, place => Paint(place * flip), place => Bones(place * flip))
        { Beads = [.. Beads.Select(bead => bead with { Middle = bead.Middle * flip })] };
    }

    public CharacterPackage Make(string animal)
    {
        var (id, (mesh, beads)) = ($"{animal}_{Slot}_BodyWardrobeRecipe_Container", Shape());
        var material = new PackageMaterial
        {
            Name = $"{animal}_{Slot}_material",
            Template = new(Shader.Get("Engine/Lit")) { Name = $"{animal}_{Slot}_material" },
            TextureProperties = ["_MainTex", "_MetallicSmoothness"],
        };
        material.Template.SetFloat("_Smoothness", 1);
        // Drawn once at full size; both textures below read from it, in the order of the
        // material's TextureProperties. Gloss goes into alpha at a quarter of the size, from near
        // the middle of each block of four by four: its texel (10, 3) reads ink (42, 14).
        var inks = Inks(mesh, beads);
        var overlay = new OverlayDataAsset
        {
            Name = $"{animal}_{Slot}_overlay",
            Material = material,
            Textures =
            [
                TexturePainter.Paint($"{animal}_{Slot}_albedo", TextureSize, TextureSize,
                    (x, y) => inks[y * TextureSize + x].Color is var ink ? new(ink.X, ink.Y, ink.Z) : default),
                TexturePainter.Paint($"{animal}_{Slot}_gloss", TextureSize / 4, TextureSize / 4,
                    (x, y) => new(0, 0, 0, inks[(y * 4 + 2) * TextureSize + x * 4 + 2].Gloss), isLinear: true),
            ],
        };
        var slot = new SlotDataAsset { Name = $"{animal}_{Slot}_slot", Material = material, MeshData = mesh };
        // The recipe finds slot and overlay by name, so its entry has to repeat theirs exactly.
        return new()
        {
            Name = id,
            Materials = [material],
            Overlays = [overlay],
            Slots = [slot],
            Recipe = new() { Name = id + "_Recipe", WardrobeSlot = Slot, Entries = [new(slot.Name, [overlay.Name])] },
            Extras = Ears == null ? [] : [Ears.Recipe],
            Facts = new() { ["subcategory"] = Slot },
        };
    }

    /// <summary>
    /// Also returns the number of the first vertex that belongs to a bead.
    /// </summary>
    private (MeshData Mesh, int Beads) Shape()
    {
        var (places, corners) = SurfaceNet.Around(Form, Cell);
        var points = new List<Vector3>();
        var normals = new List<Vector3>();
        var uvs = new List<Vector2>();
        var triangles = new List<int>();
        // A corner that touches several fields needs a vertex in each, since a vertex has just one
        // place on the texture. The copies share position and normal, so no seam shows in the
        // shading.
        var numbers = new Dictionary<(int, int), int>();
        // AsOrdered matters: normals are looked up by the same number as their places.
        Vector3[] outwards = [.. places.AsParallel().AsOrdered().Select(Form.NormalAt)];
        var (min, max) = Form.Bounds;
        // One scale for all six fields, taken from the longest side of the bounds, so that any
        // side fits and details are equally fine everywhere.
        var scale = MathF.Min(FieldWidth, FieldHeight) - 2 * Margin;
        scale /= MathF.Max(max.X - min.X, MathF.Max(max.Y - min.Y, max.Z - min.Z));
        for (var i = 0; i < corners.Length; i += 3)
        {
            // Chosen for the triangle as a whole. If each corner chose for itself, a triangle
            // could stretch across the texture from one field to another.
            var field = FieldOf(outwards[corners[i]] + outwards[corners[i + 1]] + outwards[corners[i + 2]]);
            for (var corner = i; corner < i + 3; corner++)
            {
                if (!numbers.TryGetValue((corners[corner], field), out var number))
                {
                    number = numbers[(corners[corner], field)] = points.Count;
                    var flat = places[corners[corner]] - min;
                    points.Add(places[corners[corner]]);
                    normals.Add(outwards[corners[corner]]);
                    // Half the field's number is the axis, which picks the column and is left out
                    // of the flat picture; the remainder picks the row. Field 3, facing down,
                    // starts at (1/3, 0.46) plus the margin.
                    uvs.Add(new Vector2(field / 2 * FieldWidth + Margin, field % 2 * FieldHeight + Margin) + scale * (field / 2) switch
                    {
                        0 => new(flat.Z, flat.Y),
                        1 => new(flat.X, flat.Z),
                        _ => new Vector2(flat.X, flat.Y),
                    });
                }
                triangles.Add(number);
            }
        }
        var surface = points.Count;
        var ball = Mesh.CreateSphere(20);
        foreach (var bead in Beads)
        {
            // Has to come before the bead's points are added, because their count so far is where
            // its corners start.
            triangles.AddRange(ball.Submeshes[0].Select(corner => corner + points.Count));
            // The ball has a radius of one half, hence the 2. Normals are divided by the radii
            // instead, as a flattened ball needs.
            points.AddRange(ball.Positions.Select(place => bead.Middle + place * 2 * bead.Radii));
            normals.AddRange(ball.Positions.Select(place => Vector3.Normalize(place / bead.Radii)));
            uvs.AddRange(ball.Positions.Select(_ => new Vector2((ColorOf(bead) + 0.5f) / Colors, (Strip + 1) / 2)));
        }
        var mesh = new Mesh { Positions = [.. points], Normals = [.. normals], Uv = [.. uvs] };
        mesh.Submeshes.Add([.. triangles]);
        mesh.RecalculateTangents();
        // The ears' bones follow the skeleton's, whose numbers therefore stay as they are. A move
        // shifts either the surface or the beads and leaves zeros for the other.
        return (new()
        {
            Vertices = mesh.Positions,
            Normals = mesh.Normals,
            Tangents = mesh.Tangents,
            Uv0 = mesh.Uv,
            Submeshes = [mesh.Submeshes[0]],
            Bones = [.. DollSkeleton.MeshBones, .. Ears?.Bones ?? []],
            Weights = [.. points.Select(place => Ears?.Carry(place, Bones(place)) ?? Bones(place))],
            BlendShapes =
            [
                // Bones alone make the sizes. Without shapes for them, everybody would look for some.
                .. ((string[])["refitting.smol", "refitting.medi"]).Select(name => new BlendShape(name, [], [], null)),
                .. Moves.Select(move => BlendShape.FromAll(move.Name,
                    [.. points.Select((place, i) => i >= surface == move.IsOfBeads ? move.To(place) - place : default)])),
            ],
        }, surface);
    }

    private Ink[] Inks(MeshData mesh, int beads)
    {
        var map = SurfaceMap.Draw(TextureSize, mesh);
        var inks = new Ink[TextureSize * TextureSize];
        // Runs on many threads, so Paint must not change anything shared. Each step writes only
        // its own texel.
        Parallel.For(0, inks.Length, i =>
        {
            if (map.IsUsed[i]) inks[i] = Paint(map.Positions[i]);
        });
        // Fills whole cells from row 721 up, clear of the fields, which end near 707. The second
        // colour takes columns 48 to 95.
        foreach (var bead in Beads)
            for (var y = (int)(Strip * TextureSize); y < TextureSize; y++)
                for (var x = ColorOf(bead) * TextureSize / Colors; x < (ColorOf(bead) + 1) * TextureSize / Colors; x++)
                    inks[y * TextureSize + x] = new(Palette.Of(bead.Rgb), Gloss: bead.Gloss);
        return inks;
    }

    /// <summary>
    /// Beads of one colour share a cell, so they should share their gloss too: the last one written
    /// counts.
    /// </summary>
    private int ColorOf(Bead bead) => Array.IndexOf([.. Beads.Select(other => other.Rgb).Distinct()], bead.Rgb);

    /// <summary>Two for each axis: the side that looks along it, and the one that looks back.</summary>
    private static int FieldOf(Vector3 normal)
    {
        // The longest component wins: (-0.8, 0.5, 0.1) lies along x and looks back, which gives
        // field 1.
        var size = Vector3.Abs(normal);
        var axis = size.X > size.Y && size.X > size.Z ? 0 : size.Y > size.Z ? 1 : 2;
        return axis * 2 + (normal[axis] < 0 ? 1 : 0);
    }
}
