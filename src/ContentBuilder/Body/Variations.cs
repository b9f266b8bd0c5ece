namespace Moxaris.ContentBuilder.Body;

/// <summary>A shape that the app can mix into the body, and the parts that it moves.</summary>
public sealed record Variation(string Name, BodyShape Shape, string[] On)
{
    /// <summary>Shapes of the face's movement belong to their part; the others move all parts together, under one name.</summary>
    public bool IsMovement { get; init; }

    /// <remarks>Teeth have no movement of their own: they go with the lips.</remarks>
    public string NameOn(string part) => IsMovement ? $"{(part == Teeth.Name ? Variations.Head : part)}_blendShape.{Name}" : Name;
}

/// <summary>Everything that people can differ in, and what their faces can do.</summary>
public static class Variations
{
    internal const string Head = "headOnly_geo";

    private const string Body = "body_geo";

    /// <summary>Where an eye can look: degrees outwards and upwards.</summary>
    public static readonly (string Name, float Outwards, float Up)[] Looks =
        [("eyeLookIn", -28, 0), ("eyeLookOut", 28, 0), ("eyeLookUp", 0, 20), ("eyeLookDown", 0, -22)];

    public static Variation[] All { get; } =
    [
        new("male", new() { Man = 1, Lashes = 0.12f, Moves = Faces.Male }, [Head, Body, Lashes.Name, Brows.Name, Teeth.Name]),
        new("female", new() { Man = 0, Lashes = 1, Moves = Faces.Female }, [Head, Body, Lashes.Name, Brows.Name, Teeth.Name]),
        .. Faces.Shapes.Select(face => new Variation(face.Name, face.Shape, [Head, Lashes.Name, Brows.Name, Teeth.Name])),
        .. Movements(),
    ];

    private static IEnumerable<Variation> Movements()
    {
        yield return new("mouthSmile", Faces.Smile, [Head, Teeth.Name]) { IsMovement = true };
        yield return new("mouthGrin", Faces.Grin, [Head, Teeth.Name]) { IsMovement = true };
        (string Name, EyeShape Eye)[] lids =
        [
            ("eyeLookIn", new() { Inner = new(-0.3f, 0) }),
            ("eyeLookOut", new() { Outer = new(0.3f, 0) }),
            ("eyeLookUp", new() { Upper = 1.6f, Lower = -0.8f }),
            ("eyeLookDown", new() { Closed = 0.38f, Lower = 3.5f }),
            ("eyeBlink", new() { Closed = 1 }),
        ];
        foreach (var (name, eye) in lids)
        {
            yield return new(name + "Left", new() { LeftEye = eye }, [Head, Lashes.Name]) { IsMovement = true };
            yield return new(name + "Right", new() { RightEye = eye }, [Head, Lashes.Name]) { IsMovement = true };
        }
    }
}
