/*
 * Runs the picker's data source against the closet of the seed's main person. The constructor
 * initializes it and notes each selection in chosen, from which the test reads what a link led to.
 */
using Moxaris.App.Tests.Accounts;
using Moxaris.Closet;
using Moxaris.Components.Avatars;
using Moxaris.UiDataProviders.Outfits;

namespace Moxaris.App.Tests.Closet;

/// <summary>What the main person of the seed owns, in a picker.</summary>
public sealed class ClosetPickerTests : WholeAppTest
{
    private readonly UserClosetItemPickerDataSource closet = new();
    private readonly List<(string Id, string? Design, string? Template)> chosen = [];

    public ClosetPickerTests()
    {
        Run(closet.Initialize(ServiceManager.Need<IUserClosetUiDataProvider>(), ""));
        closet.ItemSelected += (item, design, template) => chosen.Add((item.AssetId, design?.TemplateId, template?.TemplateId));
    }

    [Fact]
    public void Each_kind_has_its_pieces_and_a_link_finds_those_that_nobody_saw_yet()
    {
        var all = Run(closet.InitializeAndGetCountAsync());
        var kinds = 0;
        // The first filter is skipped and the counts of the others are added up. A piece that
        // belongs to two kinds counts twice, so the sum may exceed the total but not fall below
        // it.
        foreach (var filter in closet.FilterOptions.Skip(1))
        {
            closet.UpdateCategory(filter.filterId);
            kinds += Run(closet.InitializeAndGetCountAsync());
        }
        // Earned pieces are among their kind, too.
        Assert.InRange(all, 1, kinds);
        closet.UpdateCategory("no such kind");
        Assert.Equal(0, Run(closet.InitializeAndGetCountAsync()));

        // The kind without pieces is still set, so a link has to find its piece regardless of the
        // filter. A miss selects nothing, and the beginning of an id is enough for a hit.
        Assert.False(Run(closet.OnItemSelectByAssetID("nobody-has-this")));
        Assert.True(Run(closet.OnItemSelectByAssetID("glasses-0002")));
        var ids = Run(ServiceManager.Need<IUserClosetUiDataProvider>().GetAllIdsAsync("hoodie"))!;
        Assert.True(Run(closet.OnItemSelectByAssetID(ids[0])));
        Assert.Equal([("glasses-0002-shades_skin0002", null, null), (ids[0], "hoodie-0001_template", "hoodie-0001")], chosen);
        closet.Dispose();
        Assert.Equal([], Problems);
    }
}
