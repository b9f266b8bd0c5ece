/*
 * Checks that a picture projected onto worn clothes is printed where the projector's guide shows
 * it, keeps its shape and has the size asked for. The constructor makes a person and a camera;
 * each test then calls ProjectorOn, which puts a new design on that person and waits until the
 * placement is baked. Tests that print go on to PrinterOf, run Project and read the texture that
 * comes through ProjectedTextureReady. The picture is made by Places, whose red and green hold
 * column and row, so a printed pixel can be compared with its point on the guide.
 */
using System.Numerics;
using Moxaris.App.Tests.Avatar;
using Moxaris.Components.Avatars;
using Moxaris.Customization.Designer;
using Moxaris.CustomWearables.Outfits;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Input;
using Moxaris.Engine.Objects;
using Moxaris.Stage;

namespace Moxaris.App.Tests.Editor;

/// <summary>Pictures are put on clothes that somebody wears. Each colour of the picture tells its place on it.</summary>
public sealed class PicturesOnClothTests : ContentTest
{
    /// <summary>
    /// At 256 the columns and rows run from 0 to 255, so in Places each fits into one byte of
    /// colour without wrapping. Samples is the number of rays along one side of the grid, and also
    /// the number round the circle.
    /// </summary>
    private const int PictureSize = 256, Samples = 24;

    /// <summary>In metres. More is allowed on few places, where a fold hides some cloth.</summary>
    private const float Tolerance = 0.005f, FoldedShare = 0.02f;

    private readonly UnifiedMoxariController person;
    private readonly MoxariPreviewWearableRender preview;
    private readonly DefaultWearableCreator designs;

    public PicturesOnClothTests()
    {
        var definition = new AvatarDefinition { Species = MoxariSpecies.Unified };
        definition.SetAvatarFeature(new DecoratedSkinDefinition());
        person = Make(definition);
        var data = new UgcTemplateDataService(assets);
        var (templates, elements) = (new UgcTemplateLoader(assets, data), new UgcElementLoader(assets, data));
        designs = new(templates);
        preview = new(person, person.Outfit!,
            new(templates, elements, new PluroMaterialBuilder(elements, StyleTextures.Materials(assets), StyleTextures.Patterns(assets), null)));
        // The drag test turns world points into screen points through Camera.Main, so a main
        // camera has to exist.
        new Node("Camera").Add<Camera>(camera => camera.IsMain = true).Show(new(0, 0.9f, 0), 2);
    }

    [Theory]
    [InlineData("shirt-0001", 0.25f, 1f, 3.1f)]
    [InlineData("hoodie-0001", 1f, 3.1f)]
    [InlineData("pants-0001", 0.25f, 1f)]
    [InlineData("dress-0001", 1f, 3.1f)]
    [InlineData("hat-0001", 0.25f, 1f)]
    [InlineData("shoes-0001", 0.25f, 1f)]
    public void Pictures_lie_where_the_guide_shows_them(string template, params float[] scales)
    {
        var projector = ProjectorOn(template);
        var printer = PrinterOf(projector);
        Texture? printed = null;
        printer.ProjectedTextureReady += texture => printed = texture;
        foreach (var scale in scales)
        {
            projector.Scale = scale;
            Assert.True(Run(printer.Project()));
            var (strip, cloth) = (projector.Guide.Strip, projector.Placement.Target!);
            var (met, wrong) = (0, new List<string>());
            for (var i = 0; i < Samples * Samples; i++)
            {
                // Takes the middle of each cell in a 24 by 24 grid: i = 25 is column 1 and row 1,
                // so (1.5, 1.5) / 24 = (0.0625, 0.0625). The row depends on i / Samples being a
                // division of whole numbers.
                var place = new Vector2(i % Samples + 0.5f, i / Samples + 0.5f) / Samples;
                if (!cloth.Cast(strip.At(place), out var hit)) continue;
                met++;
                var color = printed!.GetPixel((int)(hit.Uv.X * printed.Width), (int)(hit.Uv.Y * printed.Height));
                // Red and green are the place that was printed here, as shares of the picture.
                // Both places are multiplied by the size of the strip, so the distance is in
                // metres and one tolerance holds at each scale.
                var away = Vector2.Distance(new Vector2(color.R, color.G) * strip.Size, place * strip.Size);
                if (color.A < 1 || away > Tolerance) wrong.Add($"{place}: {away * 1000:0} mm, alpha {color.A}");
            }
            // More than 144 of the 576 rays must hit, so that the share of wrong places rests on
            // enough of them. If all 576 hit, up to 11 may be wrong, as 576 * 0.02 = 11.52.
            Assert.True(met > Samples * Samples / 4, $"{template} at {scale}: the picture lies beside it");
            Assert.True(wrong.Count < met * FoldedShare, $"{template} at {scale}: {wrong.Count} of {met}, such as {string.Join("; ", wrong.Take(5))}");
        }
        // Once the projector is gone, no mesh collider may stay below the person's renderer. The
        // steps give the removal time to happen.
        projector.Node.Destroy();
        Step(2);
        Assert.Null(person.Moxari.Renderer!.Node.GetBelow<Moxaris.Engine.Physics.MeshCollider>());
    }

