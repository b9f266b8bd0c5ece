using Moxaris.Stage;
using Moxaris.UI.Bars;

namespace Moxaris.OwnAvatar;

/// <summary>The face of the user's avatar as it was last saved, as small as buttons show it.</summary>
public sealed class AvatarIcon(IUserUnifiedMoxari avatar, ProfileExportManager exports) : IAvatarIconSource, IDisposable
{
    private const int Size = 120;

    private string? shown;
    private Ref<Texture> picture;

    public event Action? AvatarIconReady;

    public Sprite? LastAvatarIcon { get; private set; }

    public async Task RenderAvatarIcon()
    {
        if (avatar.Avatar is not { } loaded || avatar.IsDirty || avatar.SavedDefinition == shown) return;
        shown = avatar.SavedDefinition;
        var isDone = false;
        try
        {
            using var face = await exports.RenderIcon(loaded);
            if (face.Item == null) return;
            Dispose();
            picture = TextureUtils.DuplicateTexture(face.Item, Size, Size);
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
        LastAvatarIcon.OrNull()?.Destroy();
        picture.Dispose();
    }
}
