using System.Security.Cryptography;
using System.Text;
using Moxaris.Accounts;
using Moxaris.Assets;
using Moxaris.Engine.Files;
using Moxaris.Engine.Input;
using Moxaris.Stage;
using Moxaris.UI.Bars;

namespace Moxaris.OwnAvatar;

/// <summary>
/// The face of the user's avatar as it was last saved, as small as buttons show it. It is kept on this device. Taking a new one holds
/// up the picture for a moment, so that waits until people are with their avatar, or press nothing.
/// Others see the profile picture, which comes with each published look. Until the first, it is this face, too. While there is no face,
/// the profile picture stands for it. That is held here, so that it is there at once wherever the user sees it.
/// </summary>
public sealed class AvatarIcon : IAvatarIconSource, IDisposable
{
    private const int Size = 120;

    /// <summary>Seconds.</summary>
    private const float RestBefore = 1;

    private readonly IUserUnifiedMoxari avatar;
    private readonly ProfileExportManager exports;
    private readonly IAccountService account;
    private readonly ImageLoader images;
    private readonly MoxarisAppStateManager states;
    private readonly LastWish publishing = new(), holding = new();
    private readonly string folders = LocalCopies.OwnFaces;
    private string? shown;
    private Ref<Texture> picture;
    private Ref<Sprite> profile;
    private Task? matching;
    private int asks;

    public AvatarIcon(
        IUserUnifiedMoxari avatar, ProfileExportManager exports, IAccountService account, ImageLoader images, MoxarisAppStateManager states)
    {
        (this.avatar, this.exports) = (avatar, exports);
        (this.account, this.images, this.states) = (account, images, states);
        account.UserChanged += ForgetKept;
        EventBusSingleton.EventBus.Subscribe(EventTypes.OwnPictureSaved, OnPictureSaved);
    }

    public event Action? AvatarIconReady;

    /// <summary>Whoever was signed out elsewhere may have left a face here.</summary>
    private string Folder => Path.Combine(folders, NameOf(states.GetState<string>(StateNames.LastUser) ?? ""));

    public Sprite? LastAvatarIcon { get; private set; }

    public async Task RenderAvatarIcon()
    {
        // Until the avatar is here, and while there is no new picture of it, the face before says more than none.
        if (LastAvatarIcon == null)
        {
            using var former = LoadKept();
            Show(former.Item);
        }
        if (matching is null or { IsFaulted: true }) (matching = MatchProfilePicture()).Forget();
        var asked = ++asks;
        if (await ShowSaved(mayTake: avatar.IsVisible)) return;
        await AskAgain.UntilDone(async () =>
        {
            // Whoever asked last goes on, however long the avatar takes to be saved.
            do await Rest(); while (asked == asks && avatar.IsDirty);
            if (asked != asks) return true;
            if (!avatar.IsLoaded) await avatar.LoadAsync(filterNonPersistentAttributes: false).Settled();
            return await ShowSaved(mayTake: true);
        }, account.Ended);
    }

    public void Take(string definition, Texture face)
    {
        shown = definition;
        states.RemovePermanentState(StateNames.FaceOnProfile);
        Keep(face, FileOf(definition));
        Show(face);
    }

    public void Dispose()
    {
        account.UserChanged -= ForgetKept;
        EventBusSingleton.EventBus.Unsubscribe(EventTypes.OwnPictureSaved, OnPictureSaved);
        profile.Dispose();
        Free();
    }

