using Moxaris.Assets;
using Moxaris.Characters;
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

    /// <summary>Its pictures are twice as wide as they are kept, which smooths the edges.</summary>
    [Authored] public ImageRenderRig ThumbnailRig { get; private set; } = null!;

    /// <summary>Sees what the cameras see that take the small pictures of scenes.</summary>
    [Authored] public ImageRenderRig AvatarOverlayRig { get; private set; } = null!;

    private static RenderingManager RenderingManager => ServiceManager.Need<RenderingManager>();

    public static ProfileExportManager Make(Node? parent)
    {
        var node = new Node("Exports", parent);
        node.Add<RenderingManager>();
        return node.Add<ProfileExportManager>(exports =>
        {
            exports.AvatarIconRig = ImageRenderRig.Make(node, "avatarIcon", (2 * IconSize, 2 * IconSize), "pose_portrait", from: 0.74f);
            exports.ProfileRig = ImageRenderRig.Make(node, "profile", (1080, 1080), "pose_portrait", from: 0.66f);
            exports.FullBodyRig = ImageRenderRig.Make(node, "fullBody", (818, 1228));
            exports.ThumbnailRig = ImageRenderRig.Make(node, "thumbnail", (2 * ThumbnailWidth, 2 * ThumbnailHeight));
            exports.ThumbnailRig.Camera.Samples = 1;
            exports.AvatarOverlayRig = ImageRenderRig.Make(node, "avatarOverlay", (320, 320)) with { IsLikeScenes = true };
        });
    }

    /// <param name="scene">What the avatar is shown in, if it is on the stage. Without one, the rig's own background.</param>
    /// <param name="watermark">The name that is written into the pictures.</param>
    /// <param name="pose">The clip of what the avatar's look shows, here and below.</param>
    /// <returns>Null when the avatar is gone, here and below.</returns>
    public Task<ShareMoxariExport?> RenderTextures(ImageRenderRig rig, IAvatarController avatar,
        SceneController? scene = null, bool isPreview = false, string? watermark = null, string? pose = null) =>
        TakePosed(rig, avatar, isPreview ? rig.PreviewResolution : rig.Resolution, watermark, pose, clone =>
        {
            var clear = TakeInRigLight(rig);
            return new ShareMoxariExport(IsShown(scene) ? TakeInScene(rig, clone, avatar)
                : RenderingManager.CompositeFrameWithBackground(clear, rig.Background), clear);
        });

    /// <summary>The face and the whole of it.</summary>
    public async Task<ProfileExports?> RenderProfileExports(IAvatarController avatar, string? watermark, SceneController? scene = null)
    {
        if (await RenderTextures(ProfileRig, avatar, scene, watermark: watermark) is not { } profile) return null;
        if (await RenderTextures(FullBodyRig, avatar, scene, watermark: watermark) is { } body)
            return new(profile.Export, profile.TransparentExport, body.Export, body.TransparentExport);
        profile.Destroy();
        return null;
    }

    /// <summary>The whole avatar as small as lists show it.</summary>
    public async Task<Ref<Texture>> RenderThumbnail(IAvatarController avatar, SceneController? scene = null, string? pose = null)
    {
        // Before the first picture of a scene the card's driver has much to get ready. With a tiny one, that has a frame of its own.
        (await Take((8, 12)))?.Destroy();
        return await Halved(Take(ThumbnailRig.Resolution));

        Task<Texture?> Take((int Width, int Height) resolution) => TakePosed(ThumbnailRig, avatar, resolution, watermark: null, pose,
            clone => IsShown(scene) ? TakeInScene(ThumbnailRig, clone, avatar) : TakeBeforeBackground(ThumbnailRig));
    }

    /// <summary>The avatar in a pose, clear around it, to be laid over the small picture of a scene.</summary>
    public Task<Ref<Texture>> RenderAvatarSceneItemOverlay(IAvatarController avatar, string pose)
    {
        return TakePosed(AvatarOverlayRig, avatar, AvatarOverlayRig.Resolution, watermark: null,
            pose, _ => CreateRef.FromEngineObject(TakeInRigLight(AvatarOverlayRig)));
    }

    /// <summary>The avatar's face as it stands for its user everywhere.</summary>
    public async Task<Ref<Texture>> RenderIcon(IAvatarController avatar)
    {
        using var clear = await Halved(TakePosed(AvatarIconRig, avatar, AvatarIconRig.Resolution,
            watermark: null, pose: null, _ => TakeInRigLight(AvatarIconRig)));
        if (clear.Item == null) return default;
        var icon = RenderingManager.CompositeFrameWithBackground(clear.Item, AvatarIconRig.Background);
        icon.HasMips = true;
        return CreateRef.FromEngineObject(icon);
    }

    protected override void OnCreated() => ServiceManager.RegisterSelf(this);

    protected override void OnReleased()
    {
        foreach (var rig in (ImageRenderRig[])[AvatarIconRig, ProfileRig, FullBodyRig, ThumbnailRig, AvatarOverlayRig]) rig.Background.Destroy();
    }

    private static bool IsShown(SceneController? scene) => scene is { CurrentScene: not null, IsActiveAndEnabled: true };

    /// <summary>
    /// Has a second avatar in a pose for as long as its pictures take. As nothing waits meanwhile, the stage never shows it, and
    /// no other picture comes between.
    /// </summary>
    /// <exception cref="IOException">Without its pose the avatar would stand beside the picture.</exception>
    private async Task<T?> TakePosed<T>(ImageRenderRig rig, IAvatarController avatar,
        (int Width, int Height) resolution, string? watermark, string? pose, Func<MoxariCloneController, T> take)
    {
        // What lies over the pictures of scenes goes with the next change.
        if (rig != AvatarOverlayRig) ServiceManager.Need<LookStage>(this).NeedsAll();
        pose = rig.Clip ?? pose ?? Manners.Of(avatar.Controller.Moxari.Animator);
        using var clip = await ServiceManager.Need<IAssetsService>(this).LoadAssetAsync<AnimationClip>(pose);
        if (clip.Item == null) throw new IOException($"The pose {pose} can't be loaded.");
        // Whoever is choosing something by now has left the scenes.
        if (rig == AvatarOverlayRig && avatar.Controller.IsRevealing) return default;
        // Whoever was choosing something has taken off what covers it.
        await avatar.Controller.RevealAsync(null);
        // Things of a scene that stand in the way take a moment to notice it.
        await Waits.Frames(2);
        if (avatar.CreateClone(clip.Item) is not { } clone)
        {
            CrashReporter.Log("Clone controller is not available for profile export.", LogSeverity.Log);
            return default;
        }
        try
        {
            RenderingManager.StartCapturingCamera(rig.Camera, resolution, watermark);
            rig.Frame(clone.GetBounds());
            clone.Node.GetBelow<EyeContact>()?.LookInto(rig.Camera);
            return take(clone);
        }
        finally
        {
            RenderingManager.StopCapturing();
            clone.Node.DestroyImmediate();
        }
    }

    /// <summary>Clear around the avatar.</summary>
    private static Texture TakeInRigLight(ImageRenderRig rig) =>
        RigLight.Take(rig.LightRig, () => RenderingManager.GetCaptureCameraFrameWithAlpha(rig.FileName, 0));

    /// <summary>Takes the picture's place, in a frame of its own.</summary>
    private static async Task<Ref<Texture>> Halved(Task<Texture?> taking)
    {
        if (await taking is not { } picture) return default;
        await Waits.NextFrame();
        var half = picture.Halve();
        half.HasMips = true;
        picture.Destroy();
        return CreateRef.FromEngineObject(half);
    }

    private static Texture TakeBeforeBackground(ImageRenderRig rig)
    {
        var clear = TakeInRigLight(rig);
        var whole = RenderingManager.CompositeFrameWithBackground(clear, rig.Background);
        clear.Destroy();
        return whole;
    }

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
