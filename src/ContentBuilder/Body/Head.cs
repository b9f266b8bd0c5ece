using System.Numerics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>The head as rows from the neck to the crown. Eyes, mouth, nostrils and ears grow in the places that the rows leave open.</summary>
public static partial class Head
{
    private const int EyeRow = 13, MouthRow = 5, NoseRow = 9, EarRow = 5;

    /// <summary>The back half has fewer rows behind the ear; these are its rows that meet one of the front half.</summary>
    private static readonly int[] Meeting = [0, 1, 2, 3, 4, 5, -1, -1, 12, 13, 14, 15, 16, 17, 18, 19, 20];

    /// <summary>Adds the head, and returns the edges of the right eye's lids, and that of the upper lip from the middle to the corner.</summary>
    public static (int[] Outer, int[] Inner, int[] Lip) Build(Cage cage, int[] neck, EyeShape eye)
    {
        int Add(Vector3 point) => cage.Add(point, Weights(point));
        int[] Row(short[] row) => [.. Points(row).Select(point => point == Vector3.Zero ? -1 : Add(point))];
        void Face(params int[] corners) => cage.Add(Chart.Head, corners, [.. corners.Select(corner => Place(cage.Points[corner]))]);

        int[][] front = [neck[..10], .. FrontRows.Skip(1).Select(Row)];
        int[][] back = [neck[10..], .. BackRows.Skip(1).Select(Row)];
        FollowNeck(cage, front, Points(FrontRows[0]), 4);
        FollowNeck(cage, back, Points(BackRows[0]), 7);
        // the nostril takes the place of one face
        Fill(front, corners => { if (corners[0] != front[NoseRow][1]) Face(corners); });
        Fill(back, Face);
        for (var row = 0; row < back.Length - 1; row++)
        {
            var (low, high) = (Meeting[row], Meeting[row + 1]);
            if (low >= 0 && high >= 0) Face(front[low][^1], back[row][0], back[row + 1][0], front[high][^1]);
        }
        var crown = Crown([.. front[^1], .. back[^1]], Add);
        Fill(crown, Face);

        var lids = Eyelids.Build(cage, Hole(front, EyeRow, 1, 3, 5), Points(EyeRows[0]), Points(EyeRows[1]), eye);
        int[] mouth = [.. front[MouthRow + 4][..5], front[MouthRow + 3][4], front[MouthRow + 2][4], front[MouthRow + 1][4], .. front[MouthRow][..5].Reverse()];
        var lips = AddLips(cage, mouth, Row, Face);
        AddNostril(cage, [front[NoseRow][1], front[NoseRow][2], front[NoseRow + 1][2], front[NoseRow + 1][1]], Face);
        Ear.Build(cage,
        [
            front[EarRow][^1], .. Enumerable.Range(EarRow, 4).Select(row => back[row][0]),
            .. Enumerable.Range(EarRow + 1, 7).Reverse().Select(row => front[row][^1]),
        ]);

        // measuring leaves small bumps everywhere but on the nose
        var nose = front[NoseRow..(NoseRow + 3)].SelectMany(row => row[..4]);
        cage.Polish([.. front[1..].Concat(back[1..]).Concat(crown).SelectMany(row => row).Distinct().Except(nose).Where(point => point >= 0)], 2);
        cage.Polish([.. nose], 1);
        SmoothCheeks(cage, front, lids.Orbit, lids.Fold);
        for (var round = 0; round < 2; round++)
        {
            // the lips run out softly to their corner, and the sides of the nose into the cheeks; its wings less so
            cage.Settle([.. lips[..2].SelectMany(loop => loop[(3 + round)..(10 - round)])], 1);
            cage.Settle([.. front[(11 + round)..14].SelectMany(row => row[2..5]), .. lids.Orbit[..3], lids.Orbit[^1]], 1);
        }
        return (lids.Outer, lids.Inner, lips[^1][..7]);
    }

    /// <summary>Chin, jaw, cheeks and what lies below the eye are one soft form, from which only lips, nose and lids stand out.</summary>
    private static void SmoothCheeks(Cage cage, int[][] front, int[] orbit, int[] fold)
    {
        int[] form =
        [
            .. front[2..6].SelectMany(row => row), .. front[6..EyeRow].SelectMany(row => row[4..]), .. front[EyeRow][4..],
            .. front[EyeRow + 1][6..], .. front[EyeRow + 2][6..], .. orbit[..9],
        ];
        int[] around = [.. form, .. front[EyeRow + 3][6..], .. front[EyeRow + 4][6..], .. fold[..9]];
        int[] inner = [.. form.Except(front.Select(row => row[^1]))];
        for (var round = 0; round < 4; round++) Fairing.Smooth(cage, inner, around, new(0, 1.57f, 0.06f), 0.026f);
    }

    /// <summary>Closes the highest row like a lid, by rows from the front to the back.</summary>
    private static int[][] Crown(int[] rim, Func<Vector3, int> add) =>
    [
        rim[..5],
        .. Enumerable.Range(0, 5).Select(row => (int[])[.. CrownRows.Select(column => add(Points(column)[row])), rim[5 + row]]),
        [.. rim[10..].Reverse()],
    ];

    /// <summary>A neck that is thicker or thinner than the measured one takes the rows above it along, less and less.</summary>
    /// <param name="free">The first row that stays: in front, that of the jaw.</param>
    private static void FollowNeck(Cage cage, int[][] rows, Vector3[] measured, int free)
    {
        for (var row = 1; row < free; row++)
        {
            var share = Soft.Step(free, 0, row);
            for (var column = 0; column < measured.Length; column++)
                if (rows[row][column] is >= 0 and var point) cage.Points[point] += (cage.Points[rows[0][column]] - measured[column]) * share;
        }
    }

