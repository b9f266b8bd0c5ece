using System.Numerics;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Animation;

namespace Moxaris.App.Tests.Avatar;

public class UnifiedFigureTests : ContentTest
{
    /// <summary>The joints between which a body grows by this share at most. Clips bend nothing there.</summary>
    private static readonly (string Modifier, string From, string To, float Share)[] lengths =
    [
        ("Height", "LeftUpperLeg", "LeftLowerLeg", 1.07f), ("HeadSize", "LeftEye", "RightEye", 1.12f), ("ArmLength", "RightUpperArm", "RightLowerArm", 1.08f),
        ("LegLength", "LeftLowerLeg", "LeftFoot", 1.08f), ("Hips", "LeftUpperLeg", "RightUpperLeg", 1.18f),
    ];

    [Theory]
    [InlineData("pose_standing")]
    [InlineData("pose_seated")]
    public void Legs_of_any_length_reach_the_ground(string pose)
    {
        var avatar = Make(People.All[0]);
        using var clip = Run(assets.LoadAssetAsync<AnimationClip>(pose));
        avatar.Moxari.Animator!.Controller = AnimatorController.Of(clip.Item!);
        FrameLoop.Step(0.02f);
        var foot = avatar.Moxari.Root.Find("LeftFoot")!;
        var height = foot.Position.Y;
        foreach (var length in (float[])[-1, 1])
        {
            avatar.BodyVariation!.SetModifierWeight("LegLength", length);
            FrameLoop.Step(0.02f);
            Assert.Equal(height, foot.Position.Y, 0.004f);
        }
        avatar.Dispose();
    }

    [Fact]
    public void Whoever_sits_has_longer_thighs_only_with_longer_legs()
    {
        var avatar = Make(People.All[0]);
        using var clip = Run(assets.LoadAssetAsync<AnimationClip>("pose_seated"));
        avatar.Moxari.Animator!.Controller = AnimatorController.Of(clip.Item!);
        FrameLoop.Step(0.02f);
        var (hip, knee) = (avatar.Moxari.Root.Find("LeftUpperLeg")!, avatar.Moxari.Root.Find("LeftLowerLeg")!);
        var length = Vector3.Distance(hip.Position, knee.Position);
        avatar.BodyVariation!.SetModifierWeight("Hips", 1);
        FrameLoop.Step(0.02f);
        Assert.Equal(length, Vector3.Distance(hip.Position, knee.Position), 0.004f);
        avatar.Dispose();
    }

    [Fact]
    public void A_figure_changes_while_the_body_moves_and_its_feet_stay_on_the_ground()
    {
        var avatar = Make(People.All[0]);
        var figure = avatar.BodyVariation!;
        FrameLoop.Step(0.02f);
        var (ankle, breast) = (Joint("LeftFoot").Y, Joint("Chest"));
        foreach (var (modifier, from, to, share) in lengths)
        {
            var before = Length();
            figure.SetModifierWeight(modifier, 1);
            for (var i = 0; i < 20; i++) FrameLoop.Step(0.02f);
            Assert.True(MathF.Abs(Length() / before - share) < 0.003f, $"{modifier}: {Length() / before}");
            Assert.Equal(ankle, Joint("LeftFoot").Y, 0.008f);
            figure.SetModifierWeight(modifier, 0);
            FrameLoop.Step(0.02f);
            Assert.Equal(before, Length(), 0.0001f);

            float Length() => Vector3.Distance(Joint(from), Joint(to));
        }
        Assert.NotEqual(breast, Joint("Chest"));
        avatar.Dispose();

        Vector3 Joint(string name) => avatar.Moxari.Root.Find(name)!.Position;
    }

    /// <summary>Slim people have what clips and clothes were made for.</summary>
    [Fact]
    public void Heavy_people_are_fuller_all_over()
    {
        var avatar = Make(People.All[0]);
        string[] flesh = ["Cheeks", "NeckFlesh", "ChestFlesh", "SpineFlesh", "HipsFlesh",
            "LeftUpperArmFlesh", "RightLowerArmFlesh", "LeftUpperLegFlesh", "RightLowerLegFlesh"];
        foreach (var weight in (float[])[0, -1, 1])
        {
            foreach (var measure in (string[])["Chest", "Waist", "Hips"]) avatar.BodyVariation!.SetModifierWeight(measure, weight);
            FrameLoop.Step(0.02f);
            Assert.All(flesh, name => Assert.Equal(weight > 0, avatar.Moxari.Root.Find(name)!.LocalScale.Length() > Vector3.One.Length() + 0.01f));
        }
        avatar.Dispose();
    }
}
