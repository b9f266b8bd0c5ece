using Moxaris.Engine.Graphics;

namespace Moxaris.Models;

/// <summary>How a scene's picture is finished.</summary>
public sealed record ScenePostProcessing : PostSettings
{
    public ScenePostProcessing() => VignetteSoftness = 0.001f;

    /// <summary>Without it the picture is finished as before.</summary>
    public bool UseMobilePpPackageData { get; set; } = true;
}
