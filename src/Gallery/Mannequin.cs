using Moxaris.Characters;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.MakeupPresets;

namespace Moxaris.Gallery;

/// <summary>An avatar on the stage that changes its build, clothes and pose.</summary>
public sealed class Mannequin
{
    public static readonly IReadOnlyDictionary<string, string> Poses = new Dictionary<string, string>
    {
        ["Standing"] = "idle", ["Posing"] = "pose_standing", ["Walking"] = "pose_walking", ["Seated"] = "pose_seated", ["Arms up"] = "pose_arms_up",
    };

    public static readonly string[] Faces = ["female_varQuillF", "female_varD", "female_varF", "female_varA", "male_varQuillB", "male_varA", "male_varC"];

    public static readonly string[] Skins = ["#E6B594", "#F6DCCB", "#C78B63", "#98603A", "#643A24", "#382016"];

    private readonly CharacterPackage species = AvatarStage.LoadSpecies();
    private readonly Dictionary<string, CharacterPackage> worn = [];
    private readonly Character character;
    private string? shownPose;

    public Mannequin(string name)
    {
        character = new Node(name).Add<Character>();
        character.ChangeRace(species.Race!, species.Dna);
    }

    public Node Node => character.Node;

    public string Pose { get; set; } = "Standing";

    /// <summary>"male" or "female"; clothes follow.</summary>
    public string Build { get; set; } = "female";

    public string Face { get; set; } = Faces[0];

    public string Skin { get; set; } = Skins[0];

    /// <summary>A new one with every change of clothes or build.</summary>
    private Material SkinMaterial => Materials("_SkinColor").First();

    /// <summary>Puts make-up on the face until the next change of clothes.</summary>
    public void Wear(MakeupTemplate makeup, MaterialDataMakeupColor? colors)
    {
        var skin = SkinMaterial;
        skin.SetTexture("_" + makeup.Category, makeup.Map);
        if (colors == null) return;
        skin.SetColor("_FrecklesColor", makeup.Category == MakeupPresetCategory.Freckles ? colors.IconColor : skin.GetColor("_FrecklesColor"));
        foreach (var (i, color) in ((Color[])[colors.IconColor, colors.IconColor2, colors.IconColor3]).Index())
            if (skin.HasProperty($"_{makeup.Category}Color{i + 1}")) skin.SetColor($"_{makeup.Category}Color{i + 1}", color);
    }

    /// <summary>Puts a tattoo on each place of the body, in their order.</summary>
    public void Wear(IReadOnlyList<TattooTemplate> tattoos)
    {
        var places = UnifiedTattooSlot.TattooTransformPresets;
        var pictures = new RenderTexture(512, 512, hasDepth: false, name: "Tattoos", layers: places.Count) { HasMips = true, Filter = FilterMode.Trilinear };
        var skin = SkinMaterial;
        skin.SetTexture("_Tattoos", pictures);
        for (var i = 0; i < places.Count; i++)
        {
            Blit.Draw(tattoos[i % tattoos.Count].Map, pictures, layer: i);
            skin.SetFloat($"_Tattoo{i + 1}PosX", places[i].PositionX);
            skin.SetFloat($"_Tattoo{i + 1}PosY", places[i].PositionY);
            skin.SetFloat($"_Tattoo{i + 1}Rotation", places[i].Rotation);
            skin.SetFloat($"_Tattoo{i + 1}Scale", places[i].Scale);
        }
    }

    /// <summary>Puts the wearable in the place of what was worn in the same part of the outfit; null takes it off.</summary>
    public async Task WearAsync(string part, string? id)
    {
        Wear(part, id != null ? await Task.Run(() => AvatarStage.Load(id)) : null);
    }

    public void Wear(string part, CharacterPackage? package)
    {
        if (worn.Remove(part, out var before)) character.TakeOff(before.Recipe!);
        if (package == null) return;
        worn[part] = package;
        character.Wear(package.Recipe!);
    }

    /// <summary>The materials of the last build that have this property.</summary>
    public IEnumerable<Material> Materials(string property) => character.Renderer!.SharedMaterials.OfType<Material>().Where(material => material.HasProperty(property));

    public async Task ShowAsync()
    {
        SetShape("pants_geo_blendShape.pants_geo_over", character.Wardrobe.ContainsKey("shoes"));
        SetShape("hair_geo_blendShape.hide", character.Wardrobe.ContainsKey("hat"));
        foreach (var setter in character.DnaSetters.Values) setter.Set(setter.Name == Build || setter.Name.EndsWith("_" + Face, StringComparison.Ordinal) ? 1 : 0.5f);
        foreach (var variation in (string[])["male", "female"]) SetShape("refitting." + variation, variation == Build);
        await character.BuildAsync();
        SkinMaterial.SetColor("_SkinColor", Color.TryParseHex(Skin, out var color) ? color : Color.White);
        var animator = Node.GetOrAdd<Animator>();
        if (shownPose == Pose) animator.Rebind();
        else animator.Controller = AnimatorController.Of(AvatarStage.LoadClip(Poses[shownPose = Pose]));
    }

    private void SetShape(string name, bool isOn)
    {
        character.Data.SetBlendShapeWeight(name, isOn ? 1 : 0);
        character.Data.SetBlendShapeBaked(name, true);
    }
}
