/*
 * Checks how the camera frames a garment on a person and how the feet stand while trousers are
 * designed. The constructor registers the loaders and the wearable service, makes the person and
 * starts the preview render on the static CustomizationContext, through which the tests then reach
 * the design. Each test sets the subcategory before it makes the GarmentCamera, waits for the
 * movement to settle, and measures the result on the baked mesh or on the bones.
 */
using System.Numerics;
using Moxaris.App.Tests.Avatar;
using Moxaris.App.Tests.CustomWearables;
using Moxaris.Assets;
using Moxaris.Components.Avatars;
using Moxaris.Customization.Designer;
using Moxaris.Customization.PluroEditor;
using Moxaris.CustomWearables.Outfits;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Animation;
using Moxaris.Stage;

namespace Moxaris.App.Tests.Editor;

public sealed class GarmentCameraTests : ContentTest
{
    private readonly UnifiedMoxariController person;
    private readonly UgcTemplateLoader templates;

    public GarmentCameraTests()
    {
        var data = new UgcTemplateDataService(assets);
        var (elements, store) = (new UgcElementLoader(assets, data), new SlowTextures());
        templates = new(assets, data);
        var cloth = new PluroMaterialBuilder(elements, store, store, store);
        ServiceManager.RegisterSelf<IAssetLoader<UgcTemplateAsset>>(templates);
        ServiceManager.RegisterSelf<IAssetLoader<UgcElementAsset>>(elements);
        ServiceManager.RegisterSelf<ICustomWearableService>(new CustomWearableService(null!, null!, new WearableRenderer(elements, cloth), cloth, assets));
        var definition = new AvatarDefinition { Species = MoxariSpecies.Unified };
        definition.SetAvatarFeature(new DecoratedSkinDefinition());
        person = Make(definition);
        CustomizationContext.SetCustomizableAvatar(person, null);
        Run(CustomizationContext.StartPreviewWearableRender(person, person.Outfit!));
    }

    /// <summary>
    /// Read anew from the static context at each use, so it is whichever wearable is current there.
    /// </summary>
    private static CustomizableUgcWearable Design => CustomizationContext.CurrentCustomizableWearable;

    [Theory]
    [InlineData("shirt-0001"), InlineData("hat-0001"), InlineData("shoes-0001"), InlineData("dress-0001"), InlineData("pants-0001")]
    public void A_garment_fills_a_third_of_the_screen_and_is_whole_above_the_drawer_however_its_wearer_is_turned(string id)
    {
        var design = Design.Wearable = Run(new DefaultWearableCreator(templates).CreateAsync(id))!;
        // The part before the hyphen, so "shirt-0001" gives "shirt"; the virtual camera is chosen
        // by it below.
        Design.CurrentSubcategory = id.Split('-')[0];
        Run(CustomizationContext.PreviewWearableRender!.ApplyWearableAsync(design));

        var camera = new Node("Camera").Add<Camera>(camera => camera.IsMain = true);
        var cameras = VirtualCameraService.Make(null, camera).CameraController;
        CustomizationContext.SetVirtualCameraController(cameras);
        var view = new EditorOnScreen().Customizer.View;
        cameras.ActivateVirtualCamera(WearableCameras.Of(Design.CurrentSubcategory));
        GarmentCamera.Make(view);
        // The camera needs time to reach its place; measured earlier, the garment would be seen on
        // the way there.
        Run(Waits.Seconds(3));

        var body = person.Moxari.Renderer!;
        // Finds for each piece of the garment the place of its cloth among the materials of the
        // body. The same number then picks the submesh, so materials and submeshes must be in the
        // same order.
        int[] parts = [.. design.Splits!.Select(
            piece => Array.IndexOf(body.SharedMaterials, CustomizationContext.PreviewWearableRender.ClothOf(piece.ElementId)!.Material))];
        // Whoever wears it shifts their weight now and then.
        var ahead = SeenWhole();
        // The share of the screen that the box round the garment covers: half the width and 0.7 of
        // the height would give 0.35, which is within the range.
        Assert.InRange(ahead.Size.X * ahead.Size.Y / VirtualScreen.Width / VirtualScreen.Height, 1 / 3f, 0.42f);

        foreach (var degrees in (int[])[90, 180, 270])
        {
            person.Moxari.Root.LocalEuler = new(0, degrees, 0);
            Run(Waits.Seconds(0.05f));
            // The middle of the garment may be between 0.44 and 0.56 of the width. SeenWhole
            // checks at each turn that nothing is cut off.
            Assert.Equal(0.5f, SeenWhole().Center.X / VirtualScreen.Width, 0.06f);
        }

        // Bakes the body in its present pose, takes the corners of the garment's submeshes to the
        // screen and returns the box round them. It fails if the box leaves the screen at the
        // sides or the editing area above or below, where corner 0 gives the lower edge and corner
        // 1 the upper one.
        Bounds SeenWhole()
        {
            var mesh = body.Bake();
            var seen = Bounds.Of([.. parts.SelectMany(part => mesh.Submeshes[part])
                .Select(corner => camera.WorldToScreen(Vector3.Transform(mesh.Positions[corner], body.Node.WorldMatrix)))]);
            Span<Vector3> room = stackalloc Vector3[4];
            view.MoxariEditingRect.GetWorldCorners(room);
            Assert.True(seen.Min.X >= 0 && seen.Max.X <= VirtualScreen.Width && seen.Min.Y >= room[0].Y && seen.Max.Y <= room[1].Y,
                $"{seen} {room[0]} {room[1]}");
            return seen;
        }
    }

    [Fact]
    public void Feet_stand_apart_on_the_ground_only_while_trousers_are_designed()
    {
        Design.CurrentSubcategory = UnifiedOutfitSubcategory.Pants;
        var feet = new[] { HumanBone.LeftFoot, HumanBone.RightFoot }.Select(foot => person.Moxari.Animator!.GetBone(foot)!).ToArray();
        float Apart() => Vector3.Distance(feet[0].Position, feet[1].Position);
        // Gives the pose a moment before the distance is taken that later ones are compared with.
        Run(Waits.Seconds(0.1f));
        var (before, ground) = (Apart(), Lowest());

        var camera = GarmentCamera.Make(new EditorOnScreen().Customizer.View);
        Run(Waits.Seconds(2));
        // The feet move apart by 0.1 to 0.16, yet the lowest point of each may differ from before
        // by no more than 0.003.
        Assert.InRange(Apart() - before, 0.1f, 0.16f);
        Assert.All(Lowest().Zip(ground), foot => Assert.Equal(foot.Second, foot.First, 0.003f));

        // The stance lasts only as long as the camera's node: once that is destroyed, the feet
        // return to their first distance.
        camera.Node.Destroy();
        Run(Waits.Seconds(2));
        Assert.Equal(before, Apart(), 0.002f);

        // Heels rise a little while people shift their weight.
        float[] Lowest()
        {
            // Begins with the largest value, so the first look always replaces it. 40 looks, 0.2
            // seconds apart, cover 8 seconds, and each foot keeps its own minimum.
            float[] lowest = [float.MaxValue, float.MaxValue];
            for (var i = 0; i < 40; i++)
            {
                Run(Waits.Seconds(0.2f));
                lowest = [.. lowest.Zip(feet, (known, foot) => MathF.Min(known, foot.Position.Y))];
            }
            return lowest;
        }
    }
}
