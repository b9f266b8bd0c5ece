/*
 * Checks how texts are measured, wrapped and searched: sizes, line counts, links, carets and
 * boxes. Make builds a text of a given width, and the tests read the results straight away without
 * running a frame, so reading them must bring the layout up to date. Positions in a text are
 * indices in UTF-16 units into what is readable, without the marks.
 */
using System.Diagnostics;
using System.Numerics;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Tests.Text;

using Text = Engine.Text.Text;

public class TextTests : EngineTest
{
    [Fact]
    public void Sizes_are_known_right_after_a_change()
    {
        var text = Make("Hello", 300);
        var (width, height) = (text.PreferredWidth, text.PreferredHeight);
        Assert.InRange(width, 30, 50);
        Assert.Equal(21, height);
        text.Content = "Hello, this is a good deal longer and wraps";
        // The preferred width is that of the text on a single line, so it exceeds the 300 at which
        // the text wraps.
        Assert.True(text.PreferredWidth > 300);
        Assert.Equal(2, text.LineCount);
        text.MaxLines = 1;
        Assert.Equal(1, text.LineCount);
    }

    [Fact]
    public void Marks_style_the_text_and_links_are_found_under_a_point()
    {
        var text = Make("Read the <link=terms><b>Terms</b></link> 👍 < now", 300);
        text.IsRich = true;
        text.Align = HorizontalAlign.Left;
        // Only the marks disappear. The lone "<" begins none and stays.
        Assert.Equal("Read the Terms 👍 < now", text.ReadableText);
        var terms = text.CaretAt("Read the T".Length).Position;
        // The caret stands at the left edge of the "e", so the point is moved a little into the
        // letter.
        Assert.Equal("terms", text.LinkAt(terms + new Vector2(3, 8)));
        Assert.Null(text.LinkAt(text.CaretAt(2).Position + new Vector2(3, 8)));
    }

    [Fact]
    public void Places_between_characters_are_found_both_ways()
    {
        var text = Make("a👍bc", 300);
        // Index 2 is left out because it lies inside the emoji, which takes up the two units 1 and
        // 2. Index 5 is the end of the text.
        foreach (var character in (int[])[0, 1, 3, 4, 5])
            Assert.Equal(character, text.CharacterAt(text.CaretAt(character).Position + new Vector2(0.1f, 5)));
    }

    [Fact]
    public void A_part_of_a_text_that_is_read_both_ways_is_where_its_letters_are()
    {
        var text = Make("a<link=part>b אב</link>גד cd", 300);
        text.IsRich = true;
        // The link covers the indices 1 to 4, the end 5 being excluded. The Hebrew letters run
        // from right to left, so "גד" stands between the "b " and the linked letters, and the part
        // needs separate boxes.
        var (boxes, first) = (text.BoxesOf(1, 5).ToList(), text.CaretAt(0).Position);
        // Goes along the line unit by unit, so that both a gap in the boxes and one that reaches
        // too far are noticed.
        for (var x = 0.5f; x < text.LaidOutWidth; x++)
        {
            var point = first + new Vector2(x, 8);
            Assert.Equal(text.LinkAt(point) != null, boxes.Exists(box => box.Contains(point)));
        }
    }

    /// <summary>Letters have a black heart and digits of their own.</summary>
    [Theory]
    [InlineData("❤️")]
    [InlineData("❤️‍🔥")]
    [InlineData("1️⃣")]
    public void An_emoji_is_one_picture(string emoji) => Assert.Equal(Make("a👍b", 300).PreferredWidth, Make($"a{emoji}b", 300).PreferredWidth);

    [Fact]
    public void Centred_lines_are_about_equally_long()
    {
        var text = Make("Share your looks, follow friends and find new ideas.", 374);
        text.Align = HorizontalAlign.Center;
        Assert.Equal(2, text.LineCount);
        // Filled greedily, the first line could be nearly 374 wide. The limits hold only if the
        // words are shared out evenly, and since x is counted from the middle, each line reaches
        // about 100 to either side.
        Assert.InRange(text.LaidOutWidth, 180, 240);
        var (first, last) = (text.CaretAt(0).Position.X, text.CaretAt(text.Content.Length).Position.X);
        Assert.InRange(first, -120, -80);
        Assert.InRange(last, 80, 120);
        // A word stays whole, and has the room that it needs.
        text.Content = "An internationalization-of-everything of it";
        // Index 3 is the start of the long word and 20 is inside it, so equal heights mean that it
        // was not broken.
        Assert.Equal(text.CaretAt(3).Position.Y, text.CaretAt(20).Position.Y);
    }

    [Fact]
    public void A_text_longer_than_anybody_reads_is_set_only_as_far_as_it_shows()
    {
        // 60,000 characters that change their script at each step. The first 300 more than fill
        // the one visible line, so both texts must look equally wide.
        var endless = string.Concat(Enumerable.Repeat("aж漢", 20_000));
        var (text, shorter) = (Make(endless, 300), Make(endless[..300], 300));
        text.MaxLines = shorter.MaxLines = 1;
        // As a whole it takes minutes.
        var begun = Stopwatch.GetTimestamp();
        Assert.Equal(shorter.LaidOutWidth, text.LaidOutWidth);
        // The preferred width still has to count more than those 300 characters.
        Assert.True(text.PreferredWidth > shorter.PreferredWidth);
        Assert.InRange(Stopwatch.GetElapsedTime(begun).TotalSeconds, 0, 20);
    }

    [Fact]
    public void Numbers_line_up()
    {
        float Width(string content, bool isTabular)
        {
            var text = Make(content, 300);
            text.IsTabular = isTabular;
            return text.LaidOutWidth;
        }
        // A 1 is normally narrower than an 8. With tabular digits both contents take the same
        // room, up to the tolerance of 0.5.
        Assert.NotEqual(Width("1,711 likes", false), Width("8,888 likes", false), 0.5f);
        Assert.Equal(Width("1,711 likes", true), Width("8,888 likes", true), 0.5f);
    }

    /// <summary>
    /// The width of the box is where lines wrap. It is set after the content, so the layout must
    /// also follow a change of the rect.
    /// </summary>
    private static Text Make(string content, float width)
    {
        var text = new Node("text").Add<Text>(set => set.Content = content);
        text.Rect.SizeDelta = new(width, 100);
        return text;
    }
}
