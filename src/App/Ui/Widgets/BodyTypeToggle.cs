/*
 * Slides a circle between a female and a male icon and passes the choice on to the user's avatar.
 * A click stores the new type, starts the slide and applies the change to the body at the same
 * time. Changes from elsewhere arrive through the body's Updated event or OnDnaChanged and jump to
 * their end without a slide. All ways share currentBodyTypeSelected, which is set before anything
 * is applied, so the echo of one's own change is recognized and ignored. Show draws each state,
 * from 0 for female to 1 for male.
 */
using System.Collections;
using System.Numerics;
using Moxaris.Engine.Motion;

namespace Moxaris.UI.Widgets;

/// <summary>The body of the user's own avatar, as the toggle sees and changes it.</summary>
public interface IUserBody
{
    string CurrentVariation { get; }

    event Action? Updated;

    Task SetBodyVariationAsync(string bodyVariation);

    /// <summary>Shows what was changed.</summary>
    Task RebuildMoxariAsync();
}

/// <summary>Switches the user's avatar between the female and the male body, and follows when it changes elsewhere.</summary>
public sealed class BodyTypeToggle : Component
{
    private const string Female = "female";
    private const string Male = "male";

    [Authored] public Button? button;
    [Authored] public Graphic toggleBgImage = null!;
    [Authored] public RectTransform toggleBgRectT = null!;
    [Authored] public Graphic circleImage = null!;
    [Authored] public RectTransform circleRectT = null!;
    [Authored] public Graphic femaleIcon = null!;
    [Authored] public Graphic maleIcon = null!;
    [Authored] public Color maleSelectedCircleColor = Color.FromHsv(233 / 360f, 0.66f, 0.85f);
    [Authored] public Color maleSelectedIconColor = Color.FromHsv(233 / 360f, 0.1f, 1);
    [Authored] public Color femaleSelectedCircleColor = Color.FromHsv(285 / 360f, 0.66f, 0.85f);
    [Authored] public Color femaleSelectedIconColor = Color.FromHsv(285 / 360f, 0.1f, 1);
    [Authored] public Color toggleBgColor = Color.FromHsv(0, 0, 0.85f);
    [Authored] public Color unselectedIconColor = Color.FromHsv(0, 0, 0.5f);
    [Authored] public float toggleTime = 0.5f;
    [Authored] public float selectedIconScaleMultiplier = 1.2f;
    [Authored] public Curve toggleAnimationCurve = new(new CurveKey(0, 1), new CurveKey(1, 1));

    private string currentBodyTypeSelected = "";
    private bool isSliding;
    /// <summary>
    /// The change that is still being applied. Clicks are refused until it is completed, even when
    /// the slide is over.
    /// </summary>
    private Task applying = Task.CompletedTask;
    private IUserBody? body;

    /// <summary>Shows what the avatar is now.</summary>
    public void InitBodyDeform() => OnUserUnifiedMoxariUpdated();

    public void SetBodyTypeMale() => Switch(Male);

    public void SetBodyTypeFemale() => Switch(Female);

    /// <summary>
    /// Unlike an Updated event, this also writes the variation to the body.
    /// </summary>
    public void OnDnaChanged(string bodydeform) => Follow(bodydeform).Forget();

    protected override void OnCreated() => button ??= Get<Button>();

    protected override void OnEnabled()
    {
        // It may have been hidden in the middle of its way.
        isSliding = false;
        SetImmediate(currentBodyTypeSelected);
        button?.Clicked.Add(OnClickToggle);
        toggleBgImage.Color = toggleBgColor;
    }

    protected override void OnDisabled() => button?.Clicked.Remove(OnClickToggle);

    protected override void OnStart()
    {
        // Without a body the toggle still slides, but there is nothing to follow or to change.
        body = ServiceManager.TryGet<IUserBody>(this);
        if (body == null) return;
        body.Updated += OnUserUnifiedMoxariUpdated;
        InitBodyDeform();
    }

