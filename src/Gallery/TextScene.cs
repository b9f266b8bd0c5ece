/*
 * Fills a page with labels that put text layout to work: wrapping, rich markup with links, several
 * scripts, aligned numbers and a shortened paragraph. Build does it all in one pass with fixed
 * strings and loads nothing.
 */
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>Wrapping, links, numbers, scripts of the world, emoji.</summary>
public sealed class TextScene : GalleryScene
{
    /// <summary>
    /// The digits differ on purpose of the column: 1711 has narrow ones, 8888 wide ones, and 980 is
    /// shorter and has no thousands separator.
    /// </summary>
    private static readonly (string Name, int Count)[] places = [("Lisbon", 1711), ("Nairobi", 980), ("Osaka", 8888)];

    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light);
        page.Label("Title", "Words that feel at home", StyleSheet.Headline);
        page.Label("Intro", "Long lines break where a reader would pause, and letters stand on the real pixels of the screen. They stay sharp at any size.",
            StyleSheet.Body, StyleSheet.Light.SecondText);

        var terms = page.Label("Terms",
            "By going on you agree to our <link=terms><color=#6C3BFF><b>Terms of use</b></color></link> and the "
                + "<link=privacy><color=#6C3BFF><b>Privacy notes</b></color></link>.",
            StyleSheet.Body);
        // Without this the tags in the string would count as plain text, and the two links would
        // not be there.
        terms.IsRich = true;

        var greetings = page.Card("Greetings", 10);
        // The samples mix writing directions, and some emoji consist of several code points joined
        // into one sign, so the strings must stay whole when they are edited or split.
        foreach (var (name, words) in new[]
                 {
                     ("Arabic", "مرحبًا بك، اختر إطلالتك"), ("Chinese", "你好，今天想穿什么？"), ("Japanese", "きょうの服をえらぼう"),
                     ("Mixed", "Привет · Γειά σου · שלום · สวัสดี · नमस्ते"), ("Emoji", "Party time 🎉 👗 👟 😀 💜 👩🏽‍🎤 🏳️‍🌈"),
                 })
            greetings.Label(name, words, StyleSheet.Body);

        var numbers = page.Column("Numbers", 4);
        foreach (var (name, count) in places)
        {
            var row = numbers.Row(name);
            row.Label("Place", name, StyleSheet.Body);
            row.Push();
            // "N0" groups the thousands and drops decimals by the current culture: 1711 becomes
            // "1,711" in English. Equal digit widths and right alignment let the digits of the
            // rows stand below each other.
            var number = row.Label("Count", count.ToString("N0"), StyleSheet.Strong, align: HorizontalAlign.Right);
            number.IsTabular = true;
        }

        var cut = page.Label("Short",
            "What does not fit into the lines that it has ends in three dots, so that nobody wonders whether there is more to come in this long story",
            StyleSheet.Small, StyleSheet.Light.SecondText);
        // The text is longer than two lines on this page, which is what makes the three dots
        // appear.
        cut.MaxLines = 2;
    }
}
