/*
 * Shows an avatar with a card of developer tools below it, in three tabs, and a log beneath them.
 * Build creates the tabs and the log at once and shows the figure tab, while StartAsync loads the
 * avatar and then fills that tab. The tabs only switch which content node is active, and the flag
 * panel relies on this: it is filled anew each time it becomes active. Results of the tools can be
 * read in the log.
 */
using System.Numerics;
using Moxaris.Components.Avatars;
using Moxaris.Components.DI;
using Moxaris.Core;
using Moxaris.Developer.Tools;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Resources;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.Stage;
using Moxaris.UI;

namespace Moxaris.Gallery.Demos;

/// <summary>Small things that help developers: switches for the flags, the log, calls of the agreements service, and the figure at random.</summary>
public sealed class DeveloperToolsScene : GalleryScene
{
    public override bool NeedsServices => true;

    public override float PictureAfter => 1;

    public override string Steps => """
        see VpnStatus VPN On
        tap ShowButton
        tap RandomizeButton
        tap NextPreset
        see Log Applied preset
        tap HideButton
        tap Tabs/Flags
        tap dolls/Switch
        tap Save
        see Log 1 flag is on.
        tap Tabs/Agreements
        tap Accepted
        see Log ContractRetrieve
        """;

    public override void Build(Canvas canvas)
    {
        ServiceManager.RegisterSelf(new FeatureManager());
        var place = AvatarStage.Build(canvas, 0.55f, 2.9f);
        var page = Area.Overlay(canvas.Node, StyleSheet.Light, StyleSheet.Gap);
        new Area(canvas.Node, StyleSheet.Light).VpnIndicator().PingVPN().Forget();
        page.Push();
        var card = page.Card("Tools", StyleSheet.Gap, 12).Sized(-1, 420);
        card.Node.Get<Panel>()!.Color = StyleSheet.Light.Background;
        var tabs = card.Row("Tabs", 0);
        // Still empty here; StartAsync fills it once the avatar stands.
        var figure = card.Column("Figure");
        (string Name, Node Content)[] tools = [("Figure", figure.Node), ("Flags", Flags(card)), ("Agreements", Agreements(card))];
        // The name serves as both label and node name, which is how the steps find Tabs/Flags.
        // Each pass has its own content variable, so every tab opens its own tool.
        foreach (var (name, content) in tools)
        {
            new Area(content, card.Colors).Stretched();
            var tab = tabs.TextButton(name, name);
            new Area(tab.Node, card.Colors).Stretched();
            tab.onClick.Add(() => Show(content));
        }
        LogView(card);
        // Until here no tool has been hidden; this leaves only the figure active.
        Show(tools[0].Content);
        Loading = StartAsync(place, figure);

        void Show(Node shown)
        {
            foreach (var (_, content) in tools) content.IsActive = content == shown;
        }
    }

    /// <summary>
    /// The content is opened before the avatar is made, and the controls come after it, so there is
    /// a figure by the time they can be pressed. People.All needs at least four entries.
    /// </summary>
    private static async Task StartAsync(Node place, Area figure)
    {
        await BuiltContent.OpenAsync();
        await AvatarControllerFactory.CreateUnifiedMoxari(People.All[3].SerializeDefinition(), place);
        var chaos = ChaosModeUI.Make(figure);
        new Area(chaos.Node, figure.Colors).Stretched();
        // One icon for each preset name, in the order of the names.
        chaos.presetIcons = [.. BodyPresets.Names.Select(name => BuiltInResources.Load<MxSkelModifierPresetIcon>(BodyPresets.IconPathOf(name))!)];
        var buttons = figure.Row("Commands");
        buttons.TextButton("Report", "Report").onClick.Add(chaos.SliderValueReport);
        buttons.TextButton("NextPreset", "Next preset").onClick.Add(() => chaos.CycleThroughPresets().Forget());
        // Goes through the row's children, so a button added above gets its share of the width
        // too.
        foreach (var button in buttons.Node.Children) new Area(button, figure.Colors).Stretched();
    }

    /// <summary>
    /// The filler sits on the panel's own node, so it is enabled and disabled together with it.
    /// </summary>
    private static Node Flags(Area card)
    {
        var panel = DevToolsFeatureFlagTogglesWidget.Make(card);
        panel.Node.Add<FlagPanelFiller>(set => set.Panel = panel);
        return panel.Node;
    }

    /// <summary>
    /// The calls are bound to the one test component on the grid's node. A new entry needs a name
    /// of its own, as the steps tap buttons by name.
    /// </summary>
    private static Node Agreements(Area card)
    {
        var area = card.Grid("Agreements", 166, StyleSheet.Touch);
        var test = area.Node.Add<ClickwrapTest>();
        foreach (var (name, label, call) in new (string, string, Action)[]
        {
            ("Accepted", "What is accepted", test.ContractRetrieveAccepted), ("Versions", "Signed versions", test.ContractRetrieveVersions),
            ("View", "View the terms", test.ContractView), ("Terms", "Accept the terms", test.ContractAgreeToS),
            ("Privacy", "Accept privacy", test.ContractAgreePP), ("All", "Accept all", test.ContractAgreeAll),
        }) area.TextButton(name, label).onClick.Add(call);
        return area.Node;
    }

    private static void LogView(Area card)
    {
        var view = card.Free("Log").Sized(-1, 64);
        view.Node.Add<RectMask>();
        view.Box("Ground", card.Colors.Raised, StyleSheet.SmallCorner).Rect.Fill();
        // Anchored along the whole edge at y = 0, with its pivot there, so the text grows away
        // from that edge and the mask cuts off what passes 64. The width is the parent's less 16,
        // moved by 8: in a view of 300 it is 284 wide and runs from 8 to 292.
        var text = view.Label("Text", "", StyleSheet.Caption, card.Colors.SecondText);
        (text.Rect.AnchorMin, text.Rect.AnchorMax, text.Rect.Pivot) = (Vector2.Zero, Vector2.UnitX, Vector2.Zero);
        (text.Rect.SizeDelta, text.Rect.AnchoredPosition) = (new(-16, 0), new(8, 8));
        // The height set above is 0, so without the fitter the text would have no height of its
        // own.
        text.Node.Add<SizeFitter>(set => set.FitsHeight = true);
        view.Node.Add<ConsoleLogsDisplay>(set => set.logText = text);
    }

    /// <summary>The panel empties itself whenever it is hidden.</summary>
    private sealed class FlagPanelFiller : Component
    {
        public DevToolsFeatureFlagTogglesWidget Panel { get; set; } = null!;

        /// <summary>
        /// Runs at each showing, because hiding has emptied the panel. The callback counts the
        /// flags that are on and logs the sum: one gives "1 flag is on.", which the steps look for,
        /// and none gives "0 flags are on."
        /// </summary>
        protected override void OnEnabled() => Panel.InitializeToggles(() =>
        {
            var count = Panel.GetFeatureFlagsDevState().Values.Count(isOn => isOn);
            Engine.Log.Info(count == 1 ? "1 flag is on." : $"{count} flags are on.");
        });
    }
}
