/*
 * Plays the animation that follows a successful claim. Make builds a hidden layer with a black
 * shade and a picture; Run shows it and takes its steps one after the other, and End hides it
 * again. Both raise the shared counter run, and a Run that finds it changed after a step stops
 * without touching the layer. The navigation bar is brought in for the flight, and its input stays
 * blocked until End.
 */
using Moxaris.Apps;
using Moxaris.Engine.Motion;

namespace Moxaris.Screens;

/// <summary>A claimed piece pops up over the dimmed screen, shines, and flies into the closet's button.</summary>
public sealed class UnlockableClaimTransition : Component
{
    /// <summary>Where the light stands beside the picture, before and after it has gone over it.</summary>
    private const float ShineStart = -0.3f, ShineEnd = 1.6f;

    [Authored] public CanvasGroup backgroundFade = null!;
    [Authored] public Image iconTarget = null!;
    [Authored] public int delayShinyMilliseconds = 2000, delayIconMovementMilliseconds = 500;
    [Authored] public float iconMovementDuration = 0.4f, iconScaleDuration = 0.2f;

    private Material shine = null!;
    private int run;

    private static UI.Bars.NavBarController? Bar => MoxarisSceneContext.Context.NavBarController;

    public static UnlockableClaimTransition Make(Area screen, string name)
    {
        var whole = screen.Free(name);
        whole.Rect.Fill();
        var shade = whole.Free("Shade");
        shade.Rect.Fill();
        shade.Node.Add<Image>(set => set.Color = Color.Black);
        var fade = shade.Node.Add<CanvasGroup>();
        var icon = whole.Free("Piece").Node.Add<Image>(set => (set.Fit, set.IsHitTarget) = (PictureFit.Whole, false));
        icon.Rect.SizeDelta = new(260);
        whole.Node.IsActive = false;
        // OnCreated reads iconTarget, so the initializer has to set it.
        return whole.Node.Add<UnlockableClaimTransition>(set => (set.backgroundFade, set.iconTarget) = (fade, icon));
    }

    /// <summary>Ends early when <see cref="End"/> is called.</summary>
    public async Task Run(Sprite? icon, TavrelScreen currentScreen)
    {
        if (icon == null) return;
        var mine = ++run;
        Node.IsActive = true;
        (iconTarget.Sprite, iconTarget.Rect.AnchoredPosition, iconTarget.Node.LocalScale, backgroundFade.Alpha) = (icon, default, new(0.6f), 0);
        Func<Task>[] steps = [Appear, Shine, () => ShowBar(currentScreen), Fly, async () => await backgroundFade.TweenAlpha(0, StyleSheet.Quick)];
        foreach (var step in steps)
        {
            await step();
            // End or a newer Run came during the step. The layer is theirs now, so this run
            // neither hides it nor touches the bar.
            if (mine != run) return;
        }
        Bar?.HideNavBar();
        End();
    }

    /// <summary>Whoever leaves finds the bar as the next screen wants it.</summary>
    public void End()
    {
        run++;
        // With nothing playing, BlockInput may have been set by somebody else and is left alone.
        if (!Node.IsActive) return;
        Node.IsActive = false;
        if (Bar is { } bar) bar.BlockInput = false;
    }

    /// <summary>
    /// This instance has its own material, as ShineAt writes the place of the light into it.
    /// OnDestroyed destroys it.
    /// </summary>
    protected override void OnCreated() => iconTarget.Material = shine = new(Shader.Get("Custom/Shine"));

    protected override void OnDestroyed() => shine.Destroy();

    private async Task Appear()
    {
        ShineAt(ShineStart);
        // Started but not awaited yet, so that the screen darkens while the picture grows from 0.6
        // to 1.1.
        var darkening = backgroundFade.TweenAlpha(0.9f, StyleSheet.Quick);
        await iconTarget.Node.TweenScale(1.1f, StyleSheet.Quick);
        await darkening;
    }

    private async Task Shine()
    {
        var at = ShineStart;
        // By default the light takes 2000 / 1000 = 2 seconds from -0.3 to 1.6.
        await Tweens.Value(() => at, value => ShineAt(at = value), ShineEnd, delayShinyMilliseconds / 1000f, iconTarget);
    }

    private void ShineAt(float place)
    {
        shine.Properties.SetFloat("_At", place);
        PictureChanges.Mark();
    }

    private async Task ShowBar(TavrelScreen currentScreen)
    {
        if (Bar is not { } bar) return;
        bar.BlockInput = true;
        bar.ShowNavBar(currentScreen, forceToDisplay: true);
        await Pause();
    }

    private Task Pause() => Waits.Seconds(delayIconMovementMilliseconds / 1000f, Lifetime);

    private async Task Fly()
    {
        // Runs beside the flight: by default the shrinking takes 0.2 seconds and the flight 0.4.
        // Without a bar or a closet button the picture shrinks where it is.
        var shrinking = iconTarget.Node.TweenScale(0.1f, iconScaleDuration);
        if (Bar?.FindButton(ScreenName.MyClosetScreen) is { } closet)
            await iconTarget.Rect.TweenAnchoredPosition(Node.ToLocalPoint(closet).Xy(), iconMovementDuration);
        await shrinking;
        await Pause();
    }
}
