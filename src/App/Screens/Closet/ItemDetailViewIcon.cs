/*
 * Holds the large picture of a piece and switches between waiting and showing. Make builds the
 * placeholder, spinner, picture and badge in one frame, and SetState decides which of them are
 * seen. The owner sets the sprite and the badge itself.
 */
using System.Numerics;

namespace Moxaris.Closet;

/// <summary>The large picture of a piece. Until it has come, there is a quiet place with a spinner.</summary>
public sealed class ItemDetailViewIcon : Component
{
    public enum ItemState { NotInitialized = 0, Initialized = 1 }

    private const float PictureSize = 280;

    [Authored] public Image thumbnail = null!;
    [Authored] public Node _thumbContainer = null!, _processingBadge = null!, _placeHolder = null!;
    [Authored] public DebuggingAssetLabel? _assetLabel;
    [Authored] public Node? _nftBadge;

    public static ItemDetailViewIcon Make(Area page)
    {
        // 280 + 40 makes the frame 320 high, which leaves a margin around the picture.
        var frame = page.Free("Picture").Sized(-1, PictureSize + 40);
        frame.Box("Ground", page.Colors.Raised, StyleSheet.CardCorner).Rect.Fill();
        var placeholder = frame.Icon("Placeholder", "checkroom", page.Colors.Disabled, 72);
        var processing = frame.Spinner("Spinner", 120);
        var container = frame.Free("Thumbnail");
        container.Rect.SizeDelta = new(PictureSize);
        var picture = container.Node.Add<Image>(set => (set.Fit, set.IsHitTarget) = (PictureFit.Whole, false));
        // Sits in the top right corner of the frame, moved 28 inward from both edges.
        var badge = frame.Icon("Bought", "diamond-fill", page.Colors.AccentText);
        (badge.Rect.AnchorMin, badge.Rect.AnchorMax, badge.Rect.AnchoredPosition) = (Vector2.One, Vector2.One, new(-28));
        return frame.Node.Add<ItemDetailViewIcon>(set =>
        {
            set.thumbnail = picture;
            set._thumbContainer = container.Node;
            set._processingBadge = processing.Node;
            set._placeHolder = placeholder.Node;
            set._nftBadge = badge.Node;
        });
    }

    /// <summary>
    /// Make sets no label, and without one this does nothing.
    /// </summary>
    public void SetDebuggingAssetLabel(string label) => _assetLabel?.SetLabel(label);

    public void ClearDebuggingAssetLabel() => _assetLabel?.SetLabel(null);

    public void SetState(ItemState state)
    {
        // Placeholder and spinner go together, and the picture is their opposite, so the two sides
        // are never seen at once.
        var isThere = state == ItemState.Initialized;
        (_processingBadge.IsActive, _placeHolder.IsActive, _thumbContainer.IsActive) = (!isThere, !isThere, isThere);
        // Only going back to waiting clears the label and the badge, which belong to the last
        // piece. A caller who wants the badge must set it after that.
        if (isThere) return;
        ClearDebuggingAssetLabel();
        SetNftBadgeActive(false);
    }

    public void SetNftBadgeActive(bool isActive) => _nftBadge?.IsActive = isActive;
}
