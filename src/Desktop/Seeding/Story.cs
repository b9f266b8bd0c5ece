/*
 * Plays out some forty days of activity on the running services, moving their clock before the
 * steps so that things get believable dates. Tell signs everybody in, then has clothes designed,
 * looks published, and finally posts tagged and liked. The order matters, as each stage leaves
 * what the next needs: users, then saved designs with their ids and the mixed colours, then the
 * posts. Times are offsets from one moment taken at the start, and random choices come from one
 * seeded generator.
 */
using Moxaris.Components.Avatars;
using Moxaris.CustomWearables.Model;
using Moxaris.Engine.Graphics;
using Moxaris.Looks;
using Moxaris.Services.Model;

namespace Moxaris.Desktop.Seeding;

/// <summary>What happened lately among the users of a fresh start. They do it through the clients of the app.</summary>
/// <param name="pictures">The folder of those that the looks have.</param>
/// <param name="setTime">Says when the next thing happens.</param>
/// <param name="code">Gives the one-time code that was sent last.</param>
internal sealed class Story(string pictures, Action<DateTimeOffset> setTime, Func<string> code)
{
    private const string MainUser = "mirabel";

    /// <summary>They like and rate what others show. Their own looks never got a video: no feed shows them, and no ranking counts them.</summary>
    private static readonly string[] others =
        ["gravelpit", "saffronmoth", "harbor_lys", "teodor", "plumline", "birchandbee", "marzipan_jo",
            "calloway", "nettle_sun", "velvetcrow", "ottoline", "kitefolk", "unsigned_una"];

    /// <summary>Whom the main user doesn't want to see.</summary>
    private static readonly string[] blocked = ["gravelpit", "plumline", "calloway"];

    /// <summary>Whose looks are what: one tag is for everybody, one is new, and one never met the main user.</summary>
    private static readonly (string Tag, string[] Creators)[] ratings =
    [
        ("bold", [.. Author.All.Select(author => author.Name), .. others]),
        ("sleek", ["odette_lune", "noor_amber", "quillforge", MainUser]),
        ("retro", ["casimir", "okello", "pixel_pascoe", "ivo_pell", "wrenfield"]),
        ("cozy", [MainUser, "juniperfox", "wrenfield", "ivo_pell", "tamsin", "casimir"]),
        ("dreamy", ["odette_lune", MainUser, "salome_k", "noor_amber", "tamsin"]),
        ("fresh", ["juniperfox", "okello", "tamsin", "salome_k", MainUser, "wrenfield", "pixel_pascoe"]),
        ("playful", ["pixel_pascoe", "okello", MainUser, "salome_k", "juniperfox"]),
    ];

    /// <summary>
    /// Taken once, so that offsets agree however long the run takes.
    /// </summary>
    private readonly DateTimeOffset now = DateTimeOffset.UtcNow;
    /// <summary>
    /// The fixed seed repeats the same draws in each run. An added or moved draw changes those
    /// after it.
    /// </summary>
    private readonly Random chance = new(7);
    private readonly Dictionary<string, SeedUser> users = [];
    /// <summary>
    /// Filled by Publish and read by Some, which needs the time to place reactions after the post.
    /// </summary>
    private readonly List<(string Creator, string FeedId, DateTimeOffset Time)> posts = [];
    /// <summary>
    /// From the design to the wearable that the service saved, whose id looks and closets refer to.
    /// </summary>
    private readonly Dictionary<Design, Services.Model.Wearable> designs = [];
    /// <summary>
    /// Set in DesignClothes and worn by the main user's avatar in ShowLooks.
    /// </summary>
    private string ownSkin = "", ownHair = "";

    public async Task Tell()
    {
        // One at a time, because all sign-ins read their code from the same place.
        foreach (var name in Author.All.Select(author => author.Name).Concat(others)) users[name] = await SeedUser.SignIn(name, code);
        await DesignClothes();
        await ShowLooks();
        await Rate();
    }

