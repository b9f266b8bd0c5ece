using System.Numerics;
using Moxaris.UI.Widgets;

namespace Moxaris.UI.Bars;

/// <summary>Turns its gear when it is pressed. It can show the user's avatar instead, which grows then.</summary>
public sealed class SettingsButton : MoxarisButton
{
    [Authored] public Vector2 onClickRotationRange = new(0, -60);
    [Authored] public Image? AvatarIcon;
    [Authored] public bool EnableProfileIcon;

    /// <summary>Makes way for the avatar, through which it would show while the button is faded.</summary>
    [Authored] public Node? Symbol;

    private RectTransform? avatarIconRT;

    /// <summary>What is inside moves, also where the whole of it fades.</summary>
    protected override bool IsClickSeenBySelection => false;

    public void SetNewAvatarIcon(Sprite? avatarIcon)
    {
        if (avatarIcon.IsAlive() && AvatarIcon.IsAlive()) InitializeAndSetNewAvatarIcon(avatarIcon);
    }

    public void InitializeAndSetNewAvatarIcon(Sprite avatarIcon)
    {
        AvatarIcon!.Sprite = avatarIcon;
        AvatarIcon.Node.IsActive = true;
        Symbol?.IsActive = false;
    }

    public void ResetButton()
    {
        if (buttonGroupRT != null) buttonGroupRT.Node.LocalRotation = Quaternion.Identity;
    }

    protected override void OnCreated()
    {
        if (EnableProfileIcon) avatarIconRT = AvatarIcon?.Rect;
        if (AvatarIcon is { Sprite: null }) AvatarIcon.Node.IsActive = false;
    }

    protected override float DoClickAnimation(float t)
    {
        t = OnClickAnimation.Step(t, null, null);
        var eased = OnClickAnimation.ScaleCurve.At(t);
        if (avatarIconRT != null) avatarIconRT.Node.LocalScale = new(Between(OnClickAnimation.scaleRange, eased));
        else if (buttonGroupRT != null) buttonGroupRT.Node.LocalEuler = new(0, 0, Between(onClickRotationRange, Math.Clamp(eased, 0, 1)));
        return t;
    }

    private static float Between(Vector2 range, float part) => range.X + (range.Y - range.X) * part;
}
