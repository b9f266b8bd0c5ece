/*
 * Takes random walks through the whole look editor, each settled by its seed, and checks the stage
 * along the way. The one test makes a walk for each seed. GoOn opens the editor on a look, draws
 * weighted steps and hands them to Walk together with a text that describes the look and with
 * CheckStage, then closes the editor. Open has to come before any step, since it fills the places
 * that the steps choose their pages from. GoTo brings the editor to a page from wherever it is.
 */
using Moxaris.App.Tests.Accounts;
using Moxaris.Components.Avatars;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.Customization.PluroEditor;
using Moxaris.Looks;
using Moxaris.Stage;
using Moxaris.UI.Widgets;

namespace Moxaris.App.Tests.Editor;

/// <summary>Somebody makes a look. WALKS=100 ./test LookWalk does it so often, SEED=17 begins with that one.</summary>
public sealed class LookWalkTests : WholeAppTest
{
    /// <summary>
    /// Turns of one walk. A turn can be several steps: PickFigure goes to a page, chooses a body
    /// and presses something.
    /// </summary>
    private const int Steps = 60;

    private readonly LookOnStage look;
    private readonly EditorOnScreen editor;
    /// <summary>
    /// Ids of colours that MixSomething has mixed. GoOn doesn't clear it, so it holds for all walks
    /// of a run.
    /// </summary>
    private readonly HashSet<string> mixed = [];
    /// <summary>
    /// The graph's first level without the drafts. Open makes a new graph each time, so nodes from
    /// an earlier one must not be kept.
    /// </summary>
    private INavigationNode[] places = [];

    public LookWalkTests() => (look, editor) = (new(), new());

    private Customizer Customizer => editor.Customizer;

    private UnifiedMoxariController Avatar => look.Avatar;

    /// <summary>
    /// The colour is read beside the id, so that a colour that changes under the same id still
    /// reads differently.
    /// </summary>
    private (string Id, string Color) Skin => (Avatar.Skin!.CurrentColor!.Id!, Avatar.Skin.CurrentColor.Color.ToHex());

    /// <summary>Also while a mask hides it.</summary>
    private (string Id, string Color) Hair
    {
        get
        {
            // Without hair both parts are empty, which MixSomething takes as nothing to mix.
            if (!Avatar.Materials!.TryGetEquippedAsset("Hair", out var id, out var hair)) return ("", "");
            // The result is read before the asset is let go at the end of the using block.
            using (hair) return (id!, hair.Item!.Material!.GetColor("_ColorBase").ToHex());
        }
    }

    // What an open editor holds would be found in the middle of another test.
    public override void Dispose()
    {
        // A walk that ends well has stopped the editor already. This one counts when a check has
        // thrown halfway.
        Run(Customizer.StopCustomization());
        base.Dispose();
    }

    [Fact]
    public void Whatever_changed_the_look_can_be_undone_and_the_lists_mark_what_it_has()
    {
        Run(CustomizationContext.UpdateEquippedColorIds());
        var first = Setting.Read("SEED", 1);
        // With SEED=17 and WALKS=3 the seeds are 17, 18 and 19, without settings 1, 2 and 3.
        for (var seed = first; seed < first + Setting.Read("WALKS", 3); seed++) GoOn(seed);
        Assert.Equal([], Problems);
    }

    /// <summary>
    /// The seed also decides who is shown: 1 and 3 begin with the default avatar, 2 with one of the
    /// people.
    /// </summary>
    private void GoOn(int seed)
    {
        // Somebody who is somebody already, or everybody's first avatar.
        var avatar = seed % 2 == 0 ? People.All[1].SerializeDefinition() : AvatarCreatorUtil.DefaultAvatarDefinition;
        Open(new(avatar) { SceneId = SceneController.DefaultSceneId });
        // What was seen first in each state. Both are new for each walk, so walks aren't compared
        // with each other.
        var (views, outfits) = (new Dictionary<string, string>(), new Dictionary<string, string>());
        var walk = new Walk(seed, editor, () => $"{LookEditorTests.Describe(Avatar)}\n{Skin}\n{Hair}\n{look.Set}", Until, CheckStage,
            avoids: cell => cell is GenericItemPickerCellView { _editableView.IsActive: true });
        for (var i = 0; i < Steps; i++)
        {
            // The limits add up, so each case has the share between its limit and the one before:
            // 21 in 100 go to a page, 40 press something, 12 undo, 8 redo, and the last 4 mix a
            // colour. A roll of 64 still presses something, 65 presses none.
            switch (walk.Random.Next(100))
            {
                case < 21:
                    // The place is drawn first and then a page in it, so a page that is alone in
                    // its place comes up more often than one among many.
                    var there = Pages(places[walk.Random.Next(places.Length)]).ToArray();
                    var page = there[walk.Random.Next(there.Length)];
                    walk.Do($"go to {page.Config!.BreadcrumbName}", () => GoTo(page));
                    break;
                case < 25: PickFigure(walk); break;
                case < 65: walk.PressSomething(); break;
                case < 70: walk.PressNone(); break;
                case < 74: walk.PullDrawer(); break;
                case < 86: walk.Undo(); break;
                case < 94: walk.Redo(); break;
                case < 96:
                    walk.BeginAnew("restart", () =>
                    {
                        // The look is read after the editor has stopped, and Open then replaces
                        // the places too.
                        Run(Customizer.StopCustomization());
                        Open(Run(SingleRealtimeLook.GetDefinition()));
                    });
                    break;
                default: MixSomething(walk); break;
            }
        }
        walk.End();
        Run(Customizer.StopCustomization());

        // Movements play only where they are chosen, or what is around them. Elsewhere people see what they change.
        void CheckStage()
        {
            Assert.Equal(editor.Place is "Pose" or "Scene" && look.Set.Pose != "", look.IsPlaying);
            // Bags are seen from where they are carried, and whoever takes one off still sees that place.
            var bag = Avatar.Outfit!.WantedAssetIds.FirstOrDefault(id => id.StartsWith("bag", StringComparison.Ordinal));
            var place = $"{editor.Way} {look.IsPlaying} {bag}";
            // TryAdd is true on the first visit and notes the view. On later visits with the same
            // key it is false, and the view has to be the same again.
            if ((editor.Place != "Bags" || bag != null) && !views.TryAdd(place, look.View)) Assert.Equal(views[place], look.View);
            // What steps aside depends only on what is chosen there, and on what there is.
            var worn = $"{editor.Way} {Avatar.BodyVariation!.CurrentVariation} {string.Join(' ', Avatar.Outfit!.EquippedAssetIds.Order())}";
            // Sorted like the ids in the key, so the order in which things were put on makes no
            // difference.
            var seen = string.Join(' ', Avatar.Moxari.OutfitAssets.Select(piece => piece.Id).Order());
            if (!outfits.TryAdd(worn, seen)) Assert.Equal(outfits[worn], seen);
        }
    }

