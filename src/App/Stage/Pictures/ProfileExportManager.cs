using Moxaris.Accounts;
using Moxaris.Assets;
using Moxaris.Engine.Animation;
using Moxaris.Looks;

namespace Moxaris.Stage;

/// <summary>Takes pictures of live looks to show and to share. It poses a second avatar for them, so that nobody sees how.</summary>
public sealed class ProfileExportManager : Component
{
    private const int IconSize = 256;

    private readonly Dictionary<string, Ref<AnimationClip>> clips = [];

    [Authored] public ImageRenderRig AvatarIconRig { get; private set; } = null!;

    [Authored] public ImageRenderRig ProfileRig { get; private set; } = null!;

    [Authored] public ImageRenderRig FullBodyRig { get; private set; } = null!;

    private static RenderingManager RenderingManager => ServiceManager.Get<RenderingManager>()!;

    public static ProfileExportManager Make(Node? parent)
    {
        var node = new Node("Exports", parent);
        node.Add<RenderingManager>();
        return node.Add<ProfileExportManager>(exports =>
        {
            exports.AvatarIconRig = ImageRenderRig.Make(node, "avatarIcon", (512, 512), "pose_portrait", from: 0.74f);
            exports.ProfileRig = ImageRenderRig.Make(node, "profile", (1080, 1080), "pose_portrait", from: 0.66f);
            // From nearer by, as scenes are made to be looked at from within.
            exports.FullBodyRig = ImageRenderRig.Make(node, "fullBody", (818, 1228), "pose_standing", fieldOfView: 34);
        });
    }

    public Task<ShareMoxariExport?> RenderProfileTexturesPreview(IRealtimeLookView view) => RenderTexturesWithLook(ProfileRig, view, isPreview: true, isWatermarked: true);

    public Task<ShareMoxariExport?> RenderProfileTextures(IRealtimeLookView view) => RenderTexturesWithLook(ProfileRig, view, isPreview: false, isWatermarked: true);

    public Task<ShareMoxariExport?> RenderFullBodyTexturesPreview(IRealtimeLookView view) => RenderTexturesWithLook(FullBodyRig, view, isPreview: true, isWatermarked: true);

    public Task<ShareMoxariExport?> RenderFullBodyTextures(IRealtimeLookView view, bool isWatermarked) => RenderTexturesWithLook(FullBodyRig, view, isPreview: false, isWatermarked);

    /// <summary>Null when the avatar is gone, here and below.</summary>
    public async Task<ProfileExports?> RenderProfileExports(IRealtimeLookView view)
    {
        if (await RenderProfileTextures(view) is not { } profile) return null;
        if (await RenderFullBodyTextures(view, isWatermarked: true) is { } body) return new(profile.Export, profile.TransparentExport, body.Export, body.TransparentExport);
        profile.Destroy();
        return null;
    }

    public async Task<ShareMoxariExport?> RenderTexturesWithLook(ImageRenderRig rig, IRealtimeLookView view, bool isPreview, bool isWatermarked)
    {
        if (await Pose(rig, view, isPreview ? rig.PreviewResolution : rig.Resolution, isWatermarked) is not { } clone) return null;
        try
        {
            var clear = TakeInRigLight(rig);
            var whole = view.SceneController.CurrentScene == null ? RenderingManager.CompositeFrameWithBackground(clear, rig.Background) : TakeInScene(rig, clone, view);
            return new(whole, clear);
        }
        finally
        {
            Finish(clone);
        }
    }

    /// <summary>Makes the avatar's face the picture of its user. An empty text when it is gone.</summary>
    public async Task<string> UploadAvatarIconFromLook(IRealtimeLookView view)
    {
        using var icon = await RenderIcon(view);
        return icon.Item == null ? "" : await AccountServiceProvider.Instance!.UploadImage(icon.Item);
    }

