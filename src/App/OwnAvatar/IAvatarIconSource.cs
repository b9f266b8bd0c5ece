namespace Moxaris.UI.Bars;

/// <summary>Whoever renders the user's avatar icon.</summary>
public interface IAvatarIconSource
{
    event Action? AvatarIconReady;

    Sprite? LastAvatarIcon { get; }

    /// <summary>Does nothing while the last one shows the avatar as it is saved.</summary>
    Task RenderAvatarIcon();

    /// <param name="definition">The avatar that is being saved.</param>
    /// <param name="face">Is copied.</param>
    void Take(string definition, Texture face);
}
