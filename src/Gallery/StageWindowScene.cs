using System.Numerics;
using Moxaris.Components.DI;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.UI.Gestures;
using Moxaris.UI.Widgets;

namespace Moxaris.Gallery;

/// <summary>The stage in a small window over a screen: drag it to a corner or off the side, or make it big.</summary>
public sealed class StageWindowScene : GalleryScene
{
    public override float PictureAfter => 1.5f;

    public override void Build(Canvas canvas)
    {
        new Node("Input").Add<InputProvider>();
        var page = Area.Page(canvas.Node, StyleSheet.Light, 16);
        page.Label("Title", "Still in sight", StyleSheet.Headline);
        page.Label("Text", "The avatar stays in its corner while something else is edited.", StyleSheet.Body, StyleSheet.Light.SecondText);
        var window = new Area(canvas.Node, StyleSheet.Light).StageWindow("Window");
        var eye = new Node("WindowCamera") { Position = new(0, 1.35f, 1.7f), LocalEuler = new(0, 180, 0) };
        var camera = eye.Add<Camera>(set => (set.FieldOfView, set.Background) = (32, StyleSheet.Light.Tint));
        new Node("Key") { LocalEuler = new Vector3(35, 155, 0) }.Add<Light>(light => light.Intensity = 1.5f);
        Atmosphere.SetAmbient(Color.FromRgb(0x9A94A8));
        ServiceManager.RegisterSelf(new PictureInPictureCameraProvider(camera));
        Loading = ShowAsync(new("Place"), window);
        Loading.Forget();
    }

    private static async Task ShowAsync(Node place, PictureInPictureController window)
    {
        await BuiltContent.OpenAsync();
        await AvatarStage.EnterAsync(place, "female", "hair-0001-bob_skin0000", "shirt-0001-tee_skin0000");
        window.Enable();
    }
}
