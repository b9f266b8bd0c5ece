/*
 * Adds the right hand to a shared cage, continuing the arm's 16 columns from the wrist points that
 * Build receives. Build lays one ring of points for each entry of Palm, placed by Ray and the
 * measured distances, and joins each ring to the one before, leaving a gap for the thumb.
 * AddFingers then closes the last ring with webs and grows four fingers from them, and AddThumb
 * grows the thumb out of the gap. These steps pass on point indices that the cage returned, so the
 * palm must come first and the column order must hold throughout. Tables are mostly in mm; the
 * cage takes metres.
 */
using System.Numerics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>Wrist, palm, four fingers and a thumb. The hand lies flat, its back up, the thumb in front.</summary>
public static class Hand
{
    /// <summary>Rings of the palm in mm: distance from the middle of the body, and where the hand begins and ends from back to front.</summary>
    private static readonly (float X, float Back, float Front)[] Palm = [(692, -15, 39), (714, -22, 45), (737, -28, 48), (760, -33, 49)];

    /// <summary>The thumb leaves the palm between these rings, over two columns.</summary>
    private const int ThumbRing = 0, ThumbColumn = 13;

    /// <summary>
    /// Going round from the front, columns 14, 15, 0 to 5 and 6 pass below the hand, while 14 down
    /// to 6 pass above it. Both ways take Across = 8 steps, which is why the webs have nine points
    /// on each side.
    /// </summary>
    private const int FrontColumn = 14, BackColumn = 6, Across = 8;

    /// <summary>Joints and tips in mm; half width and half thickness at the root, the middle joint, the last joint and the tip.</summary>
    private static readonly (string Bone, Vector3 Tip, (float Width, float Height)[] Sizes)[] Fingers =
    [
        ("Index", new(860, 1374.5f, 38.5f), [(9.0f, 9.6f), (8.5f, 8.6f), (7.8f, 7.2f), (5.6f, 4.6f)]),
        ("Middle", new(873, 1377, 13), [(9.2f, 10.0f), (8.7f, 8.8f), (8.0f, 7.4f), (5.8f, 4.8f)]),
        ("Ring", new(861, 1378, -11.5f), [(8.6f, 9.4f), (8.1f, 8.3f), (7.5f, 7.0f), (5.4f, 4.5f)]),
        ("Little", new(836, 1376.5f, -31), [(7.6f, 8.2f), (7.0f, 7.2f), (6.5f, 6.1f), (4.8f, 4.0f)]),
    ];

    /// <summary>
    /// Already in metres, unlike the finger tips, so it is not divided by 1000 where it is used.
    /// </summary>
    private static readonly Vector3 ThumbTip = new(.786f, 1.346f, .088f);

    /// <summary>The thumb's nail looks up and forward.</summary>
    private static readonly Vector3 ThumbUp = Vector3.Normalize(new(0.25f, 1, 0.45f));

    public static int RingCount => Palm.Length;

    /// <summary>
    /// Each nail points from the last joint to the tip. Its width comes from the last joint, the
    /// second entry from the end of Sizes, because the tip itself is narrower.
    /// </summary>
    internal static IEnumerable<Nail> Nails =>
    [
        .. Fingers.Select(finger => new Nail(finger.Tip / 1000,
            Vector3.Normalize(finger.Tip / 1000 - Skeleton.Joint($"Right{finger.Bone}3")), Vector3.UnitY, finger.Sizes[^2].Width / 1000)),
        new(ThumbTip, Vector3.Normalize(ThumbTip - Skeleton.Joint("RightThumb3")), ThumbUp, 0.0095f),
    ];

    /// <summary>The columns of the arm, spread over the flat hand: one in front, one behind, seven below and seven above.</summary>
    public static (Vector3 Origin, Vector3 Direction) Ray(int ring, int column)
    {
        // Back and front only spread the starting points of the rays; how far the surface lies
        // from them comes from the measures.
        var (x, back, front) = Palm[ring];
        var middle = new Vector3(x, 1383, (back + front) / 2) / 1000;
        if (column is FrontColumn or BackColumn) return (middle, new(0, 0, column == FrontColumn ? 1 : -1));
        var below = column is > FrontColumn or < BackColumn;
        // Steps count from the front to the back on either side. Column 13 gives step 1 above and
        // column 0 gives step 2 below; in ring 0 these start at 39 - 54 / 8 = 32.25 mm and at 25.5
        // mm.
        var step = below ? (column + 2) % 16 : 14 - column;
        return (middle with { Z = float.Lerp(front, back, step / (float)Across) / 1000 }, new(0, below ? -1 : 1, 0));
    }

