using Moxaris.Characters;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Gallery;

/// <summary>The heads of all characters that people choose from, and the first one from the side.</summary>
public sealed class FacesScene : GalleryScene
{
    private static readonly string[] faces =
        ["female_varQuillF", "female_varQuillF", "female_varD", "female_varF", "female_varA", "male_varQuillB", "male_varA", "male_varC"];

    public override float PictureAfter => 0.3f;

    public override void Build(Canvas canvas)
    {
        AvatarStage.Build(new(0, 1.61f, 2.25f));
        Loading = ShowAsync();
        Loading.Forget();
    }

    private static async Task ShowAsync()
    {
        var package = AvatarStage.LoadSpecies();
        var heads = new Race
        {
            Name = "heads",
            TPose = package.Race!.TPose,
            BaseRecipe = new() { Name = "heads", Entries = [.. package.Race.BaseRecipe.Entries.Where(entry => entry.Slot != "body_geo")] },
        };
        for (var i = 0; i < faces.Length; i++)
        {
            var face = faces[i];
            var node = new Node(face) { Position = new((i % 2 - 0.5f) * -0.285f, (1.5f - i / 2) * 0.315f, 0), LocalEuler = new(0, i == 1 ? 40 : 0, 0) };
            var character = node.Add<Character>();
            character.ChangeRace(heads, package.Dna);
            foreach (var name in (string[])[face[..face.IndexOf('_')], $"eyes_{face}", $"jaw_{face}", $"lips_{face}", $"nose_{face}", $"brow_{face}"])
                character.DnaSetters[name].Set(1);
            await character.BuildAsync();
        }
        GC.KeepAlive(package);
    }
}
