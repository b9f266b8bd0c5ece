/*
 * Shows a design with its maker, and lets the user try it on or move it into or out of the closet.
 * Entering the screen starts Show, which loads both pictures through LoadWearableDetail and hands
 * them to the view. The view only raises events for its buttons; the screen passes these to the
 * behaviour, which acts on the Design that was set before entering. What a visit has loaded or
 * opened is released on leaving, and work that outlasts the visit finds its token cancelled and
 * leaves the view alone.
 */
using Moxaris.Engine.Text;
using Moxaris.Thrifting;
using Moxaris.UI.Widgets;
using Moxaris.UiDataProviders.Outfits;

namespace Moxaris.Screens;

/// <summary>Somebody's design, large, to be tried on and taken.</summary>
public sealed class WearableDetailScreen : TavrelScreen<WearableDetailBehaviour>, IScreenLayout<WearableDetailScreen>
{
    [Authored] public MoxarisButton BackButton = null!;
    [Authored] public Node _loadingOverlay = null!;
    [Authored] public WearableDetailView _wearableDetailView = null!;

    /// <summary>Whoever opens the screen says what it shows.</summary>
    public ThriftedItemData Design { get; set; } = new();

    public static void Build(WearableDetailScreen screen, Node root)
    {
        var page = Area.Page(root, StyleSheet.Light);
        screen.BackButton = page.BackButton("Back");
        screen._wearableDetailView = WearableDetailView.Make(page);
        screen._loadingOverlay = page.BusySpinner().Node;
    }

    protected override void OnScreenInitialized()
    {
        BackButton.onClick.Add(() => Logic.GoBack());
        _wearableDetailView.OnTryButtonClick += () => Logic.TryOnWearable();
        _wearableDetailView.OnThriftButtonClick += () => Logic.ThriftWearable().Forget();
    }
}

public sealed class WearableDetailBehaviour(WearableDetailScreen screen, IScreenService screens, ImageLoader images) : BehaviourBase(screen)
{
    /// <summary>
    /// Holds the loaded pictures for as long as the view shows their sprites; they are disposed
    /// together on leaving.
    /// </summary>
    private readonly List<Ref<Sprite>> pictures = [];
    /// <summary>
    /// Made at the first press of the try-on button and reused by later presses until the screen is
    /// left.
    /// </summary>
    private TryOn? tryOn;
    /// <summary>
    /// thriftLock is true while a closet request runs, so that presses in the meantime do nothing.
    /// </summary>
    private bool previewEnabled, thriftLock;

    /// <summary>The design.</summary>
    public override object? Subject
    {
        get => screen.Design;
        // The cast throws for an object of any other type.
        set => screen.Design = (ThriftedItemData)value!;
    }

    public override void OnPreEnteringScreen(Screen? fromScreen) => Show().Forget();

    public void GoBack() => screens.GoBack(TransitionType.None, TransitionType.SlideLeft).Forget();

    /// <summary>
    /// The view lets go of its sprites before they are disposed, so no image is left with a
    /// released picture. Resetting previewEnabled makes the first press of the next visit open the
    /// window again.
    /// </summary>
    public override void OnPostLeavingScreen(Screen? toScreen)
    {
        tryOn?.Dispose();
        (tryOn, previewEnabled) = (null, false);
        screen._wearableDetailView.Clear();
        pictures.ForEach(picture => picture.Dispose());
        pictures.Clear();
    }

    public async Task LoadWearableDetail(WearableDetailView view)
    {
        // Both are taken before the first await, because the screen may be left or given another
        // design while the pictures load.
        var (design, visit) = (screen.Design, Visit);
        // This needs no picture, so the button has its right label while loading still goes on.
        view.ShowThrifted(design.IsThrifted);
        // Both loads start before either is awaited, so the wait is as long as the slower one, not
        // the sum of both.
        var (icon, face) = (Load(design.ItemIconUrl), Load(design.CreatorIconUrl));
        await Task.WhenAll(icon, face);
        // After leaving, the view has been cleared already; filling it now would bring back the
        // old design.
        if (visit.IsCancellationRequested) return;
        view.SetData(new(design.WearableId, null, null, null, design.CreatorId), icon.Result, face.Result);
        view._usernameText.Content = string.IsNullOrEmpty(design.CreatorName) ? "" : "@" + design.CreatorName;
    }

    /// <summary>Opens the small window with the user's avatar in the design, or closes it.</summary>
    public void TryOnWearable()
    {
        // The first press turns the flag true and opens the window, the second closes it but keeps
        // the TryOn, and the third uses that one again.
        previewEnabled = !previewEnabled;
        if (previewEnabled) (tryOn ??= new()).Wear(screen.Design.WearableId).Forget();
        else tryOn?.Close();
    }

