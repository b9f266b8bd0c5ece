using Moxaris.Engine.Assets;

namespace Moxaris.Assets;

/// <summary>The family of all assets with these labels. They are looked up on first use, and again on request or when the catalogues change.</summary>
public class LabeledAssetsProvider<T>(IAssetsService assetsService, IEnumerable<object> labels, MergingMode mergingMode)
    : AssetsProvider<T>(assetsService) where T : class
{
    private readonly object[] labels = [.. labels];

    // The newest lookup. Whoever waits for an older one finds it replaced and waits again.
    private Completion<FamilyMembers>? reload;
    private int catalogVersion;

    /// <summary>Looks the labels up again. What is asked meanwhile gets the new answer.</summary>
    public Task ReloadResourceLocationsAsync() => LookUp(Begin());

    /// <param name="callback">Gets each asset as soon as it is loaded.</param>
    /// <param name="releaseDependenciesOnFailure">Whether one failure may cost the others, too.</param>
    public virtual async Task<Ref<IList<T>>> LoadAllAssetsAsync(Action<T>? callback, bool releaseDependenciesOnFailure) =>
        await AssetsService.LoadAssetsAsync((await GetFamilyAsync()).Locations, callback, releaseDependenciesOnFailure);

    public override string ToString() => $"LabeledAssetsProvider with labels: {{ {string.Concat(labels.Select(label => label + ", "))} }}";

    protected override async Task<FamilyMembers> GetFamilyAsync()
    {
        while (true)
        {
            var newest = reload;
            if (newest == null || catalogVersion != AssetCatalogs.Version) LookUp(newest = Begin()).Forget();
            try
            {
                return await newest;
            }
            catch (OperationCanceledException)
            {
            }
        }
    }

    private Completion<FamilyMembers> Begin()
    {
        var replaced = reload;
        var current = reload = new();
        catalogVersion = AssetCatalogs.Version;
        replaced?.TrySetCanceled();
        return current;
    }

    private async Task LookUp(Completion<FamilyMembers> current)
    {
        IReadOnlyList<IResourceLocation> locations = [];
        try
        {
            locations = await AssetsService.LoadResourceLocationsAsync<T>(labels, mergingMode);
        }
        catch (Exception exception)
        {
            CrashReporter.LogWarning($"The assets of {this} can't be looked up: {exception}");
        }
        if (reload != current) return;
        // Those who wait see an empty family. Its catalogue may come later, so whoever asks next looks it up again.
        if (locations.Count == 0) reload = null;
        current.TrySetResult(new(locations));
    }
}
