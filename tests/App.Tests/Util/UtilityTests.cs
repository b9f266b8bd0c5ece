/*
 * Pins down the app's small helpers: kept answers, snapping, averages, signing, caching, paging,
 * addresses, hashes and texts for people. Most tests hand a helper plain values and compare its
 * exact result, so a changed boundary or rounding shows at once. Those on paging and indexing also
 * read Reports, because these helpers skip bad input and report it instead of throwing.
 */
using System.Numerics;

namespace Moxaris.App.Tests.Util;

public class UtilityTests : AppTest
{
    [Fact]
    public void What_failed_or_brought_nothing_is_asked_for_again()
    {
        var (answer, asked) = (new KeptAnswer<int>(number => number > 0), 0);
        // The first call fails, the second brings 0, which the condition refuses, and later calls
        // return their own number, since asked has already been raised.
        Task<int> Ask() => asked++ switch
        {
            0 => Task.FromException<int>(new HttpRequestException()),
            1 => Task.FromResult(0),
            _ => Task.FromResult(asked),
        };
        Assert.True(answer.Get(Ask).IsFaulted);
        // The 0 is returned but not kept, so the next Get asks a third time and receives 3. The
        // last Get repeats 3, where a fourth call would have given 4.
        Assert.Equal([0, 3, 3], Enumerable.Range(0, 3).Select(_ => Run(answer.Get(Ask))));
    }

    [Theory]
    [InlineData(0.3f, 1, 1, 2)]
    [InlineData(1.4f, 1, 1, 2)]
    [InlineData(3, 4, 2, 4)]
    [InlineData(4, 4, 2, 4)]
    [InlineData(5.9f, 4, 4, 8)]
    [InlineData(6, 8, 4, 8)]
    public void Values_snap_to_powers_of_two(float value, float nearest, float lower, float higher)
    {
        // A value midway goes up, so 3 becomes 4 and 6 becomes 8. Below 1 the result stays at 1.
        Assert.Equal(nearest, ValueSnapping.SnapTo(value, ValueSnapping.Method.NearestPowerOfTwo));
        // Lower means strictly below for an exact power, so 4 gives 2, while the higher power of 4
        // is 4 itself.
        Assert.Equal(lower, ValueSnapping.SnapTo(value, ValueSnapping.Method.LowerPowerOfTwo));
        Assert.Equal(higher, ValueSnapping.SnapTo(value, ValueSnapping.Method.HigherPowerOfTwo));
    }

    [Fact]
    public void A_surface_gets_pixels_by_its_size_within_bounds()
    {
        var density = new SurfacePixelDensity
        {
            targetDensity = 1000, minPixelArea = 512, maxPixelArea = 4096, snappingMethod = ValueSnapping.Method.MultipleOf512,
        };
        // A size of 0.1 asks for 100 pixels and is raised to the minimum, 2 asks for 2000 and
        // snaps to 2048, and 50 asks for 50,000 and is held at the maximum.
        Assert.Equal([512, 2048, 4096], new[] { 0.1f, 2, 50 }.Select(density.CalculateTexturePixelArea));
    }

    [Fact]
    public void The_estimate_follows_short_windows_and_then_whole_ones()
    {
        var average = new AverageValue(5, 2);
        var estimates = new List<float>();
        foreach (var sample in new float[] { 1, 2, 3, 4, 5, 7, 7, 7, 7, 7 })
        {
            average.AddValue(sample);
            estimates.Add(average.Value);
        }
        // Until five samples are in, pairs give the estimate: 1.5 from 1 and 2, then 3.5 from 3
        // and 4. The fifth sample brings the mean of all five, 3, which holds until the next five
        // are complete. Their mean is 7, and the estimate moves to 5, midway between the two.
        Assert.Equal([1, 1.5f, 1.5f, 3.5f, 3, 3, 3, 3, 3, 5], estimates);
    }

    [Fact]
    public void Texts_are_signed_with_a_secret()
    {
        // The second test case of RFC 4231.
        const string signature = "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843";
        // Signing the same text twice in one call shows that nothing left from the first signature
        // gets into the second.
        Assert.Equal([signature, signature], Run(HmacSigningUtility.SignMultipleAsync(
            ["what do ya want for nothing?", "what do ya want for nothing?"], "Jefe")));
    }

