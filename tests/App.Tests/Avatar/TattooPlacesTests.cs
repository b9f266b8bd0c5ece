/*
 * Checks tattoos against the real content. Two tests look at a tattoo on an avatar through
 * RevealAsync and compare the slots of what is worn before, during and after. The third needs no
 * avatar: it takes points of a tattoo's picture through the numbers of its preset to the texture
 * coordinates of the body mesh, and from there to a place, a normal and a bone on the skin.
 */
using System.Numerics;
using Moxaris.Characters;
using Moxaris.Components.Avatars;
using Moxaris.Models;

namespace Moxaris.App.Tests.Avatar;

/// <summary>Where the pictures of tattoos lie on the built body, and what lies over them.</summary>
public class TattooPlacesTests : ContentTest
{
    /// <summary>What is worn stays worn all the while.</summary>
    [Theory]
    [InlineData("female", UnifiedTattooSlot.LeftTopForearm, "", "")]
    [InlineData("female", UnifiedTattooSlot.LeftTopOuterArm, "shirt", "underwearTop")]
    [InlineData("female", UnifiedTattooSlot.LowerStomach, "legs shirt", "underwearBottom underwearTop")]
    [InlineData("male", UnifiedTattooSlot.LowerStomach, "legs shirt", "underwearBottom")]
    [InlineData("male", UnifiedTattooSlot.LeftSideCalf, "legs", "underwearBottom")]
    public void Clothes_step_aside_while_somebody_looks_at_a_tattoo_below(string build, string place, string gone, string instead)
    {
        var avatar = Run(AvatarsFactory.CreateUnifiedMoxariAsync(new AvatarDefinition
        {
            Species = MoxariSpecies.Unified,
            DNA = new() { [build] = 1 },
            Outfits = [["shirt-0001-tee_skin0000", "pants-0001-jeans_skin0000"]],
        }.SerializeDefinition()))!;
        var (before, definition) = (Seen(), avatar.GetDefinition());
        // Subscribed once the avatar is made, so an update that fails the test can only come from
        // looking.
        avatar.Updated += () => Assert.Fail("Nobody has changed it.");
        Run(avatar.RevealAsync(place));
        // Except keeps the order of its first list, so the sorted slots give a fixed text. Where
        // nothing covers the tattoo, as on the forearm, both texts are empty.
        Assert.Equal((gone, instead), (string.Join(' ', before.Except(Seen())), string.Join(' ', Seen().Except(before))));
        Assert.Equal(definition, avatar.GetDefinition());
        Run(avatar.RevealAsync(null));
        Assert.Equal(before, Seen());

        string[] Seen() => [.. avatar.Moxari.OutfitAssets.Select(piece => piece.Metadata.Slot!).Order()];
    }

    [Fact]
    public void Whoever_becomes_a_woman_while_somebody_looks_at_a_tattoo_is_never_seen_with_a_bare_chest()
    {
        using var avatar = Run(AvatarsFactory.CreateUnifiedMoxariAsync(new AvatarDefinition
        {
            Species = MoxariSpecies.Unified,
            DNA = new() { ["male"] = 1 },
            Outfits = [["shirt-0001-tee_skin0000"]],
        }.SerializeDefinition()))!;
        Run(avatar.RevealAsync(UnifiedTattooSlot.LowerBack));
        var seen = new List<bool>();
        // Notes at each rebuild whether the chest is covered. A rebuild in between, with the new
        // body but not yet the top, would add a false to the list.
        avatar.Moxari.RootRebuilt += () => seen.Add(avatar.Moxari.OutfitAssets.Any(piece => piece.Metadata.Slot == UnifiedOutfitSlot.UnderwearTop));
        foreach (var build in (string[])["female", "male"]) Run(avatar.BodyVariation!.SetPresetAsync(new() { StartingBodyVariation = build }));
        Assert.Equal([true, false], seen);
    }

