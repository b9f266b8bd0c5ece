/*
 * Checks the design services as the running app wires them together, so each test takes them from
 * ServiceManager instead of building them. Asynchronous calls are waited for through Run, and the
 * results are compared with names, counts or liveness that the seeded content gives. Two tests put
 * Interference between the app and its web requests, which holds for as long as the using scope
 * lasts. The one that cuts off the catalog restarts the app inside that scope, because the failure
 * has to fall into the start itself.
 */
using Moxaris.App.Tests.Accounts;
using Moxaris.Components.Avatars;
using Moxaris.Components.Avatars.Context;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Assets;
using Moxaris.UGCW.Basic;
using Moxaris.UiDataProviders;
using Moxaris.UiDataProviders.Outfits;
using Moxaris.WardrobeAssets;

namespace Moxaris.App.Tests.CustomWearables;

/// <summary>The main person of the seed, with all services that the app starts.</summary>
public sealed class DesignServicesTests : WholeAppTest
{
    [Fact]
    public void People_wear_their_own_designs_and_those_of_others_with_their_patterns()
    {
        var person = Run(AvatarsFactory.CreateUnifiedMoxariAsync(
            Run(ServiceManager.Need<IAvatarService>().GetAvatarDefinitionAsync())!.SerializeDefinition()))!;
        // The _RGBAMask property picks out the cloth among all materials of the avatar.
        // ToDictionary throws when two of them share a name, so a garment that is there twice
        // fails here already.
        var cloth = person.Moxari.Renderer!.SharedMaterials.Where(material => material!.HasProperty("_RGBAMask"))
            .ToDictionary(material => material!.Name, material => material!);
        Assert.Equal(["pants-0001_lock01", "shirt-0001_lock01"], cloth.Keys.Order());
        Assert.StartsWith("custom-pattern_", cloth["shirt-0001_lock01"].GetTexture("_Area1PatternTexture")!.Name);
        person.Dispose();
    }

    [Fact]
    public void What_comes_with_the_app_never_waits_for_the_cloud()
    {
        var asked = 0;
        using var web = Interference.CutOff(request =>
        {
            // The function both counts and decides: true cuts the request off, false lets it
            // through. Requests to other paths are neither counted nor disturbed.
            var isOfCloud = request.RequestUri!.AbsolutePath.Contains("gamefeature", StringComparison.OrdinalIgnoreCase);
            if (isOfCloud) asked++;
            return isOfCloud;
        });
        var person = Run(AvatarsFactory.CreateUnifiedMoxariAsync(People.All[0].SerializeDefinition()))!;
        var patterns = ServiceManager.Need<UgcPatternsProvider>();
        using (var pattern = Run(patterns.LoadAssetAsync("pattern-0001-daisies"))) Assert.True(pattern.IsAlive);
        Assert.Equal(0, asked);
        // An id that the app doesn't bring along has to go to the cloud, and with that cut off it
        // yields an asset that isn't alive instead of an exception. The rising count also shows
        // that the filter matches such requests, without which the zero above would prove nothing.
        using (var own = Run(patterns.LoadAssetAsync("custom-pattern"))) Assert.False(own.IsAlive);
        Assert.True(asked > 0);
        person.Dispose();
    }

