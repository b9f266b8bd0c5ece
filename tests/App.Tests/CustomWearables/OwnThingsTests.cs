/*
 * Follows patterns, projected pictures, skin colours and styles from creation to deletion, in the
 * cloud and in the data folder of the device. Patterns and Styles build a new service each time
 * they are read, so a check made through them can't rest on what an earlier instance remembers; a
 * test that needs one instance for several calls keeps it in a local. Tests of the cloud sign in
 * before they use it, and signing in with another number changes whose things are seen.
 * Interference stands in for a bad connection within its using scope.
 */
using Moxaris.Accounts;
using Moxaris.App.Tests.Accounts;
using Moxaris.Assets;
using Moxaris.Components.Api.CloudSave;
using Moxaris.Components.Avatars;
using Moxaris.Components.Avatars.Context;
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.CustomWearables.Styles;
using Moxaris.Engine.Files;
using Moxaris.Services.Model;
using FeatureType = Moxaris.Services.Model.GameFeature.GameFeatureTypeEnum;
using Pattern = Moxaris.CustomWearables.Model.Pattern;

namespace Moxaris.App.Tests.CustomWearables;

/// <summary>What people keep for their designs, in the cloud and on the device.</summary>
public sealed class OwnThingsTests : SignedInTest
{
    private static MoxarisAppStateManager States => ServiceManager.Need<MoxarisAppStateManager>();

    /// <summary>
    /// The two functions write and read the same property, so the id under which the cloud keeps a
    /// pattern is also its TextureId.
    /// </summary>
    private static CustomPatternRemoteLoaderService Patterns => new(ServiceManager.Need<IMoxarisS3Service>(),
        new CloudFeatureSaveService<Pattern>(FeatureType.UgcCustomPatterns, Account,
            new PatternCloudSaveJsonSerializer(), (pattern, id) => pattern.TextureId = id, pattern => pattern.TextureId),
        new ImageLoader(), Account);

    /// <summary>
    /// No function to set an id is given, because a style's Id follows from its values.
    /// </summary>
    private static RemoteStyleDataRepository Styles => new(
        new CloudFeatureSaveService<Style>(FeatureType.UgcStyles, Account, new StyleCloudSaveJsonSerializer(), null, style => style.Id),
        StyleServiceStates.CustomStyle, States);

    [Fact]
    public void A_picture_on_a_garment_is_kept_under_its_id_and_its_copy_can_be_deleted()
    {
        Run(SignIn("+14155550194"));
        var pictures = new ProjectedTextureRemoteLoaderService(ServiceManager.Need<IMoxarisS3Service>(), new ImageLoader());
        // Four bytes a pixel, in the order red, green, blue, alpha: one green pixel and one red.
        var stored = Run(pictures.CreateProjectedTextureAsync(new Texture(2, 1, [0, 255, 0, 255, 255, 0, 0, 255])))!;
        using (var loaded = Run(pictures.LoadProjectedTextureAsync(stored))) Assert.Equal((stored.ProjectionId, 2), (loaded.Item!.Name, loaded.Item.Width));

        // The upload leaves a copy on the device, named after the id. It has to exist first, or
        // its absence after the deletion would say nothing.
        var copy = Path.Combine(Folders.Data, "S3UploadCache", "ProjectedTextures", stored.ProjectionId + ".png");
        Assert.True(File.Exists(copy));
        Assert.True(Run(pictures.DeleteProjectedTextureAsync(stored)));
        Assert.False(File.Exists(copy));
    }

    [Fact]
    public void A_pattern_is_there_for_its_maker_and_for_clothes_that_have_it_also_once_it_is_deleted()
    {
        Run(SignIn("+14155550195"));
        // The first pixel is fully transparent and the second opaque red, so bytes 3 and 7 are the
        // alphas that have to come back as 0 and 255.
        var (clear, red) = (new Texture(2, 1, [0, 0, 0, 0, 255, 0, 0, 255]), new Pattern { Scale = 3 });
        // Null as the id asks for a new pattern; the returned id is the key to everything below.
        var id = Run(Patterns.CreateOrUpdateCustomPatternAsync(clear, red, null))!;
        Assert.Equal(3, Run(Patterns.LoadCustomPatternAsync(id))!.Scale);
        using (var own = Run(Patterns.LoadCustomPatternTextureAsync(id)))
            Assert.Equal((0, 255), (own.Item!.Pixels[3], own.Item.Pixels[7]));
        Assert.True(Run(Patterns.DeletePatternAsync(id)));
        Assert.Empty(Run(Patterns.GetAllCustomPatternIdsAsync()));
        // Deleting takes the pattern off its maker's list, but the texture must still load by id
        // for clothes that use it.
        using (var kept = Run(new UgcPatternsProvider(Patterns, null!).LoadAssetAsync(id))) Assert.Equal(2, kept.Item!.Width);

        Run(SignIn("+14155550196"));
        var others = Patterns;
        // This asks only about the signed-in person's own patterns. For those of others the owner
        // has to be found first, as the texture is loaded by owner and id together.
        Assert.False(Run(others.DoesCustomPatternExistAsync(id)));
        var owner = Run(others.DoesCustomPatternFromOtherUser(id))!;
        using (var worn = Run(others.LoadCustomPatternTextureAsync(owner, id))) Assert.Equal(2, worn.Item!.Width);
        // An id with path parts must be refused with an exception, of whatever type, and not be
        // followed out of the owner's place.
        Assert.ThrowsAny<Exception>(() => Run(others.LoadCustomPatternTextureAsync(owner, "../../other")));
    }

