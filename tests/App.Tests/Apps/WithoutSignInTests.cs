/*
 * Checks what the app offers to somebody without an account: which class stands behind each
 * contract, and that designs, looks, colours and avatars work from local files and tables. Start
 * installs the services and Get takes them from ServiceManager, which holds them for the whole
 * process, so a test can dispose it and start again to play a restart. What should survive that
 * has to lie in the data folder, which AppTest makes anew for each test. BackEnd reads the same
 * content through the API, as a measure for the lists that come from the tables.
 */
using Moxaris.AddressableColorPresets;
using Moxaris.Apps.WithoutSignIn;
using Moxaris.Assets;
using Moxaris.CMS.Service.Animation;
using Moxaris.CMS.Service.Scenes;
using Moxaris.Closet;
using Moxaris.ColorPresetManager;
using Moxaris.ColorPresets;
using Moxaris.Components.Avatars;
using Moxaris.Components.Avatars.Context;
using Moxaris.Components.DataRepositoryFramework;
using Moxaris.Content;
using Moxaris.Content.Airtable;
using Moxaris.Customization.PluroEditor;
using Moxaris.CustomWearables.Model;
using Moxaris.CustomWearables.Outfits;
using Moxaris.CustomWearables.Service;
using Moxaris.CustomWearables.Styles;
using Moxaris.FacePresets;
using Moxaris.Looks;
using Moxaris.MakeupPresets;
using Moxaris.Models;
using Moxaris.Services.Api;
using Moxaris.Services.Client;
using Moxaris.Stage;
using Moxaris.TattooPresets;
using Moxaris.UiDataProviders;
using Moxaris.UiDataProviders.Animations;
using Moxaris.UiDataProviders.BlendShapes;
using Moxaris.UiDataProviders.ColorPresets;
using Moxaris.UiDataProviders.Drafts;
using Moxaris.UiDataProviders.ImageLibrary;
using Moxaris.UiDataProviders.Makeup;
using Moxaris.UiDataProviders.Outfits;
using Moxaris.UiDataProviders.Patterns;
using Moxaris.UiDataProviders.Scenes;
using Moxaris.UiDataProviders.Tattoos;
using Moxaris.UiDataProviders.UgcColors;
using Moxaris.WardrobeAssets;

namespace Moxaris.App.Tests.Apps;

/// <summary>The editors' services for somebody who has no account.</summary>
public sealed class WithoutSignInTests : AppTest
{
    /// <summary>
    /// A field initializer runs before the base constructor, so the back end is started before
    /// AppTest resets the statics and sets the data folder.
    /// </summary>
    private readonly LocalBackend backend = LocalBackend.Start(ContentTree.Folder);

    public override void Dispose()
    {
        // The services go before the back end they talk to, and the base comes last because it
        // deletes the data folder.
        ServiceManager.Dispose();
        Run(backend.DisposeAsync().AsTask());
        base.Dispose();
        GC.SuppressFinalize(this);
    }

