/*
 * Checks how designs, elements, styles and meshes become pictures with no avatar present. The test
 * class is itself the element loader of its renderer: LoadAsync answers with triangles and counts
 * its calls, while SlowTextures serves both surfaces and patterns. A test fixes the order of
 * events by holding a load back, through slowElements or IsSlow, doing other work meanwhile and
 * then letting the load finish.
 */
using System.Numerics;
using Moxaris.BodyKit.BuildTools;
using Moxaris.Characters;
using Moxaris.Components.Avatars;
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.Customization.Designer;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Customization.PluroEditor;
using Moxaris.CustomWearables;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Outfits;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Motion;
using Moxaris.UGCW.Basic;

namespace Moxaris.App.Tests.CustomWearables;

/// <summary>Designs without anybody who wears them.</summary>
public sealed class PicturesTests : AppTest, IAssetLoader<UgcElementAsset>
{
    private readonly SlowTextures textures = new();
    /// <summary>
    /// An element listed here isn't answered before its completion is set. The entry stays
    /// afterwards but holds nothing up any more.
    /// </summary>
    private readonly Dictionary<string, Completion> slowElements = [];
    private readonly WearableRenderer renderer;
    private int loads;

    public PicturesTests()
    {
        AvatarResources.Register();
        renderer = new(this, new PluroMaterialBuilder(this, textures, textures, null));
    }

    /// <summary>Every element is a triangle, which lies farther up the longer its name is.</summary>
    public async Task<Ref<UgcElementAsset>> LoadAsync(string? assetId, string lod)
    {
        // Counted before the wait and the check for "no", so slow and missing elements count as
        // well.
        loads++;
        if (slowElements.TryGetValue(assetId!, out var slow)) await slow;
        return assetId!.StartsWith("no", StringComparison.Ordinal) ? default
            : CreateRef.FromAny(new UgcElementAsset(lod, new(assetId, 2, "1-0-0"), null, null, null, null, [Triangle(assetId, assetId.Length)], []));
    }

    [Fact]
    public void The_last_design_shows_whatever_loads_first_and_pieces_are_loaded_once()
    {
        var slow = slowElements["long"] = new();
        var render = (WearableRender)Run(renderer.RenderWearableAsync(Design("body")));
        var before = render.ApplyWearableAsync(Design("long", "none"));
        Run(render.ApplyWearableAsync(Design("short", "body")));
        slow.TrySetResult();
        // The older design ends last and still must not replace what the newer one shows.
        Run(before);
        Assert.Equal(["Element: body", "Element: short"], Shown(render));
        // The triangle of "short" starts at height 5, the number of its letters, and ends at 6;
        // "body" only reaches 5.
        Assert.Equal(new Vector3(1, 6, 0), render.Bounds.Max);
        Run(render.ApplyWearableAsync(Design("long")));
        Assert.Equal(["Element: long"], Shown(render));
        // The four are "body", "long", "none" and "short". Using "body" and "long" again adds
        // nothing, although "long" was first loaded for a design that was overtaken.
        Assert.Equal(4, loads);

        // "body" is no part of the design shown now, so singling it out hides everything and
        // leaves empty bounds.
        render.SetElementIdSoloRendered("body", true);
        Assert.Empty(Shown(render));
        Assert.Equal(default, render.Bounds);
        render.ClearAllSoloRenders();
        Assert.Equal(["Element: long"], Shown(render));
        render.Dispose();
        Step(2);
        Assert.DoesNotContain(typeof(Mesh), LiveHandles.ByType);
        Assert.Empty(Reports);
    }

    [Fact]
    public void What_comes_after_the_end_leaves_nothing_behind()
    {
        var slow = slowElements["long"] = new();
        var render = (WearableRender)Run(renderer.RenderWearableAsync(new()));
        var applying = render.ApplyWearableAsync(Design("long"));
        // The element is still loading here. Its late arrival must neither leave a node behind nor
        // bring back the root.
        render.Dispose();
        slow.TrySetResult();
        Run(applying);
        Step(2);
        Assert.DoesNotContain(typeof(Node), LiveHandles.ByType);
        Assert.Null(render.Root);
    }

    [Fact]
    public void Regions_draw_the_eye_by_their_pattern_or_else_by_their_colour()
    {
        using var element = Run(renderer.RenderElementAsync("sleeve", null))!;
        Run(element.ApplyRegionsAsync([new() { RegionNumber = 1, Style = new() { Pattern = new() { TextureId = "dots" } } },
            new() { RegionNumber = 2, Style = new() }]));
        var cloth = element.Root!.GetAllBelow<MeshRenderer>(includeInactive: true).Single().SharedMaterial!;
        // Start and end are the same, so the value is 0.5 whatever time has passed.
        element.PlayAnimation(new() { startValue = 0.5f, endValue = 0.5f, duration = 9, iterationCount = 1, timingFunction = Curve.Linear });
        // Region 1 has a pattern, so its gain becomes 0.5 and its colour stays. Region 2 has none,
        // so its colour gets 0.5 instead.
        Assert.Equal((0.5f, 0, 0.5f), (cloth.GetFloat("_Area1PatternGain"), cloth.GetColor("_Area1Color").R, cloth.GetColor("_Area2Color").R));
        element.StopAnimation();
        Assert.Equal((1, 0), (cloth.GetFloat("_Area1PatternGain"), cloth.GetColor("_Area2Color").R));
        element.RegionDebugging = true;
        // The debug material may take a while to come, but the way back is checked at once and has
        // to give the very same material.
        Until(() => element.Root.GetAllBelow<MeshRenderer>(includeInactive: true).Single().SharedMaterial != cloth);
        element.RegionDebugging = false;
        Assert.Same(cloth, element.Root.GetAllBelow<MeshRenderer>(includeInactive: true).Single().SharedMaterial);
    }

