/*
 * Keeps the current theme and recolours graphics when it changes.
 * ThingSelectionThemeManager.SetTheme picks one of its two themes and raises the static
 * ThemeChanged. Each started ThingSelectionUIThemeComponent hears that, reads the theme through
 * Instance, looks up its colour by use and puts it on the graphic of its own node. The manager
 * therefore has to exist before the components start, or they keep their colours and log a
 * warning.
 */
using Moxaris.Engine.Motion;

namespace Moxaris.UI.Themes;

public enum ThemeType { Light = 0, Dark = 1 }

/// <summary>The colours of a theme, one for each use.</summary>
public sealed class ThingSelectionUITheme : DataAsset
{
    public Color surfaceColor, primaryTextColor, secondaryTextColor, borderColor, backgroundColor, backgroundBlurColor, homeIndicatorColor;
    public Color primaryButtonColor, primaryButtonTextColor, secondaryButtonColor, secondaryButtonTextColor;

    /// <summary>
    /// A new use needs a colour field, an enum member and an arm here. A value without an arm gives
    /// pure green instead of an exception.
    /// </summary>
    public Color this[ThingSelectionThemeManager.ThingSelectionUIThemeType use] => use switch
    {
        ThingSelectionThemeManager.ThingSelectionUIThemeType.SurfaceColor => surfaceColor,
        ThingSelectionThemeManager.ThingSelectionUIThemeType.PrimaryTextColor => primaryTextColor,
        ThingSelectionThemeManager.ThingSelectionUIThemeType.SecondaryTextColor => secondaryTextColor,
        ThingSelectionThemeManager.ThingSelectionUIThemeType.BorderColor => borderColor,
        ThingSelectionThemeManager.ThingSelectionUIThemeType.BackgroundColor => backgroundColor,
        ThingSelectionThemeManager.ThingSelectionUIThemeType.BackgroundBlurColor => backgroundBlurColor,
        ThingSelectionThemeManager.ThingSelectionUIThemeType.HomeIndicatorColor => homeIndicatorColor,
        ThingSelectionThemeManager.ThingSelectionUIThemeType.PrimaryButtonColor => primaryButtonColor,
        ThingSelectionThemeManager.ThingSelectionUIThemeType.PrimaryButtonTextColor => primaryButtonTextColor,
        ThingSelectionThemeManager.ThingSelectionUIThemeType.SecondaryButtonColor => secondaryButtonColor,
        ThingSelectionThemeManager.ThingSelectionUIThemeType.SecondaryButtonTextColor => secondaryButtonTextColor,
        _ => new(0, 1, 0),
    };
}

/// <summary>Holds the light and the dark theme. There is one for the whole run.</summary>
public sealed class ThingSelectionThemeManager : Component
{
    [Authored] public ThingSelectionUITheme lightTheme = null!;
    [Authored] public ThingSelectionUITheme darkTheme = null!;
    [Authored] public ThemeType currentThemeType;

    public enum ThingSelectionUIThemeType
    {
        SurfaceColor = 0, PrimaryTextColor = 1, SecondaryTextColor = 2, BorderColor = 3, BackgroundColor = 4, BackgroundBlurColor = 5, HomeIndicatorColor = 6,
        PrimaryButtonColor = 7, PrimaryButtonTextColor = 8, SecondaryButtonColor = 9, SecondaryButtonTextColor = 10,
    }

    /// <summary>
    /// The event is static and holds on to its listeners, so whoever subscribes has to unsubscribe
    /// when destroyed.
    /// </summary>
    public static event Action? ThemeChanged;

    public static ThingSelectionThemeManager? Instance { get => field.OrNull(); private set; }

    public ThingSelectionUITheme? CurrentTheme { get; private set; }

    public bool IsDark => CurrentTheme == darkTheme;

    /// <summary>
    /// An undeclared value throws before anything is assigned, so the old theme stays and no one is
    /// told. Setting the theme that is already current raises the event again.
    /// </summary>
    public void SetTheme(ThemeType newTheme)
    {
        CurrentTheme = newTheme switch
        {
            ThemeType.Light => lightTheme,
            ThemeType.Dark => darkTheme,
            _ => throw new ArgumentOutOfRangeException(nameof(newTheme)),
        };
        ThemeChanged?.Invoke();
    }

    protected override void OnCreated()
    {
        // A second manager removes its own node and returns before touching the shared state, so
        // the first one and its current theme stay.
        if (Instance != null)
        {
            Node.Destroy();
            return;
        }
        // Instance is set before SetTheme, because the listeners of ThemeChanged reach the new
        // theme through it.
        Instance = this;
        Scenes.Keep(Node);
        SetTheme(currentThemeType);
    }
}

/// <summary>Colours what it sits on by the theme, and anew whenever that changes.</summary>
public sealed class ThingSelectionUIThemeComponent : Component
{
    [Authored] public ThingSelectionThemeManager.ThingSelectionUIThemeType selectedColorOption;

    /// <summary>How long the change to another theme takes, in seconds.</summary>
    [Authored] public float duration;

    protected override void OnStart()
    {
        // The first colour is set without a fade. Theme changes before this point need no event,
        // since the current theme is read here.
        ApplyTheme(0);
        ThingSelectionThemeManager.ThemeChanged += FollowTheme;
    }

    protected override void OnDestroyed() => ThingSelectionThemeManager.ThemeChanged -= FollowTheme;

    private void FollowTheme() => ApplyTheme(duration);

    private void ApplyTheme(float seconds)
    {
        if (ThingSelectionThemeManager.Instance?.CurrentTheme is not { } theme)
        {
            CrashReporter.LogWarning("ThingSelectionUIThemeComponent: Theme is not set.");
            return;
        }
        if (Get<Graphic>() is not { } background) return;
        // An unfinished fade to the previous theme would go on writing its colour over the new
        // one.
        background.KillTweens();
        if (seconds > 0) background.TweenColor(theme[selectedColorOption], seconds);
        else background.Color = theme[selectedColorOption];
    }
}