    [Fact]
    public void Each_service_is_the_one_that_needs_no_account()
    {
        var composition = Start();
        // Only this test goes on to initialize the services; the others work with what the
        // installation alone gives them.
        Run(composition.InitializeServicesAsync());
        // Checked before anything is looked up, so that a problem here belongs to the start and
        // one at the end to the lookups.
        Assert.Empty(Problems);
        (Type Contract, Type Service)[] expected =
        [
            (typeof(IMoxarisS3Service), typeof(MoxarisLocalS3Service)),
            (typeof(IAvatarService), typeof(LocalAvatarService)),
            (typeof(IAnimationController), typeof(LookAnimationController)),
            (typeof(IAnimationLoader), typeof(AddressablesAnimationLoader)),
            (typeof(IAssetsService), typeof(AddressableAssetsService)),
            (typeof(ICmsDataSource), typeof(AirtableApiCmsDataSource)),
            (typeof(IAvatarUgcWearableTemplateMetadataProvider), typeof(AvatarUgcWearableTemplateMetadataFromAirtable)),
            (typeof(IAvatarPresetWearableMetadataProvider), typeof(AvatarPresetWearableMetadataFromAirtable)),
            (typeof(IAvatarDnaAssetMetadataProvider), typeof(AvatarDnaAssetMetadataFromAirtable)),
            (typeof(IAvatarImageLibraryAssetMetadataProvider), typeof(AvatarImageLibraryAssetMetadataFromAirtable)),
            (typeof(IAvatarMakeupAssetMetadataProvider), typeof(AvatarMakeupAssetMetadataFromAirtable)),
            (typeof(IAvatarTattooAssetMetadataProvider), typeof(AvatarTattooAssetMetadataFromAirtable)),
            (typeof(IAvatarMaterialAssetMetadataProvider), typeof(AvatarMaterialAssetMetadataFromAirtable)),
            (typeof(IAssetLoader<UgcTemplateAsset>), typeof(UgcTemplateLoader)),
            (typeof(IAssetLoader<UgcElementAsset>), typeof(UgcElementLoader)),
            (typeof(IUgcTemplateDataService), typeof(UgcTemplateDataService)),
            (typeof(IAssetsProvider<ElementContainer>), typeof(LabeledAssetsProvider<ElementContainer>)),
            (typeof(IUgcWardrobeAssetProvider), typeof(MoxarisCmsUgcWardrobeAssetProvider)),
            (typeof(IUgcTemplatesProvider), typeof(UgcTemplatesFromCmsProvider)),
            (typeof(IColorPresetProvider), typeof(AddressableColorPresetFromCmsProvider)),
            (typeof(IFaceBlendShapesProvider), typeof(FaceBlendshapesAddressableFromCmsProvider)),
            (typeof(IMakeupPresetsProvider), typeof(AddressableMakeupPresetProvider)),
            (typeof(ITattooPresetsProvider), typeof(AddressableTattooPresetProvider)),
            (typeof(IAnimationCollectionMetadataProvider), typeof(AnimationCollectionsMetadataProvider)),
            (typeof(ISceneMetaDataProvider), typeof(SceneMetaDataProviderFromApi)),
            (typeof(ISceneRuntimeDataProvider), typeof(SceneRuntimeDataProviderFromCms)),
            (typeof(IPresetOutfitAssetUiDataProvider), typeof(PresetOutfitAssetUiDataProvider)),
            (typeof(INFTPresetOutfitAssetUiDataProvider), typeof(NFTPresetOutfitAssetUiDataProvider)),
            (typeof(IAssetUiDataProvider<UgcWearableOutfitAssetUiData>), typeof(UgcWearableOutfitUiDataProvider)),
            (typeof(IAssetUiDataProvider<MakeupUiData>), typeof(MakeupUiDataProvider)),
            (typeof(IAssetUiDataProvider<PatternUiData>), typeof(PatternUiDataProviderFromAssetService)),
            (typeof(IAssetUiDataProvider<TattooUiData>), typeof(TattooUiDataProvider)),
            (typeof(IAssetUiDataProvider<FacePresetUiData>), typeof(FacePresetUiDataProvider)),
            (typeof(IAssetUiDataProvider<BlendShapeUiData>), typeof(BlendShapeUiDataProvider)),
            (typeof(IUserUnlockablesUiDataProvider), typeof(UserUnlockablesUiDataProvider)),
            (typeof(IUserClosetUiDataProvider), typeof(UserClosetUiDataProvider)),
            (typeof(IUserOutfitUiDataProvider), typeof(UserOutfitUiDataProvider)),
            (typeof(IAssetUiDataProvider<ColorPresetUiData>), typeof(ColorPresetUiDataProvider)),
            (typeof(IAssetUiDataProvider<UgcTemplateOutfitAssetUiData>), typeof(UgcTemplateOutfitAssetUiDataProvider)),
            (typeof(IAssetUiDataProvider<UgcSplitElementAssetUiData>), typeof(UgcSplitElementAssetUiDataProvider)),
            (typeof(IAssetUiDataProvider<SceneUiData>), typeof(SceneUiDataProvider)),
            (typeof(IAssetUiDataProvider<HairColorUiData>), typeof(HairColorUiDataProvider)),
            (typeof(IAssetUiDataProvider<SkinColorUiData>), typeof(SkinColorUiDataProvider)),
            (typeof(IAssetUiDataProvider<ImageLibraryUiData>), typeof(ImageLibraryUiDataProvider)),
            (typeof(IAssetUiDataProvider<DraftUiData>), typeof(DraftUiDataProvider)),
            (typeof(IAssetUiDataProvider<AnimationUiData>), typeof(AnimationUiDataProviderFromAssetService)),
            .. ((Type[])
            [
                typeof(ImageLoader), typeof(WardrobeAssetsFromAddressablesProvider), typeof(MoxarisCmsWardrobeAssetProvider), typeof(WardrobeAssetManager),
                typeof(ProjectedTexturesProvider), typeof(CmsApiService), typeof(HairColorService), typeof(SkinColorService),
            ]).Select(type => (type, type)),
            (typeof(ILooksService), typeof(LooksService)),
            (typeof(IClosetService), typeof(LocalClosetService)),
            (typeof(IWearableService), typeof(LocalWearableService)),
            (typeof(IDataRepository<Style>), typeof(DiskStyleDataRepository)),
            (typeof(ICustomPatternService), typeof(CustomPatternLocalLoaderService)),
            (typeof(IProjectedTextureService), typeof(ProjectedTextureRemoteLoaderService)),
            (typeof(IDataRepository<CustomHairColorData>), typeof(MemoryCachedDataRepository<CustomHairColorData>)),
            (typeof(IDataRepository<SkinColorData>), typeof(MemoryCachedDataRepository<SkinColorData>)),
        ];
        // IsType wants exactly this class, not one derived from it. Assert.All goes through the
        // whole table and names each row that fails, instead of stopping at the first.
        Assert.All(expected, service => Assert.IsType(service.Service, ServiceManager.Get(service.Contract)));
        Assert.Empty(Problems);
    }

