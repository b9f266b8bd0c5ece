/*
 * Holds the JSON models of the saved-feature calls: GameFeature is the record itself, which
 * CreateGameFeature takes as a list inside GameFeatureCreate and UpdateGameFeature singly inside
 * GameFeatureUpdate.
 */
using Moxaris.Services.Client;

namespace Moxaris.Services.Model;

/// <summary>One saved record. Its id is chosen by the client.</summary>
public class GameFeature(
    string? gameFeatureId = null, GameFeature.GameFeatureTypeEnum gameFeatureType = 0, string? gameFeatureDefinitionJson = null) : ApiModel<GameFeature>
{
    public string GameFeatureId { get; set; } = Required(gameFeatureId);
    /// <summary>
    /// An omitted type leaves 0, which none of the enum's names stands for, as they start at 1.
    /// </summary>
    public GameFeatureTypeEnum GameFeatureType { get; set; } = gameFeatureType;
    /// <summary>A JSON document of the feature's owner, never read here.</summary>
    public string GameFeatureDefinitionJson { get; set; } = Required(gameFeatureDefinitionJson);

    public enum GameFeatureTypeEnum
    {
        UgcStyles = 1,
        UgcCustomPatterns,
        UgcCustomHair,
        UgcCustomSkin,
    }
}

public class GameFeatureCreate(List<GameFeature>? gameFeatures = null) : ApiModel<GameFeatureCreate>
{
    public List<GameFeature> GameFeatures { get; set; } = Required(gameFeatures);
}

public class GameFeatureUpdate(GameFeature? gameFeature = null) : ApiModel<GameFeatureUpdate>
{
    public GameFeature GameFeature { get; set; } = Required(gameFeature);
}
