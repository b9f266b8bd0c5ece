/*
 * Puts a toy on a stage in front of a camera, and over that a blurred backdrop with a card of
 * text. Build does it all in one go, with nothing to load. The backdrop joins the canvas before
 * the card does, which keeps the card in front of it.
 */
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.UI.Widgets;

namespace Moxaris.Gallery;

/// <summary>What the camera saw last, blurred behind a card.</summary>
public sealed class BackdropScene : GalleryScene
{
    public override void Build(Canvas canvas)
    {
        var floor = Color.FromRgb(0xFBE6EF);
        Toy.AddStage(floor);
        Toy.Add(null, StyleSheet.Light.Accent);
        new Node("Camera") { Position = new(0, 1, -5) }.Add<Camera>(camera => (camera.IsMain, camera.Background, camera.FieldOfView) = (true, floor, 34));
        var backdrop = new Area(canvas.Node, StyleSheet.Light).Free("Backdrop");
        backdrop.Rect.Fill();
        backdrop.Node.Add<BlurRenderTexture>();
        var card = new Area(canvas.Node, StyleSheet.Light).Column("Card", StyleSheet.Gap, new(StyleSheet.Margin));
        card.Node.Add<Panel>(panel => (panel.Color, panel.CornerRadius, panel.Shadow) = (StyleSheet.Light.Floating, StyleSheet.CardCorner, StyleSheet.Shadow));
        // The width leaves a margin on both sides of 414. The height of 0 is no more than a start,
        // because the fitter below takes it from the content.
        card.Rect.SizeDelta = new(414 - 2 * StyleSheet.Margin, 0);
        card.Node.Add<SizeFitter>(set => set.FitsHeight = true);
        card.Label("Title", "One moment", StyleSheet.Title);
        card.Label("Text", "The stage waits behind this card.", StyleSheet.Body, StyleSheet.Light.SecondText);
    }
}
