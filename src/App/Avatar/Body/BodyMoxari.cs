using Moxaris.Characters;
using Moxaris.Components.Shaders;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Objects;
using Moxaris.Refs;

namespace Moxaris.Components.Avatars;

/// <summary>
/// The live avatar. Edits only record what changed; <see cref="RebuildAsync"/> turns them into one build of the body,
/// or, when only materials changed, puts those on without a build.
/// </summary>
public sealed class BodyMoxari : Component, IEditableMoxari
{
    /// <summary>Components that every avatar of the template gets.</summary>
    [Authored] public List<MoxariComponentAsset> componentAssets = [];

    private BodyMoxariOutfitManager _outfitManager = null!;
    private BodyMoxariMaterialManager _materialManager = null!;
    private BodyMoxariDnaManager _dnaManager = null!;
    private BodyMoxariBlendShapesManager _blendShapesManager = null!;
    private Ref<SpeciesAsset> _speciesAssetRef;
    private Completion? _rebuild;
    private bool _initialized, _isAvatarDirty;

    /// <summary>Builds the mesh.</summary>
    public Character Avatar { get; private set; } = null!;

    public string? Species => _speciesAssetRef.Item?.Id;

    public string Lod { get; private set; } = AssetLod.Default;

    public Node Root => Node;

    public Animator? Animator { get; private set; }

    public SkinnedRenderer? Renderer { get; private set; }

    public MoxariComponentManager? Components { get; private set; }

    public bool IsDisposed { get; private set; }

    public bool IsDirty => _isAvatarDirty || _materialManager.IsAnyMaterialDirty;

    public IReadOnlyCollection<OutfitAsset> OutfitAssets => _outfitManager.OutfitAssets;

    public IReadOnlyCollection<IMoxariMaterial> Materials => _materialManager.Materials;

    public event Action? RootRebuilt;

    public event Action? Rebuilt;

    public event Action? Disposed;

    /// <summary>Takes the reference over, also when it is refused.</summary>
    public async Task<bool> TryInitializeAsync(string lod, Ref<SpeciesAsset> speciesAssetRef)
    {
        if (IsDisposed)
        {
            speciesAssetRef.Dispose();
            return false;
        }
        if (_initialized)
        {
            LogError("this component can only be initialized once");
            speciesAssetRef.Dispose();
            Dispose();
            return false;
        }
        Lod = lod;
        if (Get<Character>() is not { } character)
        {
            LogError("the character component is required");
            speciesAssetRef.Dispose();
            return false;
        }
        (Avatar, Animator, _initialized) = (character, Get<Animator>(), true);
        if (!await TrySetSpeciesAsync(speciesAssetRef) || IsDisposed)
        {
            if (!IsDisposed) LogError("couldn't set the species");
            Dispose();
            return false;
        }
        Renderer = Avatar.Renderer;
        _outfitManager = new(this);
        _materialManager = new(this, speciesAssetRef.Item!.MappedBodyIdentifiers);
        _dnaManager = new(this);
        _blendShapesManager = new(this);
        Components = new(this);
        foreach (var creator in componentAssets.Concat<IMoxariComponentCreator?>(speciesAssetRef.Item.ComponentCreators))
            if (creator?.CreateComponent() is { } component) Components.Add(component, notify: true);
        Avatar.CharacterUpdated += OnCharacterUpdated;
        OnCharacterUpdated();
        if (Animator != null) (Animator.Controller, Animator.Rig) = (speciesAssetRef.Item.IdleAnimator, new(Avatar.Race!.TPose.Human));
        return true;
    }

    /// <summary>
    /// Shows every pending change. Callers that come during a build wait for it and run another one if more changed.
    /// </summary>
    public async Task RebuildAsync()
    {
        while (_rebuild != null) await _rebuild;
        if (IsDisposed) return;
        if (!_isAvatarDirty)
        {
            if (!_materialManager.IsAnyMaterialDirty) return;
            _materialManager.ApplyMaterials(forced: false);
            Rebuilt?.Invoke();
            return;
        }
        var rebuild = _rebuild = new();
        // An edit that comes while the build runs marks the avatar anew.
        _isAvatarDirty = false;
        var isBuilt = false;
        try
        {
            _speciesAssetRef.Item?.Index();
            foreach (var asset in _outfitManager.OutfitAssets) asset.Index();
            await Avatar.BuildAsync();
            isBuilt = !IsDisposed;
        }
        catch (Exception exception)
        {
            _isAvatarDirty = true;
            if (!IsDisposed) LogError($"an exception occurred while rebuilding the body avatar\n{exception}");
        }
        try
        {
            if (!isBuilt) return;
            _outfitManager.RefreshAssetComponents();
            RootRebuilt?.Invoke();
            Rebuilt?.Invoke();
        }
        finally
        {
            _rebuild = null;
            rebuild.TrySetResult();
        }
    }

