/*
 * Draws in two hidden stages one after the other and counts the live texture names on the card, to
 * show that destroying textures of a closed stage leaves those of the open one alone.
 */
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;

namespace Moxaris.Desktop.Tests;

public class StageTests
{
    [Fact]
    public void What_is_left_of_an_earlier_window_takes_nothing_from_the_next_one()
    {
        var old = Draw(() => { });
        Draw(() =>
        {
            // These belong to a stage that is already disposed; their names may be in use again by
            // now.
            foreach (var picture in old) picture.Destroy();
            for (var i = 0; i < 3; i++) FrameLoop.Step();
        });

        static RenderTexture[] Draw(Action then)
        {
            using var stage = new Stage(isHidden: true);
            RenderTexture[] pictures = [.. Enumerable.Range(0, 20).Select(_ => new RenderTexture(4, 4, hasDepth: false))];
            foreach (var picture in pictures) picture.Clear(Color.Black);
            var before = OnCard();
            then();
            Assert.InRange(OnCard(), before, int.MaxValue);
            return pictures;
        }

        static int OnCard() => Enumerable.Range(1, 1000).Count(name => Gpu.Gl.IsTexture((uint)name));
    }
}