    private async Task DesignClothes()
    {
        var main = users[MainUser];
        // Before the first post, which comes 38 days back, so that clothes are older than the
        // looks.
        setTime(now.AddDays(-40));
        foreach (var design in (Design[])[Designs.NeonTee, Designs.EveningJoggers])
            designs[design] = await main.Save(await Designs.Create(main, design, pictures, thriftable: false));
        foreach (var (name, design) in Designs.Offered)
        {
            // For a design with a picture, such as the daisy tee, the maker uploads it first and
            // the document gets the new id. For the others the null changes nothing, as they have
            // no region with the marker.
            var print = design.Print == null ? null : await Designs.OwnPattern(users[name], design.Print, now);
            designs[design] = await users[name].Save(await Designs.Create(users[name], design, pictures, thriftable: true, print?.TextureId));
        }

        setTime(now.AddDays(-3));
        await main.Take(designs[Designs.DaisyTee]);
        await users["juniperfox"].Take(designs[Designs.MossHoodie]);
        foreach (var name in blocked) await main.Block(users[name]);

        await Designs.OwnPattern(main, "pattern-0003-leaves_thumbnail", now);
        foreach (var style in (Style[])[Designs.Plain(0x7C8F5A, "surface-0004-knit"),
            Designs.Plain(0xFF4F9A, "surface-0011-satin"), Designs.Plain(0x2E4A7D, "surface-0003-denim")])
            await Designs.Keep(main, GameFeature.GameFeatureTypeEnum.UgcStyles, style.Id, style);
        // The ids of this skin and of the first hair are dropped: they are merely kept for the
        // user to choose, while the second of each is worn.
        await MixSkin("#8FBCE6FF");
        ownSkin = await MixSkin("#B98A6BFF");
        await MixHair("#2E3A2BFF", "#8FD14FFF");
        ownHair = await MixHair("#4A2140FF", "#FF8AC4FF");

        Task<string> MixSkin(string color) => Designs.KeepColor(main, GameFeature.GameFeatureTypeEnum.UgcCustomSkin, id => new { Id = id, BaseColor = color });

        // Two colours fill four channels: the root is base and R, the tip is G and B.
        Task<string> MixHair(string root, string tip) => Designs.KeepColor(main, GameFeature.GameFeatureTypeEnum.UgcCustomHair,
            id => new { Id = id, ColorBase = root, ColorR = root, ColorG = tip, ColorB = tip });
    }

    private async Task ShowLooks()
    {
        // One a day, from 38 days back to 26 for the thirteenth. Avatars repeat from the start if
        // there are fewer people than names. Nothing is uploaded for these looks, which is why
        // they have no video.
        for (var i = 0; i < others.Length; i++)
        {
            setTime(now.AddDays(-38 + i));
            var (user, avatar) = (users[others[i]], People.All[i % People.All.Count].SerializeDefinition());
            await user.SaveAvatar(avatar);
            await Publish(user, (await user.Looks.CreateLookAsync(new("", "", "", avatar)))!, now.AddDays(-38 + i));
        }
        foreach (var author in Author.All)
        {
            // The main user wears the skin, hair and clothes made in DesignClothes; the others
            // wear their first look.
            await users[author.Name].SaveAvatar(author.Name == MainUser ? author.InOwnThings(ownSkin, ownHair,
                designs[Designs.DaisyTee].WearableId!, designs[Designs.EveningJoggers].WearableId!) : author.LookAt(0).AvatarDefinition!);
            // Number 0, as faces are taken for first looks alone.
            await users[author.Name].Upload("profile.png", Png(new LookFiles(pictures, author, 0).Face));
        }
        // Everybody's first, then everybody's second: no feed shows one person several times in a row.
        var looks = Enumerable.Range(0, 3).SelectMany(look => Author.All.Where(author => look < author.Looks.Length).Select(author => (author, look))).ToList();
        for (var i = 0; i < looks.Count; i++)
        {
            // Posts are 16 hours apart, and the last is one hour old: for three looks this gives
            // -33, -17 and -1 hours.
            var time = now.AddHours((i - looks.Count) * 16 + 15);
            setTime(time);
            await Publish(users[looks[i].author.Name], await Save(looks[i].author, looks[i].look), time);
        }
        setTime(now.AddHours(-2));
        // Takes the first author for the main user, so MainUser must stay first in Author.All.
        // Neither of the two looks that follow is published: one has a picture but no video, the
        // other has neither.
        var (main, drafts) = (Author.All[0], users[MainUser].Looks);
        await Save(main, 1, hasVideo: false);
        var unfinished = main.LookAt(0);
        await drafts.CreateLookAsync(new("", "", unfinished.SceneId, unfinished.AvatarDefinition));
    }