    /// <summary>Takes the design into the user's closet, or gives it back.</summary>
    public async Task ThriftWearable()
    {
        // IsThrifted changes only when the request has succeeded, so a second press before that
        // would send the same request once more.
        if (thriftLock) return;
        thriftLock = true;
        var design = screen.Design;
        // Thrifts.Set changes IsThrifted only on success and returns false on failure. The maker
        // is passed as the user on whose page the design was found, so thrifting from here is
        // logged as "Original".
        await PassingNotice.UnlessDone("That didn't work. Please try again.", () => Thrifts.Set(design, !design.IsThrifted, design.CreatorId));
        thriftLock = false;
        // The screen may show another design by now, whose label must not change. After a failure
        // IsThrifted is as before, and so is the label.
        if (design == screen.Design) screen._wearableDetailView.ShowThrifted(design.IsThrifted);
    }

    private async Task Show()
    {
        screen._loadingOverlay.IsActive = true;
        await CrashReporter.GuardAsync(() => LoadWearableDetail(screen._wearableDetailView));
        screen._loadingOverlay.IsActive = false;
    }

    /// <summary>Null when it can't be had.</summary>
    private async Task<Sprite?> Load(string? address)
    {
        if (string.IsNullOrEmpty(address)) return null;
        var visit = Visit;
        var picture = await images.LoadImageAsSpriteAsync(address);
        // The list of pictures was emptied on leaving, so one that arrives later has to be
        // disposed here instead of being added.
        if (visit.IsCancellationRequested)
        {
            picture.Dispose();
            return null;
        }
        pictures.Add(picture);
        return picture.Item;
    }
}

/// <summary>The design, whose it is, and what one can do with it.</summary>
public sealed class WearableDetailView : Component
{
    private const float FaceSize = 44;

    [Authored] public Button _tryOnButton = null!;
    [Authored] public OutlineButton _thriftButton = null!;
    [Authored] public Image _wearableImage = null!, _profileImage = null!;
    [Authored] public Text _usernameText = null!, _titleText = null!;

    public event Action? OnTryButtonClick, OnThriftButtonClick;

    /// <summary>
    /// Builds the nodes from top to bottom and adds the component last, when there is something to
    /// put into each field that OnEnabled and SetData use.
    /// </summary>
    public static WearableDetailView Make(Area page)
    {
        var view = page.Column("Design", StyleSheet.Margin).Stretched();
        var frame = view.Free("Frame").Stretched();
        frame.Box("Ground", page.Colors.Raised, StyleSheet.CardCorner).Rect.Fill();
        var picture = frame.Free("Picture").Node.Add<Image>(set => (set.Fit, set.IsHitTarget) = (PictureFit.Whole, false));
        picture.Rect.Fill(StyleSheet.Margin, StyleSheet.Margin, StyleSheet.Margin, StyleSheet.Margin);
        var title = view.Label("Title", "", StyleSheet.Title);
        // Stays hidden until SetData gets a name that isn't empty.
        title.Node.IsActive = false;
        var maker = view.Row("Maker", 12).Sized(-1, FaceSize);
        var face = maker.Portrait("Portrait", FaceSize);
        var name = maker.Label("Name", "", StyleSheet.Strong);
        view.Label("Meaning", Thrifts.Meaning, StyleSheet.Small, page.Colors.SecondText, HorizontalAlign.Center);
        var (tryOn, thrift) = (view.SecondButton("TryOn", "Try it on"), view.MainButton("Thrift", "Thrift"));
        return view.Node.Add<WearableDetailView>(set =>
        {
            set._titleText = title;
            set._wearableImage = picture;
            set._profileImage = face;
            set._usernameText = name;
            set._tryOnButton = tryOn;
            set._thriftButton = thrift;
        });
    }

    public void SetData(WearableInfo wearableInfo, Sprite? wearableIcon, Sprite? profileIcon)
    {
        (_titleText.Content, _titleText.Node.IsActive) = (wearableInfo.DisplayName ?? "", !string.IsNullOrEmpty(wearableInfo.DisplayName));
        SetPicture(_wearableImage, wearableIcon);
        SetPicture(_profileImage, profileIcon);
    }

    /// <summary>
    /// The title and the label of the thrift button stay as they are; LoadWearableDetail sets both
    /// anew at the next visit.
    /// </summary>
    public void Clear()
    {
        SetPicture(_wearableImage, null);
        SetPicture(_profileImage, null);
        _usernameText.Content = "";
    }

    public void ShowThrifted(bool isThrifted) => _thriftButton.ButtonText.Content = isThrifted ? "Remove from closet" : "Thrift";

    /// <summary>
    /// Paired with OnDisabled, so that a view that is enabled again doesn't answer one press twice.
    /// Named methods are used because Remove has to be given the same handler as Add.
    /// </summary>
    protected override void OnEnabled()
    {
        _tryOnButton.Clicked.Add(TryOn);
        _thriftButton.onClick.Add(Thrift);
    }

    protected override void OnDisabled()
    {
        _tryOnButton.Clicked.Remove(TryOn);
        _thriftButton.onClick.Remove(Thrift);
    }

    /// <summary>
    /// Without a sprite the image is turned off altogether.
    /// </summary>
    private static void SetPicture(Image image, Sprite? sprite) => (image.Sprite, image.Enabled) = (sprite, sprite != null);

    private void TryOn() => OnTryButtonClick?.Invoke();

    private void Thrift() => OnThriftButtonClick?.Invoke();
}
