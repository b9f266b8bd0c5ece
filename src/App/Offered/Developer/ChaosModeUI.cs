/*
 * Builds a developer panel whose sliders drive the weights of the avatar's figure. Make lays out
 * templates that stay hidden, and the running component copies them: the show button at the start,
 * the panel with its sliders when it is first opened. A moved slider passes its weight to
 * BodyVariation, which is looked up until one is found and kept from then on. Presets go the other
 * way, from the figure back to the sliders.
 */
using Moxaris.Components.Avatars;
using Moxaris.Customization.PluroEditor;
using Moxaris.Engine.Resources;
using Moxaris.Engine.Text;
using Moxaris.Stage;
using Moxaris.UI.Widgets;

namespace Moxaris.Developer.Tools;

/// <summary>A slider for each thing that can be changed of the avatar's figure, and a button that sets them all at random.</summary>
public sealed class ChaosModeUI : Component
{
    [Authored] public Node scrollViewTemplate = null!;
    [Authored] public Node sliderTemplate = null!;
    [Authored] public OutlineButton showButtonPrefab = null!;
    [Authored] public List<MxSkelModifierPresetIcon> presetIcons = [];

    /// <summary>1 leaves only the middle, 0 the whole range.</summary>
    [Authored] public float randomizeRangeAroundCenter = 0.5f;

    /// <summary>
    /// Keyed by the modifier's name, by which CycleThroughPresets finds the slider for a weight.
    /// Filled when the panel is first opened, so it is empty before.
    /// </summary>
    private readonly OrderedDictionary<string, Slider> sliderInstances = [];
    private Node? scrollViewInstance;
    private OutlineButton showButtonInstance = null!;
    private int currentPreset;

    /// <summary>That of the avatar on the stage, or else of the one that is edited.</summary>
    private BodyVariationController? BodyVariation => field ??=
        (Scenes.FindAll<AvatarController>().FirstOrDefault(avatar => avatar.Node.Name == AvatarControllerFactory.TavrelUnifiedMoxariTemplatePath)?.Controller
            ?? CustomizationContext.CurrentCustomizableAvatar)?.BodyVariation as BodyVariationController;

    public static ChaosModeUI Make(Area area)
    {
        var whole = area.Column("ChaosMode");
        var templates = whole.Free("Templates");
        // Only the parent is switched off. The templates keep their own flag, so copies put under
        // another parent can be seen.
        templates.Node.IsActive = false;
        var show = templates.SecondButton("ShowButton", "Change the figure");
        var panel = templates.Column("Figure").Stretched();
        panel.Scroll("Sliders", 0);
        var buttons = panel.Row("Buttons");
        foreach (var button in (OutlineButton[])[buttons.SecondButton("HideButton", "Hide"), buttons.SecondButton("RandomizeButton", "Randomize")])
            new Area(button.Node, area.Colors).Stretched();
        var row = templates.Row("Slider").Sized(-1, StyleSheet.Touch);
        row.Label("Label", "", StyleSheet.Small);
        new Area(row.Node.Child("Label")!, area.Colors).Sized(130);
        var slider = row.Slider("Value");
        new Area(slider.Node, area.Colors).Stretched();
        (slider.Min, slider.Max) = (-1, 1);
        row.IconButton("Zero", "restart_alt");
        // The preset icons are not set here, so CycleThroughPresets only logs until somebody fills
        // them in.
        return whole.Node.Add<ChaosModeUI>(set => (set.scrollViewTemplate, set.sliderTemplate, set.showButtonPrefab) = (panel.Node, row.Node, show));
    }

    public void SliderValueReport()
    {
        if (BodyVariation is { } figure) Log.Info(ChaosModeReport.CreateReport(figure));
    }

    public async Task CycleThroughPresets()
    {
        if (presetIcons.Count == 0)
        {
            Log.Info("No presets available");
            return;
        }
        if (BodyVariation is not { } figure) return;
        // Has to be read before the index moves on. With three icons the index goes 0, 1, 2 and
        // back to 0.
        var preset = BuiltInResources.Load<MxSkelModifierPreset>(presetIcons[currentPreset].PresetAddress)!;
        // Whoever presses again before this one is on wants the one after it.
        currentPreset = (currentPreset + 1) % presetIcons.Count;
        await figure.SetPresetAsync(preset);
        Log.Info("Applied preset " + preset.Name);
        // The weights are read only once the preset is on. Names without a slider are passed over,
        // such as those of modifiers that were not enabled when the panel was made.
        foreach (var (name, weight) in figure.GetMxSkelValues())
            if (sliderInstances.TryGetValue(name, out var slider)) slider.Value = weight;
    }

    protected override void OnStart()
    {
        showButtonInstance = showButtonPrefab.Node.Copy(Node, name: "ShowButton").Get<OutlineButton>()!;
        showButtonInstance.onClick.Add(() => Show(true));
    }

    private void Show(bool isShown)
    {
        // Made once and then only hidden, so the sliders keep their places between openings.
        scrollViewInstance ??= Initialize();
        (scrollViewInstance.IsActive, showButtonInstance.Node.IsActive) = (isShown, !isShown);
    }

    private Node Initialize()
    {
        var panel = scrollViewTemplate.Copy(Node, name: "Figure");
        var list = panel.Find("List")!;
        // Without a figure the list stays empty, but the panel still opens.
        foreach (var modifier in BodyVariation?.MxSkelMods ?? [])
            if (modifier.Enabled) sliderInstances[modifier.Name] = AddSlider(list, modifier.Name);
        // Both buttons are found by the names that Make gave them, so a name has to be changed in
        // both places.
        panel.Find("RandomizeButton")!.Get<OutlineButton>()!.onClick.Add(RandomizeSliders);
        panel.Find("HideButton")!.Get<OutlineButton>()!.onClick.Add(() => Show(false));
        return panel;
    }

    private Slider AddSlider(Node list, string modifier)
    {
        var row = sliderTemplate.Copy(list, name: modifier);
        row.GetBelow<Text>()!.Content = modifier;
        var slider = row.GetBelow<Slider>()!;
        // There is a figure by now, because sliders are only made from a figure's modifiers.
        slider.Changed.Add(weight => BodyVariation!.SetModifierWeight(modifier, weight));
        // Sets the slider and not the figure: the handler added to Changed is what carries the 0
        // on.
        row.GetBelow<MoxarisButton>()!.onClick.Add(() => slider.Value = 0);
        return slider;
    }

    private void RandomizeSliders()
    {
        // With 0.5 the reach is 0.5. A random 0.75 becomes 2 * 0.75 - 1 = 0.5 and then a weight of
        // 0.25, so weights lie between -0.5 and 0.5. With 1 the reach is 0 and each slider goes to
        // the middle.
        var reach = 1 - randomizeRangeAroundCenter;
        foreach (var slider in sliderInstances.Values) slider.Value = reach * (2 * Random.Shared.NextSingle() - 1);
    }
}
