using Moxaris.App.Tests.Accounts;
using Moxaris.Components.Avatars;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.Customization.PluroEditor;
using Moxaris.Engine.Assets;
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
        Run(look.ShowAsync(new(People.All[1].SerializeDefinition()) { SceneId = SceneController.DefaultSceneId }));
        var graph = LookEditor.MakeLookGraph();
        places = [.. graph.GetRootNode()!.Children];
        Run(editor.Customizer.StartCustomization(graph));
    }

    public override void Dispose()
    {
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
        string[] poses = ["", PickAnother(), PickAnother()];
        Assert.True(look.IsPlaying);
        Press(bar => bar._undoButton);
        Assert.Equal((poses[1], true), (look.Set.Pose, look.IsPlaying));

        Open("Skin");
        foreach (var (button, pose) in ((Func<Customization.Framework.Actions.ActionBar, Button>, string)[])
            [(bar => bar._undoButton, poses[0]), (bar => bar._redoButton, poses[1]), (bar => bar._redoButton, poses[2])])
        {
            Press(button);
            Assert.Equal((pose, false, view), (look.Set.Pose, look.IsPlaying, look.View));
        }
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
        var (fetch, clip) = (AssetCatalogs.Fetch, new TaskCompletionSource());
        AssetCatalogs.Fetch = async path =>
        {
            await clip.Task;
            return await fetch(path);
        };
        editor.Cells.First(cell => cell._initializedView.IsActive)._button.onClick.Invoke();
        Run(editor.Customizer.GoToNodeAsync(places.First(place => place.Config!.BreadcrumbName == "Skin"), isGoingBack: false));
        Step(10);
        clip.SetResult();
        Until(() => editor.Customizer.HasUndo());
        AssetCatalogs.Fetch = fetch;
        Assert.Equal((false, view), (look.IsPlaying, look.View));
        Open("Pose");
        Assert.True(look.IsPlaying);
        Assert.Equal([], Problems);
    }

    private string Skin => look.Avatar.Skin!.CurrentColor!.Id!;

    private void Open(string name)
    {
        Run(editor.Customizer.GoToNodeAsync(places.First(place => place.Config!.BreadcrumbName == name), isGoingBack: false));
        Until(() => !editor.Picker.IsInitializingCount && editor.Cells.Count(cell => cell._initializedView.IsActive) > 2);
    }

    private string PickAnother()
    {
        var cell = editor.Cells.First(cell => cell._initializedView.IsActive && !cell._selectedView.IsActive);
        cell._button.onClick.Invoke();
        Run(editor.Picker.Answered);
        return cell.Node.Name;
    }

    private void Press(Func<Customization.Framework.Actions.ActionBar, Button> button)
    {
        editor.Press(button);
        Step();
        Until(() => editor.Customizer._inputGroup.IsInteractable);
    }
}