    [Theory]
    [InlineData("shirt-0001", 0.5f)]
    [InlineData("shirt-0001", 1f)]
    [InlineData("hoodie-0001", 1f)]
    public void A_round_picture_stays_round_on_its_way_up_the_chest(string template, float scale)
    {
        var projector = ProjectorOn(template);
        projector.Show(Places());
        projector.Scale = scale;
        var cloth = projector.Placement.Target!;
        // Tries nine heights from 1.1 to 1.3. The bound lies a little higher, so that rounding in
        // the sum does not drop the last one.
        for (var height = 1.1f; height < 1.31f; height += 0.025f)
        {
            Assert.True(cloth.Cast(new(new(0, height, 1), -Vector3.UnitZ), out var middle));
            projector.Place(middle.Point, Rotation.Look(-Vector3.UnitX, Vector3.UnitZ));
            var strip = projector.Guide.Strip;
            // The rays go through the circle that touches the edges of the picture: angle 0 gives
            // (1, 0.5), a quarter turn gives (0.5, 1).
            for (var angle = 0f; angle < MathF.Tau; angle += MathF.Tau / Samples)
            {
                // Above the neckline there is no cloth.
                if (!cloth.Cast(strip.At(new Vector2(1 + MathF.Cos(angle), 1 + MathF.Sin(angle)) / 2), out var rim)) continue;
                // Only x and y count, so the circle is judged as seen from the front, whatever the
                // depth of the chest. The distance is divided by half the width of the strip, so 1
                // is perfectly round.
                Assert.InRange(Vector2.Distance(rim.Point.Xy(), middle.Point.Xy()) / (strip.Size.X / 2), 0.95f, 1.05f);
            }
        }
    }

    [Fact]
    public void A_flick_over_the_shoulder_leaves_the_picture_as_a_slow_drag_does()
    {
        var projector = ProjectorOn("shirt-0001");
        var (slow, quick) = (Drag(2), Drag(0.01f));
        // If neither drag moved the picture, both would end at the same place and the comparisons
        // below would prove nothing.
        Assert.True(slow.Place.X > 0.1f, $"It stayed at {slow.Place}.");
        Assert.InRange(Vector3.Distance(slow.Place, quick.Place), 0, 0.03f);
        Assert.InRange(Rotation.Angle(slow.Turn, quick.Turn), 0, 5);

        (Vector3 Place, Quaternion Turn) Drag(float seconds)
        {
            projector.BeginInView();
            Step(2);
            var camera = Camera.Main!;
            Run(PointerScript.Drag(camera.WorldToScreen(projector.Guide.Node.Position).Xy(), camera.WorldToScreen(new(0.16f, 1.34f, 0)).Xy(), seconds));
            return (projector.Guide.Node.Position, projector.Guide.Node.Rotation);
        }
    }

    [Fact]
    public void What_is_printed_has_the_size_that_was_asked_for()
    {
        var projector = ProjectorOn("shirt-0001");
        var printer = PrinterOf(projector);
        Texture? printed = null;
        printer.ProjectedTextureReady += texture => printed = texture;
        // The first size is not square, so width and height taken for one another would show. The
        // second goes through the same printer, which must not stay at the earlier size.
        foreach (var (width, height) in ((int, int)[])[(512, 256), (256, 256)])
        {
            printer.SetTargetTextureSize(width, height);
            Assert.True(Run(printer.Project()));
            Assert.Equal((width, height), (printed!.Width, printed.Height));
        }
    }

    private ProjectorNavigation ProjectorOn(string template)
    {
        var design = Run(designs.CreateAsync(template))!;
        Run(preview.ApplyWearableAsync(design));
        var (projector, isBaked) = (ProjectorNavigation.Make(person.Moxari.Root), false);
        // The material is handed over as a function, so it is looked up in the preview whenever
        // the placement asks for it.
        projector.Placement.EnterFreeTexturePlacementMode(person.Moxari, () => preview.ClothOf(design.Splits![0].ElementId)!.Material, 1);
        projector.Placement.Baked += () => isBaked = true;
        // Callers use the placement's target and printer right away, so this returns only after
        // Baked was raised.
        Until(() => isBaked);
        return projector;
    }

    /// <summary>It has a picture to print.</summary>
    private static Tattooenator PrinterOf(ProjectorNavigation projector)
    {
        // The printer belongs to a placement under way, so the projector must come from
        // ProjectorOn. Projector and printer get the same picture, and the printer gets the
        // projector's guide, which makes the two comparable.
        var (printer, picture) = (projector.Placement.Tattooenator!, Places());
        projector.Show(picture);
        printer.ProceduralRayguide = projector.Guide;
        printer.SetProjectorTexture(picture);
        return printer;
    }

    /// <summary>
    /// Index 258 is column 2 of row 1, so its pixel is red 2, green 1, blue 0 and alpha 255.
    /// </summary>
    private static Texture Places()
    {
        var pixels = new byte[PictureSize * PictureSize * 4];
        for (var i = 0; i < PictureSize * PictureSize; i++)
            (pixels[i * 4], pixels[i * 4 + 1], pixels[i * 4 + 3]) = ((byte)(i % PictureSize), (byte)(i / PictureSize), 255);
        return new(PictureSize, PictureSize, pixels);
    }
}
