using Moxaris.Assets;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Resources;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.Ui.Look;

namespace Moxaris.Gallery;

/// <summary>What people can change of their figure, a slider each. The buttons show the next person and pose, and the figure as it was.</summary>
public sealed class FigureScene : GalleryScene
{
    private readonly Dictionary<string, Slider> sliders = [];
    private IAssetsService assets = null!;
    private Node place = null!;
    private BodyMoxari? person;
    private MxSkelModifierService? figure;

    public override float PictureAfter => 0.5f;

    public override void Build(Canvas canvas)
    {
        place = PlainStage.Make(new(0, 0.97f, 5.9f), Look.Light.Raised, tilt: 6);
        AvatarStage.AddTurntable(canvas, place);
        sliders.Clear();
        (person, figure) = (null, null);
        Loading = StartAsync(canvas);
        Loading.Forget();
    }

    private async Task StartAsync(Canvas canvas)
    {
        assets = await BuiltContent.OpenAsync();
        AvatarResources.Register();
        var modifiers = BuiltInResources.Load<MxSkelModifierData>("MxSkelModifierData/body_childJointRegionalized_mxSkelModifierData")!;
        var (who, pose) = (0, 0);
        await DressAsync(modifiers, who);

        var page = Area.Overlay(canvas.Node, Look.Light);
        var buttons = page.Row("Top").Push().Column("Choices", 0);
        buttons.IconButton("Person", "AccountSwitch").Clicked.Add(() => DressAsync(modifiers, who = (who + 1) % People.All.Count).Forget());
        buttons.IconButton("Pose", "HumanHandsup").Clicked.Add(() => Strike(pose = (pose + 1) % Mannequin.Poses.Count));
        buttons.IconButton("Reset", "Restore").Clicked.Add(() =>
        {
            foreach (var slider in sliders.Values) slider.Value = 0;
        });
        var card = page.Push().Card("Figure", 0, 16);
        card.Node.Get<Panel>()!.Color = Look.Light.Background;
        var cells = card.Grid("Modifiers", 167, 60, 8);
        foreach (var modifier in modifiers.MxSkelMods)
        {
            var cell = cells.Column("Cell", 0);
            cell.Label("Label", Words(modifier.Name), Look.Caption, Look.Light.SecondText, HorizontalAlign.Center);
            var slider = sliders[modifier.Name] = cell.Slider(modifier.Name);
            (slider.Min, slider.Max) = (-1, 1);
            slider.SetSilently(0);
            slider.Changed.Add(weight => figure?.SetModifierWeight(modifier.Name, weight));
        }
    }

    private async Task DressAsync(MxSkelModifierData modifiers, int who)
    {
        if (await new AvatarDresser(assets).MakeAsync(People.All[who], place) is not { } next) return;
        figure?.Dispose();
        if (person != null)
        {
            // It is gone only at the end of the frame.
            person.Root.IsActive = false;
            person.Dispose();
        }
        (person, figure) = (next, new(next, modifiers));
        figure.SetWeights(sliders.Select(slider => new MxSkelModValue(slider.Key, slider.Value.Value)));
    }

    private void Strike(int pose) => person!.Animator!.Controller = AnimatorController.Of(AvatarStage.LoadClip(Mannequin.Poses.Values.ElementAt(pose)));

    /// <summary>"HeadSize" reads "Head size".</summary>
    private static string Words(string name) => name[0] + string.Concat(name.Skip(1).Select(letter => char.IsUpper(letter) ? $" {char.ToLowerInvariant(letter)}" : $"{letter}"));
}
