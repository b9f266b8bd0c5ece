using Moxaris.Assets;
using Moxaris.Characters.EyeAim;
using Moxaris.Engine.Animation;

namespace Moxaris.Stage;

/// <summary>Takes pictures of avatars to show and to share. It poses a second one for them, so that nobody sees how.</summary>
public sealed class ProfileExportManager : Component
{
    private const int IconSize = 256, ThumbnailWidth = 409, ThumbnailHeight = 614;

    [Authored] public ImageRenderRig AvatarIconRig { get; private set; } = null!;

    [Authored] public ImageRenderRig ProfileRig { get; private set; } = null!;

    [Authored] public ImageRenderRig FullBodyRig { get; private set; } = null!;

    /// <summary>Sees what the cameras see that take the small pictures of scenes.</summary>
    [Authored] public ImageRenderRig AvatarOverlayRig { get; private set; } = null!;

    private static RenderingManager RenderingManager => ServiceManager.Get<RenderingManager>()!;

    public static ProfileExportManager Make(Node? parent)
    {
        var node = new Node("Exports", parent);
        node.Add<RenderingManager>();
        return node.Add<ProfileExportManager>(exports =>
        {
            exports.AvatarIconRig = ImageRenderRig.Make(node, "avatarIcon", (512, 512), "pose_portrait", from: 0.74f);
            exports.ProfileRig = ImageRenderRig.Make(node, "profile", (1080, 1080), "pose_portrait", from: 0.66f);
            exports.FullBodyRig = ImageRenderRig.Make(node, "fullBody", (818, 1228), "pose_standing");
            exports.AvatarOverlayRig = ImageRenderRig.Make(node, "avatarOverlay", (320, 320), "pose_standing") with { IsLikeScenes = true };
        });
    }

    /// <param name="scene">What the avatar is shown in, if it is on the stage. Without one, the rig's own background.</param>
    /// <param name="watermark">The name that is written into the pictures.</param>
    /// <returns>Null when the avatar is gone, here and below.</returns>
    public async Task<ShareMoxariExport?> RenderTextures(ImageRenderRig rig, IAvatarController avatar, SceneController? scene = null, bool isPreview = false, string? watermark = null)
    {
        using var pose = await LoadPose(rig);
        if (Pose(rig, pose.Item, avatar, isPreview ? rig.PreviewResolution : rig.Resolution, watermark) is not { } clone) return null;
        try
        {
            var clear = TakeInRigLight(rig);
            var isInScene = scene is { CurrentScene: not null, IsActiveAndEnabled: true };
            return new(isInScene ? TakeInScene(rig, clone, avatar) : RenderingManager.CompositeFrameWithBackground(clear, rig.Background), clear);
        }
        finally
        {
            Finish(clone);
        }
    }

    /// <summary>The face and the whole of it.</summary>
    public async Task<ProfileExports?> RenderProfileExports(IAvatarController avatar, SceneController? scene = null, string? watermark = null)
    {
        if (await RenderTextures(ProfileRig, avatar, scene, watermark: watermark) is not { } profile) return null;
        if (await RenderTextures(FullBodyRig, avatar, scene, watermark: watermark) is { } body) return new(profile.Export, profile.TransparentExport, body.Export, body.TransparentExport);
        profile.Destroy();
        return null;
    }

    /// <summary>The whole avatar as small as lists show it.</summary>
    public async Task<Ref<Texture>> RenderThumbnail(IAvatarController avatar, SceneController? scene = null)
    {
        if (await RenderTextures(FullBodyRig, avatar, scene) is not { } export) return default;
        var thumbnail = TextureUtils.DuplicateTexture(export.Export, ThumbnailWidth, ThumbnailHeight);
        export.Destroy();
        return thumbnail;
    }

    /// <summary>The avatar in a pose, clear around it, to be laid over the small picture of a scene.</summary>
    public async Task<Ref<Texture>> RenderAvatarSceneItemOverlay(IAvatarController avatar, string pose)
    {
        var rig = AvatarOverlayRig with { Clip = pose };
        using var clip = await LoadPose(rig);
        if (Pose(rig, clip.Item, avatar, rig.Resolution, watermark: null) is not { } clone) return default;
        try
        {
            return CreateRef.FromEngineObject(TakeInRigLight(rig));
        }
        finally
        {
            Finish(clone);
        }
    }

    /// <summary>The avatar's face as it stands for its user everywhere.</summary>
    public async Task<Ref<Texture>> RenderIcon(IAvatarController avatar)
    {
        using var pose = await LoadPose(AvatarIconRig);
        if (Pose(AvatarIconRig, pose.Item, avatar, AvatarIconRig.Resolution, watermark: null) is not { } clone) return default;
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
        foreach (var rig in (ImageRenderRig[])[AvatarIconRig, ProfileRig, FullBodyRig, AvatarOverlayRig]) rig.Background.Destroy();
    }

    /// <exception cref="IOException">Without its pose the avatar would stand beside the picture.</exception>
    private async Task<Ref<AnimationClip>> LoadPose(ImageRenderRig rig)
    {
        var pose = await ServiceManager.GetService<IAssetsService>(this)!.LoadAssetAsync<AnimationClip>(rig.Clip);
        if (pose.Item == null) throw new IOException($"The pose {rig.Clip} can't be loaded.");
        // Things of a scene that stand in the way take a moment to notice it.
        await Waits.Frames(2);
        return pose;
    }

    /// <summary>Makes the second avatar. As nothing waits until the picture is there, the stage never shows it, and no other picture comes between.</summary>
    private static MoxariCloneController? Pose(ImageRenderRig rig, AnimationClip? pose, IAvatarController avatar, (int Width, int Height) resolution, string? watermark)
    {
        if (avatar.CreateClone(pose) is not { } clone)
        {
            CrashReporter.Log("Clone controller is not available for profile export.", LogSeverity.Log);
            return null;
        }
        RenderingManager.StartCapturingCamera(rig.Camera, resolution, watermark);
        rig.Frame(clone.GetBounds());
        clone.Node.GetBelow<EyeContact>()?.LookInto(rig.Camera);
        return clone;
    }

    private static void Finish(MoxariCloneController clone)
    {
        RenderingManager.StopCapturing();
        clone.Node.DestroyImmediate();
    }

    /// <summary>Clear around the avatar.</summary>
    private static Texture TakeInRigLight(ImageRenderRig rig) => RigLight.Take(rig.LightRig, () => RenderingManager.GetCaptureCameraFrameWithAlpha(rig.FileName, 0));

    /// <summary>The posed avatar takes the place of the live one for as long as the picture takes, in the scene's own light.</summary>
    private static Texture TakeInScene(ImageRenderRig rig, MoxariCloneController clone, IAvatarController avatar)
    {
        var live = avatar.Controller.Moxari.Renderer!;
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
