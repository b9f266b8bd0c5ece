/*
 * Asks the local backend for the content rows with the SQL texts below and checks that they
 * suffice for the app's pickers. Rows sends each query through MobilecmsApi and turns the answer
 * into typed metadata. The second test needs no query: it reads JSON in two spellings and compares
 * the results.
 */
using Moxaris.Components.Animations.Model;
using Moxaris.Content;
using Moxaris.Models;
using Moxaris.Services.Api;
using Moxaris.Services.Client;
using Newtonsoft.Json;

namespace Moxaris.App.Tests.Content;

/// <summary>The rows that the content builder wrote, as the app asks the services for them.</summary>
public class ContentRowsTests : AppTest
{
    /// <summary>
    /// ByAddress is the default condition of Rows. Tables of collections have other column names
    /// and need ByCollection.
    /// </summary>
    private const string ByAddress = "status = 'Active' ORDER BY order_, asset_address ASC",
        ByCollection = "final_usage = 'Active' ORDER BY order_, collection ASC";

    /// <summary>
    /// Builds the list from the enum, in the form subcategory IN ('a','b'), so a new subcategory is
    /// asked for without a change here.
    /// </summary>
    private static readonly string kinds = $"subcategory IN ({string.Join(',', Enum.GetNames<WardrobeSubcategory>().Select(name => $"'{name}'"))})";

    /// <summary>
    /// Each test gets its own backend, because xUnit creates the class anew for each test.
    /// </summary>
    private readonly LocalBackend backend = LocalBackend.Start(ContentTree.Folder);

    public override void Dispose()
    {
        // The backend is shut down before the base class cleans up.
        Run(backend.DisposeAsync().AsTask());
        base.Dispose();
        GC.SuppressFinalize(this);
    }

    [Fact]
    public void Every_picker_has_a_choice()
    {
        var features = Rows<AvatarDnaAssetMetadata>("avatar_dna_assets_cms");
        var makeup = Rows<AvatarMakeupAssetMetadata>("avatar_makeup_assets_cms");
        var pictures = Rows<AvatarImageLibraryAssetMetadata>("image_library_cms");
        var surfaces = Rows<AvatarMaterialAssetMetadata>("avatar_material_assets_cms");
        var wearables = Rows<AvatarPresetWearableMetadata>("avatar_static_wearables_cms", "final_status='Active' AND " + kinds);
        var templates = Rows<AvatarUgcWearableTemplateMetadata>("avatar_ugcw_wearables_cms", "final_status ='Active' AND " + kinds);
        var poses = Rows<AnimationCollectionMetadata>("animation_collections_cms", ByCollection);
        (string Picker, int Count, int Least)[] pickers =
        [
            .. features.GroupBy(row => $"{row.AssetType} {row.Subcategory}")
                .Select(kind => (kind.Key, kind.Count(), kind.Key.StartsWith("Face", StringComparison.Ordinal) ? 5 : 8)),
            .. makeup.GroupBy(row => $"{row.AssetType} {row.Subcategory}").Select(kind => (kind.Key, kind.Count(), 5)),
            .. wearables.GroupBy(row => row.Subcategory).Select(kind => ($"{kind.Key}", kind.Count(), kind.Key == WardrobeSubcategory.eyelashes ? 2 : 5)),
            ("tattoos", Rows<AvatarTattooAssetMetadata>("avatar_tattoo_assets_cms").Count, 6),
            ("patterns", pictures.Count(row => row.AssetType == ImageLibraryAssetType.pattern), 8),
            ("decals", pictures.Count(row => row.AssetType == ImageLibraryAssetType.decal), 5),
            ("patches", pictures.Count(row => row.AssetType == ImageLibraryAssetType.patch), 2),
            ("surfaces", surfaces.Count, 8), ("kinds of surfaces", surfaces.Select(row => row.Category).Distinct().Count(), 2),
            ("basic templates", templates.Count(row => row.AssetType == AvatarUgcWearableType.Basic), 3),
            ("generative templates", templates.Count(row => row.AssetType == AvatarUgcWearableType.Generative), 2),
            ("scenes", Rows<SceneCmsMetaData>("scenes_cms", ByCollection).Count, 4), ("poses", poses.Count, 6),
        ];
        // Each picker carries its own minimum: a feature whose type starts with "Face" needs 5
        // rows, other features 8. A kind without any rows forms no group and so passes here, which
        // is why the kinds themselves are checked further down.
        Assert.DoesNotContain(pickers, picker => picker.Count < picker.Least);
        // Features and makeup carry type and subcategory in the name, so a display name may return
        // in another kind. Wearables have the bare display name, which must be unique across all
        // their subcategories.
        string?[] names =
        [
            .. features.Select(row => $"{row.AssetType} {row.Subcategory} {row.DisplayName}"),
            .. makeup.Select(row => $"{row.AssetType} {row.Subcategory} {row.DisplayName}"),
            .. wearables.Select(row => row.DisplayName),
        ];
        // Comparing with an empty list makes a failure show the names that occur more than once.
        Assert.Equal([], names.GroupBy(name => name).Where(same => same.Count() > 1).Select(same => same.Key));
        // Eyebrows belong to the face.
        Assert.Equal(WearableKind.All.Select(kind => kind.Name).Where(kind => kind != WardrobeSubcategory.eyebrows).Order(),
            wearables.Select(row => row.Subcategory).Distinct().Order());
        // Counts the pairs of type and subcategory, so a kind of makeup that lost its last row is
        // noticed.
        Assert.Equal(11, makeup.Select(row => (row.AssetType, row.Subcategory)).Distinct().Count());
        Assert.Equal(poses.Count, poses.Select(row => row.Collection).Distinct().Count());
        // The three columns run in parallel, one entry for each animation: addresses "a,b" need
        // two animation types and two montage numbers. SnapToGround must be set in each row.
        Assert.DoesNotContain(poses, row => row.AssetAddressesInUse!.Split(',').Length != row.AnimationType!.Length
            || row.AnimationType.Length != row.MontageNumber!.Length || row.SnapToGround == null);
    }

