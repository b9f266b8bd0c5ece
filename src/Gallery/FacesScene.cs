/*
 * Stands eight heads on a plain stage in two columns, built one after another from the unified
 * body with its geometry left out. ShowAsync loads the species once, derives a race of heads from
 * it and gives each character that race and the DNA of its face.
 */
using Moxaris.Characters;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.Refs;
using Moxaris.Stage;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>The heads of all characters that people choose from, and the first one from the side.</summary>
public sealed class FacesScene : GalleryScene
{
    /// <summary>
    /// The first name is there twice on purpose: the second one, index 1, is turned by 40 degrees
    /// to show the side.
    /// </summary>
    private static readonly string[] faces =
        ["female_varQuillF", "female_varQuillF", "female_varD", "female_varF", "female_varA", "male_varQuillB", "male_varA", "male_varC"];

    public override float PictureAfter => 0.3f;

    public override void Build(Canvas canvas) => Loading = ShowAsync(PlainStage.Make(1.6f, 1.39f, StyleSheet.Light.Raised));

    private static async Task ShowAsync(Node stage)
    {
        await BuiltContent.OpenAsync();
        var species = await DefaultAvatarsContext.Instance!.SpeciesLoader.LoadAsync(MoxariSpecies.Unified, AssetLod.Mid);
        stage.Borrow(species);
        var body = species.Item!;
        body.Index();
        var heads = new Race
        {
            Name = "heads",
            TPose = body.Race.TPose,
            BaseRecipe = new() { Name = "heads", Entries = [.. body.Race.BaseRecipe.Entries.Where(entry => entry.Slot != "body_geo")] },
        };
        for (var i = 0; i < faces.Length; i++)
        {
            var face = faces[i];
            // Even indices stand at x = 0.1425, odd ones at -0.1425. The whole-number division i /
            // 2 gives rows 0 to 3, from y = 0.4725 down to -0.4725.
            var node = new Node(face) { Position = new((i % 2 - 0.5f) * -0.285f, (1.5f - i / 2) * 0.315f, 0), LocalEuler = new(0, i == 1 ? 40 : 0, 0) };
            var character = node.Add<Character>();
            character.ChangeRace(heads, body.Dna);
            // The part before the first underscore, "female" or "male", is a setter too; the other
            // five carry the full name of the face.
            foreach (var name in (string[])[face[..face.IndexOf('_')], $"eyes_{face}", $"jaw_{face}", $"lips_{face}", $"nose_{face}", $"brow_{face}"])
                character.DnaSetters[name].Set(1);
            await character.BuildAsync();
        }
    }
}
