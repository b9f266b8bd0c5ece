/*
 * Pages through a list of looks, one step at a time. The base class keeps the current index and a
 * chain of tasks: the public methods append a step to the chain through InTurn, and each step
 * calls Create, Change or Clean, which the derived classes fill in for a whole look or for the
 * avatar alone. After a step the Shown callback hears the look now on view, or null, so Shown and
 * Looks have to be set before the demo starts.
 */
using Moxaris.Components.DI;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Ui;
using Moxaris.Looks;
using Moxaris.Stage;
using Moxaris.UI;

namespace Moxaris.Gallery.Demos;

/// <summary>Pages through looks. What is asked for while something comes waits for it, so that no press is lost.</summary>
public abstract class FixedLooksDemo : DemoStep
{
    /// <summary>
    /// The end of the chain of steps. A new step waits for this task and then takes its place.
    /// </summary>
    private Task last = Task.CompletedTask;
    /// <summary>
    /// Survives Clean, so that a later start brings back the look that was there before.
    /// </summary>
    private int lookIndex;

    public IReadOnlyList<LookDefinitionSo> Looks { get; set; } = [];

    /// <summary>Hears which look is shown, or null for none.</summary>
    public Action<LookDefinitionSo?> Shown { get; set; } = null!;

    protected abstract bool IsShowing { get; }

    public void SelectNextLook() => InTurn(() => Select(lookIndex + 1));

    public void SelectPreviousLook() => InTurn(() => Select(lookIndex - 1));

    public void CleanController() => InTurn(() =>
    {
        Empty();
        return Task.CompletedTask;
    });

    /// <summary>Begins anew with the current look.</summary>
    public void InitializeController() => InTurn(Start);

    protected override Task ShowAsync()
    {
        Clock.TargetFrameRate = Clock.RefreshRate;
        // Becomes the head of the chain, so that presses during the first loading wait for it.
        return last = Start();
    }

    protected abstract Task Create(LookData look);

    protected abstract Task Change(LookData look);

    protected abstract void Clean();

    private void InTurn(Func<Task> step)
    {
        // The old end is passed as an argument before the field is overwritten, so Run waits for
        // the step before it and not for itself.
        last = Run(last);
        last.Forget();

        async Task Run(Task before)
        {
            await before.Settled();
            await step();
        }
    }

    private void Empty()
    {
        Clean();
        Shown(null);
    }

    private async Task Start()
    {
        // Clears first, so that starting while a look is there replaces it instead of adding a
        // second one.
        Empty();
        await Create(Looks[lookIndex].GetLook());
        Shown(Looks[lookIndex]);
    }

    /// <summary>
    /// The callers work out the index when their turn comes, so two quick presses on Next from
    /// index 0 lead to 1 and then 2.
    /// </summary>
    private async Task Select(int index)
    {
        // There is no wrapping round: with six looks, Next at index 5 asks for 6 and does nothing.
        // Nor does anything happen after Clean, until a start.
        if (!IsShowing || index < 0 || index >= Looks.Count) return;
        await Change(Looks[index].GetLook());
        // Moves only once the change is done, so a change that throws leaves the index at the look
        // before.
        lookIndex = index;
        Shown(Looks[index]);
    }
}

/// <summary>Shows the whole look, with its movement and scene.</summary>
public sealed class LookControllerDemo : FixedLooksDemo
{
    private ILookView? lookView;

    protected override bool IsShowing => lookView != null;

    protected override async Task Create(LookData look) => lookView = await LooksViewFactory.CreateRealtimeLook(look, ServiceManager.Need<LooksDependencies>());

    protected override Task Change(LookData look) => lookView!.SetDefinition(look);

    protected override void Clean()
    {
        lookView?.Clean();
        lookView = null;
    }
}

/// <summary>Shows only whoever is in the look. The camera follows them.</summary>
public sealed class AvatarControllerDemo : FixedLooksDemo
{
    private PlainPerformer? place;
    private IAvatarController? avatarController;

    public RectTransform EditingViewPort { get; set; } = null!;

    protected override bool IsShowing => avatarController != null;

    private static MoxariScreenSpaceCameraController Camera => ServiceManager.Need<MoxariScreenSpaceCameraController>();

    protected override async Task Create(LookData look)
    {
        // Made once and used again by later looks; Clean disposes of the avatar controller but
        // keeps the place.
        place ??= PlainPerformer.Make("Root", StyleSheet.Light.Raised);
        place.Node.IsActive = true;
        avatarController = await AvatarControllerFactory.CreateUnifiedMoxari(look.AvatarDefinition, place.Node);
        (Camera.AlwaysUpdate, Camera.Padding) = (true, new(0.05f));
        Camera.SetScreenSpaceTargetRect(EditingViewPort);
        Camera.SetTargetFocusableObject(avatarController.Focusable);
    }

    protected override Task Change(LookData look) => avatarController!.SetDefinition(look.AvatarDefinition);

    protected override void Clean()
    {
        avatarController?.Dispose();
        avatarController = null;
    }
}
