using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>What can be done with one of the user's own looks.</summary>
public sealed class SelectedFeedLookView : Component
{
    [Authored] public MoxarisButton BackButton = null!, CopyButton = null!, ShareButton = null!, DeleteButton = null!;

    /// <summary>Only where looks are liked and not rated.</summary>
    [Authored] public LikeButton? LikeButton;

    public void SetLikesCount(decimal count) => LikeButton?.SetLikesCount(count);

    public void SetLikedState(bool liked) => LikeButton?.SetLikedState(liked);
}
