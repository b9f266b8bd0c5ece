/*
 * Shows a dressed avatar above a row of buttons that each go round a list of options. Build makes
 * the stage, and ShowAsync opens the content, brings in the avatar and then adds the buttons, so
 * there are none to press before that. Choice keeps the place in a list, applies the next option
 * and rebuilds the avatar. For clothes, that option passes through WearInTurn, which remembers
 * what it put on last.
 */
using Moxaris.Assets;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Assets;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.Models;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>The avatar on the plain stage. Dragging turns it; each button shows the next thing of its kind.</summary>
public sealed class AvatarScene : GalleryScene
{
    /// <summary>What the buttons for clothes go through, by the beginning of its ids.</summary>
    private static readonly (string Name, string Symbol, string[] Subcategories)[] parts =
    [
        ("Hair", "content_cut", ["hair"]), ("Top", "apparel", ["shirt", "hoodie", "jacket", "dress", "underwearTop"]),
        ("Legs", "checkroom", ["pants", "shorts", "skirt", "underwearBottom"]), ("Shoes", "steps", ["shoes"]),
        ("Extras", "eyeglasses", ["glasses", "hat", "earrings", "mask", "bag", "watch", "bracelet", "facialHair"]),
    ];

    private static readonly string[] faces = ["_female_varQuillF", "_female_varD",
        "_female_varF", "_female_varA", "_male_varQuillB", "_male_varA", "_male_varC"];

    private static readonly int[] skins = [0xE6B594, 0xF6DCCB, 0xC78B63, 0x98603A, 0x643A24, 0x382016];

    public override float PictureAfter => 0.5f;

    /// <summary>
    /// The taps go by the names that Choice gives its buttons. They have to stay the same in both
    /// places.
    /// </summary>
    public override string Steps => """
        step 2
        tap Hair
        tap Top
        tap Legs
        tap Shoes
        tap Extras
        tap Build
        tap Pose
        drag 200,500 300,500 0.3
        step 1
        shot artifacts/pictures/avatar.png
        """;

    public override void Build(Canvas canvas)
    {
        var place = AvatarStage.Build(canvas, 0.88f, 2.22f, tilt: 7);
        Loading = ShowAsync(canvas, place);
    }

    private static async Task ShowAsync(Canvas canvas, Node place)
    {
        // Has to be first: it loads the catalogs that are searched below and sets the context for
        // avatars.
        var assets = await BuiltContent.OpenAsync();
        var avatar = await AvatarStage.EnterAsync(place, "female", "hair-0007-braid_skin0000",
            "shirt-0001-tee_skin0000", "pants-0001-jeans_skin0000", "shoes-0001-sneakers_skin0000");
        var bar = AvatarStage.Choices(canvas, StyleSheet.Light);
        string[] wearables = [.. AssetCatalogs.Find(MoxariSpecies.Unified, typeof(AssetContainer)).Select(wearable => wearable.PrimaryKey)];
        // An id belongs to the kind before its first hyphen, as "shirt-0001-tee_skin0000" does to
        // "shirt". With the hyphen in the comparison, a longer kind that begins alike does not
        // match. Kinds keep the order of the table and ids are sorted within them, so all shirts
        // come before the first hoodie.
        foreach (var (name, symbol, subcategories) in parts)
            Choice(name, symbol,
                [.. subcategories.SelectMany(kind => wearables.Where(id => id.StartsWith(kind + "-", StringComparison.Ordinal)).Order(StringComparer.Ordinal))],
                WearInTurn());
        Choice("Build", "accessibility_new", [.. UnifiedBodyVariation.All], avatar.BodyVariation!.SetBodyVariationAsync);
        Choice("Face", "mood", faces, avatar.BlendShapes!.LoadAndEquipPresetAsync);
        Choice("Skin", "palette", skins, skin =>
        {
            // The colour is set at once, but Choice waits for a task, so it gets one that is done.
            avatar.Skin!.SetSkinColor(Color.FromRgb(skin));
            return Task.CompletedTask;
        });
        Choice("Pose", "emoji_people", [.. AvatarStage.Poses], pose => avatar.Moxari.StrikeAsync(assets, pose));

        // Each takes the place of the one before, also where both could be worn.
        Func<string, Task> WearInTurn()
        {
            // One for each part, since each call of WearInTurn has its own. It knows what this
            // button has put on, not what the avatar came in.
            string? last = null;
            return async id =>
            {
                await avatar.Outfit!.UnequipAssetAsync(last);
                // The id is remembered before the loading starts, so the next press takes it off
                // even if this load fails.
                await avatar.Outfit.LoadAndEquipAssetAsync(last = id);
            };
        }

        void Choice<T>(string name, string symbol, T[] options, Func<T, Task> choose)
        {
            // The options must not be empty, as the step below divides by their number. It moves
            // on before it chooses, so with the 7 faces the first press shows number 1, and number
            // 0 comes with the seventh.
            var at = 0;
            bar.IconButton(name, symbol).Clicked.Add(() => ChangeAsync().Forget());

            async Task ChangeAsync()
            {
                at = (at + 1) % options.Length;
                await choose(options[at]);
                // Waits for the choice to be done, so that the rebuild takes it in.
                await avatar.RebuildMoxariAsync();
            }
        }
    }
}