    [Theory]
    [InlineData(UnifiedTattooSlot.LeftTopForearm, "LeftLowerArm")]
    [InlineData(UnifiedTattooSlot.LeftTopOuterArm, "LeftUpperArm")]
    [InlineData(UnifiedTattooSlot.RightSideThigh, "RightUpperLeg")]
    [InlineData(UnifiedTattooSlot.RightSideAboveTheKnee, "RightUpperLeg RightLowerLeg")]
    [InlineData(UnifiedTattooSlot.LeftSideCalf, "LeftLowerLeg")]
    [InlineData(UnifiedTattooSlot.LeftSideBelowKnee, "LeftLowerLeg")]
    [InlineData(UnifiedTattooSlot.LowerBack, "Hips Spine")]
    [InlineData(UnifiedTattooSlot.LowerStomach, "Hips Spine")]
    public void Each_tattoo_lies_whole_and_upright_on_the_part_that_its_place_names(string place, string bones)
    {
        using var species = Run(assets.LoadAssetAsync<BodyTypeContainer>("unified"));
        var body = species.Item!.SlotDataAssets.First(slot => slot.Name == "body_geo").MeshData!;
        var preset = UnifiedTattooSlot.TattooTransformPresets.First(preset => preset.Id == place);

        // Walks over the picture in five rows of five points, edges included. For i = 7 that is x
        // = 2 / 4 = 0.5 and, as 7 / 5 is cut to 1, y = 0.25.
        for (var i = 0; i < 25; i++)
        {
            var (_, _, bone) = At(i % 5 / 4f, i / 5 / 4f);
            Assert.True(bones.Split(' ').Any(name => bone == name + "Flesh"), $"{place} reaches to {bone}");
        }
        var (middle, normal, _) = At(0.5f, 0.5f);
        Assert.InRange(Vector3.Distance(middle, UnifiedTattooSlot.Middles[place]), 0, 0.01f);
        var (right, up) = (At(0.6f, 0.5f).Place - middle, At(0.5f, 0.6f).Place - middle);
        // Whoever looks at the skin looks against its normal. On the stomach, where the normal is
        // about +Z, up crossed with -Z gives -X, and the picture's right must point that way too.
        Assert.True(Vector3.Dot(Vector3.Cross(up, -normal), right) > 0, "It is mirrored.");
        Assert.InRange(right.Length() / up.Length(), 0.6f, 1.4f);
        // 0.9 allows a lean of about 26 degrees. Arms are let off, as they don't hang down in the
        // mesh.
        Assert.True(place.Contains("arm", StringComparison.OrdinalIgnoreCase) || up.Y > 0.9f * up.Length(), "It isn't upright.");
        // The body faces +Z, so a normal that points well forwards tells the stomach from the
        // back.
        if (place.StartsWith("Lower")) Assert.Equal(place == UnifiedTattooSlot.LowerStomach, normal.Z > 0.7f);

        // From a point of the picture to the skin, as the skin's shader goes the other way.
        (Vector3 Place, Vector3 Normal, string Bone) At(float x, float y)
        {
            // A larger scale makes a smaller picture: unturned and at scale 20, the point (1, 0.5)
            // lies 0.5 / 20 = 0.025 beside the middle.
            var away = Vector2.Transform(new Vector2(x, y) - new Vector2(0.5f), Matrix3x2.CreateRotation(-preset.Rotation * MathF.PI / 180)) / preset.Scale;
            // Positions run from -1 to 1 and texture coordinates from 0 to 1, so position 0 is the
            // middle at 0.5.
            var uv = (new Vector2(preset.PositionX, preset.PositionY) + Vector2.One) / 2 + away;
            foreach (var corners in body.Submeshes.SelectMany(list => list.Chunk(3)))
            {
                var (a, b, c) = (body.Uv0[corners[0]], body.Uv0[corners[1]] - body.Uv0[corners[0]], body.Uv0[corners[2]] - body.Uv0[corners[0]]);
                var area = b.X * c.Y - b.Y * c.X;
                // Shares of the second and third corner; the first has the rest. Inside the
                // triangle none is below 0 and they add up to 1.
                var (v, w) = (((uv - a).X * c.Y - (uv - a).Y * c.X) / area, (b.X * (uv - a).Y - b.Y * (uv - a).X) / area);
                // Negated as a whole so that a triangle without area, whose shares are no numbers,
                // is skipped too. The small margin keeps points on an edge from falling between
                // two triangles.
                if (!(v >= -0.001f && w >= -0.001f && v + w <= 1.001f)) continue;
                Vector3 Mix(Vector3[] values) => values[corners[0]] * (1 - v - w) + values[corners[1]] * v + values[corners[2]] * w;
                return (Mix(body.Vertices), Vector3.Normalize(Mix(body.Normals)), body.Bones[body.Weights[corners[0]].Bone0].Name);
            }
            throw new Xunit.Sdk.XunitException($"{place} goes beyond the skin at {x}, {y}.");
        }
    }
}