    [Fact]
    public void What_was_done_counts_as_done_also_when_the_answer_gets_lost()
    {
        Run(SignIn("+14155550195"));
        var colors = CustomSkinServiceInstaller.MakeRepository();
        // Answers to reading requests still arrive, so the repository can find out whether a
        // change took effect and report it as done.
        using (Interference.LoseAnswers(request => request.Method != HttpMethod.Get))
        {
            var color = Run(colors.CreateAsync(new() { BaseColor = Color.White }))!;
            // Exactly one entry: a creation repeated after the lost answer must not leave a second
            // colour.
            Assert.Equal(color.Id, Assert.Single(Run(colors.GetIdsAsync())));
            color.BaseColor = Color.Black;
            Assert.Equal(Color.Black, Run(colors.UpdateAsync(color))!.BaseColor);
            Assert.True(Run(colors.DeleteAsync(color.Id!)));
            Assert.Empty(Run(colors.GetIdsAsync()));
        }
        var kept = Run(colors.CreateAsync(new() { BaseColor = Color.White }))!;
        // Here the deletion never arrives, and reading shows that the colour is still there, so
        // the result is false.
        using (Interference.CutOff(request => request.Method != HttpMethod.Get)) Assert.False(Run(colors.DeleteAsync(kept.Id!)));
        // Nobody says whether it is gone.
        using (Interference.LoseAnswers(_ => true)) Assert.False(Run(colors.DeleteAsync(kept.Id!)));
        Assert.Single(Run(colors.GetIdsAsync()));
    }

    [Fact]
    public void A_pattern_that_is_deleted_while_it_is_saved_stays_gone()
    {
        Run(SignIn("+14155550196"));
        var (patterns, picture) = (Patterns, new Texture(1, 1, [1, 2, 3, 255]));
        var id = Run(patterns.CreateOrUpdateCustomPatternAsync(picture, null, null))!;
        // Deliberately not waited for, so that the deletion falls into the running save. Both
        // calls go to the same instance.
        var saving = patterns.CreateOrUpdateCustomPatternAsync(picture, null, id);
        Assert.True(Run(patterns.DeletePatternAsync(id)));
        // The save has to finish before the list is read, or a late write that brings the pattern
        // back would go unnoticed.
        Run(saving);
        Assert.Empty(Run(patterns.GetAllCustomPatternIdsAsync()));
    }

    [Fact]
    public void Patterns_on_the_device_keep_every_value()
    {
        var patterns = new CustomPatternLocalLoaderService(new ImageLoader());
        var id = Run(patterns.CreateOrUpdateCustomPatternAsync(new Texture(1, 1, [1, 2, 3, 255]),
            new() { Hue = 0.3f, Offset = new(0.1f, 2), DuoColor1 = new(0.2f, 0.3f, 0.4f) }, null))!;
        // Read through a second instance, so the values come from the disk. They are compared
        // exactly: 0.3 times 255 is 76.5, so a colour kept in 8-bit steps would come back changed.
        var read = Run(new CustomPatternLocalLoaderService(new ImageLoader()).LoadCustomPatternAsync(id))!;
        Assert.Equal((0.3f, new(0.1f, 2), new Engine.Maths.Color(0.2f, 0.3f, 0.4f)), (read.Hue, read.Offset, read.DuoColor1));
        Assert.True(Run(patterns.DeletePatternAsync(id)));
        Assert.Empty(Run(patterns.GetAllCustomPatternIdsAsync()));
        using (var kept = Run(new UgcPatternsProvider(patterns, null!).LoadAssetAsync(id))) Assert.True(kept.IsAlive);
        // An id that leads out of the folder gives null here, whereas the cloud service throws for
        // a texture.
        Assert.Null(Run(patterns.LoadCustomPatternAsync("../other")));
    }

