/*
 * Builds one scrolling list with a sideways row of six painted cards at its top and a row for each
 * person below. The whole content is made once in Build, with colours worked out from the position
 * of each item, and the scrolling itself is left to the list and the row.
 */
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>A long list to drag and fling; it gives way at its ends. A row of cards moves sideways within it.</summary>
public sealed class ScrollingScene : GalleryScene
{
    /// <summary>
    /// The name is also the name of the row's node, and its first letter stands in for a face, so
    /// it must not be empty.
    /// </summary>
    private static readonly (string Name, string Words)[] people =
    [
        ("Amara", "new jacket, who dares?"), ("Bo", "is designing boots"), ("Chidi", "shared three looks"), ("Dalia", "painted a sunset shirt"),
        ("Emil", "is here for the hats"), ("Fen", "all green, all week"), ("Gita", "made her first pattern"), ("Hugo", "thrifted a coat"),
        ("Ines", "silver on silver"), ("Jun", "short hair since today"), ("Kaja", "wool season"), ("Luca", "two left shoes"),
        ("Mina", "is dancing again"), ("Noor", "stripes for ever"), ("Otis", "new here, hello!"),
    ];

    public override void Build(Canvas canvas)
    {
        var colors = StyleSheet.Light;
        var page = Area.Page(canvas.Node, colors, 16);
        page.Label("Title", "People", StyleSheet.Headline);
        var list = page.Scroll("People", 0, new(0, 0, 0, StyleSheet.BottomInset));
        // Negative padding lets the mask reach beyond the list, by the page's margin at the sides
        // and by the inset at the bottom, so that content is not cut off there. The same inset is
        // given to the list above as room after the last row.
        list.Node.GetAbove<RectMask>()!.Padding = new(-StyleSheet.Margin, 0, -StyleSheet.Margin, -StyleSheet.BottomInset);

        var row = list.ScrollRow("Cards", 12, 168);
        for (var i = 0; i < 6; i++)
        {
            var card = row.Free($"Card{i}", 132, 148);
            // The remainder brings the hue back into the range from 0 to 1: card 0 has 0.62, card
            // 4 has 0.94, and card 5 would have 1.02 and gets 0.02.
            var hue = (0.62f + i * 0.08f) % 1;
            // Painted at twice the size of the card, 264 by 296 for 132 by 148, to stay sharp on
            // dense screens.
            var picture = Landscape.Paint(264, 296, Color.FromHsv(hue, 0.5f, 0.95f),
                Color.FromHsv((hue + 0.15f) % 1, 0.25f, 1), Color.FromHsv((hue + 0.08f) % 1, 0.6f, 0.9f), i);
            card.Node.Add<RawImage>(set => (set.Texture, set.CornerRadius) = (picture, StyleSheet.CardCorner));
        }

        foreach (var (at, (name, words)) in people.Index())
        {
            var person = list.Row(name, 12, new(0, -10, 0, 0)).Sized(-1, 68);
            var face = person.Free("Face", 48, 48);
            // Steps of 0.37 keep neighbours apart in colour: 0, 0.37, 0.74, then 1.11, which
            // becomes 0.11. A corner of 24 is half of the 48 wide face and makes it round.
            face.Node.Add<Panel>(set => (set.Color, set.CornerRadius) = (Color.FromHsv(at * 0.37f % 1, 0.32f, 0.98f), 24));
            face.Label("Letter", name[..1], StyleSheet.Title, align: HorizontalAlign.Center).Rect.Fill();
            var lines = person.Column("Lines", 2).Stretched();
            lines.Label("Name", name, StyleSheet.Strong);
            lines.Label("Words", words, StyleSheet.Small, colors.SecondText);
            person.IconButton("Follow", "add", colors.AccentText);
        }
    }
}
