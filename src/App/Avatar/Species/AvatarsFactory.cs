using Moxaris.Assets;
using Moxaris.Engine.Animation;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Moxaris.Components.Avatars;

/// <summary>Makes live avatars out of their definitions. Nobody is seen before they are dressed.</summary>
public static class AvatarsFactory
{
    // Seconds until nobody comes any more for what was loaded for them.
    private const float Patience = 5;

    /// <summary>Null for an unknown species.</summary>
    public static async Task<ISpeciesMoxariController?> CreateMoxariAsync(string species, string? definition,
        Node? parent = null, string lod = AssetLod.Default, AvatarsContext? context = null) =>
        species switch
        {
            MoxariSpecies.Unified => await CreateUnifiedMoxariAsync(definition, parent, lod, context),
            MoxariSpecies.Dolls => await CreateDollsMoxariAsync(definition, parent, lod, context),
            _ => null,
        };

    /// <inheritdoc cref="CreateUnifiedMoxariAsync(IEditableMoxari?, string?, AvatarsContext?)"/>
    public static async Task<ISpeciesMoxariController?> CreateMoxariAsync(string species,
        IEditableMoxari? moxari, string? definition, AvatarsContext? context = null) =>
        species switch
        {
            MoxariSpecies.Unified => await CreateUnifiedMoxariAsync(moxari, definition, context),
            MoxariSpecies.Dolls => await CreateDollsMoxariAsync(moxari, definition, context),
            _ => null,
        };

    /// <summary>Without a definition the avatar has the defaults of its species. Null when the body can't be had.</summary>
    public static async Task<UnifiedMoxariController?> CreateUnifiedMoxariAsync(string? definition,
        Node? parent = null, string lod = AssetLod.Default, AvatarsContext? context = null)
    {
        var avatar = CreateAsync(MoxariSpecies.Unified, moxari => CreateUnifiedMoxariAsync(moxari, definition, context), parent, lod, context);
        var isMade = new Completion();
        LoadAhead(definition, lod, context ?? DefaultAvatarsContext.Instance, isMade.AsTask()).Forget();
        try
        {
            // Only one may wait for the task itself: others would go on a frame later, in which an avatar is seen that they hide.
            return await avatar;
        }
        finally
        {
            isMade.TrySetResult();
        }
    }

    /// <summary>Says that somebody with this definition will be made soon. What takes longest is then on its way, and there when this ends.</summary>
    public static Task Expect(string definition) => LoadAhead(definition, AssetLod.Default, DefaultAvatarsContext.Instance, Waits.RealSeconds(Patience));

    /// <summary>Takes the avatar over. Null when that goes before all is done.</summary>
    public static async Task<UnifiedMoxariController?> CreateUnifiedMoxariAsync(IEditableMoxari? moxari, string? definition, AvatarsContext? context = null) =>
        moxari == null ? null : await StartAsync(new UnifiedMoxariController(moxari, context), controller => controller.InitializeAsync(), definition);

    /// <inheritdoc cref="CreateUnifiedMoxariAsync(string?, Node?, string, AvatarsContext?)"/>
    public static Task<DollMoxariController?> CreateDollsMoxariAsync(string? definition,
        Node? parent = null, string lod = AssetLod.Default, AvatarsContext? context = null) =>
        CreateAsync(MoxariSpecies.Dolls, moxari => CreateDollsMoxariAsync(moxari, definition, context), parent, lod, context);

    /// <inheritdoc cref="CreateUnifiedMoxariAsync(IEditableMoxari?, string?, AvatarsContext?)"/>
    public static async Task<DollMoxariController?> CreateDollsMoxariAsync(IEditableMoxari? moxari, string? definition, AvatarsContext? context = null) =>
        moxari == null ? null : await StartAsync(new DollMoxariController(moxari, context ?? DefaultAvatarsContext.Instance),
            controller => controller.InitializeAsync(), definition);

    /// <summary>One that moves but can't be changed any more. Null when there is no telling the species, or no body.</summary>
    public static async Task<IMoxari?> CreateBakedMoxariAsync(string? definition, Node? parent = null,
        string lod = AssetLod.Default, bool pipelineBake = false, AvatarsContext? context = null)
    {
        using var live = await CreateHiddenAsync(definition, lod, context);
        return live == null ? null : await live.Moxari.BakeAsync(parent, pipelineBake);
    }

    /// <summary>The avatar in the first pose of the controller.</summary>
    /// <inheritdoc cref="CreateBakedMoxariAsync"/>
    public static async Task<IMoxariSnapshot?> CreateMoxariSnapshotAsync(string? definition, AnimatorController pose, Node? parent = null,
        bool pipelineBake = false, string lod = AssetLod.Default, AvatarsContext? context = null)
    {
        using var live = await CreateHiddenAsync(definition, lod, context);
        if (live == null) return null;
        live.Moxari.Animator!.Controller = pose;
        // The pose shows in the next frame.
        await Waits.NextFrame();
        await Waits.NextFrame();
        return await live.Moxari.TakeSnapshotAsync(parent, pipelineBake);
    }

