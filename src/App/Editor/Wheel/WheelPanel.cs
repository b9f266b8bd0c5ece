using Moxaris.Engine.Motion;
using Moxaris.UI.Gestures;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.UI.WheelPanelComponents;

/// <summary>
/// A curved panel at the lower edge that is pulled up to choose things. Low, its headers are the categories; higher, they
/// are the subcategories of the last one, whose items stand below in a carousel, and higher still in a grid. It loads
/// nothing by itself: listeners see to what its items do.
/// </summary>
public sealed partial class WheelPanel : Component, IToggleGroupHandler<CategoryView>
{
    /// <summary>The states of the <see cref="Panel"/>. Pulled down below the first, it tells of one before it.</summary>
    public enum State { Categories = 0, Carousel = 1, Grid = 2, FullScreenGrid = 3 }

    private const int CarouselIndex = 0, GridIndex = 1, States = 4;

    [Authored] public ExpandablePanel Panel = null!;

    /// <summary>Has exactly two lists: the carousel, then the grid.</summary>
    [Authored] public MultiCollectionView ItemsView = null!;
    [Authored] public BackgroundController Background = null!;
    [Authored] public RectTransform CustomizeCircle = null!;

    /// <summary>Where the avatar is seen. It ends where the panel begins.</summary>
    [Authored] public RectTransform? Viewport;
    [Authored] public Curve TransitionCurve = Curve.EaseInOut;

    /// <summary>The share of a half circle that the panel's width spans.</summary>
    [Authored] public float HorizontalArc = 0.28025126f;
    [Authored] public ToggleGroup Headers = null!;
    [Authored] public CollectionView HeadersView = null!;

    private readonly HashSet<CategoryView> headerViews = [];
    private WheelCategory[] categories = [];
    private int[] currentSubcategorySelected = [];
    private int currentCategoryIndex, defaultGridBottomPadding;
    private bool isShowingCategories, areHeadersShowingCategories, waitingForHeaderSelected, ignoreHeaderFocusEvents, initialised;
    private float headersAlpha = 1;
    private CollectionView carouselView = null!, gridView = null!;
    private GridLayout gridLayout = null!;
    private CarouselLayout? carouselLayout;
    private DynamicCarouselLayout? headersLayout;

    /// <summary>Tells of the category that is left, if there was one.</summary>
    public event Action<WheelCategory?>? SwitchingCategory;

    public event Action<WheelCategory>? SwitchedCategory;

    public event Action<IWheelSubcategory>? SwitchingSubcategory;

    /// <summary>Its items are shown now.</summary>
    public event Action<IWheelSubcategory>? SwitchedSubcategory;

    /// <summary>Without a number, the subcategory's own items come back.</summary>
    public event Action<IWheelSubcategory, int?>? SwitchingSubItems;

    public event Action<IWheelSubcategory, int?>? SwitchedSubItems;

    public event Action<ItemView>? CreatedItemView;

    public event Action<ItemView>? LoadedItemView;

    public event Action<ItemView>? UnloadingItemView;

    [Authored] public CategoryView ItemTemplate { get; set; } = null!;

    [Authored] public float HeaderHeight { get; set; }

    [Authored] public float CarouselHeight { get; set; }

    /// <summary>The strip at the upper edge of the screen that the panel leaves free when it fills the rest.</summary>
    [Authored] public float NotchHeight { get; set; }

    public WheelCategory? CurrentCategory { get; private set; }

    public IWheelSubcategory? CurrentSubcategory =>
        CurrentCategory is { Subcategories.Length: > 0 } category ? category.Subcategories[RememberedSubcategory()] : null;

    public int? SelectedSubItemsIndex { get; private set; }

    /// <summary>What is chosen in it. Whoever was higher comes back to the carousel, which leaves the avatar in view.</summary>
    public (int Category, int[] Subcategories, bool IsOpen) Place
    {
        get => (currentCategoryIndex, [.. currentSubcategorySelected], PanelState > State.Categories);
        set
        {
            (currentCategoryIndex, currentSubcategorySelected) = (value.Category, [.. value.Subcategories]);
            UpdateHeadersAndSwitch();
            SetPanelState(value.IsOpen ? State.Carousel : State.Categories, smoothTransition: false);
        }
    }

    public State PanelState => (State)Panel.State;

    /// <summary>Starts at the first of these categories.</summary>
    public void LoadCategories(IEnumerable<WheelCategory> categories)
    {
        Initialise();
        this.categories = [.. categories];
        currentSubcategorySelected = new int[this.categories.Length];
        ShowItems(null);
        ResetPanel();
    }

    public void ResetPanel()
    {
        Initialise();
        currentCategoryIndex = 0;
        Array.Clear(currentSubcategorySelected);
        Panel.Unlock();
        SetPanelState(State.Categories, smoothTransition: false);
        isShowingCategories = true;
        UpdateHeadersAndSwitch();
    }

    public void SetPanelState(State state, bool smoothTransition)
    {
        Initialise();
        Panel.SetState((int)state, smoothTransition);
    }

    public void FocusViewIndex(int viewIndex, bool? smoothTransition = null)
    {
        if (!isShowingCategories) ItemsView.ActiveView?.FocusViewIndex(viewIndex, smoothTransition);
    }

