/*
 * Checks which bought pieces are announced as new, and that this survives a restart. The test
 * class is itself both metadata providers, so the list of bought names decides what the service
 * sees. FindItemsToPresent leaves its findings in the app state, where Presented reads them, and
 * KeepAsKnown turns them into known pieces. Calling Start again plays the restart: service and
 * state manager are new, and only stored state carries over.
 */
using Moxaris.Content;
using Moxaris.Models;
using Moxaris.UI.Behaviours;

namespace Moxaris.App.Tests.Closet;

public sealed class NewItemsTests : AppTest, IAvatarPresetWearableMetadataProvider, IAvatarUgcWearableTemplateMetadataProvider
{
    private readonly List<string> bought = [];
    private NewNftAvailabilityService service = null!;

    public NewItemsTests() => Start();

    [Fact]
    public void A_bought_piece_is_new_until_it_was_presented_also_after_a_restart()
    {
        bought.AddRange(["coat", "cap"]);
        Assert.True(Run(service.AreNewItemsAvailable()));
        Assert.True(Run(service.FindItemsToPresent()));
        // Nothing can be designed from the coat.
        Assert.Equal([("cap", "cap template")], Presented());
        service.KeepAsKnown();
        Start();
        // The coat counts as known too, though it was never presented for want of a template;
        // otherwise it would be reported as new at each start.
        Assert.Equal((false, false), (Run(service.AreNewItemsAvailable()), Run(service.FindItemsToPresent())));
        bought.Add("scarf");
        Assert.True(Run(service.FindItemsToPresent()));
        Assert.Equal([("scarf", "scarf template")], Presented());
    }

    [Fact]
    public void A_failure_presents_nothing_and_forgets_nothing()
    {
        bought.Add("cap");
        Run(service.FindItemsToPresent());
        service.KeepAsKnown();
        // This name makes the provider fail. KeepAsKnown after the failed search must leave the
        // known pieces alone, or the cap would be new again below.
        bought.Add("broken");
        Assert.False(Run(service.FindItemsToPresent()));
        service.KeepAsKnown();
        bought.Remove("broken");
        Assert.False(Run(service.FindItemsToPresent()));
    }

    /// <summary>
    /// The tee is listed in each successful answer without the NFT domain, so the tests also show
    /// that such a piece is not announced.
    /// </summary>
    public Task<List<AvatarPresetWearableMetadata>> GetAllAvailableAndOwnedAssetsAsync(bool showNonOwnedNfts) => bought.Contains("broken")
        ? Task.FromException<List<AvatarPresetWearableMetadata>>(new HttpRequestException("no network"))
        : Task.FromResult<List<AvatarPresetWearableMetadata>>(
            [new() { AssetAddress = "tee", Guid = "tee" },
                .. bought.Select(name => new AvatarPresetWearableMetadata { AssetAddress = name, Guid = name, Domain = CmsAssetDomain.NFT, Tags = ["sold"] })]);

    public Task<List<AvatarPresetWearableMetadata>> GetAllUnlockablesAvailableAsync() => throw new NotSupportedException();

    /// <summary>
    /// A template belongs to a piece through the parent guid, here simply the name.
    /// </summary>
    public Task<List<AvatarUgcWearableTemplateMetadata>> GetAllAvailableUgcwAssetsMetadataAsync(bool showNonOwnedNfts) =>
        Task.FromResult<List<AvatarUgcWearableTemplateMetadata>>(
            [.. bought.Where(name => name != "coat")
                .Select(name => new AvatarUgcWearableTemplateMetadata { AssetAddress = name + " template", ParentAssetGuids = [name] })]);

    private static List<(string?, string?)> Presented() =>
        [.. NewItemAvailableHelper.DeserializeNewItemAvailableState(StateNames.NewNFTItems)
            .Select(item => (item.staticAsset.AssetAddress, item.templateAsset.AssetAddress))];

    /// <summary>
    /// The old services are disposed first, so that the new state manager is the one that gets
    /// registered.
    /// </summary>
    private void Start()
    {
        ServiceManager.Dispose();
        var states = new MoxarisAppStateManager();
        ServiceManager.RegisterSelf(states);
        service = new(this, this, states);
    }
}
