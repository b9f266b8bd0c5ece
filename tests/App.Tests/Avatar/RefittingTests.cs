/*
 * Checks how clothes made for one body are moved to fit another. RbfInterpolation is tried
 * directly with known changes of a point cloud, and RefittingService through the blend shapes that
 * it adds to a mesh. Vectors stands in for the loader of body points and lets a test set the size,
 * version, absence or damage of a body. Solved results go to a cache file, which a later service
 * reads, so the tests of the cache depend on the order of their Fit calls.
 */
using System.Numerics;
using Moxaris.Characters;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Files;
using Moxaris.Models;

namespace Moxaris.App.Tests.Avatar;

public class RefittingTests : AppTest
{
    /// <summary>
    /// Sine and cosine at different paces scatter the 60 points without chance, so each run solves
    /// the same problem. Heights go from 0 to 59 / 40 * 0.4 = 0.59.
    /// </summary>
    private static readonly Vector3[] skin = [.. Enumerable.Range(0, 60).Select(i => new Vector3(MathF.Sin(i), i / 40f, MathF.Cos(i * 1.7f)) * 0.4f)];
    private static readonly Vector3[] cloth = [new(0.1f, 0.2f, 0.5f), new(-0.3f, 0.4f, 0), new(0.9f, -0.5f, 0.2f)];

    private readonly Vectors vectors = new();

    private static string CacheFile => Path.Combine(Folders.Data, "avatar-deformation-data.json");

    [Fact]
    public void Points_reach_their_places_and_all_else_goes_along()
    {
        // Solve finds the weights that carry the skin to its changed places, and Move uses them
        // for any places. It returns offsets, not new places, so no change gives zeros.
        Vector3[] Moves(Func<Vector3, Vector3> change, Vector3[] places) =>
            new RbfInterpolation(skin, RbfInterpolation.Solve(skin, [.. skin.Select(change)])).Move(places);

        Assert.Equal(new Vector3[3], Moves(point => point, cloth));
        // Scaling, turning and shifting are the same rule everywhere, so the cloth has to follow
        // exactly although none of its points was solved for.
        var change = Matrix4x4.CreateScale(1.1f, 0.9f, 1.2f) * Matrix4x4.CreateRotationY(0.2f) * Matrix4x4.CreateTranslation(0.1f, 0, -0.3f);
        AssertMoved(place => Vector3.Transform(place, change), cloth, Moves(point => Vector3.Transform(point, change), cloth));
        Vector3 Bulge(Vector3 point) => point * (1 + 0.1f * MathF.Sin(point.Y * 9));
        // A bulge is not such a rule, so it is checked just at the solved points themselves.
        AssertMoved(Bulge, skin, Moves(Bulge, skin));
    }

    [Fact]
    public void Few_points_and_points_at_one_place_still_have_a_solution()
    {
        // One point alone says little about a change, and doubled points give the equations equal
        // rows, which a plain solver can't handle.
        foreach (var points in (Vector3[][])[[Vector3.One], [.. skin, .. skin]])
            AssertMoved(point => point + Vector3.UnitY, points,
                new RbfInterpolation(points, RbfInterpolation.Solve(points, [.. points.Select(point => point + Vector3.UnitY)])).Move(points));
    }

    [Fact]
    public void Each_mesh_gets_each_shape_once()
    {
        var (service, shirt) = (new RefittingService(vectors), Wearable("shirt"));
        // The second call comes while the first still waits for its points, as LoadAsync yields.
        // Both want the same shape, and the mesh must get it once.
        Run(Task.WhenAll(service.AddBodyVariationBlendShapeAsync(shirt, "male"), service.AddBodyVariationBlendShapeAsync(shirt, "male")));
        Run(service.AddBodyVariationBlendShapeAsync(shirt, "female"));
        Run(service.AddBodyVariationBlendShapeAsync(shirt, "male"));
        var shapes = shirt.Slots[0].MeshData!.BlendShapes;
        Assert.Equal(["own", "refitting.male", "refitting.female"], shapes.Select(shape => shape.Name));
        AssertMoved(place => place * vectors.Male, cloth, shapes[1].Positions);
        // Four calls, but one load for the source and one for each body: later calls use what is
        // there.
        Assert.Equal(["source", "male", "female"], vectors.Loaded);
        Assert.Empty(Reports);
    }

