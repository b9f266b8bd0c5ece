/*
 * Measures changes to a jacket that the own avatar wears. Edit and Piece only say what changes on
 * each turn; Measure puts on the design from StartAsync and lets AvatarBench time the main
 * thread's share of applying it again. Picture begins in the same way, but sets up a projector and
 * times the whole of laying a picture on the cloth.
 */
using System.Numerics;
using Moxaris.Components.Avatars;
using Moxaris.Customization.Designer;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Outfits;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Gallery;
using Moxaris.Stage;

namespace Moxaris.Desktop.Measuring;

/// <summary>What changes cost while somebody designs clothes on the own avatar.</summary>
internal static class DesignBench
{
    /// <summary>
    /// The red part goes 0, 1, 0, 1, so no two turns in a row set the same colour.
    /// </summary>
    public static Measurement Edit() => Measure((design, turn) => design.Splits![0].Regions![0].Style!.Color = new(turn % 2, 0, 0));

    /// <summary>
    /// Turns between jacket-0001_s02e01 and jacket-0001_s02e02, so each turn after the first has to
    /// swap the piece.
    /// </summary>
    public static Measurement Piece() => Measure((design, turn) => design.Splits![1].ElementId = $"jacket-0001_s02e0{1 + turn % 2}");

    /// <summary>All of the time until it lies there.</summary>
    public static Measurement Picture()
    {
        const int Size = 1024;
        using var stage = new Stage(isHidden: true);
        FrameLoop.DrawsFrames = false;
        var (preview, design, person) = Stage.Run(StartAsync());
        new Node("Camera").Add<Camera>(camera => camera.IsMain = true).Show(new(0, 1.2f, 0), 1);
        var projector = ProjectorNavigation.Make(person.Moxari.Root);
        // The material is passed as a function, so it is looked up on the cloth when it is asked
        // for and not fixed now.
        projector.Placement.EnterFreeTexturePlacementMode(person.Moxari, () => preview.ClothOf(design.Splits![0].ElementId)!.Material, 1);
        var isBaked = false;
        // The printer is taken and given its texture only after the placement has reported its
        // bake, so frames are stepped until then.
        projector.Placement.Baked += () => isBaked = true;
        while (!isBaked) FrameLoop.Step();
        var printer = projector.Placement.Tattooenator!;
        printer.ProceduralRayguide = projector.Guide;
        // Plain opaque white, with four bytes for each of the 1024 x 1024 points: 4,194,304 in
        // all.
        printer.SetProjectorTexture(new(Size, Size, [.. Enumerable.Repeat(byte.MaxValue, Size * Size * 4)]));
        var time = Bench.Time(7, () => Stage.Run(printer.Project()));
        // The baseline works out 1,048,576 distances, one for each point of the picture. Each row
        // adds up in its own element, so the parallel rows need no lock.
        var points = new float[Size];
        return new(time, "as many distances between two points", Bench.Time(5, () => Parallel.For(0, Size, row =>
        {
            for (var i = 0; i < Size; i++) points[row] += Vector3.Distance(new(i, row, 5), Vector3.UnitY);
        })));
    }

    private static Measurement Measure(Action<Wearable, int> change)
    {
        using var stage = new Stage(isHidden: true);
        FrameLoop.DrawsFrames = false;
        var (preview, design, _) = Stage.Run(StartAsync());
        // Lives outside the lambda, so it counts on over all runs, warm-up included, and the
        // changes keep alternating.
        var turn = 0;
        return AvatarBench.MainThreadShare(() =>
        {
            change(design, turn++);
            return preview.ApplyWearableAsync(design);
        });
    }

    /// <summary>
    /// Puts the jacket on once before anything is timed. The first building is thus not part of a
    /// measurement, and the cloth that Picture asks for exists.
    /// </summary>
    private static async Task<(MoxariPreviewWearableRender, Wearable, UnifiedMoxariController)> StartAsync()
    {
        var assets = await BuiltContent.OpenAsync();
        var person = await AvatarsFactory.CreateUnifiedMoxariAsync(People.All[4].SerializeDefinition())
            ?? throw new InvalidOperationException("The content is missing.");
        var templates = new UgcTemplateDataService(assets);
        var (templateLoader, elements) = (new UgcTemplateLoader(assets, templates), new UgcElementLoader(assets, templates));
        var cloth = new PluroMaterialBuilder(elements, StyleTextures.Materials(assets), StyleTextures.Patterns(assets), null);
        var design = (await new DefaultWearableCreator(templateLoader).CreateAsync("jacket-0001"))!;
        // Edit changes a colour of the design's own, so the default colours must not stand in for
        // it.
        foreach (var split in design.Splits!) split.UseDefaultColors = false;
        var preview = new MoxariPreviewWearableRender(person, person.Outfit!, new(templateLoader, elements, cloth));
        await preview.ApplyWearableAsync(design);
        return (preview, design, person);
    }
}
