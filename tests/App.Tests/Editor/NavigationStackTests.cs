/*
 * Checks the stack behind the editor's navigation: the way through the places, who is asked when
 * somebody leaves, and the history of commands. The constructor builds a small tree, Moxari with
 * Hair and Face and a Colour page in Hair, and each test pushes the nodes it needs. ScriptedStep
 * plays the controllers that are asked, and Command writes to a log what is done and undone. The
 * last test takes the history service by itself.
 */
using Moxaris.Customization.Framework;
using Moxaris.Customization.Framework.Navigation;
using Moxaris.Utils.UndoRedo;
using static Moxaris.Customization.Framework.Navigation.Contents;

namespace Moxaris.App.Tests.Editor;

public sealed class NavigationStackTests : AppTest
{
    private readonly NavigationStack stack = new();
    private readonly ScriptedStep colors = new(), shape = new();
    private readonly NavigationNode root, hair, color, face;

    public NavigationStackTests()
    {
        // From the leaves up, as each place is given its children when it is made.
        color = Page("Colour", null, colors);
        hair = Place("Hair", null, color);
        hair.customizationConfig!._customizationController = shape;
        face = Place("Face", null);
        root = Place("Moxari", null, hair, face);
    }

    [Fact]
    public void The_way_holds_the_places_and_remembers_the_page_that_was_open_in_each()
    {
        // Pushing the node that is already on top adds nothing. The page gets no place on the way
        // but is remembered for Hair, which stays the current node.
        foreach (var node in new[] { root, root, hair, hair, color }) stack.Push(node);
        Assert.Equal(hair, stack.CurrentNode());
        Assert.Equal(color, stack.GetLastNonStackableChild(hair));
        Assert.Equal(["Moxari", "Hair"], stack.GetBreadCrumbs());
        // More steps than there are end at the root, here and in GoBack. GoBack is true only if
        // something was left, so not for 0 steps and not at the root.
        Assert.Equal(root, stack.NodeBefore(5));
        Assert.False(stack.GoBack(0));
        Assert.True(stack.GoBack(5));
        Assert.Equal(["Moxari"], stack.GetBreadCrumbs());
        Assert.Null(stack.GetLastNonStackableChild(hair));
        Assert.Null(stack.NodeBefore(1));
        Assert.False(stack.GoBack(1));
    }

    [Fact]
    public void Above_a_root_without_a_place_of_its_own_the_first_node_stays()
    {
        // The root then gets no place on the way, so Hair is the lowest and can't be left by going
        // back.
        root.isStackable = false;
        foreach (var node in new[] { root, hair, face }) stack.Push(node);
        Assert.Equal(hair, stack.NodeBefore(5));
        Assert.True(stack.GoBack(5));
        Assert.False(stack.CanGoBack());
        Assert.Equal(["Hair"], stack.GetBreadCrumbs());
    }

    [Theory]
    [InlineData(true, true, "Moxari, Hair")]
    [InlineData(true, false, "Moxari, Hair, Face")]
    // Nobody minds, so the whole editor is left.
    [InlineData(false, false, "")]
    public void Leaving_asks_from_the_top_down_and_goes_behind_the_step_that_agrees(bool hasAction, bool agrees, string left)
    {
        // Face is on top and is asked first. If it agrees, it goes and the way ends at Hair. If it
        // refuses, everything stays and the answer is false. Without a step of its own it is
        // passed over, and so are the others.
        if (hasAction) face.customizationConfig!._customizationController = new ScriptedStep { Answer = () => Task.FromResult(agrees) };
        foreach (var node in new[] { root, hair, face }) stack.Push(node);
        Assert.Equal(left != "Moxari, Hair, Face", Run(stack.SaveOrExitAsync(isDiscard: true, isCreate: false)));
        Assert.Equal(left, string.Join(", ", stack.GetBreadCrumbs()));
        Assert.Equal(left.Length == 0, stack.IsEmpty());
    }

    [Fact]
    public void A_step_further_down_is_asked_too_and_what_lies_above_it_goes_along()
    {
        // Face has no step to ask, so the question reaches Hair, and its yes takes both of them
        // off.
        shape.Answer = () => Task.FromResult(true);
        foreach (var node in new[] { root, hair, face }) stack.Push(node);
        Assert.True(Run(stack.SaveOrExitAsync(isDiscard: false, isCreate: false)));
        Assert.Equal(["Moxari"], stack.GetBreadCrumbs());
    }

