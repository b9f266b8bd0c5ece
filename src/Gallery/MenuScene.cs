/*
 * Lays out a card with a dots button, a hint and a settings gear, and places a menu over them. The
 * menu opens once at the end of Build and again whenever the dots are pressed. Its two events, an
 * item pressed or the menu dismissed, both write their outcome to the same answer label.
 */
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.Screens;
using Moxaris.UI;
using Moxaris.UI.Widgets;

namespace Moxaris.Gallery;

/// <summary>A menu over a card, a hint that explains itself, and a gear that opens options.</summary>
public sealed class MenuScene : GalleryScene
{
    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, 16);
        page.Label("Title", "More to do", StyleSheet.Headline);
        var answer = page.Label("Answer", "Press the dots.", StyleSheet.Body, StyleSheet.Light.SecondText);
        var card = page.Card("Card").Row("Row", 8, new(0, -10, 0, 0)).Sized(-1, StyleSheet.Touch);
        card.Label("Name", "Summer look", StyleSheet.Strong);
        card.Push();
        var more = card.IconButton("More", "more_horiz");

        page.Gap(130);
        var note = page.Row("Note", 8).Sized(-1, StyleSheet.Touch);
        note.Push();
        note.Hint("Hint", "Only you can see this look");

        SettingsMenuButton.Make(page.Row("Settings").Sized(-1, StyleSheet.Touch), "Gear", "My account", "Notifications", "Log out");

        // Must keep the order of the items given to page.Menu, because the event reports only an
        // index: 1 gives "You chose Share."
        string[] titles = ["Edit", "Share", "Delete"];
        var menu = page.Menu("Menu", new("Edit", Icon.ToSprite("edit")), new("Share", Icon.ToSprite("share")), new("Delete", Icon.ToSprite("delete")));
        menu.Node.Rect!.AnchoredPosition = new(70, 160);
        menu.MenuItemPressed += index => answer.Content = $"You chose {titles[index]}.";
        menu.MenuDismissed += () => answer.Content = "You left the menu.";
        more.onClick.Add(() => menu.Show());
        // Comes after the handlers are attached, so the first showing is answered like later ones.
        menu.Show();
    }
}
