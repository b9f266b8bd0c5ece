/*
 * Shows the state that the presenter chooses and passes clicks back to it as events, without
 * deciding anything itself. SetState switches the parts and the height of the one panel, and
 * GetViewportForState tells where this leaves room for the garment. The authored fields must be
 * filled before OnCreated, which hides the parts and connects the buttons. The icon between the
 * neighbour buttons is loaded separately for each selected element, and the view owns the texture
 * that it holds.
 */
using Moxaris.CustomWearables.Presenter;
using Moxaris.CustomWearables.Service;
using Moxaris.UI.Widgets;

namespace Moxaris.CustomWearables.View;

/// <summary>One panel below the garment, which shows what there is to do at the moment.</summary>
public sealed class UgcwEditorView : Component, IUgcwEditorView
{
    [Authored] public WearableEditorView wearableEditorView = null!;
    [Authored] public ICustomPatternEditorView customPatternEditorView = null!;

    /// <summary>What is seen in a state. The rest is hidden then.</summary>
    [Authored] public EditorPart[] parts = [];
    [Authored] public EditorPanel[] panels = [];
    [Authored] public RectTransform panel = null!;
    [Authored] public MoxarisButton saveButton = null!, quitButton = null!, nextSplitButton = null!, previousSplitButton = null!;
    [Authored] public OutlineButton styleButton = null!;
    [Authored] public VisualizingWearableButton visualizingWearableButton = null!;
    [Authored] public RawImage splitIcon = null!;
    [Authored] public OkCancelPopupWidget discardStylePopup = null!;

    /// <summary>For testers, who have it set up.</summary>
    [Authored] public UgcwQaTool ugcwQaTool = null!;

    /// <summary>
    /// Made in OnCreated, so SetSelectedElementId can't be called before that.
    /// </summary>
    private CancellableTaskVoidDelegate<string?> thumbnailLoader = null!;
    /// <summary>
    /// Owned here: released when a newer one takes its place, or with the view.
    /// </summary>
    private Ref<Texture> thumbnail;

    public event Action? SaveClicked;

    public event Action? QuitClicked;

    public event Action? EditStyleClicked;

    public event Action? NextSplitClicked;

    public event Action? PreviousSplitClicked;

    public event Action<bool>? VisualizeWearableClicked;

    public UgcwQaTool QaTool => ugcwQaTool;

    public IWearableEditorView WearableEditorView => wearableEditorView;

    public ICustomPatternEditorView CustomPatternEditorView => customPatternEditorView;

    public void SetState(UgcwEditorState state)
    {
        // What is shown in both states stays as it is, with whatever scrolls in it.
        foreach (var part in parts) part.Node.IsActive = part.States.Contains(state);
        // Throws if no panel names the state. A height of 0, as for VisualizingWearable, means
        // that the panel is hidden altogether.
        var height = panels.First(place => place.States.Contains(state)).Height;
        panel.Node.IsActive = height > 0;
        panel.SetSize(1, height);
    }

    /// <summary>
    /// Gives null for a state without a panel, and the presenter then announces no viewport.
    /// </summary>
    public RectTransform? GetViewportForState(UgcwEditorState state) => panels.FirstOrDefault(place => place.States.Contains(state))?.Viewport;

    public void SetSelectedElementId(string? elementId) => thumbnailLoader.Invoke(elementId);

    public Task<bool> AskUserToDiscardRegionChanges() => discardStylePopup.AskAsync();

    protected override void OnCreated()
    {
        // Nothing of the parts is seen until the first SetState.
        foreach (var part in parts) part.Node.IsActive = false;
        splitIcon.Enabled = false;
        thumbnailLoader = new(LoadElementThumbnail);
        // The event is read at the time of the click, so the presenter may subscribe later and
        // also leave again.
        saveButton.Clicked.Add(() => SaveClicked?.Invoke());
        quitButton.Clicked.Add(() => QuitClicked?.Invoke());
        styleButton.Clicked.Add(() => EditStyleClicked?.Invoke());
        nextSplitButton.Clicked.Add(() => NextSplitClicked?.Invoke());
        previousSplitButton.Clicked.Add(() => PreviousSplitClicked?.Invoke());
        visualizingWearableButton.Clicked += isSelected => VisualizeWearableClicked?.Invoke(isSelected);
    }

    protected override void OnReleased()
    {
        // Cancelled before the texture is released, so that a load that ends later disposes of its
        // own result instead of storing it here. The loader is null if OnCreated never ran.
        thumbnailLoader?.Cancel();
        thumbnail.Dispose();
    }

    private async Task LoadElementThumbnail(CancellationToken token, string? elementId)
    {
        // Hidden at once, so that the icon of the element before isn't taken for the new one. It
        // stays hidden if there is no element, no service or no picture.
        splitIcon.Enabled = false;
        if (string.IsNullOrEmpty(elementId) || ServiceManager.TryGet<ICustomWearableService>(this) is not { } designing) return;
        var loaded = await designing.ElementThumbnailsProvider.LoadAssetAsync(elementId);
        // The wait may have outlasted the request. The result then belongs to nobody else and has
        // to be released here.
        if (token.IsCancellationRequested || !loaded.IsAlive)
        {
            loaded.Dispose();
            return;
        }
        // The old texture goes only now that its successor is there. The icon has been off since
        // the start of the load, so it doesn't draw a released texture.
        thumbnail.Dispose();
        thumbnail = loaded;
        (splitIcon.Texture, splitIcon.Enabled) = (loaded.Item, true);
    }
}

/// <summary>Something that is only there in some states.</summary>
public sealed record EditorPart(Node Node, params UgcwEditorState[] States);

/// <summary>How high the panel is in some states, and where that leaves room for the garment.</summary>
public sealed record EditorPanel(RectTransform Viewport, float Height, params UgcwEditorState[] States);
