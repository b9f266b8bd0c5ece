/*
 * Ties a character, its outfits, materials, DNA and blend shapes together as one editable avatar.
 * TryInitializeAsync has to succeed first: it builds the bare species and then creates the
 * managers to which the editing methods pass their calls. Edits set dirty flags, and RebuildAsync
 * consumes them, with one build at a time. Whenever the character reports an update, the materials
 * are put on again. Dispose ends everything, whether it is called directly or through the
 * destruction of the node.
 */
using Moxaris.Characters;
using Moxaris.Components.Shaders;
using Moxaris.Engine.Animation;

namespace Moxaris.Components.Avatars;

/// <summary>
/// The live avatar. Edits only record what changed; <see cref="RebuildAsync"/> turns them into one build of the body,
/// or, when only materials changed, puts those on without a build.
/// </summary>
public sealed class BodyMoxari : Component, IEditableMoxari
{
    /// <summary>Components that every avatar of the template gets.</summary>
    [Authored] public List<MoxariComponentAsset> componentAssets = [];

    /// <summary>
    /// The managers are null until TryInitializeAsync has built the species, so members that pass
    /// calls on to them can't be used earlier. Dispose allows for that with its null checks.
    /// </summary>
    private BodyMoxariOutfitManager outfitManager = null!;
    private BodyMoxariMaterialManager materialManager = null!;
    private BodyMoxariDnaManager dnaManager = null!;
    private BodyMoxariBlendShapesManager blendShapesManager = null!;
    private Ref<SpeciesAsset> speciesAssetRef;
    /// <summary>
    /// Set only while a build runs. Other callers of RebuildAsync wait on it.
    /// </summary>
    private Completion? rebuild;
    private bool initialized, isAvatarDirty;

    /// <summary>Builds the mesh.</summary>
    public Character Avatar { get; private set; } = null!;

    public string? Species => speciesAssetRef.Item?.Id;

    public string Lod { get; private set; } = AssetLod.Default;

    public Node Root => Node;

    public Animator? Animator { get; private set; }

    public SkinnedRenderer? Renderer { get; private set; }

    public MoxariComponentManager? Components { get; private set; }

    public bool IsDisposed { get; private set; }

    public bool IsDirty => isAvatarDirty || materialManager.IsAnyMaterialDirty;

    public IReadOnlyCollection<OutfitAsset> OutfitAssets => outfitManager.OutfitAssets;

    public IReadOnlyCollection<IMoxariMaterial> Materials => materialManager.Materials;

    public event Action? RootRebuilt;

    public event Action? Rebuilt;

    public event Action? Disposed;

    /// <summary>Takes the reference over, also when it is refused.</summary>
    public async Task<bool> TryInitializeAsync(string lod, Ref<SpeciesAsset> speciesAssetRef)
    {
        // From here on each refusal has to release the reference itself, until TrySetSpeciesAsync
        // stores it in the field and Dispose takes care of it.
        if (IsDisposed)
        {
            speciesAssetRef.Dispose();
            return false;
        }
        // A second call costs the avatar its life: Dispose also destroys the node.
        if (initialized)
        {
            LogError("this component can only be initialized once");
            speciesAssetRef.Dispose();
            Dispose();
            return false;
        }
        Lod = lod;
        // A failure here leaves initialized false, so Dispose would do nothing; the node is left
        // to the caller.
        if (Get<Character>() is not { } character)
        {
            LogError("the character component is required");
            speciesAssetRef.Dispose();
            return false;
        }
        (Avatar, Animator, initialized) = (character, Get<Animator>(), true);
        // Building takes time in which the avatar may be disposed, so success alone is not enough
        // to go on.
        if (!await TrySetSpeciesAsync(speciesAssetRef) || IsDisposed)
        {
            if (!IsDisposed) LogError("couldn't set the species");
            Dispose();
            return false;
        }
        Renderer = Avatar.Renderer;
        outfitManager = new(this);
        materialManager = new(this, speciesAssetRef.Item!.MappedBodyIdentifiers);
        dnaManager = new(this);
        blendShapesManager = new(this);
        Components = new(this);
        foreach (var creator in componentAssets.Concat<IMoxariComponentCreator?>(speciesAssetRef.Item.ComponentCreators))
            if (creator?.CreateComponent() is { } component) Components.Add(component, notify: true);
        // Connected only now because the handler needs the material manager. The species was built
        // before that, so the handler is called once by hand to catch up.
        Avatar.CharacterUpdated += OnCharacterUpdated;
        OnCharacterUpdated();
        if (Animator != null) (Animator.Controller, Animator.Rig) = (speciesAssetRef.Item.IdleAnimator, new(Avatar.Race!.TPose.Human));
        // Nothing is worn yet, so only the components of the body itself are attached.
        AttachBonusComponents([]);
        return true;
    }

