using System.Numerics;

namespace Moxaris.UI.Widgets;

/// <summary>Freezes and blurs what the main camera sees, as a backdrop. The camera rests meanwhile.</summary>
public sealed class BlurRenderTexture : Component
{
    private const float referenceResolutionWidth = 414;

    /// <summary>At the width of the reference screen.</summary>
    [Authored] public int radius = 6;

    /// <inheritdoc cref="radius"/>
    [Authored] public float sigma = 3;

    [Authored] public int numberOfPasses = 2;

    /// <summary>The backdrop's size, in sizes of the screen.</summary>
    [Authored] public float downSampleFactor = 0.25f;

    private RenderTexture rt1 = null!, rt2 = null!;
    private Material blur = null!;
    private Camera? cam;

    protected override void OnCreated()
    {
        var scale = VirtualScreen.Width / referenceResolutionWidth;
        (radius, sigma) = ((int)(scale * radius), scale * sigma);
        var (width, height) = ((int)(downSampleFactor * VirtualScreen.Width), (int)(downSampleFactor * VirtualScreen.Height));
        (rt1, rt2) = (new(width, height, name: "Backdrop"), new(width, height, hasDepth: false, name: "BackdropScratch"));
        blur = new(Shader.Get("Moxaris/GaussianBlur"));
        blur.SetFloat("_Radius", radius);
        blur.SetFloat("_Sigma", sigma);
        Node.GetOrAdd<RawImage>().Texture = rt1;
    }

    protected override void OnEnabled()
    {
        cam = Camera.Main;
        if (cam == null) return;
        (cam.Target, var target) = (rt1, cam.Target);
        cam.Render(Quality.Live);
        (cam.Target, cam.Enabled) = (target, false);
        for (var pass = 0; pass < numberOfPasses; pass++)
        {
            Blur(rt1, rt2, new(1f / rt1.Width, 0));
            Blur(rt2, rt1, new(0, 1f / rt1.Height));
        }
    }

    protected override void OnDisabled()
    {
        if (cam.IsAlive()) cam.Enabled = true;
    }

    protected override void OnDestroyed()
    {
        rt1.Destroy();
        rt2.Destroy();
        blur.Destroy();
    }

    private void Blur(RenderTexture from, RenderTexture to, Vector2 way)
    {
        blur.SetVector("_Way", new(way, 0, 0));
        Blit.Draw(from, to, blur);
    }
}
