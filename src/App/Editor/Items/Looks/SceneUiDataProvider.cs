/*
 * Lists the scenes that can be chosen and loads a thumbnail for each one asked for. ListAsync
 * filters by the public flag at the time of the call, so the flag has to be set before listing. An
 * item is made only when its thumbnail is there.
 */
using Moxaris.Assets;
using Moxaris.MetadataProviders.Base;
using Moxaris.Stage;
using Moxaris.UiDataProviders.Base;

namespace Moxaris.UiDataProviders.Scenes;

/// <summary>A place to stand in.</summary>
public sealed class SceneUiData(string displayName, string assetId, bool isNftAsset, bool isEditable, Ref<Sprite> thumbnail)
    : SpriteUiData(displayName, assetId, isNftAsset, isEditable, thumbnail);

public sealed class SceneUiDataProvider(IAssetsService assets, ISceneRuntimeDataProvider scenes) : RecordUiDataProvider<SceneRuntimeData, SceneUiData>
{
    private const string DefaultScene = "scenes-0002-cylinderStandard_skin0000";

    /// <summary>Whether the plain scene can be chosen, too. From the next reload on.</summary>
    public bool showDefaultSceneThumbnail;

    protected override string[] FixedCategories => [All];

    /// <summary>
    /// A missing list throws and isn't treated as an empty one, so a failure can't pass for "no
    /// scenes".
    /// </summary>
    protected override async Task<List<SceneRuntimeData>> ListAsync() =>
        (await scenes.GetAllAvailableSceneRuntimeDataAsync() ?? throw new InvalidDataException("There is no list of scenes."))
            .FindAll(scene => showDefaultSceneThumbnail || scene.SceneId != DefaultScene);

    protected override string? IdOf(SceneRuntimeData scene) => scene.SceneId;

    protected override async Task<SceneUiData?> LoadAsync(string id, SceneRuntimeData scene)
    {
        var address = scene.ThumbnailAddress;
        // Addresses come with or without the ending: "a/b" becomes "a/b.png", while "a/b.png"
        // stays as it is.
        var thumbnail = await assets.LoadAssetAsync<Sprite>(address.Contains(".png", StringComparison.Ordinal) ? address : address + ".png");
        // A sprite item always counts as complete, so a missing thumbnail has to be caught before
        // the item is made.
        if (thumbnail.IsAlive) return new("", id, isNftAsset: false, isEditable: false, thumbnail);
        CrashReporter.LogError("sprite.Item null");
        return null;
    }
}
