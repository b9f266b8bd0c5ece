using Moxaris.App.Tests.Avatar;
using Moxaris.App.Tests.Ui.Collections;
using Moxaris.Components.Avatars;
using Moxaris.Engine.Input;
using Moxaris.Models;
using Moxaris.OwnAvatar;
using Moxaris.Screens;
using Moxaris.Stage;
using Moxaris.UI.Scroller;
using Moxaris.UI.ViewableCollections;
using Moxaris.UI.WheelPanelComponents;
using Moxaris.UI.Widgets;

namespace Moxaris.App.Tests.Editor;

public sealed class WheelTests : AppTest
{
    private readonly WheelPanel wheel;
    private readonly PooledItemViewFactory<int> cells;

    public WheelTests()
    {
        wheel = new Area(Canvas.Make("Canvas").Node, StyleSheet.Light).Wheel("Wheel", null).Get<WheelPanel>()!;
        cells = new(Numbers.Template());
    }

    private string Headers => string.Join(' ', wheel.HeadersView.Renderer!.RenderedItemViews.OfType<CategoryView>().Select(header => header.Text.Content));

    private string? Selected => wheel.HeadersView.Renderer!.RenderedItemViews.OfType<CategoryView>().SingleOrDefault(header => header.Selected)?.Text.Content;

    private CollectionView List => wheel.ItemsView.ActiveView!;

    [Fact]
    public void Pulled_up_and_down_its_headers_change_once_and_the_items_are_whole()
    {
        wheel.LoadCategories([Category("Avatar", Of("Eyes", 30), Of("Nose", 3)), Category("Tops", Of("Shirt", 7))]);
        Step();
        var seen = Move(WheelPanel.State.Carousel);
        Assert.Equal(["Avatar Tops", "Eyes Nose"], seen);
        List.AssertWhole();
        Assert.Equal(["Eyes Nose"], Move(WheelPanel.State.Grid));
        List.AssertWhole();
        Assert.InRange(List.Items().Length, 12, 18);
        Move(WheelPanel.State.FullScreenGrid);
        Assert.InRange(List.Items().Length, 24, 30);
        Assert.Equal(["Eyes Nose", "Avatar Tops"], Move(WheelPanel.State.Categories));
        Assert.Null(wheel.ItemsView.Collection);
    }

    [Fact]
    public void It_takes_no_presses_above_its_edge()
    {
        wheel.LoadCategories([Category("Tops", Of("Shirt", 7))]);
        foreach (var state in (WheelPanel.State[])[WheelPanel.State.Categories, WheelPanel.State.Carousel, WheelPanel.State.Grid, WheelPanel.State.Carousel])
        {
            wheel.SetPanelState(state, smoothTransition: false);
            Step(2);
            Assert.Equal((false, true), (IsHit(10), IsHit(-10)));
        }

        bool IsHit(float above) => Pointers.HitTest(wheel.Node.ToWorldPoint(new(0, wheel.Panel.Size + above, 0)).Xy()) != null;
    }

    [Fact]
    public void Another_header_shows_its_own_items_also_while_the_others_fly_to_the_grid()
    {
        wheel.LoadCategories([Category("Avatar", Of("Eyes", 30), Of("Nose", 3))]);
        Move(WheelPanel.State.Carousel);
        wheel.SetPanelState(WheelPanel.State.Grid, smoothTransition: true);
        Step(4);
        wheel.Headers.Select(1, notify: true);
        Until(() => !wheel.Panel.IsTransitioning && wheel.CurrentSubcategory!.Name == "Nose");
        Step();
        Assert.Equal(("Nose", 3), (Selected, wheel.ItemsView.Collection!.Count));
        Assert.Equal([0, 1, 2], List.Items());
        // It is remembered while another category is shown.
        Move(WheelPanel.State.Categories);
        Move(WheelPanel.State.Carousel);
        Assert.Equal("Nose", Selected);
        Assert.DoesNotContain(Problems, problem => !problem.StartsWith("Warning", StringComparison.Ordinal));
    }

