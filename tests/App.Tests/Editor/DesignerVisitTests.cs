using Moxaris.Api.Web;
using Moxaris.App.Tests.Accounts;
using Moxaris.Apps;
using Moxaris.Closet;
using Moxaris.Components.Avatars;
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.Content;
using Moxaris.Customization.Designer;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.Customization.PluroEditor;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Graphics;
using Moxaris.Thrifting;
using Moxaris.UI.Widgets;
using Moxaris.WardrobeAssets;
using Newtonsoft.Json;
using Document = Moxaris.CustomWearables.Model.Wearable;
using Region = Moxaris.CustomWearables.Model.Region;

namespace Moxaris.App.Tests.Editor;

/// <summary>The main person of the seed opens the designer from her shirts. Nothing that she designs is lost or doubled.</summary>
public sealed class DesignerVisitTests : SignedInTest
{
    private static readonly int rounds = Setting.Read("ROUNDS", 30);

    private readonly EditorOnScreen editor;
    private readonly UnifiedMoxariController avatar;
    private readonly string[] outfit, closet;

    public DesignerVisitTests() : base(ContentTree.Folder, "full")
    {
        ServiceManager.Dispose();
        AvatarResources.Register();
        Run(ServiceManager.InitializeAppAsync(AppServices.Installers, disableAutoResolve: true));
        Run(SignIn("+12025550100"));
        avatar = Run(AvatarsFactory.CreateUnifiedMoxariAsync(Run(ServiceManager.Get<IAvatarService>()!.GetAvatarDefinitionAsync())!.SerializeDefinition()))!;
        CustomizationContext.SetCustomizableAvatar(avatar, null);
        editor = new();
        (outfit, closet) = (Outfit(), Closet());
        Open();
    }

    private static CustomizableUgcWearable Design => CustomizationContext.CurrentCustomizableWearable;

    private FilteredGallery? Gallery => editor.Customizer.Node.GetBelow<FilteredGallery>(includeInactive: true);