    /// <summary>Shows this category alone, until <see cref="Unlock"/>.</summary>
    public void LockOnCategory(WheelCategory? category)
    {
        if (category != null) LockOnCategory(Array.IndexOf(categories, category));
    }

    /// <inheritdoc cref="LockOnCategory(WheelCategory?)"/>
    public void LockOnCategory(int categoryIndex)
    {
        if (categoryIndex < 0 || categoryIndex >= categories.Length) return;
        Panel.LockMin((int)State.Carousel, smoothTransition: false);
        isShowingCategories = false;
        SwitchToCategory(categoryIndex);
        UpdateHeadersAndSwitch();
    }

    public void Unlock() => Panel.Unlock();

    /// <summary>Leaves room below the grid, until another subcategory is shown.</summary>
    public void SetBottomOffset(int offset)
    {
        if (!isShowingCategories) SetGridBottomPadding(offset);
    }

    void IToggleGroupHandler<CategoryView>.OnBoundItemView(CategoryView itemView)
    {
        var names = isShowingCategories ? categories.Select(category => category.Name) : CurrentCategory?.Subcategories.Select(subcategory => subcategory.Name);
        itemView.SetText(names?.ElementAtOrDefault(itemView.Index) ?? "");
        (itemView.Alpha, itemView.TextRadius) = (headersAlpha, Background.CurrentRadius);
        headerViews.Add(itemView);
    }

    void IToggleGroupHandler<CategoryView>.OnUnbindingItemView(CategoryView itemView) => headerViews.Remove(itemView);

    // The row brings a tapped header to its middle, and what arrives there is chosen.
    void IToggleGroupHandler.OnSelectionChanged(int? selectedItem)
    {
        if (selectedItem is not { } tapped) return;
        if (HeadersView.ScrollableLayout is { } layout) Headers.Select(Headers.GetIndexFromViewIndex(layout.FocusedViewIndex), notify: false);
        Headers.FocusItem(tapped, instantFocus: false);
    }

    protected override void OnCreated() => Initialise();

    protected override void OnStart() => InitialiseLayouts();

    // Its routine ends with this.
    protected override void OnDisabled() => waitingForHeaderSelected = false;

    protected override void OnDestroyed()
    {
        Panel.TransitionStarted -= OnTransitionStarted;
        Panel.TransitionUpdated -= OnTransitionUpdated;
        Panel.TransitionEnded -= OnTransitionEnded;
    }

    private void Initialise()
    {
        if (initialised) return;
        if (Panel.States.Count == States) Panel.SetStateSize((int)State.FullScreenGrid, Panel.GetStateSize((int)State.FullScreenGrid) - NotchHeight);
        else CrashReporter.LogError(
            $"The configured states on the expandable panel doesn't match the possible states of the wheel panel. You must define {States} states");
        ItemsView.Initialise();
        if (ItemsView.Views is not [var carousel, var grid])
        {
            CrashReporter.LogError("The items view is not properly configured with 2 views");
            return;
        }
        (carouselView, gridView) = (carousel, grid);
        gridLayout = gridView.GetTrait<GridLayout>(optional: false)!;
        defaultGridBottomPadding = (int)gridLayout.Padding.Bottom;
        // Before the wheel, so that what stands on the background bends with it in the same frame.
        Background.Initialise();
        Panel.TransitionStarted += OnTransitionStarted;
        Panel.TransitionUpdated += OnTransitionUpdated;
        Panel.TransitionEnded += OnTransitionEnded;
        HeadersView.RefreshTraits();
        if (HeadersView.ScrollHandler == null) CrashReporter.LogError("The headers view doesn't have a scroll handler");
        if (HeadersView.ScrollableLayout is { } layout) layout.FocusedViewIndexChanged += OnHeaderFocused;
        else CrashReporter.LogError("The headers view doesn't have a scrollable layout");
        ItemsView.TransitionCurve = Background.TransitionCurve = TransitionCurve;
        (headersLayout, carouselLayout) = (HeadersView.Layout as DynamicCarouselLayout, carouselView.Layout as CarouselLayout);
        // Both lists may tell of the same new view.
        carouselView.Renderer!.CreatedItemView += view => CreatedItemView?.Invoke(view);
        gridView.Renderer!.CreatedItemView += view => CreatedItemView?.Invoke(view);
        ItemsView.LoadedItemView += view => LoadedItemView?.Invoke(view);
        ItemsView.UnloadingItemView += view => UnloadingItemView?.Invoke(view);
        initialised = true;
    }

    private void InitialiseLayouts()
    {
        var radius = Node.Rect!.Size.X / (2 * MathF.Sin(MathF.PI * HorizontalArc / 2));
        Background.Radius = float.IsFinite(radius) ? radius : 0;
        HeadersView.RectTransform.SetSize(1, HeaderHeight);
        carouselView.RectTransform.SetSize(1, CarouselHeight);
        SetTop(ItemsView.Node.Rect!, -HeaderHeight);
        SetTop(CustomizeCircle, Background.BorderWidth - HeaderHeight);
        SetCarouselRadius(Background.Radius);
        SetHeadersRadius(Background.Radius - HeaderHeight / 2);
        if (carouselLayout != null) carouselLayout.Shape.CurveArc = HorizontalArc;
        LockGridHeight();

        static void SetTop(RectTransform rect, float y) => rect.OffsetMax = rect.OffsetMax with { Y = y };
    }
}