    [Fact]
    public void A_deleted_design_is_in_no_list_and_stays_on_those_who_wear_it()
    {
        Start();
        var designs = Get<IWearableService>();
        // The third argument is the id of a design to replace; null makes a new one and gives back
        // its id.
        var id = Run(designs.CreateWearableAsync(new() { TemplateId = "shirt-0001_template", Splits = [] }, LocalBackend.Picture(1), null, false))!;
        Assert.Equal([id], Run(designs.GetAllOwnedWearableIds()));
        // Deletes through the static context rather than through the service above, so the two
        // have to work on the same store.
        Assert.True(Run(CustomizationContext.CurrentCustomizableWearable.DeleteWearableAsync(id)));
        Assert.Empty(Run(designs.GetAllOwnedWearableIds()));
        // Avatars and looks refer to a design by its id, so it must still be found that way after
        // it has left the list.
        Assert.NotNull(Run(designs.GetWearableByIdAsync(id)));
    }

    [Fact]
    public void A_look_is_live_in_a_colour_of_ones_own()
    {
        // Made before Start, which makes a stage of its own only if it finds none. This way the
        // test holds the stage that the look is built on.
        var stage = LookStage.Make(Color.Black);
        Start();
        var color = Run(Get<HairColorService>().CreateOrUpdateCustomHair(new() { ColorBase = Color.White }))!;
        var avatar = AvatarExtensions.DefaultDefinition();
        // The id of a colour somebody made stands where the name of a ready-made material would,
        // so whatever loads the hair has to resolve both.
        avatar.HairMaterial = color.Id;
        // The look gets the avatar as serialized text, so the colour's id has to survive being
        // written and read again.
        var look = Run(LooksViewFactory.CreateRealtimeLook(
            new(avatar.SerializeDefinition()) { SceneId = "scenes-0006-rooftop_skin0000", AnimationId = "Groove" }, stage));
        var (worn, reference) = (Run(look.GetDefinition()), Run(Get<HairColorService>().GetHairMaterialForIdAsync(color.Id!)));
        // The reference is disposed after use, so the colour is read from the material while it is
        // still held. White went in as ColorBase and has to come out of the shader property.
        using (reference) Assert.Equal(Color.White, reference.Item!.GetColor("_ColorBase"));
        Assert.Equal(("scenes-0006-rooftop_skin0000", "Groove"), (worn.SceneId, worn.AnimationId));
        // The definition is text, so it is enough to search it for the id.
        Assert.Contains(color.Id!, worn.AvatarDefinition);
        look.Clean();
    }

