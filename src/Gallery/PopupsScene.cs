/*
 * Offers a button for each persistent popup and opens popups on a canvas of their own, with
 * sorting order 1. One is shown at once; the reward follows when its picture has been drawn and so
 * comes second. The buttons go through the same PopupSystem.
 */
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.UI.Widgets;

namespace Moxaris.Gallery;

/// <summary>Popups of the app over everything else, one on top of the other.</summary>
public sealed class PopupsScene : GalleryScene
{
    public override void Build(Canvas canvas)
    {
        var page = Area.Page(canvas.Node, StyleSheet.Light, 16);
        page.Label("Title", "Over everything", StyleSheet.Headline);
        PopupTemplates.Register();
        var popups = new PopupSystem(Canvas.Make("Popups", sortingOrder: 1).Node, PopupTemplates.PersistentConfigs);
        foreach (var config in PopupTemplates.PersistentConfigs)
            page.SecondButton(config.PopupType.ToString(), config.PopupConfig.Header).onClick.Add(() => popups.Show(config.PopupType));
        popups.Show(PopupType.SaveAndExit);
        // Build can't wait for the picture, so this runs on by itself while the page is already
        // there.
        ShowReward().Forget();

        async Task ShowReward()
        {
            var picture = new Sprite(await SamplePictures.Take(192, 192, Color.FromRgb(0xFF5FA6), Color.White));
            popups.Show(new PopupConfig(PopupLayout.Custom, "A hundred likes", "Your looks got their first hundred. That calls for something new.",
                picture, ["Make a new look", "Later"], HasCloseButton: true));
        }
    }
}
