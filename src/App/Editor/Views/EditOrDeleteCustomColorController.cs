/*
 * Slides an edit and a delete button out of a cell and back, and passes their presses on as
 * events. Enable takes a cell and Follow keeps this node on it after each layout, until Disable
 * has slid the buttons back or DeactivateButtonsImmediately drops the cell. Each new slide kills
 * the one before, and a caller whose slide was cut short leaves currentCell and IsActive to
 * whoever came after it.
 */
using System.Numerics;
using Moxaris.Engine.Motion;

namespace Moxaris.Customization.Framework;

/// <summary>Two small buttons that slide out of the cell of a custom colour, and stay with it while it scrolls.</summary>
public sealed class EditOrDeleteCustomColorController : Component
{
    [Authored] public Button editButton = null!;
    [Authored] public Button deleteButton = null!;
    [Authored] public RectTransform editButtonRT = null!;
    [Authored] public RectTransform deleteButtonRT = null!;
    [Authored] public Vector2 editButtonFinalPosition;
    [Authored] public Vector2 deleteButtonFinalPosition;
    [Authored] public float enableDuration = 0.25f;
    [Authored] public float disableDuration = 0.1f;

    private Tween? editButtonTween, deleteButtonTween;
    /// <summary>
    /// Null when no cell is followed, which also tells DisableAndDeactivateButtons that the way
    /// back was completed.
    /// </summary>
    private Node? currentCell;

    public event Action? OnEditClicked;
    public event Action? OnDeleteClicked;

    /// <summary>The buttons are out.</summary>
    public bool IsActive { get; set; }

    public async Task Enable(Node cellToFollow)
    {
        SetVisible(true);
        currentCell = cellToFollow;
        Follow();
        // If Disable cuts in after 0.1 of 0.25 seconds, Slide returns false and IsActive is not
        // set here.
        if (await Slide(editButtonFinalPosition, deleteButtonFinalPosition, enableDuration)) IsActive = true;
    }

    public async Task Disable()
    {
        if (!await Slide(Vector2.Zero, Vector2.Zero, disableDuration)) return;
        currentCell = null;
        IsActive = false;
    }

    public async Task DisableAndDeactivateButtons()
    {
        await Disable();
        // Someone may have called them back for another cell.
        if (currentCell == null) SetVisible(false);
    }

    public void DeactivateButtonsImmediately()
    {
        // Ends a slide that is still awaited, so its caller changes no state afterwards. The
        // drawer view calls this on many frames in a row, so it must bear repeating.
        StopSliding();
        currentCell = null;
        IsActive = false;
        SetVisible(false);
    }

    public void SetDeleteButtonInteractable(bool interactable) => deleteButton.Interactable = interactable;

    protected override void OnEnabled()
    {
        editButton.Clicked.Add(Edit);
        deleteButton.Clicked.Add(Delete);
        // When the cells of this frame have their places.
        FrameLoop.Add(FrameStep.AfterLayout, Follow);
    }

    protected override void OnDisabled()
    {
        editButton.Clicked.Remove(Edit);
        deleteButton.Clicked.Remove(Delete);
        FrameLoop.Remove(FrameStep.AfterLayout, Follow);
    }

    private void Edit() => OnEditClicked?.Invoke();

    private void Delete() => OnDeleteClicked?.Invoke();

    private void Follow()
    {
        // A cell that is gone leaves the buttons where they are. The limit is a squared distance:
        // moves below 0.00001 are not written.
        if (currentCell.IsAlive() && Vector3.DistanceSquared(Node.Position, currentCell.Position) >= 1e-10f) Node.Position = currentCell.Position;
    }

    private void SetVisible(bool isVisible) => editButton.Node.IsActive = deleteButton.Node.IsActive = isVisible;

    private void StopSliding()
    {
        editButtonTween?.Kill();
        deleteButtonTween?.Kill();
    }

    /// <returns>False when something else was asked for on the way.</returns>
    private async Task<bool> Slide(Vector2 edit, Vector2 delete, float duration)
    {
        StopSliding();
        editButtonTween = editButtonRT.Node.TweenLocalPosition(edit.WithZ(), duration);
        // Only completion sets this, so a killed tween leaves it false. Both tweens share one
        // duration, so awaiting the second is enough.
        var hasArrived = false;
        deleteButtonTween = deleteButtonRT.Node.TweenLocalPosition(delete.WithZ(), duration).OnCompleted(() => hasArrived = true);
        await deleteButtonTween;
        return hasArrived;
    }
}
