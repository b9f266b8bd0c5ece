using System.Security.Cryptography;
using System.Text;
using Moxaris.Accounts;
using Moxaris.Assets;
using Moxaris.Engine.Files;
using Moxaris.Stage;
using Moxaris.UI.Bars;

namespace Moxaris.OwnAvatar;

/// <summary>
/// The face of the user's avatar as it was last saved, as small as buttons show it. It is kept on this device. Taking a new one holds
/// up the picture for a moment, so that waits until people are with their avatar.
/// </summary>
public sealed class AvatarIcon : IAvatarIconSource, IDisposable
{
    private const int Size = 120;

    private readonly IUserUnifiedMoxari avatar;
    private readonly ProfileExportManager exports;
    private readonly IAccountService account;
    private readonly string folder = Path.Combine(Folders.Data, "AvatarIcon");
    private string? shown;
    private Ref<Texture> picture;

    public AvatarIcon(IUserUnifiedMoxari avatar, ProfileExportManager exports, IAccountService account)
    {
        (this.avatar, this.exports, this.account) = (avatar, exports, account);
        account.UserChanged += ForgetKept;
    }

    public event Action? AvatarIconReady;

    public Sprite? LastAvatarIcon { get; private set; }

    public async Task RenderAvatarIcon()
    {
        // Until the avatar is here, and while there is no new picture of it, the face before says more than none.
        if (LastAvatarIcon == null && Directory.Exists(folder) && Directory.EnumerateFiles(folder).FirstOrDefault() is { } former)
            Show(TextureUtils.LoadTextureFromFile(former));
        if (avatar.Avatar is not { } loaded || avatar.IsDirty || avatar.SavedDefinition is not { } definition || definition == shown) return;
        var file = FileOf(definition);
        if (!File.Exists(file) && !avatar.IsVisible) return;
        shown = definition;
        var isDone = false;
        try
        {
            isDone = Show(File.Exists(file) ? TextureUtils.LoadTextureFromFile(file) : await Take(loaded, file));
        }
        finally
        {
            // The next one who asks tries again.
            if (!isDone) shown = null;
        }
    }

    public void Take(string definition, Texture face)
    {
        shown = definition;
        Show(Keep(face, FileOf(definition)));
    }

    public void Dispose()
    {
        account.UserChanged -= ForgetKept;
        Free();
    }

    private string FileOf(string definition) =>
        Path.Combine(folder, Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(definition))) + ".png");

    private async Task<Ref<Texture>> Take(IAvatarController loaded, string file)
    {
        using var face = await exports.RenderIcon(loaded);
        return face.Item == null ? default : Keep(face.Item, file);
    }

    private Ref<Texture> Keep(Texture face, string file)
    {
        var small = TextureUtils.DuplicateTexture(face, Size, Size);
        // Without room on the disk it is taken again next time.
        CrashReporter.Guard(() =>
        {
            ForgetKept();
            SafeFile.Write(file, ImageCodec.EncodePng(small.Item!), isPrivate: true);
        });
        return small;
    }

    /// <summary>False when there is none.</summary>
    private bool Show(Ref<Texture> face)
    {
        if (face.Item == null) return false;
        Free();
        picture = face;
        LastAvatarIcon = new(face.Item);
        AvatarIconReady?.Invoke();
        return true;
    }

    private void ForgetKept()
    {
        if (Directory.Exists(folder)) Directory.Delete(folder, recursive: true);
    }

    private void Free()
    {
        LastAvatarIcon.OrNull()?.Destroy();
        picture.Dispose();
    }
}
