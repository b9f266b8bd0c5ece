/*
 * Drives the closet screen as a user would, by buttons, links and changes of screen, while the
 * network is slow or broken. The constructor sets up a screen service with the closet and an empty
 * second screen, because leaving and coming back is what makes the closet load again. One test
 * first records how each piece looks when opened alone and then compares random doings with that
 * record. The others break chosen requests and wait until the number of pieces is right.
 */
using Moxaris.Accounts;
using Moxaris.Api.Graph;
using Moxaris.Api.Web;
using Moxaris.App.Tests.Accounts;
using Moxaris.Apps;
using Moxaris.Closet;
using Moxaris.Components.Avatars;
using Moxaris.Content;
using Moxaris.Customization.Framework.ItemPicker;
using Moxaris.Screens;
using Moxaris.Services.Api;
using Moxaris.Stage;
using Moxaris.UI.Widgets;
using Moxaris.UiDataProviders.Outfits;

namespace Moxaris.App.Tests.Closet;

/// <summary>The main person of the seed does anything in her closet, while answers take up to two seconds.</summary>
public sealed class ClosetScreenTests : WholeAppTest
{
    /// <summary>
    /// More rounds can be asked for by the setting ROUNDS; without it there are 60.
    /// </summary>
    private static readonly int rounds = Setting.Read("ROUNDS", 60);

    /// <summary>
    /// What the detail view shows for each id once everything has loaded. It is filled before the
    /// random part, which takes it as the truth.
    /// </summary>
    private readonly Dictionary<string, Piece> pieces = [];
    private readonly ScreenService screens;
    private readonly MyClosetScreen closet;

    /// <summary>
    /// The order matters: the service has to be initialized before a transition, and the closet is
    /// fetched after the transition that opens it.
    /// </summary>
    public ClosetScreenTests()
    {
        LookStage.Make(StyleSheet.Light.Raised);
        screens = new(new(new() { Configs = [AppScreens.Add<MyClosetScreen>(), AppScreens.Add<Elsewhere>(ScreenName.NewLookScreen)] },
            Canvas.Make("Screens"), null));
        screens.InitializeScreenService();
        ServiceManager.RegisterSelf(screens).As<IScreenService>();
        GoTo(ScreenName.MyClosetScreen);
        closet = screens.GetScreen<MyClosetScreen>()!;
    }

    private ItemDetailView Detail => closet._itemDetailView;

    private bool IsOpen => Detail._title.Node.IsActiveInHierarchy;

    /// <summary>
    /// Read anew from the widgets at each use, so two uses in one condition may see different
    /// states if a frame passes between them.
    /// </summary>
    private Piece Shown => new(Detail._title.Content, Detail._thumb.thumbnail.Sprite?.Name, Detail._author.Content);

    private sealed record Piece(string Title, string? Picture, string Maker);

    [Fact]
    public void Whatever_somebody_does_one_piece_is_shown_and_options_act_on_that()
    {
        foreach (var id in Run(ServiceManager.Need<IUserClosetUiDataProvider>().GetAllIdsAsync())!)
        {
            Assert.True(Run(closet.OnProcessDeepLink(new Dictionary<string, string> { ["assetid"] = id })));
            var isDesign = !id.Contains("_skin", StringComparison.Ordinal);
            // Waits until the view is complete. Pieces with _skin in their id are no designs and
            // may have no maker, so waiting for one could last forever.
            Until(() => IsOpen && Shown.Picture != null && (!isDesign || Shown.Maker.Length > 0));
            pieces[id] = Shown;
        }
        // Title and picture together have to tell the pieces apart, or the search for the shown
        // piece in Do would find two.
        Assert.Equal(pieces.Count, pieces.Values.Select(piece => (piece.Title, piece.Picture)).Distinct().Count());

        // The fixed seed gives the same row of numbers in each run. Actions and network delays
        // both draw from it.
        var (random, network) = (new Random(28), Http.Handler);
        var slow = new SlowNetwork(network, random);
        Http.Handler = slow;
        new Node("Network").Add<EachFrame>().Does = slow.Pass;
        for (var round = 0; round < rounds; round++)
        {
            Do(random);
            for (var frames = random.Next(40); frames > 0; frames--)
            {
                Step();
                // Catches a mixture, such as the title of one piece with the picture of another.
                // The maker may still be empty, but a title without a picture fails, since each
                // recorded piece has one.
                if (IsOpen && Shown.Title.Length > 0) Assert.Contains(pieces.Values,
                    piece => piece.Title == Shown.Title && piece.Picture == Shown.Picture && (Shown.Maker.Length == 0 || piece.Maker == Shown.Maker));
            }
        }
        // New requests go directly from here on, and then End lets go of those that still wait.
        Http.Handler = network;
        slow.End();
        var told = string.Join("\n", Problems.Where(problem => !problem.Contains("navBarController", StringComparison.Ordinal)));
        Assert.True(told.Length == 0, told);
    }

