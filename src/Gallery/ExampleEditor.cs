/*
 * Describes the example editor as a graph of pages and supplies the steps behind them. A PickStep
 * feeds the shared picker from a Choice and turns each pick into a Change; a FigureStep shows a
 * slider of its own, moves the avatar while it is dragged and records one Change at the end.
 * ClosedStep refuses entry. Steps receive the Customizer in TryToInitialize, which therefore has
 * to run before their other methods use it.
 */
using System.Numerics;
using Moxaris.Components.Avatars;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;
using Moxaris.UI;
using Moxaris.UI.Gestures;
using static Moxaris.Customization.Framework.Navigation.Contents;

namespace Moxaris.Gallery;

/// <summary>What an editor consists of: a graph, which is its table of contents, and the steps in it.</summary>
public static class ExampleEditor
{
    /// <summary>
    /// The words given to Clothes and Makeup must be keys that ExampleWardrobe.LoadAsync has
    /// filled, or the lookup throws while the graph is made. Make-up is an editor within the
    /// editor, with Submit in its bar instead of Save and Exit. Skin reads the avatar's current
    /// colour right here, so the avatar has to be ready.
    /// </summary>
    public static NavigationGraph MakeGraph(ExampleWardrobe wardrobe) => Graph("Moxari", null,
        Place("Clothes", "apparel",
            Page("Tops", "apparel", new PickStep(wardrobe.Clothes("shirt")), PickStep.Height),
            Page("Trousers", "checkroom", new PickStep(wardrobe.Clothes("pants")), PickStep.Height),
            Page("Shoes", "steps", new PickStep(wardrobe.Clothes("shoes")), PickStep.Height)),
        Page("Skin", "palette", new PickStep(wardrobe.Skin()), PickStep.Height),
        Page("Figure", "accessibility_new", new FigureStep(wardrobe.Avatar), FigureStep.Height),
        Editor("Make-up", "lips", null,
            Page("Lips", "lips", new PickStep(wardrobe.Makeup("Lipstick")), PickStep.Height),
            Page("Eyes", "visibility", new PickStep(wardrobe.Makeup("Eyeshadow")), PickStep.Height),
            Page("Freckles", "grain", new PickStep(wardrobe.Makeup("Freckles")), PickStep.Height))
            .Offering(ActionBarFlags.Undo | ActionBarFlags.Redo | ActionBarFlags.Submit),
        Page("Party", "celebration", new ClosedStep()))
        .Offering(ActionBarFlags.Undo | ActionBarFlags.Redo | ActionBarFlags.Save | ActionBarFlags.Exit);
}

/// <summary>A step with a picker: it offers things, and puts on the one that is picked.</summary>
public sealed class PickStep(Choice choice) : CustomizationControllerBase, IItemPickerDataSource
{
    public const float Height = 128;

    private Customizer editor = null!;

    public override Task<bool> TryToInitialize(Customizer customizer)
    {
        editor = customizer;
        return Task.FromResult(true);
    }

    /// <summary>
    /// The step is itself the data source: the picker asks it for count, cells and selection, and
    /// reports clicks to it.
    /// </summary>
    public override void StartCustomization() => editor.View.PrimaryItemPicker.Show(this);

    public override void StopCustomization() => editor.View.PrimaryItemPicker.Hide();

    public override void Dispose() { }

    /// <summary>
    /// The selected index is worked out from what the avatar wears, which undo and redo change
    /// without a click in the picker.
    /// </summary>
    public override void OnUndoRedo() => editor.View.PrimaryItemPicker.RefreshSelection();

    public async Task<bool> OnItemClickedAsync(int index, ItemPickerCellView clickedCell, bool wasSelected, CancellationToken cancellationToken)
    {
        var picked = choice.Things[index].Id;
        // Remember runs now, before anything new is put on, so the way back leads to the state
        // before this pick. Wear runs only when the change is executed.
        var change = new Change(() => choice.Wear(picked), choice.Remember());
        await editor.DoAsync(change, cancellationToken);
        return true;
    }

    /// <summary>
    /// Naming the node after the thing's id lets a script tap it, as in "tap E6B594". The cast
    /// holds because GetCellTemplate hands out ExampleCell for every index.
    /// </summary>
    public Task<bool> InitializeCellViewAsync(ItemPickerCellView view, int index, bool isSelected, CancellationToken cancellationToken)
    {
        (view.Index, view.Node.Name) = (index, choice.Things[index].Id);
        ((ExampleCell)view).Show(choice.Things[index]);
        return Task.FromResult(true);
    }

    public void DisposeCellViewAsync(ItemPickerCellView view, int index) => view.Dispose();

    public Task<int> InitializeAndGetCountAsync() => Task.FromResult(choice.Things.Count);

