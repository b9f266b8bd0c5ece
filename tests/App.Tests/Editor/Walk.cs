using Moxaris.Components.Avatars;
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.Actions;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Customization.PluroEditor;
using Moxaris.UI.Widgets;

namespace Moxaris.App.Tests.Editor;

/// <summary>
/// Somebody in an editor does what comes to their mind, always the same for one seed. What changed something can be undone, and nothing else; and
/// what the lists mark depends only on what there is then.
/// </summary>
/// <param name="now">All that the editor changes.</param>
/// <param name="check">What else is so after each step.</param>
/// <param name="avoids">Leads to another editor.</param>
internal sealed class Walk(int seed, EditorOnScreen editor, Func<string> now, Action<Func<bool>> until,
    Action? check = null, Func<ItemPickerCellView, bool>? avoids = null)
{
    private readonly List<string> moments = [now()], doings = [];
    private readonly Dictionary<(string Way, int List, string Moment), string> marks = [];
    private int at;
    private (string[] Moments, int At) before;

    public Random Random { get; } = new(seed);

    private CustomizerDrawerView View => (CustomizerDrawerView)editor.Customizer.View;

    /// <summary>Those that take presses now.</summary>
    private ScrollingItemPicker[] Lists =>
        [.. ((ScrollingItemPicker[])[View._galleryItemPicker.IsShowing ? View._galleryItemPicker : View.PrimaryItemPicker, View.SecondaryItemPicker])
            .Where(list => list is { IsShowing: true, Source: not null } && list.Node.IsActiveInHierarchy
                && (View._panel.State < 4 || list != View.SecondaryItemPicker))];

    public static CTAButtonConfig? NoneOf(ScrollingItemPicker list) => list.Node.GetBelow<NoneOrNewCTAController>() is { } buttons
        ? new[] { buttons._NoneOrNewCTAConfig.NoneButton, buttons._singleNoneCTAConfig }.FirstOrDefault(none => none.ButtonObject.IsActiveInHierarchy) : null;

    public void Do(string name, Action action) => Try(name, () =>
    {
        action();
        Settle();
        if (now() is var present && present != moments[at])
        {
            moments.RemoveRange(at + 1, moments.Count - at - 1);
            moments.Add(present);
            at++;
        }
    });

    /// <summary>Changes something wherever it is, and is no step.</summary>
    public void Change(string name, Action action, Func<string> thing) => Try(name, () =>
    {
        var before = thing();
        action();
        Settle();
        for (var i = 0; i < moments.Count; i++) moments[i] = moments[i].Replace(before, thing());
    });

    public void Undo() => Move("undo", -1, bar => bar._undoButton);

    public void Redo() => Move("redo", 1, bar => bar._redoButton);

    public void PressSomething()
    {
        if (Lists is not { Length: > 0 } lists) return;
        var list = lists[Random.Next(lists.Length)];
        ItemPickerCellView[] cells = [.. Filled(list).Where(cell => avoids?.Invoke(cell) != true)];
        if (cells.Length == 0) return;
        var cell = cells[Random.Next(cells.Length)];
        Do($"press {cell.Node.Name}", () => cell._button.onClick.Invoke());
    }

    public void PullDrawer() => Do("pull", () =>
    {
        editor.Pull(Random.Next(2, 5));
        until(() => !View._panel.IsTransitioning);
    });

    public void PressNone()
    {
        if (Lists.Select(NoneOf).FirstOrDefault(none => none != null) is { } button) Do("none", () => button.CTAButton.onClick.Invoke());
    }

    /// <summary>All the way back, and forth again.</summary>
    public void End()
    {
        while (at > 0) Undo();
        while (at < moments.Count - 1) Redo();
    }

    /// <summary>What was done before can't be undone or done again until the chapter ends.</summary>
    public void BeginChapter(string name, Action action)
    {
        before = ([.. moments], at);
        BeginAnew(name, action);
    }

    public void EndChapter(string name, Action action) => Try(name, () =>
    {
        action();
        Settle();
        // Without anything new, what was undone before can still be done again.
        if (moments.Count == 1) moments.AddRange(before.Moments[(before.At + 1)..]);
        moments.InsertRange(0, before.Moments[..before.At]);
        at += before.At;
    });

    /// <summary>What there is stays the same, and a new history begins.</summary>
    public void BeginAnew(string name, Action action) => Try(name, () =>
    {
        action();
        Settle();
        (moments[0], at) = (moments[at], 0);
        moments.RemoveRange(1, moments.Count - 1);
    });

    private void Settle()
    {
        // A press may lead to another place.
        for (var i = 0; i < 4; i++, FrameLoop.Step()) until(IsAtRest);
    }

    private bool IsAtRest() => editor.Customizer._inputGroup.IsInteractable && CustomizationContext.Picks.Earlier.IsCompleted
        && View.PrimaryItemPicker is { Answered.IsCompleted: true, IsInitializingCount: false } && View.SecondaryItemPicker.Answered.IsCompleted
        && Lists.All(list => !list.IsInitializingCount && (list._TotalItemsCount == 0 || Filled(list).Any()));

    private static IEnumerable<ItemPickerCellView> Filled(ScrollingItemPicker list) =>
        list.Node.GetAllBelow<ItemPickerCellView>().Where(cell => cell._initializedView.IsActive);

    private void Move(string name, int step, Func<ActionBar, Button> button)
    {
        if (at + step < 0 || at + step == moments.Count) return;
        at += step;
        Try(name, () =>
        {
            editor.Press(button);
            Settle();
        });
    }

    private void Try(string name, Action action)
    {
        doings.Add($"{editor.Way}: {name}");
        try
        {
            action();
            Check();
        }
        catch (Exception exception) when (exception is not WalkException)
        {
            throw Lost(exception);
        }
    }

    private void Check()
    {
        Assert.Equal(moments[at], now());
        if (editor.Customizer.CurrentNode!.Config!.CustomizerViewConfig.actionBarFlags.HasFlag(ActionBarFlags.Undo))
            Assert.Equal((at > 0, at < moments.Count - 1), editor.History);
        check?.Invoke();
        foreach (var (i, list) in Lists.Index())
        {
            var source = list.Source!;
            var index = source.GetCurrentSelectedIndex();
            foreach (var cell in Filled(list))
                Assert.True((cell.Index == index || source.IsSelectedToo(cell.Index)) == cell._selectedView.IsActive, $"{cell.Node.Name} has a wrong mark.");
            if (NoneOf(list) is { } none) Assert.True(none.SelectedView!.IsActive == (index == ItemIndex.None), "None has a wrong mark.");
            // A filter may hide it, and the skin that everybody begins with is marked only once somebody has chosen it.
            if (index == ItemIndex.Unlisted || (index == ItemIndex.None && source is BodyPresetCustomizationController)
                || (source is SkinColorCustomizationController
                    && CustomizationContext.CurrentCustomizableAvatar!.Skin!.IsColorEquipped(UnifiedDefaults.DefaultSkinColor))) continue;
            if (source.IsSelectedToo(Math.Max(index, 0))) continue;
            var mark = index < 0 ? $"{index}" : Filled(list).FirstOrDefault(cell => cell.Index == index)?.Node.Name;
            if (mark == null) continue;
            var key = ($"{editor.Way} {editor.Bar} {source.GetType().Name}", i, moments[at]);
            if (!marks.TryAdd(key, mark)) Assert.Equal(marks[key], mark);
        }
    }

    private WalkException Lost(Exception exception) =>
        new($"SEED={seed} fails after\n{string.Join('\n', doings.TakeLast(25))}\nand is at {editor.Way}\n{exception.Message}", exception);

    private sealed class WalkException(string message, Exception inner) : Exception(message, inner);
}
