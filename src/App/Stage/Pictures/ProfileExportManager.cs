using Moxaris.Assets;
using Moxaris.Components.Accounts;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;
using Moxaris.Looks;
using Moxaris.Refs;
using Moxaris.Utils;

namespace Moxaris.Components.Pictures;

/// <summary>Takes pictures of live looks to show and to share. It poses a second avatar for them, so that nobody sees how.</summary>
public sealed class ProfileExportManager : Component
{
    private const int IconSize = 256;

    private readonly Dictionary<string, Ref<AnimationClip>> _clips = [];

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
            exports.AvatarIconRig = ImageRenderRig.Make(node, "avatarIcon", (512, 512), "idle", from: 0.74f);
            exports.ProfileRig = ImageRenderRig.Make(node, "profile", (1080, 1080), "idle", from: 0.66f);
            exports.FullBodyRig = ImageRenderRig.Make(node, "fullBody", (818, 1228), "pose_standing", fieldOfView: 34);
        });
    }

    public Task<ShareMoxariExport?> RenderProfileTexturesPreview(IRealtimeLookView view) => RenderTexturesWithLook(ProfileRig, view, isPreview: true, isWatermarked: true);

    public Task<ShareMoxariExport?> RenderProfileTextures(IRealtimeLookView view) => RenderTexturesWithLook(ProfileRig, view, isPreview: false, isWatermarked: true);

    public Task<ShareMoxariExport?> RenderFullBodyTexturesPreview(IRealtimeLookView view) => RenderTexturesWithLook(FullBodyRig, view, isPreview: true, isWatermarked: true);

    public Task<ShareMoxariExport?> RenderFullBodyTextures(IRealtimeLookView view, bool isWatermarked) => RenderTexturesWithLook(FullBodyRig, view, isPreview: false, isWatermarked);

    /// <summary>Null when the avatar is gone.</summary>
    public async Task<ShareMoxariExport?> RenderTexturesWithLook(ImageRenderRig rig, IRealtimeLookView view, bool isPreview, bool isWatermarked)
    {
        if (await Pose(rig, view) is not { } clone) return null;
        try
        {
            var manager = RenderingManager;
            await manager.StartCapturingCamera(rig.Camera, isPreview ? rig.PreviewResolution : rig.Resolution, isWatermarked);
            var clear = TakeInRigLight(rig, view, () => manager.GetCaptureCameraFrameWithAlpha(rig.FileName, 0));
            var whole = view.SceneController.CurrentScene == null ? RenderingManager.CompositeFrameWithBackground(clear, rig.Background)
                : TakeInScene(rig, clone, view, () => manager.GetCaptureCameraFrame(rig.FileName + "_scene", 0));
            return new(whole, clear);
        }
        finally
        {
            RenderingManager.StopCapturing();
            clone.Node.DestroyImmediate();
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
        if (await Pose(AvatarIconRig, view) is not { } clone) return default;
        try
        {
            await RenderingManager.StartCapturingCamera(AvatarIconRig.Camera, AvatarIconRig.Resolution, applyWatermark: false);
            var clear = TakeInRigLight(AvatarIconRig, view, () => RenderingManager.GetCaptureCameraFrameWithAlpha(AvatarIconRig.FileName, 0));
            var whole = RenderingManager.CompositeFrameWithBackground(clear, AvatarIconRig.Background);
            var icon = TextureUtils.DuplicateTexture(whole, IconSize, IconSize);
            clear.Destroy();
            whole.Destroy();
            return icon;
        }
        finally
        {
            RenderingManager.StopCapturing();
            clone.Node.DestroyImmediate();
        }
    }

    protected override void OnCreated() => ServiceManager.RegisterSelf(this);

    protected override void OnReleased()
    {
        foreach (var clip in _clips.Values) clip.Dispose();
        foreach (var rig in (ImageRenderRig[])[AvatarIconRig, ProfileRig, FullBodyRig]) rig.Background.Destroy();
    }

    private async Task<MoxariCloneController?> Pose(ImageRenderRig rig, IRealtimeLookView view)
    {
        if (!_clips.TryGetValue(rig.Clip, out var clip)) _clips[rig.Clip] = clip = await ServiceManager.GetService<IAssetsService>(view)!.LoadAssetAsync<AnimationClip>(rig.Clip);
        // Things of a scene that stand in the way take a moment to notice it.
        await Waits.Frames(2);
        if (view.AvatarController.CreateClone() is not { } clone)
        {
            CrashReporter.Log("Clone controller is not available for profile export.", LogSeverity.Log);
            return null;
        }
        clone.LoadAnimationClip(clip.Item);
        rig.Frame(clone.GetBounds());
        return clone;
    }

    /// <summary>Nothing of the stage shines into the picture, or throws a shadow there.</summary>
    private static Texture TakeInRigLight(ImageRenderRig rig, IRealtimeLookView view, Func<Texture> take)
    {
        var live = view.AvatarController.Controller.Moxari.Renderer!;
        Light[] others = [.. Light.Active];
        var ambient = (Atmosphere.Sky, Atmosphere.Equator, Atmosphere.Ground);
        foreach (var light in others) light.Enabled = false;
        (live.Enabled, rig.LightRig.IsActive) = (false, true);
        (Atmosphere.Sky, Atmosphere.Equator, Atmosphere.Ground) = (Color.FromRgb(0xA6A8C8), Color.FromRgb(0x9C93A6), Color.FromRgb(0x9A8078));
        try
        {
            return take();
        }
        finally
        {
            (Atmosphere.Sky, Atmosphere.Equator, Atmosphere.Ground) = ambient;
            (live.Enabled, rig.LightRig.IsActive) = (true, false);
            foreach (var light in others) light.Enabled = true;
        }
    }

    /// <summary>The posed avatar takes the place of the live one for as long as the picture takes, in the scene's own light.</summary>
    private static Texture TakeInScene(ImageRenderRig rig, MoxariCloneController clone, IRealtimeLookView view, Func<Texture> take)
    {
        var live = view.AvatarController.Controller.Moxari.Renderer!;
        clone.SetLayer(Layers.Avatar);
        (live.Enabled, rig.Camera.CullingMask, rig.Camera.HasPostProcessing) = (false, -1, true);
        try
        {
            return take();
        }
        finally
        {
            (live.Enabled, rig.Camera.CullingMask, rig.Camera.HasPostProcessing) = (true, 1 << Layers.OffScreen, false);
        }
    }
}