    /// <summary>
    /// Shows every pending change. Callers that come during a build wait for it and run another one if more changed.
    /// </summary>
    public async Task RebuildAsync()
    {
        while (this.rebuild != null) await this.rebuild;
        // The loop above looks again after each wait, since several callers may wake from one
        // build and the first of them may start the next. The avatar may be gone by then.
        if (IsDisposed) return;
        if (!isAvatarDirty)
        {
            // Materials alone need no new mesh: only the changed ones are applied, and Rebuilt is
            // raised without RootRebuilt.
            if (!materialManager.IsAnyMaterialDirty) return;
            materialManager.ApplyMaterials(forced: false);
            Rebuilt?.Invoke();
            return;
        }
        var rebuild = this.rebuild = new();
        // An edit that comes while the build runs marks the avatar anew.
        isAvatarDirty = false;
        // A copy, because outfits can come and go while the build is awaited. The steps after the
        // build must work with the same clothes that went into it.
        OutfitAsset[] worn = [.. outfitManager.OutfitAssets];
        try
        {
            // A failed build or a disposed avatar raises no events, but the finally block still
            // frees those who wait.
            if (!await TryBuildAsync(worn) || IsDisposed) return;
            outfitManager.RefreshAssetComponents(worn);
            AttachBonusComponents(worn);
            RootRebuilt?.Invoke();
            Rebuilt?.Invoke();
        }
        finally
        {
            // Cleared before the signal: a waiter that resumes at once checks this field again and
            // would otherwise keep awaiting the same finished build.
            this.rebuild = null;
            rebuild.TrySetResult();
        }
    }

    /// <summary>
    /// Shows nothing by itself; the change waits for the next RebuildAsync.
    /// </summary>
    public void SetBodyAvatarDirty() => isAvatarDirty = true;

    public Task AddOutfitAssetAsync(OutfitAsset asset) => outfitManager.AddOutfitAssetAsync(asset);

    public Task RemoveOutfitAssetAsync(OutfitAsset asset) => outfitManager.RemoveOutfitAssetAsync(asset);

    public void AddOutfitAssetProcessor(IOutfitAssetProcessor processor) => outfitManager.AddOutfitAssetProcessor(processor);

    public void RemoveOutfitAssetProcessor(IOutfitAssetProcessor processor) => outfitManager.RemoveOutfitAssetProcessor(processor);

    public void AddMaterial(IMoxariMaterial material) => materialManager.AddMaterial(material);

    public void RemoveMaterial(IMoxariMaterial material) => materialManager.RemoveMaterial(material);

    public void ClearMaterialSlot(string slotId) => materialManager.ClearMaterialSlot(slotId);

    public bool TryGetMaterial(string? slotId, out IMoxariMaterial? material) => materialManager.TryGetMaterial(slotId, out material);

    public bool TryGetSharedMaterial(string? slotId, out Material? material) => materialManager.TryGetSharedMaterial(slotId, out material);

    public bool SetDna(string? name, float value) => dnaManager.SetDna(name, value);

    public float GetDna(string? name) => dnaManager.GetDna(name);

    public bool ContainsDna(string? name) => dnaManager.ContainsDna(name);

    public void SetBlendShape(string? name, float value) => blendShapesManager.SetBlendShape(name, value);

    public void SetBlendShape(string? name, float value, bool baked) => blendShapesManager.SetBlendShape(name, value, baked);

