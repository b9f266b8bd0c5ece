/*
 * Shows the avatar stage in a small window over an ordinary page. Build makes the stage and the
 * window at once, then ShowAsync opens the content, puts a person into a scene and turns on the
 * preview. These steps wait for each other, as the look needs the opened content and the preview
 * needs a look to show.
 */
using Moxaris.Components.Avatars;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.Looks;
using Moxaris.Stage;
using Moxaris.UI;
using Moxaris.UI.Widgets;

namespace Moxaris.Gallery;

/// <summary>The stage in a small window over a screen: drag it to a corner or off the side, or make it big.</summary>
public sealed class StageWindowScene : GalleryScene
{
    public override float PictureAfter => 1.5f;

    public override string Steps => """
        see Window/Frame
        """;

    public override void Build(Canvas canvas)
    {
        EditorStage.Make();
        var page = Area.Page(canvas.Node, StyleSheet.Light, 16);
        page.Label("Title", "Still in sight", StyleSheet.Headline);
        page.Label("Text", "The avatar stays in its corner while something else is edited.", StyleSheet.Body, StyleSheet.Light.SecondText);
        new Area(canvas.Node, StyleSheet.Light).StageWindow("Window");
        Loading = ShowAsync();
    }

    private static async Task ShowAsync()
    {
        await BuiltContent.OpenStageAsync();
        // Takes the fourth person, so the list has to hold at least four. The scene is laid over
        // that person's own definition.
        await SingleRealtimeLook.CreateAndEnable(new(People.All[3].SerializeDefinition()) { SceneId = "scenes-0005-meadow_skin0000" });
        SingleRealtimeLook.ToggleAvatarInteraction(true);
        await PictureInPictureUtils.EnableAvatarPreview();
    }
}
