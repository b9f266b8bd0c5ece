/*
 * Checks the garments on a body built once: alone at rest, against the builds for men and women,
 * and as outfits in poses where cloth tends to come through cloth. The outfit tests follow one
 * path: a clip becomes a Still, an Outfit is laid on it, and the areas of the faults found there
 * are held below a limit. Other tests look at the meshes directly, with Shaped applying a blend
 * shape and Buried measuring what lies under the skin.
 */
using System.Numerics;
using Moxaris.Characters;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Fitting;
using Moxaris.ContentBuilder.Movement;
using Moxaris.ContentBuilder.Wardrobe;
using Moxaris.ContentBuilder.Wardrobe.Hair;

namespace Moxaris.ContentBuilder.Tests.Wardrobe;

public class WardrobeTests
{
    /// <summary>
    /// Must stay above Body: static fields are set in the order they are written, and Body takes
    /// this mesh.
    /// </summary>
    private static readonly BodyMesh mesh = BodyMesh.Build();

    internal static readonly BodySurface Body = new(mesh);

    /// <summary>The app asks for these by their ids.</summary>
    [Fact]
    public void Has_what_avatars_wear_at_first()
    {
        var styles = WardrobeContent.Garments.Select(garment => garment.Style).Concat(Hairstyles.All.Select(hair => hair.Style)).ToArray();
        // Equal to its own distinct version means that no style occurs twice, among garments and
        // hair together. The lookups with Single rely on that.
        Assert.Equal(styles.Distinct(), styles);
        string[] wanted =
        [
            "underwearBottom-0001-boxers", "underwearTop-0002-tankTop", "hair-0026-buzz", "hair-0007-braid",
            "underwearBottom-0002-panties", "underwearTop-0003-bra", "hair-0056-tikTok", "hair-0001-bob",
        ];
        Assert.Empty(wanted.Except(styles));
    }

    [Theory]
    [InlineData("underwearBottom-0001-boxers")]
    [InlineData("shirt-0001-tee")]
    [InlineData("pants-0001-jeans")]
    [InlineData("dress-0001-summer")]
    [InlineData("jacket-0001-biker")]
    [InlineData("shoes-0001-sneakers")]
    public void Clothes_lie_on_the_skin_of_every_build(string style)
    {
        var mesh = WardrobeContent.Garments.Single(garment => garment.Style == style).Make(Body)[0].Slots[0].MeshData!;
        Assert.InRange(mesh.Vertices.Length, 500, 5000);
        Assert.All(mesh.Weights, weight => Assert.Equal(1, Vector4.Dot(weight.Weights, Vector4.One), 0.001f));
        // Shoes are checked only for size and weights.
        if (style.StartsWith("shoes", StringComparison.Ordinal)) return;
        // Each build is measured with the shape that fits the cloth to it; the common body needs
        // none. Up to 1 vertex in 100 may lie inside.
        Assert.InRange(Buried(mesh, Body.Common, null), 0, 0.01);
        Assert.InRange(Buried(mesh, Body.Man, "refitting.male"), 0, 0.01);
        Assert.InRange(Buried(mesh, Body.Woman, "refitting.female"), 0, 0.01);
    }

    [Theory]
    [InlineData("skirt-0001-flared", "female")]
    [InlineData("skirt-0001-flared", "male")]
    [InlineData("skirt-0002-leather", "female")]
    public void Skirts_cover_those_who_sit_and_not_their_hands(string style, string build)
    {
        var seated = Still.Of(Clips.All().Single(clip => clip.Name == "pose_seated")).Single();
        // Lengths are in metres, so all faults together may cover 3 square centimetres.
        Assert.InRange(new Outfit(mesh, Body, build, [style]).At(seated).Sum(fault => fault.Area), 0, 3e-4f);
    }

