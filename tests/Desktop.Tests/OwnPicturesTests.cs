/*
 * Puts a made picture on clothes as a custom pattern, renders them and judges the pixels. Show
 * does the work for both tests: it stores the picture, makes each design black with the pattern in
 * its first region, and captures it with a camera of its own. One test hands the captures to
 * Fault, which looks for the four coloured corners that Picture painted; the other looks for bare
 * cloth in the middle. Rows count from the bottom, which Picture and Fault both rely on.
 */
using System.Numerics;
using Moxaris.Assets;
using Moxaris.Components.Avatars;
using Moxaris.Components.Avatars.Context;
using Moxaris.CustomWearables;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Outfits;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Assets;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Gallery;
using Moxaris.Refs;
using Pattern = Moxaris.CustomWearables.Model.Pattern;

namespace Moxaris.Desktop.Tests;

/// <summary>The first thing that people make is a shirt with a photo.</summary>
public sealed class OwnPicturesTests(StageFixture stage) : IClassFixture<StageFixture>
{
    private const int Size = 256;

    /// <summary>From where one looks at each template, and how many pictures one sees there.</summary>
    private static readonly (string Template, Vector3 From, int Pictures)[] views =
    [
        ("shirt-0001", Vector3.UnitZ, 1), ("hoodie-0001", Vector3.UnitZ, 1), ("underwearTop-0001", Vector3.UnitZ, 1), ("dress-0001", Vector3.UnitZ, 1),
        ("skirt-0001", Vector3.UnitZ, 1), ("hat-0001", Vector3.UnitZ, 1), ("pants-0001", Vector3.UnitZ, 2), ("jacket-0001", Vector3.UnitZ, 2),
        ("shoes-0001", Vector3.UnitX, 1),
    ];

    [Fact]
    public void On_every_template_an_own_picture_begins_whole_and_upright_in_the_middle_of_where_one_looks_first() => stage.Run(() =>
    {
        var shown = Show(Picture(), repeats: 1, views);
        // Fails when a template has no view in the table, so a new one can't go untested.
        Assert.Equal(BuiltContent.TemplateIds().Order(), views.Select(view => view.Template).Order());
        // Show returns its captures in the order of the views, which Zip needs. The faults are
        // joined into one text, so a single run names every bad template.
        Assert.Equal("", string.Concat(views.Zip(shown).Select(pair =>
            Fault(pair.First.From, pair.First.Pictures, pair.Second) is { } fault ? $"{pair.First.Template}: {fault}\n" : "")));
    });

    /// <summary>Clear margins are a part of the picture: clothes look as they were saved.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(16)]
    public void Tiles_join_whatever_their_shape_and_keep_what_is_clear(int margin) => stage.Run(() =>
    {
        var photo = new Texture(64, 32 + 2 * margin, new byte[64 * (32 + 2 * margin) * 4]);
        // With margin 16 the photo is 64 by 64 and orange in rows 16 to 47; with margin 0 it is 64
        // by 32 and orange all over.
        photo.CopyBlock(new Texture(64, 32, [.. Enumerable.Repeat<byte[]>([255, 150, 0, 255], 64 * 32).SelectMany(pixel => pixel)]), 0, 0, 64, 32, 0, margin);
        var shown = Show(photo, repeats: 4, views[0])[0];
        // Looks along column 128 from row 85 to 169. The orange has full red, so a red below 0.5
        // is taken for black cloth.
        var clothShows = Enumerable.Range(Size / 3, Size / 3).Any(y => shown.GetPixel(Size / 2, y).R < 0.5f);
        Assert.Equal(margin > 0, clothShows);
    });

