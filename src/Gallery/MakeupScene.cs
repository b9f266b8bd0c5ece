using Moxaris.Components.Avatars;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.MakeupPresets;
using Moxaris.Ui.Look;

namespace Moxaris.Gallery;

/// <summary>Make-up on a face, with all designs of a kind below. Dragging turns the person.</summary>
public sealed class MakeupScene : GalleryScene
{
    private static readonly (MakeupPresetCategory Category, string Label, string Symbol, string Worn)[] kinds =
    [
        (MakeupPresetCategory.Eyeshadow, "eyeMakeup", "EyeOutline", "eyeMakeup-0005-sunset"), (MakeupPresetCategory.Lipstick, "lipstick", "Lipstick", "lipstick-0001-classic"),
        (MakeupPresetCategory.Blush, "blush", "BlurRadial", "blush-0002-lifted"), (MakeupPresetCategory.Freckles, "freckles", "DotsHexagon", "freckles-0001-sprinkle"),
        (MakeupPresetCategory.FaceGems, "faceGems", "DiamondStone", "faceGems-0003-corner"), (MakeupPresetCategory.Stickers, "stickers", "StickerEmoji", ""),
    ];

    public override float PictureAfter => 0.5f;

    public override void Build(Canvas canvas)
    {
        var mannequin = AvatarStage.Build(new(0, 1.49f, 1.25f), canvas);
        Loading = ShowAsync(canvas, mannequin);
        Loading.Forget();
    }

    private static async Task ShowAsync(Canvas canvas, Mannequin mannequin)
    {
        var assets = await BuiltContent.OpenAsync();
        var designs = new List<MakeupTemplate>();
        foreach (var (_, label, _, _) in kinds) designs.AddRange(await assets.LoadAsync<MakeupTemplate>(canvas.Node, label));
        var colors = await assets.LoadAsync<MaterialDataMakeupColor>(canvas.Node, "makeupColorPreset");
        await mannequin.WearAsync("Hair", "hair-0007-braid_skin0000");
        await mannequin.WearAsync("Top", "shirt-0001-tee_skin0000");
        await mannequin.ShowAsync();
        await Task.WhenAll(kinds.Select(kind => WearAsync(kind.Worn)));

        var page = Area.Overlay(canvas.Node, Look.Light, 16);
        page.Push();
        var card = page.Card("Picker", 12, 12);
        card.Node.Get<Panel>()!.Color = Look.Light.Background;
        var bar = card.Row("Kinds", 4, alignment: ChildAlignment.MiddleCenter).Sized(-1, Look.Touch);
        foreach (var (category, label, symbol, _) in kinds)
        {
            card.PictureCells(label + "Designs", 51, 0, designs.Where(design => design.Category == category).Select(design => (design.Name, design.Icon)), name => WearAsync(name).Forget());
            bar.IconButton(label, symbol).Clicked.Add(() => Open(label));
        }
        Open(kinds[0].Label);

        void Open(string kind)
        {
            foreach (var (_, label, _, _) in kinds) card.Node.Find(label + "Designs")!.IsActive = label == kind;
        }

        Task WearAsync(string name) => designs.FirstOrDefault(design => design.Name == name) is { } design
            ? mannequin.WearAsync(design, colors.FirstOrDefault(color => color.MakeupPresetCategory == design.Category)) : Task.CompletedTask;
    }
}
