/*
 * Exercises the two stores that keep data on disk: a repository that writes its records as JSON,
 * and the app state manager with its binary file. A restart is played by making a new instance
 * over the same Folders.Data, so what it returns must have come from the file. Other tests damage,
 * lock or rewrite the file, or kill a writing process, and then check both the data left and the
 * reports made. A file that can't be read costs one report and is kept under another name.
 */
using System.Diagnostics;
using System.Text;
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.Engine.Files;

namespace Moxaris.App.Tests.Data;

public class StoredFileTests : AppTest
{
    private static string NotesFile => Path.Combine(Folders.Data, "notes", "data.json");

    private static string StateFile => Path.Combine(Folders.Data, "AppState.bin");

    private static LocalDiskDataRepository<Note> OpenNotes() => new("notes", note => note.Id);

    [Fact]
    public void Records_are_there_again_after_a_restart()
    {
        // The two ids differ only in case, and the deletion of "a" must leave "A" alone.
        Run(OpenNotes().BatchCreateAsync([new("a", 1, "one"), new("A", 2, "zwölf")]));
        Run(OpenNotes().DeleteAsync("a"));

        Assert.Equal([new("A", 2, "zwölf")], Run(OpenNotes().GetAllAsync()));
        Assert.Equal("{\n  \"A\": {\n    \"Id\": \"A\",\n    \"Number\": 2,\n    \"Text\": \"zwölf\"\n  }\n}",
            File.ReadAllText(NotesFile).ReplaceLineEndings("\n"));
        Assert.Empty(Reports);
    }

    private sealed class Draft
    {
        public string? Id;
    }

    [Fact]
    public void New_records_get_an_id()
    {
        var drafts = new LocalDiskDataRepository<Draft>("drafts", draft => draft.Id, (draft, id) => draft.Id = id);
        var created = Run(drafts.CreateAsync(new()))!;
        Assert.Equal(36, created.Id!.Length);
        Assert.Same(created, Run(drafts.GetByIdAsync(created.Id)));
    }

    [Fact]
    public void A_damaged_file_is_kept_aside()
    {
        Directory.CreateDirectory(Path.GetDirectoryName(NotesFile)!);
        File.WriteAllText(NotesFile, "[broken");

        Assert.Empty(Run(OpenNotes().GetAllAsync()));

        Assert.Single(Reports);
        Assert.Equal("{}", File.ReadAllText(NotesFile));
        // data.json holds "{}" by now, so the broken text can only be in another file beside it.
        Assert.Contains("[broken", Directory.GetFiles(Path.GetDirectoryName(NotesFile)!).Select(File.ReadAllText));
    }

    [Fact]
    public void A_file_that_cannot_be_opened_is_not_written_over()
    {
        Run(OpenNotes().CreateAsync(new("a", 1, "old")));
        LocalDiskDataRepository<Note> notes;
        using (HaveAlone(NotesFile))
        {
            notes = OpenNotes();
            Assert.Empty(Run(notes.GetAllAsync()));
            Assert.Throws<IOException>(() => Run(notes.CreateAsync(new("b", 2, "new"))));
        }
        // Written through the same instance that was locked out. It now has to take "a" from the
        // file and also bring in "b", whose creation threw but is still remembered.
        Run(notes.CreateAsync(new("c", 3, "newer")));

        Assert.Equal(["a", "b", "c"], Run(OpenNotes().GetIdsAsync()).Order());
    }

    [Fact]
    public void A_store_outlives_the_sudden_end_of_its_process()
    {
        var moments = new Random(1);
        for (var round = 0; round < 25; round++)
        {
            string[] folders = [.. Enumerable.Range(0, 4).Select(number => Path.Combine(Folders.Data, $"{round}-{number}"))];
            var writers = folders.AsParallel().Select(StoreWriter.Start).ToArray();
            foreach (var writer in writers)
            {
                // Waits of 0 to 7 milliseconds before each kill, so the writers are hit at
                // differing points of their work. 25 rounds of 4 writers make 100 kills.
                Thread.Sleep(moments.Next(8));
                writer.Kill();
                writer.WaitForExit();
                writer.Dispose();
            }
            foreach (var folder in folders) Check(folder);
        }
        Assert.Empty(Reports);

        static void Check(string folder)
        {
            var data = Folders.Data;
            Folders.Data = folder;
            var note = Assert.Single(Run(OpenNotes().GetAllAsync()));
            // Made again from its number alone, the note must be equal in whole; a mix of two
            // writes would differ.
            Assert.Equal(Note.Make(note.Number), note);
            var text = new MoxarisAppStateManager().GetState<string>("text")!;
            // The text is one character 100,000 times over, so a cut or mixed write shows.
            Assert.Equal(new string(text[0], 100_000), text);
            // The next round builds its folders below Folders.Data and would nest them without
            // this.
            Folders.Data = data;
        }
    }

    private enum Mode { Off, Quiet, Loud }

    /// <summary>
    /// The stored bytes carry this name for the type, and a later test alters it there.
    /// </summary>
    [Stored("test progress")]
    private sealed class Progress
    {
        public int Done { get; set; }

        public List<string> Left { get; set; } = [];
    }