    [Fact]
    public void The_tables_give_the_same_lists_as_the_back_end()
    {
        Start();
        // The providers below are built by hand on this source, while Get gives those that read
        // the tables.
        var backEnd = new CmsApiService(new BackEnd());
        // Each record type keeps its address in a property of its own, so the caller says how to
        // read it. The providers take a list of filters, hence the array around the single one.
        CmsRecordsFilterByAddressables<T>[] Filter<T>(Func<T, string?> key) => [new(key)];
        var closet = new LocalClosetService();

        // The order counts as well as the content, because sequences are compared item by item.
        Assert.Equal(
            Run(new AvatarPresetWearableMetadataFromApi(backEnd, closet, Filter<AvatarPresetWearableMetadata>(record => record.AssetAddress))
                .GetAllAvailableAndOwnedAssetsAsync(true))
                .Select(piece => piece.Guid),
            Run(Get<IAvatarPresetWearableMetadataProvider>().GetAllAvailableAndOwnedAssetsAsync(true)).Select(piece => piece.Guid));
        var faces = new AvatarDnaAssetMetadataFromApi(backEnd, Filter<AvatarDnaAssetMetadata>(record => record.AssetAddress));
        // Goes kind by kind, so that a face listed under the wrong kind is noticed. A kind without
        // any rows passes with two empty lists.
        foreach (var kind in Enum.GetValues<AvatarDnaAssetType>())
            Assert.Equal(Run(faces.GetDnaAssetsForTypeAsync(kind)).Select(face => face.AssetAddress),
                Run(Get<IAvatarDnaAssetMetadataProvider>().GetDnaAssetsForTypeAsync(kind)).Select(face => face.AssetAddress));
        // Here and for the animations both sides use the same provider class and differ only in
        // the data source. The scenes are compared whole, not by a single field as above.
        Assert.Equal(Run(new SceneMetaDataProviderFromApi(backEnd).GetAllSceneMetadata()), Run(Get<ISceneMetaDataProvider>().GetAllSceneMetadata()));
        Assert.Equal(Run(new AnimationCollectionsMetadataProvider(backEnd).GetAllAvailableAnimationAssetsMetadataAsync())
            .Select(movement => movement.AssetAddressesInUse),
            Run(Get<IAnimationCollectionMetadataProvider>().GetAllAvailableAnimationAssetsMetadataAsync()).Select(movement => movement.AssetAddressesInUse));
    }

    [Fact]
    public void A_table_that_ends_early_is_no_list_and_is_asked_for_again()
    {
        Start();
        // A source of its own with a key that is easy to recognise, so that the error message can
        // be searched for it.
        var tables = new CmsApiService(new AirtableApiCmsDataSource("keySecret", "base"));
        // A function rather than a task, because the same question is asked twice and each call
        // has to start anew.
        Task<List<SceneCmsMetaData>> Ask() => tables.FetchRecordsAsync<SceneCmsMetaData>(AirtableCmsFetchRequestParameters.Active("scenes_cms"));
        // Plays a table of two pages. The first request has no offset and gets one row with the
        // offset "a b"; the second carries that offset and gets a 502. The single row must not be
        // passed off as the whole list, so the call has to throw.
        using (var answers = new WebAnswers(request => request.RequestUri!.Query.Contains("offset", StringComparison.Ordinal)
            ? WebAnswers.Refusal(System.Net.HttpStatusCode.BadGateway)
            : WebAnswers.Text("""{"records":[{"id":"1","fields":{"Asset Name":"beach"}}],"offset":"a b"}""")))
        {
            Assert.DoesNotContain("keySecret", Assert.ThrowsAny<HttpRequestException>(() => Run(Ask())).Message);
            // This is {Status} = 'Active' with its braces, spaces, equals sign and quotes escaped.
            Assert.Contains("filterByFormula=%7BStatus%7D%20%3D%20%27Active%27", answers.Requests[0]);
            // The offset comes from the answer and may hold any character, so it is escaped too:
            // the space in "a b" becomes %20.
            Assert.Contains("offset=a%20b", answers.Requests[1]);
        }
        // The local back end answers again. More than one row shows that neither the failure nor
        // the half list was kept for the same question.
        Assert.True(Run(Ask()).Count > 1);
    }