    [Fact]
    public void What_is_saved_is_worn_lies_in_the_closet_once_and_can_be_taken_off_again()
    {
        var wheel = ServiceManager.Get<WardrobeAssetManager>()!;
        Run(wheel.LoadWardrobeAsync());
        Begin("shirt-0001");
        Assert.Equal("Areas", editor.Place);
        Recolor();
        for (var i = 0; i < 10; i++)
        {
            editor.Press(bar => bar._createButton);
            Step(i);
        }
        
        Until(() => editor.Place == "Shirts");
        var made = Assert.Single(Closet().Except(closet));
        Assert.Contains(made, Outfit());
        // Whoever changes it from the wheel begins with what was saved last.
        Assert.Contains(made, Run(wheel.GetAllWardrobeAssets()).Select(piece => piece.AssetName));
        editor.Press(bar => bar._undoButton);
        Until(() => Outfit().SequenceEqual(outfit));
        editor.Press(bar => bar._redoButton);
        Until(() => Outfit().Contains(made));
        Assert.Equal([], Problems);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_save_that_fails_anywhere_keeps_everything_and_the_next_one_works(bool isCarriedOut)
    {
        Begin("shirt-0001");
        var network = new Faults(Http.Handler, isCarriedOut);
        Http.Handler = network;
        for (network.Wanted = 1; ; network.Wanted++)
        {
            Recolor();
            var document = JsonConvert.SerializeObject(Design.Wearable);
            network.Count = 0;
            editor.Press(bar => bar._createButton);
            Step(3);
            Until(() => editor.Customizer.Node.GetBelow<SaveRestoreWidget>()?.Node.IsActiveInHierarchy != true);
            if (Design.Wearable == null) break;
            Assert.Equal(document, JsonConvert.SerializeObject(Design.Wearable));
        }
        Assert.True(network.Wanted > 1);
        Until(() => editor.Place == "Shirts");
        var made = Assert.Single(Closet().Except(closet));
        Assert.Contains(made, Outfit());
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void What_was_being_saved_when_the_program_ended_is_in_the_closet_once(int request)
    {
        Begin("shirt-0001");
        Recolor();
        var network = Http.Handler;
        var last = new Faults(network, isCarriedOut: true) { Wanted = request, IsLast = true };
        Http.Handler = last;
        editor.Press(bar => bar._createButton);
        Until(() => last.Count == request);
        Http.Handler = network;
        ServiceManager.Dispose();
        Run(ServiceManager.InitializeAppAsync(AppServices.Installers, disableAutoResolve: true));
        Run(SignIn("+12025550100"));
        Assert.Single(Closet().Except(closet));
        Assert.Single(Closet().Except(closet));
        // Whoever waits for an answer has long been gone, but here they would go on in the next test.
        last.End.SetResult();
        Until(() => editor.Customizer.Node.GetBelow<SaveRestoreWidget>()?.Node.IsActiveInHierarchy != true);
    }

    [Fact]
    public void Of_many_quick_picks_the_last_one_is_worn_marked_and_designed()
    {
        Until(() => Press("CreateNew"));
        Pick("shirt-0001");
        Until(() => Cells().Length == 8);
        var last = Cells()[0];
        for (var i = 0; i < 20; i++)
        {
            last = Cells()[i * 3 % 8];
            last._button.onClick.Invoke();
            Step(i % 3);
        }
        Until(() => Gallery!.AcceptButton.Interactable);
        Assert.Equal((last.Node.Name, last.Index), (Design.Wearable!.TemplateId, Gallery!._galleryItemPicker.GetCurrentSelectedIndex()));
        Assert.Equal([last.Node.Name], Outfit().Where(id => id.EndsWith("_template", StringComparison.Ordinal)));
        Assert.Equal([last.Index], Cells().Where(cell => cell._selectedView.IsActive).Select(cell => cell.Index));
        GoToStyle("shirt-0001");
        ShowPage(StyleCustomizationView.CustomizationOption.Color);
        var color = TapManyCells();
        Assert.Equal((color, color), (Design.GetCurrentStyle()!.Color.ToHex(), Cloth!.GetColor("_Area1Color").ToHex()));
        ShowPage(StyleCustomizationView.CustomizationOption.Pattern);
        var pattern = TapManyCells();
        Until(() => Cloth!.GetTexture("_Area1PatternTexture")?.Name == pattern);
        Assert.Equal(pattern, Design.GetCurrentPattern()!.TextureId);
        // As some kept styles are.
        Design.GetCurrentStyle()!.Pattern = null;
        editor.Customizer.Node.GetBelow<StyleCustomizationView>()!.RefreshData();
        Step(60);
        Assert.Equal([color], editor.Cells.Where(cell => cell._selectedView.IsActive).Select(cell => cell.Node.Name));
        Assert.Equal([], Problems);

        UgcTemplateItemPickerCellView[] Cells() => [.. Gallery!.Node.GetAllBelow<UgcTemplateItemPickerCellView>().Where(cell => cell._initializedView.IsActive).OrderBy(cell => cell.Index)];
    }

    [Fact]
    public void Whoever_leaves_while_it_is_saved_has_it_once_or_not_at_all()
    {
        var random = new Random(26);
        for (var visit = 0; visit < Math.Max(4, rounds / 10); visit++)
        {
            var (worn, owned) = (Outfit(), Closet());
            Begin("shirt-0001");
            Recolor();
            editor.Press(bar => bar._createButton);
            Step(random.Next(60));
            Run(editor.Customizer.StopCustomization());
            Open();
            // The next one begins before the last one is stored.
            Begin("shirt-0001");
            Until(() => editor.Customizer.Node.GetBelow<SaveRestoreWidget>()?.Node.IsActiveInHierarchy != true);
            Assert.NotNull(Design.Wearable);
            Run(editor.Customizer.StopCustomization());
            Open();
            var made = Closet().Except(owned).ToArray();
            Assert.True(made.Length < 2);
            Assert.Empty(Outfit().Except(worn).Except(made));
        }
        Assert.Equal([], Problems);
    }

    [Fact]
    public void The_wheel_has_what_is_taken_into_the_closet_until_it_is_given_back()
    {
        var design = ThriftedItemData.From(Run(ServiceManager.Get<IWearableService>()!.GetWearableByIdAsync(closet[0]))!, null);
        foreach (var isWanted in (bool[])[true, false, true])
        {
            Assert.True(Run(Thrifts.Set(design, isWanted, null)));
            Assert.Equal(isWanted, Run(ServiceManager.Get<WardrobeAssetManager>()!.GetAllWardrobeAssets()).Any(piece => piece.AssetName == closet[0]));
        }
    }

    [Fact]
    public void A_design_that_is_saved_without_the_libraries_stays_the_same()
    {
        Http.Handler = new NoNetwork(Http.Handler, address => address.AbsolutePath.Contains("/library/", StringComparison.Ordinal));
        var wearables = ServiceManager.Get<IWearableService>()!;
        var user = Run(Account.GetUserId());
        // Others' designs can't be changed.
        foreach (var id in closet.Where(id => Run(wearables.GetWearableByIdAsync(id))!.CreatedBy == user))
        {
            var stored = Read();
            Assert.True(Run(Design.OpenAsync(id, stored)));
            Assert.Equal(id, Run(Design.SaveWearableAsync()));
            wearables.ClearCache();
            foreach (var (before, after) in stored.Splits!.Zip(Read().Splits!)) Assert.Equal(before.Regions!.Take(after.Regions!.Count).Select(Look), after.Regions.Select(Look));

            Document Read() => JsonConvert.DeserializeObject<Document>(Run(wearables.GetWearableByIdAsync(id))!.WearableDefinition)!;
        }
        Assert.False(ServiceManager.Get<IStyleAssetsService>()!.MaterialIds.IsLoaded);

        static (string, string?, string) Look(Region region) => (region.Style!.Color.ToHex(), region.Style.SurfaceTextureId, region.Style.Pattern?.TextureId ?? "");
    }

    [Fact]
    public void Whoever_loses_the_network_goes_on_designing_with_everything()
    {
        Until(() => Press("CreateNew"));
        Run(ServiceManager.Get<DesignSupplies>()!.GatherAsync());
        Http.Handler = new NoNetwork(Http.Handler, _ => true);
        Pick("jacket-0001");
        Until(() => Gallery!.AcceptButton.Interactable);
        Accept();
        Until(() => editor.Place == "Dice");
        editor.Customizer.GoToEditItemNode();
        Choose("jacket-0001_s01e02");
        Until(() => Cloth != null);
        GoToStyle("jacket-0001_s01e02");
        ShowPage(StyleCustomizationView.CustomizationOption.Pattern);
        Choose("pattern-0001-daisies");
        Until(() => Cloth!.GetTexture("_Area1PatternTexture")?.Name == "pattern-0001-daisies");
        Assert.Equal("surface-0003-denim", Cloth!.GetTexture("_Area1Material")?.Name);
    }

    [Fact]
    public void A_design_begins_with_its_areas_whatever_was_chosen_for_the_last_one()
    {
        Begin("shirt-0001");
        editor.Buttons[^1].onClick.Invoke();
        Choose("decal-0002-palms");
        Run(editor.Customizer.StopCustomization());
        Open();
        Begin("shirt-0001");
        Assert.Equal("[Area 1] Area 2 Area 3 Place Image", editor.Bar);
        Assert.Null(CustomizationContext.CurrentSelectedImagePlacementAssetId);
    }

    [Fact]
    public void A_kept_style_that_is_deleted_while_it_is_tried_leaves_the_design_as_it_was()
    {
        var styles = ServiceManager.Get<IDataRepository<Style>>()!;
        Run(styles.DeleteAllAsync());
        Run(styles.CreateAsync(new() { Color = Color.FromRgb(0xFF8800) }));
        Begin("shirt-0001");
        var before = Design.GetCurrentStyle()!.Id;
        editor.Customizer.Node.GetAllBelow<MoxarisButton>().First(button => button.Node.Name == "RegionOptions").onClick.Invoke();
        editor.Customizer.Node.GetAllBelow<MultiOptionButton>().First(option => option.text.Content == "Apply Saved Style").button.Clicked.Invoke();
        var gallery = editor.Customizer.Node.GetBelow<StylesGallery>()!;
        Until(() => Design.GetCurrentStyle()!.Id != before);
        gallery._deleteButton.onClick.Invoke();
        gallery.deleteConfirmationPopup.OkButton!.onClick.Invoke();
        Until(() => !gallery._deleteButton.Interactable);
        gallery._submitButton.onClick.Invoke();
        Assert.Equal(before, Design.GetCurrentStyle()!.Id);
    }

    [Fact]
    public void Whoever_leaves_at_any_moment_stands_there_as_before()
    {
        var random = new Random(26);
        Dictionary<Type, int>? held = null;
        for (var visit = 0; visit < rounds; visit++)
        {
            var way = random.Next(4);
            Run(Until(() => Press("CreateNew")));
            if (way > 0) Pick(random.Next(3) == 0 ? "jacket-0001" : "shirt-0001");
            Step(random.Next(40));
            if (way > 1) Accept();
            Step(random.Next(40));
            if (way == 3) editor.Press(bar => bar._exitButton);
            Step(random.Next(20));
            Run(editor.Customizer.StopCustomization());
            Assert.Equal(outfit, Outfit());
            Assert.Null(Design.Wearable);
            Open();
            // By then each step has been seen once, and what they keep for the next time is there.
            if (visit != 14) continue;
            Run(ServiceManager.Get<DesignSupplies>()!.GatherAsync());
            held = LiveHandles.ByType.ToDictionary();
        }
        Assert.Equal(closet, Closet());
        Until(() => held!.All(kind => LiveHandles.ByType.GetValueOrDefault(kind.Key) <= kind.Value));
        Assert.Equal([], Problems);

        static Task Until(Func<bool> condition) => Waits.Until(condition);
    }

    private static string[] Closet() => [.. Run(ServiceManager.Get<IWearableService>()!.GetAllOwnedWearableIds()).Order()];

    private string[] Outfit() => [.. avatar.Outfit!.EquippedAssetIds.Order()];

    private void Open()
    {
        Run(editor.Customizer.StartCustomization(LookEditor.MakeAvatarGraph()));
        Step(10);
        Run(editor.Customizer.GoToNodeAsync(editor.Customizer.CurrentNode!.Children[0], isGoingBack: false));
        Run(editor.Customizer.GoToNodeAsync(editor.Customizer.CurrentNode!.Children.First(page => page.Config!.BreadcrumbName == "Shirts"), isGoingBack: false));
        Step(30);
    }

    private void Begin(string template)
    {
        Until(() => Press("CreateNew"));
        Pick(template);
        Until(() => Gallery!.AcceptButton.Interactable);
        Accept();
        Until(() => editor.Customizer.CurrentNode?.Config?.BreadcrumbName != "Shirts");
        Step(30);
    }

    private bool Press(string name)
    {
        var button = editor.Customizer.View.PrimaryItemPicker.Node.GetAllBelow<MoxarisButton>().FirstOrDefault(shown => shown.Node.Name == name);
        button?.onClick.Invoke();
        return button != null;
    }

    private void Pick(string template)
    {
        ItemPickerCellView? cell = null;
        Until(() => Gallery != null);
        Gallery!.Node.GetAllBelow<Chip>().First(chip => chip.Label == "All").Get<Button>()!.Clicked.Invoke();
        Until(() => (cell = Gallery?.Node.GetAllBelow<UgcTemplateItemPickerCellView>().FirstOrDefault(shown => shown._initializedView.IsActive && shown.Node.Name.StartsWith(template, StringComparison.Ordinal))) != null);
        cell!._button.onClick.Invoke();
    }

    private void Accept()
    {
        if (Gallery!.AcceptButton.Interactable) Gallery.AcceptButton.onClick.Invoke();
    }

    /// <summary>The live cloth of the first piece, once it is worn.</summary>
    private Material? Cloth => avatar.Moxari.Renderer!.SharedMaterials.FirstOrDefault(material => material!.Name == Design.Wearable!.Splits![0].ElementId);

    private void Choose(string cell)
    {
        Until(() => editor.Cells.Any(shown => shown._initializedView.IsActive && shown.Node.Name == cell));
        editor.Cells.First(shown => shown.Node.Name == cell)._button.onClick.Invoke();
        Step(10);
    }

    /// <summary>From the step in which the piece is chosen, or from the gallery.</summary>
    private void GoToStyle(string piece)
    {
        if (editor.Place == "Pieces") Choose(piece);
        else Accept();
        Until(() => editor.Place == "Areas");
        Choose("surface-0003-denim");
        Choose("surface-0003-denim");
        Until(() => editor.Place == "Style");
    }

    private void ShowPage(StyleCustomizationView.CustomizationOption page)
    {
        editor.Customizer.Node.GetBelow<ToggleWithAnimation>()!.SelectOption((int)page, notifyOptionSelected: true, animatedTransition: false);
        Step(30);
    }

    /// <returns>The last one, which is marked.</returns>
    private string TapManyCells()
    {
        Until(() => editor.Cells.Count(cell => cell._initializedView.IsActive) > 4);
        var names = editor.Cells.Where(cell => cell is { Index: > 0, _initializedView.IsActive: true }).Take(4).Select(cell => cell.Node.Name).ToArray();
        var last = "";
        for (var i = 0; i < 20; i++)
        {
            last = names[i * 3 % names.Length];
            editor.Cells.First(cell => cell.Node.Name == last)._button.onClick.Invoke();
            Step(i % 3);
        }
        Step(60);
        Assert.Equal([last], editor.Cells.Where(cell => cell._selectedView.IsActive).Select(cell => cell.Node.Name));
        return last;
    }

    private static void Recolor()
    {
        Design.GetCurrentStyle()!.Color = Color.FromRgb(Random.Shared.Next(1 << 24));
        Design.GetCurrentSplit()!.UseDefaultColors = false;
        Design.NotifyWearableUpdate();
        Step(5);
    }

    private sealed class NoNetwork(HttpMessageHandler network, Func<Uri, bool> isCutOff) : DelegatingHandler(network)
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken) =>
            isCutOff(request.RequestUri!) ? throw new HttpRequestException("no network") : base.SendAsync(request, cancellationToken);
    }

    /// <summary>One of the requests that store something gets no answer.</summary>
    private sealed class Faults(HttpMessageHandler network, bool isCarriedOut) : DelegatingHandler(network)
    {
        public int Wanted { get; set; }

        public int Count { get; set; }

        /// <summary>Nobody is there any more to get the answer.</summary>
        public bool IsLast { get; init; }

        public TaskCompletionSource End { get; } = new();

        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
        {
            var isSpoilt = request.Method != HttpMethod.Get && request.RequestUri!.AbsolutePath is var path && (path.Contains("wearable") || path.Contains("closet")) && ++Count == Wanted;
            if (isSpoilt && !isCarriedOut) throw new HttpRequestException("no network");
            var response = await base.SendAsync(request, cancellationToken);
            if (isSpoilt && IsLast) await End.Task;
            return isSpoilt ? throw new HttpRequestException("no answer") : response;
        }
    }
}
