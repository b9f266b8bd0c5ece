/*
 * Shows one live look and lets four buttons step through scenes, movements, people and camera
 * views. Build fills the choice lists and wires the buttons, then StartAsync opens the stage and
 * creates the look. The local variable look is the shared state: each button but View derives a
 * new look from it, and Show stores that before applying it, so choices add up.
 */
using Moxaris.Components.Avatars;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Ui;
using Moxaris.Looks;
using Moxaris.Stage;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>A live look. The buttons show the next scene, movement, person and view; a drag turns whoever stands there.</summary>
public sealed class LookScene : GalleryScene
{
    public override float PictureAfter => 1.2f;

    public override void Build(Canvas canvas)
    {
        var stage = LookStage.Make(StyleSheet.Dark.Background);
        var bar = AvatarStage.Choices(canvas, StyleSheet.Dark);
        string[] scenes = [.. BuiltContent.Rows("scenes_cms").Select(row => $"{row["asset_address"]}")];
        // The closing null is a choice of its own: a look without an AnimationId.
        string?[] movements = [.. BuiltContent.Rows("animation_collections_cms").Select(row => $"{row["collection"]}"), null];
        string[] people = [.. People.All.Select(person => person.SerializeDefinition())];
        // Has to agree with the start indexes given to Choice below: last scene, first movement,
        // first person.
        var look = new LookData(people[0]) { SceneId = scenes[^1], AnimationId = movements[0] };
        Choice("Scene", "landscape", scenes, scenes.Length - 1, scene => Show(look with { SceneId = scene }));
        Choice("Movement", "music_note", movements, 0, movement => Show(look with { AnimationId = movement }));
        Choice("Person", "switch_account", people, 0, person => Show(look with { AvatarDefinition = person }));
        Choice("View", "cameraswitch", Enum.GetValues<MoxarisVirtualCameraCatalog>(), 0, stage.VirtualCameraService.CameraController.ActivateVirtualCamera);
        // The buttons act on a look that exists only after CreateAndEnable, so the bar stays
        // hidden until then.
        bar.Rect.Node.IsActive = false;
        Loading = StartAsync();

        async Task StartAsync()
        {
            await BuiltContent.OpenStageAsync();
            await SingleRealtimeLook.CreateAndEnable(look);
            SingleRealtimeLook.ToggleAvatarInteraction(true);
            bar.Rect.Node.IsActive = true;
        }

        void Show(LookData next) => SingleRealtimeLook.SetDefinition(look = next).Forget();

        void Choice<T>(string name, string symbol, T[] choices, int first, Action<T> choose)
        {
            var at = first;
            // Steps before choosing and wraps at the end. With five scenes and a start at index 4,
            // the first press gives (4 + 1) % 5 = 0.
            bar.IconButton(name, symbol).Clicked.Add(() => choose(choices[at = (at + 1) % choices.Length]));
        }
    }
}
