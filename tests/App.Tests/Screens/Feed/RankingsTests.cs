/*
 * Runs a leaderboard on fakes that answer late, to catch rankings and faces that land in the wrong
 * place. The test taps the seven tags in turn, then flings the list both ways while AssertWhole
 * checks the visible rows after each step. LateRankings puts the kind in front of each name and
 * Faces keeps one sprite for each user id, so a row shows where its content came from.
 */
using System.Numerics;
using Moxaris.App.Tests.Accounts;
using Moxaris.Components.Social.Model;
using Moxaris.Engine.Input;
using Moxaris.Screens;
using Moxaris.Social;

namespace Moxaris.App.Tests.Screens.Feed;

/// <summary>A hundred people for each of seven kinds of tags, whose names and pictures come late.</summary>
public sealed class RankingsTests : SignedInTest
{
    private static readonly string[] kinds = ["a", "b", "c", "d", "e", "f", "g"];

    private readonly Faces faces = new();
    private readonly LeaderboardWidget widget;

    public RankingsTests() => widget = LeaderboardWidget.Make(new(Canvas.Make("Canvas").Node, StyleSheet.Dark), "Rankings");

    private IEnumerable<LeaderboardItemView> Rows => widget._list.Node.GetAllBelow<LeaderboardItemView>();

    [Fact]
    public void The_last_chosen_kind_is_shown_and_a_flung_list_has_no_gap_and_no_wrong_face()
    {
        Run(SignIn("+14155550162"));
        Run(widget.Initialize(Account, new TagsService(new Kinds(), null!, null!), new LateRankings(), faces, default));
        // Each tap comes a quarter second later and its answer takes a quarter second less, so the
        // answers arrive at nearly the same time: a is tapped at 0 and takes 2 seconds, g is
        // tapped at 1.5 and takes 0.5. The last tap must win whatever their order.
        foreach (var chip in widget._tagsScroll.Node.GetAllBelow<Moxaris.UI.Tag>())
        {
            chip._button.onClick.Invoke();
            Run(Waits.Seconds(0.25f));
        }
        Run(Waits.Seconds(2));
        Assert.Equal("Top 100 G", widget._title.Content);
        AssertWhole();

        var seen = new HashSet<string>();
        for (var fling = 0; fling < 12; fling++)
        {
            var at = VirtualScreen.Size / 2;
            InputQueue.Move(at);
            InputQueue.Press();
            Step();
            for (var i = 0; i < 5; i++)
            {
                // Eight flings drag 600 units one way, then four drag 1000 back, so rows are
                // checked as they enter from either side.
                InputQueue.Move(at += new Vector2(0, fling < 8 ? 120 : -200));
                Step();
                AssertWhole();
            }
            InputQueue.Release();
            for (var i = 0; i < 30; i++)
            {
                Step();
                AssertWhole();
                seen.UnionWith(Rows.Select(row => row._usernameText.Content));
            }
        }
        // The user stands at the end.
        Assert.Equal(101, seen.Count);
        // The slowest face takes 0.4 seconds, so by now a missing one counts as an error too.
        Run(Waits.Seconds(2));
        Assert.All(Rows, row => Assert.Same(faces.Of(row.Member.userId), row._profileImage.Sprite));
    }

    private void AssertWhole()
    {
        var view = widget._list.Node.Rect!;
        // Keeps the rows that overlap the view, from top to bottom. Y grows upwards, so a row
        // reaches from Top down to Top minus Height.
        var rows = Rows.Select(row => (Row: row, Top: view.Node.ToLocalPoint(row.Node.ToWorldPoint(new(row.Node.Rect!.Rect.Max, 0))).Y))
            .Where(row => row.Top > view.Rect.Min.Y && row.Top - LeaderboardItemView.Height < view.Rect.Max.Y).OrderByDescending(row => row.Top).ToList();
        // Ids from g-1 to g-100 have at most five characters, so a longer one belongs to the
        // signed-in user.
        Assert.All(rows, row => Assert.StartsWith(row.Row.Member.userId!.Length > 5 ? "You" : "g-", row.Row._usernameText.Content));
        // A row may still lack its picture, but it must not show another member's.
        Assert.All(rows, row => Assert.True(row.Row._profileImage.Sprite is not { } face || face == faces.Of(row.Row.Member.userId)));
        Assert.All(rows.Zip(rows.Skip(1)), pair => Assert.Equal(LeaderboardItemView.Height, pair.First.Top - pair.Second.Top, 0.5f));
        // Only beyond the first and the last one there is nothing.
        if (rows[0].Row._rankText.Content != "1") Assert.True(rows[0].Top >= view.Rect.Max.Y - 0.5f);
        if (rows[^1].Row._usernameText.Content != "You") Assert.True(rows[^1].Top - LeaderboardItemView.Height <= view.Rect.Min.Y + 0.5f);
    }

    private sealed class Kinds : ITagsRepository
    {
        public Task<List<TagData>> FetchAllTags() =>
            Task.FromResult(kinds.Select(kind => new TagData { Type = kind, DisplayName = kind.ToUpperInvariant() }).ToList());
    }

    private sealed class LateRankings : ILeaderboardService
    {
        public async Task<LeaderboardData?> FetchLeaderboardByTag(string tagType)
        {
            // The later ones come sooner.
            await Waits.Seconds(2 - 0.25f * Array.IndexOf(kinds, tagType));
            return new(tagType,
                [.. Enumerable.Range(1, 100).Select(rank => new LeaderboardMember($"{tagType}-{rank}", $"{tagType}-{rank}", rank, rank, 0, ""))], default);
        }
    }

    private sealed class Faces : IProfilePictureThumbService
    {
        private readonly Dictionary<string, Sprite> sprites = [];

        /// <summary>
        /// Made on first use and then reused, so comparing references tells whose face a row shows.
        /// </summary>
        public Sprite Of(string? userId) => sprites.TryGetValue(userId!, out var known) ? known : sprites[userId!] = new(new Texture(1, 1));

        public async Task<Sprite?> GetOrCreateProfileThumbnail(string? userId)
        {
            // The face of g-1 comes at once, that of g-10 after 0.2 and that of g-100 after 0.4
            // seconds, so a later request can be answered first.
            await Waits.Seconds(userId!.Length % 3 * 0.2f);
            return Of(userId);
        }

        public void Dispose() { }
    }
}
