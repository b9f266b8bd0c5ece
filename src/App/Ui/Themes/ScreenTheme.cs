namespace Moxaris.UI.Themes;

/// <summary>Turns what lies around the screens light or dark together with the screen that enters.</summary>
public sealed class ScreenTheme : Component
{
    private IScreenService? screens;

    protected override void OnStart()
    {
        screens = ServiceManager.TryGet<IScreenService>(this);
        if (screens != null) screens.OnScreenEnterStarted += Follow;
    }

    protected override void OnDestroyed()
    {
        if (screens != null) screens.OnScreenEnterStarted -= Follow;
    }

    private static void Follow(IScreen screen)
    {
        if (screen is TavrelScreen entered) ThingSelectionThemeManager.Instance?.SetTheme(entered.ScreenOptions.Theme);
    }
}

/// <summary>Lies behind the screens, so that nothing dark shines through while they fade, and makes way for a stage.</summary>
public sealed class ScreenGround : Component
{
    protected override void OnUpdate()
    {
        var hasStage = false;
        foreach (var camera in Camera.Active) hasStage |= !camera.Target.IsAlive();
        Get<Graphic>()!.Enabled = !hasStage;
    }
}
