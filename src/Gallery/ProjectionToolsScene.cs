/*
 * Puts a motionless person in a shirt on a stage, lays a picture on the cloth with a projector,
 * and offers a button for each way to print it or to look into the projection. ShowAsync builds
 * all this in order, as each step needs the one before: person, shirt, projector, printer, then
 * the tools. The buttons call local functions that share the printer, the projector and the
 * scanner. Prints hide the guide when they succeed, and scans work on the cloth that the placement
 * currently targets. Letting go of the guide starts a scan after a delay.
 */
using Moxaris.Components.Avatars;
using Moxaris.Customization.Designer;
using Moxaris.CustomWearables.Outfits;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Physics;
using Moxaris.Engine.Ui;
using Moxaris.Models;
using Moxaris.Refs;
using Moxaris.Stage;
using Moxaris.UI;

namespace Moxaris.Gallery;

/// <summary>
/// For whoever works on pictures on clothes: the simpler ways to print them, how the cloth lies below the guide once it has been
/// moved, what rays meet, guides that keep their direction, turn with a plain shape in place of the cloth or follow the finger at
/// once, and a camera that the keys 1 and 2 lead to a near and a far view.
/// </summary>
public sealed class ProjectionToolsScene : GalleryScene
{
    /// <summary>Of the plain shape around the person.</summary>
    private const int Around = 20;

    public override float PictureAfter => 1.5f;

    public override string Steps => """
        see Pixels
        tap Scan
        step 0.2
        tap Tile
        step 0.2
        tap Fixed
        tap Slow
        step 0.5
        tap Pixels
        key Digit2
        step 0.2
        key Digit1
        tap Walk
        drag 207,430 240,480 0.4
        tap Smooth
        tap Quick
        drag 240,480 207,430 0.4
        step 1.2
        tap Shape
        """;

    public override void Build(Canvas canvas)
    {
        // Drags belong to the picture.
        var place = PlainStage.Make(1.2f, 1.1f, StyleSheet.Light.Raised);
        var page = Area.Overlay(canvas.Node, StyleSheet.Light, StyleSheet.Gap);
        page.Push();
        Loading = ShowAsync(page, place);
    }