    [Fact]
    public void One_request_that_fails_at_the_start_takes_no_designs_away_from_the_rest_of_it()
    {
        // These three are functions because the services have to be asked for again after the
        // restart, and the counts are taken twice. A label without locations gives null, which
        // counts as 0.
        var items = () => Run(ServiceManager.Need<IAssetUiDataProvider<UgcTemplateOutfitAssetUiData>>().GetAllIdsAsync())!.Count;
        var hoodies = () => Run(ServiceManager.Need<IUgcTemplatesProvider>().LoadAllResourceLocationsAsync("hoodie"))?.Count ?? 0;
        var inWheel = () => Run(ServiceManager.Need<WardrobeAssetManager>().GetAllWardrobeAssets()).Count(piece => piece is WardrobeAssetFromUgcWearable);
        UnifiedMoxariController person;
        // Cleared before the restart, so that catalogs already held can't stand in for the one
        // whose request is cut off.
        AssetCatalogs.Clear();
        using (Interference.CutOff(request => request.RequestUri!.AbsolutePath.EndsWith("generative/catalog_moxaris.json", StringComparison.Ordinal)))
        {
            Restart();
            person = Run(AvatarsFactory.CreateUnifiedMoxariAsync(
                Run(ServiceManager.Need<IAvatarService>().GetAvatarDefinitionAsync())!.SerializeDefinition()))!;
            // The avatar is still made without the catalog; what it couldn't load is listed in
            // MissingIds.
            Assert.NotEmpty(person.MissingIds);
            Assert.Equal((0, 0, 0), (items(), hoodies(), inWheel()));
        }
        // Copied before the refresh, which empties MissingIds, so that each id can be looked up in
        // the outfit afterwards.
        string[] missing = [.. person.MissingIds];
        // The cut has ended with the scope above, so the refresh gets the catalog without a second
        // restart.
        Run(person.RefreshAsync());
        Assert.Empty(person.MissingIds);
        Assert.All(missing, id => Assert.True(person.Outfit!.IsAssetEquipped(id)));
        Assert.Equal((8, 1, 6), (items(), hoodies(), inWheel()));
        person.Dispose();
    }

    [Fact]
    public void Designers_find_their_services()
    {
        var designing = ServiceManager.Need<ICustomWearableService>();
        using (var thumbnail = Run(designing.ElementThumbnailsProvider.LoadAssetAsync("shirt-0001_lock01")))
            Assert.Equal("shirt-0001_lock01_thumbnail", thumbnail.Item!.Name);
        using var render = Run(designing.Renderer.RenderWearableAsync(new Wearable { Splits = [new() { ElementId = "shirt-0001_lock01", Regions = [] }] }));
        Assert.NotNull(ServiceManager.Need<WearableSkinIconService>().RenderSkinIcon("tee", render));
        using var style = Run(ServiceManager.Need<StyleThumbnailRenderer>()
            .RenderStyleThumbnailAsync(new() { Pattern = new() { TextureId = "pattern-0001-daisies" } }));
        // Null is a valid argument here and still has to give a live sprite.
        using var surface = ServiceManager.Need<SurfaceTextureIconRenderer>().RenderIconAsSprite(null);
        Assert.True(style.IsAlive && surface.IsAlive);

        var (templates, styles) = (ServiceManager.Need<IUgcTemplatesProvider>(), designing.StyleAssets);
        // A label can cover several templates: "hoodie" finds one, "generative" three. An unknown
        // label gives null, not an empty list, so callers have to check for it.
        Assert.Equal(["hoodie-0001_template"], Run(templates.LoadAllResourceLocationsAsync("hoodie"))!.Select(location => location.PrimaryKey));
        Assert.Equal(3, Run(templates.LoadAllResourceLocationsAsync("generative"))!.Count);
        Assert.Null(Run(templates.LoadAllResourceLocationsAsync("glasses")));
        // The refresh comes before the counts, names and default category are read from the style
        // assets.
        Run(styles.RefreshAsync());
        Assert.Equal((12, 21, "Cotton", "Everyday"),
            (styles.MaterialIds.GetItemCount(null), styles.PatternIds.GetItemCount(null),
                styles.MaterialIds.GetItemDisplayName("surface-0001-cotton"), styles.MaterialIds.DefaultCategory));
        using var pattern = Run(styles.LoadPatternThumbnailAsync("pattern-0001-daisies"));
        using var material = Run(styles.LoadMaterialThumbnailAsync("surface-0001-cotton"));
        Assert.True(pattern.IsAlive && material.IsAlive);
        Assert.IsAssignableFrom<ITemplateValidator>(designing.Templates);
    }
}
