/*
 * Lays the whole style sheet out on one light page, from palettes and accents through type and
 * corners to icons and the main button. Values are read from StyleSheet as the page is built, so a
 * change there shows here without a change to this scene. ShowPalette draws one palette as a card,
 * and Tile draws one shape with its name. A new colour, text style or corner has to be added to
 * its list by hand to be seen.
 */
using Moxaris.Engine.Maths;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>All that the look is made of: colours, type, corners, depth.</summary>
public sealed class StyleSheetScene : GalleryScene
{
    public override void Build(Canvas canvas)
    {
        var (light, dark) = (StyleSheet.Light, StyleSheet.Dark);
        var page = Area.Page(canvas.Node, light);
        page.Label("Title", "The look", StyleSheet.Headline);

        var screens = page.Row("Screens", 14).Sized(-1, 168);
        ShowPalette(screens, "Light", light);
        ShowPalette(screens, "Dark", dark);

        var accents = page.Row("Accents");
        // The names are used as node names too, so they have to differ within a row.
        foreach (var (name, color) in new[]
                 {
                     ("Accent", light.Accent), ("Pressed", light.AccentPressed), ("Pink", light.Pink),
                     ("Good", light.Good), ("Warning", light.Warning), ("Bad", light.Bad),
                 })
        {
            var swatch = accents.Column(name, 6).Sized(0).Stretched();
            new Area(swatch.Box("Color", color, StyleSheet.SmallCorner).Node, light).Sized(-1, StyleSheet.Touch);
            swatch.Label("Name", name, StyleSheet.Caption, light.SecondText, HorizontalAlign.Center);
        }

        var type = page.Column("Type", 6);
        foreach (var (name, style) in new[]
                 {
                     ("Hero", StyleSheet.Hero), ("Headline", StyleSheet.Headline), ("Title", StyleSheet.Title), ("Strong", StyleSheet.Strong),
                     ("Body", StyleSheet.Body), ("Small", StyleSheet.Small), ("Caption", StyleSheet.Caption),
                 })
        {
            var row = type.Row(name);
            row.Label("Sample", name, style);
            row.Push();
            // Written from the style itself, so the label can't fall out of step with the sample
            // beside it.
            row.Label("Size", $"{style.Size} · {style.Weight}", StyleSheet.Caption, light.SecondText);
        }

        var corners = page.Row("Corners", 14);
        // The names of the first two are plain text and don't follow the constants. A changed
        // corner needs its name changed as well.
        foreach (var (name, corner) in new[] { ("12", StyleSheet.SmallCorner), ("20", StyleSheet.CardCorner), ("Round", StyleSheet.Touch) })
            Tile(corners, name, light.Tint, corner, null);
        Tile(corners, "Floats", light.Floating, StyleSheet.CardCorner, StyleSheet.Shadow);

        var icons = page.Row("Icons");
        foreach (var symbol in new[] { "home", "search", "apparel", "favorite", "chat_bubble", "photo_camera", "palette", "account_circle" })
        {
            // A spacer goes before each icon but the first, so eight icons get seven of them and
            // the row reaches both edges.
            if (icons.Node.Children.Count > 0) icons.Push();
            icons.Icon(symbol, symbol);
        }
        // The spacer takes up the height that is left and sends the button to the lower end of the
        // page.
        page.Push().MainButton("Main", "The one thing to do");

        // A null shadow means a flat tile, and the shadow also decides the colour of the text: the
        // accent on a flat tile, the second text colour on one that floats.
        void Tile(Area row, string name, Color color, float corner, PanelShadow? shadow)
        {
            var tile = row.Free(name).Sized(-1, 64).Stretched();
            tile.Box("Shape", color, corner, shadow).Rect.Fill();
            tile.Label("Name", name, StyleSheet.Caption, shadow == null ? light.Accent : light.SecondText, HorizontalAlign.Center).Rect.Fill();
        }
    }

    /// <summary>
    /// Shows one palette on a card of its own background, so that each colour is judged against the
    /// ground it is meant for.
    /// </summary>
    private static void ShowPalette(Area row, string name, Palette colors)
    {
        // Wraps the column's node in a new area with the given palette. The row belongs to the
        // light page, and without this the dark card's title, which names no colour, would take
        // the light one's.
        var card = new Area(row.Column(name, StyleSheet.Gap, new(16)).Stretched().Node, colors);
        card.Node.Add<Panel>(set =>
        {
            (set.Color, set.CornerRadius) = (colors.Background, StyleSheet.CardCorner);
            (set.BorderWidth, set.BorderColor) = (1, colors.Line);
        });
        card.Label("Name", name, StyleSheet.Title);
        card.Label("Second", "Second text", StyleSheet.Small, colors.SecondText);
        card.Label("Disabled", "Disabled", StyleSheet.Small, colors.Disabled);
        card.Push();
        var swatches = card.Row("Swatches", 6);
        // A corner of 15 on a side of 30 makes the swatches round. The two numbers have to change
        // together.
        foreach (var (part, color) in new[] { ("Raised", colors.Raised), ("Line", colors.Line), ("Tint", colors.Tint), ("Accent", colors.Accent) })
            new Area(swatches.Box(part, color, 15).Node, colors).Sized(30, 30);
    }
}
