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
        if (avatar.Avatar is not { } loaded || avatar.IsDirty || avatar.SavedDefinition is not { } definition || definition == shown) return;
        var file = Path.Combine(folder, Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(definition))) + ".png");
        if (!File.Exists(file) && !avatar.IsVisible) return;
        shown = definition;
        var isDone = false;
        try
        {
            var face = File.Exists(file) ? TextureUtils.LoadTextureFromFile(file) : await Take(loaded, file);
            if (face.Item == null) return;
            Free();
            picture = face;
            LastAvatarIcon = new(picture.Item!);
            isDone = true;
        }
        finally
        {
            // The next one who asks tries again.
            if (!isDone) shown = null;
        }
        AvatarIconReady?.Invoke();
    }

    public void Dispose()
    {
        account.UserChanged -= ForgetKept;
        Free();
    }

    private async Task<Ref<Texture>> Take(IAvatarController loaded, string file)
    {
        using var face = await exports.RenderIcon(loaded);
        if (face.Item == null) return default;
        var small = TextureUtils.DuplicateTexture(face.Item, Size, Size);
        // Without room on the disk it is taken again next time.
        CrashReporter.Guard(() =>
        {
            ForgetKept();
            SafeFile.Write(file, ImageCodec.EncodePng(small.Item!), isPrivate: true);
        });
        return small;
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
