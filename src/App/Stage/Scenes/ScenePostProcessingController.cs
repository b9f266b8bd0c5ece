using Moxaris.Models;

namespace Moxaris.Stage;

/// <summary>Finishes the stage's picture as a scene asks.</summary>
public sealed class ScenePostProcessingController : Component
{
    private PostVolume Volume => field ??= Node.Add<PostVolume>();

    /// <summary>A scene that asks for nothing changes nothing.</summary>
    public void ApplyScenePostProcessing(ScenePostProcessing? scenePostProcessing)
    {
        if (scenePostProcessing?.UseMobilePpPackageData == true) (Volume.Settings, Volume.Enabled) = (scenePostProcessing, true);
    }

    public void Clear() => Volume.Enabled = false;
}
