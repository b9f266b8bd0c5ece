/*
 * Freezes the main camera's view into a blurred backdrop each time the component is enabled.
 * OnCreated sizes two textures and the blur to the screen and hands the first texture to a
 * RawImage on the same node. OnEnabled renders the camera into that texture, switches the camera
 * off and blurs back and forth between the two; OnDisabled switches the camera on again.
 */
using System.Numerics;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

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

    private RenderTexture _rt1 = null!, _rt2 = null!;
    private Material _blur = null!;
    private Camera? _cam;

    protected override void OnCreated()
    {
        // On a screen 828 wide the scale is 2, so radius 6 becomes 12 and sigma 3 becomes 6. The
        // result overwrites the authored values.
        var scale = VirtualScreen.Width / referenceResolutionWidth;
        (radius, sigma) = ((int)(scale * radius), scale * sigma);
        var (width, height) = ((int)(downSampleFactor * VirtualScreen.Width), (int)(downSampleFactor * VirtualScreen.Height));
        (_rt1, _rt2) = (new(width, height, name: "Backdrop"), new(width, height, hasDepth: false, name: "BackdropScratch"));
        _blur = new(Shader.Get("Moxaris/GaussianBlur"));
        _blur.SetFloat("_Radius", radius);
        _blur.SetFloat("_Sigma", sigma);
        Node.GetOrAdd<RawImage>().Texture = _rt1;
    }

    protected override void OnEnabled()
    {
        _cam = Camera.Main;
        if (_cam == null) return;
        (_cam.Target, var target) = (_rt1, _cam.Target);
        _cam.Render();
        (_cam.Target, _cam.Enabled) = (target, false);
        // Each pass blurs sideways into _rt2 and then upright back into _rt1, so the result ends
        // in the texture that the RawImage shows.
        for (var pass = 0; pass < numberOfPasses; pass++)
        {
            Blur(_rt1, _rt2, new(1f / _rt1.Width, 0));
            Blur(_rt2, _rt1, new(0, 1f / _rt1.Height));
        }
    }

    protected override void OnDisabled()
    {
        // The camera may be missing or destroyed by now.
        if (_cam.IsAlive()) _cam.Enabled = true;
    }

    protected override void OnDestroyed()
    {
        _rt1.Destroy();
        _rt2.Destroy();
        _blur.Destroy();
    }

    private void Blur(RenderTexture from, RenderTexture to, Vector2 way)
    {
        _blur.SetVector("_Way", new(way, 0, 0));
        Blit.Draw(from, to, _blur);
    }
}
