using System.Numerics;

namespace Moxaris.ContentBuilder.Body;

/// <summary>
/// The faces that people choose from: seven characters, each with its own eyes, jaw, lips, nose and brow, which can be mixed.
/// Crown, ears and the bridge of the nose stay in place in all of them, so that hats and glasses fit.
/// </summary>
public static class Faces
{
    // places of the face in mm, on the right side and the middle
    private static readonly Vector3
        Chin = new(0, 1517, 146), ChinSide = new(31, 1517, 132), JawLine = new(45, 1525, 100),
        Jaw = new(58, 1534, 88), JawCorner = new(64, 1548, 68), JawSide = new(68, 1576, 88),
        Cheek = new(46, 1574, 136), CheekBone = new(62, 1594, 118), Mouth = new(0, 1549, 162), MouthCorner = new(28, 1552, 150),
        NoseTip = new(0, 1586, 175), NoseBase = new(0, 1574, 165), NoseWing = new(14, 1582, 159), NoseRidge = new(0, 1600, 166),
        Throat = new(0, 1488, 102), UnderJaw = new(34, 1498, 84), Neck = new(50, 1478, 12),
        Brow = new(30, 1648, 152), BrowInner = new(13, 1644, 158), BrowOuter = new(54, 1645, 138);

    /// <summary>What the whole build does to the head: a broader or a narrower jaw, a stronger or a softer brow.</summary>
    public static Move[] Male { get; } =
    [
        .. Body((205, 1425, 10), 125, (0, 2, 0)), .. Body((270, 1318, 0), 90, (0, 8, 0)),
        .. Body((155, 1215, 10), 170, (6, 0, 0)), .. Body((75, 1300, 110), 85, (0, 0, 7)),
        .. Body((60, 1460, 0), 60, (-5, 0, 0)), .. Body((140, 1070, 20), 90, (-5, 0, 0)),
        new(JawCorner, 42, new(0.6f, -2.6f, 0)), new(JawLine, 36, new(0.4f, -2.4f, 1)), new(Chin, 34, new(0, -3.6f, 2.4f), new(0.10f, 0, 0)),
        new(BrowInner, 18, new(0, 0, 1.4f)), new(Brow, 22, new(0, -0.6f, 2.0f)), new(NoseTip, 22, new(0, -1.2f, 1.4f), new(0.10f, 0.04f, 0)),
        new(Mouth, 26, new(0, -0.4f, 1.2f), new(0, -0.02f, 0)), new(MouthCorner, 20, new(1.4f, 0, 0)),
        new(ChinSide, 34, new(1.2f, -1.8f, 1.0f)), new(Cheek, 30, new(-0.4f, 0, -0.8f)),
    ];

    public static Move[] Female { get; } =
    [
        .. Body((72, 1262, 135), 68, (2, -1, 17)), .. Body((210, 1425, 10), 135, (0, -21, 0)),
        .. Body((225, 1385, 60), 80, (0, 0, -5)), .. Body((225, 1385, -45), 80, (0, 0, 5)),
        .. Body((150, 1262, 0), 100, (-13, 0, 0)), .. Body((130, 1115, 15), 100, (-9, 0, 0)), .. Body((160, 930, 0), 110, (5, 0, -3)),
        new(Jaw, 56, new(-2.0f, 0.8f, 0)), new(Chin, 42, new(0, 0, 1.2f)), new(Neck, 66, new(-8.5f, 0, 0)),
        new(Brow, 22, new(0, 0.4f, -0.9f)), new(NoseTip, 22, new(0, 0.4f, -0.8f), new(-0.04f, 0, 0)), new(NoseWing, 13, new(-0.3f, 0.3f, 0)),
        new(Cheek, 34, new(0.6f, 0, 1.2f)), new(Mouth, 34, new(0, 0, 0.8f), new(0, 0.14f, 0)),
        new(MouthCorner, 20, new(0.8f, 0, 0)), new(ChinSide, 36, new(0.3f, -0.8f, 0.4f)),
        new(Throat, 34, new(0, 3, -4)), new(UnderJaw, 32, new(-1, 1.6f, -0.8f)),
    ];

    /// <summary>A closed smile: the corners of the mouth go up and apart, the cheeks and lower lids with them.</summary>
    public static BodyShape Smile { get; } = new()
    {
        Smile = 6.2f,
        Moves = [new(Cheek, 34, new(1.8f, 2.6f, 2.6f))],
        LeftEye = new() { Lower = -3 }, RightEye = new() { Lower = -3 },
    };

    /// <summary>Opens the smile, so that teeth show.</summary>
    public static BodyShape Grin { get; } = new()
    {
        Open = 12,
        Smile = 2,
        Moves = [new(Cheek, 32, new(0.8f, 1.2f, 1.2f))],
        LeftEye = new() { Lower = -1 }, RightEye = new() { Lower = -1 },
    };

