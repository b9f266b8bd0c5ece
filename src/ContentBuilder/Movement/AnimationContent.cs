/*
 * Turns a fixed table of movements into content: a still pose, a thumbnail, animation clips and
 * one catalogue row for each entry. AddTo first samples the poses through Choreography, then has
 * Still place the bones of each for Thumbnails to draw on one of the models. Only when the
 * pictures are finished does it fill the part and the rows, in the table's order. Movements hands
 * out the same choreographies that AddTo turns into clips.
 */
using Moxaris.Characters;
using Moxaris.ContentBuilder.Catalogue;
using Moxaris.ContentBuilder.Fitting;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Movement;

/// <summary>The movements that people choose for their looks.</summary>
internal static class AnimationContent
{
    /// <summary>Who shows them on their pictures, one after the other.</summary>
    private static readonly Model[] models =
    [
        new("female", "female_varQuillF", Skin: 0xE3B08E, Hair: 0x8F5A38,
            "hair-0001-bob_skin0000", "hoodie-0001-classic_skin0003", "pants-0001-jeans_skin0000", "shoes-0001-sneakers_skin0000"),
        new("male", "male_varQuillB", Skin: 0x7E4C2E, Hair: 0x3A3134,
            "hair-0012-curls_skin0000", "shirt-0001-tee_skin0000", "pants-0001-jeans_skin0000", "shoes-0001-sneakers_skin0000"),
        new("male", "male_varC", Skin: 0xE9BB9B, Hair: 0xB4B2B0, "hair-0011-quiff_skin0000", "facialHair-0002-fullBeard_skin0000",
            "shirt-0002-oxford_skin0000", "pants-0003-chinos_skin0000", "shoes-0002-boots_skin0000"),
        new("female", "female_varD", Skin: 0x98603A, Hair: 0x3A3134,
            "hair-0004-bun_skin0000", "shirt-0003-knit_skin0001", "pants-0004-wide_skin0000", "shoes-0001-sneakers_skin0000"),
    ];

    // Pictures show the best moment, small ones from the hips up where that says it all.
    private static readonly (string Name, Choreography Shown, float Moment, float Lowest, bool IsOnGround, Choreography[] Montage)[] collections =
    [
        ("Wave", Gestures.Wave(), 1.02f, 0.85f, true, [Gestures.Wave()]),
        ("Groove", Dances.Groove(), 2.55f, 0, true, [Dances.Groove()]),
        ("Peace", Gestures.Peace(), 0, 0.85f, true, [Gestures.Peace()]),
        ("Hooray", Gestures.Hooray(), 0.98f, 0.85f, true, [Gestures.Clap(), Gestures.Hooray()]),
        ("Top model", Gestures.Model(), 4.2f, 0, true, [Gestures.Model()]),
        ("Star jump", Dances.StarJump(), 0.92f, 0, false, [Dances.StarJump()]),
        ("Blow a kiss", Gestures.Kiss(), 2, 0.85f, true, [Gestures.Kiss()]),
        ("Disco", Dances.Disco(), 0.15f, 0, true, [Dances.Disco()]),
        ("Cool", Gestures.Cool(), 2, 0.85f, true, [Gestures.Cool()]),
        ("Twirl", Dances.Twirl(), 2.6f, 0, true, [Dances.Twirl()]),
        ("Strong", Gestures.Strong(), 0.9f, 0.85f, true, [Gestures.Strong()]),
        ("Air guitar", Dances.Guitar(), 2.4f, 0, true, [Dances.Guitar()]),
    ];

    /// <summary>
    /// Has to stay below the table: static initializers run from top to bottom, and above it
    /// collections would still be null. Montages are flattened, so Hooray contributes two
    /// movements, the clap first.
    /// </summary>
    public static Choreography[] Movements { get; } = [.. collections.SelectMany(collection => collection.Montage)];

    /// <param name="wardrobe">The body and its clothes. When some of the models' are missing, the movements get no new pictures.</param>
    public static void AddTo(ContentPart part, ContentRows rows, CharacterPackage[] wardrobe)
    {
        // Throws if two packages share a name.
        var packages = wardrobe.ToDictionary(package => package.Name);
        // Named after the montage's first movement, even where another one is shown: the pose of
        // Hooray is taken from Gestures.Hooray at 0.98 s but bears the name of Gestures.Clap.
        AnimationClip[] poses = [.. collections.Select(collection => collection.Shown.ToPose(collection.Moment, collection.Montage[0].Name + "_pose"))];
        // AsOrdered keeps pictures and indexes in the table's order although they are drawn in
        // parallel, so the models take turns predictably: Star jump, at index 5, gets models[5 %
        // 4], the second. Single holds because a pose clip has one key in each track, for which
        // Still.Of yields one still. ToArray finishes the drawing here, before the part is
        // touched.
        var pictures = !models.All(model => model.Worn.All(packages.ContainsKey)) ? [] : collections.Zip(poses).AsParallel().AsOrdered()
            .Select((shown, i) => Thumbnails.OfPose(models[i % models.Length], packages,
                Still.Of(shown.Second).Single(), shown.First.Lowest, shown.First.Montage[0].Name + "_thumbnail"))
            .ToArray();
        foreach (var picture in pictures) part.AddPicture(picture);
        // Poses are added even when there are no pictures.
        foreach (var pose in poses) part.Add(pose);
        foreach (var (name, _, _, _, isOnGround, montage) in collections)
        {
            foreach (var movement in montage) part.Add(movement.ToClip());
            // These names equal those of the clips just added, since ToClip names a clip after its
            // choreography, and they keep the montage's order.
            rows.AddMovement(name, [.. montage.Select(movement => movement.Name)], isOnGround);
        }
    }
}