    public void SetBodyAvatarDirty() => _isAvatarDirty = true;

    public Task AddOutfitAssetAsync(OutfitAsset asset) => _outfitManager.AddOutfitAssetAsync(asset);

    public Task RemoveOutfitAssetAsync(OutfitAsset asset) => _outfitManager.RemoveOutfitAssetAsync(asset);

    public void AddOutfitAssetProcessor(IOutfitAssetProcessor processor) => _outfitManager.AddOutfitAssetProcessor(processor);

    public void RemoveOutfitAssetProcessor(IOutfitAssetProcessor processor) => _outfitManager.RemoveOutfitAssetProcessor(processor);

    public void AddMaterial(IMoxariMaterial material) => _materialManager.AddMaterial(material);

    public void RemoveMaterial(IMoxariMaterial material) => _materialManager.RemoveMaterial(material);

    public void ClearMaterialSlot(string slotId) => _materialManager.ClearMaterialSlot(slotId);

    public bool TryGetMaterial(string? slotId, out IMoxariMaterial? material) => _materialManager.TryGetMaterial(slotId, out material);

    public bool TryGetSharedMaterial(string? slotId, out Material? material) => _materialManager.TryGetSharedMaterial(slotId, out material);

    public bool SetDna(string? name, float value) => _dnaManager.SetDna(name, value);

    public float GetDna(string? name) => _dnaManager.GetDna(name);

    public bool ContainsDna(string? name) => _dnaManager.ContainsDna(name);

    public void SetBlendShape(string? name, float value) => _blendShapesManager.SetBlendShape(name, value);

    public void SetBlendShape(string? name, float value, bool baked) => _blendShapesManager.SetBlendShape(name, value, baked);

    public float GetBlendShape(string? name) => _blendShapesManager.GetBlendShape(name);

    public bool RemoveBlendShape(string? name) => _blendShapesManager.RemoveBlendShape(name);

    public bool IsBlendShapeBaked(string? name) => _blendShapesManager.IsBlendShapeBaked(name);

    public bool ContainsBlendShape(string? name) => _blendShapesManager.ContainsBlendShape(name);

    public IMoxari? Clone() => IsDisposed ? null : MoxariClone.Create(this);

    public async Task<IMoxari?> BakeAsync(Node? parent, bool pipelineBake = false) =>
        await MoxariBaker.BakeAsync(this, MoxarisShaders.BakerFor(Lod, pipelineBake), Lod, parent);

    public Task<IMoxariSnapshot?> TakeSnapshotAsync(Node? parent, bool pipelineBake = false) =>
        Task.FromResult<IMoxariSnapshot?>(MoxariBaker.TakeSnapshot(this, MoxarisShaders.BakerFor(Lod, pipelineBake), Lod, parent));

    public void Dispose()
    {
        if (!_initialized || IsDisposed) return;
        IsDisposed = true;
        Components?.RemoveAll(notify: true);
        Components = null;
        _outfitManager?.Dispose();
        _materialManager?.Dispose();
        _speciesAssetRef.Dispose();
        if (Avatar.IsAlive()) Avatar.CharacterUpdated -= OnCharacterUpdated;
        if (Node.IsAlive()) Node.Destroy();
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
        _speciesAssetRef.Dispose();
        _speciesAssetRef = speciesAssetRef;
        species.Index();
        try
        {
            Avatar.ChangeRace(species.Race, species.Dna);
            await Avatar.BuildAsync();
            return true;
        }
        catch (Exception exception)
        {
            if (!IsDisposed) LogError($"an exception occurred while building the body avatar after setting the species\n{exception}");
            return false;
        }
    }

    private void OnCharacterUpdated()
    {
        _materialManager.RefreshSlotActiveStates();
        _materialManager.ApplyMaterials(forced: true);
    }

    private static void LogError(string message) => CrashReporter.LogError($"[{nameof(BodyMoxari)}] {message}");
}
