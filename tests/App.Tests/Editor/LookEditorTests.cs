using Moxaris.App.Tests.Accounts;
using Moxaris.Apps;
using Moxaris.Components.Avatars;
using Moxaris.Content;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.Customization.PluroEditor;
using Moxaris.Engine.Assets;

namespace Moxaris.App.Tests.Editor;

/// <summary>The main person of the seed changes an avatar in the whole editor, with all services that the app starts.</summary>
public sealed class LookEditorTests : SignedInTest
{
    private readonly EditorOnScreen editor;
    private readonly UnifiedMoxariController avatar;
    private readonly INavigationNode[] pages;

    public LookEditorTests() : base(ContentTree.Folder, "full")
    {
        ServiceManager.Dispose();
        AvatarResources.Register();
        Run(ServiceManager.InitializeAppAsync(AppServices.Installers, disableAutoResolve: true));
        Run(SignIn("+12025550100"));
        avatar = Run(AvatarsFactory.CreateUnifiedMoxariAsync(People.All[1].SerializeDefinition()))!;
        CustomizationContext.SetCustomizableAvatar(avatar, null);
        editor = new();
        var graph = LookEditor.MakeAvatarGraph();
        pages = [.. Pages(graph.GetRootNode()!)];
        Run(editor.Customizer.StartCustomization(graph));
        Step(30);
    }

    private ScrollingItemPicker Picker => editor.Customizer.View.PrimaryItemPicker;

    [Fact]
    public void Every_step_shows_what_is_worn_and_each_pick_can_be_undone_and_done_again()
    {
        var before = Describe();
        var picks = 0;
        foreach (var page in pages)
        {
            Open(page);
            PickAnother();
            picks++;
            Until(() => editor.Customizer.HasUndo() && !IsBusy());
            Assert.True(Picker.GetCurrentSelectedIndex() >= 0, $"{editor.Way} shows nothing as worn.");
        }
        var after = Describe();
        for (var i = 0; i < picks; i++) Run(Undo());
        Assert.Equal(before, Describe());
        Assert.False(editor.Customizer.HasUndo());
        for (var i = 0; i < picks; i++) Run(Redo());
        Assert.Equal(after, Describe());
        Assert.Equal([], Problems);
    }

    [Theory]
    [InlineData("Shirts")]
    [InlineData("Dresses")]
    [InlineData("Faces")]
    [InlineData("Freckles")]
    [InlineData("Skin")]
    public void Of_many_quick_picks_the_last_one_counts_and_who_leaves_has_picked_nothing(string name)
    {
        var before = Describe();
        var page = pages.First(page => page.Config!.BreadcrumbName == name);
        Open(page);
        var last = -1;
        for (var i = 0; i < 20; i++)
        {
            last = PickAnother();
            Step(i % 3);
        }
        Until(() => !IsBusy());
        Assert.Equal(last, Picker.GetCurrentSelectedIndex());
        Assert.NotEqual(before, Describe());

        PickAnother();
        Open(pages.First(other => other != page));
        Run(CustomizationContext.Picks.WithdrawAsync());
        // Some picks are so quick that they were done before the next one.
        while (editor.Customizer.HasUndo()) Run(Undo());
        Assert.Equal(before, Describe());
        Assert.Equal([], Problems);
    }

    [Fact]
    public void What_cannot_be_had_is_not_worn_and_the_user_is_told()
    {
        var before = Describe();
        Open(pages.First(page => page.Config!.BreadcrumbName == "Hats"));
        var fetch = AssetCatalogs.Fetch;
        AssetCatalogs.Fetch = _ => throw new IOException("no network");
        PickAnother();
        Until(() => !IsBusy());
        AssetCatalogs.Fetch = fetch;
        Assert.Equal((before, false, -1), (Describe(), editor.Customizer.HasUndo(), Picker.GetCurrentSelectedIndex()));
        Assert.Contains(editor.Customizer.Node.GetAllBelow<Engine.Text.Text>(), text => text.Content == "That didn't work. Please try again.");
    }

    private static IEnumerable<INavigationNode> Pages(INavigationNode place) =>
        place.Children.SelectMany(child => child.Children.Count > 0 ? Pages(child) : [child]);

    private void Open(INavigationNode page)
    {
        Run(editor.Customizer.GoToNodeAsync(page, isGoingBack: false));
        Until(() => !Picker.IsInitializingCount && editor.Cells.Any(cell => cell._initializedView.IsActive));
    }

    private int PickAnother()
    {
        var selected = Picker.GetCurrentSelectedIndex();
        Until(() => editor.Cells.Any(cell => cell._initializedView.IsActive && cell.Index != selected));
        var other = editor.Cells.First(cell => cell._initializedView.IsActive && cell.Index != selected);
        other._button.onClick.Invoke();
        return other.Index;
    }

    private bool IsBusy() => editor.Cells.Any(cell => cell._processingBadge.IsActive);

    private Task Undo() => Press(bar => bar._undoButton);

    private Task Redo() => Press(bar => bar._redoButton);

    private async Task Press(Func<Customization.Framework.Actions.ActionBar, Button> button)
    {
        editor.Press(button);
        await Waits.Until(() => editor.Customizer._inputGroup.IsInteractable);
    }

    /// <summary>The order in which things were put on makes no difference.</summary>
    private string Describe()
    {
        var definition = AvatarExtensions.DeserializeDefinition(avatar.GetDefinition());
        return string.Join('\n',
            [.. definition.Outfits!.SelectMany(outfit => outfit).Order(), .. definition.DNA!.Select(weight => $"{weight.Key} {weight.Value:F3}").Order(),
             definition.SkinMaterial, definition.HairMaterial, definition.EyeMaterial, definition.EyebrowMaterial, definition.FacialhairMaterial,
             .. definition.AvatarFeatures.Select(feature => $"{feature.Key} {feature.Value}").Order()]);
    }
}