    [Fact]
    public void Permanent_states_come_back_with_their_type()
    {
        var states = new MoxarisAppStateManager();
        Assert.Equal(["breadcrumb Not existent file path received when trying to load states from a binary file."], Reports);
        // Starting without a file leaves a breadcrumb; it's cleared so that the check after the
        // restart sees only new reports.
        Reports.Clear();
        var progress = new Progress { Done = 3, Left = ["x"] };
        states.SetPermanentState("flag", true);
        states.SetPermanentState("mode", Mode.Loud);
        states.SetPermanentState("names", new HashSet<string> { "a", "b" });
        states.SetPermanentState("map", new Dictionary<long, string> { [1L << 40] = "far" });
        states.SetPermanentState("progress", new List<Progress> { progress });
        states.SetPermanentState("price", 12.50m);
        states.SetState("passing", 1);
        states.SetState("kept", 2u);
        states.MarkStateAsPermanent("kept");
        // No state is set after this, so the change isn't written and only "x" returns.
        progress.Left.Add("changed after it was stored");

        states = new();
        Assert.True(states.GetState<bool>("flag"));
        Assert.Equal(Mode.Loud, states.GetState<Mode>("mode"));
        Assert.Equal(2, states.GetState<int>("mode"));
        Assert.Equal(["a", "b"], states.GetState<HashSet<string>>("names")!);
        Assert.Equal("far", states.GetState<Dictionary<long, string>>("map")![1L << 40]);
        Assert.Equal(["x"], states.GetState<List<Progress>>("progress")!.Single().Left);
        Assert.Equal(2u, states.GetState<uint>("kept"));
        Assert.Equal(12.50m, states.GetState<decimal>("price"));
        Assert.False(states.HasState("passing"));
        Assert.Empty(Reports);

        // A bool asked for as an int gives the default and one report instead of an exception.
        Assert.Equal(0, states.GetState<int>("flag"));
        Assert.Single(Reports);
    }

    [Fact]
    public void A_state_of_a_type_that_this_version_lacks_is_lost_alone()
    {
        // As the first versions wrote it.
        File.WriteAllBytes(StateFile, StateFormat.Write(new Dictionary<string, object?> { ["before"] = 1, ["progress"] = new Progress() }));
        // The manager reads the older layout and, by setting a state, writes the file in the newer
        // one: a Base64 text for each key, which the next lines take apart.
        new MoxarisAppStateManager().SetPermanentState("after", 2);
        var stored = (Dictionary<string, string>)StateFormat.Read(File.ReadAllBytes(StateFile))!;
        // Latin1 turns every byte into one character and back, so bytes that aren't text survive
        // the replacement. Both names have 13 characters, which keeps positions and lengths as
        // they were.
        var progress = Encoding.Latin1.GetString(Convert.FromBase64String(stored["progress"]));
        stored["progress"] = Convert.ToBase64String(Encoding.Latin1.GetBytes(progress.Replace("test progress", "gone progress", StringComparison.Ordinal)));
        File.WriteAllBytes(StateFile, StateFormat.Write(stored));

        var states = new MoxarisAppStateManager();
        Assert.Equal((1, 2, false), (states.GetState<int>("before"), states.GetState<int>("after"), states.HasState("progress")));
        Assert.Single(Reports);
    }

    [Fact]
    public void A_state_is_either_permanent_or_not()
    {
        var states = new MoxarisAppStateManager();
        states.SetPermanentState("a", 1);
        states.SetState("b", 2);
        states.SetState("a", 5);
        states.SetPermanentState("b", 5);
        // Each removal is for the other kind of state, so neither takes anything away, and unlike
        // the two refused writes above neither is noted as a problem.
        states.RemoveState("a");
        states.RemovePermanentState("b");
        Assert.Equal((1, 2), (states.GetState<int>("a"), states.GetState<int>("b")));
        Assert.Equal(
            ["Error You already have permanent state with key a use MarkStateAsNormal",
             "Error You already have non permanent state with key b, use MarkStateAsPermanent"], Problems);

        states.MarkStateAsNormal("a");
        Assert.Equal(1, states.GetState<int>("a"));
        Assert.False(new MoxarisAppStateManager().HasState("a"));
    }

    [Fact]
    public void Each_user_finds_their_own_states_also_after_a_restart()
    {
        var states = new MoxarisAppStateManager();
        // From before anybody noted whose it is.
        states.SetPermanentState(StateNames.SceneId, "meadow");
        // The first user to begin takes over the scene that nobody owned.
        Assert.Equal("meadow", SceneOf("ann"));

        Assert.Null(SceneOf("ben"));
        states.SetPermanentState(StateNames.SceneId, "peach");

        Assert.Equal(["meadow", "meadow", "peach"], ((string[])["ann", "ann", "ben"]).Select(SceneOf));

        string? SceneOf(string user)
        {
            // The variable states is the outer one and each call replaces it, so what is set after
            // SceneOf("ben") goes to ben.
            states.ForgetUser();
            states = new();
            states.BeginUser(user);
            return states.GetState<string>(StateNames.SceneId);
        }
    }

    [Fact]
    public void Random_bytes_leave_no_states_and_one_report()
    {
        var noise = new byte[500];
        new Random(5).NextBytes(noise);
        File.WriteAllBytes(StateFile, noise);

        var states = new MoxarisAppStateManager();
        Assert.False(states.HasState("a"));
        Assert.Single(Reports);
        states.SetPermanentState("a", "text");

        Assert.Equal("text", new MoxarisAppStateManager().GetState<string>("a"));
        Assert.Single(Reports);
        Assert.Contains(Directory.GetFiles(Folders.Data), file => File.ReadAllBytes(file).AsSpan().SequenceEqual(noise));
    }
}
