using Moxaris.Engine.Objects;
using Newtonsoft.Json;

namespace Moxaris.Characters.BonusComponents;

/// <summary>The features that a body, or something worn, brings along.</summary>
public sealed class BonusComponentManager : DataAsset
{
    [JsonProperty(ItemTypeNameHandling = TypeNameHandling.Objects)] public BonusComponent?[] bonusComponents = [];

    /// <summary>Attaches them in their order to the avatar that was just built.</summary>
    public void BodyAttachComponents(CharacterData? characterData)
    {
        if (!characterData.IsAlive()) return;
        foreach (var component in bonusComponents)
            if (component.IsAlive()) component.Attach(characterData.Node);
    }
}
