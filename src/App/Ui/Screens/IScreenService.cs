namespace Moxaris.UI;

/// <summary>Each lies above the one before it.</summary>
public enum ScreenLayer : byte { ScreenPool = 0, NormalScreen = 1, ModalScreen = 2, PopUpScreen = 3 }

/// <summary>The only way in which screens change. One change runs at a time; requests during it are dropped.</summary>
public interface IScreenService
{
    bool IsInTransition { get; }

    /// <summary>The screen that is current or being entered.</summary>
    string CurrentScreenId { get; }

    /// <summary>Where <see cref="GoBack"/> leads.</summary>
    string PreviousScreenId { get; }

    /// <summary>A change is over.</summary>
    event Action<IScreen>? OnScreenEnter;

    /// <summary>A change has its new screen, which is about to come in.</summary>
    event Action<IScreen>? OnScreenEnterStarted;

    void InitializeScreenService();

    /// <summary>The one on which people are. Whatever is shown over their screen ends with it, whichever way they leave.</summary>
    CancellationToken Visit { get; }

    /// <summary>Counts the ways that people have chosen themselves. Those of <see cref="LeaveBy"/> aren't among them.</summary>
    int ChosenWays { get; }

    /// <summary>
    /// Goes a way that nobody chose on the current screen: that of a link, or one that the app goes by itself, such as back from what is deleted
    /// by now. People are asked before it begins for what is unsaved there, and not again on it.
    /// </summary>
    /// <param name="visit">Whoever has left since that visit stays where they are.</param>
    /// <returns>False when they stay.</returns>
    Task<bool> LeaveBy(Func<Task> way, CancellationToken visit = default);

    /// <summary>False when people stay for what is unsaved, and can't be kept.</summary>
    Task<bool> MayEnd();

    /// <summary>The app ends or begins anew: what the current screen has begun ends as if somebody left it.</summary>
    void Leave();

    bool GetScreenActiveInAnyLayer(string id);

    /// <summary>
    /// Opens the screen of that class. What it needs to know is handed over by <paramref name="prepare"/>, which gets the
    /// screen before it comes in.
    /// </summary>
    /// <param name="leaving">How the old screen goes, if not in the same way.</param>
    Task TransitionTo<T>(TransitionType transition = TransitionType.Fade, Action<T>? prepare = null, TransitionType? leaving = null,
        ScreenLayer layer = ScreenLayer.NormalScreen, Color background = default) where T : Screen;

    /// <summary>The form for screens that are only known by their names, such as those of links.</summary>
    Task TransitionTo(string newScreenId, TransitionType transitionType = TransitionType.Fade, ScreenLayer inScreenLayer = ScreenLayer.NormalScreen);

    Task TransitionTo(string newScreenId, Color backgroundColor, TransitionType transitionType = TransitionType.Fade,
        ScreenLayer inScreenLayer = ScreenLayer.NormalScreen);

    Task TransitionTo(string newScreenId, TransitionType inTransitionType,
        TransitionType outTransitionType, ScreenLayer inScreenLayer = ScreenLayer.NormalScreen);

    /// <summary>To where people came from, and to what was shown there.</summary>
    Task GoBack(TransitionType transition = TransitionType.Fade, TransitionType? leaving = null);

    /// <summary>Screens that come meanwhile are only passed: from the last one, Back leads to where people are now.</summary>
    Task PassThrough(Func<Task> way);

    /// <summary>Makes the screen before anybody goes there, in steps of a frame each, so that it opens at once.</summary>
    Task Prepare<T>() where T : Screen;

    /// <summary>Makes the screen when it doesn't exist yet.</summary>
    T? GetScreen<T>() where T : Screen;

    /// <inheritdoc cref="GetScreen{T}"/>
    IScreen? GetScreen(string screenId);

    IScreen? GetScreenFromScreenPool(string screenId);

    /// <summary>The next visit begins with a new screen.</summary>
    void DestoryScreenAndResetState(string screenId);
}