    public static (string Name, BodyShape Shape)[] Shapes { get; } =
    [
        // A heart with full cheeks and a small chin, large eyes, a small mouth: the face that everybody starts with.
        .. Face("female_varQuillF",
            eyes: new() { Outer = new(0.6f, 0.6f), Upper = 0.2f, Lower = 0.4f },
            jaw: [Lower(0.02f), new(Cheek, 42, new(2, -1, 2)), new(Chin, 36, new(0, -0.6f, 0.6f), new(-0.06f, 0, 0))],
            lips: [new(Mouth, 34, new(0, 0, 0.8f), new(-0.05f, 0.18f, 0)), new(MouthCorner, 24, new(-1.4f, 0.4f, 0.2f))],
            nose: [new(NoseTip, 22, new(0, 0.6f, -1.2f)), new(NoseRidge, 15, new(0, 0, -1.2f))],
            brow: [new(Brow, 24, new(0, 0.4f, -0.4f))], hairs: new(Inner: 0.2f, Middle: 1.4f, Outer: 0.4f)),
        // Long eyes that rise outwards, high cheekbones, a fine chin, full lips.
        .. Face("female_varD",
            eyes: new() { Inner = new(-0.4f, -0.8f), Outer = new(2.2f, 3), Upper = -2, Lower = -1.2f },
            jaw: [Lower(-0.06f), new(CheekBone, 38, new(1.2f, 1.4f, 2.2f)), new(Chin, 38, new(0, -2, 1.2f), new(-0.04f, 0, 0))],
            lips: [new(Mouth, 36, new(0, 0, 1.4f), new(0.04f, 0.3f, 0)), new(MouthCorner, 20, new(1.4f, 0, -0.4f))],
            nose: [new(NoseTip, 21, new(0, -0.4f, -0.4f), new(0.14f, 0, 0)), new(NoseWing, 14, new(2, 0.2f, 0)), new(NoseRidge, 14, new(0, 0, -0.8f))],
            brow: [new(BrowOuter, 22, new(0, 0.8f, 0))], hairs: new(Inner: 0.2f, Middle: 1.8f, Outer: 0.8f, Size: 0.85f)),
        // Everything round: wide eyes, a button nose, full cheeks, brows that stand high.
        .. Face("female_varF",
            eyes: new() { Inner = new(1.4f, 0.6f), Outer = new(-1.6f, -1.2f), Upper = -0.6f, Lower = -0.6f },
            jaw: [Lower(0.13f), new(Cheek, 42, new(3, -1, 3)), new(Chin, 46, new(0, 3, -0.4f), new(0.04f, 0, 0))],
            lips: [new(Mouth, 34, new(0, 1.2f, 0.8f), new(-0.12f, 0.06f, 0)), new(MouthCorner, 24, new(-2, 1, 0.6f))],
            nose: [new(NoseTip, 23, new(0, 2.4f, -3), new(0.18f, 0.04f, 0)),
                new(NoseWing, 14, new(1.2f, 1, -0.4f)), new(NoseRidge, 16, new(0, 0, -2.8f))],
            brow: [new(BrowInner, 18, new(0, 1, -0.6f))], hairs: new(Inner: 1.8f, Middle: 2, Outer: -0.4f, Size: 1.15f)),
        // A long, even face with calm lids, a straight nose and a wide mouth.
        .. Face("female_varA",
            eyes: new() { Outer = new(1.2f, -2), Upper = -2.4f, Lower = -1 },
            jaw: [Lower(0.05f), new(JawCorner, 46, new(2, -2.4f, 0)), new(Chin, 48, new(0, -5.5f, 1), new(0.10f, 0, 0))],
            lips: [new(Mouth, 34, new(0, -1.6f, 0), new(0.02f, -0.16f, 0)), new(MouthCorner, 24, new(2.6f, -0.4f, -0.8f))],
            nose: [new(NoseTip, 24, new(0, -3, 1.2f), new(-0.06f, 0, 0)), new(NoseRidge, 18, new(0, 0, 2.8f)), new(NoseBase, 15, new(0, -1.4f, 0))],
            brow: [new(Brow, 24, new(0, -0.4f, 0.8f))], hairs: new(Inner: 1, Middle: -0.4f, Outer: -1.4f, Size: 1)),
        // Long and slim, with a bold nose and one brow a little raised.
        .. Face("male_varA",
            eyes: new() { Inner = new(0.4f, 0.4f), Outer = new(-0.4f, -1.4f), Upper = -1.2f, Lower = -0.4f },
            jaw: [Lower(-0.08f), new(Chin, 50, new(0, -4.6f, 1), new(0.20f, 0, 0))],
            lips: [new(Mouth, 34, new(0, -1.8f, 0.4f), new(-0.06f, -0.08f, 0)), new(MouthCorner, 20, new(0, -0.6f, 0)),
                new(MouthCorner, 24, new(0.4f, 0.7f, -0.2f)) { Only = 1 }],
            nose: [new(NoseTip, 24, new(0, -2.8f, 1.6f), new(0.06f, 0, 0)), new(NoseRidge, 18, new(0, 0, 3.2f)), new(NoseBase, 15, new(0, -1, 0))],
            brow: [new(Brow, 24, new(0, 0, 0.6f))], hairs: new(Inner: 1.4f, Middle: 0.6f, Outer: -0.6f, Size: 1.05f, Cocked: 1.8f)),
        // Broad and merry: small eyes that smile, a wide nose, thick brows.
        .. Face("male_varC",
            eyes: new() { Inner = new(0.6f, -0.4f), Outer = new(-0.6f, -1.4f), Upper = -1.6f, Lower = -1.4f },
            jaw: [Lower(0.15f), new(JawSide, 48, new(2, 0, 0)), new(Cheek, 38, new(2, 0.6f, 2.6f)), new(Chin, 44, new(0, 0.6f, 0.6f), new(0.08f, 0, 0))],
            lips: [new(Mouth, 34, new(0, -0.4f, 0.4f), new(0.10f, 0.12f, 0)), new(MouthCorner, 24, new(2.4f, 0.6f, -0.6f))],
            nose: [new(NoseTip, 24, new(0, 0, -0.8f), new(0.32f, 0.08f, 0)), new(NoseWing, 15, new(3.4f, 0, 0)), new(NoseRidge, 16, new(0, 0, -2))],
            brow: [new(Brow, 26, new(0, 0.4f, 0.4f))], hairs: new(Inner: 1, Middle: 1.2f, Outer: -1.2f, Size: 1.45f)),
        // Young and clear-cut: a square jaw, level brows over long eyes, full lips.
        .. Face("male_varQuillB",
            eyes: new() { Inner = new(-0.4f, -0.2f), Outer = new(1.2f, 0.2f), Upper = -1, Lower = -0.6f },
            jaw: [new(JawCorner, 52, new(4, -2.6f, 0)), new(JawLine, 46, new(2, -1.4f, 0.4f)), new(Chin, 40, new(0, -1, 2), new(0.12f, 0, 0)),
                new(CheekBone, 40, new(2, 0.6f, 2))],
            lips: [new(Mouth, 36, new(0, -0.8f, 1.4f), new(0, 0.44f, 0)), new(MouthCorner, 20, new(0.4f, 0.4f, -0.4f))],
            nose: [new(NoseTip, 22, new(0, -0.6f, -0.4f), new(0.22f, 0, 0)), new(NoseWing, 14, new(2.6f, 0, 0)), new(NoseRidge, 16, new(0, 0, 1))],
            brow: [new(Brow, 24, new(0, 0, 1.2f))], hairs: new(Inner: 0.8f, Middle: 0.4f, Outer: 0.4f, Size: 1.2f)),
    ];

