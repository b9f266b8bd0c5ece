/*
 * Lays out the common controls on one light page: a form, a card of settings, a check box, icon
 * buttons and a group of buttons. Build only creates them and gives some a starting value; no
 * handlers are added here. The steps then press and type, and check what the fields show.
 */
using Moxaris.Engine.Ui;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>Buttons, fields, switches and sliders in the app's look.</summary>
public sealed class ControlsScene : GalleryScene
{
    /// <summary>
    /// Names here must match the node names given in Build. Typing 555, going one to the left and
    /// typing 1 puts it before the last 5, hence 5515.
    /// </summary>
    public override string Steps => """
        tap Language
        step 0.3
        fingers
        tap Français
        see Language Français
        tap FilledField
        key End
        type is here
        see FilledField Robin 🎨is here
        key Backspace
        see FilledField Robin 🎨is her
        tap EmptyField
        type 555
        see EmptyField 555
        key Left
        type 1
        see EmptyField 5515
        tap Haptics/Switch
        tap Next
        """;

    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, 16);
        page.Label("Title", "Make it yours", StyleSheet.Headline);
        page.Label("Intro", "Everything here can be pressed, dragged or written in.", StyleSheet.Body, StyleSheet.Light.SecondText);

        var form = page.Column("Form", 12);
        form.Field("EmptyField", "Phone number");
        form.Field("FilledField", "Name").Value = "Robin 🎨";
        form.Choice("Language", "English", "Español", "Français", "日本語").SetSilently(1);

        var card = page.Card("Settings", 4);
        Setting("Notifications", "notifications").IsOn = true;
        card.Divider();
        Setting("Haptics", "mobile_vibrate");
        card.Divider();
        card.Slider("Volume").Value = 0.6f;

        var agree = page.Row("Agree", 12);
        agree.CheckBox("Agreed").IsOn = true;
        agree.Label("AgreeText", "I agree to the terms", StyleSheet.Body);

        var icons = page.Row("Icons", 10, new(-10, 0, 0, 0));
        foreach (var symbol in (string[])["favorite", "favorite-fill", "apparel", "palette", "photo_camera", "share", "settings"])
            icons.IconButton(symbol, symbol);

        page.Push();
        var buttons = page.Column("Buttons", 12);
        buttons.MainButton("Next", "Next");
        var others = buttons.Row("Others", 12);
        new Area(others.SecondButton("Later", "Maybe later").Node, StyleSheet.Light).Stretched();
        var off = others.MainButton("Off", "Not yet");
        new Area(off.Node, StyleSheet.Light).Stretched();
        // Stays visible in its half of the row, but can't be pressed.
        off.Interactable = false;
        buttons.TextButton("Help", "Trouble signing in?");

        // Adds a row to the card, so the order of calls, with the dividers between them, is the
        // order on the page. Both switches are named Switch; the row's name tells them apart, as
        // in Haptics/Switch.
        Toggle Setting(string name, string symbol)
        {
            var row = card.Row(name, 12);
            row.Icon("Icon", symbol);
            row.Label("Label", name, StyleSheet.Body);
            row.Push();
            return row.Switch("Switch");
        }
    }
}