    [Fact]
    public void A_row_reads_the_same_from_both_sources()
    {
        // This spelling has lower-case names with underscores and the order as 2.0, which must
        // still be read as the whole number 2.
        var served = JsonConvert.DeserializeObject<AvatarPresetWearableMetadata>(
            """{"asset_address":"hat-1","name":"Hat","final_status":"Inactive","order_":2.0,"subcategory":"hat","tags":null}""");
        // This spelling has names with spaces, and its enum values differ in case: "inactive" and
        // "Hat" must give the same values as "Inactive" and "hat".
        var listed = JsonConvert.DeserializeObject<AvatarPresetWearableMetadata>(
            """{"Asset Address":"hat-1","Display Name":"Hat","Final Status":"inactive","Order":2,"Subcategory":"Hat","Tags":null}""");
        // The sources differ in one point: null tags stay null in the first and become an empty
        // list in the second.
        Assert.Equal((null, 0), (served.Tags, listed.Tags!.Count));
        // Tags are set to null on the copy because record equality compares lists by reference;
        // the remaining properties are compared by value.
        Assert.Equal(served, listed with { Tags = null });
        // Neither row names a domain, so DefaultCloset is what a missing value gives.
        Assert.Equal((CmsAssetStatus.Inactive, CmsAssetDomain.DefaultCloset, 2), (served.Status, served.Domain, served.Order));
        Assert.Equal(AvatarUgcWearableType.Generative,
            JsonConvert.DeserializeObject<AvatarUgcWearableTemplateMetadata>("""{"asset_type":"ugcw generative"}""").AssetType);
        // An unknown type throws, so a bad row does not quietly pass as some other kind.
        Assert.Throws<JsonSerializationException>(() => JsonConvert.DeserializeObject<AvatarDnaAssetMetadata>("""{"asset_type":"Tail"}"""));
    }

    /// <summary>
    /// T has to fit the table, since the rows are deserialized straight into it.
    /// </summary>
    private static List<T> Rows<T>(string table, string condition = ByAddress) =>
        new MobilecmsApi(new Configuration { BasePath = "https://api.moxaris.test/v1" }).GetMobileCms<T>($"SELECT * FROM airtable.{table} WHERE {condition}")!;
}