    private static readonly Dictionary<string, string> characters = new()
    {
        ["female_varQuillF"] = "Soft",
        ["female_varD"] = "Fine",
        ["female_varF"] = "Round",
        ["female_varA"] = "Calm",
        ["male_varA"] = "Slim",
        ["male_varC"] = "Broad",
        ["male_varQuillB"] = "Clear-cut",
    };

    /// <summary>What people read: "nose_female_varF" is a "Round nose".</summary>
    public static string NameOf(string shape) => shape.Split('_', 2) is [var area, var face] ? $"{characters[face]} {area}" : shape;

    private static Move[] Body((float X, float Y, float Z) around, float radius, (float X, float Y, float Z) shift) =>
        [new(new(around.X, around.Y, around.Z), radius, new(shift.X, shift.Y, shift.Z))];

    /// <summary>Makes the face broader or narrower from the cheeks down; 0.1 is a tenth.</summary>
    private static Move Lower(float by) => new(new(0, 1528, 100), 95, default, new(by * 1.5f, 0, 0));

    private static IEnumerable<(string, BodyShape)> Face(string name, EyeShape eyes, Move[] jaw, Move[] lips, Move[] nose, Move[] brow, BrowShape hairs) =>
    [
        ("eyes_" + name, new() { LeftEye = eyes, RightEye = eyes }), ("jaw_" + name, Of(jaw)), ("lips_" + name, Of(lips)),
        ("nose_" + name, Of(nose)), ("brow_" + name, Of(brow) with { Brow = hairs }),
    ];

    private static BodyShape Of(Move[] moves) => new() { Moves = [.. moves.Select(move => move with { IsOfFace = true })] };
}
