using Moxaris.Components.Avatars;
using Moxaris.OwnAvatar;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.UI.WheelPanelComponents;

/// <param name="equipped">What the tap asks for.</param>
public delegate void ClickEventHandler(object? item, int viewIndex, bool equipped);

/// <summary>A cell of the wheel: a tap puts its item on the user's avatar, or takes it off.</summary>
public interface IEquippableView
{
    object? Item { get; }

    bool IsEquipped { get; }

    /// <summary>Given by whoever shows the cell, each time it is shown.</summary>
    SpriteCache? SpriteCache { get; set; }

    /// <summary>For items without a picture; null for the cell's own. Given like the <see cref="SpriteCache"/>.</summary>
    Sprite? PlaceholderIcon { get; set; }

    /// <summary>Comes before the avatar changes.</summary>
    event ClickEventHandler? Clicking;

    event ClickEventHandler? Clicked;

    /// <summary>The avatar is as it was before the tap.</summary>
    event Action? Failed;
}

/// <inheritdoc/>
public interface IEquippableView<out T> : IEquippableView
{
    new T Item { get; }
}

/// <summary>What all cells have in common. Their marks follow the avatar, whoever changes it.</summary>
public abstract class EquippableView<T> : ItemView<T>, IEquippableView<T>
{
    [Authored] public Image ItemImage = null!;
    [Authored] public Image PlaceholderImage = null!;

    /// <summary>Marks what is worn.</summary>
    [Authored] public Node EquippedImage = null!;

    /// <summary>Turns while the avatar changes.</summary>
    [Authored] public Node LoadingImage = null!;
    [Authored] public Button Button = null!;

    /// <summary>Gets that much larger while it is worn.</summary>
    [Authored] public Node Container = null!;
    [Authored] public float EquippedScale = 1;

    /// <summary>Counts the taps on all cells of the kind.</summary>
    private static int changes;

    private Sprite? defaultPlaceholderSprite;
    private UnifiedMoxariController? followed;

    public event ClickEventHandler? Clicking;

    public event ClickEventHandler? Clicked;

    public event Action? Failed;

    object? IEquippableView.Item => Item;

    /// <summary>By which the avatar knows the item.</summary>
    public abstract string? AssetName { get; }

    public bool IsEquipped { get; protected set; }

    public bool IsEquipping { get; private set; }

    public bool IsUnequipping { get; private set; }

    public SpriteCache? SpriteCache { get; set; }

    public Sprite? PlaceholderIcon { get; set; }

    public bool Initialized { get; private set; }

    /// <summary>Null while the user has no avatar.</summary>
    protected UnifiedMoxariController? MoxariController => User?.Controller;

    protected IUserUnifiedMoxari? User => ServiceManager.TryGet<IUserUnifiedMoxari>(this);

    private bool IsWorn => Item is { } item && MoxariController?.Wears(item, User!.CurrentSelectedTattooSlot) == true;

    /// <summary>Runs once, also when the cell gets an item before it was ever active.</summary>
    public void Initialize()
    {
        if (Initialized) return;
        Button.Clicked.Add(OnButtonClicked);
        defaultPlaceholderSprite = PlaceholderImage.Sprite;
        Initialized = true;
        OnInitialized();
    }

    public override void Bind(T item, int viewIndex)
    {
        Initialize();
        base.Bind(item, viewIndex);
        (IsEquipping, IsUnequipping) = (false, false);
        Follow(MoxariController);
        (Node.Name, Button.Interactable, IsEquipped) = (AssetName ?? "", true, IsWorn);
    }

    public override void Unbind()
    {
        base.Unbind();
        (SpriteCache, PlaceholderIcon) = (null, null);
        Follow(null);
        IsEquipped = false;
    }

    public void ShowItemImage(Sprite? sprite)
    {
        if (sprite == null)
        {
            ShowPlaceholder(null);
            return;
        }
        ItemImage.Sprite = sprite;
        (PlaceholderImage.Node.IsActive, ItemImage.Node.IsActive) = (false, true);
    }

    /// <summary>Null shows the usual one.</summary>
    public void ShowPlaceholder(Sprite? sprite)
    {
        (PlaceholderImage.Sprite, ItemImage.Sprite) = (sprite ?? PlaceholderIcon ?? defaultPlaceholderSprite, null);
        (ItemImage.Node.IsActive, PlaceholderImage.Node.IsActive) = (false, true);
    }

    public void SetEquippedState(bool equipped)
    {
        if (equipped == IsEquipped) return;
        IsEquipped = equipped;
        RefreshView();
    }

    public virtual void RefreshView()
    {
        LoadingImage.IsActive = IsEquipping || IsUnequipping;
        EquippedImage.IsActive = IsEquipped;
        Container.LocalScale = new(IsEquipped ? EquippedScale : 1);
    }

    protected override void OnCreated() => Initialize();

    protected virtual void OnInitialized() { }

    protected virtual void OnMoxariControllerUpdated() => SetEquippedState(IsWorn);

    // Once begun, a change of the avatar runs to its end, whatever the cell shows by then. So both note their item first.

    protected abstract Task EquipItem(UnifiedMoxariController avatar);

    /// <summary>Some things can only be replaced by others.</summary>
    protected virtual Task UnequipItem(UnifiedMoxariController avatar) => Task.CompletedTask;

    /// <summary>Shows it as well. What can't be had changes nothing.</summary>
    protected static async Task Change(UnifiedMoxariController avatar, string? name, Func<Task> change)
    {
        var (own, before) = (++changes, avatar.GetDefinition());
        await change();
        // Another tap may have taken its place.
        if (own == changes && avatar.GetDefinition() == before) throw new InvalidDataException($"{name} can't be put on.");
        await avatar.RebuildMoxariAsync();
    }

    private void Follow(UnifiedMoxariController? avatar)
    {
        if (followed != null) followed.Updated -= OnMoxariControllerUpdated;
        followed = avatar;
        if (followed != null) followed.Updated += OnMoxariControllerUpdated;
    }

    private void OnButtonClicked() => ToggleEquippedStateAsync().Forget();

    private async Task ToggleEquippedStateAsync()
    {
        if (MoxariController is not { } avatar) return;
        var (binding, item, viewIndex, equip) = (GetBindingCancellationToken(), Item, ViewIndex, !IsEquipped);
        // Whoever goes on to other things hears all the same when this one fails.
        var failed = Failed;
        Button.Interactable = false;
        Clicking?.Invoke(item, viewIndex, equip);
        (IsEquipping, IsUnequipping) = (equip, !equip);
        RefreshView();
        try
        {
            await User!.Expect(equip ? EquipItem(avatar) : UnequipItem(avatar));
        }
        catch
        {
            failed?.Invoke();
            throw;
        }
        finally
        {
            // The cell may show another item now, whose own tap may be on its way.
            if (!binding.IsCancellationRequested) EndTap();
        }
        if (!binding.IsCancellationRequested) Clicked?.Invoke(item, viewIndex, equip);
    }

    private void EndTap()
    {
        (IsEquipping, IsUnequipping, Button.Interactable) = (false, false, true);
        RefreshView();
    }
}