    protected override void OnDestroyed()
    {
        if (body != null) body.Updated -= OnUserUnifiedMoxariUpdated;
    }

    private void OnClickToggle()
    {
        // Both must be over, since the slide and the change of the body take different times.
        if (isSliding || !applying.IsCompleted) return;
        if (currentBodyTypeSelected == Female) SetBodyTypeMale();
        else if (currentBodyTypeSelected == Male) SetBodyTypeFemale();
        // Switch has stored the new type by now, so the event names the body switched to, not the
        // one left.
        AnalyticsReporter.LogEvent(CustomizationAnalyticsEvents.UserGenderChangedEvent, ("currentBodyType", currentBodyTypeSelected));
    }

    private void OnUserUnifiedMoxariUpdated()
    {
        // The comparison keeps an update that only confirms the current type from cutting off the
        // slide.
        if (body?.CurrentVariation is { } variation && variation != currentBodyTypeSelected) SetImmediate(variation);
    }

    private async Task Follow(string variation)
    {
        if (variation == currentBodyTypeSelected) return;
        SetImmediate(variation);
        await Apply(variation);
    }

    private void SetImmediate(string variation)
    {
        // Other variations leave both the stored type and the picture as they are.
        if (variation is not (Female or Male)) return;
        currentBodyTypeSelected = variation;
        Show(variation == Male ? 1 : 0, backgroundScale: 1);
    }

    private void Switch(string variation)
    {
        currentBodyTypeSelected = variation;
        StartRoutine(Switching(variation));
        // At once: whoever leaves while it slides is asked about the change.
        (applying = Apply(variation)).Forget();
    }

    private IEnumerator Switching(string variation)
    {
        isSliding = true;
        for (var t = 0f; t < 1;)
        {
            // Held at 1, so the last step lands on the end however long the frame was. With
            // toggleTime 0.5, a frame of 0.1 seconds moves t by 0.2.
            t = Math.Min(t + Clock.Delta / toggleTime, 1);
            // The curve gives the scale of the background, not the position of the circle.
            Show(variation == Male ? t : 1 - t, toggleAnimationCurve.At(t));
            yield return null;
        }
        isSliding = false;
    }

    private async Task Apply(string variation)
    {
        if (body == null) return;
        // The variation must be set first, because the rebuild shows what was changed.
        await body.SetBodyVariationAsync(variation);
        await body.RebuildMoxariAsync();
    }

    /// <summary>From 0, the female end, to 1, the male end.</summary>
    private void Show(float t, float backgroundScale)
    {
        // Smooth start and stop: 0.25 becomes about 0.16, 0.5 stays 0.5. Sizes and position use
        // it, while the colors follow t evenly.
        var eased = t * t * (3 - 2 * t);
        femaleIcon.Color = Color.Lerp(femaleSelectedIconColor, unselectedIconColor, t);
        maleIcon.Color = Color.Lerp(unselectedIconColor, maleSelectedIconColor, t);
        circleImage.Color = Color.Lerp(femaleSelectedCircleColor, maleSelectedCircleColor, t);
        // With a multiplier of 1.2 the female icon shrinks from 1.2 to 1 while the male one below
        // grows from 1 to 1.2.
        femaleIcon.Node.LocalScale = new(selectedIconScaleMultiplier + (1 - selectedIconScaleMultiplier) * eased);
        maleIcon.Node.LocalScale = new(1 + (selectedIconScaleMultiplier - 1) * eased);
        toggleBgRectT.Node.LocalScale = new(backgroundScale);

        var (back, circle) = (toggleBgRectT.Size, circleRectT.Size.Y);
        // For a background of 100 by 80 and a circle of 30, the margin is 10 and the circle's
        // middle travels from 25 to 75. The positions count from the left edge, so the circle has
        // to be anchored there.
        var margin = back.Y / 2 - circle;
        circleRectT.AnchoredPosition = Vector2.Lerp(new(margin + circle / 2, 0), new(back.X - margin - circle / 2, 0), eased);
    }
}
