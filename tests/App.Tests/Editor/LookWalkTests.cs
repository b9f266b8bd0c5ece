using Moxaris.App.Tests.Accounts;
using Moxaris.Components.Avatars;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.Customization.PluroEditor;

namespace Moxaris.App.Tests.Editor;

/// <summary>Somebody changes an avatar. WALKS=100 ./test LookWalk does it so often, SEED=17 begins with that one.</summary>
public sealed class LookWalkTests : WholeAppTest
{
    private const int Steps = 60;

    private readonly EditorOnScreen editor;
    private readonly HashSet<string> mixed = [];
    private UnifiedMoxariController avatar = null!;
    private INavigationNode[] places = [], pages = [];

    public LookWalkTests() => editor = new();

    private Customizer Customizer => editor.Customizer;

    private (string Id, string Color) Skin => (avatar.Skin!.CurrentColor!.Id!, avatar.Skin.CurrentColor.Color.ToHex());

    private (string Id, string Color) Hair => (avatar.Materials!.TryGetEquippedAssetId("Hair", out var id) ? id! : "",
        avatar.TryGetSharedMaterial("Hair", out var hair) ? hair!.GetColor("_ColorBase").ToHex() : "");

    // What an open editor holds would be found in the middle of another test.
    public override void Dispose()
    {
        Run(Customizer.StopCustomization());
        base.Dispose();
    }

    [Fact]
    public void Whatever_changed_the_avatar_can_be_undone_and_the_lists_mark_what_it_wears()
    {
        Run(CustomizationContext.UpdateEquippedColorIds());
        var first = Setting.Read("SEED", 1);
        for (var seed = first; seed < first + Setting.Read("WALKS", 3); seed++) GoOn(seed);
        Assert.Equal([], Problems);
    }

    private void GoOn(int seed)
    {
        Open(People.All[1].SerializeDefinition());
        var walk = new Walk(seed, editor, () => $"{LookEditorTests.Describe(avatar)}\n{Skin}\n{Hair}", Until,
            avoids: cell => cell is GenericItemPickerCellView { _editableView.IsActive: true });
        for (var i = 0; i < Steps; i++)
        {
            switch (walk.Random.Next(100))
            {
                case < 25:
                    var page = pages[walk.Random.Next(pages.Length)];
                    walk.Do($"go to {page.Config!.BreadcrumbName}", () => GoTo(page));
                    break;
                case < 65: walk.PressSomething(); break;
                case < 70: walk.PressNone(); break;
                case < 74: walk.PullDrawer(); break;
                case < 86: walk.Undo(); break;
                case < 94: walk.Redo(); break;
                case < 96:
                    walk.BeginAnew("restart", () =>
                    {
                        Run(Customizer.StopCustomization());
                        Open(avatar.GetDefinition());
                    });
                    break;
                default: MixSomething(walk); break;
            }
        }
        walk.End();
        Run(Customizer.StopCustomization());
    }

    private void Open(string definition)
    {
        var before = avatar;
        avatar = Run(AvatarsFactory.CreateUnifiedMoxariAsync(definition))!;
        CustomizationContext.SetCustomizableAvatar(avatar, null);
        before?.Moxari.Dispose();
        var graph = LookEditor.MakeAvatarGraph();
        places = [.. graph.GetRootNode()!.Children.Where(place => place.Children.Count > 0)];
        pages = [.. Pages(graph.GetRootNode()!)];
        Run(Customizer.StartCustomization(graph));
        Step(30);
    }

    private static IEnumerable<INavigationNode> Pages(INavigationNode place) =>
        place.Children.SelectMany(child => child.Children.Count > 0 ? Pages(child) : [child]);

    private void GoTo(INavigationNode page)
    {
        Customizer.GoBack(9);
        Until(() => !Customizer.CanGoBack());
        // Going back leads to the place that the page is in.
        if (places.FirstOrDefault(place => place.Children.Contains(page)) is { } place)
        {
            Run(Customizer.GoToNodeAsync(place, isGoingBack: false));
            Until(() => place.Children.Contains(Customizer.CurrentNode!));
        }
        Run(Customizer.GoToNodeAsync(page, isGoingBack: false));
    }

    /// <summary>Once a colour is mixed it may be changed, which is no step: all that have it change.</summary>
    private void MixSomething(Walk walk)
    {
        var (name, color) = (walk.Random.Next(2) == 0 ? "Skin" : "Hairstyle", Color.FromRgb(walk.Random.Next(1 << 24)));
        var page = pages.First(page => page.Config!.BreadcrumbName == name);
        walk.Do($"go to {name}", () => GoTo(page));
        if (Worn().Id == "" || Worn().Color == "") return;
        if (mixed.Contains(Worn().Id)) walk.Change("mix anew", () => Mix(CustomColorViewState.Edit), () => $"{Worn()}");
        else walk.Do("mix", () => Mix(CustomColorViewState.CreateNew));
        mixed.Add(Worn().Id);

        (string Id, string Color) Worn() => name == "Skin" ? Skin : Hair;

        void Mix(CustomColorViewState state)
        {
            CustomizationContext.CurrentCustomColorViewState = state;
            Customizer.GoToCreateItemNode();
            CustomizeColorView? mixer = null;
            Until(() => (mixer = Customizer.Node.GetBelow<CustomizeColorView>()) != null);
            mixer!.hsvColorSpectrumPicker.Color = color;
            Step(3);
            // Until then another press would be the second of a double tap.
            for (var end = Clock.RealTime + 0.4f; Clock.RealTime < end;) Step(1);
            editor.Press(bar => bar._saveButton);
            Until(() => Customizer.CurrentNode == page);
        }
    }
}