    [Theory]
    [InlineData("shirt", true)]
    [InlineData("hat", false)]
    public void What_fits_already_is_left_alone_and_loads_nothing(string subcategory, bool bringsShape)
    {
        var wearable = Wearable(subcategory);
        var mesh = wearable.Slots[0].MeshData!;
        // The name alone marks the shape as present; it has no positions, and the service must not
        // fill them in.
        if (bringsShape) mesh.BlendShapes.Add(new("refitting.male", [], []));
        BlendShape[] before = [.. mesh.BlendShapes];
        Run(new RefittingService(vectors).AddBodyVariationBlendShapeAsync(wearable, "male"));
        Assert.Equal(before, mesh.BlendShapes);
        Assert.Empty(vectors.Loaded);
        Assert.Empty(Reports);
    }

    [Fact]
    public void Later_starts_solve_only_what_has_a_new_version()
    {
        Fit();
        var file = File.ReadAllText(CacheFile);
        // The body changes but its version doesn't, so the next Fit must still give the cached 1.1
        // and leave the file as it is. Once the version is "2", the same body is solved again,
        // gives 1.5, and the file is rewritten.
        vectors.Male = 1.5f;
        AssertMoved(place => place * 1.1f, cloth, Fit());
        Assert.Equal(file, File.ReadAllText(CacheFile));

        vectors.Version = "2";
        AssertMoved(place => place * 1.5f, cloth, Fit());
        Assert.NotEqual(file, File.ReadAllText(CacheFile));
        Assert.Empty(Reports);
    }

    [Theory]
    [InlineData("")]
    [InlineData("{\"dataMap\":{\"ma")]
    [InlineData("{\"dataMap\":null}")]
    [InlineData("{\"dataMap\":{\"male\":null}}")]
    [InlineData("{\"dataMap\":{\"male\":{\"meshDeformDriverDataMap\":{\"shirt\":{\"_serializableWeightMatrix\":[[1,2,3]]}},\"wasProcessed\":true,"
        + "\"version\":\"1\"}}}")]
    [InlineData("{\"dataMap\":{\"male\":{\"meshDeformDriverDataMap\":{\"shirt\":{\"_serializableWeightMatrix\":[[1]]}},\"wasProcessed\":true,"
        + "\"version\":\"1\"}}}")]
    public void A_damaged_cache_costs_only_time(string text)
    {
        // The texts go from empty and cut off to well-formed. The last two claim to be processed
        // and have the current version, so the version can't rule them out; their matrices have
        // the wrong size for 60 points.
        File.WriteAllText(CacheFile, text);
        AssertMoved(place => place * vectors.Male, cloth, Fit());
        // Just the male shape was asked for, yet the new file holds the other body too.
        Assert.Contains("\"female\"", File.ReadAllText(CacheFile));
    }

    [Fact]
    public void A_body_without_points_is_reported_and_the_other_one_works()
    {
        vectors.Missing = "female";
        var (service, shirt) = (new RefittingService(vectors), Wearable("shirt"));
        Run(service.AddBodyVariationBlendShapeAsync(shirt, "female"));
        Assert.Equal(
        [
            "Error [AvatarBodyDeformation] couldn't load utility vector for ID female",
            "Error [RefittingService] refitting solves not ready for util mesh shirt and body variation female",
        ], Reports);
        // The same service goes on after the failure, and the failed body has left no shape on the
        // mesh.
        Run(service.AddBodyVariationBlendShapeAsync(shirt, "male"));
        Assert.Equal(["own", "refitting.male"], shirt.Slots[0].MeshData!.BlendShapes.Select(shape => shape.Name));
    }

