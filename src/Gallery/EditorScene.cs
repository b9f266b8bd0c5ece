/*
 * Runs the example editor on a live avatar and shows in a label whether the avatar differs from
 * how it started. Build makes the cameras, the Edit button, the editor and the label at once, and
 * ShowAsync then loads the stage, the avatar and the wardrobe and opens the editor with the graph
 * made from them. Open and Close take turns: the Edit button is visible only while the editor is
 * closed. FullScreenEditorScene changes just the kind of editor and the height at which the script
 * drags.
 */
using System.Numerics;
using Moxaris.Components.Avatars;
using Moxaris.Components.DI;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Text;
using Moxaris.Engine.Ui;
using Moxaris.Looks;
using Moxaris.Stage;
using Moxaris.UI;
using Moxaris.UI.Widgets;

namespace Moxaris.Gallery;

/// <summary>The example editor in its drawer, below a live avatar. Pull the drawer up for more of what it offers.</summary>
public class EditorScene : GalleryScene
{
    public override float PictureAfter => 1.5f;

    /// <summary>
    /// Put together on each read, so a derived scene gets its own SliderHeight. After Party, which
    /// refuses entry, the script taps Clothes straight away, since the editor has not left its
    /// page.
    /// </summary>
    public override string Steps => $"""
        see Clothes
        tap Clothes
        {PickAndUndo("Tops", "shirt-0001-tee_skin0001")}
        {PickAndUndo("Trousers", "pants-0002-joggers_skin0000")}
        {PickAndUndo("Shoes", "shoes-0001-sneakers_skin0001")}
        tap Back
        {PickAndUndo("Skin", "E6B594")}
        tap Figure
        step 0.7
        drag 207,{SliderHeight} 300,{SliderHeight} 0.3
        see Avatar Changed
        tap Undo
        see Avatar As it was
        fingers
        tap Make-up
        {PickAndUndo("Lips", "lipstick-0001-classic")}
        {PickAndUndo("Eyes", "eyeMakeup-0005-sunset")}
        {PickAndUndo("Freckles", "freckles-0001-sprinkle")}
        tap Submit
        tap Party
        tap Clothes
        see Shoes
        tap Exit
        gone Shoes
        tap Edit
        see Clothes
        """;

    /// <summary>Where the figure is changed, in steps from the upper edge.</summary>
    protected virtual int SliderHeight => 778;

    public override void Build(Canvas canvas)
    {
        var cameras = EditorStage.Make();
        var area = new Area(canvas.Node, StyleSheet.Light);
        // Anchors and pivot at one hold the button in the upper right corner. It stays hidden
        // until Close shows it.
        var open = area.IconButton("Edit", "edit");
        (open.Node.Rect!.AnchorMin, open.Node.Rect.AnchorMax, open.Node.Rect.Pivot) = (Vector2.One, Vector2.One, Vector2.One);
        (open.Node.Rect.AnchoredPosition, open.Node.IsActive) = (new(-StyleSheet.Margin, -StyleSheet.TopInset), false);
        var editor = AddEditor(area);
        editor.ExitRequested += Close;
        // Saving does the same as leaving here: the editor closes and the avatar keeps its
        // changes.
        editor.SaveRequested += Close;
        area.StageWindow("Window");
        var told = area.Label("Avatar", "As it was", StyleSheet.Caption, align: HorizontalAlign.Center);
        (told.Rect.AnchorMin, told.Rect.AnchorMax, told.Rect.SizeDelta, told.Rect.AnchoredPosition) = (new(0, 1), new(1, 1), new(0, 16), new(0, -36));
        Loading = ShowAsync();

        async Task ShowAsync()
        {
            await BuiltContent.OpenStageAsync();
            await SingleRealtimeLook.CreateAndEnable(SingleRealtimeLook.DefaultLook with { AvatarDefinition = People.All[1].SerializeDefinition() });
            cameras.UpdateViewportInFocusCameras(editor.View.MoxariEditingRect);
            cameras.ActivateVirtualCamera(MoxarisVirtualCameraCatalog.FullBodyFocusCamera);
            SingleRealtimeLook.ToggleAvatarInteraction(true);
            var avatar = SingleRealtimeLook.RealtimeLookView!.AvatarController.Controller;
            // Taken before the editor opens, as the state that the label compares with. The
            // comparison is by content of the definition, so undoing a change brings back "As it
            // was".
            var before = avatar.GetDefinition();
            avatar.Updated += () => told.Content = avatar.GetDefinition() == before ? "As it was" : "Changed";
            var wardrobe = await ExampleWardrobe.LoadAsync(ServiceManager.Need<Assets.IAssetsService>(), avatar, canvas.Node);
            var graph = ExampleEditor.MakeGraph(wardrobe);
            // The button gets its handler only once there is a graph, and every later opening uses
            // that same graph.
            open.Clicked.Add(() => Open(graph));
            Open(graph);
        }

        void Open(NavigationGraph graph)
        {
            open.Node.IsActive = false;
            editor.StartCustomization(graph).Forget();
        }

        void Close()
        {
            open.Node.IsActive = true;
            editor.StopCustomization().Forget();
        }
    }

    /// <summary>
    /// The thing must not be what the avatar wears already, or the label would not turn to
    /// "Changed".
    /// </summary>
    private static string PickAndUndo(string page, string thing) => $"""
        tap {page}
        tap {thing}
        see Avatar Changed
        tap Undo
        see Avatar As it was
        """;

    protected virtual Customizer AddEditor(Area area) => area.DrawerEditor("Editor");
}

/// <summary>The same editor where it takes the whole screen.</summary>
public sealed class FullScreenEditorScene : EditorScene
{
    protected override int SliderHeight => 734;

    protected override Customizer AddEditor(Area area) => area.FullScreenEditor("Editor");
}
