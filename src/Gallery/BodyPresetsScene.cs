using Moxaris.Components.Avatars;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Resources;
using Moxaris.Engine.Ui;
using Moxaris.Ui.Look;

namespace Moxaris.Gallery;

/// <summary>The figures that people choose from; a press on one gives it to the avatar.</summary>
public sealed class BodyPresetsScene : GalleryScene
{
    public override float PictureAfter => 0.5f;

    public override void Build(Canvas canvas)
    {
        Loading = ShowAsync(canvas);
        Loading.Forget();
    }

    private static async Task ShowAsync(Canvas canvas)
    {
        var place = PlainStage.Make(new(0, 0.97f, 5.9f), Look.Light.Raised, tilt: 6);
        AvatarStage.AddTurntable(canvas, place);
        var assets = await BuiltContent.OpenAsync();
        AvatarResources.Register();
        if (await new AvatarDresser(assets).MakeAsync(People.All[0], place) is not { } person) return;
        var body = new BodyVariationController(person, new RefittingService(new UtilityVectorService(assets)), UnifiedBodyVariation.All,
            BuiltInResources.Load<MxSkelModifierData>("MxSkelModifierData/body_childJointRegionalized_mxSkelModifierData"));
        await body.InitializeAsync();

        var card = Area.Overlay(canvas.Node, Look.Light).Push().Card("Bodies", 0, 12);
        card.Node.Get<Panel>()!.Color = Look.Light.Background;
        card.PictureCells("Presets", 63, 4, BodyPresets.Names.Select(name => (name, BuiltInResources.Load<MxSkelModifierPresetIcon>(BodyPresets.IconPathOf(name))?.Icon?.Texture)),
            name => body.SetPresetAsync(BuiltInResources.Load<MxSkelModifierPreset>(BodyPresets.PathOf(name))!).Forget());
    }
}