    [Fact]
    public void Pictures_that_are_asked_for_at_once_are_taken_once()
    {
        var thumbnails = new StyleThumbnailRenderer(textures, textures);
        textures.IsSlow = true;
        // Twenty ask for wool and twenty for silk, all before a texture has arrived.
        var asked = Enumerable.Range(0, 40)
            .Select(i => thumbnails.RenderStyleThumbnailAsync(new() { SurfaceTextureId = i % 2 == 0 ? "wool" : "silk" })).ToArray();
        textures.Give("silk");
        textures.Give("wool");
        var pictures = Run(Task.WhenAll(asked));
        Assert.Equal((2, 2), (pictures.Select(picture => picture.Item).Distinct().Count(), textures.Loads));
        foreach (var picture in pictures) picture.Dispose();
        // Textures are still slow, so a new load would wait in vain. The picture must have been
        // kept although all forty references were disposed.
        Assert.True(pictures[0].Handle == default && Run(thumbnails.RenderStyleThumbnailAsync(new() { SurfaceTextureId = "wool" })).IsAlive);
        Assert.Equal(2, textures.Loads);

        var icons = new SurfaceTextureIconRenderer();
        using var first = Run(icons.CachedRenderIconAsSprite("wool", null));
        // The id alone finds the kept icon; the other texture passed with it makes no difference.
        using var second = Run(icons.CachedRenderIconAsSprite("wool", new Texture(1, 1)));
        Assert.Same(first.Item, second.Item);
        Assert.False(Run(icons.CachedRenderIconAsTexture("", null)).IsAlive);
    }

    [Fact]
    public void A_kept_style_stays_chosen_when_the_picture_of_the_first_comes_after_that()
    {
        var kept = new LocalDiskDataRepository<Style>("styles", style => style.Id);
        Run(kept.BatchCreateAsync([new() { SurfaceTextureId = "wool", Color = Color.White }, new() { SurfaceTextureId = "silk", Color = Color.Black }]));
        var cell = (GenericItemPickerCellView)StepTemplates.CellOf(ItemPickerTemplates.PictureCell);
        var styles = new UgcStylesGalleryDataSource { _cellView = cell };
        styles.Initialize(kept, new(textures, textures));
        Assert.Equal(2, Run(styles.InitializeAndGetCountAsync()));
        var chosen = new List<Style>();
        styles.StyleSelected += chosen.Add;
        textures.IsSlow = true;
        var first = styles.InitializeCellViewAsync(cell, 0, isSelected: true, default);
        // Has to finish while the textures are still held back, so choosing can't depend on the
        // first cell's picture.
        Run(styles.OnItemClickedAsync(1, cell, wasSelected: false, default));
        textures.Give("wool");
        textures.Give("silk");
        Assert.True(Run(first));
        // The click and the late end of the first cell together raise StyleSelected just once.
        Assert.Single(chosen);
    }

    [Fact]
    public void A_garments_picture_leaves_it_as_it_was()
    {
        using var render = Run(renderer.RenderWearableAsync(Design("body")));
        // Gives the garment a known layer, so that a change left behind by taking the picture
        // would show below.
        render.Root!.SetLayerRecursive(Layers.Avatar);
        var icon = new WearableSkinIconService().RenderSkinIcon("mine", render)!;
        Assert.Equal(("mine_render", 256, Layers.Avatar), (icon.Name, icon.Width, render.Root!.Children[0].Layer));
        Assert.Null(new WearableSkinIconService().RenderSkinIcon("mine", Run(renderer.RenderWearableAsync(new()))));
    }

    [Fact]
    public void A_mesh_stands_by_itself_and_goes_with_its_last_reference()
    {
        var made = BodyMeshBuilder.ToMeshRenderer(Triangle("sleeve", 1));
        // Taken out before disposal, so that both can be asked afterwards whether they are alive.
        var (node, mesh) = (made.Item!.Node, made.Item.Mesh!);
        Assert.Equal(("generated-from-sleeve", 1), (mesh.Name, mesh.Submeshes.Count));
        made.Dispose();
        Step(2);
        Assert.False(node.IsAlive() || mesh.IsAlive());
    }

    private static IEnumerable<string> Shown(WearableRender render) =>
        render.Root!.Children.Where(element => element.IsActive).Select(element => element.Name).Order();

    private static Wearable Design(params string[] elements) => new() { Splits = [.. elements.Select(id => new Split { ElementId = id, Regions = [] })] };

    /// <summary>
    /// The corners lie at height, height and height + 1, which gives the bounds a known top.
    /// Normals, tangents and texture coordinates are zeros, one for each vertex.
    /// </summary>
    private static SlotDataAsset Triangle(string name, float height) => new()
    {
        Name = name,
        Material = new() { Template = new(Shader.Get("Custom/Regions")), TextureProperties = [] },
        MeshData = new()
        {
            Vertices = [new(0, height, 0), new(1, height, 0), new(0, height + 1, 0)], Normals = new Vector3[3], Tangents = new Vector4[3], Uv0 = new Vector2[3],
            Submeshes = [[0, 1, 2]], Bones = [], Weights = new BoneWeight[3],
        },
    };
}
