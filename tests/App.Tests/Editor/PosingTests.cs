/*
 * Drives the look editor through its own cells and buttons and checks what becomes of the pose,
 * skin and clothes on stage, above all when files arrive late or not at all. The constructor shows
 * a look of a seed person and then starts the editor on the look graph, whose top places GoTo
 * finds by name. Open also waits until the cells there are ready. Tests hold files back with
 * HoldFiles, move on while a pick is pending, release the files with SetResult and wait for the
 * history or the pending picks before they compare.
 */
using Moxaris.App.Tests.Accounts;
using Moxaris.Components.Avatars;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.Customization.PluroEditor;
using Moxaris.Engine.Assets;
using Moxaris.Looks;
using Moxaris.Stage;

namespace Moxaris.App.Tests.Editor;

/// <summary>The main person of the seed poses in a new look.</summary>
public sealed class PosingTests : WholeAppTest
{
    private readonly LookOnStage look;
    private readonly EditorOnScreen editor;
    private readonly INavigationNode[] places;

    public PosingTests()
    {
        (look, editor) = (new(), new());
        // No AnimationId is given, so the look begins with an empty pose, to which the undo test
        // comes back.
        Run(look.ShowAsync(new(People.All[1].SerializeDefinition()) { SceneId = SceneController.DefaultSceneId }));
        var graph = LookEditor.MakeLookGraph();
        places = [.. graph.GetRootNode()!.Children];
        Run(editor.Customizer.StartCustomization(graph));
    }

    public override void Dispose()
    {
        // The editor is stopped first, while everything that the base class takes down still
        // stands.
        Run(editor.Customizer.StopCustomization());
        base.Dispose();
    }

    [Fact]
    public void Undo_takes_back_the_pose_alone_and_nobody_dances_or_is_looked_at_otherwise_where_skin_is_chosen()
    {
        Open("Skin");
        var (skin, view) = (Skin, look.View);
        PickAnother();
        Open("Pose");
        // The entries are evaluated from left to right: the empty pose at the start, then the
        // first and the second pick. With the skin before them, the history holds three steps.
        string[] poses = ["", PickAnother(), PickAnother()];
        Assert.True(look.IsPlaying);
        Press(bar => bar._undoButton);
        Assert.Equal((poses[1], true), (look.Set.Pose, look.IsPlaying));

        Open("Skin");
        // One pose was already undone above, so this undo leads to the empty pose, and the two
        // redos to the first and the second pick. In the skin place none of them may start the
        // dance or move the view.
        foreach (var (button, pose) in ((Func<Customization.Framework.Actions.ActionBar, Button>, string)[])
            [(bar => bar._undoButton, poses[0]), (bar => bar._redoButton, poses[1]), (bar => bar._redoButton, poses[2])])
        {
            Press(button);
            Assert.Equal((pose, false, view), (look.Set.Pose, look.IsPlaying, look.View));
        }
        // Only poses were undone, so the skin that was picked before them is still on.
        Assert.NotEqual(skin, Skin);
        Open("Pose");
        Assert.Equal((poses[2], true), (look.Set.Pose, look.IsPlaying));
        Assert.Equal([], Problems);
    }

    [Fact]
    public void A_pose_that_comes_only_after_people_went_on_is_taken_and_begins_when_they_are_back()
    {
        Open("Skin");
        var view = look.View;
        Open("Pose");
        var files = HoldFiles();
        editor.Cells.First(cell => cell._initializedView.IsActive)._button.onClick.Invoke();
        // GoTo does not wait for cells as Open does, so the place is left while the files of the
        // pose are still held.
        GoTo("Skin");
        Step(10);
        files.SetResult();
        Until(() => editor.Customizer.HasUndo());
        Assert.Equal((false, view), (look.IsPlaying, look.View));
        Open("Pose");
        Assert.True(look.IsPlaying);
        Assert.Equal([], Problems);
    }

    /// <summary>Noted or saved with clothes of the look before, it would lose its own.</summary>
    [Fact]
    public void A_draft_that_is_still_on_its_way_comes_as_it_is_also_when_people_go_on_and_press_it_again()
    {
        var (person, draft) = (People.All[0], MakeDraft());
        Open("Skin");
        Open("Drafts");
        // The drafts were opened before this, so their cells are ready and only what a press asks
        // for is held back.
        var files = HoldFiles();
        Press(draft.Id!);
        Step(10);
        // This is asked for while the draft is still on its way, and awaited only after the files
        // are released.
        var noted = SingleRealtimeLook.GetDefinition();
        GoTo("Skin");
        Open("Drafts");
        Press(draft.Id!);
        GoTo("Skin");
        files.SetResult();
        // The draft was pressed twice, so an entry in the history is not enough; the earlier picks
        // must be done too.
        Until(() => editor.Customizer.HasUndo() && CustomizationContext.Picks.Earlier.IsCompleted);
        // The definition asked for midway and the one at the end must both be the draft. Subset
        // takes the allowed set first, so the shown outfit may hold nothing that the draft's
        // person does not wear.
        foreach (var shown in (LookData[])[Run(noted), Run(SingleRealtimeLook.GetDefinition())])
        {
            Assert.Equal((draft.Id, "Groove"), (shown.Id, shown.AnimationId));
            Assert.Subset(person.GetOutfitAsHashSet(), AvatarExtensions.DeserializeDefinition(shown.AvatarDefinition).GetOutfitAsHashSet());
        }
    }

