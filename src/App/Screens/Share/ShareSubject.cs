using System.Globalization;
using Moxaris.Accounts;
using Moxaris.Looks;
using Moxaris.OwnAvatar;
using Moxaris.Stage;

namespace Moxaris.Screens;

/// <summary>Whose pictures and video leave the app. Whoever gets pictures destroys them.</summary>
public abstract class ShareSubject
{
    /// <summary>The live look that the app shows.</summary>
    public static ShareSubject Look { get; } = new LiveLook(null);

    /// <summary>The user's own avatar, in the scene of its home.</summary>
    public static ShareSubject OwnAvatar { get; } = new AvatarAtHome();

    /// <summary>What people are told when it can't be shown.</summary>
    public abstract string Failure { get; }

    /// <summary>Of its stored picture; null when there is none.</summary>
    public virtual string? PictureAddress => null;

    /// <summary>When it was made, in seconds since 1970; null for what changes every day.</summary>
    protected virtual decimal? CreatedAt => null;

    /// <summary>The one that it is now, also after others have stood on the stage.</summary>
    public virtual ShareSubject Keep() => this;

    /// <summary>What files of a look are called outside the app.</summary>
    public static string TitleOf(string? maker, decimal? createdAt)
    {
        var title = string.IsNullOrEmpty(maker) ? "Look" : $"Look by {maker}";
        return createdAt is not { } seconds ? title
            : string.Create(CultureInfo.InvariantCulture, $"{title} {DateTimeOffset.FromUnixTimeSeconds((long)seconds).LocalDateTime:yyyy-MM-dd HH.mm}");
    }

    /// <inheritdoc cref="TitleOf"/>
    public async Task<string> GetTitle() =>
        TitleOf(await Reported.OrDefault(async () => await ServiceManager.Need<IAccountService>().GetUsername()), CreatedAt);

    /// <summary>Puts it on the stage, and has its movement begin. Its pictures can be taken only after that.</summary>
    public abstract Task Show(CancellationToken visit);

    public abstract void Hide();

    public abstract Task<Ref<Texture>> RenderThumbnail();

    public abstract Task<ShareMoxariExport?> RenderFullBody();

    public abstract Task<ShareMoxariExport?> RenderProfile();

    /// <summary>A video that shows it as it is now; null when there is none yet.</summary>
    public abstract string? FindVideo();

    /// <summary>
    /// Has the stage seen as the video shows it, until that is disposed: all of who stands there, in the middle, whatever part of the screen
    /// people get there.
    /// </summary>
    public virtual Ref HoldView() => ServiceManager.Need<VirtualCameraController<MoxarisVirtualCameraCatalog>>().HoldFullScreen();

    public async Task Record()
    {
        using var view = HoldView();
        await RecordStage();
    }

    protected abstract Task RecordStage();

    private sealed class LiveLook(LookData? kept) : ShareSubject
    {
        public override string Failure => "Your look could not be loaded.";

        public override string? PictureAddress => Shown.ThumbnailUrl;

        protected override decimal? CreatedAt => Shown.CreatedAt;

        private LookData Shown => kept ?? SingleRealtimeLook.CurrentLook;

        public override ShareSubject Keep() => new LiveLook(Shown);

        public override async Task Show(CancellationToken visit)
        {
            // The screen before may have taken its movement on leaving.
            await SingleRealtimeLook.CreateAndEnable(Shown);
            SingleRealtimeLook.RestartAnimation();
        }

        public override void Hide() => SingleRealtimeLook.IsEnabled(false);

        public override Task<Ref<Texture>> RenderThumbnail() => SingleRealtimeLook.RenderFullBodyThumbnailTexture();

        public override Task<ShareMoxariExport?> RenderFullBody() => SingleRealtimeLook.RenderFullBodyTextures();

        public override Task<ShareMoxariExport?> RenderProfile() => SingleRealtimeLook.RenderProfileTextures();

        public override string? FindVideo() => SingleRealtimeLook.GetLookId() is { Length: > 0 } look ? VideoHandler.GetPathFor(look) : null;

        protected override Task RecordStage() => SingleRealtimeLook.RecordScreen(SingleRealtimeLook.GetLookId(), isWatermarkActive: true);
    }

    private sealed class AvatarAtHome : ShareSubject
    {
        private const string VideoName = "home";

        private (string? Avatar, string? Scene, string? Movement) recorded;

        public override string Failure => "Your avatar could not be loaded.";

        private static IUserUnifiedMoxari Avatar => ServiceManager.Need<IUserUnifiedMoxari>();

        private static SceneTemplateController Place => ServiceManager.Need<SceneTemplateController>();

        private static ProfileExportManager Exports => ServiceManager.Need<ProfileExportManager>();

        /// <summary>The chosen scene may still be on its way.</summary>
        private static (string?, string?, string?) Now => (Avatar.Avatar?.GetDefinition(), Place.Scene.CurrentScene, Place.Movement.CurrentCollection);

        public override async Task Show(CancellationToken visit)
        {
            Avatar.SetVisible(true);
            // The screen before may have given up on it, so that waiting alone would never end.
            if (!Avatar.IsLoaded) await Avatar.LoadAsync(filterNonPersistentAttributes: false);
            // The stage may be another screen's by now.
            if (!visit.IsCancellationRequested) await Place.BuildAppliedScene();
        }

        public override void Hide() => Avatar.SetVisible(false);

        public override Ref HoldView() => CreateRef.FromDependentResource(Place, base.HoldView(), Place.HoldFilm());

        public override Task<Ref<Texture>> RenderThumbnail() => Exports.RenderThumbnail(Avatar.Avatar!, Place.Scene);

        public override Task<ShareMoxariExport?> RenderFullBody() => Render(Exports.FullBodyRig);

        public override Task<ShareMoxariExport?> RenderProfile() => Render(Exports.ProfileRig);

        // One that was made for another user, or before a change, shows something else.
        public override string? FindVideo() => recorded == Now ? VideoHandler.GetPathFor(VideoName) : null;

        protected override async Task RecordStage()
        {
            var now = Now;
            recorded = default;
            await ServiceManager.Need<SceneRecorderController>()
                .StartRecording(Place.Movement, VideoName, await ServiceManager.Need<IAccountService>().GetUsername());
            if (SceneRecorderController.RecordingAvailable) recorded = now;
        }

        private static async Task<ShareMoxariExport?> Render(ImageRenderRig rig) =>
            await Exports.RenderTextures(rig, Avatar.Avatar!, Place.Scene, watermark: await ServiceManager.Need<IAccountService>().GetUsername());
    }
}