    public static void Build(Cage cage, int[] wrist, float man)
    {
        var rings = new int[Palm.Length][];
        for (var ring = 0; ring < Palm.Length; ring++)
        {
            rings[ring] = new int[Arm.Columns];
            for (var column = 0; column < Arm.Columns; column++)
            {
                var (origin, direction) = Ray(ring, column);
                var point = origin + direction * Measures.Palm.At(ring, column, man);
                // Rays have no X part, so a whole ring shares one mix. Ring 0 at 0.692 still lies
                // within the blend from the lower arm, while the rings from 0.737 on lie beyond
                // it.
                rings[ring][column] = cage.Add(point, BoneMix.Between("RightLowerArm", "RightHand", Soft.Step(.645f, .715f, point.X)));
            }
            // The first ring joins the wrist, whose points must follow the same column order, or
            // the faces twist.
            var last = ring == 0 ? wrist : rings[ring - 1];
            for (var column = 0; column < Arm.Columns; column++)
            {
                // Leaves out four faces, columns 13 and 14 between rings 0 and 2. AddThumb takes
                // the eight points around this gap as its rim, so both must change together.
                if (ring is ThumbRing + 1 or ThumbRing + 2 && column is >= ThumbColumn and < ThumbColumn + 2) continue;
                Face(cage, column is >= BackColumn and < FrontColumn, last[column],
                    last[(column + 1) % 16], rings[ring][(column + 1) % 16], rings[ring][column]);
            }
        }
        AddFingers(cage, rings[^1], man);
        AddThumb(cage, rings, man);
    }

    /// <summary>
    /// Charts run across the hand by Z and along it by X. The factor -1.25 appears again where the
    /// fingers are grown and must stay the same there.
    /// </summary>
    private static Vector2 Flat(Vector3 point) => new(point.Z * -1.25f, point.X);

    private static void Face(Cage cage, bool above, params int[] corners) =>
        cage.Add(above ? Chart.HandBack : Chart.Palm, corners, [.. corners.Select(corner => Flat(cage.Points[corner]))]);

