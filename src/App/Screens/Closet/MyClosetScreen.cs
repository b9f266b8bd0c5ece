using Moxaris.Closet;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Engine.Text;
using Moxaris.UI.Bars;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>Everything that the user designed, took from others, bought and earned.</summary>
public sealed class MyClosetScreen : TavrelScreen<MyClosetBehaviour>, IScreenLayout<MyClosetScreen>
{
    private const string AssetIdParam = "assetid";

    [Authored] public GalleryItemPicker Pieces = null!;
    [Authored] public ToggleResponsive Filters = null!;
    [Authored] public Spinner _spinner = null!;
    [Authored] public ItemDetailView _itemDetailView = null!;
    [Authored] public DrawerPopupController Options = null!;
    [Authored] public OutlineButton CreateLookOption = null!, EditOption = null!, DuplicateOption = null!;
    [Authored] public ToastMessage Toast = null!;

    public static void Build(MyClosetScreen screen, Node root)
    {
        screen.ScreenOptions.IsNavBarVisible = true;
        var page = Area.Page(root, StyleSheet.Light, StyleSheet.Gap);
        page.Label("Title", "My closet", StyleSheet.Headline);
        screen.Filters = page.ChipRow("Filters", UserClosetItemPickerDataSource.Filters.Select(filter => new ToggleConfig { ToggleName = filter.Id, Label = filter.Name }), hasIcons: false, hasCounts: true);
        var body = page.Free("Body").Stretched();
        body.Rect.Fill();
        screen.Pieces = body.ItemGallery("Pieces");
        // The gallery has margins of its own.
        screen.Pieces.Node.Rect!.Fill(-StyleSheet.Margin, 0, -StyleSheet.Margin, -StyleSheet.BottomInset);
        screen._spinner = page.BusySpinner();

        var over = new Area(root, StyleSheet.Light);
        screen._itemDetailView = ItemDetailView.Make(over, "Detail");
        screen.Options = over.Drawer("Options", 330, panel =>
        {
            panel.Label("Title", "Options for your Item.", StyleSheet.Title, align: HorizontalAlign.Center);
            screen.CreateLookOption = panel.SecondButton("CreateLook", "Create Look with Item");
            screen.EditOption = panel.SecondButton("Edit", "Edit");
            screen.DuplicateOption = panel.SecondButton("Duplicate", "Duplicate");
        });
        screen.Options.SetVisibility(false);
        screen.Toast = over.FloatingToast();
    }

    public override async Task<bool> OnProcessDeepLink(IReadOnlyDictionary<string, string> deepLinkParams) =>
        deepLinkParams.TryGetValue(AssetIdParam, out var id) && id.Length > 0 && await Logic.OpenItem(id);

    public void LoadingActive(bool isActive)
    {
        if (isActive) _spinner.Show();
        else _spinner.Hide();
    }

    public void ShowOptions(bool isShown)
    {
        if (isShown) Options.SetVisibility(true);
        else if (!Options.drawerPopup.Node.IsActive) return;
        Options.Animate(isShown);
    }

    protected override void OnScreenInitialized()
    {
        Filters.OnButtonClicked.Add(chip => Logic.Choose(chip.ToggleName));
        _itemDetailView.BackButtonClicked += () => Logic.CloseItem();
        _itemDetailView.MultiOptionButtonClicked += () => Logic.OpenOptions();
        _itemDetailView.CreateLookClicked += () => Logic.CreateLookBehavior().Forget();
        CreateLookOption.onClick.Add(() => Logic.CreateLookBehavior().Forget());
        EditOption.onClick.Add(() => Logic.EditClosetItemBehaviour().Forget());
        DuplicateOption.onClick.Add(() => Logic.DuplicateClosetItemBehavior().Forget());
    }
}
