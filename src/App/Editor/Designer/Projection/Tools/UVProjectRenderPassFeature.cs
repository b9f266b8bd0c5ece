namespace Moxaris.Customization.Designer;

/// <summary>
/// Draws one mesh with one material into a texture, before a camera draws anything else, and hands the texture on. With a material that
/// lays the mesh flat, this paints its texture. It goes on until somebody switches it off.
/// </summary>
public sealed class UVProjectRenderPassFeature : RenderFeature
{
    private Action<Texture>? handler;

    public UVProjectRenderPassFeature() => (Place, IsOn) = (RenderPlace.BeforeOpaque, false);

    public Material? DrawMaterial { get; set; }

    public Mesh? DrawMesh { get; set; }

    public RenderTexture? RenderTex { get; set; }

    public bool ShouldExecute { get => IsOn; set => IsOn = value; }

    /// <summary>The texture is the listener's own. There is always only one.</summary>
    public void SubscribeToRenderPassResultTexture(Action<Texture> handler) => this.handler = handler;

    protected override void Draw(CameraView view)
    {
        if (DrawMaterial is not { } material || DrawMesh is not { } mesh || RenderTex is not { } target)
        {
            ShouldExecute = false;
            CrashReporter.LogWarning($"{nameof(UVProjectRenderPassFeature)} lacks its mesh, its material or its texture.");
            return;
        }
        target.Clear(Color.Clear);
        Blit.DrawMesh(mesh, material, target);
        handler?.Invoke(target.ToTexture());
    }
}
