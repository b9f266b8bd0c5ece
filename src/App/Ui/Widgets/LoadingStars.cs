/*
 * Animates the star icons of a loading screen. While the controller is enabled, its routine lets
 * the first icon pulse once and then hands over to an endless turn. Disabling it stops the routine
 * and the turn, and sets the icon upright. InitIcons and ExpandIcons are for callers to use: the
 * one leaves just the first icon showing at normal size, the other grows them all.
 */
using System.Collections;
using System.Numerics;
using Moxaris.Engine.Motion;

namespace Moxaris.UI.Widgets;

/// <summary>The stars of the loading screens: one beats and turns, and at the end all of them grow over the screen.</summary>
[AuthoredRecord]
public sealed class StarIconTweenEffects
{
    private const int IconCount = 3;
    private const int ExpansionStepMilliseconds = 250;

    /// <summary>The first is the one that beats and turns.</summary>
    public Node[] icons = [];
    public float pulseSize = 1.4f;
    public float pulseDuration = 0.2f;
    public Vector3 targetRotation = new(0, 0, 90);
    public float rotationDuration = 0.15f;
    public float expansionScale = 50;
    public float expansionDuration = 0.5f;

    private Tween? rotationTween;
    private bool isRotating;

    public void InitIcons()
    {
        // Copes with a list shorter than three; icons beyond the third are left as they are.
        for (var i = 0; i < Math.Min(IconCount, icons.Length); i++)
        {
            icons[i].IsActive = i == 0;
            icons[i].LocalScale = Vector3.One;
        }
    }

    public Node? GetMainIcon()
    {
        var icon = icons.FirstOrDefault().OrNull();
        if (icon == null) CrashReporter.LogError("No scene object was obtained from the list of icons.");
        return icon;
    }

    /// <summary>Beats once, then turns until it is stopped.</summary>
    public IEnumerator ShowAndPerpetuallyRotateIcon()
    {
        if (GetMainIcon() is not { } icon) yield break;
        // Grows to pulseSize and shrinks back to 1, so the beat takes twice pulseDuration, 0.4
        // with the defaults.
        var pulse = Tweens.Sequence().Then(icon.TweenScale(pulseSize, pulseDuration)).Then(icon.TweenScale(1, pulseDuration));
        while (pulse.IsRunning) yield return null;
        // Somebody may have started the turn during the beat, and it then goes on undisturbed.
        if (!isRotating) StartPerpetualRotation();
    }

    public void StartPerpetualRotation()
    {
        isRotating = true;
        // Ends the earlier turn first, or two endless tweens would work on the same icon and only
        // the newer could still be killed.
        KillRotationTween();
        rotationTween = GetMainIcon()?.TweenTurn(-targetRotation, rotationDuration).With(Ease.Linear).Endless();
    }

    public void StopPerpetualRotation()
    {
        isRotating = false;
        KillRotationTween();
        // A killed tween leaves the icon at whatever angle it had reached.
        if (GetMainIcon() is { } icon) icon.LocalRotation = Quaternion.Identity;
    }

    public void TogglePerpetualRotation()
    {
        if (isRotating) StopPerpetualRotation();
        else StartPerpetualRotation();
    }

    public void KillRotationTween()
    {
        rotationTween?.Kill();
        rotationTween = null;
    }

    /// <summary>One after the other, each before the one before has ended.</summary>
    public async Task ExpandIcons()
    {
        for (var i = 0; i < icons.Length; i++)
        {
            icons[i].IsActive = true;
            var growing = icons[i].TweenScale(expansionScale, expansionDuration);
            // With the defaults three icons start at 0, 250 and 500 ms and grow for 0.5 each, so
            // they overlap. Waiting for the last is enough, because it starts last and takes as
            // long as the others.
            if (i < icons.Length - 1) await Waits.Milliseconds(ExpansionStepMilliseconds);
            else await growing;
        }
    }
}

public sealed class BasicLoadingTweenController : Component
{
    [Authored] public StarIconTweenEffects starIconTweenEffects = new();

    private Routine? pulse;

    protected override void OnCreated() => Node.LocalScale = Vector3.Zero;

    protected override void OnEnabled() => pulse = StartRoutine(starIconTweenEffects.ShowAndPerpetuallyRotateIcon());

    protected override void OnDisabled()
    {
        // The routine goes first, as it could otherwise start the turn again after the beat.
        pulse?.Stop();
        starIconTweenEffects.StopPerpetualRotation();
    }
}