    /// <summary>
    /// Gives -1 when nothing is worn or what is worn is not on offer.
    /// </summary>
    public int GetCurrentSelectedIndex() => choice.Things.FindIndex(thing => thing.Id == choice.Worn());

    public ItemPickerCellView GetCellTemplate(int index) => ExampleCell.Template.Root.Get<ItemPickerCellView>()!;

    public Vector2 GetCellSize(int index) => new(88, 96);

    public ItemPickerCtaConfig? GetCtaConfig() => null;

    public ItemPickerLayoutConfig? GetLayoutConfig() => null;
}

/// <summary>A step with a view of its own in the place of the picker.</summary>
public sealed class FigureStep(UnifiedMoxariController avatar) : CustomizationControllerBase
{
    public const float Height = 64;

    private const string Modifier = "HeadSize";

    /// <summary>
    /// The detector is added for the end of a drag, which Keep needs to hear about. The range from
    /// -1 to 1 has the unchanged figure in its middle.
    /// </summary>
    private static readonly Template sliderTemplate = new("FigureSlider", root =>
    {
        var area = new Area(root, StyleSheet.Light);
        area.Rect.Fill(StyleSheet.Margin * 2, 0, StyleSheet.Margin * 2);
        var slider = area.Slider("Slider");
        slider.Node.Rect!.Fill();
        slider.Node.Add<PointerEventDetector>();
        (slider.Min, slider.Max) = (-1, 1);
    });

    private Customizer editor = null!;
    private Slider slider = null!;
    /// <summary>
    /// The weight from before the current drag, or null while no change waits to be recorded.
    /// </summary>
    private float? before;

    private float Weight
    {
        // A modifier without a stored value counts as 0.
        get => avatar.BodyVariation!.GetMxSkelValues().GetValueOrDefault(Modifier);
        set => avatar.BodyVariation!.SetModifierWeight(Modifier, value);
    }

    public override Task<bool> TryToInitialize(Customizer customizer)
    {
        editor = customizer;
        // The view is shared under the key "figure", so a later call may find one that
        // StopCustomization has switched off. Without includeInactive its slider would be missed.
        slider = customizer.View.GetOrCreateViewInLayer<RectTransform>("figure", CustomizerViewLayer.CustomizationEditor, sliderTemplate)!.Node
            .GetBelow<Slider>(includeInactive: true)!;
        return Task.FromResult(true);
    }

    public override void StartCustomization()
    {
        slider.Node.IsActive = true;
        // Set silently and before Follow listens, so that showing the present weight does not
        // count as a change.
        slider.SetSilently(Weight);
        slider.Changed.Add(Follow);
        slider.Get<PointerEventDetector>()!.OnDragEnded = Keep;
    }

    public override void StopCustomization()
    {
        // Without this, each new start would add Follow once more.
        slider.Changed.RemoveAll();
        slider.Node.IsActive = false;
    }

    public override void Dispose() { }

    public override void OnUndoRedo() => slider.SetSilently(Weight);

    private void Follow(float weight)
    {
        // Only the first move of a drag stores the old weight, and it must do so before the next
        // line overwrites it. Dragging from 0 over 0.1 to 0.3 keeps 0, so undo goes back to 0 in
        // one step.
        before ??= Weight;
        Weight = weight;
        // Keys move it without a drag.
        if (!slider.IsPressed) Keep();
    }

    // The avatar has followed the finger already, so one drag is one change.
    private void Keep()
    {
        // A drag that ends without having moved the slider leaves nothing to record.
        if (before is not { } from) return;
        before = null;
        var to = Weight;
        // Registered rather than done, because the avatar has this weight already. Both weights
        // are held in locals, so later drags do not alter what this command restores.
        editor.RegisterCommand(new Change(() => Set(to), () => Set(from)), onMainStack: false);

        Task Set(float weight)
        {
            Weight = weight;
            return Task.CompletedTask;
        }
    }
}

/// <summary>A step that lets nobody in.</summary>
public sealed class ClosedStep : CustomizationControllerBase
{
    /// <summary>
    /// The false is what keeps people out; the methods below have nothing to start or stop.
    /// </summary>
    public override Task<bool> TryToInitialize(Customizer customizer) => Task.FromResult(false);

    public override void StartCustomization() { }

    public override void StopCustomization() { }

    public override void Dispose() { }
}

/// <summary>What a step did, so that it can be undone.</summary>
public sealed class Change(Func<Task> change, Func<Task> back) : ICommand
{
    /// <summary>
    /// The token is not passed on, so a change that has begun runs to its end.
    /// </summary>
    public Task ExecuteAsync(CancellationToken cancellationToken) => change();

    public Task UndoAsync(CancellationToken cancellationToken) => back();
}