    /// <summary>The avatar's face as it stands for its user everywhere.</summary>
    public async Task<Ref<Texture>> RenderIcon(IRealtimeLookView view)
    {
        if (await Pose(AvatarIconRig, view, AvatarIconRig.Resolution, isWatermarked: false) is not { } clone) return default;
        try
        {
            var clear = TakeInRigLight(AvatarIconRig);
            var whole = RenderingManager.CompositeFrameWithBackground(clear, AvatarIconRig.Background);
            var icon = TextureUtils.DuplicateTexture(whole, IconSize, IconSize);
            clear.Destroy();
            whole.Destroy();
            return icon;
        }
        finally
        {
            Finish(clone);
        }
    }

    protected override void OnCreated() => ServiceManager.RegisterSelf(this);

    protected override void OnReleased()
    {
        foreach (var clip in clips.Values) clip.Dispose();
        foreach (var rig in (ImageRenderRig[])[AvatarIconRig, ProfileRig, FullBodyRig]) rig.Background.Destroy();
    }

    /// <summary>
    /// Waits for all that pictures need before it makes the second avatar: as nothing waits from then on, the stage never
    /// shows it, and no other picture comes between.
    /// </summary>
    private async Task<MoxariCloneController?> Pose(ImageRenderRig rig, IRealtimeLookView view, (int Width, int Height) resolution, bool isWatermarked)
    {
        if (!clips.TryGetValue(rig.Clip, out var clip)) clips[rig.Clip] = clip = await ServiceManager.GetService<IAssetsService>(view)!.LoadAssetAsync<AnimationClip>(rig.Clip);
        // Things of a scene that stand in the way take a moment to notice it.
        await Waits.Frames(2);
        await RenderingManager.StartCapturingCamera(rig.Camera, resolution, isWatermarked);
        if (view.AvatarController.CreateClone() is not { } clone)
        {
            RenderingManager.StopCapturing();
            CrashReporter.Log("Clone controller is not available for profile export.", LogSeverity.Log);
            return null;
        }
        clone.LoadAnimationClip(clip.Item);
        rig.Frame(clone.GetBounds());
        return clone;
    }

    private static void Finish(MoxariCloneController clone)
    {
        RenderingManager.StopCapturing();
        clone.Node.DestroyImmediate();
    }

    /// <summary>Clear around the avatar. Nothing of the stage shines into the picture.</summary>
    private static Texture TakeInRigLight(ImageRenderRig rig)
    {
        Light[] others = [.. Light.Active];
        var air = (Atmosphere.Sky, Atmosphere.Equator, Atmosphere.Ground, Atmosphere.Fog);
        foreach (var light in others) light.Enabled = false;
        rig.LightRig.IsActive = true;
        (Atmosphere.Sky, Atmosphere.Equator, Atmosphere.Ground, Atmosphere.Fog) = (Color.FromRgb(0xA6A8C8), Color.FromRgb(0x9C93A6), Color.FromRgb(0x9A8078), FogKind.None);
        try
        {
            return RenderingManager.GetCaptureCameraFrameWithAlpha(rig.FileName, 0);
        }
        finally
        {
            (Atmosphere.Sky, Atmosphere.Equator, Atmosphere.Ground, Atmosphere.Fog) = air;
            rig.LightRig.IsActive = false;
            foreach (var light in others) light.Enabled = true;
        }
    }

    /// <summary>The posed avatar takes the place of the live one for as long as the picture takes, in the scene's own light.</summary>
    private static Texture TakeInScene(ImageRenderRig rig, MoxariCloneController clone, IRealtimeLookView view)
    {
        var live = view.AvatarController.Controller.Moxari.Renderer!;
        clone.SetLayer(Layers.Avatar);
        (live.Enabled, rig.Camera.CullingMask, rig.Camera.HasPostProcessing) = (false, -1, true);
        try
        {
            return RenderingManager.GetCaptureCameraFrame(rig.FileName + "_scene", 0);
        }
        finally
        {
            (live.Enabled, rig.Camera.CullingMask, rig.Camera.HasPostProcessing) = (true, 1 << Layers.OffScreen, false);
        }
    }
}
