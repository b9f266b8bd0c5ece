using Moxaris.ColorPresets;
using Moxaris.FacePresets;
using Moxaris.MakeupPresets;
using Moxaris.Models;
using Moxaris.OwnAvatar;
using Moxaris.Stage;
using Moxaris.TattooPresets;
using Moxaris.UI.Gestures;
using Moxaris.UI.ViewableCollections;
using Moxaris.UI.Widgets;
using Moxaris.WardrobeAssets;

namespace Moxaris.UI.WheelPanelComponents;

/// <summary>The wheel with which people dress their avatar. It sees to cameras and pictures, and frees what was loaded.</summary>
public sealed class AssetsWheelPanel : WheelPanelListener
{
    /// <summary>So many pictures of clothes stay loaded while their subcategory is shown.</summary>
    [Authored] public int assetThumbnailsCacheSize = 500;
    [Authored] public uint spriteCacheSize = SpriteCache.kDefaultMaxSize;

    /// <summary>Leads back to what there was before the panel was pulled up.</summary>
    [Authored] public MoxarisButton collapseButton = null!;

    private readonly List<WheelCategory> wheelCategories = [];
    private readonly RefsCache thumbnailsCache = new();
    private SpriteCache spriteCache = null!;
    private AvatarWheelCategoryCreator categoryCreator = null!;
    private bool hidesAvatar;

    /// <summary>Something that was tapped could not be put on or taken off.</summary>
    public event Action? PickFailed;

    private IUserUnifiedMoxari? User => ServiceManager.TryGet<IUserUnifiedMoxari>(this);

    private VirtualCameraController<MoxarisVirtualCameraCatalog>? Cameras =>
        ServiceManager.TryGet<VirtualCameraController<MoxarisVirtualCameraCatalog>>(this);

    public void LoadCategories(IEnumerable<Category> categories)
    {
        CleanUp();
        wheelCategories.Clear();
        foreach (var category in categories)
        {
            if (categoryCreator.TryCreateWheelCategory(category, out var made)) wheelCategories.Add(made);
            else CrashReporter.LogError("[AssetsWheelPanel] the given subcategory is not valid, it will not appear on the panel: " + category.Name);
        }
        wheelPanel!.LoadCategories(wheelCategories);
    }

    /// <summary>Frees what was loaded for the wheel. It shows things again after the next load.</summary>
    public void CleanUp() => CrashReporter.Guard(() =>
    {
        spriteCache.ClearCache();
        ReleaseThumbnailsCache();
        ServiceManager.TryGet<IColorPresetProvider>(this)?.UnloadAllContainersExcept();
        ServiceManager.TryGet<IFaceBlendShapesProvider>(this)?.UnloadAllBlendShapesExcept();
        ServiceManager.TryGet<IFaceBlendShapesProvider>(this)?.UnloadAllFacePresetsExcept();
        ServiceManager.TryGet<IMakeupPresetsProvider>(this)?.UnloadAllTemplatesExcept();
        ServiceManager.TryGet<ITattooPresetsProvider>(this)?.UnloadAllContainersExcept();
    });

    /// <summary>Offers this category alone, until the panel is unlocked. One that the wheel doesn't have changes nothing.</summary>
    public void LockOnCategory(Category category) => LockOnCategory(wheelCategories.FindIndex(known => known.Name == category.Name));

    /// <inheritdoc cref="LockOnCategory(Category)"/>
    public void LockOnCategory(int index) => wheelPanel!.LockOnCategory(index);

    public void UnlockPanel() => wheelPanel!.Unlock();

    /// <summary>Pictures of clothes come again when they are next shown.</summary>
    public void ReleaseThumbnailsCache() => thumbnailsCache.ReleaseCache();

    /// <summary>Has all presets but the worn one unloaded by whoever keeps them.</summary>
    public static void UnloadAppliedPresets(string appliedPresetName, Action<List<string>> actionToDo) => actionToDo([appliedPresetName]);

    /// <summary>Looks at what the wheel offers now.</summary>
    public void Focus()
    {
        if (wheelPanel!.PanelState == WheelPanel.State.Categories) OnSwitchedCategory(wheelPanel.CurrentCategory!);
        else OnSwitchedSubcategory(wheelPanel.CurrentSubcategory!);
    }

    /// <summary>The avatar wears all of its clothes again.</summary>
    public void Dress() => Reveal(null);

