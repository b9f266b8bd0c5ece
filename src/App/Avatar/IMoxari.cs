using Moxaris.Engine.Animation;

namespace Moxaris.Components.Avatars;

/// <summary>An avatar as whoever shows, drives or exports it sees it.</summary>
public interface IMoxari : IDisposable
{
    /// <summary>Null while a live avatar has no species.</summary>
    string? Species { get; }

    string Lod { get; }

    /// <summary>Carries the avatar, and is destroyed with it.</summary>
    Node Root { get; }

    Animator? Animator { get; }

    SkinnedRenderer? Renderer { get; }

    /// <summary>Null after disposal.</summary>
    MoxariComponentManager? Components { get; }

    bool IsDisposed { get; }

    /// <summary>Bones or mesh were built anew.</summary>
    event Action? RootRebuilt;

    /// <summary>Something changed on the screen; follows <see cref="RootRebuilt"/>, or comes alone after a change of materials.</summary>
    event Action? Rebuilt;

    event Action? Disposed;

    /// <summary>A second one that follows this one. Null when this is gone.</summary>
    IMoxari? Clone();

    /// <summary>One that stays as this is now, and moves. Null when it can't be made.</summary>
    /// <param name="pipelineBake">With the bakers for exports, which make the same materials as the others.</param>
    Task<IMoxari?> BakeAsync(Node? parent, bool pipelineBake = false);

    /// <summary>The pose of this moment. Null when it can't be made.</summary>
    /// <inheritdoc cref="BakeAsync"/>
    Task<IMoxariSnapshot?> TakeSnapshotAsync(Node? parent, bool pipelineBake = false);
}

/// <summary>A pose of an avatar.</summary>
public interface IMoxariSnapshot : IDisposable
{
    string? Species { get; }

    bool IsDisposed { get; }

    event Action? Disposed;
}

/// <summary>A live avatar. Its changes show after <see cref="RebuildAsync"/>, weights of unbaked blend shapes at once.</summary>
public interface IEditableMoxari : IMoxari
{
    bool IsDirty { get; }

    IReadOnlyCollection<OutfitAsset> OutfitAssets { get; }

    /// <summary>In the order in which they were placed.</summary>
    IReadOnlyCollection<IMoxariMaterial> Materials { get; }

    Task RebuildAsync();

    Task AddOutfitAssetAsync(OutfitAsset asset);

    Task RemoveOutfitAssetAsync(OutfitAsset asset);

    void AddOutfitAssetProcessor(IOutfitAssetProcessor processor);

    void RemoveOutfitAssetProcessor(IOutfitAssetProcessor processor);

    void AddMaterial(IMoxariMaterial material);

    void RemoveMaterial(IMoxariMaterial material);

    void ClearMaterialSlot(string slotId);

    bool TryGetMaterial(string? slotId, out IMoxariMaterial? material);

    /// <summary>The renderer's material that shows the slot at present.</summary>
    bool TryGetSharedMaterial(string? slotId, out Material? material);

    /// <summary>False when the body has no DNA value of that name.</summary>
    bool SetDna(string? name, float value);

    float GetDna(string? name);

    bool ContainsDna(string? name);

    void SetBlendShape(string? name, float value);

    void SetBlendShape(string? name, float value, bool baked);

    float GetBlendShape(string? name);

    bool RemoveBlendShape(string? name);

    bool IsBlendShapeBaked(string? name);

    bool ContainsBlendShape(string? name);
}

/// <summary>A material that takes the place of a slot's own one.</summary>
public interface IMoxariMaterial
{
    string? SlotId { get; }

    Material? Material { get; }

    event Action? Updated;

    /// <summary>Runs right before the avatar shows it, with what the renderer has there now.</summary>
    void OnApplyingMaterial(Material? previousMaterial);
}

/// <summary>Prepares a wearable before it is put on or taken off, such as fitting it to the body.</summary>
public interface IOutfitAssetProcessor
{
    Task ProcessAddedAssetAsync(OutfitAsset asset);

    Task ProcessRemovedAssetAsync(OutfitAsset asset);
}

public interface IMoxariComponentCreator
{
    MoxariComponent? CreateComponent();
}