    [Fact]
    public void What_came_in_elsewhere_is_there_at_the_next_visit()
    {
        var (count, all) = (closet.Filters.Node.GetAllBelow<Chip>()[0]._count, Run(ServiceManager.Need<IUserClosetUiDataProvider>().GetAllIdsAsync())!.Count);
        Until(() => count.Content == $"{all}");
        // The design is made and put into the closet behind the screen's back, so the screen can
        // learn of it only by loading again.
        var made = Run(new WearableApi().CreateWearableAsync(new(baseAssetName: "shirt-0001_template",
            category: "shirt", icon: LocalBackend.Picture(1), wearableDefinition: "", createdBy: Run(Account.GetUserId()))))!;
        Run(ServiceManager.Need<IClosetService>().AddWearableToCloset(made.WearableId, made.FullAssetName));
        GoTo(ScreenName.NewLookScreen);
        GoTo(ScreenName.MyClosetScreen);
        Until(() => count.Content == $"{all + 1}");
    }

    [Fact]
    public void What_did_not_come_at_the_first_try_comes_behind_the_rest()
    {
        var all = Run(ServiceManager.Need<IUserClosetUiDataProvider>().GetAllIdsAsync())!.Count;
        Until(() => closet.Pieces._TotalItemsCount == all);
        GoTo(ScreenName.NewLookScreen);
        // Both have to forget what they know, or the closet would be filled without a request that
        // could break.
        ServiceManager.Need<IWearableService>().ClearCache();
        ServiceManager.Need<UgcWearableOutfitUiDataProvider>().Forget();
        // Only the first who asks for designs gets no answer.
        var asked = 0;
        // The counter goes up for design requests alone, as the path is checked first. The first
        // of them is cut off, the second and later ones pass.
        using var web = Interference.CutOff(
            request => request.RequestUri!.AbsolutePath.Contains("/wearable/", StringComparison.Ordinal) && Interlocked.Increment(ref asked) == 1);
        GoTo(ScreenName.MyClosetScreen);
        Until(() => closet.Pieces._TotalItemsCount == all);
        // Makes sure that a request really broke; without it the test would also pass if nothing
        // had been asked.
        Assert.Contains(Problems, problem => problem.Contains("The connection broke", StringComparison.Ordinal));
    }

    [Fact]
    public void A_closet_that_comes_only_in_part_says_so_and_gets_the_rest()
    {
        Until(() => closet.Pieces._TotalItemsCount > 0);
        var all = closet.Pieces._TotalItemsCount;
        GoTo(ScreenName.NewLookScreen);
        ServiceManager.Need<IWearableService>().ClearCache();
        ServiceManager.Need<UgcWearableOutfitUiDataProvider>().Forget();
        // As long as this lasts, no design can be loaded. The other pieces still come, so the
        // count lies between 1 and one less than all.
        using (Interference.CutOff(request => request.RequestUri!.AbsolutePath.Contains("/wearable/", StringComparison.Ordinal)))
        {
            GoTo(ScreenName.MyClosetScreen);
            Until(() => Scenes.Find(nameof(PassingNotice)) != null);
            Assert.InRange(closet.Pieces._TotalItemsCount, 1, all - 1);
        }
        // Pressed after the connection is back, so the same load can now succeed.
        Scenes.Find(nameof(PassingNotice))!.GetAllBelow<Button>()[0].Clicked.Invoke();
        Until(() => closet.Pieces._TotalItemsCount == all);
    }