    private static async Task ShowAsync(Area page, Node place)
    {
        const string Tee = "shirt-0001";
        var assets = await BuiltContent.OpenAsync();
        var data = new UgcTemplateDataService(assets);
        var (templates, elements) = (new UgcTemplateLoader(assets, data), new UgcElementLoader(assets, data));
        var person = await AvatarStage.EnterAsync(place, "male", "hair-0011-quiff_skin0000", "pants-0001-jeans_skin0000", "shoes-0001-sneakers_skin0000");
        // The person's first clip runs at speed 0, so the cloth doesn't move away below the
        // projector between placing and printing.
        person.Moxari.Animator!.Controller = AnimatorController.Of(person.Moxari.Animator.Controller!.Clips[0], speed: 0);
        var preview = new MoxariPreviewWearableRender(person, person.Outfit!,
            new(templates, elements, new PluroMaterialBuilder(elements, StyleTextures.Materials(assets), StyleTextures.Patterns(assets), null)));
        // The person enters with hair, trousers and shoes only; the shirt comes from here and must
        // be on before the placement looks for its cloth.
        await preview.ApplyWearableAsync(await new DefaultWearableCreator(templates).CreateAsync(Tee));
        var picture = await assets.LoadAssetAsync<DecalTemplate>("decal-0005-strawberry");
        // Hands the picture and the preview to the stage's node, since the buttons go on using
        // both after this method has ended.
        place.Borrow(picture, CreateRef.FromDisposable(preview));

        var projector = ProjectorNavigation.Make(person.Moxari.Root);
        projector.Show(picture.Item!.AlbedoTransparency!);
        // The cloth is looked up whenever this is called, not once, and gives null while no such
        // cloth is worn.
        projector.Placement.EnterFreeTexturePlacementMode(person.Moxari, () => preview.ClothOf(Tee + "_lock01")?.Material, 1);
        // Read only after placement mode has been entered, and taken as present from then on.
        var printer = projector.Placement.Tattooenator!;
        // The printer shares the projector's guide, so it prints where the guide has been moved
        // to.
        printer.ProceduralRayguide = projector.Guide;
        printer.SetProjectorTexture(picture.Item.AlbedoTransparency!);

        var camera = Camera.Main!;
        // Both targets are at the same point, 1.2 above the stage's origin; only the distance
        // differs, 3 against 5. The near one is first in the list that the orbiter gets.
        var (near, far) = (new Node("Near", place) { LocalPosition = new(0, 1.2f, 0) }.Add<CameraTarget>(set => set.distance = 3),
            new Node("Far", place) { LocalPosition = new(0, 1.2f, 0) }.Add<CameraTarget>(set => set.distance = 5));
        camera.Node.Add<CameraOrbiter>(set => (set.camera, set.targets) = (camera, [near, far]));

        // A sheet before the chest, which looks at the cloth.
        var grid = new Node("Grid", place) { LocalPosition = new(0, 1.25f, 0.5f), LocalEuler = new(-90, 0, 0) }
            .Add<GridGenerator>(set => (set.width, set.height, set.resolutionX, set.resolutionY) = (0.3f, 0.3f, 14, 14));
        var scanner = new Node("Scanner", place).Add<AngleScanner>();
        // A sphere stretched to a tall, slightly flat shape around the person. It has a layer to
        // itself, which "Smooth" hands to the projector so that the guide is turned by this shape
        // and not by the folds of the cloth.
        new Node("Around", place) { Layer = Around, LocalPosition = new(0, 1.2f, 0), LocalScale = new(0.5f, 1.2f, 0.4f) }
            .Add<MeshCollider>(set => set.Mesh = Mesh.CreateSphere());

        // The names double as the labels that Steps taps, so a new name has to be changed there as
        // well.
        var buttons = page.Grid("Ways", 183, 56, StyleSheet.Gap);
        Offer("Pixels", () => PrintAsync(ProjectionType.PerProjectorPixelRaycast).Forget());
        Offer("Tile", () => PrintAsync(ProjectionType.SingleTileUVRemapRenderFeature).Forget());
        Offer("Fixed", () => PrintAsync(ProjectionType.SingleTileDirectRemapTexture2Texture).Forget());
        Offer("Slow", () => PrintSlowlyAsync().Forget());
        Offer("Scan", Scan);
        Offer("Walk", () => projector.SurfaceWalkMode = !projector.SurfaceWalkMode);
        // Switches between the layer of the plain shape and null, which leaves the cloth to decide
        // the direction.
        Offer("Smooth", () => projector.OrientationLayer = projector.OrientationLayer == null ? Around : null);
        // Assigned from right to left, so both take the opposite of AngleSmoothing and end up
        // alike: if smoothing is on, both go off, whatever the limiter was before.
        Offer("Quick", () => projector.AngleLimiterToggle = projector.AngleSmoothing = !projector.AngleSmoothing);
        Offer("Shape", () =>
        {
            scanner.Clear();
            if (projector.Placement.Target is { } cloth) scanner.LogMesh(cloth);
        });
        // Taking hold of the guide calls off a scan that is still waiting, and letting go starts
        // the wait again. Several short moves thus don't each leave a scan behind, as long as the
        // next one begins before the delay is over.
        projector.OnMoverSelected += isHeld =>
        {
            if (isHeld) scanner.CancelDelay();
            else scanner.PerformDelay(Scan).Forget();
        };

        void Scan()
        {
            // The rays start from the grid's mesh, brought into the world by its node's matrix, so
            // moving or turning that node moves the rays. Without a target nothing happens.
            if (projector.Placement.Target is { } cloth) scanner.ObjectDrawScannerResults(AngleScanner.CastFromMesh(grid.Mesh, grid.Node.WorldMatrix, cloth));
        }

        void Offer(string name, Action press) => buttons.SecondButton(name, name).onClick.Add(press);

        async Task PrintAsync(ProjectionType way)
        {
            // Marks of an earlier scan would otherwise cover the print.
            scanner.Clear();
            printer.ProjectionType = way;
            // The guide goes only when Project returns true; after a failed print it stays
            // visible, so the picture can still be seen and moved.
            projector.Guide.IsVisible = !await printer.Project();
        }

        // On the main thread, a little in each frame.
        async Task PrintSlowlyAsync()
        {
            // The pixels are computed for this size and wrapped in a texture of this size, so both
            // have to use the same number.
            const int Size = 1024;
            var source = picture.Item.AlbedoTransparency!;
            // Works on the source's pixels and the guide's strip directly, without going through
            // the printer's ProjectionType. The printer only receives the finished pixels
            // afterwards.
            var pixels = await new Raycasternator(projector.Placement.Target!, projector.Guide.Strip, source.Pixels,
                (source.Width, source.Height), (Size, Size)).ScheduleProcessResultsOnMainAsync(maxFrameTime: 8);
            printer.UpdateFreelyPlacedTexture(new(Size, Size, pixels));
            projector.Guide.IsVisible = false;
        }
    }
}
