/*
 * Makes wearable lashes by building the body's lash mesh with another length. Make starts from the
 * default shape, then builds the same lashes on the skin of each variation that acts on them, and
 * adds these as shapes to the one mesh.
 */
using Moxaris.Characters;
using Moxaris.ContentBuilder.Body;
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.Engine.Graphics;

namespace Moxaris.ContentBuilder.Wardrobe.Accessories;

/// <summary>Lashes to put on: those of the body, only longer. They blink and change with the face like them.</summary>
public sealed record Eyelashes(string Style, string Name, float Length, int Color)
{
    public static Eyelashes[] All { get; } =
    [
        new("eyelashes-0001-long", "Long lashes", 1.35f, 0x120C0A),
        new("eyelashes-0002-glamour", "Glamour lashes", 1.8f, 0x1A0F24),
    ];

    public CharacterPackage Make()
    {
        // Lashes are built on the skin, so each shape needs its own skin. That work runs in
        // parallel, but AsOrdered keeps the order of Variations.All, and the loop alone changes
        // the part, one shape at a time.
        BodyPart Shaped(BodyShape shape) => Lashes.Build(Skin.Build(shape), Length);
        var part = Shaped(new());
        foreach (var (variation, shaped) in Variations.All
            .Where(variation => variation.On.Contains(Lashes.Name))
            .AsParallel()
            .AsOrdered()
            .Select(variation => (variation, Shaped(variation.Shape))))
            part.AddShape(variation.NameOn(Lashes.Name), shaped);

        var id = Style + "_skin0000";
        var template = new Material(Shader.Get("Custom/Brows")) { Name = Style + "_material" };
        template.SetColor("_Color", Engine.Maths.Color.FromRgb(Color));
        template.SetTexture("_MainTex", FacePainter.Lashes());
        var material = new PackageMaterial { Name = template.Name, Template = template, TextureProperties = [] };
        var slot = new SlotDataAsset { Name = Style + "_slot", Material = material, MeshData = part.Mesh };
        // The recipe finds the slot by name, so both must keep the same one.
        return new()
        {
            Name = id, Materials = [material], Slots = [slot],
            Recipe = new() { Name = id + "_Recipe", WardrobeSlot = "eyelashes", Entries = [new(slot.Name, [])] },
            Facts = new() { ["subcategory"] = "eyelashes" },
        };
    }
}