    private async Task<Look> Save(Author author, int number, bool hasVideo = true)
    {
        var (user, look) = (users[author.Name], author.LookAt(number));
        // The author takes the designs into the closet before the look that wears them is made.
        foreach (var design in Designs.WornIn(author, number)) await user.Take(designs[design]);
        // Uses the saved ids here, whereas LookFiles puts names in their place. So the files are
        // found through LookFiles and not from this definition.
        look.AvatarDefinition = author.Wearing(number, design => designs[design].WearableId!);
        // The look is created before its files go up, because the upload paths contain its id; the
        // update below then adds the addresses.
        var saved = (await user.Looks.CreateLookAsync(look.ToLookCreate()))!;
        var files = new LookFiles(pictures, author, number);
        var picture = await user.Upload(LooksService.GetThumbnailUploadPath(saved.LookId), Png(files.Picture));
        var video = hasVideo ? await user.Upload(LooksService.GetVideoUploadPath(saved.LookId), await File.ReadAllBytesAsync(files.Video)) : null;
        return (await user.Looks.UpdateLookByIdAsync(new(look.AnimationId, "", look.SceneId,
            look.AvatarDefinition, thumbnail: picture, videoClip: video), saved.LookId))!;
    }

    /// <summary>
    /// The pictures on disk are JPEG files, and are uploaded as PNG.
    /// </summary>
    private static byte[] Png(string file) => ImageCodec.EncodePng(ImageCodec.DecodeNow(File.ReadAllBytes(file))!);

    /// <summary>
    /// The time must be the one the clock was set to, as it is only noted here and not sent.
    /// </summary>
    private async Task Publish(SeedUser user, Look look, DateTimeOffset time) => posts.Add((user.Name,
        (await user.Feed.CreateFeedAsync(new(look.LookId, look.AnimationId, "", look.SceneId, look.AvatarDefinition)))!.FeedId!, time));

    private async Task Rate()
    {
        // Those named earlier in a list get more raters, by whole-number division: for the four of
        // "sleek" the counts are 2, 2, 1 and 1.
        foreach (var (tag, creators) in ratings)
            foreach (var (place, creator) in creators.Index())
                foreach (var (rater, post) in Some(creator, 1 + (creators.Length - place) / 3)) await rater.Feed.TagFeedAsync(post, tag);
        // Asks for 6 to 15 fans, as the upper bound is excluded; repeats can make it fewer.
        foreach (var creator in Author.All)
            foreach (var (fan, post) in Some(creator.Name, chance.Next(6, 16))) await fan.Feed.LikeFeedAsync(post);
    }

    /// <summary>Some users who each do something about one of the creator's posts, after it came.</summary>
    private IEnumerable<(SeedUser User, string Post)> Some(string creator, int count)
    {
        // The creator must have published something: with no posts, the index below throws.
        var own = posts.FindAll(post => post.Creator == creator);
        // Leaves out the creator and, in both directions, pairs with a block between them.
        var able = users.Values.Where(user => user.Name != creator && !IsBlocked(user.Name, creator) && !IsBlocked(creator, user.Name));
        // GetItems may draw a user repeatedly, and Distinct drops the repeats, so count is the
        // most that can come.
        foreach (var user in chance.GetItems([.. able], count).Distinct())
        {
            var post = own[chance.Next(own.Count)];
            // Falls between the post and now. The clock is set just before each yield, so the
            // caller must act on one result before asking for the next; collected into a list
            // first, all actions would happen at the last time.
            setTime(post.Time + (now - post.Time) * chance.NextDouble());
            yield return (user, post.FeedId);
        }

        // Only the main user blocks anybody.
        static bool IsBlocked(string by, string name) => by == MainUser && blocked.Contains(name);
    }
}