    [Fact]
    public void A_node_without_a_step_to_ask_is_reported_and_dropped()
    {
        foreach (var node in new[] { root, hair, face }) stack.Push(node);
        // Taken away after the push, so the stack meets a node without a configuration on its way
        // down. Face is dropped for that, then Hair refuses, so the answer is false and Hair
        // stays.
        face.customizationConfig = null;
        shape.Answer = () => Task.FromResult(false);
        Assert.False(Run(stack.SaveOrExitAsync(isDiscard: false, isCreate: true)));
        Assert.Equal(["Moxari", "Hair"], stack.GetBreadCrumbs());
        Assert.Equal(["Error NavigationStack's SaveOrExitAsync encountered a null or null config node with isDiscard False, " +
            "isCreate True, and at counter 0. Skipping it."], Problems);
    }

    [Fact]
    public void Commands_are_undone_one_after_the_other_even_when_one_fails()
    {
        var (log, gate) = (new List<string>(), new Completion());
        stack.RegisterCommand(new Command("first", log, Task.CompletedTask));
        stack.RegisterCommand(new Command("second", log, gate.AsTask()));
        // The second undo is asked for while the first still waits at the gate, so only one entry
        // is in the log yet.
        var (one, two) = (stack.UndoCommand(), stack.UndoCommand());
        Assert.Equal(["undo second"], log);
        gate.TrySetException(new IOException());
        Assert.Throws<IOException>(() => Run(one));
        // The failure reaches only the one who asked for that undo. The next in line still runs
        // and undoes the first command.
        Run(two);
        Run(stack.RedoCommand());
        Assert.Equal(["undo second", "undo first", "do first"], log);
        Run(stack.UndoCommand());
        Run(stack.UndoCommand());
        // One of the two undoes the first command again, the other finds nothing left, so the log
        // grows from three to four.
        Assert.Equal(4, log.Count);
    }

    [Theory]
    [InlineData("", "undo before", "do before, do undone")]
    [InlineData("passing", "undo before", "do before, do undone")]
    [InlineData("lasting, passing", "undo lasting, undo before", "do before, do lasting")]
    public void A_chapter_hides_what_was_done_before_and_adds_what_lasts(string done, string undos, string redos)
    {
        var log = new List<string>();
        // Leaves one command to undo and one to redo before the chapter begins.
        foreach (var name in new[] { "before", "undone" }) Do(name);
        Run(stack.UndoCommand());
        stack.BeginChapter();
        Assert.Equal((false, false), (stack.HasUndo(), stack.HasRedo()));
        foreach (var name in done.Split(", ", StringSplitOptions.RemoveEmptyEntries)) Do(name);
        // Only lasting commands join the older history. If none does, "undone" can still be
        // redone. With "lasting" it can't, as something new has been done since.
        stack.EndChapter(command => command is Command { Name: not "passing" });
        // Undoes all there is, so the redos on the next line start from the very beginning.
        Assert.Equal(undos, Repeat(stack.HasUndo, stack.UndoCommand));
        Assert.Equal(redos, Repeat(stack.HasRedo, stack.RedoCommand));

        void Do(string name) => stack.RegisterCommand(new Command(name, log, Task.CompletedTask));

        string Repeat(Func<bool> isLeft, Func<Task> step)
        {
            log.Clear();
            while (isLeft()) Run(step());
            return string.Join(", ", log);
        }
    }

    [Fact]
    public void The_history_keeps_the_newest_and_forgets_what_was_undone_when_something_new_is_done()
    {
        // Holds two entries, so "a" is forgotten when "c" comes, and a third undo gives null.
        var (history, told) = (new UndoRedoService<string>(2), new List<string>());
        history.SetRedoAllowed += isAllowed => told.Add("redo " + isAllowed);
        history.SetUndoAllowed += isAllowed => told.Add("undo " + isAllowed);
        foreach (var entry in new[] { "a", "b", "c" }) history.RegisterUndo(entry);
        Assert.Equal(["c", "b", null], [history.Undo(), history.Undo(), history.Undo()]);
        Assert.Equal("b", history.Redo());
        // After one redo "b" can be undone and "c" still be redone. The new entry drops "c" and
        // comes on top of "b".
        history.RegisterUndo("d");
        Assert.False(history.HasRedo());
        Assert.Equal(["d", "b", null], [history.Undo(), history.Undo(), history.Undo()]);
        Assert.Equal(["redo False", "undo True"], told[..2]);
        Assert.Equal(["redo True", "undo False"], told[^2..]);
    }

    private sealed class Command(string name, List<string> log, Task work) : ICommand
    {
        public string Name => name;

        public Task ExecuteAsync(CancellationToken cancellationToken) => Do("do " + name);

        public Task UndoAsync(CancellationToken cancellationToken) => Do("undo " + name);

        /// <summary>
        /// Writes when the work begins, not when it ends, so a command that is still waiting or
        /// fails is in the log too.
        /// </summary>
        private Task Do(string what)
        {
            log.Add(what);
            return work;
        }
    }
}
