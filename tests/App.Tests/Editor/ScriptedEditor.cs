/*
 * Lets tests run a real Customizer without a drawn view and watch both sides of it. ScriptedEditor
 * puts the customizer on a canvas with a ScriptedView, which records the nodes and the undo state
 * it is given and answers transitions with plain waits. ScriptedStep is a controller whose answers
 * the test supplies; it fails at once if its calls come out of order. A visit runs through
 * TryToInitialize, StartCustomization, StopCustomization and Dispose, after which the same step
 * can be visited again.
 */
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.Navigation;

namespace Moxaris.App.Tests.Editor;

/// <summary>An editor whose view draws nothing and tells what it was asked for.</summary>
internal sealed class ScriptedEditor
{
    public ScriptedEditor()
    {
        var canvas = new Area(Canvas.Make("Editor").Node, StyleSheet.Light);
        // The view is made before the customizer, which needs it as a field.
        View = canvas.Node.Add<ScriptedView>(set => (set._actionBar, set._navBar) = (canvas.ActionBar(), canvas.EditorNavBar()));
        Customizer = canvas.Node.Add<Customizer>(set => (set._view, set._inputGroup) = (View, canvas.Node.Add<CanvasGroup>()));
    }

    public Customizer Customizer { get; }

    public ScriptedView View { get; }

    /// <summary>
    /// Is empty when there is no current node or when that node has no config.
    /// </summary>
    public string Place => Customizer.CurrentNode is { Config: { } config } ? config.CustomizerViewConfig.navBarButtonName : "";

    /// <summary>The way there, with the place itself.</summary>
    public string Way => string.Join(" > ", [.. Customizer.GetBreadCrumbs(), Place]);

    /// <summary>
    /// Invokes the click directly, without a pointer, and waits for nothing that follows from it.
    /// </summary>
    public void Press(Func<Customization.Framework.Actions.ActionBar, Button> button) => button(View.ActionBar).Clicked.Invoke();
}

internal sealed class ScriptedView : CustomizerViewBase
{
    /// <summary>
    /// Transitions take real time, so tests can act while one is still running.
    /// </summary>
    private const float TransitionTime = 0.25f;

    /// <summary>
    /// Is set from Initialize to Dispose and null otherwise, which is how both find out that they
    /// are called in turn.
    /// </summary>
    private Customizer? customizer;

    public INavigationNode? Resolved { get; private set; }

    public INavigationNode? Requested { get; private set; }

    public (bool Undo, bool Redo) History { get; private set; }

    public bool IsInitialized => customizer != null;

    public override void Initialize(Customizer customizer)
    {
        Assert.Null(this.customizer);
        this.customizer = customizer;
        ActionBar.Initialize();
    }

    public override Task AnimateOut(bool immediate, Color? backgroundColor) => immediate ? Task.CompletedTask : Waits.Seconds(TransitionTime);

    /// <summary>
    /// Takes the same time even when immediate is set, unlike AnimateOut.
    /// </summary>
    public override Task GetNodeTransitionAnimation(CustomizerViewFlags viewFlags, float customizationEditorHeight, bool navOptionsChanged,
        bool isGoingBack, bool immediate, Color? backgroundColor) => Waits.Seconds(TransitionTime);

    /// <summary>
    /// Needs Initialize before it, as it asks the customizer for the undo state, so History is up
    /// to date with each new node.
    /// </summary>
    public override void ConfigureView(INavigationNode resolvedNode, INavigationNode requestedNode)
    {
        (Resolved, Requested) = (resolvedNode, requestedNode);
        OnUndoRedo(customizer!.HasUndo(), customizer.HasRedo());
    }

    public override void OnUndoRedo(bool hasUndo, bool hasRedo) => History = (hasUndo, hasRedo);

    /// <summary>
    /// Forgets customizer and nodes, so that Initialize can follow again. History keeps its last
    /// value.
    /// </summary>
    public override void Dispose()
    {
        Assert.True(IsInitialized);
        (customizer, Resolved, Requested) = (null, null, null);
        ActionBar.Dispose();
    }
}

/// <summary>A step that sees to it that each of its visits goes in order.</summary>
internal sealed class ScriptedStep : CustomizationControllerBase
{
    /// <summary>
    /// Is empty outside a visit, then "i" while Accept runs, "a" once accepted, "s" when started
    /// and "t" when stopped.
    /// </summary>
    private string state = "";

    /// <summary>All that happened, a letter each: Initialised, started, stopped (<c>t</c>), disposed.</summary>
    public string Visits { get; private set; } = "";

    /// <summary>What it does before it lets anybody in.</summary>
    public Func<Task<bool>> Accept { get; set; } = () => Task.FromResult(true);

    public Action? Started { get; set; }

    /// <summary>Its answer to saving, creating, leaving and submitting. Without one it has no such action.</summary>
    public Func<Task<bool>>? Answer { get; set; }

    public int Asked { get; private set; }

    /// <summary>
    /// Is also true before the first visit and after a refused one.
    /// </summary>
    public bool IsOver => state.Length == 0;

    public Customizer? Customizer { get; private set; }

    /// <summary>
    /// Customizer is set before Accept runs, so Accept can use it. If Accept refuses or throws, the
    /// finally block empties the state, so the step can be tried again and Visits gains only "i". A
    /// refused step must not be disposed, as Dispose would fail on the empty state.
    /// </summary>
    public override async Task<bool> TryToInitialize(Customizer customizer)
    {
        Go("", "i");
        Customizer = customizer;
        var accepted = false;
        try
        {
            accepted = await Accept();
        }
        finally
        {
            Go("i", accepted ? "a" : "");
        }
        return accepted;
    }

    public override void StartCustomization()
    {
        Go("a", "s");
        // The state is already "s" here, so the callback may itself bring about the stop.
        Started?.Invoke();
    }

    public override void StopCustomization() => Go("s", "t");

    public override void Dispose()
    {
        // Given up before it was shown, it is disposed right away.
        if (state == "a") state = "t";
        // A whole visit adds "iastd" to Visits. One given up before its start adds "iad", since
        // the state was set without Go. Disposing a step that is still running fails here.
        Go("t", "");
        Visits += "d";
    }

    public override bool HasSaveAction() => Answer != null;

    public override bool HasCreateAction() => Answer != null;

    public override bool HasDiscardAction() => Answer != null;

    public override Task<bool> OnSaveAsync() => Ask();

    public override Task<bool> OnCreateAsync() => Ask();

    public override Task<bool> OnDiscardAsync() => Ask();

    public override Task<bool> OnSubmit() => Ask();

    /// <summary>
    /// Counts each request, also without an Answer, when it agrees with true.
    /// </summary>
    private Task<bool> Ask()
    {
        Asked++;
        return Answer?.Invoke() ?? Task.FromResult(true);
    }

    /// <summary>
    /// Fails before anything changes if the step is not in the expected state. An empty target ends
    /// the visit and adds no letter.
    /// </summary>
    private void Go(string from, string to)
    {
        Assert.Equal(from, state);
        state = to;
        Visits += to;
    }
}
