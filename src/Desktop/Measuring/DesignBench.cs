using Moxaris.Components.Avatars;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Outfits;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Loop;
using Moxaris.Gallery;

namespace Moxaris.Desktop.Measuring;

/// <summary>What changes cost while somebody designs clothes on the own avatar.</summary>
internal static class DesignBench
{
    public static Measurement Edit() => Measure((design, turn) => design.Splits![0].Regions![0].Style!.Color = new(turn % 2, 0, 0));

    public static Measurement Piece() => Measure((design, turn) => design.Splits![1].ElementId = $"jacket-0001_s02e0{1 + turn % 2}");

    private static Measurement Measure(Action<Wearable, int> change)
    {
        using var stage = new Stage(isHidden: true);
        FrameLoop.DrawsFrames = false;
        var (preview, design) = CastCommand.Run(StartAsync());
        var turn = 0;
        return AvatarBench.MainThreadShare(() =>
        {
            change(design, turn++);
            return preview.ApplyWearableAsync(design);
        });
    }

    private static async Task<(MoxariPreviewWearableRender, Wearable)> StartAsync()
    {
        var assets = await BuiltContent.OpenAsync();
        var person = await AvatarsFactory.CreateUnifiedMoxariAsync(People.All[4].SerializeDefinition()) ?? throw new InvalidOperationException("The content is missing.");
        var templates = new UgcTemplateDataService(assets);
        var (templateLoader, elements) = (new UgcTemplateLoader(assets, templates), new UgcElementLoader(assets, templates));
        var cloth = new PluroMaterialBuilder(elements, StyleTextures.Materials(assets), StyleTextures.Patterns(assets), null);
        var design = (await new DefaultWearableCreator(templateLoader).CreateAsync("jacket-0001"))!;
        foreach (var split in design.Splits!) split.UseDefaultColors = false;
        var preview = new MoxariPreviewWearableRender(person, person.Outfit!, new(templateLoader, elements, cloth));
        await preview.ApplyWearableAsync(design);
        return (preview, design);
    }
}
