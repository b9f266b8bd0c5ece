/*
 * Builds a horizontal list of three toggles of which at most one is selected, and a label that
 * shows the log. The list, the template and the toggle group are made first, because
 * ToggleGroupDemo takes the latter two and starts the group as soon as it is created. Its log
 * messages are what the steps look for.
 */
using Moxaris.Developer.Tools;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.UI.ToggleGroupDemo;
using ToggleGroup = Moxaris.UI.WheelPanelComponents.ToggleGroup;

namespace Moxaris.Gallery.Demos.Lists;

/// <summary>One of several words, or none.</summary>
public sealed class TogglesScene : GalleryScene
{
    /// <summary>
    /// Shared by the list and the template, which have to agree.
    /// </summary>
    private const int Width = 110;

    public override string Steps => """
        see Toggles Morning
        tap Toggle
        see Log selected Evening
        tap Toggle
        see Log selected nothing
        """;

    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light);
        page.Label("Title", "Toggles", StyleSheet.Headline);
        var bar = page.Free("Toggles").Sized(-1, StyleSheet.Touch);
        var list = bar.Collection<UI.GridLayout>("List", Width,
            set => (set.ScrollAxis, set.Spacing, set.ChildAlignment) = (ScrollAxis.Horizontal, new(StyleSheet.Gap), ChildAlignment.MiddleLeft));
        list.RectTransform.Fill();
        var template = Toggle(bar);
        // AllowUnselection lets a second tap clear the choice, as the last step expects.
        var group = bar.Node.Add<ToggleGroup>(set => (set.CollectionView, set.AllowUnselection) = (list, true));
        var log = page.Label("Log", "", StyleSheet.Body, page.Colors.SecondText, HorizontalAlign.Center);
        log.Node.Add<ConsoleLogsDisplay>(set => set.logText = log);
        bar.Node.Add<ToggleGroupDemo>(set => (set.ToggleGroup, set.Template, set.Texts) = (group, template, ["Morning", "Noon", "Evening"]));
    }

    private static TextToggleView Toggle(Area area)
    {
        var cell = area.Free("Toggle", Width, StyleSheet.Touch);
        // The template is only a model for the toggles and stays hidden itself.
        cell.Node.IsActive = false;
        cell.Box("Ground", area.Colors.Raised, StyleSheet.Touch / 2).Rect.Fill();
        var selected = cell.Box("Selected", area.Colors.Tint, StyleSheet.Touch / 2);
        selected.Rect.Fill();
        var text = cell.Label("Text", "", StyleSheet.Strong, align: HorizontalAlign.Center);
        text.Rect.Fill();
        var button = cell.Node.Add<Button>();
        // The parts are handed over here because TextToggleView writes to the text and switches
        // the selected box on and off.
        return cell.Node.Add<TextToggleView>(set => (set.Button, set._text, set._selectedBackground) = (button, text, selected));
    }
}
