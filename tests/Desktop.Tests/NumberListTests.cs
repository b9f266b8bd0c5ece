/*
 * Opens both number list scenes in turn, switches each between strings and integers fifty times
 * with a fling on every tenth round, and checks after three more frames that the cells on screen
 * match their own index.
 */
using Moxaris.Engine.Input;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Gallery.Demos.Lists;
using Moxaris.UI;
using Moxaris.UI.ViewableCollections;

namespace Moxaris.Desktop.Tests;

public sealed class NumberListTests(StageFixture stage) : IClassFixture<StageFixture>
{
    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(100)]
    [InlineData(10_000)]
    public void Lists_that_are_flung_and_filled_anew_show_the_right_cells_and_leave_none_behind(int count) => stage.Run(() =>
    {
        foreach (var scene in (NumberListScene[])[new OldListsScene(), new ListsScene()])
        {
            scene.Open();
            FrameLoop.Step();
            scene.Show(count);
            Step(3);
            var demo = Scenes.FindAll<NumbersDemo>().Single();
            for (var i = 0; i < 50; i++)
            {
                demo.DemoType = i % 2 == 0 ? GridScrollViewDemoType.Strings : GridScrollViewDemoType.Integers;
                if (i % 10 == 0) Fling();
                Step(3);
                var cells = Scenes.FindAll<ItemView>().ToArray();
                Assert.Equal(count == 0, cells.Length == 0);
                // Even rounds hold strings and odd ones integers, so the cell at index 7 must hold
                // "7" or 7; the other type would be an item kept from the round before.
                Assert.All(cells, cell => Assert.Equal(i % 2 == 0 ? $"{cell.ViewIndex}" : cell.ViewIndex, cell.Item));
                // Two cells with the same index would mean that one was left behind.
                Assert.Equal(cells.Length, cells.Select(cell => cell.ViewIndex).Distinct().Count());
            }
        }
    });

    private static void Fling()
    {
        var drag = PointerScript.Drag(new(400, 400), new(400, 1200), 0.06f);
        while (!drag.IsCompleted) Step(1);
    }

    private static void Step(int frames)
    {
        for (var i = 0; i < frames; i++) FrameLoop.Step();
    }
}