    [Theory]
    [InlineData("female", "shirt-0001-tee", "pants-0001-jeans")]
    [InlineData("male", "hoodie-0001-classic", "pants-0002-joggers")]
    [InlineData("male", "hoodie-0002-zip", "underwearTop-0002-tankTop", "shorts-0001-denim")]
    [InlineData("female", "jacket-0001-biker", "shirt-0001-tee", "skirt-0001-flared")]
    public void Tops_lie_on_the_lap_of_those_who_sit(string build, params string[] styles)
    {
        var seated = Still.Of(Clips.All().Single(clip => clip.Name == "pose_seated")).Single();
        Assert.InRange(new Outfit(mesh, Body, build, styles).At(seated).Sum(fault => fault.Area), 0, 4e-4f);
    }

    /// <summary>Also with the widest hips and the narrowest waist that people can choose, and the other way round.</summary>
    [Theory]
    [InlineData(1, 1, "shirt-0002-oxford", "skirt-0001-flared")]
    [InlineData(1.18f, 0.86f, "shirt-0001-tee", "pants-0002-joggers")]
    [InlineData(1.18f, 0.86f, "shirt-0001-tee", "underwearBottom-0001-boxers")]
    [InlineData(1.18f, 0.86f, "jacket-0001-biker", "shirt-0001-tee", "pants-0002-joggers")]
    [InlineData(0.87f, 1.18f, "underwearTop-0002-tankTop", "skirt-0002-leather")]
    public void Waistbands_stay_below_tops_on_all_figures(float hips, float waist, params string[] styles)
    {
        // The factors scale single bones for this still. Wide hips with a narrow waist push the
        // waistband out while the top above it gets narrower.
        var standing = Still.Of(Clips.All().Single(clip => clip.Name == "pose_standing"), ("Hips", hips), ("Spine", waist)).Single();
        // Half a square centimetre, tighter than the limits for those who sit.
        Assert.InRange(new Outfit(mesh, Body, "female", styles).At(standing).Sum(fault => fault.Area), 0, 0.5e-4f);
    }

    [Fact]
    public void Thighs_push_no_skirt_through_a_top_when_knees_bend()
    {
        var dipping = Still.Of(Dances.StarJump().ToPose(0.2f, "dipping")).Single();
        var outfit = new Outfit(mesh, Body, "male", ["skirt-0001-flared", "underwearTop-0002-tankTop"]);
        Assert.InRange(outfit.At(dipping).Sum(fault => fault.Area), 0, 2e-4f);
    }

    [Theory]
    [InlineData("female", "jacket-0002-denim", "shirt-0002-oxford", "pants-0001-jeans")]
    [InlineData("male", "jacket-0001-biker", "underwearTop-0002-tankTop", "pants-0001-jeans")]
    [InlineData("male", "hoodie-0002-zip", "shirt-0001-tee", "pants-0002-joggers")]
    public void What_is_worn_below_open_clothes_stays_there(string build, params string[] styles)
    {
        // Raised arms pull open tops upwards, away from what is worn below them.
        var raised = Still.Of(Clips.All().Single(clip => clip.Name == "pose_arms_up")).Single();
        Assert.InRange(new Outfit(mesh, Body, build, styles).At(raised).Sum(fault => fault.Area), 0, 6e-4f);
    }

    [Theory]
    [InlineData("male", "shoes-0002-boots", "pants-0003-chinos")]
    [InlineData("female", "hoodie-0001-classic", "bag-0001-backpack")]
    [InlineData("male", "jacket-0003-puffer", "bag-0002-beltBag")]
    public void Hems_lie_over_shoes_and_bags_over_tops(string build, string below, string above)
    {
        var walking = Still.Of(Clips.All().Single(clip => clip.Name == "pose_walking")).Single();
        // Hoods fall over straps that hang in the air behind the back, which counts here.
        Assert.DoesNotContain(new Outfit(mesh, Body, build, [below, above]).At(walking),
            fault => fault.What == $"{below} through {above}" && fault.Area > 4e-4f);
    }