    /// <summary>
    /// The lost answer belongs to a copy that was made. Another try from the notice has to
    /// recognize it, which leaves one copy; copying again after a new visit is a new wish and makes
    /// two.
    /// </summary>
    [Theory]
    [InlineData(true, 1)]
    [InlineData(false, 2)]
    public void A_copy_whose_answer_was_lost_is_made_once_by_another_try_and_left_alone_at_the_next_visit(bool triesAgain, int copies)
    {
        var owned = Run(ServiceManager.Need<IClosetService>().GetClosetItems())!.Wearables!;
        // Takes a design that the user made herself.
        var design = owned.First(item => item.CreatedBy == Run(Account.GetUserId())).WearableId!;
        var all = Run(ServiceManager.Need<IUserClosetUiDataProvider>().GetAllIdsAsync())!.Count;
        // Nobody can say whether it is in the closet.
        using (Interference.LoseAnswers(IsOfCloset))
        {
            Copy(design);
            Until(() => Scenes.Find(nameof(PassingNotice)) != null);
        }
        if (triesAgain)
        {
            Scenes.Find(nameof(PassingNotice))!.GetAllBelow<Button>()[0].Clicked.Invoke();
        }
        else
        {
            GoTo(ScreenName.NewLookScreen);
            GoTo(ScreenName.MyClosetScreen);
            Copy(design);
        }
        Until(() => closet.Filters.Node.GetAllBelow<Chip>()[0]._count.Content == $"{all + copies}");
    }

    [Fact]
    public void A_copy_comes_also_when_the_list_after_it_cant_be_had_at_once()
    {
        var owned = Run(ServiceManager.Need<IClosetService>().GetClosetItems())!.Wearables!;
        var all = Run(ServiceManager.Need<IUserClosetUiDataProvider>().GetAllIdsAsync())!.Count;
        var (isMade, isCutOff) = (false, false);
        // Cuts off the first GET of the closet after something was written to it. Reads before
        // that pass, because isMade is still false, and once one was cut off the first line lets
        // everything through.
        using var web = Interference.CutOff(request =>
        {
            if (!IsOfCloset(request) || isCutOff) return false;
            if (request.Method == HttpMethod.Get) return isCutOff = isMade;
            isMade = true;
            return false;
        });
        Copy(owned.First(item => item.CreatedBy == Run(Account.GetUserId())).WearableId!);
        // Waiting for isCutOff as well proves that the list really failed once before the copy
        // appeared.
        Until(() => isCutOff && closet.Filters.Node.GetAllBelow<Chip>()[0]._count.Content == $"{all + 1}");
    }

    private static bool IsOfCloset(HttpRequestMessage request) => request.RequestUri!.AbsolutePath.EndsWith("/closet", StringComparison.Ordinal);

    /// <summary>An open closet holds its pieces, which the next test would hear of.</summary>
    public override void Dispose()
    {
        GoTo(ScreenName.NewLookScreen);
        base.Dispose();
    }