    [Fact]
    public void The_colors_mark_the_skin_of_a_draft_that_comes_only_when_people_are_there()
    {
        var (draft, skin) = (MakeDraft(), Skin);
        Open("Drafts");
        Press(draft.Id!);
        Open("Skin");
        Until(() => editor.Customizer.HasUndo());
        Step(2);
        Assert.NotEqual(skin, Skin);
        // A cell's node is named after the item it shows, here the id of the color. Single also
        // fails if a second color is still marked.
        Assert.Equal(Skin, Assert.Single(editor.Cells, cell => cell._selectedView.IsActive).Node.Name);
    }

    [Fact]
    public void Whoever_asks_for_the_rest_of_a_draft_keeps_the_pose_that_they_have_just_picked()
    {
        // Fetch is static, so it is kept here and put back once the draft was pressed without a
        // network.
        var (draft, fetch) = (MakeDraft(), AssetCatalogs.Fetch);
        // Both places are opened while files can still be fetched, so their cells are there when
        // fetching begins to fail.
        Open("Pose");
        Open("Drafts");
        AssetCatalogs.Fetch = _ => Task.FromException<byte[]>(new IOException("There is no network."));
        Press(draft.Id!);
        Run(editor.Picker.Answered);
        Assert.False(SingleRealtimeLook.RealtimeLookView!.IsWhole);
        AssetCatalogs.Fetch = fetch;
        Open("Pose");
        var (files, pose) = (HoldFiles(), editor.Cells.First(cell => cell._initializedView.IsActive).Node.Name);
        Press(pose);
        Open("Drafts");
        Press(draft.Id!);
        Step(10);
        files.SetResult();
        Until(() => CustomizationContext.Picks.Earlier.IsCompleted);
        Assert.Equal((pose, true, true), (look.Set.Pose, look.IsPlaying, SingleRealtimeLook.RealtimeLookView.IsWhole));
        // A single undo leads from the picked pose to the draft's own, so the second press on the
        // draft may not add a step after the pick.
        Press(bar => bar._undoButton);
        Assert.Equal("Groove", look.Set.Pose);
    }

    private string Skin => look.Avatar.Skin!.CurrentColor!.Id!;

    private static LookData MakeDraft() => Run(ServiceManager.Need<ILooksService>().CreateLookAsync(
        new(People.All[0].SerializeDefinition()) { SceneId = SceneController.DefaultSceneId, AnimationId = "Groove" }, (byte[]?)null, null));

    /// <summary>
    /// Waits for at least two ready cells, so that PickAnother finds one beside the marked one.
    /// </summary>
    private void Open(string name)
    {
        GoTo(name);
        Until(() => !editor.Picker.IsInitializingCount && editor.Cells.Count(cell => cell._initializedView.IsActive) > 1);
    }

    private void GoTo(string name) =>
        Run(editor.Customizer.GoToNodeAsync(places.First(place => place.Config!.BreadcrumbName == name), isGoingBack: false));

    /// <summary>
    /// Returns only when the picker has answered, so the pick has been dealt with. The name it
    /// gives back is compared with the look's pose.
    /// </summary>
    private string PickAnother()
    {
        var cell = editor.Cells.First(cell => cell._initializedView.IsActive && !cell._selectedView.IsActive);
        cell._button.onClick.Invoke();
        Run(editor.Picker.Answered);
        return cell.Node.Name;
    }

    /// <summary>
    /// Does not wait, so tests can go on while the pick is pending. It throws unless exactly one
    /// cell has the name.
    /// </summary>
    private void Press(string name) => editor.Cells.Single(cell => cell.Node.Name == name)._button.onClick.Invoke();

    /// <summary>
    /// After undo or redo the input group may be locked for a while, so this waits until the editor
    /// takes input again.
    /// </summary>
    private void Press(Func<Customization.Framework.Actions.ActionBar, Button> button)
    {
        editor.Press(button);
        Step();
        Until(() => editor.Customizer._inputGroup.IsInteractable);
    }
}
