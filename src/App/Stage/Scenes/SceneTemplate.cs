using Moxaris.Assets;
using Moxaris.Content;
using Moxaris.Models;

namespace Moxaris.Stage;

/// <summary>A scene that people choose for the home of their avatar: what stands around it, the light, and what it does there.</summary>
public sealed record SceneTemplate(string SceneId, string SceneName, string BackgroundId, uint LastModified, Mood Mood)
{
    /// <summary>The one that everybody has at first.</summary>
    public bool IsDefault { get; init; }

    /// <summary>A movement of looks. Without one the avatar stands at ease.</summary>
    public string? AnimationId { get; init; }

    /// <summary>The avatar leaps or throws its arms up there, and is seen from farther away.</summary>
    public bool NeedsRoom { get; init; }

    /// <summary>The movement's camera goes around the avatar, to where the picture behind it ends. Videos are taken from the front.</summary>
    public bool IsSeenFromFront { get; init; }

    /// <summary>The pose on the template's picture.</summary>
    public string? ThumbnailAnimationId { get; init; }

    /// <summary>Plays on the picture behind the avatar.</summary>
    public string? Video { get; init; }

    public string? VideoFile => Video == null ? null : Path.Combine(ContentTree.Folder, "videos", Video);

    /// <summary>On the picture behind everything, where the scene has one that moves.</summary>
    internal void PlayVideo(SceneController scene)
    {
        if (VideoFile is { } video) scene.Background.CurrentBackground?.Find("Picture")?.Add<VideoWall>(wall => wall.File = video);
    }

    /// <summary>The scene as small as menus show it, without anybody.</summary>
    public Task<Ref<Sprite>> GetThumbnailBackgroundSprite() => ServiceManager.Need<IAssetsService>().LoadAssetAsync<Sprite>(BackgroundId + "_thumbnail");
}

/// <summary>Knows all templates, and what they are made of.</summary>
public sealed class SceneTemplateRepository : ISceneRuntimeDataProvider
{
    private static readonly SceneTemplate[] scenes =
    [
        new("Default", "Studio", SceneController.DefaultSceneId, 20250901, Mood.Studio) { IsDefault = true },
        new("LivingRoom", "Living room", "scenes-0004-livingRoom_skin0000", 20251015, Mood.LivingRoom)
        {
            AnimationId = "Wave", ThumbnailAnimationId = "pose_standing",
        },
        new("Meadow", "Meadow", "scenes-0005-meadow_skin0000", 20260320, Mood.Meadow)
        {
            AnimationId = "Groove", NeedsRoom = true, ThumbnailAnimationId = "pose_walking",
        },
        new("Confetti", "Confetti", "backgrounds-0001-confetti", 20260131, Mood.Confetti)
        {
            AnimationId = "Star jump", NeedsRoom = true, ThumbnailAnimationId = "pose_arms_up",
        },
        new("Peach", "Peach", "backgrounds-0002-peach", 20260612, Mood.Peach)
        {
            AnimationId = "Top model", IsSeenFromFront = true, ThumbnailAnimationId = "pose_portrait",
        },
        new("NorthernLights", "Northern lights", "backgrounds-0003-northernLights", 20261201, Mood.NorthernLights)
        {
            AnimationId = "Hooray", NeedsRoom = true, ThumbnailAnimationId = "pose_arms_up", Video = "northernLights.mp4",
        },
    ];

    public static SceneTemplate Default { get; } = scenes.First(scene => scene.IsDefault);

    /// <summary>The default one, and then the others with the newest first.</summary>
    public List<SceneTemplate> GetOrderedScenesList() => [.. scenes.OrderByDescending(scene => scene.IsDefault).ThenByDescending(scene => scene.LastModified)];

    public SceneTemplate GetLatestScene() => scenes.MaxBy(scene => scene.LastModified)!;

    public SceneTemplate? GetSceneById(string? sceneId) => scenes.FirstOrDefault(scene => scene.SceneId == sceneId);

    public Task<List<SceneRuntimeData>?> GetAllAvailableSceneRuntimeDataAsync() =>
        Task.FromResult<List<SceneRuntimeData>?>([.. scenes.Select(ConvertToSceneRuntimeData)]);

    public Task<SceneRuntimeData?> GetSceneRuntimeDataByIdAsync(string? sceneId) =>
        Task.FromResult(GetSceneById(sceneId) is { } scene ? ConvertToSceneRuntimeData(scene) : null);

    private static SceneRuntimeData ConvertToSceneRuntimeData(SceneTemplate scene) =>
        new(scene.SceneId, scene.BackgroundId, scene.Mood.ToLighting(), scene.Mood.Finish, scene.BackgroundId + "_thumbnail");
}
