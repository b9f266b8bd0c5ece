using Moxaris.Characters;
using Moxaris.ContentBuilder.Catalogue;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Movement;

/// <summary>The movements that people choose for their looks.</summary>
internal static class AnimationContent
{
    /// <summary>Who shows them on their pictures, and in what.</summary>
    private static readonly string[] model =
    [
        "unified", "hair-0001-bob_skin0000", "hoodie-0001-classic_skin0003", "pants-0001-jeans_skin0000", "shoes-0001-sneakers_skin0000",
    ];

    // The picture shows the best moment, from the hips up where that says it all.
    private static readonly (string Name, Pose Picture, float Lowest, bool IsOnGround, Choreography[] Montage)[] collections =
    [
        ("Wave", Gestures.Wave().At(1.02f), 0.85f, true, [Gestures.Wave()]),
        ("Groove", Dances.Groove().At(2.55f), 0, true, [Dances.Groove()]),
        ("Peace", Gestures.Peace().At(0), 0.85f, true, [Gestures.Peace()]),
        ("Hooray", Gestures.Hooray().At(0.98f), 0.85f, true, [Gestures.Clap(), Gestures.Hooray()]),
        ("Top model", Gestures.Model().At(4.2f), 0, true, [Gestures.Model()]),
        ("Star jump", Dances.StarJump().At(0.92f), 0, false, [Dances.StarJump()]),
    ];

    public static Choreography[] Movements { get; } = [.. collections.SelectMany(collection => collection.Montage)];

    /// <param name="wardrobe">The body and its clothes. When some of the model's are missing, the movements get no new pictures.</param>
    public static void AddTo(ContentPart part, ContentRows rows, CharacterPackage[] wardrobe)
    {
        CharacterPackage[] worn = [.. wardrobe.Where(package => model.Contains(package.Name))];
        var pictures = worn.Length < model.Length ? [] : collections.AsParallel().AsOrdered()
            .Select(collection => Thumbnails.OfPose(worn, collection.Picture, collection.Lowest, collection.Montage[0].Name + "_thumbnail")).ToArray();
        foreach (var picture in pictures) part.AddPicture(picture);
        foreach (var (name, _, _, isOnGround, montage) in collections)
        {
            foreach (var movement in montage) part.Add(movement.ToClip());
            rows.AddMovement(name, [.. montage.Select(movement => movement.Name)], isOnGround);
        }
    }
}