    [Fact]
    public void Cached_answers_end_with_their_time()
    {
        var time = new FakeClock();
        var cache = new RuntimeCache(time);
        Assert.True(cache.RegisterRecord("id", 5, 10));
        // A record that is still valid is not overwritten, and the caller learns so from the
        // false.
        Assert.False(cache.RegisterRecord("id", 6, 10));
        // Asking with the wrong type finds nothing, but it doesn't remove the record, as the next
        // line shows.
        Assert.False(cache.TryGetValidRecord<string>("id", out _));
        Assert.True(cache.TryGetValidRecord<int>("id", out var record) && record == 5);

        // Somebody puts the clock back.
        time.Sleep(TimeSpan.FromHours(-1));
        // The record must end after ten seconds have passed, though the clock shows an earlier
        // time than at registration. The tenth second itself is already too late.
        time.Advance(TimeSpan.FromSeconds(10));
        Assert.False(cache.TryGetValidRecord<int>("id", out _));
        Assert.True(cache.RegisterRecord("id", 6, 10));
    }

    [Fact]
    public void A_tracked_set_tells_what_came_and_went()
    {
        var set = new TrackedHashSet<string>(["a", "b"]);
        set.TrackAndSet(["b", "c"]);
        Assert.Equal(["c", "a", "b"], [set.AddedItems.Single(), set.RemovedItems.Single(), set.UnchangedItems.Single()]);

        // The set is its own source here, so its items must be read before they are cleared, or
        // both would count as removed.
        set.TrackAndSet(set);
        Assert.False(set.Modified);
        Assert.Equal(2, set.UnchangedItems.Count);
    }

    [Fact]
    public void Pages_are_asked_for_in_order_and_a_failed_one_is_skipped()
    {
        var pages = new List<int>();
        var results = Run(ApiUtils.PaginateRequest(Enumerable.Range(0, 120).ToList(), page =>
        {
            pages.Add(page.Count);
            // The second page throws at the call itself and not through a returned task. The
            // others answer with their first and last number, which shows which pages made it into
            // the results.
            return pages.Count == 2 ? throw new IOException("gone") : Task.FromResult<List<int>>([page[0], page[^1]]);
        }));

        Assert.Equal([50, 50, 20], pages);
        Assert.Equal([0, 49, 100, 119], results);
        // Pages are counted from 0 in the report, so the second one is page 1.
        Assert.Equal(["Error Exception on page 1", "exception gone"], Reports);
    }

    /// <summary>
    /// The port 8080 goes along with the http scheme, while escapes such as %2F and %2B stay as
    /// they are, since decoding them would change the text a signature covers. A missing scheme is
    /// added and a bare space is escaped.
    /// </summary>
    [Theory]
    [InlineData("http://cdn.moxaris.test:8080/a%2Fb/c.png?sign=x%2By%3D&n=1#top", "https://cdn.moxaris.test/a%2Fb/c.png?sign=x%2By%3D&n=1#top")]
    [InlineData("https://cdn.moxaris.test/a b.png", "https://cdn.moxaris.test/a%20b.png")]
    [InlineData("cdn.moxaris.test/a.png", "https://cdn.moxaris.test/a.png")]
    public void Addresses_become_secure_and_keep_their_signature(string url, string expected) =>
        Assert.Equal(expected, ApiUtils.FormatUrlToHttps(url));

    [Fact]
    public void Records_are_indexed_though_some_are_bad()
    {
        (string? Key, string? Value)[] items = [("a", "1"), (null, "2"), ("b", null), ("a", "3"), ("bad", "4"), ("c", "5")];

        var index = items.ToDictionaryGraceful(item => item.Key, item => item.Value, key => key != "bad");

        // The first value for a key wins, so "a" keeps 1 and the later 3 is only reported.
        Assert.Equal(["a1", "c5"], index.Select(entry => entry.Key + entry.Value));
        Assert.Equal(
            ["Skipping item with null key.", "Value for key b is null.", "Duplicate key found: a. Skipping.", "Invalid key: bad. Skipping."],
            Reports.Select(report => report["Warning [DictionaryUtils] ".Length..]));
    }

    // These values are part of what users have stored.
    [Theory]
    [InlineData(0)]
    [InlineData(17, null)]
    [InlineData(399, 1, 2)]
    [InlineData(372029373, "a")]
    [InlineData(-991521733, 1f, true, "Moxaris", DayOfWeek.Friday)]
    public void Combined_hashes_never_change(int expected, params object?[]? elements) =>
        Assert.Equal(expected, HashingUtils.GetCombinedHashCode(elements ?? [null]));

