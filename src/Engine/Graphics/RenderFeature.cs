using Moxaris.Engine.Objects;

namespace Moxaris.Engine.Graphics;

/// <summary>When in a camera's picture a feature has its turn.</summary>
public enum RenderPlace
{
    BeforeOpaque = 250,
    AfterOpaque = 300,
    BeforePostProcessing = 550,
    AfterPostProcessing = 600,
}

/// <summary>Something that cameras draw beside the scene. It switches itself, or is switched, on and off.</summary>
public abstract class RenderFeature
{
    public bool IsOn { get; set; } = true;

    public RenderPlace Place { get; set; } = RenderPlace.BeforePostProcessing;

    /// <summary>Runs once for each camera that has the feature, while it is on.</summary>
    protected internal abstract void Draw(CameraView view);
}

/// <summary>The features of one or more cameras.</summary>
public sealed class RenderSetup : EngineObject
{
    /// <summary>Of every camera that has none of its own.</summary>
    public static RenderSetup Default { get; } = new() { Name = "Default" };

    public List<RenderFeature> Features { get; } = [];

    public T? Find<T>() where T : RenderFeature => Features.OfType<T>().FirstOrDefault();

    internal void Draw(RenderPlace place, CameraView view)
    {
        for (var i = 0; i < Features.Count; i++)
        {
            var feature = Features[i];
            if (feature.IsOn && feature.Place == place) Loop.Guard.Run(() => feature.Draw(view));
        }
    }
}

/// <summary>What a feature can use of the camera that is being drawn.</summary>
public sealed class CameraView
{
    internal CameraView(Camera camera, RenderTexture picture) => (Camera, Picture) = (camera, picture);

    public Camera Camera { get; }

    /// <summary>What is drawn so far.</summary>
    public RenderTexture Picture { get; }

    /// <summary>Draws everything that the camera sees with one material, into a target that is cleared before.</summary>
    public void DrawAllWith(Material material, RenderTexture target)
    {
        GpuTargets.Begin(target);
        GpuTargets.Clear(Maths.Color.Clear);
        SceneRenderer.DrawItems(0, int.MaxValue, material);
        GpuTargets.Begin(Picture);
    }
}
