using Moxaris.Engine.Text;

namespace Moxaris.UI.Widgets;

/// <summary>Stands where something was to be seen, when there is nothing or it could not be loaded: a picture, a sentence and one way on.</summary>
public sealed class StandIn : Component
{
    internal const string FailureSymbol = "cloud_off";

    [Authored] public Icon Picture = null!;
    [Authored] public Text Words = null!;
    [Authored] public MoxarisButton WayOn = null!;
    [Authored] public string NothingSymbol = "";

    /// <summary>For one that stands for both: only a failure can be tried again. Without words it goes.</summary>
    public void Say(string text, bool hasFailed)
    {
        (Words.Content, Picture.Symbol) = (text, hasFailed ? FailureSymbol : NothingSymbol);
        (Node.IsActive, WayOn.Node.IsActive) = (text.Length > 0, hasFailed);
    }

    /// <summary>Over the middle of what it was added to, in place of a turn in its column.</summary>
    public StandIn InTheMiddle()
    {
        Node.GetOrAdd<LayoutElement>().IsIgnored = true;
        Node.Rect!.Fill();
        return this;
    }
}

/// <summary>Adds to templates what is said in place of a list, or by a whole screen.</summary>
public static class StandInTemplates
{
    private const float DiscSize = 72, ButtonWidth = 184;
    private const int Beside = 2 * StyleSheet.Margin;
    private static readonly (string Name, string Label) again = ("Again", "Try again");

    /// <summary>There is nothing yet. Hidden at first.</summary>
    public static StandIn Nothing(this Area area, string name, string symbol, string text, (string Name, string Label)? wayOn = null)
    {
        var whole = area.Column(name, 16, new(Beside, Beside, StyleSheet.GroupGap, StyleSheet.GroupGap), ChildAlignment.MiddleCenter);
        var picture = whole.Disc(symbol, DiscSize);
        var words = whole.Label("Text", text, StyleSheet.Body, area.Colors.SecondText, HorizontalAlign.Center);
        var (buttonName, label) = wayOn ?? again;
        var style = ButtonStyle.Of(area.Colors, ButtonTone.Second);
        var button = whole.Row("WayOn", alignment: ChildAlignment.MiddleCenter).AnimatedButton(buttonName, ButtonWidth, StyleSheet.Touch, group =>
        {
            group.Box("Fill", style.Face, StyleSheet.Touch / 2).Rect.Fill();
            group.Label("Label", label, StyleSheet.Strong, style.Ink, HorizontalAlign.Center).Rect.Fill();
        });
        if (label == again.Label) button.Node.Add<TriesItself>();
        (whole.Node.IsActive, button.Node.IsActive) = (false, wayOn != null);
        return whole.Node.Add<StandIn>(set => (set.Picture, set.Words, set.WayOn, set.NothingSymbol) = (picture, words, button, symbol));
    }

    /// <summary>It could not be loaded, and can be tried again. Hidden at first.</summary>
    public static StandIn Failure(this Area area, string text) => area.Nothing("Failure", StandIn.FailureSymbol, text, again);

    /// <summary>The same in few words beside it, where there is no room for more.</summary>
    public static MoxarisButton AgainButton(this Area area, string name = "Again")
    {
        var button = area.TextButton(name, again.Label);
        button.Node.Add<TriesItself>();
        return button;
    }

    /// <summary>A line above what is there all the same, to be hidden while nothing is wrong. Its button offers another try.</summary>
    public static MoxarisButton FailureLine(this Area area, string name, string text)
    {
        const float Width = 88;
        var line = area.Row(name, 12).Sized(-1, StyleSheet.Touch);
        new Area(line.Label("Text", text, StyleSheet.Small, line.Colors.Bad).Node, line.Colors).Stretched();
        var button = line.AgainButton();
        new Area(button.Node, line.Colors).Sized(Width, StyleSheet.Touch);
        return button;
    }

    /// <summary>The one thing that a screen has to say, in the middle of the room that its buttons leave.</summary>
    public static (Text Title, Text Words) Announcement(this Area page, string symbol, string title, string text)
    {
        var whole = page.Column("Announcement", StyleSheet.Gap, new(StyleSheet.Margin, StyleSheet.Margin, 0, 0), ChildAlignment.MiddleCenter).Stretched();
        whole.Disc(symbol, 1.5f * DiscSize);
        whole.Gap(StyleSheet.Gap);
        return (whole.Label("Title", title, StyleSheet.Headline, align: HorizontalAlign.Center),
            whole.Label("Text", text, StyleSheet.Body, page.Colors.SecondText, HorizontalAlign.Center));
    }

    private static Icon Disc(this Area area, string symbol, float size)
    {
        var disc = area.Row("Picture", alignment: ChildAlignment.MiddleCenter).Free("Disc", size, size);
        disc.Node.Add<Panel>(set => (set.Color, set.CornerRadius, set.IsHitTarget) = (area.Colors.Tint, size / 2, false));
        return disc.Icon("Icon", symbol, area.Colors.AccentText, size / 2);
    }
}