    [Fact]
    public void Colours_are_hashed_by_their_text_except_in_front()
    {
        var red = new Color(1, 0, 0);
        // Behind another element, a colour counts as its RGBA text, here "FF0000FF".
        Assert.Equal(HashingUtils.GetCombinedHashCode(5, "FF0000FF"), HashingUtils.GetCombinedHashCode(5, red));
        // In front, the numbers count instead. 0x3F800000 is the bit pattern of 1f, for red and
        // again for alpha, and the shift is done before the exclusive or. Green and blue are zero
        // and add nothing.
        Assert.Equal(0x3F800000 ^ 0x3F800000 >> 1, HashingUtils.GetCombinedHashCode(red));
        // 0x40000000 is the bit pattern of 2f. Shifted left by two, its only bit falls out of the
        // 32, so just the pattern of 1f is left.
        Assert.Equal(0x3F800000 ^ 0x40000000 << 2, HashingUtils.GetCombinedHashCode(new Vector2(1, 2)));
    }

    /// <summary>
    /// Units are cut and not rounded: 86340 seconds are 23 hours and 59 minutes and read as 23
    /// hours, and 730 days are still one year while 731 make two. A time that lies ahead reads as 0
    /// seconds ago.
    /// </summary>
    [Theory]
    [InlineData(0, "0 seconds ago")]
    [InlineData(59, "59 seconds ago")]
    [InlineData(60, "about a minute ago")]
    [InlineData(120, "about 2 minutes ago")]
    [InlineData(3600, "about an hour ago")]
    [InlineData(86340, "about 23 hours ago")]
    [InlineData(86400, "yesterday")]
    [InlineData(2 * 86400, "about 2 days ago")]
    [InlineData(59 * 86400, "about a month ago")]
    [InlineData(364 * 86400, "about 12 months ago")]
    [InlineData(730 * 86400, "about a year ago")]
    [InlineData(731 * 86400, "about 2 years ago")]
    [InlineData(-(3 * 86400 + 2 * 3600 + 5), "0 seconds ago")]
    public void Times_read_as_people_say_them(int seconds, string expected) =>
        Assert.Equal(expected, FormattingUtils.FormatTime(2_000_000_000 + seconds, 2_000_000_000));

    [Fact]
    public void Counts_are_short()
    {
        decimal[] counts = [999, 1000, 1250, 999_999, 2_500_000, -4200, 1_000_000_000];
        // Thousands keep one decimal, with 1.25 rounded up to 1.3, and millions keep none, so 2.5
        // becomes 3. The unit is chosen before rounding, which is why 999,999 reads 1000K and not
        // 1M.
        Assert.Equal(["999", "1K", "1.3K", "1000K", "3M", "-4.2K", "1B"], counts.Select(FormattingUtils.GetFormattedString));
    }

    [Fact]
    public void Dates_turn_into_seconds_and_back()
    {
        // A date in 2040 lies beyond the seconds a signed 32-bit number can count, which end in
        // January 2038.
        var late = new DateTime(2040, 1, 2, 3, 4, 5, DateTimeKind.Utc);
        Assert.Equal(late, FormattingUtils.ConvertDecimalEpochToDate(FormattingUtils.ConvertDateToDecimalEpoch(late)).UtcDateTime);
        Assert.Equal(late.ToUnixTimeMilliSeconds(), late.ToLocalTime().ToUnixTimeMilliSeconds());
        // DateTime equality compares the ticks and ignores the kind, so the result is brought to
        // UTC before it is compared.
        Assert.Equal(late, late.ToUnixTime().ToDateTimeFromUnixTime().ToUniversalTime());
    }

    [Fact]
    public void Marks_of_the_content_say_what_belongs_there()
    {
        // string is a class and no interface, so it is left out while the order of the others
        // stays.
        Assert.Equal([typeof(IDisposable), typeof(ICloneable)],
            new ImplementsAttribute(typeof(IDisposable), typeof(string), typeof(ICloneable)).InterfaceTypes);
        Assert.Equal([true, false], new[] { 0, -1 }.Select(index => new SceneReference("Main", "Assets/Main.scene", index).isInBuild));
    }

    [Fact]
    public void On_a_sharp_screen_a_drag_begins_after_more_pixels()
    {
        // The app may be loaded anew.
        for (var load = 0; load < 2; load++)
        {
            var input = new Node("Input");
            input.Add<Moxaris.UI.Gestures.DragThresholdDpiScaler>();
            Step();
            // Ten pixels at 160 dpi is the base, so 320 dpi would give 20, and the cast cuts off
            // fractions. The second round would fail if the scaler multiplied the threshold that
            // the first round had already raised.
            Assert.Equal((int)(VirtualScreen.Dpi * 10 / 160), Engine.Input.Pointers.DragThreshold);
            input.DestroyImmediate();
        }
    }
}