    private void Open(LookData shown)
    {
        // The avatar is on the stage and registered before the graph is made and the editor starts
        // on it.
        Run(look.ShowAsync(shown));
        var graph = LookEditor.MakeLookGraph();
        places = [.. graph.GetRootNode()!.Children.Where(place => place.Config!.BreadcrumbName != "Drafts")];
        Run(Customizer.StartCustomization(graph));
        Step(30);
    }

    /// <summary>
    /// Goes down to the nodes without children. A place that has none is its own only page.
    /// </summary>
    private static IEnumerable<INavigationNode> Pages(INavigationNode place) =>
        place.Children.Count > 0 ? place.Children.SelectMany(Pages) : [place];

    private void GoTo(INavigationNode page)
    {
        // More steps than the way is long: going back ends at the first place, and the next line
        // waits for that.
        Customizer.GoBack(9);
        Until(() => !Customizer.CanGoBack());
        // Going back leads to the place that the page is in.
        if (places.FirstOrDefault(place => place.Children.Contains(page)) is { } place)
        {
            // A place that is entered opens one of its pages, so the wait is for any of its
            // children. A page further down, or one that is itself a place, is gone to directly.
            Run(Customizer.GoToNodeAsync(place, isGoingBack: false));
            Until(() => place.Children.Contains(Customizer.CurrentNode!));
        }
        Run(Customizer.GoToNodeAsync(page, isGoingBack: false));
    }

    /// <summary>Of any body.</summary>
    private void PickFigure(Walk walk)
    {
        var page = places.SelectMany(Pages).First(page => page.Config!.BreadcrumbName == "Figures");
        walk.Do("go to Figures", () => GoTo(page));
        var bodies = Customizer.Node.GetBelow<MultiRadio>()!._buttons;
        var body = bodies[walk.Random.Next(bodies.Length)];
        walk.Do($"see {body.Node.Name}", () => body.onClick.Invoke());
        walk.PressSomething();
    }

    /// <summary>Once a colour is mixed it may be changed, which is no step: all that have it change.</summary>
    private void MixSomething(Walk walk)
    {
        var (name, color) = (walk.Random.Next(2) == 0 ? "Skin" : "Hairstyle", Color.FromRgb(walk.Random.Next(1 << 24)));
        var page = places.SelectMany(Pages).First(page => page.Config!.BreadcrumbName == name);
        walk.Do($"go to {name}", () => GoTo(page));
        // Read only now, when the page is open. Going there stays a step of the walk even if there
        // is nothing to mix.
        if (Worn().Id == "" || Worn().Color == "") return;
        if (mixed.Contains(Worn().Id)) walk.Change("mix anew", () => Mix(CustomColorViewState.Edit), () => $"{Worn()}");
        else walk.Do("mix", () => Mix(CustomColorViewState.CreateNew));
        // Worn reads the avatar again, so this is the id after mixing and not the one from before.
        mixed.Add(Worn().Id);

        (string Id, string Color) Worn() => name == "Skin" ? Skin : Hair;

        void Mix(CustomColorViewState state)
        {
            // Set first, so that it is there when the next call opens the mixer.
            CustomizationContext.CurrentCustomColorViewState = state;
            Customizer.GoToCreateItemNode();
            CustomizeColorView? mixer = null;
            // The condition also fills the variable, so the mixer is there once the wait is over.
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
