using System.Globalization;
using System.Numerics;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>Parts that several screens have.</summary>
internal static class ScreenParts
{
    private const int Beyond = (int)(StyleSheet.Touch - StyleSheet.IconSize) / 2;

    /// <summary>The cross of a screen whose editor, which has its own, is still on its way or can't be had.</summary>
    public static MoxarisButton WayOut(this Area screen)
    {
        var cross = screen.IconButton("Back", "close");
        cross.Node.Rect!.Pin(Vector2.UnitY, new(StyleSheet.Margin - Beyond, -StyleSheet.TopInset));
        cross.Node.Rect.SizeDelta = new(StyleSheet.Touch);
        return cross;
    }

    public static ToastMessage FloatingToast(this Area screen) => screen.AboveTheBar("Toasts").Toast("Toast");

    /// <summary>How much of a field is used, such as "05/20".</summary>
    public static string LengthText(string text, int most) => string.Create(CultureInfo.InvariantCulture, $"{text.Length:00}/{most}");

    public static MoxarisButton BackButton(this Area page, string name, string symbol = "arrow_back") => page.TopRow(name + "Row").IconButton(name, symbol);

    /// <summary>A row of buttons above the title. Their icons stand at the margins, what one can touch reaches beyond.</summary>
    public static Area TopRow(this Area page, string name) => page.Row(name, padding: new(-Beyond, -Beyond, 0, 0)).Sized(-1, StyleSheet.Touch);

    /// <summary>The title of a screen, with room for buttons at its right.</summary>
    public static Area TitleRow(this Area page, string title)
    {
        var row = page.Row("Header", padding: new(0, -Beyond, 0, 0)).Sized(-1, StyleSheet.Touch);
        new Area(row.Label("Title", title, StyleSheet.Headline).Node, page.Colors).Stretched();
        return row;
    }

    /// <summary>Somebody's face in a circle, which also stands there while there is no picture.</summary>
    public static Image Portrait(this Area place, string name, float size)
    {
        var portrait = place.Free(name, size, size);
        portrait.Box("Ground", place.Colors.Raised, size / 2).Rect.Fill();
        portrait.Icon("Nobody", "account_circle", place.Colors.Disabled, size / 2);
        var face = portrait.Free("Face").Node
            .Add<Image>(set => (set.Fit, set.CornerRadius, set.IsHitTarget, set.Enabled) = (PictureFit.Cover, size / 2, false, false));
        face.Rect.Fill();
        return face;
    }

    /// <summary>A red frame around a field whose content is wrong. Hidden until it is.</summary>
    public static Panel ErrorFrame(this Area field)
    {
        var frame = field.Box("ErrorFrame", Color.Clear, StyleSheet.SmallCorner);
        frame.Rect.Fill();
        (frame.BorderWidth, frame.BorderColor, frame.IsHitTarget, frame.Node.IsActive) = (StyleSheet.FocusWidth, field.Colors.Bad, false, false);
        return frame;
    }

    /// <summary>The terms in short, their links, and the box to tick.</summary>
    public static (Toggle Accept, Button Terms, Button Privacy) Agreements(this Area page)
    {
        page.Label("Title", "Before we start", StyleSheet.Headline);
        page.Label("Text", "Be kind, be you, and know what we do with your data. Please read both pages.", StyleSheet.Body, page.Colors.SecondText);
        page.Gap(StyleSheet.GroupGap);
        var terms = Link("Terms", "Terms of service");
        var privacy = Link("Privacy", "Privacy policy");
        page.Gap(StyleSheet.Gap);
        var accept = page.Row("Accept", 12).Sized(-1, 56);
        accept.Node.Add<Image>(image => image.Color = Color.Clear);
        var box = accept.CheckBox("Box");
        accept.Label("Text", "I have read and accept both.", StyleSheet.Body);
        var row = accept.Node.Add<Button>(button => button.PressedScale = 1).PassedOver();
        row.Clicked.Bind(box, toggle => toggle.IsOn = !toggle.IsOn);
        return (box, terms, privacy);

        Button Link(string name, string label)
        {
            var link = page.Row(name, 12, new(16, 16, 0, 0)).Sized(-1, 56);
            link.Node.Add<Panel>(panel => (panel.Color, panel.CornerRadius) = (page.Colors.Raised, StyleSheet.CardCorner));
            link.Label("Text", label, StyleSheet.Strong);
            link.Push().Icon("Icon", "open_in_new");
            return link.Node.Add<Button>();
        }
    }
}
