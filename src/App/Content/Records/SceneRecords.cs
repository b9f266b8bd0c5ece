using Newtonsoft.Json;

namespace Moxaris.Models;

/// <summary>A background of looks. Its light and effects come as JSON in a text.</summary>
[JsonConverter(typeof(ContentRecordConverter))]
public sealed record SceneCmsMetaData(
    [Column("asset_name", "Asset Name")] string? AssetName,
    [Column("collection")] string? Collection,
    [Column("asset_address", "Asset Address")] string? AssetAddress,
    [Column("scenelighting")] string? SceneLighting,
    [Column("scenepostprocessing")] string? ScenePostProcessing);