    [Fact]
    public void The_buttons_for_designs_cover_no_clothes()
    {
        var screen = new Area(Canvas.Make("Screen").Node, StyleSheet.Light);
        var clothes = screen.Wheel("Clothes", null);
        screen.DesignButtons(clothes, [], screen.SavingPanel("Saving"));
        var cell = Numbers.Template(CellTemplates.Size, CellTemplates.Size);
        var shirts = new ViewableCollection<int>(new PooledItemViewFactory<int>(cell), Enumerable.Range(0, 7));
        clothes.wheelPanel!.LoadCategories([Category("Tops", new AssetsWheelSubcategory<int>(new() { Name = "Shirt" }, shirts))]);
        clothes.wheelPanel.SetPanelState(WheelPanel.State.Carousel, smoothTransition: false);
        var design = clothes.Node.Get<WearableEditForWheelPanel>()!;
        foreach (var shown in (Node[])[design.buttons, design.editButton.Node, design.createButton.Node]) shown.IsActive = true;
        Step(10);
        var (edit, create) = (PlaceOf(design.editButton), PlaceOf(design.createButton));
        Assert.True(edit.Max.X < create.Min.X);
        Rect[] near = [.. clothes.wheelPanel.ItemsView.ActiveView!.Renderer!.RenderedItemViews.Select(shirt => PlaceOf(shirt!))
            .Where(place => place.Min.X < create.Max.X)];
        Assert.Equal(2, near.Length);
        Assert.All(near, place => Assert.True(place.Min.Y > create.Max.Y));

        Rect PlaceOf(Component part) => part.Node.Rect!.TransformBoundsTo(clothes.Node.Rect!);
    }

    [Fact]
    public void A_tapped_category_is_reached_past_others_and_opens_even_while_it_is_on_its_way()
    {
        wheel.LoadCategories(((string[])["Avatar", "Tops", "Bottoms", "Shoes"]).Select(name => Category(name, Of(name + " items", 3))));
        Step();
        wheel.Headers.Select(2, notify: true);
        Until(() => wheel.CurrentCategory!.Name == "Bottoms");
        wheel.Headers.Select(0, notify: true);
        Until(() => Selected == "Avatar");
        Move(WheelPanel.State.Carousel);
        Assert.Equal("Avatar items", Selected);
    }

    [Fact]
    public void What_could_not_be_loaded_is_asked_for_again_when_it_is_next_shown()
    {
        var asked = 0;
        var items = new AssetsWheelSubcategory<int>(new() { Name = "FacialHair" }, new ViewableCollection<int>(cells),
            _ => ++asked == 1 ? Task.FromException<IEnumerable<int>>(new HttpRequestException("Silence.")) : Task.FromResult(Enumerable.Range(0, 5)));
        Assert.Empty(items.Assets);
        Assert.Equal((5, 2), (items.Assets.Count, asked));
        Assert.Equal((5, 2, "Facial Hair"), (items.Assets.Count, asked, items.Name));
    }

    [Fact]
    public void Items_that_go_by_something_are_others_once_that_has_changed()
    {
        var face = "round";
        var items = new AssetsWheelSubcategory<int>(new() { Name = "Eyes" }, new ViewableCollection<int>(cells),
            _ => Task.FromResult<IEnumerable<int>>(face == "round" ? [1, 2] : [3])) { LoadedFor = () => face };
        Assert.Equal([1, 2], items.Assets);
        face = "long";
        Assert.Equal([3], items.Assets);
    }

    private static WheelCategory Category(string name, params IWheelSubcategory[] subcategories) => new() { Name = name, Subcategories = subcategories };

    private AssetsWheelSubcategory<int> Of(string name, int count) =>
        new(new() { Name = name }, new ViewableCollection<int>(cells, Enumerable.Range(0, count)));

    /// <summary>All rows of headers that are seen on the way.</summary>
    private List<string> Move(WheelPanel.State state)
    {
        var seen = new List<string> { Headers };
        wheel.SetPanelState(state, smoothTransition: true);
        Until(() =>
        {
            if (Headers != seen[^1]) seen.Add(Headers);
            return !wheel.Panel.IsTransitioning;
        });
        Assert.Equal(state, wheel.PanelState);
        return seen;
    }
}

public sealed class EquippableViewTests : ContentTest
{
    private readonly Trial cell;

    public EquippableViewTests()
    {
        LookStage.Make(Color.Black);
        IUserUnifiedMoxari user = ServiceManager.Make<UserUnifiedMoxari>(new Stored());
        ServiceManager.RegisterSelf(user);
        Run(user.LoadAsync(false));
        cell = Trial.Make();
    }

