using Moxaris.Engine.Loop;
using Moxaris.Engine.Ui;
using Moxaris.Ui.Look;

namespace Moxaris.Gallery;

/// <summary>All places of the body that can have a tattoo, from two sides, with the designs below. One that is chosen goes to all places.</summary>
public sealed class TattoosScene : GalleryScene
{
    public override float PictureAfter => 0.5f;

    public override void Build(Canvas canvas)
    {
        AvatarStage.Build(new(0, 0.76f, 4.3f));
        Loading = ShowAsync(canvas);
        Loading.Forget();
    }

    private static async Task ShowAsync(Canvas canvas)
    {
        var assets = await BuiltContent.OpenAsync();
        var designs = await assets.LoadAsync<TattooTemplate>(canvas.Node, "tattoo");
        var people = new List<Mannequin>();
        foreach (var (x, turn, build) in ((float, float, string)[])[(0.34f, -35, "female"), (-0.34f, 150, "male")])
        {
            var mannequin = new Mannequin(build) { Build = build, Face = build == "male" ? "male_varA" : Mannequin.Faces[0] };
            (mannequin.Node.Position, mannequin.Node.LocalEuler) = (new(x, 0, 0), new(0, turn, 0));
            await mannequin.WearAsync("Hair", build == "male" ? "hair-0026-buzz_skin0000" : "hair-0007-braid_skin0000");
            await mannequin.WearAsync("Legs", build == "male" ? "underwearBottom-0001-boxers_skin0000" : "underwearBottom-0002-panties_skin0000");
            if (build == "female") await mannequin.WearAsync("Top", "underwearTop-0003-bra_skin0000");
            await mannequin.ShowAsync();
            await mannequin.WearAsync(designs);
            people.Add(mannequin);
        }
        var page = Area.Overlay(canvas.Node, Look.Light, 16);
        page.Push();
        var card = page.Card("Picker", 12, 12);
        card.Node.Get<Panel>()!.Color = Look.Light.Background;
        card.PictureCells("Designs", 51, 4, designs.Select(design => (design.Name, design.Icon)), name =>
        {
            foreach (var person in people) person.WearAsync([designs.First(design => design.Name == name)]).Forget();
        });
    }
}