    public void ResetPanel()
    {
        wheelPanel!.ResetPanel();
        CleanUp();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        (spriteCache, thumbnailsCache.MaxCount) = (new(maxSize: spriteCacheSize), assetThumbnailsCacheSize);
        categoryCreator = Get<AvatarWheelCategoryCreator>()!;
        wheelPanel!.Panel.TransitionStarted += OnPanelMoves;
        wheelPanel.Panel.TransitionEnded += OnPanelRests;
        collapseButton.onClick.Add(() => wheelPanel.SetPanelState(
            wheelPanel.PanelState == WheelPanel.State.FullScreenGrid ? WheelPanel.State.Grid : WheelPanel.State.Categories, smoothTransition: true));
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        wheelPanel!.Panel.TransitionStarted -= OnPanelMoves;
        wheelPanel.Panel.TransitionEnded -= OnPanelRests;
        thumbnailsCache.ReleaseCache();
        spriteCache.Dispose();
    }

    protected override void OnSwitchingCategory(WheelCategory? category) => ReleaseThumbnailsCache();

    protected override void OnSwitchingSubcategory(IWheelSubcategory subcategory) => ReleaseThumbnailsCache();

    // On its way in, the screen has a view of its own.
    protected override void OnSwitchedCategory(WheelCategory category)
    {
        LookFrom(ServiceManager.TryGet<IScreenService>()?.GetScreenActiveInAnyLayer(ScreenName.AvatarScreen) != false ? category.VirtualCamera : null);
        Reveal(null);
    }

    protected override void OnSwitchedSubcategory(IWheelSubcategory subcategory)
    {
        LookFrom(subcategory.VirtualCamera);
        Reveal(subcategory);
    }

    protected override void OnCreatedItemView(ItemView itemView)
    {
        if (itemView is not IEquippableView cell) return;
        (cell.SpriteCache, cell.PlaceholderIcon) = (spriteCache, (wheelPanel!.CurrentSubcategory as IAssetsWheelSubcategory)?.Subcategory.PlaceholderIcon);
    }

    protected override void OnLoadedItemView(ItemView itemView)
    {
        if (itemView is not IEquippableView cell) return;
        cell.Clicking += OnClicking;
        cell.Failed += OnFailed;
        if (itemView is IEquippableView<WardrobeAsset> { Item: { } piece }) KeepThumbnail(piece).Forget();
    }

    protected override void OnUnloadingItemView(ItemView itemView)
    {
        if (itemView is not IEquippableView cell) return;
        cell.Clicking -= OnClicking;
        cell.Failed -= OnFailed;
    }

    // Cells that scroll out and in again find their pictures at once.
    private async Task KeepThumbnail(WardrobeAsset piece)
    {
        var thumbnail = await piece.LoadThumbnailAsync();
        if (this.IsAlive()) thumbnailsCache.CacheReference(thumbnail);
        else thumbnail.Dispose();
    }

    private void OnClicking(object? item, int viewIndex, bool equipped)
    {
        if (!equipped) return;
        wheelPanel!.FocusViewIndex(viewIndex, smoothTransition: true);
        if (item is WardrobeAsset { Category: WardrobeSubcategory.bag, AssetName: { } bag }) Cameras?.ActivateVirtualCamera(WardrobeViews.ViewOfBag(bag));
    }

    private void OnFailed() => PickFailed?.Invoke();

    /// <param name="view">Null only turns the avatar back.</param>
    private void LookFrom(MoxarisVirtualCameraCatalog? view)
    {
        // Screens reset the wheel when they have left, and the stage belongs to others by then.
        if (!Node.IsActiveInHierarchy) return;
        ServiceManager.TryGet<MoxariInteractionController>(this)?.SmoothReset();
        if (view is { } wanted) Cameras?.LookFrom(wanted);
    }

    /// <summary>People see what they choose.</summary>
    private void Reveal(IWheelSubcategory? shown) =>
        User?.Controller?.RevealAsync((shown as IAssetsWheelSubcategory)?.Subcategory.Subject).Forget();

    private void OnPanelMoves(int start, int target) => ShowAt(null);

    private void OnPanelRests(int state) => ShowAt((WheelPanel.State)state);

    /// <param name="state">Null on the way from one to another.</param>
    private void ShowAt(WheelPanel.State? state)
    {
        collapseButton.Node.IsActive = state > WheelPanel.State.Categories;
        HideAvatar(state == WheelPanel.State.FullScreenGrid);
    }

    // Nobody sees it behind the whole panel, and it needn't be drawn.
    private void HideAvatar(bool hide)
    {
        if (hide == hidesAvatar) return;
        hidesAvatar = hide;
        if (!Node.IsActiveInHierarchy || User is not { } user) return;
        user.SetVisible(!hide);
        if (hide) return;
        // It comes back to an empty stage.
        user.Avatar?.ToggleInteraction(true);
        if (wheelPanel!.CurrentSubcategory is { } shown) Cameras?.ActivateVirtualCamera(shown.VirtualCamera);
    }
}
