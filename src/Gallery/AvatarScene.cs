using Moxaris.Characters;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Gallery;

/// <summary>The avatar on the plain stage.</summary>
public sealed class AvatarScene : GalleryScene
{
    public override float PictureAfter => 1.5f;

    public override void Build(Canvas canvas)
    {
        AvatarStage.Build(new(0, 1.5f, 1.5f));
        ShowAsync().Forget();
    }

    private static async Task ShowAsync()
    {
        var package = AvatarStage.LoadSpecies();
        var character = new Node("Avatar").Add<Character>();
        character.ChangeRace(package.Race!, package.Dna);
        character.DnaSetters["female"].Set(1);
        await character.BuildAsync();
        GC.KeepAlive(package);
        foreach (var (bone, angle) in ((string, float)[])[("LeftUpperArm", 68), ("RightUpperArm", -68), ("LeftLowerArm", 8), ("RightLowerArm", -8)])
            character.FindBone(bone)!.LocalEuler = new(0, 0, angle);
    }
}