    [Fact]
    public void What_somebody_made_is_there_after_a_restart()
    {
        Start();
        var avatar = AvatarExtensions.DefaultDefinition();
        avatar.EyeMaterial = "green";
        Run(Get<IAvatarService>().UpdateAvatarAsync(avatar));
        var design = Run(Get<IWearableService>().CreateWearableAsync(new() { TemplateId = "shirt-0001_template", Splits = [] }, [1, 2], null, false))!;
        // With the id of the first design this replaces it and gives the same id back. The picture
        // grows from two bytes to three, so that its size tells later which version was kept.
        Assert.Equal(design, Run(Get<IWearableService>()
            .CreateWearableAsync(new() { TemplateId = "shirt-0001_template", Splits = [], Tags = ["mended"] }, [1, 2, 3], design, false)));
        var look = Run(Get<ILooksService>().CreateLookAsync(new() { SceneId = "beach" }, [4, 5], null));

        // Plays a restart: the services are made anew over the same data folder, so only what was
        // written there can come back.
        ServiceManager.Dispose();
        Start();
        Assert.Equal("green", Run(Get<IAvatarService>().GetAvatarDefinitionAsync())!.EyeMaterial);
        // Exactly one, since the second call has replaced the design and not added another.
        var kept = Assert.Single(Run(Get<IWearableService>().GetAllOwnedWearablesAsync()));
        // No category was given above, yet the kept design has one that fits its template.
        Assert.Equal((design, "shirt"), (kept.WearableId, kept.Category));
        Assert.Contains("mended", kept.WearableDefinition);
        // The addresses go through the storage service, which gives a local file for each. Three
        // bytes are the second picture of the design, two are the look's thumbnail.
        foreach (var (address, size) in (ReadOnlySpan<(string?, int)>)[(kept.IconUrl, 3), (look.ThumbnailUrl, 2)])
            Assert.Equal(size, File.ReadAllBytes(Run(Get<IMoxarisS3Service>().DownloadObject(address, "any")).downloadedFilePath!).Length);
        Assert.Equal("beach", Run(Get<ILooksService>().GetLastCreatedLook()).SceneId);
        Assert.Empty(Problems);
    }

    /// <summary>
    /// Looks the service up at each call, so after a restart it gives the new one and not one that
    /// was disposed.
    /// </summary>
    private static T Get<T>() where T : class => ServiceManager.Need<T>();

    /// <summary>
    /// Installs the services without initializing them, and hands back the composition for the test
    /// that does so itself. Can be called again once ServiceManager has been disposed.
    /// </summary>
    private static NoAuthAppInstaller Start()
    {
        // A stage has to be there before the installation. One that the test has made is kept.
        if (ServiceManager.TryGet<LookStage>() == null) LookStage.Make(Color.Black);
        var composition = new NoAuthAppInstaller();
        Run(composition.InstallAsync());
        return composition;
    }

    /// <summary>Also gives the rows to those who aren't signed in.</summary>
    private sealed class BackEnd : ICmsDataSource
    {
        /// <summary>
        /// Has its own configuration with nothing but the address, so no token of a user is needed
        /// or sent from it.
        /// </summary>
        private readonly MobilecmsApi api = new(new Configuration { BasePath = "https://api.moxaris.test/v1" });

        /// <summary>
        /// Takes only parameters made for the API, as it needs their SQL query; others end in an
        /// InvalidCastException. The parameters for the tables therefore can't be used with this
        /// source.
        /// </summary>
        public async Task<List<T>> FetchRecordsAsync<T>(ICmsFetchRequestParameters requestParams) =>
            (await api.GetMobileCmsAsync<T>(((CmsMoxarisApiFetchRequestParameters)requestParams).SqlQuery))!;
    }
}
