/*
 * Passes each request to all services without waiting in between, then waits until they have all
 * answered. First picks the winner for a single asset by the order of the services, not by speed,
 * and All joins the lists in that same order. A failed task of one service fails the whole call;
 * with no services the result is a default reference or an empty list.
 */
using Moxaris.Engine.Assets;

namespace Moxaris.Assets;

/// <summary>Asks several services at once. For a single asset the first that has it wins; lists are put together.</summary>
public sealed class GroupedAssetsService : BaseAssetsService
{
    private IAssetsService[] services = [];

    public GroupedAssetsService(IEnumerable<IAssetsService>? services) => SetServices(services);

    public void SetServices(IEnumerable<IAssetsService>? services) => this.services = [.. services ?? []];

    public override Task<Ref<T>> LoadAssetAsync<T>(object key) => First(service => service.LoadAssetAsync<T>(key));

    public override Task<Ref<T>> LoadAssetAsync<T>(IResourceLocation location) => First(service => service.LoadAssetAsync<T>(location));

    public override Task<IReadOnlyList<IResourceLocation>> LoadResourceLocationsAsync(object key, Type? resourceType = null) =>
        All(service => service.LoadResourceLocationsAsync(key, resourceType));

    /// <summary>
    /// The mode works within each service only, so the joined list can hold the same key's
    /// locations from several services.
    /// </summary>
    public override Task<IReadOnlyList<IResourceLocation>> LoadResourceLocationsAsync(
        IEnumerable<object> keys, MergingMode mergingMode, Type? resourceType = null)
    {
        // Read once, since a lazy sequence would otherwise run again for each service that goes
        // through it.
        object[] asked = [.. keys];
        return All(service => service.LoadResourceLocationsAsync(asked, mergingMode, resourceType));
    }

    private async Task<Ref<T>> First<T>(Func<IAssetsService, Task<Ref<T>>> load)
    {
        var references = await Task.WhenAll(services.Select(load));
        var first = references.FirstOrDefault(reference => reference.IsAlive);
        // The other services may have loaded the asset too, so their references are given back
        // here and the caller is left with the winner alone.
        foreach (var other in references)
            if (other != first) other.Dispose();
        return first;
    }

    private async Task<IReadOnlyList<IResourceLocation>> All(Func<IAssetsService, Task<IReadOnlyList<IResourceLocation>>> find) =>
        [.. (await Task.WhenAll(services.Select(find))).SelectMany(locations => locations)];
}