    public float GetBlendShape(string? name) => blendShapesManager.GetBlendShape(name);

    public bool RemoveBlendShape(string? name) => blendShapesManager.RemoveBlendShape(name);

    public bool IsBlendShapeBaked(string? name) => blendShapesManager.IsBlendShapeBaked(name);

    public bool ContainsBlendShape(string? name) => blendShapesManager.ContainsBlendShape(name);

    public IMoxari? Clone() => IsDisposed ? null : MoxariClone.Create(this);

    public async Task<IMoxari?> BakeAsync(Node? parent, bool pipelineBake = false) =>
        await MoxariBaker.BakeAsync(this, MoxarisShaders.GetBakerForLod(Lod, pipelineBake), Lod, parent);

    /// <summary>
    /// The snapshot is taken before this returns, so the task is already completed.
    /// </summary>
    public Task<IMoxariSnapshot?> TakeSnapshotAsync(Node? parent, bool pipelineBake = false) =>
        Task.FromResult<IMoxariSnapshot?>(MoxariBaker.TakeSnapshot(this, MoxarisShaders.GetBakerForLod(Lod, pipelineBake), Lod, parent));

    public void Dispose()
    {
        if (!initialized || IsDisposed) return;
        // Set before anything is torn down: destroying the node leads to OnDestroyed and back into
        // Dispose, which then returns at once.
        IsDisposed = true;
        Components?.RemoveAll(notify: true);
        Components = null;
        outfitManager?.Dispose();
        materialManager?.Dispose();
        speciesAssetRef.Dispose();
        // When the whole node is being destroyed, the character may be gone before this component.
        if (Avatar.IsAlive()) Avatar.CharacterUpdated -= OnCharacterUpdated;
        if (Node.IsAlive()) Node.Destroy();
        // Comes last, so listeners find IsDisposed true and Components null.
        Disposed?.Invoke();
    }

    protected override void OnDestroyed() => Dispose();

    private async Task<bool> TrySetSpeciesAsync(Ref<SpeciesAsset> speciesAssetRef)
    {
        if (speciesAssetRef.Item is not { } species)
        {
            LogError("the given species asset ref is dead");
            return false;
        }
        this.speciesAssetRef.Dispose();
        // Stored before the build, so that Dispose releases the reference also when the build
        // fails.
        this.speciesAssetRef = speciesAssetRef;
        species.Index();
        try
        {
            Avatar.ChangeRace(species.Race, species.Dna);
            await Avatar.BuildAsync();
            return true;
        }
        catch (Exception exception)
        {
            // A build that breaks because the avatar was disposed under it is expected and not
            // reported.
            if (!IsDisposed) LogError($"an exception occurred while building the body avatar after setting the species\n{exception}");
            return false;
        }
    }

    private async Task<bool> TryBuildAsync(OutfitAsset[] worn)
    {
        try
        {
            speciesAssetRef.Item?.Index();
            foreach (var asset in worn) asset.Index();
            await Avatar.BuildAsync();
            return true;
        }
        catch (Exception exception)
        {
            // RebuildAsync took the flag away before the build. Setting it again keeps the pending
            // edits, so the next call tries once more.
            isAvatarDirty = true;
            if (!IsDisposed) LogError($"an exception occurred while rebuilding the body avatar\n{exception}");
            return false;
        }
    }

    /// <summary>What the body brings, then what the clothes of this build bring: only those have their bones.</summary>
    private void AttachBonusComponents(OutfitAsset[] built)
    {
        foreach (var list in speciesAssetRef.Item!.BonusComponents.Concat(built.SelectMany(asset => asset.BonusComponents)))
            list.BodyAttachComponents(Avatar.Data);
    }

    private void OnCharacterUpdated()
    {
        // The slots have to know their state before materials go on them. Forced, because an
        // update of the character needs materials that have not changed as well.
        materialManager.RefreshSlotActiveStates();
        materialManager.ApplyMaterials(forced: true);
    }

    private static void LogError(string message) => CrashReporter.LogError($"[{nameof(BodyMoxari)}] {message}");
}