    private static void AddFingers(Cage cage, int[] knuckles, float man)
    {
        // the webs: one line of points below, one above, from the index finger to the little one
        var (below, above) = (new int[Across + 1], new int[Across + 1]);
        for (var i = 0; i <= Across; i++)
        {
            // Even points are webs between two fingers, odd ones the middle of a finger. Point 2
            // gives fingers 0 and 1, point 3 gives finger 1 twice; the limits keep points 0 and 8
            // on the outer fingers.
            var (first, second) = (Math.Max(0, (i - 1) / 2), Math.Min(3, i / 2));
            Vector3 Root(int finger, float side)
            {
                var (joint, next) = Bones(finger);
                var size = Fingers[finger].Sizes[0];
                // Side 1 is the edge towards the back, -1 the one towards the front. The roots sit
                // 0.46 along the first bone, short of the first station of the finger at 0.80.
                return Vector3.Lerp(joint, next, 0.46f) - new Vector3(0, 0, side * size.Width / 1000 * Girth(man));
            }
            var isWeb = i % 2 == 0;
            // At both ends the two roots are the same point, so their mean is the free edge of the
            // index or the little finger.
            var middle = isWeb ? (Root(first, i == 0 ? -1 : 1) + Root(second, i == Across ? 1 : -1)) / 2 : Root(second, 0);
            var height = Fingers[second].Sizes[0].Height / 1000 * Girth(man);
            var mix = BoneMix.Lerp(BoneMix.Of("RightHand"),
                BoneMix.Lerp(BoneMix.Of($"Right{Fingers[first].Bone}1"), BoneMix.Of($"Right{Fingers[second].Bone}1"), 0.5f), isWeb ? 0.45f : 0.6f);
            var end = i is 0 or Across;
            below[i] = cage.Add(middle + new Vector3(isWeb ? 0.002f : 0, -height * (end ? 0.55f : isWeb ? 0.6f : 1.05f), 0), mix);
            above[i] = cage.Add(middle + new Vector3(isWeb ? -0.004f : -0.006f, height * (end ? 0.55f : isWeb ? 0.55f : 1.05f), 0), mix);
        }
        // columns of the palm: the front one, those below, the back one, those above
        int Below(int i) => knuckles[(FrontColumn + i) % 16];
        // Above and Below meet at i = 0 in the front column and at i = 8 in the back column.
        int Above(int i) => knuckles[FrontColumn - i];
        for (var i = 0; i < Across; i++)
        {
            Face(cage, false, Below(i), Below(i + 1), below[i + 1], below[i]);
            Face(cage, true, Above(i + 1), Above(i), above[i], above[i + 1]);
        }
        // The strips above and below share a palm point at each end but not a web point, which
        // leaves a triangle open at either side.
        Face(cage, false, knuckles[FrontColumn], below[0], above[0]);
        Face(cage, false, knuckles[BackColumn], above[Across], below[Across]);

        cage.Settle([below[^1], below[^2], above[^1], above[^2], knuckles[BackColumn], below[0], above[0]], 1);

        for (var finger = 0; finger < Fingers.Length; finger++)
        {
            var start = finger * 2;
            // Runs from front to back above, then returns below. Neighbours share their web
            // points, as the index and middle finger do with 2, so no gap opens between them.
            int[] root = [above[start], above[start + 1], above[start + 2], below[start + 2], below[start + 1], below[start]];
            var (name, tip, sizes) = Fingers[finger];
            var (proximal, middle) = Bones(finger);
            var distal = Skeleton.Joint($"Right{name}3");
            var end = tip / 1000;
            BoneMix Mix(int a, int b, float share) => BoneMix.Between($"Right{name}{a}", $"Right{name}{b}", share);
            Digit.Station At(Vector3 place, float size, BoneMix mix)
            {
                // The whole part of size picks a pair of entries and the rest blends them: 1.8 on
                // the index finger gives a half width of 8.5 - 0.7 * 0.8 = 7.94 mm before girth.
                // The limit of 2 lets 3.0 reach the tip without reading past the table.
                var i = Math.Min(2, (int)size);
                var (w, h) = (float.Lerp(sizes[i].Width, sizes[i + 1].Width, size - i), float.Lerp(sizes[i].Height, sizes[i + 1].Height, size - i));
                return new(place, w / 1000 * Girth(man), h / 1000 * Girth(man), mix, place.X);
            }
            var along = Vector3.Normalize(end - proximal);
            // The sideways axis is level and square to the finger, and points to the back like the
            // first half of root.
            new Digit(cage, Vector3.Normalize(Vector3.Cross(Vector3.UnitY, along)), Vector3.UnitY, Chart.HandBack, Chart.Palm).Grow(root,
            [
                At(Vector3.Lerp(proximal, middle, 0.80f), 0.7f, Mix(1, 2, 0.15f)),
                At(Vector3.Lerp(middle, distal, 0.18f), 1.0f, Mix(1, 2, 0.68f)),
                At(Vector3.Lerp(middle, distal, 0.88f), 1.8f, Mix(2, 3, 0.38f)),
                At(Vector3.Lerp(distal, end, 0.5f), 2.2f, Mix(2, 3, 1)),
                At(end, 3.0f, Mix(2, 3, 1)),
            ], proximal.Z * -1.25f, i => Flat(cage.Points[root[i]]));
        }
    }