    [Fact]
    public void A_failed_tap_leaves_no_mark_and_can_be_done_again()
    {
        var failures = 0;
        cell.Failed += () => failures++;
        cell.Bind(1, 0);
        cell.Button.Clicked.Invoke();
        Assert.True(cell.LoadingImage.IsActive && !cell.Button.Interactable);
        cell.Taps[0].SetException(new HttpRequestException("Silence."));
        Until(() => failures == 1);
        Step();
        Assert.True(!cell.LoadingImage.IsActive && cell.Button.Interactable);
    }

    [Fact]
    public void What_cannot_be_had_fails()
    {
        var failures = 0;
        var lips = new Area(Canvas.Make("Canvas").Node, StyleSheet.Light).PictureCell<MakeupPresetView, MakeupTemplate>("Cell", "lips");
        lips.Failed += () => failures++;
        lips.Bind(new() { Name = "gone" }, 0);
        lips.Button.Clicked.Invoke();
        Until(() => failures == 1);
    }

    [Fact]
    public void A_tap_ends_only_for_the_item_that_was_tapped()
    {
        cell.Bind(1, 0);
        cell.Button.Clicked.Invoke();
        cell.Bind(2, 1);
        Assert.True(!cell.LoadingImage.IsActive && cell.Button.Interactable);
        cell.Button.Clicked.Invoke();
        cell.Taps[0].SetResult();
        Step(3);
        Assert.True(cell.LoadingImage.IsActive && !cell.Button.Interactable);
        cell.Taps[1].SetResult();
        Until(() => cell.Button.Interactable);
        Assert.False(cell.LoadingImage.IsActive);
    }

    [Fact]
    public void Whoever_has_gone_on_hears_of_a_failure()
    {
        var failures = 0;
        void Count() => failures++;
        cell.Failed += Count;
        cell.Bind(1, 0);
        cell.Button.Clicked.Invoke();
        cell.Failed -= Count;
        cell.Unbind();
        cell.Taps[0].SetException(new HttpRequestException("Silence."));
        Until(() => failures == 1);
    }

    [Fact]
    public void Clothes_step_aside_only_while_the_kind_below_them_is_open()
    {
        var avatar = ServiceManager.Need<IUserUnifiedMoxari>().Controller!;
        var clothes = new Area(Canvas.Make("Screen").Node, StyleSheet.Light).Wheel("Clothes", null);
        var shirts = new AssetsWheelSubcategory<int>(new() { Name = "Shirts", WardrobeSubcategory = WardrobeSubcategory.shirt },
            new ViewableCollection<int>(new PooledItemViewFactory<int>(Numbers.Template()), [1]));
        clothes.wheelPanel!.LoadCategories([new() { Name = "Tops", Subcategories = [shirts] }]);
        foreach (var state in (WheelPanel.State[])[WheelPanel.State.Carousel, WheelPanel.State.Categories])
        {
            clothes.wheelPanel.SetPanelState(state, smoothTransition: false);
            // People have looked at the whole avatar for a moment.
            clothes.Dress();
            clothes.Focus();
            Assert.Equal(state == WheelPanel.State.Carousel, avatar.IsRevealing);
        }
    }

    private sealed class Trial : EquippableView<int>
    {
        public List<TaskCompletionSource> Taps { get; } = [];

        public override string? AssetName => $"{Item}";

        public static Trial Make()
        {
            var area = new Area(Canvas.Make("Canvas").Node, StyleSheet.Light).Free("Cell");
            Image Picture(string name) => area.Free(name).Node.Add<Image>();
            return area.Node.Add<Trial>(set =>
            {
                (set.ItemImage, set.PlaceholderImage) = (Picture("Item"), Picture("Placeholder"));
                (set.EquippedImage, set.LoadingImage, set.Container) = (new("Worn", area.Node), new("Loading", area.Node), new("Content", area.Node));
                set.Button = area.Node.Add<Button>();
            });
        }

        public override void Bind(int item, int viewIndex)
        {
            base.Bind(item, viewIndex);
            RefreshView();
        }

        protected override Task EquipItem(UnifiedMoxariController avatar)
        {
            Taps.Add(new());
            return Taps[^1].Task;
        }
    }

    private sealed class Stored : IAvatarService
    {
        public Task CreateAvatarAsync(AvatarDefinition avatarDefinition) => Task.CompletedTask;

        public Task<AvatarDefinition?> GetAvatarDefinitionAsync() => Task.FromResult<AvatarDefinition?>(People.All[2]);

        public Task UpdateAvatarAsync(AvatarDefinition avatarDefinition) => Task.CompletedTask;
    }
}
