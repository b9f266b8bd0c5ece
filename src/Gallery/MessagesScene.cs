/*
 * Shows a push card and an in-app notification popup over a plain page. Build registers the popup
 * templates, shows the notification on a canvas of its own and raises the first push; the button
 * raises further ones through the same local Push. Opening a push writes to the answer label,
 * which the steps check.
 */
using Moxaris.Core;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.Utils;

namespace Moxaris.Gallery;

/// <summary>What comes from outside: a push over everything, with all the words that it can hold, and a message in the app.</summary>
public sealed class MessagesScene : GalleryScene
{
    /// <summary>
    /// The first push is tapped away, but the second is left alone: after step 9 it has to be gone
    /// by itself.
    /// </summary>
    public override string Steps => """
        see Card/Words/Title
        fingers
        keys
        tap Card
        gone Card
        see Answer The push was opened.
        tap Panel/Action1
        gone Panel
        tap Push
        see Card/Words/Title
        step 9
        gone Card
        """;

    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, 16);
        page.Gap(110);
        page.Label("Title", "From outside", StyleSheet.Headline);
        var answer = page.Label("Answer", "", StyleSheet.Body, StyleSheet.Light.SecondText);
        page.Push();
        page.SecondButton("Push", "Another push").onClick.Add(Push);
        // Registered first, as the popup system below is built from these templates' configs.
        PopupTemplates.Register();
        var popups = new PopupSystem(Canvas.Make("Popups", sortingOrder: 1).Node, PopupTemplates.PersistentConfigs);
        // The with expression makes a copy, so the registered config keeps its own header and
        // content.
        popups.Show(popups.GetPersistentConfigByType(PopupType.Notification)! with
        {
            Header = "The summer festival begins",
            Content = "Dress for it, and show everybody what you wear.",
        });
        Push();

        void Push() => PushCard.Show("the_longest_name_that_there_can_be_at_all likes your look",
            "And twelve others do, too. See who they are, what they wear themselves, and whom they follow.", () => answer.Content = "The push was opened.");
    }
}