    private static Vector3[] Points(short[] row) =>
        [.. Enumerable.Range(0, row.Length / 3).Select(i => row[i * 3] == 0 && row[i * 3 + 1] == 0 && row[i * 3 + 2] == 0
            ? Vector3.Zero : Befriend(new(row[i * 3] / 10000f, 1.5f + row[i * 3 + 1] / 10000f, row[i * 3 + 2] / 10000f)))];

    /// <summary>Faces between neighbouring rows, except where points are left out.</summary>
    private static void Fill(int[][] rows, Action<int[]> face)
    {
        for (var row = 0; row < rows.Length - 1; row++)
        {
            for (var column = 0; column < rows[row].Length - 1; column++)
            {
                int[] corners = [rows[row][column], rows[row][column + 1], rows[row + 1][column + 1], rows[row + 1][column]];
                if (!corners.Contains(-1)) face(corners);
            }
        }
    }

    /// <summary>The rim of an opening of so many rows and columns.</summary>
    private static int[] Hole(int[][] rows, int row, int column, int height, int width) =>
    [
        .. Enumerable.Range(0, width).Select(i => rows[row][column + i]),
        .. Enumerable.Range(0, height).Select(i => rows[row + i][column + width]),
        .. Enumerable.Range(0, width).Select(i => rows[row + height][column + width - i]),
        .. Enumerable.Range(0, height).Select(i => rows[row + height - i][column]),
    ];

    /// <returns>Their loops from the border inwards, each around the corner of the mouth.</returns>
    private static int[][] AddLips(Cage cage, int[] around, Func<short[], int[]> row, Action<int[]> face)
    {
        var (last, loops) = (around, new List<int[]>());
        foreach (var loop in LipRows)
        {
            var next = row(loop);
            // both lips end at the same line: the mouth is closed. Each has its own edge, so that it can open.
            if (next.Length < last.Length)
            {
                int[] lower = [.. next[..^1].Reverse().Select(point => cage.Add(cage.Points[point] + new Vector3(0, 0.0004f, 0), cage.Bones[point]))];
                cage.LowerLip.UnionWith(lower);
                next = [.. next, .. lower];
            }
            for (var i = 0; i < last.Length - 1; i++) face([last[i + 1], last[i], next[i], next[i + 1]]);
            loops.Add(last = next);
        }
        // the lips run on into the mouth, at its corners as far as the teeth: else one would look past these from the side
        int[] inner = [.. last.Select((point, i) => cage.Add(
            cage.Points[point] + new Vector3(0, 0.0012f * MathF.Sign(6 - i), -0.0045f - 0.011f * Soft.Step(4, 1, Math.Abs(6 - i))), cage.Bones[point]))];
        for (var i = 0; i < last.Length - 1; i++) face([last[i + 1], last[i], inner[i], inner[i + 1]]);
        cage.Loose.UnionWith(inner);
        cage.LowerLip.UnionWith(inner[7..]);
        return [.. loops];
    }

    private static void AddNostril(Cage cage, int[] rim, Action<int[]> face)
    {
        var last = rim;
        var middle = rim.Aggregate(Vector3.Zero, (sum, corner) => sum + cage.Points[corner]) / 4;
        var inwards = -Vector3.Normalize(Vector3.Cross(cage.Points[rim[2]] - cage.Points[rim[0]], cage.Points[rim[3]] - cage.Points[rim[1]]));
        foreach (var (inset, depth) in new[] { (0.30f, 0.0003f), (0.50f, 0.0022f), (0.66f, 0.0036f) })
        {
            int[] next = [.. rim.Select(corner => cage.Add(Vector3.Lerp(cage.Points[corner], middle, inset) + inwards * depth, BoneMix.Of("Head")))];
            for (var i = 0; i < 4; i++) face([last[i], last[(i + 1) % 4], next[(i + 1) % 4], next[i]]);
            // the rim rounds off by itself
            cage.Loose.UnionWith(next);
            last = next;
        }
        face(last);
    }

    /// <summary>
    /// Unrolled around the head from the middle of the face, with the cut at the back. The sides draw in towards the crown, as on a
    /// map of the world; the face gets more room than the back.
    /// </summary>
    internal static Vector2 Place(Vector3 point)
    {
        const float brow = 1.66f, crown = 1.7495f, middle = .04f;
        var rise = Math.Clamp((point.Y - brow) / (crown - brow), 0, 1);
        var around = point.X == 0 && point.Z < middle ? MathF.PI : MathF.Atan2(point.X, point.Z - middle);
        var wide = 0.145f * MathF.Sin(around * 0.5f) + 0.024f * around;
        return new(wide * MathF.Sqrt(1 - rise * rise), point.Y < brow ? point.Y - brow : MathF.Asin(rise) * (crown - brow));
    }

    internal static BoneMix Weights(Vector3 point)
    {
        var cheeks = Soft.Step(1.62f, 1.565f, point.Y) * Soft.Step(.035f, .070f, point.Z) * Soft.Step(.012f, .045f, point.X);
        return BoneMix.Lerp(BoneMix.Of("Neck"), BoneMix.Between("Head", "Cheeks", cheeks), Soft.Step(1.465f, 1.535f, point.Y + point.Z * 0.35f));
    }
}
