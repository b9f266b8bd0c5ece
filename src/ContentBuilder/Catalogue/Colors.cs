/*
 * Turns fixed tables of colours into assets of a content part and rows that list them. AddTo goes
 * through hair, eyes, brows, skins and make-up in that order; Strands and Make build the
 * materials, and the local Add names each choice after its material and hands it on. One counter
 * numbers the choices across the tables, so moving a row or a loop renumbers what follows. Make-up
 * has colours but no material. FirstMakeup only reads the make-up table and needs no earlier call.
 */
using Moxaris.ContentBuilder.Surfaces;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.MakeupPresets;
using Moxaris.Models;

namespace Moxaris.ContentBuilder.Catalogue;

/// <summary>The colours of hair, eyes, brows, skin and make-up that people choose from.</summary>
internal static class Colors
{
    /// <summary>From the roots' shadow to the light on the strands.</summary>
    private static readonly (string Id, string Name, int Shadow, int Middle, int Light)[] hair =
    [
        ("RegBlack", "Black", 0x0C0A0B, 0x1C181A, 0x4A4346),
        ("RegBrownDark", "Dark brown", 0x1D110B, 0x35211A, 0x6B4A36),
        ("RegBrownMedium", "Brown", 0x2E1B11, 0x553522, 0x8F6340),
        ("RegBrownLight", "Light brown", 0x4A2F1C, 0x7C5334, 0xB98A5A),
        ("RegBlonde", "Blonde", 0x8A6230, 0xC99C57, 0xF0D394),
        ("RegPlatinum", "Platinum", 0xA79B88, 0xDCD2BF, 0xFFF8EA),
        ("RegAuburn", "Auburn", 0x3F140C, 0x7A2C18, 0xB9583A),
        ("RegCopper", "Copper", 0x6E2A0E, 0xB4521F, 0xE98E4C),
        ("RegSilver", "Silver", 0x55565A, 0x8E8F92, 0xD2D2D2),
        ("NewRose", "Rose", 0x8C2E55, 0xD9628E, 0xFFA9C4),
        ("NewLilac", "Lilac", 0x4F3A8A, 0x8E74D6, 0xC9B6FF),
        ("NewOcean", "Ocean", 0x0D3F5E, 0x1F7FA8, 0x73CBE8),
    ];

    /// <summary>
    /// An id needs to be unique only within its table: RegBrownMedium is a hair colour too, and the
    /// prefixes put before it in AddTo keep the assets apart.
    /// </summary>
    private static readonly (string Id, string Name, int Inner, int Outer)[] eyes =
    [
        ("NewBrown", "Warm brown", 0x8A5630, 0x4A2A14),
        ("RegBrownMedium", "Brown", 0x7A4A24, 0x45240F),
        ("RegBrownDark", "Dark brown", 0x4B2B17, 0x24130A),
        ("RegHazel", "Hazel", 0x9A7434, 0x4F5A2C),
        ("RegGreen", "Green", 0x7FA05A, 0x2F5A3A),
        ("RegBlue", "Blue", 0x86B4DC, 0x2F5F94),
        ("RegGrey", "Grey", 0xA9B4BE, 0x55626E),
        ("NewAmber", "Amber", 0xE0A040, 0x8A4A12),
        ("NewViolet", "Violet", 0xB49AE8, 0x5A3C9E),
    ];

    private static readonly (string Id, string Name, int Color)[] brows =
    [
        ("Black", "Black", 0x15100F),
        ("BrownDark", "Dark brown", 0x2A1A12),
        ("BrownMedium", "Brown", 0x4A2F1F),
        ("BrownLight", "Light brown", 0x73502F),
        ("Blonde", "Blonde", 0x9C7A48),
        ("Auburn", "Auburn", 0x6B2A16),
        ("Grey", "Grey", 0x625F5E),
        ("White", "White", 0xD8D0C4),
        ("Rose", "Rose", 0xB85278),
    ];

    /// <summary>From fair to deep, by number.</summary>
    private static readonly (string Name, int Color)[] skins =
    [
        ("Porcelain", 0xF3D3BE), ("Ivory", 0xEEC5AA), ("Shell", 0xE9BB9B), ("Sand", 0xE3B08E), ("Dune", 0xD9A07C),
        ("Linen", 0xE6B594), ("Beige", 0xDFAA88), ("Amber", 0xC78B63), ("Bronze", 0xB27649), ("Sienna", 0x98603A),
        ("Umber", 0x7E4C2E), ("Cedar", 0x6E4028), ("Mahogany", 0x5C3522), ("Ebony", 0x482A1C),
    ];