    /// <summary>
    /// Tests the trouser legs point by point, first below the top of the boots and then just above
    /// it, before looking at the whole outfit in a walking pose.
    /// </summary>
    [Fact]
    public void Joggers_go_into_boots()
    {
        var joggers = WardrobeContent.Garments.Single(garment => garment.Style == "pants-0002-joggers").Hung(Body);
        var boots = Shoes.Boots.Hung(Body).Surface();
        // Measures distances from the boots alone, not from the body: negative is inside them.
        var field = new DistanceField(boots.Positions, boots.Normals, boots.Submeshes[0]);
        // Below 16.5 cm the points must be inside the boots. The -1 is merely a bound that no
        // distance there comes near.
        Assert.All(joggers.Points.Where(point => point.OverBoots.Y < 0.165f), point => Assert.InRange(field.At(point.OverBoots, out _), -1, 0));
        // Right above them they don't stand out.
        Assert.All(joggers.Points.Where(point => point.OverBoots.Y is > 0.165f and < 0.2f),
            point => Assert.InRange(Body.Common.Distance.At(point.OverBoots, out _), 0, 0.01f));
        var walking = Still.Of(Clips.All().Single(clip => clip.Name == "pose_walking")).Single();
        Assert.InRange(new Outfit(mesh, Body, "male", ["pants-0002-joggers", Shoes.Boots.Style]).At(walking).Sum(fault => fault.Area), 0, 0.5e-4f);
    }

    [Theory]
    [InlineData("idle", "skirt-0001-flared")]
    [InlineData("idle-calm", "skirt-0001-flared")]
    [InlineData("idle-open", "dress-0001-summer")]
    public void Skirts_hang_as_far_to_either_side_of_who_stands_at_ease(string manner, string style)
    {
        // A manner can give several stills; the first is enough to see how the skirt hangs.
        var still = Still.Of(Manner.All.Single(known => known.Name == manner).ToClip()).First();
        // Both shapes are set fully, so the skirt is seen as women wear it.
        var skirt = new Layer(style, 1, WardrobeContent.Garments.Single(garment => garment.Style == style).Worn(Body, []).Mesh, new HashSet<int>(),
            new Dictionary<string, float> { ["female"] = 1, ["refitting.female"] = 1 });
        var hips = Vector3.Transform(Skeleton.Joint("Hips"), still.Bones[Skeleton.Index("Hips")]);
        // Takes the points below 0.7 m and measures sideways from the posed hips, as someone at
        // ease may have shifted them.
        float[] hem = [.. skirt.In(still).Positions.Where(place => place.Y < 0.7f).Select(place => place.X - hips.X)];
        // The sum is twice the distance of the hem's middle from the hips: -0.25 and 0.27 give
        // 0.02. So the middle may be 2 cm off.
        Assert.InRange(hem.Max() + hem.Min(), -0.04f, 0.04f);
    }