    [Fact]
    public void Patterns_of_the_device_move_to_the_cloud_once()
    {
        Run(SignIn("+14155550198"));
        Run(Account.GetUserId());
        var device = new CustomPatternLocalLoaderService(new ImageLoader());
        string[] ids = [.. Enumerable.Range(0, 2).Select(_ => Run(device.CreateOrUpdateCustomPatternAsync(new Texture(1, 1, [1, 2, 3, 255]), null, null))!)];
        // An empty picture that belongs to no pattern. The move has to pass over it and still
        // bring both real ones across.
        File.WriteAllText(Path.Combine(Engine.Files.Folders.Data, "CustomPatterns", "damaged.jpg"), "");
        Run(CustomPatternLocalToCloudMigration.TryMigrationProcess(States, Patterns, ServiceManager.Need<IAccountService>()));
        Assert.Equal(ids.Order(), Run(Patterns.GetAllCustomPatternIdsAsync()).Order());
        // What the user deletes there stays away.
        Assert.True(Run(Patterns.DeletePatternAsync(ids[0])));
        // The second run must not bring back what was deleted after the first.
        Run(CustomPatternLocalToCloudMigration.TryMigrationProcess(States, Patterns, ServiceManager.Need<IAccountService>()));
        Assert.Equal([ids[1]], Run(Patterns.GetAllCustomPatternIdsAsync()));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_kept_style_of_any_colour_is_there_once_until_it_is_deleted(bool isInCloud)
    {
        if (isInCloud) Run(SignIn("+14155550194"));
        IDataRepository<Style> styles = isInCloud ? Styles : new DiskStyleDataRepository(StyleServiceStates.CustomStyle, States);
        // 0.1234 times 255 is about 31.5, which lies between two steps of an 8-bit colour. A style
        // read back may therefore differ slightly from this one, yet saving it twice must leave
        // one entry. The deletion below uses the Id of the style as it was read.
        var mixed = new Style { MaterialVersion = "1-0-0", Color = new(0.1234f, 0.5678f, 0.9f) };
        Run(styles.CreateAsync(mixed));
        Run(styles.CreateAsync(mixed));
        var kept = Assert.Single(Run(styles.GetAllAsync()));
        Assert.True(Run(styles.DeleteAsync(kept.Id)));
        Assert.Empty(Run(styles.GetAllAsync()));
    }

    [Fact]
    public void Styles_of_the_device_are_there_after_a_sudden_end()
    {
        // A new repository with a new state manager stands for a restart of the app: only what is
        // on the disk carries over.
        static DiskStyleDataRepository Start() => new(StyleServiceStates.CustomStyle, new MoxarisAppStateManager());
        static Style Sized(float scale) => new() { MaterialVersion = "1-0-0", SurfaceScale = scale };
        var styles = Start();
        var kept = Run(styles.BatchCreateAsync([Sized(1), Sized(2), Sized(3)]))!;
        Assert.True(Run(styles.DeleteAsync(kept[1].Id)));
        // Looks like a record that was cut off while it was being written.
        File.AppendAllText(Path.Combine(Engine.Files.Folders.Data, "CustomStyle.changes"), "\n7 {half");
        // The new style is saved after the broken record and must not be lost behind it. The next
        // start finds 1, 3 and 4: 2 was deleted, and the half record is skipped.
        Assert.NotNull(Run(Start().CreateAsync(Sized(4))));
        Assert.Equal([1, 3, 4], Run(Start().GetAllAsync()).Select(style => style.SurfaceScale).Order());
    }

    [Fact]
    public void Styles_of_the_device_move_to_the_cloud_and_a_damaged_one_holds_up_nobody()
    {
        Run(SignIn("+14155550197"));
        var style = new Style { MaterialVersion = "1-0-0", SurfaceScale = 2 };
        var local = new DiskStyleDataRepository(StyleServiceStates.CustomStyle, States);
        var kept = Run(local.CreateAsync(style))!;
        // Changed after saving, to show that the repository handed back a style of its own that
        // keeps the 2.
        style.SurfaceScale = 5;
        Assert.Equal(2, kept.SurfaceScale);
        var stored = States.GetState<LocalStoredStyleStates>(StyleServiceStates.CustomStyle)!;
        // A lone brace isn't complete JSON, so this entry can't be read as a style.
        stored.styles["damaged"] = "{";
        States.SetPermanentState(StyleServiceStates.CustomStyle, stored);

        // Reading from the cloud repository is what sets off the move; no other call is needed.
        Assert.Equal([2f], Run(Styles.GetAllAsync()).Select(one => one.SurfaceScale));
        // The moved style is gone from the device, while the unreadable one stays there and isn't
        // thrown away.
        Assert.Equal(["damaged"], States.GetState<LocalStoredStyleStates>(StyleServiceStates.CustomStyle)!.styles.Keys);
    }
}