    /// <summary>
    /// Ids must differ across all categories, because the asset's name is made from the id alone.
    /// The first row of a category is also what FirstMakeup returns, so a new row on top changes
    /// that default. Freckles have a single tone and repeat it in all three places.
    /// </summary>
    private static readonly (MakeupPresetCategory Category, string Id, string Name, int First, int Second, int Third)[] makeup =
    [
        (MakeupPresetCategory.Lipstick, "Lip_1", "Rosewood", 0xB8405A, 0x8A2A42, 0xE88AA0),
        (MakeupPresetCategory.Lipstick, "Lip_2", "Classic red", 0xC4122F, 0x8E0C22, 0xF05A70),
        (MakeupPresetCategory.Lipstick, "Lip_3", "Nude", 0xC98873, 0x9C604E, 0xECC0AE),
        (MakeupPresetCategory.Lipstick, "Lip_4", "Plum", 0x6B2A4A, 0x431530, 0xA45A82),
        (MakeupPresetCategory.Lipstick, "Lip_5", "Coral", 0xF07A5A, 0xC05038, 0xFFB49C),
        (MakeupPresetCategory.Freckles, "Freckles_1", "Chestnut", 0x8A5233, 0x8A5233, 0x8A5233),
        (MakeupPresetCategory.Freckles, "Freckles_2", "Ginger", 0xA8683F, 0xA8683F, 0xA8683F),
        (MakeupPresetCategory.Freckles, "Freckles_3", "Brown", 0x5A3320, 0x5A3320, 0x5A3320),
        (MakeupPresetCategory.Freckles, "Freckles_4", "Golden", 0xC98858, 0xC98858, 0xC98858),
        (MakeupPresetCategory.Freckles, "Freckles_5", "Deep brown", 0x3C2218, 0x3C2218, 0x3C2218),
        (MakeupPresetCategory.FaceGems, "FaceGems_1", "Ice", 0x9EE7F2, 0xE9B8FF, 0xFFFFFF),
        (MakeupPresetCategory.FaceGems, "FaceGems_2", "Gold", 0xFFD76A, 0xFFB03A, 0xFFF2C0),
        (MakeupPresetCategory.FaceGems, "FaceGems_3", "Pink", 0xFF8FB8, 0xFF5A92, 0xFFD0E0),
        (MakeupPresetCategory.FaceGems, "FaceGems_4", "Mint", 0x8AF0B0, 0x3CC07A, 0xD8FFE6),
        (MakeupPresetCategory.FaceGems, "FaceGems_5", "Silver", 0xC8CCD4, 0x8A909C, 0xFFFFFF),
        (MakeupPresetCategory.Eyeshadow, "Shadow_10", "Violet", 0x6A4A7C, 0xB08AC4, 0xE8D4F2),
        (MakeupPresetCategory.Eyeshadow, "Shadow_11", "Smoke", 0x3C3230, 0x6A5A54, 0xB8A8A0),
        (MakeupPresetCategory.Eyeshadow, "Shadow_12", "Copper", 0xA0502C, 0xD88A50, 0xFFD09A),
        (MakeupPresetCategory.Eyeshadow, "Shadow_13", "Ocean", 0x2A5A8A, 0x62A0D8, 0xC0E2FF),
        (MakeupPresetCategory.Eyeshadow, "Shadow_14", "Forest", 0x2F6B4A, 0x74B48A, 0xCCF0D8),
        (MakeupPresetCategory.Blush, "Blush_1", "Rose", 0xE87A78, 0xE87A78, 0xF4A8A4),
        (MakeupPresetCategory.Blush, "Blush_2", "Peach", 0xF09A80, 0xF09A80, 0xFFC4B0),
        (MakeupPresetCategory.Blush, "Blush_3", "Berry", 0xC85A7A, 0xC85A7A, 0xE890A8),
        (MakeupPresetCategory.Blush, "Blush_4", "Terracotta", 0xB0603C, 0xB0603C, 0xD89070),
        (MakeupPresetCategory.Blush, "Blush_5", "Candy", 0xF4A0C4, 0xF4A0C4, 0xFFD0E4),
    ];

    /// <summary>What make-up of a kind is worn in until another choice is made.</summary>
    public static (Color First, Color Second, Color Third) FirstMakeup(MakeupPresetCategory category)
    {
        // The first match in the order of the table wins: Lipstick gives Rosewood with 0xB8405A,
        // 0x8A2A42 and 0xE88AA0. A category without a row does not throw; its three colours are
        // made from 0.
        var (_, _, _, first, second, third) = makeup.FirstOrDefault(choice => choice.Category == category);
        return (Color.FromRgb(first), Color.FromRgb(second), Color.FromRgb(third));
    }

