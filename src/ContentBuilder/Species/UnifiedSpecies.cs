/*
 * Assembles the package of the unified body from a finished BodyMesh. Build makes the materials,
 * finds how shaded the head and body are, lightens the shade around the eyes, and then turns each
 * part of the body into a slot with its material and mesh. The race's base recipe lists all these
 * slots, and the Dna has an entry for each variation that is not a movement.
 */
using System.Numerics;
using Moxaris.Characters;
using Moxaris.Characters.BonusComponents;
using Moxaris.Characters.Dynamics;
using Moxaris.Characters.EyeAim;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Movement;
using Moxaris.ContentBuilder.Surfaces;

namespace Moxaris.ContentBuilder.Species;

/// <summary>The "unified" body as the app loads it: its slots, skeleton, shapes and surfaces.</summary>
public static class UnifiedSpecies
{
    public const string Name = "unified";

    /// <summary>The name of each surface tells the app which material slot it shows.</summary>
    private const string Skin = "unified_Body_Translucency", EyeSurface = "unified_Eyes",
        BrowSurface = "unified_Eyebrow", LashSurface = "unified_Lashes", TeethSurface = "unified_Teeth";

    /// <summary>
    /// Parts that are not listed here get the skin, so a new part with another surface needs an
    /// entry.
    /// </summary>
    private static readonly Dictionary<string, string> surfaces = new()
    {
        [Eyes.Left] = EyeSurface,
        [Eyes.Right] = EyeSurface,
        [Brows.Name] = BrowSurface,
        [Lashes.Name] = LashSurface,
        [Teeth.Name] = TeethSurface,
    };

    public static CharacterPackage Build(BodyMesh body)
    {
        var materials = SpeciesMaterials.Build(body, Skin, EyeSurface, BrowSurface, LashSurface, TeethSurface);
        MeshData[] solid = [body.Part("headOnly_geo").Mesh, body.Part("body_geo").Mesh];
        // The eyes are in the second list alone: they count among the surroundings, but the shades
        // used below are those of the head and body, in the order of solid.
        var shades = Occlusion.Find(solid, [.. solid, body.Part(Eyes.Left).Mesh, body.Part(Eyes.Right).Mesh]);
        // Changes the head's shades in place, so it has to come before the slots take them over.
        Brighten(solid[0].Vertices, shades[0]);
        // Single throws unless exactly one material has the name. Meshes that are not in solid
        // keep their own data, as IndexOf gives -1 for them.
        var slots = body.Parts.Select(part => new SlotDataAsset
        {
            Name = part.Name,
            Material = materials.Single(material => material.Name == surfaces.GetValueOrDefault(part.Name, Skin)),
            MeshData = Array.IndexOf(solid, part.Mesh) is >= 0 and var shaded ? part.Mesh.With(shades[shaded]) : part.Mesh,
        }).ToArray();
        return new()
        {
            Name = Name,
            Materials = materials,
            Slots = slots,
            Race = new()
            {
                Name = Name,
                TPose = Skeleton.TPose(Name + "_TPose"),
                BaseRecipe = new() { Name = Name + "_Recipe", Entries = [.. slots.Select(slot => new RecipeEntry(slot.Name, []))] },
            },
            IdleAnimator = Idles.Controller,
            Extras = [new BonusComponentManager
            {
                Name = Name + "_bonus",
                // As far as the shapes turn the eyes.
                bonusComponents = [new DynamicsAnimationEventsComponent(),
                    new EyeAimComponent { HorizontalOffset = 28, VerticalCenter = 90, VerticalOffset = 21 }],
            }],
            Dna = new()
            {
                Name = Name + "_Dna",
                Entries = [.. Variations.All
                    .Where(variation => !variation.IsMovement)
                    .Select(variation => new DnaEntry(variation.Name, [new ShapeEffect(variation.Name)]))],
            },
        };
    }

    /// <summary>The hollows around the eyes are less dark than others: people look awake.</summary>
    private static void Brighten(Vector3[] places, uint[] shades)
    {
        for (var i = 0; i < places.Length; i++)
        {
            // With X made positive, one eye's place serves for both sides of the face.
            var away = (places[i] with { X = MathF.Abs(places[i].X) } - Eyelids.Eye).Length();
            var shade = (byte)shades[i];
            // Lifts the shade by up to 0.6 of what it lacks to white, fully within 0.026 of the
            // eye and not at all beyond 0.045. Close to the eye, 100 becomes 100 + 155 * 0.6 =
            // 193; the product repeats that byte in three channels, and the top one is set to 255.
            shades[i] = (uint)(shade + (255 - shade) * 0.6f * Soft.Step(0.045f, 0.026f, away)) * 0x010101 | 0xFF000000;
        }
    }
}