    /// <summary>
    /// Does one random thing, without waiting for the answers it causes. If the condition of a
    /// drawn case doesn't hold, say there is nothing to click or the view is closed, the round does
    /// nothing.
    /// </summary>
    private void Do(Random random)
    {
        var cells = closet.Pieces.Node.GetAllBelow<ItemPickerCellView>();
        switch (random.Next(8))
        {
            case <= 2 when cells.Count > 0: cells[random.Next(cells.Count)]._button.onClick.Invoke(); break;
            case 3: closet.Filters.OnButtonClicked.Invoke(closet.Filters.Node.GetAllBelow<Chip>()[random.Next(4)]); break;
            case 4 when IsOpen: Detail._backButton.onClick.Invoke(); break;
            // Not awaited, so the opening may overlap with whatever the next rounds do.
            case 5: closet.OnProcessDeepLink(new Dictionary<string, string> { ["assetid"] = pieces.Keys.ElementAt(random.Next(pieces.Count)) }).Forget(); break;
            case 6 when IsOpen && Shown.Title.Length > 0:
                // Finds the id before the click, since the view may change after it. Single relies
                // on title and picture being unique.
                var piece = pieces.Single(piece => piece.Value.Title == Shown.Title && piece.Value.Picture == Shown.Picture).Key;
                Detail._createLookButton.onClick.Invoke();
                var states = ServiceManager.Need<MoxarisAppStateManager>();
                // On its way out it does nothing any more.
                if (!states.HasState(StateNames.UserClosetWearableId)) break;
                Assert.Equal(piece, states.GetState<string>(StateNames.UserClosetWearableId));
                // Taken away again, or a later round would mistake it for the result of its own
                // click.
                states.RemoveState(StateNames.UserClosetWearableId);
                // The button starts a transition of its own, which has to end before the next one
                // begins.
                Until(() => screens.CurrentScreenId == ScreenName.NewLookScreen && !screens.IsInTransition);
                GoTo(ScreenName.MyClosetScreen);
                break;
            case 7:
                GoTo(ScreenName.NewLookScreen);
                GoTo(ScreenName.MyClosetScreen);
                break;
        }
    }

    /// <summary>
    /// Opens the design by a link and presses Duplicate in its options. It returns before the copy
    /// is made, so callers have to wait for a sign of success or failure.
    /// </summary>
    private void Copy(string design)
    {
        Assert.True(Run(closet.OnProcessDeepLink(new Dictionary<string, string> { ["assetid"] = design })));
        Until(() => IsOpen);
        closet.ShowOptions(true);
        closet.Node.GetAllBelow<Button>().Single(button => button.Node.Name == "Duplicate").Clicked.Invoke();
    }

    private void GoTo(string screen) => Run(screens.TransitionTo(screen));

    /// <summary>
    /// An empty screen under the name of the look editor, so that the closet can be left without
    /// loading anything else.
    /// </summary>
    public sealed class Elsewhere : TavrelScreen, IScreenLayout<Elsewhere>
    {
        public static void Build(Elsewhere screen, Node root) { }

        protected override void CreateScreenBehaviour() { }
    }

    /// <summary>
    /// Ties the slow network to the frames of the test instead of real time.
    /// </summary>
    private sealed class EachFrame : Component
    {
        public Action? Does { get; set; }

        protected override void OnUpdate() => Does?.Invoke();
    }

    /// <summary>Each answer comes up to two seconds of the test's clock later.</summary>
    private sealed class SlowNetwork(HttpMessageHandler network, Random random) : DelegatingHandler(network)
    {
        /// <summary>
        /// Requests that wait, with the frame at which they may go on. Requests can come from other
        /// threads, so the list is used under its own lock.
        /// </summary>
        private readonly List<(int Frame, TaskCompletionSource Due)> waiting = [];
        private int frame;

        /// <summary>
        /// Called once per frame: moves the clock on, frees the requests that are due and then
        /// removes them by the same condition.
        /// </summary>
        public void Pass()
        {
            lock (waiting)
            {
                frame++;
                foreach (var (_, due) in waiting.FindAll(answer => answer.Frame <= frame)) due.TrySetResult();
                waiting.RemoveAll(answer => answer.Frame <= frame);
            }
        }

        public void End()
        {
            // One below the largest number leaves room for the increment in Pass, after which any
            // waiting request is due.
            frame = int.MaxValue - 1;
            Pass();
        }

        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
        {
            // The continuation mustn't run inside TrySetResult, because Pass calls that while it
            // holds the lock.
            var due = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
            lock (waiting)
            {
                // The delay is 0 to 119 frames: at frame 300 with 45 drawn, the request goes on at
                // frame 345. After End nothing is queued, as no later frame might come to free it.
                if (frame < int.MaxValue - 1) waiting.Add((frame + random.Next(120), due));
                else due.SetResult();
            }
            // The wait comes before the request is passed on, so the backend sees requests in the
            // changed order, too.
            await due.Task;
            return await base.SendAsync(request, cancellationToken);
        }
    }
}
