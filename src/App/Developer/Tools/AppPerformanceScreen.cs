/*
 * Shows the measured durations as a list that is rebuilt on each visit. Build lays out the page
 * once, with a hidden template for a row and one for a divider. On entering, the behaviour goes
 * through the names declared in AppPerformanceStats and copies the templates into the content node
 * for those with a result. On leaving, it destroys the copies, so the next visit starts from an
 * empty list.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Moxaris.Engine.Text;
using Moxaris.Screens;
using Moxaris.UI.Screens;
using Moxaris.UI.Widgets;

namespace Moxaris.Developer.Tools;

/// <summary>Lists how long the steps of the start took.</summary>
public sealed class AppPerformanceScreen : TavrelScreen<AppPerformanceBehaviour>, IScreenLayout<AppPerformanceScreen>
{
    [Authored] public MoxarisButton CloseButton = null!;
    [Authored] public MoxarisButton BackButton = null!;
    [Authored] public PerformanceStat performanceStatTemplate = null!;
    [Authored] public Node dividerTemplate = null!;
    [Authored] public Node content = null!;

    public static void Build(AppPerformanceScreen screen, Node root)
    {
        var page = Area.Page(root, StyleSheet.Light, StyleSheet.Gap);
        var top = page.TopRow("Top");
        screen.BackButton = top.IconButton("Back", "arrow_back");
        top.Push();
        screen.CloseButton = top.IconButton("Close", "close");
        page.Label("Title", "Performance", StyleSheet.Headline);
        screen.content = page.Scroll("Stats", 0, new(0, 0, 0, StyleSheet.BottomInset)).Node;

        var templates = page.Free("Templates");
        // The templates' parent is inactive, so they don't show themselves. Their copies go under
        // the content node instead.
        templates.Node.IsActive = false;
        var row = templates.Row("Stat").Sized(-1, StyleSheet.Touch);
        var label = row.Label("Label", "", StyleSheet.Body);
        label.IsRich = true;
        new Area(label.Node, row.Colors).Stretched();
        var value = row.Label("Value", "", StyleSheet.Strong);
        value.IsTabular = true;
        screen.performanceStatTemplate = row.Node.Add<PerformanceStat>(set => (set.labelText, set.valueText) = (label, value));
        var divider = templates.Box("Divider", page.Colors.Line);
        new Area(divider.Node, page.Colors).Sized(-1, 1);
        screen.dividerTemplate = divider.Node;
    }

    protected override void OnScreenInitialized()
    {
        base.OnScreenInitialized();
        CloseButton.onClick.Add(() => Logic.Close().Forget());
        BackButton.onClick.Add(() => Logic.Back().Forget());
    }
}

public sealed class PerformanceStat : Component
{
    [Authored] public Text labelText = null!;
    [Authored] public Text valueText = null!;

    /// <summary>
    /// The invariant culture keeps the decimal point the same whatever the device's language: 0.25
    /// becomes "0.250 s".
    /// </summary>
    public void Set(string label, double seconds) =>
        (labelText.Content, valueText.Content) = (label, string.Format(CultureInfo.InvariantCulture, "{0:0.000} s", seconds));
}

public sealed partial class AppPerformanceBehaviour(AppPerformanceScreen screen, IScreenService screens, AppPerformanceStats stats,
    DevToolsButtonController? menu = null) : BehaviourBase(screen)
{
    public override void OnPreEnteringScreen(Screen? fromScreen)
    {
        base.OnPreEnteringScreen(fromScreen);
        // The public constants of the class serve as the list of names, so a new constant turns up
        // here by itself. Each public constant there must be a string, or the cast throws.
        var names = typeof(AppPerformanceStats).GetFields().Where(field => field.IsLiteral).Select(field => (string)field.GetRawConstantValue()!);
        foreach (var name in names)
        {
            // Steps that have no result are left out, without a divider of their own.
            if (!stats.TryGetResult(name, out var duration)) continue;
            // A divider goes before each row but the first, so three results give five children.
            if (screen.content.Children.Count > 0) screen.dividerTemplate.Copy(screen.content);
            screen.performanceStatTemplate.Node.Copy(screen.content, name: "Stat")
                .Get<PerformanceStat>()!.Set(WordStart().Replace(name, "$1 $2"), duration.TotalSeconds);
        }
    }

    public override void OnPostLeavingScreen(Screen? toScreen)
    {
        base.OnPostLeavingScreen(toScreen);
        // Iterates over a copy, since destroying a row may change the list of children.
        foreach (var row in screen.content.Children.ToArray()) row.Destroy();
    }

    public Task Close() => screens.TransitionTo<AvatarScreen>(TransitionType.None, leaving: TransitionType.SlideUp);

    /// <summary>To where the developer menu was opened, with the menu over it.</summary>
    public async Task Back()
    {
        await screens.GoBack(TransitionType.None, TransitionType.SlideRight);
        // Waits for the transition first, so the menu opens over the screen that was returned to.
        // Without a controller, this only goes back.
        menu?.OpenDevTools();
    }

    /// <summary>
    /// Puts a space before a capital unless a space or "&gt;" precedes it, so a rich text tag stays
    /// attached to its word: "LoadScene" becomes "Load Scene", and "&lt;b&gt;Load" stays. Matches
    /// don't overlap, so "ABCD" becomes "A BC D".
    /// </summary>
    [GeneratedRegex("([^ >])([A-Z])")]
    private static partial Regex WordStart();
}
