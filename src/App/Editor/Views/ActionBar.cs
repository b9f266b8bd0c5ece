/*
 * Turns clicks on the editor's action buttons into events, and shows or disables the buttons as it
 * is told. One table, Actions, ties each flag to its button and its request; wiring, unwiring and
 * visibility all loop over it. Clicks reach subscribers only between Initialize and Dispose. Undo
 * and redo have a second state beside visibility, which ActionBarButton shows by the colour of its
 * icon.
 */
using Moxaris.UI.Widgets;

namespace Moxaris.Customization.Framework.Actions;

/// <summary>Tells what the user wants of the whole editor. What becomes of it is up to the shell.</summary>
public interface IActionBar
{
    event Action? UndoRequested;
    event Action? RedoRequested;
    event Action? SaveRequested;
    event Action? ExitRequested;
    event Action? ResetAllRequested;
    event Action? SubmitRequested;

    void ToggleUndoRedoActivity(bool hasUndo, bool hasRedo);

    /// <summary>Shows these buttons and no others.</summary>
    void SetActionFlags(ActionBarFlags barFlags);
}

/// <inheritdoc/>
public sealed class ActionBar : Component, IActionBar
{
    [Authored] public ActionBarButton _undoButton = null!;
    [Authored] public ActionBarButton _redoButton = null!;
    [Authored] public ActionBarButton _saveButton = null!;
    [Authored] public ActionBarButton _shareButton = null!;
    [Authored] public ActionBarButton _createButton = null!;
    [Authored] public ActionBarButton _submitButton = null!;
    [Authored] public ActionBarButton _exitButton = null!;
    [Authored] public Button _resetAllButton = null!;

    public event Action? UndoRequested;
    public event Action? RedoRequested;
    public event Action? SaveRequested;
    public event Action? ShareRequested;
    public event Action? CreateRequested;
    public event Action? ExitRequested;
    public event Action? ResetAllRequested;
    public event Action? SubmitRequested;

    public ActionBarButton ExitButton => _exitButton;

    /// <summary>
    /// Built anew on each read, but the events are looked up only at the click, so subscribers that
    /// come after Initialize are still called. A button without a row here gets neither a handler
    /// nor its visibility.
    /// </summary>
    private (ActionBarFlags Flag, Button Button, Action Request)[] Actions =>
    [
        (ActionBarFlags.Undo, _undoButton, () => UndoRequested?.Invoke()),
        (ActionBarFlags.Redo, _redoButton, () => RedoRequested?.Invoke()),
        (ActionBarFlags.Exit, _exitButton, InvokeExitRequested),
        (ActionBarFlags.Save, _saveButton, () => SaveRequested?.Invoke()),
        (ActionBarFlags.Share, _shareButton, () => ShareRequested?.Invoke()),
        (ActionBarFlags.Create, _createButton, () => CreateRequested?.Invoke()),
        (ActionBarFlags.Submit, _submitButton, InvokeSubmitRequested),
        (ActionBarFlags.ResetAll, _resetAllButton, () => ResetAllRequested?.Invoke()),
    ];

    /// <summary>
    /// Adds handlers without taking off earlier ones, so call Dispose before calling it again.
    /// </summary>
    public void Initialize()
    {
        foreach (var (_, button, request) in Actions) button.Clicked.Add(request);
    }

    /// <summary>
    /// Clears the buttons' whole click lists, handlers added from elsewhere included.
    /// </summary>
    public void Dispose()
    {
        foreach (var (_, button, _) in Actions) button.Clicked.RemoveAll();
    }

    public void ToggleUndoRedoActivity(bool hasUndo, bool hasRedo)
    {
        _undoButton.ToggleActivity(hasUndo);
        _redoButton.ToggleActivity(hasRedo);
    }

    /// <summary>
    /// Undo | Save is 1 + 8 = 9: those two buttons become active and the other six inactive. None
    /// hides all eight.
    /// </summary>
    public void SetActionFlags(ActionBarFlags barFlags)
    {
        foreach (var (flag, button, _) in Actions) button.Node.IsActive = barFlags.HasFlag(flag);
    }

    /// <summary>As if the exit button had been clicked.</summary>
    public void InvokeExitRequested() => ExitRequested?.Invoke();

    /// <summary>As if the button that ends a step had been clicked.</summary>
    public void InvokeSubmitRequested() => SubmitRequested?.Invoke();
}

public sealed class ActionBarButton : MoxarisButton
{
    [Authored] public Graphic _icon = null!;
    [Authored] public Color _activeColor;
    [Authored] public Color _inactiveColor;

    public Graphic Icon => _icon;

    /// <summary>
    /// Colour and clickability change together here; whether the button is visible stays with
    /// SetActionFlags.
    /// </summary>
    public void ToggleActivity(bool isActive)
    {
        _icon.Color = isActive ? _activeColor : _inactiveColor;
        SetButtonEnabled(isActive);
    }
}