    /// <summary>
    /// The body and the clothes, which take longest, come while the rest of the avatar is made. So do the small things that it has at first
    /// and after that: one after another, they would take as many answers.
    /// </summary>
    private static async Task LoadAhead(string? definition, string lod, AvatarsContext? context, Task avatar)
    {
        if (context?.OutfitMetadataServicesBySpecies.TryGetValue(MoxariSpecies.Unified, out var metadata) != true) return;
        List<Task> loads = [];
        Hold(() => context.SpeciesLoader.LoadAsync(MoxariSpecies.Unified, lod));
        // Without these, clothes would be taken for designs, and asked for elsewhere.
        if (AddressablesCatalogService.Instance is { } catalogs) await CrashReporter.GuardAsync(catalogs.LoadMissingAsync);
        var person = await Task.Run(() => Read(definition));
        string[] always = [EquipUnderwearIfNaked.BottomUnderwearId, EquipUnderwearIfNaked.TopUnderwearId, ResolveHairHatConflicts.FallbackHairId];
        foreach (var id in always.Union(person?.FirstOutfit() ?? []))
            Hold(async () => await metadata!.FetchAsync(id) is { IsValid: true } wearable ? await context.OutfitAssetLoader.LoadAsync(wearable, lod) : default);
        Fetch(() => context.BlendShapePresetLoader.LoadAsync(UnifiedDefaults.DefaultFacePresetId, lod));
        foreach (var shape in person.FaceVarBlendShapesFromDna()) Fetch(() => context.BlendShapeLoader.LoadAsync(shape, lod));
        foreach (var (id, slot) in UnifiedDefaults.Materials.Concat(person?.Materials() ?? [])) Fetch(() => context.MaterialLoader.LoadAsync(id, slot, lod));
        foreach (var id in (string?[])[UnifiedDefaults.DefaultSkinColor, person?.SkinMaterial])
            if (!SkinColorController.IsFree(id, out _)) Fetch(() => context.SkinColorLoader.LoadAsync(id, lod));
        foreach (var (id, _) in UnifiedDefaults.DefaultMakeupColors) Fetch(() => context.MakeupColorLoader.LoadAsync(id, lod));
        if (person?.AvatarFeatures.ContainsKey(AvatarFeatureType.DecoratedSkin) == true
            && person.TryGetAvatarFeature<DecoratedSkinDefinition>(AvatarFeatureType.DecoratedSkin, out var skin))
            foreach (var (id, _) in skin!.Makeup.Designs())
                if (!string.IsNullOrEmpty(id)) Fetch(() => context.MakeupLoader.LoadAsync(id, lod));
        await Task.WhenAll(loads);

        void Hold<T>(Func<Task<Ref<T>>> load) => loads.Add(Load(load, avatar));

        // Once its file is there, what is small is read again in no time.
        void Fetch<T>(Func<Task<Ref<T>>> load) => loads.Add(Load(load, Task.CompletedTask));
    }

    /// <summary>Ends when it is there. It stays until the use of it ends.</summary>
    private static async Task Load<T>(Func<Task<Ref<T>>> load, Task use)
    {
        try
        {
            Release(await load(), use);
        }
        catch (Exception)
        {
            // Whoever needs it asks again, and says what is wrong.
        }
    }

    private static async void Release<T>(Ref<T> held, Task use)
    {
        await use.Settled();
        held.Dispose();
    }

    private static AvatarDefinition? Read(string? definition)
    {
        // Whoever is made needs this table next. Writing it takes half a frame.
        _ = UnifiedOutfitSlotsData.Instance;
        try
        {
            return JsonConvert.DeserializeObject<AvatarDefinition>(definition ?? "");
        }
        catch (JsonException)
        {
            return null;
        }
    }

    private static async Task<T?> CreateAsync<T>(string species, Func<IEditableMoxari, Task<T?>> start, Node? parent, string lod, AvatarsContext? context)
        where T : class, ISpeciesMoxariController
    {
        if (await BodyMoxariFactory.CreateAsync(species, parent, lod, context) is not { } moxari) return null;
        moxari.Renderer!.Enabled = false;
        await Waits.NextFrame();
        if (moxari.IsDisposed) return null;
        var controller = await start(moxari);
        if (controller != null) moxari.Renderer.Enabled = true;
        return controller;
    }

    private static async Task<T?> StartAsync<T>(T controller, Func<T, Task> initialize, string? definition) where T : class, ISpeciesMoxariController
    {
        var moxari = controller.Moxari;
        try
        {
            // Each step has a frame of its own, so that none takes long.
            await Waits.NextFrame();
            if (!moxari.IsDisposed) await initialize(controller);
            await Waits.NextFrame();
            if (!moxari.IsDisposed && !string.IsNullOrEmpty(definition)) await controller.SetDefinitionAsync(definition);
            await controller.RebuildMoxariAsync();
            if (moxari.IsDisposed) return null;
            MoxariReference.Create(moxari, moxari.Root, disposeOnDestroy: false);
            EditableMoxariReference.Create(moxari, moxari.Root, disposeOnDestroy: false);
            SpeciesMoxariControllerReference.Create(controller, moxari.Root, disposeOnDestroy: true);
            return controller;
        }
        catch
        {
            controller.Dispose();
            throw;
        }
    }

    private static async Task<ISpeciesMoxariController?> CreateHiddenAsync(string? definition, string lod, AvatarsContext? context)
    {
        string? species = null;
        try
        {
            species = (JObject.Parse(definition ?? "")["Species"] as JValue)?.Value?.ToString();
        }
        catch (JsonException) { }
        if (string.IsNullOrEmpty(species))
        {
            CrashReporter.LogError("[AvatarsFactory] couldn't infer the species from the given definition");
            return null;
        }
        var controller = await CreateMoxariAsync(species, definition, null, lod, context);
        if (controller?.Moxari.Renderer is { } renderer) renderer.Enabled = false;
        return controller;
    }
}
