/*
 * Shows a person on a stage that turns by dragging, above a card with pictures of body presets.
 * ShowAsync opens the content first, as the avatar is made of it, and adds the card when there is
 * somebody to change.
 */
using Moxaris.Components.Avatars;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Resources;
using Moxaris.Engine.Ui;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>The figures that people choose from; a press on one gives it to the avatar.</summary>
public sealed class BodyPresetsScene : GalleryScene
{
    public override float PictureAfter => 0.5f;

    public override void Build(Canvas canvas) => Loading = ShowAsync(canvas, AvatarStage.Build(canvas, 0.35f, 3.4f, tilt: 6));

    private static async Task ShowAsync(Canvas canvas, Node place)
    {
        await BuiltContent.OpenAsync();
        // Without a person it ends here, and the stage stays empty with no card.
        if (await AvatarsFactory.CreateUnifiedMoxariAsync(People.All[0].SerializeDefinition(), place) is not { } person) return;

        var card = Area.Overlay(canvas.Node, StyleSheet.Light).Push().Card("Bodies", 0, 12);
        card.Node.Get<Panel>()!.Color = StyleSheet.Light.Background;
        // A preset whose icon is not found keeps its cell, with null for the picture. The preset
        // itself is loaded at the press and has to exist.
        card.PictureCells("Presets", 63, 4,
            BodyPresets.Names.Select(name => (name, BuiltInResources.Load<MxSkelModifierPresetIcon>(BodyPresets.IconPathOf(name))?.Icon?.Texture)),
            name => person.BodyVariation!.SetPresetAsync(BuiltInResources.Load<MxSkelModifierPreset>(BodyPresets.PathOf(name))!).Forget());
    }
}