    /// <summary>
    /// Names must be new to the part, so a second call with the same part would throw.
    /// </summary>
    public static void AddTo(ContentPart part, ContentRows rows)
    {
        // Goes up before each use, so the first choice gets 1. Hair takes 1 to 24, eyes 25 to 33,
        // brows 34 to 42, skins 43 to 56 and make-up 57 to 81.
        var order = 0;
        // Each colour gives two choices, for scalp and beard, because their shaders differ: Black
        // takes 1 and 2, Dark brown 3 and 4.
        foreach (var (id, name, shadow, middle, light) in hair)
        {
            var scalp = Strands("HairMaterialData_" + id, "Custom/Hair", shadow, middle, light);
            Add(new MaterialDataHairContainer { TargetShader = scalp.Shader, IconColor = Color.FromRgb(middle) }, scalp, "HairColor", name);
            var beard = Strands("FacialHairMaterialData_" + id, "Custom/FacialHair", shadow, middle, light);
            Add(new MaterialDataFacialHairContainer { TargetShader = beard.Shader, IconColor = Color.FromRgb(middle) }, beard, "FacialHairColor", name);
        }
        foreach (var (id, name, inner, outer) in eyes)
        {
            var iris = Make("EyeMaterialData_" + id, "Custom/Eyes", ("_InnerColor", inner), ("_OuterColor", outer));
            // The icon shows both tones of the iris, where hair, brows and skin show one. Only
            // eyes are marked as being for this body.
            Add(new MaterialDataEyeContainer { InnerIconColor = Color.FromRgb(inner), OuterIconColor = Color.FromRgb(outer) },
                iris, "EyeColor", name, isForThisBody: true);
        }
        // Painted once, before the loop: the brow materials share this texture, and the part
        // stores it a single time under its name.
        var browHairs = FacePainter.Brow();
        foreach (var (id, name, color) in brows)
        {
            var brow = Make("EyeBrowMaterialData_" + id, "Custom/Brows", ("_Color", color));
            // Has to come before Add, which writes the material down at once with the textures it
            // has by then.
            brow.SetTexture("_MainTex", browHairs);
            Add(new MaterialDataEyeBrowContainer { IconColor = Color.FromRgb(color) }, brow, "EyeBrowColor", name);
        }
        // The place in the table goes into the names: Porcelain at 0 becomes
        // SkinMaterialData_skin0001 and SkinColorIcon_1. A skin put in between shifts the names of
        // those after it.
        for (var i = 0; i < skins.Length; i++)
        {
            var (id, color) = ($"SkinMaterialData_skin{i + 1:0000}", Color.FromRgb(skins[i].Color));
            Add(new MaterialDataSkinContainer { SkinColor = color, IconColor = color },
                Make(id, "Custom/Skin", ("_SkinColor", skins[i].Color)), "SkinColor", skins[i].Name);
            // An entry beside the container, tied to it by the material's name and the container's
            // type. It is numbered from 1 by itself and leaves the shared counter alone.
            var icon = new MaterialDataIconColor
            {
                Name = $"SkinColorIcon_{i + 1}",
                Order = i + 1,
                IconColor = color,
                MaterialName = id,
                TargetContainerType = nameof(MaterialDataSkinContainer),
            };
            icon.AssetId = icon.Name;
            part.Add(icon);
            rows.AddFeature(icon.Name, "SkinColorIcon", skins[i].Name);
        }
        foreach (var (category, id, title, first, second, third) in makeup)
        {
            var name = id + "_MaterialDataMakeupColor";
            part.Add(new MaterialDataMakeupColor
            {
                Name = name, AssetId = name, Order = ++order, MakeupPresetCategory = category,
                IconColor = Color.FromRgb(first), IconColor2 = Color.FromRgb(second), IconColor3 = Color.FromRgb(third),
            }, "makeupColorPreset");
            rows.AddMakeup(name, "MakeupColorPreset", title, category);
        }

        void Add(MaterialDataContainer choice, Material material, string kind, string name, bool isForThisBody = false)
        {
            // Takes the material's name before the suffix is put on below: the choice becomes
            // HairMaterialData_RegBlack, its material HairMaterialData_RegBlack_material. With one
            // name for both, the part would refuse the second, as names are its keys.
            choice.Name = choice.AssetId = choice.MaterialName = material.Name;
            choice.Order = ++order;
            choice.TargetMaterial = material;
            material.Name += "_material";
            // Turns the choice into text right here, so its members must be set by now; later
            // changes would not reach the file.
            part.Add(choice);
            rows.AddFeature(choice.Name, kind, name, isForThisBody: isForThisBody);
        }
    }

    /// <summary>
    /// Spreads three tones over seven properties: light goes to _ColorR, _ColorB and the highlight,
    /// shadow to _ColorG and the shadow, middle to the base and the midtone.
    /// </summary>
    private static Material Strands(string name, string shader, int shadow, int middle, int light) => Make(name, shader,
        ("_ColorBase", middle), ("_ColorR", light), ("_ColorG", shadow), ("_ColorB", light),
        ("_AlbedoShadowColor", shadow), ("_AlbedoMidtoneColor", middle), ("_AlbedoHighlightColor", light));

    private static Material Make(string name, string shader, params ReadOnlySpan<(string Property, int Color)> colors)
    {
        var material = new Material(Shader.Get(shader)) { Name = name };
        foreach (var (property, color) in colors) material.SetColor(property, Color.FromRgb(color));
        return material;
    }
}
