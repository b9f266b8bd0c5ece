/*
 * Cells that load a picture for the item they are bound to, and own the reference to it while it
 * shows. Bind clears the cell and starts the load; the load checks before and after its wait
 * whether it still matters, then either takes the picture over or disposes of it. Unbind clears
 * the cell again. Subclasses say where the picture comes from and may extend ResetState and
 * ShowSelected, calling the base versions so that the shared parts are still reset.
 */
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Text;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.CustomWearables.View;

/// <summary>A cell with a picture that is loaded for its item.</summary>
public abstract class ThumbnailView<T> : SelectableItemView<T>
{
    [Authored] public Button button = null!;
    [Authored] public RawImage icon = null!;
    [Authored] public Node selectedBackground = null!;
    [Authored] public Node loadingIcon = null!;

    private Ref<Texture> iconRef;
    /// <summary>
    /// Number of the latest load. When a second one starts for the same binding, the first holds 1
    /// while this says 2, so the first gives up its picture.
    /// </summary>
    private int showings;

    protected ICustomWearableService? Designing => ServiceManager.TryGet<ICustomWearableService>(this);

    public override void Bind(T item, int viewIndex)
    {
        base.Bind(item, viewIndex);
        ResetState();
        if (item != null) ShowThumbnailAsync(item).Forget();
    }

    public override void Unbind()
    {
        base.Unbind();
        ResetState();
    }

    public override void NotifyItemSelected(T? selectedItem) => ShowSelected(Item != null && IsSame(Item, selectedItem));

    /// <summary>The caller's reference; empty when there is no picture.</summary>
    protected abstract Task<Ref<Texture>> LoadThumbnailAsync(T item);

    protected virtual bool IsSame(T item, T? other) => EqualityComparer<T>.Default.Equals(item, other);

    protected virtual void ShowSelected(bool isSelected) => selectedBackground.IsActive = isSelected;

    protected virtual void ResetState()
    {
        ShowSelected(false);
        loadingIcon.IsActive = true;
        (icon.Texture, icon.Enabled) = (null, false);
        // The icon lets go of the texture first, and only then is the reference given back.
        iconRef.Dispose();
        iconRef = default;
    }

    protected override void OnCreated() => button.Clicked.Add(OnClicked);

    /// <summary>Also for an item that looks different by now. A picture that comes too late is let go.</summary>
    protected Task ShowThumbnailAsync(T item)
    {
        var (binding, showing) = (GetBindingCancellationToken(), ++showings);
        return AskAgain.UntilDone(async () =>
        {
            Ref<Texture> loaded = default;
            if (!IsOver()) await CrashReporter.GuardAsync(async () => loaded = await LoadThumbnailAsync(item));
            if (!IsOver()) loadingIcon.IsActive = false;
            if (IsOver() || !loaded.IsAlive)
            {
                loaded.Dispose();
                // True ends the asking, false asks for another try. So a load that is over stops,
                // while a current one without a picture tries again, with the spinner already
                // gone.
                return IsOver();
            }
            // The former picture is kept until its successor is here, so loading again for a bound
            // cell leaves no gap.
            iconRef.Dispose();
            iconRef = loaded;
            (icon.Texture, icon.Enabled) = (loaded.Item, true);
            return true;
        }, binding);

        bool IsOver() => binding.IsCancellationRequested || showing != showings;
    }
}

/// <summary>A shape of a piece.</summary>
public sealed class ElementIdView : ThumbnailView<string>
{
    /// <summary>Says that another tap leads to the styles.</summary>
    [Authored] public Node editIcon = null!;
    [Authored] public Text regionsLabel = null!;

    public void SetRegionsLabel(string label) => (regionsLabel.Node.IsActive, regionsLabel.Content) = (true, label);

    protected override Task<Ref<Texture>> LoadThumbnailAsync(string item) => Designing!.ElementThumbnailsProvider.LoadAssetAsync(item);

    protected override void ShowSelected(bool isSelected)
    {
        base.ShowSelected(isSelected);
        editIcon.IsActive = isSelected;
    }

    protected override void ResetState()
    {
        // The base calls the ShowSelected above with false, so editIcon is hidden here too.
        base.ResetState();
        (regionsLabel.Node.IsActive, regionsLabel.Content) = (false, "");
    }
}

/// <summary>A surface, with its name.</summary>
public sealed class MaterialIdView : ThumbnailView<string>
{
    [Authored] public Text displayLabel = null!;

    public override void Bind(string item, int viewIndex)
    {
        // Has to come first: it runs ResetState, which empties the label.
        base.Bind(item, viewIndex);
        displayLabel.Content = Designing?.StyleAssets.MaterialIds.GetItemDisplayName(item) ?? "";
    }

    protected override Task<Ref<Texture>> LoadThumbnailAsync(string item) => Designing!.StyleAssets.LoadMaterialThumbnailAsync(item);

    protected override void ResetState()
    {
        base.ResetState();
        displayLabel.Content = "";
    }
}
