using System.Numerics;
using Moxaris.Assets;
using Moxaris.Characters;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.Refs;
using Moxaris.Stage;
using Moxaris.UI;
using Moxaris.UI.Gestures;

namespace Moxaris.Gallery;

/// <summary>A plain stage with somebody on it whom a drag turns.</summary>
public static class AvatarStage
{
    /// <summary>The clips of what people can do there.</summary>
    public static readonly IReadOnlyList<string> Poses = [.. Manners.All, "pose_standing", "pose_walking", "pose_seated", "pose_arms_up"];

    /// <inheritdoc cref="PlainStage.Make"/>
    public static Node Build(Canvas canvas, float middle, float height, float tilt = 0)
    {
        var place = PlainStage.Make(middle, height, StyleSheet.Light.Raised, tilt: tilt);
        TurnByDrag(canvas, place);
        return place;
    }

    /// <summary>Drags that nothing else takes turn the node.</summary>
    public static void TurnByDrag(Canvas canvas, Node turned)
    {
        var touch = new Node("Drag", canvas.Node).Add<Image>(set => set.Color = Engine.Maths.Color.Clear);
        touch.Rect.Fill();
        touch.Node.Add<InteractionController>(set => set.Controllable = turned);
    }

    /// <summary>A row at the lower edge, for buttons that each show the next thing of their kind.</summary>
    public static Area Choices(Canvas canvas, Palette colors)
    {
        var bar = new Area(canvas.Node, colors).Row("Choices", 0, alignment: ChildAlignment.MiddleCenter);
        (bar.Rect.AnchorMin, bar.Rect.AnchorMax, bar.Rect.SizeDelta, bar.Rect.AnchoredPosition) = (Vector2.Zero, Vector2.UnitX, new(0, 44), new(0, 46));
        return bar;
    }

    /// <param name="build">"female" or "male".</param>
    public static async Task<UnifiedMoxariController> EnterAsync(Node place, string build, params string[] outfit)
    {
        var definition = new AvatarDefinition
        {
            Species = MoxariSpecies.Unified,
            DNA = new() { [build] = 1 },
            Outfits = [outfit],
            HairMaterial = UnifiedDefaults.DefaultHairColor,
            EyeMaterial = UnifiedDefaults.DefaultEyesColor,
            EyebrowMaterial = UnifiedDefaults.DefaultEyebrowsColor,
        };
        var avatar = await AvatarsFactory.CreateUnifiedMoxariAsync(definition.SerializeDefinition(), place)
            ?? throw new InvalidOperationException("The content is missing.");
        if (build == UnifiedBodyVariation.Male) await avatar.BlendShapes!.LoadAndEquipPresetAsync("_male_varA");
        await avatar.RebuildMoxariAsync();
        return avatar;
    }

    /// <summary>Has the avatar do this until it is told otherwise.</summary>
    public static async Task StrikeAsync(this IMoxari moxari, IAssetsService assets, string pose)
    {
        var clip = await assets.LoadAssetAsync<AnimationClip>(pose);
        moxari.Root.Borrow(clip);
        moxari.Animator!.Controller = AnimatorController.Of(clip.Item!);
    }
}
