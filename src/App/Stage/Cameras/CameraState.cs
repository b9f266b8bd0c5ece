using System.Numerics;

namespace Moxaris.Stage;

/// <summary>Whether the home's avatar stands in a scene, which may have a camera of its own.</summary>
public sealed class CameraState : Component
{
    public const string DefaultSceneId = "Default";

    public bool FollowingProxy { get; private set; }

    protected override void OnEnabled() => SceneTemplateController.OnSceneSwitched += Follow;

    protected override void OnDisabled() => SceneTemplateController.OnSceneSwitched -= Follow;

    private void Follow(SceneTemplate scene) => FollowingProxy = scene.SceneId != DefaultSceneId;
}
