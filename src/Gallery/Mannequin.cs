using Moxaris.Characters;
using Moxaris.Engine.Objects;

namespace Moxaris.Gallery;

/// <summary>An avatar on the stage that changes its build, clothes and pose.</summary>
public sealed class Mannequin
{
    /// <summary>Turns of bones in degrees. Each pose has a name of its own, and lasts over builds.</summary>
    public static readonly IReadOnlyDictionary<string, (string Bone, float X, float Y, float Z)[]> Poses = new Dictionary<string, (string, float, float, float)[]>
    {
        ["Standing"] = [("LeftUpperArm", 0, 0, 68), ("RightUpperArm", 0, 0, -68), ("LeftLowerArm", 0, 12, 6), ("RightLowerArm", 0, -12, -6), ("Head", 0, -4, 0)],
        ["Walking"] =
        [
            ("LeftUpperArm", -25, 0, 68), ("RightUpperArm", 28, 0, -68), ("LeftLowerArm", 0, 25, 8), ("RightLowerArm", 0, -25, -8), ("Spine", 0, 6, 0),
            ("LeftUpperLeg", 24, 0, 0), ("RightUpperLeg", -28, 0, 0), ("LeftLowerLeg", 22, 0, 0), ("RightLowerLeg", 10, 0, 0),
        ],
        ["Arms up"] = [("LeftShoulder", 0, 0, -15), ("RightShoulder", 0, 0, 15), ("LeftUpperArm", 0, 0, -50), ("RightUpperArm", 0, 0, 50), ("LeftLowerArm", 0, 0, -25), ("RightLowerArm", 0, 0, 25)],
    };

    private readonly CharacterPackage species = AvatarStage.LoadSpecies();
    private readonly Dictionary<string, CharacterPackage> worn = [];
    private readonly Character character;

    public Mannequin(string name)
    {
        character = new Node(name).Add<Character>();
        character.ChangeRace(species.Race!, species.Dna);
    }

    public Node Node => character.Node;

    public string Pose { get; set; } = "Standing";

    /// <summary>"male" or "female"; clothes follow.</summary>
    public string Build
    {
        set
        {
            var face = value == "male" ? "male_varQuillB" : "female_varQuillF";
            foreach (var setter in character.DnaSetters.Values) setter.Set(setter.Name == value || setter.Name.EndsWith("_" + face, StringComparison.Ordinal) ? 1 : 0.5f);
            foreach (var variation in (string[])["male", "female"]) SetShape("refitting." + variation, variation == value);
        }
    }

    /// <summary>Puts the wearable in the place of what was worn in the same part of the outfit; null takes it off.</summary>
    public async Task WearAsync(string part, string? id)
    {
        if (worn.Remove(part, out var before)) character.TakeOff(before.Recipe!);
        if (id == null) return;
        var package = await Task.Run(() => AvatarStage.Load(id));
        worn[part] = package;
        character.Wear(package.Recipe!);
    }

    public async Task ShowAsync()
    {
        SetShape("pants_geo_blendShape.pants_geo_over", character.Wardrobe.ContainsKey("shoes"));
        SetShape("hair_geo_blendShape.hide", character.Wardrobe.ContainsKey("hat"));
        await character.BuildAsync();
        foreach (var (bone, x, y, z) in Poses[Pose]) character.FindBone(bone)!.LocalEuler = new(x, y, z);
    }

    private void SetShape(string name, bool isOn)
    {
        character.Data.SetBlendShapeWeight(name, isOn ? 1 : 0);
        character.Data.SetBlendShapeBaked(name, true);
    }
}
