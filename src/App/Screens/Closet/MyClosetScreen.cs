/*
 * Builds the closet screen and connects its controls to the behaviour, which is reached through
 * Logic and decides what happens. Build makes the nodes and fills the authored fields, and
 * OnScreenInitialized uses them, so it has to come after. Title, filters, design button and
 * gallery lie in Browsing, while the editor, the details, the spinner, the option sheet and the
 * question lie beside it, so hiding Browsing leaves those as they are. The behaviour calls back
 * through small methods that only switch what is shown.
 */
using Moxaris.Closet;
using Moxaris.Customization.Designer;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.UI.Widgets;

namespace Moxaris.Screens;

/// <summary>Everything that the user designed, took from others, bought and earned.</summary>
public sealed class MyClosetScreen : TavrelScreen<MyClosetBehaviour>, IScreenLayout<MyClosetScreen>
{
    private const string AssetIdParam = "assetid";

    /// <summary>All that gives way to the avatar while something is designed.</summary>
    [Authored] public Node Browsing = null!;
    [Authored] public GalleryItemPicker Pieces = null!;
    [Authored] public ToggleResponsive Filters = null!;
    [Authored] public OutlineButton DesignButton = null!;
    [Authored] public Node DesignerComes = null!;
    [Authored] public Spinner _spinner = null!;
    [Authored] public ItemDetailView _itemDetailView = null!;
    [Authored] public MultiOptionPopupWidget Options = null!;
    [Authored] public OkCancelPopupWidget DeleteQuestion = null!;
    [Authored] public Customizer Customizer = null!;

    /// <summary>Leads only to the designer.</summary>
    public NavigationGraph NavGraph { get; private set; } = null!;

    /// <summary>Where something new begins.</summary>
    public NavigationNode SelectCreationNode { get; private set; } = null!;

    public static void Build(MyClosetScreen screen, Node root)
    {
        screen.ScreenOptions.IsNavBarVisible = true;
        var over = new Area(root, StyleSheet.Light);
        screen.Customizer = over.DrawerEditor("Editor");
        var browsing = over.Free("Browsing");
        browsing.Rect.Fill();
        screen.Browsing = browsing.Node;
        var page = Area.Page(browsing.Node, StyleSheet.Light, StyleSheet.Gap);
        page.TitleRow("My closet");
        // The ToggleName of a chip goes to Logic.Choose as the category to list, while Label is
        // only what people read.
        screen.Filters = page.ChipRow("Filters", UserClosetItemPickerDataSource.Filters.Select(
            filter => new ToggleConfig { ToggleName = filter.filterText, Label = filter.displayText, Icon = filter.icon }), hasCounts: true);
        screen.DesignButton = page.SecondButton("Design", "Design something new");
        // Lies within the button's own node, so it moves and disappears together with the button.
        screen.DesignerComes = new Area(screen.DesignButton.Node, StyleSheet.Light).BusyBadge();
        screen.DesignerComes.Rect!.Pin(new(1, 0.5f), new(-StyleSheet.Touch / 2, 0));
        var body = page.Free("Body").Stretched();
        body.Rect.Fill();
        screen.Pieces = body.ItemGallery("Pieces");
        // The gallery has margins of its own.
        screen.Pieces.Node.Rect!.Fill(-StyleSheet.Margin, 0, -StyleSheet.Margin, -StyleSheet.BottomInset);

        screen._itemDetailView = ItemDetailView.Make(over, "Detail");
        screen._spinner = over.BusySpinner();
        screen.Options = over.OptionSheet("Options");
        screen.DeleteQuestion = over.Question("DeleteQuestion", "Delete this design?", "It leaves your closet. Looks that wear it keep it.", "Delete",
            tone: ButtonTone.Bad);
    }

    /// <summary>
    /// Without the parameter, or with an empty one, the answer is false and the behaviour isn't
    /// asked. Otherwise the data source decides whether the id names a piece.
    /// </summary>
    public override async Task<bool> OnProcessDeepLink(IReadOnlyDictionary<string, string> deepLinkParams) =>
        deepLinkParams.TryGetValue(AssetIdParam, out var id) && id.Length > 0 && await Logic.OpenItem(id);

    /// <summary>
    /// Takes a state and counts nothing. Copying and deleting may overlap, so the behaviour passes
    /// false only when none of them is awaited any more.
    /// </summary>
    public void LoadingActive(bool isActive) => _spinner.SetShown(isActive);

    /// <summary>On the button, as the middle of the screen has the pieces, or the picture that stands for none.</summary>
    public void ShowDesignerComes(bool isAwaited) => DesignerComes.IsActive = isAwaited;

    /// <summary>The closet, or else the editor.</summary>
    public void ScreenComponentsActive(bool isActive) => Browsing.IsActive = isActive;

    /// <summary>
    /// What the sheet allows depends on the piece that is open, so the buttons are brought up to
    /// date before it appears.
    /// </summary>
    public void ShowOptions(bool isShown)
    {
        Options.UpdateButtons();
        if (isShown) Options.Show();
        else Options._slidingPopupWidget.Hide();
    }

    protected override void OnScreenInitialized()
    {
        // The node is assigned within the call, so the graph and SelectCreationNode share one
        // object. The behaviour starts the editor with the graph and then goes to that very node.
        NavGraph = Contents.Graph("Closet", null, SelectCreationNode = WearableDesigner.MakeNode(Contents.New<MyClosetUgcRootCustomizationController>()));
        Filters.OnButtonClicked.Add(chip => Logic.Choose(chip.ToggleName));
        // A second press does nothing while something is being designed, as the behaviour returns
        // at once.
        DesignButton.onClick.Add(() => Logic.InitializeCustomization().Forget());
        _itemDetailView.BackButtonClicked += () => Logic.CloseItem();
        _itemDetailView.MultiOptionButtonClicked += () => Logic.OpenOptions();
        _itemDetailView.CreateLookClicked += () => Logic.CreateLookBehavior().Forget();
        Options.SetHeader("Options for your Item.", "");
        // The conditions are functions, as the open piece changes while the list stays. A design
        // by somebody else, with IsEditable false, can be deleted but neither edited nor
        // duplicated; a bought piece can only go into a look.
        Options.SetOptions(
        [
            new() { displayName = "Create Look with Item", onClick = () => Logic.CreateLookBehavior().Forget() },
            new() { displayName = "Edit", onClick = () => Logic.EditClosetItemBehaviour().Forget(), getOptionEnabled = () => Logic.CanEdit },
            new() { displayName = "Duplicate", onClick = () => Logic.DuplicateClosetItemBehavior().Forget(), getOptionEnabled = () => Logic.CanDuplicate },
            new()
            {
                displayName = "Delete", onClick = () => Logic.DeleteClosetItemBehaviour().Forget(), getOptionEnabled = () => Logic.CanDelete,
                riskOption = true,
            },
        ]);
    }
}