    [Fact]
    public void Parts_and_bodies_with_wrong_points_are_reported_and_the_others_work()
    {
        // Runs for each loaded body, the source included. The shoes without regions go in first,
        // so the shirt is then at index 1. The male shirt has 59 points against 60 in the source
        // and can't be matched with it.
        vectors.Damage = vector =>
        {
            vector.UtilMeshes.Insert(0, new() { UtilityMesh = UtilMeshName.shoes });
            if (vector.VectorName == "male") vector.UtilMeshes[1].UMeshRegions[0].UniquePoints = skin[1..];
        };
        var (service, shirt) = (new RefittingService(vectors), Wearable("shirt"));
        foreach (var variation in (string[])["male", "female"]) Run(service.AddBodyVariationBlendShapeAsync(shirt, variation));
        Assert.Equal(["own", "refitting.female"], shirt.Slots[0].MeshData!.BlendShapes.Select(shape => shape.Name));
        Assert.Contains("Error [AvatarBodyDeformation] did not find any regions under shoes", Reports);
        Assert.Contains(Reports, report => report.StartsWith("Error [AvatarBodyDeformation] couldn't solve the body variation male", StringComparison.Ordinal));
    }

    /// <summary>How a new service moves a shirt for a man.</summary>
    private Vector3[] Fit()
    {
        var shirt = Wearable("shirt");
        Run(new RefittingService(vectors).AddBodyVariationBlendShapeAsync(shirt, "male"));
        // Single also fails the test if the shape is missing or was added twice.
        return shirt.Slots[0].MeshData!.BlendShapes.Single(shape => shape.Name == "refitting.male").Positions;
    }

    /// <summary>
    /// Compares places after the move, not the moves: a point at 0.5 that should be at 0.55 needs
    /// an offset of 0.05, give or take 0.0001.
    /// </summary>
    private static void AssertMoved(Func<Vector3, Vector3> change, Vector3[] places, Vector3[] moves) =>
        Assert.All(places.Zip(moves, (place, move) => Vector3.Distance(change(place), place + move)), distance => Assert.InRange(distance, 0, 0.0001f));

    /// <summary>
    /// The subcategory is what leads to a utility mesh, so "shirt" is refitted and "hat" isn't. The
    /// shape "own" is there to show that existing shapes stay, and stay first.
    /// </summary>
    private static OutfitAsset Wearable(string subcategory) =>
        new(AssetLod.Mid, new(null, null) { Id = subcategory, Subcategory = subcategory },
            new() { Name = subcategory, WardrobeSlot = subcategory, Entries = [] }, [new()
            {
                Name = subcategory,
                Material = new() { Name = "cloth", Template = new(Shader.Get("Engine/Unlit")), TextureProperties = [] },
                MeshData = new()
                {
                    Vertices = cloth,
                    Normals = [],
                    Tangents = [],
                    Uv0 = [],
                    Submeshes = [],
                    Bones = [],
                    Weights = [],
                    BlendShapes = [new("own", [], [])],
                },
            }], []);

    /// <summary>Women are as they were made, and men larger.</summary>
    private sealed class Vectors : IUtilityVectorService
    {
        /// <summary>
        /// Changing this without Version makes a body that differs from the cache with nothing to
        /// tell of it.
        /// </summary>
        public float Male { get; set; } = 1.1f;

        public string Version { get; set; } = "1";

        public string? Missing { get; set; }

        public Action<UtilityVectorContainer>? Damage { get; set; }

        /// <summary>
        /// Ids in the order of the calls, noted before anything can fail, so a missing body is
        /// listed as well.
        /// </summary>
        public List<string?> Loaded { get; } = [];

        public async Task<Ref<UtilityVectorContainer>> LoadAsync(string? vectorId)
        {
            Loaded.Add(vectorId);
            // Gives control back before the points are there, so that calls started together
            // really overlap.
            await Task.Yield();
            if (vectorId == Missing) return default;
            // Source and female have the same size, so the female shape moves nothing.
            var size = vectorId == "male" ? Male : 1;
            var vector = new UtilityVectorContainer
            {
                VectorName = vectorId,
                Version = Version,
                UtilMeshes = [new() { UtilityMesh = UtilMeshName.shirt, UMeshRegions = [new() { UniquePoints = [.. skin.Select(point => point * size)] }] }],
            };
            // Comes last, so that it sees the finished vector and can spoil any part of it.
            Damage?.Invoke(vector);
            return CreateRef.FromAny(vector);
        }

        public UtilMeshName GetUtilityMeshFromAssetCategory(OutfitAsset asset) => UtilityMeshConverter.GetUtilityMeshFromAssetCategory(asset);
    }
}