    private static void AddThumb(Cage cage, int[][] rings, float man)
    {
        var (low, middle, high) = (rings[ThumbRing], rings[ThumbRing + 1], rings[ThumbRing + 2]);
        const int first = ThumbColumn;
        // Starts above at column 13 and goes once around the gap. Point i of the rim joins point i
        // of the first section, so another start or direction would twist the thumb.
        int[] rim = [low[first], low[first + 1], low[first + 2], middle[first + 2], high[first + 2], high[first + 1], high[first], middle[first]];
        var (last, start) = (rim, rim);
        var root = Skeleton.Joint("RightThumb1");
        var joint = Skeleton.Joint("RightThumb2");
        var distal = Skeleton.Joint("RightThumb3");
        BoneMix Mix(string a, string b, float share) => BoneMix.Between("Right" + a, "Right" + b, share);
        (Vector3 Middle, float Width, float Height, BoneMix Bones)[] stations =
        [
            (Vector3.Lerp(root, joint, 0.88f), 13.6f, 12.2f, Mix("Hand", "Thumb1", 0.85f)),
            (Vector3.Lerp(joint, distal, 0.18f), 11.2f, 10.6f, Mix("Thumb1", "Thumb2", 0.55f)),
            (Vector3.Lerp(joint, distal, 0.62f), 9.9f, 9.4f, Mix("Thumb1", "Thumb2", 1)),
            (Vector3.Lerp(distal, ThumbTip, 0.05f), 9.9f, 9.0f, Mix("Thumb2", "Thumb3", 0.55f)),
            (Vector3.Lerp(distal, ThumbTip, 0.60f), 9.9f, 7.8f, Mix("Thumb2", "Thumb3", 1)),
            (Vector3.Lerp(distal, ThumbTip, 1.06f), 6.4f, 4.8f, Mix("Thumb2", "Thumb3", 1)),
        ];
        for (var s = 0; s < stations.Length; s++)
        {
            var (place, width, height, mix) = stations[s];
            // Two sections follow each bone in turn. Sections 1 and 3 lie just past a joint but
            // keep the direction of the bone before it.
            var along = Vector3.Normalize((s < 2 ? joint : s < 4 ? distal : ThumbTip) - (s < 2 ? root : s < 4 ? joint : distal));
            // Takes out the part of ThumbUp that runs along the bone, so that the section stands
            // square to it. The two must never be parallel, or nothing is left to normalize.
            var up = Vector3.Normalize(ThumbUp - along * Vector3.Dot(ThumbUp, along));
            var inward = Vector3.Cross(up, along);
            var next = new int[8];
            for (var i = 0; i < 8; i++)
            {
                // Eight points, 45 degrees apart; the first, at 135, lies upwards and away from
                // inward.
                var (sin, cos) = MathF.SinCos(float.DegreesToRadians(135 + 45 * i));
                next[i] = cage.Add(place + (inward * (cos * width) + up * (sin * height)) / 1000 * Girth(man), mix);
            }
            for (var i = 0; i < 8; i++)
            {
                var (from, to) = (s, i);
                var after = (i + 1) % 8;
                Vector2 Place(int ring, int column) => new(column * 0.0085f, ring * 0.013f);
                // The points wrap from 7 to 0 but the chart goes on to column 8; wrapping there
                // too would stretch the last face back across the whole chart.
                cage.Add(Chart.Thumb, [last[i], last[after], next[after], next[i]], Place(from, to),
                    Place(from, to + 1), Place(from + 1, to + 1), Place(from + 1, to));
            }
            last = next;
            if (s == 0) start = next;
        }
        cage.Loose.UnionWith(last);
        cage.Settle([.. rim, .. start], 2);
        // Three quads close the eight points of the tip. Their chart begins at 0.078 = 6 * 0.013,
        // where the last section ends.
        foreach (var corners in new[] { new[] { 0, 1, 2, 3 }, [0, 3, 4, 7], [4, 5, 6, 7] })
            cage.Add(Chart.Thumb, [.. corners.Select(i => last[i])], [.. corners.Select(i => new Vector2(i * 0.0085f, .078f + (i % 2) * .004f))]);
    }

    private static (Vector3 Proximal, Vector3 Intermediate) Bones(int finger) =>
        (Skeleton.Joint($"Right{Fingers[finger].Bone}1"), Skeleton.Joint($"Right{Fingers[finger].Bone}2"));

    /// <summary>Fingers of a woman and a man differ in girth; the bones stay.</summary>
    private static float Girth(float man) => float.Lerp(1.02f, 1.13f, man);
}
