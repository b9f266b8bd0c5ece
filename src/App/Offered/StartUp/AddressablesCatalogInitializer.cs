namespace Moxaris.Assets;

/// <summary>Loads the catalogues for a scene that runs without the app's start-up.</summary>
public sealed class AddressablesCatalogInitializer : Initializer
{
    [Authored] public string catalogBaseUrl = MoxarisUrls.CloudfrontUrl;
    [Authored] public List<string> contentTypes = ["static", "generative", "looks"];

    protected override string _InitializationSuccessMessage => "Loaded Addressables content catalogs";

    protected override Task InitializeAsync()
    {
        var service = AddressablesCatalogService.Instance ?? new();
        return service.AreCatalogsLoaded ? Task.CompletedTask : service.LoadCatalogsAsync(catalogBaseUrl, contentTypes);
    }
}
