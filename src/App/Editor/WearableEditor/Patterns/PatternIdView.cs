using Moxaris.Apps;
using Moxaris.Components.Avatars.Context;
using Moxaris.Customization.Framework;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.UI.Widgets;

namespace Moxaris.CustomWearables.View;

/// <summary>A pattern. Chosen, it can be adjusted by another tap.</summary>
public class PatternIdView : ThumbnailView<string>
{
    [Authored] public DebuggingAssetLabel? assetLabel;
    [Authored] public Node editIcon = null!;

    public override void Bind(string item, int viewIndex)
    {
        base.Bind(item, viewIndex);
        Node.Name = item;
        assetLabel?.SetLabel(item);
    }

    protected override Task<Ref<Texture>> LoadThumbnailAsync(string item) => Designing!.StyleAssets.LoadPatternThumbnailAsync(item);

    protected override void ShowSelected(bool isSelected)
    {
        base.ShowSelected(isSelected);
        editIcon.IsActive = isSelected;
    }

    protected override void ResetState()
    {
        base.ResetState();
        assetLabel?.SetLabel(null);
    }
}

/// <summary>Also shows the patterns that the user brought. A long press on one of these offers what can be done with it.</summary>
public sealed class CustomPatternView : PatternIdView
{
    private const float LongPress = 0.5f;

    /// <summary>All cells of a list share it. It offers to edit, to duplicate and to delete.</summary>
    [Authored] public PopupMenu _popupMenu = null!;
    [Authored] public UgcwCategorizedPatterns _list = null!;

    static CustomPatternView() => ProcessStatics.OnReset(() => OnCustomPatternEditRequest = null);

    public static event Action<string>? OnCustomPatternEditRequest;

    // Of the whole list.
    private string? selected;
    private Pattern? shown;

    private ICustomPatternService Patterns => ServiceManager.Need<ICustomPatternService>(this);

    private Pattern? Adjusted => _list.Adjusted.TryGetCachedPattern(Item, out var pattern) ? pattern : null;

    public override void Bind(string item, int viewIndex)
    {
        base.Bind(item, viewIndex);
        shown = Adjusted;
    }

    public override void NotifyItemSelected(string? selectedItem)
    {
        selected = selectedItem;
        base.NotifyItemSelected(selectedItem);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        var cell = (MoxarisButton)button;
        (cell.enableLongPress, cell.holdDuration) = (true, LongPress);
        cell.onLongPress.Add(() => OpenMenuAsync().Forget());
        // Any of them can be held, chosen or not.
        cell.SetButtonSelected(true);
    }

    // It may be adjusted at any time.
    protected override void OnUpdate()
    {
        if (Item == null || Adjusted == shown) return;
        shown = Adjusted;
        ShowThumbnailAsync(Item).Forget();
    }

    protected override Task<Ref<Texture>> LoadThumbnailAsync(string item) =>
        Designing!.StyleAssets.LoadPictureAsync(item, Patterns, _list.Adjusted);

    private async Task OpenMenuAsync()
    {
        var (menu, id, binding) = (_popupMenu, Item, GetBindingCancellationToken());
        // One that was deleted may still be on the cloth.
        if (!await Patterns.DoesCustomPatternExistAsync(id) || binding.IsCancellationRequested) return;
        menu.Node.Position = Node.Position;
        menu.Node.ClampOnScreen(menu.Node.Parent!.Rect!);
        menu.Offer(index =>
        {
            if (index == 0) OnCustomPatternEditRequest?.Invoke(id);
            else if (index == 1) DuplicateAsync(id).Forget();
            else if (index == 2) EventBusSingleton.EventBus.Fire(EventTypes.DeleteCustomPattern, id);
        });
    }

    private async Task DuplicateAsync(string id)
    {
        var (binding, selectedBefore) = (GetBindingCancellationToken(), selected);
        var copy = await Reported.OrDefault(async () =>
        {
            using var picture = await Patterns.LoadCustomPatternTextureAsync(id);
            return picture.Item is { } texture ? await Patterns.AddAsync(texture, Designing!.Validator.CreateDefaultPattern()) : null;
        });
        if (copy?.TextureId is not { } copyId)
        {
            PassingNotice.ShowError("The copy wasn't made", () => DuplicateAsync(id).Forget(), () => IsActiveAndEnabled);
            return;
        }
        // Nobody is taken away from something else, such as a pattern that they adjust, or have just chosen.
        var isWanted = selected == selectedBefore && !binding.IsCancellationRequested && IsActiveAndEnabled;
        EventBusSingleton.EventBus.Fire(EventTypes.ReloadCustomPatterns);
        if (isWanted) OnCustomPatternEditRequest?.Invoke(copyId);
    }
}

/// <summary>Before the user's own patterns: none of them, and a new one.</summary>
public sealed class PatternEditPanel : Component
{
    [Authored] public CollapsibleMoxarisButton _none = null!, _new = null!;

    public event Action? NoneClicked;

    public event Action? NewClicked;

    public float PanelWidth => _none.ButtonWidth;

    protected override void OnCreated()
    {
        _none.onClick.Add(() => NoneClicked?.Invoke());
        _new.onClick.Add(() => NewClicked?.Invoke());
    }
}