    private static string NameOf(string definition) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(definition)));

    private string FileOf(string definition) => Path.Combine(Folder, NameOf(definition) + ".png");

    /// <summary>Ends once nobody has pressed anything for a moment.</summary>
    private Task Rest()
    {
        var passed = 0f;
        return Waits.Until(() => (passed = Touches.All.Count > 0 ? 0 : passed + Clock.UnscaledDelta) >= RestBefore, account.Ended);
    }

    /// <summary>False while there is no picture of the avatar as it is saved.</summary>
    private Task<bool> ShowSaved(bool mayTake) => Reported.OrDefault(async () =>
    {
        if (avatar.Avatar is not { } loaded || avatar.IsDirty || avatar.SavedDefinition is not { } definition) return false;
        if (definition == shown) return true;
        var file = FileOf(definition);
        var isKept = File.Exists(file);
        if (!isKept && (!mayTake || loaded.Controller.MissingIds.Count > 0 || loaded.Controller.IsRevealing)) return false;
        shown = definition;
        var isDone = false;
        try
        {
            using var face = isKept ? TextureUtils.LoadTextureFromFile(file) : await exports.RenderIcon(loaded);
            if (!isKept && face.Item != null) Keep(face.Item, file);
            isDone = Show(face.Item);
            publishing.Ask(PublishFace).Forget();
            return isDone;
        }
        finally
        {
            // The next one who asks tries again.
            if (!isDone) shown = null;
        }
    });

    private async Task MatchProfilePicture()
    {
        if (!account.IsUserSignedIn()) return;
        await holding.Ask(HoldProfilePicture);
        if (profile.Item is { } known)
        {
            if (LastAvatarIcon != null) return;
            Keep(known.Texture, Path.Combine(Folder, "Profile.png"));
            Show(known.Texture);
        }
        else if (images.IsMissing(await account.GetMyProfileIconURL()))
        {
            states.SetPermanentState(StateNames.FaceOnProfile, "");
            await publishing.Ask(PublishFace);
        }
    }

    private void OnPictureSaved() => holding.Ask(HoldProfilePicture).Forget();

    private async Task HoldProfilePicture()
    {
        var loaded = await images.LoadWhenAnsweredAsync(await account.GetMyProfileIconURL(), account.Ended);
        profile.Dispose();
        profile = loaded;
        if (!account.Ended.IsCancellationRequested) return;
        // The next user may be here by now.
        profile.Dispose();
        throw new OperationCanceledException(account.Ended);
    }

    /// <summary>Makes it the profile picture, unless that comes from a look, or is it already.</summary>
    private Task PublishFace() => AskAgain.UntilDone(() => Reported.OrDefault(async () =>
    {
        if (shown is not { } definition || states.GetState<string>(StateNames.FaceOnProfile) is not { } published) return true;
        var (name, file) = (NameOf(definition), FileOf(definition));
        // One that is still being taken comes here afterwards.
        if (name == published || !File.Exists(file)) return true;
        using var face = TextureUtils.LoadTextureFromFile(file);
        if (face.Item == null || string.IsNullOrEmpty(await account.UploadProfilePicture(face.Item, images))) return false;
        // A look may have been published meanwhile.
        if (states.HasState(StateNames.FaceOnProfile)) states.SetPermanentState(StateNames.FaceOnProfile, name);
        return true;
    }), account.Ended);

    private Ref<Texture> LoadKept() =>
        Directory.Exists(Folder) && Directory.EnumerateFiles(Folder).FirstOrDefault() is { } file ? TextureUtils.LoadTextureFromFile(file) : default;

    // Without room on the disk it is taken again next time.
    private void Keep(Texture face, string file) => CrashReporter.Guard(() =>
    {
        ForgetKept();
        SafeFile.Write(file, ImageCodec.EncodePng(face), isPrivate: true);
    });

    /// <summary>False when there is none.</summary>
    private bool Show(Texture? face)
    {
        if (face == null) return false;
        Free();
        picture = TextureUtils.DuplicateTexture(face, Size, Size);
        LastAvatarIcon = new(picture.Item!);
        AvatarIconReady?.Invoke();
        return true;
    }

    private void ForgetKept()
    {
        if (Directory.Exists(folders)) Directory.Delete(folders, recursive: true);
    }

    private void Free()
    {
        LastAvatarIcon.OrNull()?.Destroy();
        picture.Dispose();
    }
}