    /// <summary>
    /// Looks along the Z axis through a grid of points on the hood and checks at each that the
    /// surfaces come in the right order. Layers that cut through each other swap places and break
    /// it.
    /// </summary>
    [Theory]
    [InlineData("hoodie-0001-classic", "refitting.male")]
    [InlineData("hoodie-0001-classic", "refitting.female")]
    [InlineData("hoodie-0002-zip", "refitting.male")]
    [InlineData("hoodie-0002-zip", "refitting.female")]
    public void Layers_of_a_hood_lie_apart(string style, string build)
    {
        var mesh = WardrobeContent.Garments.Single(garment => garment.Style == style).Worn(Body, []).Mesh;
        var (places, triangles) = (Shaped(mesh, build), mesh.Submeshes[0].Chunk(3).ToArray());
        // 61 by 25 looks, 1525 in all, from 6.3 cm on one side to 6.3 cm on the other and from
        // 1.395 to 1.443 m high. At most 76 of them may be cut.
        var looks = from x in Enumerable.Range(-30, 61) from y in Enumerable.Range(0, 25) select new Vector2(0.0021f * x, 1.395f + 0.002f * y);
        Assert.InRange(looks.Average(look => IsCut(look) ? 1 : 0), 0, 0.05);

        // Whoever looks through it from behind sees the outside and the inside of each layer in turn.
        bool IsCut(Vector2 look)
        {
            var sides = new List<(float Depth, bool IsOutside)>();
            foreach (var corners in triangles)
            {
                var (a, b, c) = (places[corners[0]], places[corners[1]], places[corners[2]]);
                // Each area lies opposite the corner it belongs to, so it serves as that corner's
                // weight when the depth is worked out.
                var (u, v, w) = (Area(b, c), Area(c, a), Area(a, b));
                // Equal signs mean that the look passes through the triangle. The sign itself
                // tells which way it faces: negative areas are clockwise with X to the right and Y
                // up, which is the outside as seen from behind.
                if (u > 0 == v > 0 && v > 0 == w > 0) sides.Add(((a.Z * u + b.Z * v + c.Z * w) / (u + v + w), u < 0));
            }
            // Sorted from the back, even places must be outsides and odd ones insides. Outside,
            // inside, outside, inside is fine; two outsides in a row are a cut. A look that meets
            // nothing isn't one.
            return sides.OrderBy(side => side.Depth).Where((side, i) => side.IsOutside != (i % 2 == 0)).Any();

            // Twice the signed area of the triangle between the look and an edge.
            float Area(Vector3 from, Vector3 to) => (from.X - look.X) * (to.Y - look.Y) - (from.Y - look.Y) * (to.X - look.X);
        }
    }

    [Theory]
    [InlineData("hoodie-0001-classic")]
    [InlineData("hoodie-0002-zip")]
    public void Hoods_stay_below_long_hair_on_people_with_a_full_chest(string style)
    {
        var mesh = WardrobeContent.Garments.Single(garment => garment.Style == style).Worn(Body, []).Mesh;
        // Pairs each vertex with its bones' shares and keeps the low back end of the hood, more
        // than 13 cm behind the middle.
        var lowEnd = mesh.Vertices.Zip(mesh.Weights, (place, weight) => (Place: place, Bones: BoneMix.Of(weight)))
            .Where(point => point.Place is { Y: > 1.3f, Z: < -0.13f })
            .ToArray();
        Assert.NotEmpty(lowEnd);
        // Cloth follows a bone by its share. With at most a tenth on the chest, this end hardly
        // moves back into the hair when that bone is made larger.
        Assert.InRange(lowEnd.Max(point => point.Bones[Skeleton.Index("Chest")]), 0, 0.1f);
    }

    /// <summary>
    /// Makes the same garment twice and compares vertices and pixels exactly, so chance or an
    /// unstable order in the making would show.
    /// </summary>
    [Fact]
    public void The_same_sources_give_the_same_bytes()
    {
        var (first, second) = (Tops.Tee.Make(Body)[0], Tops.Tee.Make(Body)[0]);
        Assert.Equal(first.Slots[0].MeshData!.Vertices, second.Slots[0].MeshData!.Vertices);
        foreach (var (a, b) in first.Textures.Zip(second.Textures)) Assert.Equal(a.Pixels, b.Pixels);
    }

    /// <summary>The share of the cloth that is inside the body.</summary>
    private static double Buried(MeshData mesh, BodyForm form, string? shape) =>
        Shaped(mesh, shape).Average(place => form.Distance.At(place, out _) < 0 ? 1 : 0);

    /// <summary>
    /// Gives the places with one blend shape fully applied, on a copy so that the mesh stays
    /// unchanged. With null or a shape the mesh lacks, they are the places at rest.
    /// </summary>
    private static Vector3[] Shaped(MeshData mesh, string? shape)
    {
        var places = (Vector3[])mesh.Vertices.Clone();
        if (mesh.BlendShapes.Find(known => known.Name == shape) is { } moves)
            for (var i = 0; i < moves.Vertices.Length; i++) places[moves.Vertices[i]] += moves.Positions[i];
        return places;
    }
}
