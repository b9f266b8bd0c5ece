using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Gallery;

/// <summary>Stills with a clear background, taken once and shown as pictures before colours of their own.</summary>
public sealed class StillScene : GalleryScene
{
    private static readonly (int Toy, int Card)[] colors = [(0xFF5FA6, 0xFFE1EE), (0x7C55FF, 0xE5DEFF), (0x2CC48F, 0xD5F5E9), (0xFF9F43, 0xFFEBD6)];

    public override void Build(Canvas canvas)
    {
        new Node("Page", canvas.Node).Add<Image>().Rect.Fill();
        Toy.AddStage(Color.White);
        Scenes.Find("Floor")!.IsActive = false;
        Atmosphere.Fog = FogKind.None;
        for (var i = 0; i < colors.Length; i++)
        {
            var card = new Node("Card", canvas.Node).Add<Panel>();
            (card.Color, card.CornerRadius) = (Color.FromRgb(colors[i].Card), 20);
            card.Rect.SizeDelta = new(179, 260);
            card.Rect.AnchoredPosition = new((i % 2 * 2 - 1) * 97.5f, (1 - i / 2 * 2) * 138);
            TakeStill(card.Node, Color.FromRgb(colors[i].Toy), i * 0.6f).Forget();
        }
    }

    private static async Task TakeStill(Node card, Color color, float moment)
    {
        var toy = Toy.Add(null, color);
        toy.Node.LocalPosition = new(moment * 20, 0, 0);
        toy.Play("Idle", time: moment);
        toy.Update(0);
        var camera = new Node("Camera") { LocalPosition = new(moment * 20, 1.05f, -5) }.Add<Camera>();
        (camera.FieldOfView, camera.Enabled) = (27, false);
        await Waits.NextFrame();
        var picture = new Node("Still", card).Add<Image>();
        picture.Rect.Fill();
        picture.Sprite = new(camera.Capture(358, 520, Color.Clear));
        toy.Node.Destroy();
        camera.Node.Destroy();
    }
}