    /// <summary>In the first area of black clothes.</summary>
    private static Texture[] Show(Texture picture, float repeats, params (string Template, Vector3 From, int Pictures)[] views)
    {
        var assets = Stage.Run(BuiltContent.OpenAsync());
        var own = new CustomPatternLocalLoaderService(new());
        var id = Stage.Run(own.CreateOrUpdateCustomPatternAsync(picture, null, null))!;
        var data = new UgcTemplateDataService(assets);
        var elements = new UgcElementLoader(assets, data);
        var cloth = new PluroMaterialBuilder(elements, StyleTextures.Materials(assets), new UgcPatternsProvider(own, StyleTextures.Patterns(assets)), null);
        var (renderer, designs) = (new WearableRenderer(elements, cloth), new DefaultWearableCreator(new UgcTemplateLoader(assets, data)));
        Atmosphere.Sky = Atmosphere.Equator = Atmosphere.Ground = Color.White;
        return [.. views.Select(view => Shown(view.Template, view.From))];

        Texture Shown(string template, Vector3 from)
        {
            var design = Stage.Run(designs.CreateAsync(template))!;
            foreach (var split in design.Splits!)
            {
                split.UseDefaultColors = false;
                // Black stays below the thresholds in Fault, so bare cloth counts neither as a
                // corner nor as white.
                foreach (var region in split.Regions!) region.Style!.Color = Color.Black;
            }
            design.Splits[0].Regions![0].Style!.Pattern = new Pattern
            {
                Type = PatternType.Picture, TextureId = id, Scale = TemplateService.PatternScaleRange.Default * repeats,
            };
            using var render = Stage.Run(renderer.RenderWearableAsync(design));
            var bounds = render.Bounds;
            // Stands three units out and turns back to the garment: by 180 degrees for UnitZ and
            // by -90 for anything else, which fits only UnitX. A view from another side needs its
            // own angle.
            var camera = new Node("Camera") { LocalPosition = bounds.Center + from * 3, LocalEuler = new(0, from == Vector3.UnitZ ? 180 : -90, 0) }
                .Add<Camera>(camera => (camera.IsOrthographic, camera.OrthographicSize) = (true, MathF.Max(bounds.Size.Y, bounds.Size.X) / 2));
            // The clear backdrop is what lets Fault skip the surroundings by their alpha.
            var picture = camera.Capture(Size, Size, Color.Clear);
            camera.Node.DestroyImmediate();
            return picture;
        }
    }

    /// <summary>Red, green, blue and yellow in its corners, as one reads, with clear margins at both sides.</summary>
    private static Texture Picture()
    {
        var picture = new Texture(64, 64, new byte[64 * 64 * 4]);
        for (var i = 0; i < 64 * 64; i++)
        {
            // Pixel 2100, for example, is x 52 in row 32: upper half, right of the middle, so
            // green. Columns 0 to 7 and 56 to 63 stay clear.
            var (x, isUpper) = (i % 64, i / 64 >= 32);
            if (x is < 8 or >= 56) continue;
            byte[] color = isUpper ? x < 32 ? [255, 0, 0, 255] : [0, 255, 0, 255] : x < 32 ? [0, 0, 255, 255] : [255, 255, 0, 255];
            color.CopyTo(picture.Pixels, i * 4);
        }
        return picture;
    }

    /// <summary>What is wrong with the picture on black cloth; null when nothing is.</summary>
    private static string? Fault(Vector3 from, int pictures, Texture shown)
    {
        // The first of two is in the left half.
        List<Vector2>[] places = [[], [], [], []];
        // Clear margins that were drawn as white would be counted here.
        var white = 0;
        for (var i = 0; i < Size * Size; i++)
        {
            var (at, color) = (new Vector2(i % Size, i / Size), shown.GetPixel(i % Size, i / Size));
            // With two pictures, what lies right of column 128 is left out; with one, the limit of
            // 256 is never reached.
            if (color.A < 0.5f || at.X > Size / pictures) continue;
            var (red, green, blue) = (color.R > 0.6f, color.G > 0.6f, color.B > 0.6f);
            if (red && green && blue) white++;
            else if (red || green || blue) places[blue ? 2 : red && green ? 3 : green ? 1 : 0].Add(at);
        }
        var total = places.Sum(place => place.Count);
        // Where colours meet, they are a little white, too.
        if (white > total / 20) return "what is clear isn't";
        // An even share is a quarter, so each corner needs more than half of its share: of 8000
        // coloured pixels, more than 1000. This also stops empty corners, and a capture with no
        // colour at all, before the averages below, which would throw on them.
        if (places.Any(place => place.Count <= total / 8)) return $"cut off: {string.Join(' ', places.Select(place => place.Count))}";
        Vector2[] middles = [.. places.Select(place => place.Aggregate(Vector2.Add) / place.Count)];
        // From red to green must lead right and from blue to red must lead up, each at least twice
        // as far as it strays sideways, which allows a tilt of about 26 degrees. A mirrored
        // picture gets a negative length and fails.
        var (across, up) = (middles[1] - middles[0], middles[0] - middles[2]);
        if (across.X < 2 * MathF.Abs(across.Y) || up.Y < 2 * MathF.Abs(up.X)) return $"not upright: {string.Join(' ', middles)}";
        var middle = middles.Aggregate(Vector2.Add) / 4;
        // Only a single picture seen from the front must be centred, and only across: within 5.12
        // pixels of column 128.
        return from == Vector3.UnitZ && pictures == 1 && MathF.Abs(middle.X - Size / 2) > Size / 50f ? $"beside the middle: {middle}" : null;
    }
}
