/*
 * Holds a character together with the controllers for its skin, make-up and tattoos, and turns the
 * chosen settings into a visible avatar. Pose, Build, Face and Skin only store values; ShowAsync
 * reads them, sets shapes and DNA, builds the character, then colours the skin and starts the
 * pose. Make-up and tattoos all work on the one skin material, which ShowSkin copies to the built
 * body. That body must therefore exist before make-up or tattoos are put on, while clothes can be
 * changed through Wear before the first ShowAsync.
 */
using Moxaris.Assets;
using Moxaris.Characters;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Refs;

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

    /// <summary>
    /// Field initializers run before the constructor body, so the species is loaded ahead of
    /// AvatarResources.Register.
    /// </summary>
    private readonly CharacterPackage species = AvatarStage.LoadSpecies();
    /// <summary>
    /// Packages by outfit part. Wear needs the earlier package again, as its recipe is what the
    /// character takes off.
    /// </summary>
    private readonly Dictionary<string, CharacterPackage> worn = [];
    private readonly Character character;
    private readonly PluroSkinMoxariMaterial skin;
    private readonly SkinColorController skinColor;
    private readonly MakeupController makeup;
    private readonly MakeupColorController makeupColors;
    private readonly TattooPresetController tattoos;
    /// <summary>
    /// Null until the first ShowAsync, which makes that call load a clip whatever Pose says.
    /// </summary>
    private string? shownPose;

    public Mannequin(string name)
    {
        AvatarResources.Register();
        skin = new(UnifiedMaterialSlot.Skin, AssetLod.Mid, null);
        var assets = new AddressableAssetsService();
        skinColor = new(skin, new SkinColorLoader(assets));
        makeup = new(skin, new MakeupLoader(assets));
        makeupColors = new(skin, new MakeupColorLoader(assets));
        tattoos = new(skin, new TattooLoader(assets), UnifiedTattooSlot.TattooTransformPresets);
        character = new Node(name).Add<Character>();
        // Node is read from character, so the character has to be created before this line.
        Node.Borrow(((IDisposable[])[makeup, makeupColors, tattoos, skin]).Select(part => (Ref)CreateRef.FromDisposable(part)));
        character.ChangeRace(species.Race!, species.Dna);
    }

    public Node Node => character.Node;

    public string Pose { get; set; } = "Standing";

    /// <summary>"male" or "female"; clothes follow.</summary>
    public string Build { get; set; } = "female";

    public string Face { get; set; } = Faces[0];

    public string Skin { get; set; } = Skins[0];

    /// <summary>Puts make-up on the face, in the place of what it had of that kind.</summary>
    public async Task WearAsync(MakeupTemplate design, MaterialDataMakeupColor? colors)
    {
        var slot = design.Category.ToString();
        // The category's name is the slot for both, so design and colour are replaced together.
        // Without colours, null goes in as the name.
        await Task.WhenAll(makeup.LoadAndEquipAssetAsync(design.Name, slot), makeupColors.LoadAndEquipAssetAsync(colors?.Name, slot));
        ShowSkin();
    }

    /// <summary>Puts a tattoo on each place of the body, in their order.</summary>
    public async Task WearAsync(IReadOnlyList<TattooTemplate> designs)
    {
        // Starts again from the first design when there are more places than designs: with two
        // designs, places 0, 1, 2 get designs 0, 1, 0. The list must not be empty, since the
        // remainder by zero throws.
        await tattoos.LoadAndSetEquippedAssetsAsync(UnifiedTattooSlot.All.Select((place, i) => ((string?)designs[i % designs.Count].Name, (string?)place)));
        ShowSkin();
    }

    /// <summary>Puts the wearable in the place of what was worn in the same part of the outfit; null takes it off.</summary>
    public async Task WearAsync(string part, string? id)
    {
        // Only the loading runs in Task.Run; the character is changed after it has finished. A
        // null id skips the load and leads to a plain removal.
        Wear(part, id != null ? await Task.Run(() => AvatarStage.Load(id)) : null);
    }

    public void Wear(string part, CharacterPackage? package)
    {
        // Removing comes before the null check, so a null package still takes off what was there.
        if (worn.Remove(part, out var before)) character.TakeOff(before.Recipe!);
        if (package == null) return;
        worn[part] = package;
        character.Wear(package.Recipe!);
    }

    /// <summary>The materials of the last build that have this property.</summary>
    public IEnumerable<Material> Materials(string property) => character.Renderer!.SharedMaterials.OfType<Material>().Where(material => material.HasProperty(property));

    public async Task ShowAsync()
    {
        // These shapes depend on what is worn now, so they are worked out again before each build,
        // with 0 undoing an earlier 1.
        SetShape("pants_geo_blendShape.pants_geo_over", character.Wardrobe.ContainsKey("shoes"));
        SetShape("hair_geo_blendShape.hide", character.Wardrobe.ContainsKey("hat"));
        SetShape("refitting.hood", character.Wardrobe.ContainsKey("hoodie"));
        // Gives 1 to the setter of the build and those of the face, and 0.5 to the others. The
        // underscore matters: "female_varA" ends with "male_varA", but "_female_varA" does not end
        // with "_male_varA".
        foreach (var setter in character.DnaSetters.Values) setter.Set(setter.Name == Build || setter.Name.EndsWith("_" + Face, StringComparison.Ordinal) ? 1 : 0.5f);
        foreach (var variation in (string[])["male", "female"]) SetShape("refitting." + variation, variation == Build);
        await character.BuildAsync();
        // A Skin that can't be read as a hex colour shows as white.
        skinColor.SetSkinColor(Color.TryParseHex(Skin, out var color) ? color : Color.White);
        ShowSkin();
        var animator = Node.GetOrAdd<Animator>();
        // After a rebuild the same pose only needs the animator bound again. A changed pose is
        // remembered inside the index expression and gets a new controller; it must be a key of
        // Poses, or the lookup throws.
        if (shownPose == Pose) animator.Rebind();
        else animator.Controller = AnimatorController.Of(AvatarStage.LoadClip(Poses[shownPose = Pose]));
    }

    /// <summary>Every build makes the body's materials anew.</summary>
    private void ShowSkin()
    {
        // First throws when no material has the property, so this needs a finished build with a
        // body.
        var shown = Materials("_SkinColor").First();
        skin.OnApplyingMaterial(shown);
        shown.CopyPropertiesFrom(skin.Material!);
    }

    private void SetShape(string name, bool isOn)
    {
        // The weight is only ever 0 or 1, and the shape is marked as baked in both cases.
        character.Data.SetBlendShapeWeight(name, isOn ? 1 : 0);
        character.Data.SetBlendShapeBaked(name, true);
    }
}
