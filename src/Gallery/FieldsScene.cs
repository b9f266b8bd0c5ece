/*
 * Shows four text fields and a card that repeats what was copied. The local Field builds each one
 * with its title above it, and Select then activates the name field and marks its text.
 */
using Moxaris.Engine.Device;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>Fields that write in any script, filter what comes in, and share their text over the clipboard.</summary>
public sealed class FieldsScene : GalleryScene
{
    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, 20);
        page.Label("Title", "Write it your way", StyleSheet.Headline);

        var name = Field("Name", "What friends call you", "Robin 🎨 Sommer");
        Field("Motto", "A line about you", "كل يوم إطلالة جديدة");
        // The filter gives null to drop a character, so typing "ab1c" leaves "ABC". At most eight
        // characters fit.
        var tag = Field("Tag", "Letters only, in capitals", "");
        (tag.CharacterLimit, tag.Filter) = (8, (_, _, character) => char.IsLetter(character) ? char.ToUpperInvariant(character) : null);
        Field("Story", "", "A long line moves along with the caret, so that what is being written stays in sight");

        var card = page.Card("Clipboard", 4);
        card.Label("ClipboardTitle", "On the clipboard", StyleSheet.Caption, card.Colors.SecondText);
        var clipboard = card.Label("ClipboardText", "Copy something", StyleSheet.Body);
        clipboard.MaxLines = 1;
        page.Push();
        // The name goes to the clipboard and the label in one assignment; the label gets the name
        // itself, not what the clipboard reads back.
        page.MainButton("Copy", "Copy the name").Clicked.Add(() => clipboard.Content = Clipboard.Text = name.Value);
        Select(name);

        InputField Field(string title, string hint, string value)
        {
            var group = page.Column(title + "Group", 6);
            group.Label("Title", title, StyleSheet.Small, group.Colors.SecondText);
            var field = group.Field(title, hint);
            field.Value = value;
            return field;
        }
    }

    /// <summary>
    /// Nobody waits for this, so Build returns while the selection is still to come. The two frames
    /// let the activation take effect before the text is selected.
    /// </summary>
    private static async void Select(InputField field)
    {
        field.Activate();
        await Waits.Frames(2);
        field.SelectAll();
    }
}
