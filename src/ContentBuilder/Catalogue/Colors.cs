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
    private static readonly (string Id, int Shadow, int Middle, int Light)[] hair =
    [
        ("RegBlack", 0x0C0A0B, 0x1C181A, 0x4A4346), ("RegBrownDark", 0x1D110B, 0x35211A, 0x6B4A36), ("RegBrownMedium", 0x2E1B11, 0x553522, 0x8F6340),
        ("RegBrownLight", 0x4A2F1C, 0x7C5334, 0xB98A5A), ("RegBlonde", 0x8A6230, 0xC99C57, 0xF0D394), ("RegPlatinum", 0xA79B88, 0xDCD2BF, 0xFFF8EA),
        ("RegAuburn", 0x3F140C, 0x7A2C18, 0xB9583A), ("RegCopper", 0x6E2A0E, 0xB4521F, 0xE98E4C), ("RegSilver", 0x6C7076, 0xA9AEB5, 0xE3E7EC),
        ("NewRose", 0x8C2E55, 0xD9628E, 0xFFA9C4), ("NewLilac", 0x4F3A8A, 0x8E74D6, 0xC9B6FF), ("NewOcean", 0x0D3F5E, 0x1F7FA8, 0x73CBE8),
    ];

    private static readonly (string Id, int Inner, int Outer)[] eyes =
    [
        ("NewBrown", 0x8A5630, 0x4A2A14), ("RegBrownMedium", 0x7A4A24, 0x45240F),
        ("RegBrownDark", 0x4B2B17, 0x24130A), ("RegHazel", 0x9A7434, 0x4F5A2C), ("RegGreen", 0x7FA05A, 0x2F5A3A),
        ("RegBlue", 0x86B4DC, 0x2F5F94), ("RegGrey", 0xA9B4BE, 0x55626E), ("NewAmber", 0xE0A040, 0x8A4A12), ("NewViolet", 0xB49AE8, 0x5A3C9E),
    ];

    private static readonly (string Id, int Color)[] brows =
    [
        ("Black", 0x15100F), ("BrownDark", 0x2A1A12), ("BrownMedium", 0x4A2F1F), ("BrownLight", 0x73502F),
        ("Blonde", 0x9C7A48), ("Auburn", 0x6B2A16), ("Grey", 0x7C7F84), ("Rose", 0xB85278),
    ];

    /// <summary>From fair to deep, by number.</summary>
    private static readonly int[] skins =
    [
        0xF3D3BE, 0xEEC5AA, 0xE9BB9B, 0xE3B08E, 0xD9A07C, 0xE6B594, 0xDFAA88, 0xC78B63, 0xB27649, 0x98603A, 0x7E4C2E, 0x6E4028, 0x5C3522,
        0x482A1C,
    ];

    private static readonly (MakeupPresetCategory Category, string Id, int First, int Second, int Third)[] makeup =
    [
        (MakeupPresetCategory.Lipstick, "Lip_1", 0xB8405A, 0x8A2A42, 0xE88AA0),
        (MakeupPresetCategory.Lipstick, "Lip_2", 0xC4122F, 0x8E0C22, 0xF05A70), (MakeupPresetCategory.Lipstick, "Lip_3", 0xC98873, 0x9C604E, 0xECC0AE),
        (MakeupPresetCategory.Lipstick, "Lip_4", 0x6B2A4A, 0x431530, 0xA45A82), (MakeupPresetCategory.Lipstick, "Lip_5", 0xF07A5A, 0xC05038, 0xFFB49C),
        (MakeupPresetCategory.Freckles, "Freckles_1", 0x8A5233, 0x8A5233, 0x8A5233),
        (MakeupPresetCategory.Freckles, "Freckles_2", 0xA8683F, 0xA8683F, 0xA8683F),
        (MakeupPresetCategory.Freckles, "Freckles_3", 0x5A3320, 0x5A3320, 0x5A3320),
        (MakeupPresetCategory.Freckles, "Freckles_4", 0xC98858, 0xC98858, 0xC98858),
        (MakeupPresetCategory.Freckles, "Freckles_5", 0x3C2218, 0x3C2218, 0x3C2218),
        (MakeupPresetCategory.FaceGems, "FaceGems_1", 0x9EE7F2, 0xE9B8FF, 0xFFFFFF),
        (MakeupPresetCategory.FaceGems, "FaceGems_2", 0xFFD76A, 0xFFB03A, 0xFFF2C0),
        (MakeupPresetCategory.FaceGems, "FaceGems_3", 0xFF8FB8, 0xFF5A92, 0xFFD0E0),
        (MakeupPresetCategory.FaceGems, "FaceGems_4", 0x8AF0B0, 0x3CC07A, 0xD8FFE6),
        (MakeupPresetCategory.FaceGems, "FaceGems_5", 0xC8CCD4, 0x8A909C, 0xFFFFFF),
        (MakeupPresetCategory.Eyeshadow, "Shadow_10", 0x6A4A7C, 0xB08AC4, 0xE8D4F2),
        (MakeupPresetCategory.Eyeshadow, "Shadow_11", 0x3C3230, 0x6A5A54, 0xB8A8A0),
        (MakeupPresetCategory.Eyeshadow, "Shadow_12", 0xA0502C, 0xD88A50, 0xFFD09A),
        (MakeupPresetCategory.Eyeshadow, "Shadow_13", 0x2A5A8A, 0x62A0D8, 0xC0E2FF),
        (MakeupPresetCategory.Eyeshadow, "Shadow_14", 0x2F6B4A, 0x74B48A, 0xCCF0D8),
        (MakeupPresetCategory.Blush, "Blush_1", 0xE87A78, 0xE87A78, 0xF4A8A4),
        (MakeupPresetCategory.Blush, "Blush_2", 0xF09A80, 0xF09A80, 0xFFC4B0), (MakeupPresetCategory.Blush, "Blush_3", 0xC85A7A, 0xC85A7A, 0xE890A8),
        (MakeupPresetCategory.Blush, "Blush_4", 0xB0603C, 0xB0603C, 0xD89070), (MakeupPresetCategory.Blush, "Blush_5", 0xF4A0C4, 0xF4A0C4, 0xFFD0E4),
    ];

    /// <summary>What make-up of a kind is worn in until another choice is made.</summary>
    public static (Color First, Color Second, Color Third) FirstMakeup(MakeupPresetCategory category)
    {
        var (_, _, first, second, third) = makeup.FirstOrDefault(choice => choice.Category == category);
        return (Color.FromRgb(first), Color.FromRgb(second), Color.FromRgb(third));
    }

    public static void AddTo(ContentPart part, ContentRows rows)
    {
        var order = 0;
        foreach (var (id, shadow, middle, light) in hair)
        {
            var scalp = Strands("HairMaterialData_" + id, "Custom/Hair", shadow, middle, light);
            Add(new MaterialDataHairContainer { TargetShader = scalp.Shader, IconColor = Color.FromRgb(middle) }, scalp, "HairColor");
            var beard = Strands("FacialHairMaterialData_" + id, "Custom/FacialHair", shadow, middle, light);
            Add(new MaterialDataFacialHairContainer { TargetShader = beard.Shader, IconColor = Color.FromRgb(middle) }, beard, "FacialHairColor");
        }
        foreach (var (id, inner, outer) in eyes)
        {
            var iris = Make("EyeMaterialData_" + id, "Custom/Eyes", ("_InnerColor", inner), ("_OuterColor", outer));
            Add(new MaterialDataEyeContainer { InnerIconColor = Color.FromRgb(inner), OuterIconColor = Color.FromRgb(outer) },
                iris, "EyeColor", isForThisBody: true);
        }
        var browHairs = FacePainter.Brow();
        foreach (var (id, color) in brows)
        {
            var brow = Make("EyeBrowMaterialData_" + id, "Custom/Brows", ("_Color", color));
            brow.SetTexture("_MainTex", browHairs);
            Add(new MaterialDataEyeBrowContainer { IconColor = Color.FromRgb(color) }, brow, "EyeBrowColor");
        }
        for (var i = 0; i < skins.Length; i++)
        {
            var (id, color) = ($"SkinMaterialData_skin{i + 1:0000}", Color.FromRgb(skins[i]));
            Add(new MaterialDataSkinContainer { SkinColor = color, IconColor = color }, Make(id, "Custom/Skin", ("_SkinColor", skins[i])), "SkinColor");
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
            rows.AddFeature(icon.Name, "SkinColorIcon", $"Skin {i + 1}");
        }
        foreach (var (category, id, first, second, third) in makeup)
        {
            var name = id + "_MaterialDataMakeupColor";
            part.Add(new MaterialDataMakeupColor
            {
                Name = name, AssetId = name, Order = ++order, MakeupPresetCategory = category,
                IconColor = Color.FromRgb(first), IconColor2 = Color.FromRgb(second), IconColor3 = Color.FromRgb(third),
            }, "makeupColorPreset");
            rows.AddMakeup(name, "MakeupColorPreset", ContentRows.ReadableName(category.ToString()), category);
        }

        void Add(MaterialDataContainer choice, Material material, string kind, bool isForThisBody = false)
        {
            choice.Name = choice.AssetId = choice.MaterialName = material.Name;
            choice.Order = ++order;
            choice.TargetMaterial = material;
            material.Name += "_material";
            part.Add(choice);
            rows.AddFeature(choice.Name, kind, ContentRows.ReadableName(choice.Name.Split('_')[^1]), isForThisBody: isForThisBody);
        }
    }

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
