/*
 * Shows one avatar with a slider for each body modifier and buttons that change it. Build makes
 * the stage and starts StartAsync, which dresses the first person and then lays the buttons and
 * sliders over the canvas. DressAsync swaps the person and hands the weights of the sliders to the
 * new one, so a shape outlives the change of person. The dictionary of sliders, keyed by modifier
 * name, links the two: the page fills it, and DressAsync reads it.
 */
using Moxaris.Assets;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Resources;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>What people can change of their figure, a slider each. The buttons show the next person and pose, and the figure as it was.</summary>
public sealed class FigureScene : GalleryScene
{
    private readonly Dictionary<string, Slider> sliders = [];
    private Node place = null!;
    private UnifiedMoxariController? person;

    public override float PictureAfter => 0.5f;

    public override void Build(Canvas canvas)
    {
        place = AvatarStage.Build(canvas, 0.35f, 3.4f, tilt: 6);
        // One instance serves each opening of the scene, so the sliders and the person of an
        // earlier Build must be forgotten before StartAsync begins.
        sliders.Clear();
        person = null;
        Loading = StartAsync(canvas);
    }

    private async Task StartAsync(Canvas canvas)
    {
        var assets = await BuiltContent.OpenAsync();
        var modifiers = BuiltInResources.Load<MxSkelModifierData>("MxSkelModifierData/body_childJointRegionalized_mxSkelModifierData")!;
        var (who, pose) = (0, 0);
        // No slider exists yet, so the first person gets an empty set of weights.
        await DressAsync(who);

        var page = Area.Overlay(canvas.Node, StyleSheet.Light);
        var buttons = page.Row("Top").Push().Column("Choices", 0);
        // The assignment inside the argument keeps the new index for the next press; the remainder
        // leads from the last person back to 0.
        buttons.IconButton("Person", "switch_account").Clicked.Add(() => DressAsync(who = (who + 1) % People.All.Count).Forget());
        buttons.IconButton("Pose", "emoji_people").Clicked
            .Add(() => person!.Moxari.StrikeAsync(assets, AvatarStage.Poses[pose = (pose + 1) % AvatarStage.Poses.Count]).Forget());
        buttons.IconButton("Reset", "restart_alt").Clicked.Add(() =>
        {
            // Set by Value, not by SetSilently, because the figure follows a slider through its
            // Changed handler.
            foreach (var slider in sliders.Values) slider.Value = 0;
        });
        var card = page.Push().Card("Figure", 0, 16);
        card.Node.Get<Panel>()!.Color = StyleSheet.Light.Background;
        var cells = card.Grid("Modifiers", 167, 60);
        foreach (var modifier in modifiers.MxSkelMods)
        {
            var cell = cells.Column("Cell", 0, new(8, 8, 0, 0));
            cell.Label("Label", ItemsScene.Words(modifier.Name), StyleSheet.Caption, StyleSheet.Light.SecondText, HorizontalAlign.Center);
            var slider = sliders[modifier.Name] = cell.Slider(modifier.Name);
            (slider.Min, slider.Max) = (-1, 1);
            slider.SetSilently(0);
            slider.Changed.Add(weight => person?.BodyVariation?.SetModifierWeight(modifier.Name, weight));
        }
    }

    private async Task DressAsync(int who)
    {
        // The old person stays until the new one is made, and stays on if none comes back.
        if (await AvatarsFactory.CreateUnifiedMoxariAsync(People.All[who].SerializeDefinition(), place) is not { } next) return;
        if (person != null)
        {
            // It is gone only at the end of the frame.
            person.Moxari.Root.IsActive = false;
            person.Dispose();
        }
        person = next;
        await person.BodyVariation!.SetMxSkelWeights(sliders.ToDictionary(slider => slider.Key, slider => slider.Value.Value));
    }
}
