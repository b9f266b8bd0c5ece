using Newtonsoft.Json;

namespace Moxaris.Components.Avatars;

/// <summary>A doll as the document that is stored.</summary>
[JsonObject(ItemRequired = Required.Always)]
public sealed class DollDefinition
{
    public string JsonVersion { get; set; } = "1-0-0";

    public string Species { get; set; } = MoxariSpecies.Dolls;

    public string BodyVariation { get; set; } = DollsBodyVariation.Medi;

    /// <summary>The ids of its parts.</summary>
    public string[] Wearabits { get; set; } = [];
}
