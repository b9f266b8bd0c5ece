/*
 * Checks how a task that waits for a dialog gets its answer: from another thread, by a failure, or
 * because the user turns back to the app. Ask starts a wait and keeps the handle it is given in
 * dialogs, so dialogs[0] belongs to the first Ask of a test and dialogs[1] to the second. Answer
 * runs frames until the task has ended and only then reads its result.
 */
using Moxaris.Engine.Device;
using Moxaris.Engine.Input;
using Moxaris.Engine.Objects;
using Moxaris.Engine.Ui;

namespace Moxaris.Engine.Tests.Device;

public class DialogAnswersTests : EngineTest
{
    private readonly List<nint> dialogs = [];

    private Task<string?> Ask() => DialogAnswers.Await(dialogs.Add);

    private static string? Answer(Task<string?> asked)
    {
        Until(() => asked.IsCompleted);
        return asked.Result;
    }

    [Theory]
    [InlineData("/home/mia/cat.png", "/home/mia/cat.png")]
    [InlineData("", null)]
    [InlineData(null, null)]
    public void Only_a_path_is_a_choice(string? path, string? expected)
    {
        var asked = Ask();
        // Dialogs have threads of their own.
        new Thread(() => DialogAnswers.Take(dialogs[0], path)).Start();
        Assert.Equal(expected, Answer(asked));
    }

    [Fact]
    public void Each_dialog_answers_those_who_opened_it()
    {
        // The calls run from left to right, so the older dialog is dialogs[0].
        var (older, newer) = (Ask(), Ask());
        DialogAnswers.Take(dialogs[1], "new");
        Assert.Equal("new", Answer(newer));
        Assert.False(older.IsCompleted);
        DialogAnswers.Fail(dialogs[0], "there is none");
        // Answer won't do here, since Result would throw for a failed task.
        Until(() => older.IsCompleted);
        Assert.IsType<NotSupportedException>(older.Exception!.InnerException);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Whoever_goes_back_to_the_app_waits_no_more(bool byKey)
    {
        var presses = 0;
        var button = new Node("button", Canvas.Make("app").Node).Add<Image>();
        button.Rect.Fill();
        button.Node.Add<Shortcut>(set => set.Keys = [Key.Escape]);
        button.Node.Add<Button>().Clicked.Add(() => presses++);
        var given = Ask();
        // Impatient people press again before the dialog is there.
        Leave();
        Assert.False(given.IsCompleted);
        Step(200);
        Leave();
        Assert.Null(Answer(given));
        // Neither the press that came too early nor the one that ended the wait may reach the
        // button beneath.
        Assert.Equal(0, presses);

        var asked = Ask();
        // The first wait has already ended with null, so its late answer must not end up with the
        // newer one.
        DialogAnswers.Take(dialogs[0], "late");
        DialogAnswers.Take(dialogs[1], "in time");
        Assert.Equal("in time", Answer(asked));
        Step(30);
        Leave();
        // With nobody waiting the same input does reach the button, which shows that the zero
        // above wasn't due to a dead button.
        Assert.Equal(1, presses);

        void Leave()
        {
            Step();
            if (byKey) InputQueue.KeyDown(Key.Escape);
            else
            {
                // The button fills the canvas, so the middle of the screen hits it.
                InputQueue.Move(VirtualScreen.Size / 2);
                InputQueue.Press();
            }
            Step();
            if (byKey) InputQueue.KeyUp(Key.Escape);
            else InputQueue.Release();
            Step(2);
        }
    }
}
