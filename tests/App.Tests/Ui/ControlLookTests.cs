/*
 * Checks a main button's colour through queued pointer input: a press and release without a step
 * between them must leave the accent colour again after sixty steps, while a held press keeps the
 * pressed one.
 */
using Moxaris.Engine.Input;

namespace Moxaris.App.Tests.Ui;

public class ControlLookTests : AppTest
{
    [Fact]
    public void A_button_has_its_colour_again_after_a_quick_tap()
    {
        var button = Area.Page(Canvas.Make("canvas").Node, StyleSheet.Light).MainButton("next", "Next");
        var panel = button.Node.Get<Panel>()!;
        Step();
        InputQueue.Move(button.Node.ToWorldPoint(default).Xy());
        InputQueue.Press();
        InputQueue.Release();
        Step(60);
        Assert.Equal(StyleSheet.Light.Accent, panel.Color);
        InputQueue.Press();
        Step(60);
        Assert.Equal(StyleSheet.Light.AccentPressed, panel.Color);
    }
}
