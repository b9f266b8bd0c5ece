/*
 * Holds references to assets found equipped on the avatar, so that they outlast being taken off.
 * The constructor notes what is worn at the start, each update adds what is new and drops the
 * earliest later entries, and Dispose releases the rest.
 */
using Moxaris.Components.Avatars;

namespace Moxaris.Customization.PluroEditor;

/// <summary>
/// Keeps loaded what an avatar wore when its editor opened, and what it wore lately: undoing and leaving without saving then need no network.
/// </summary>
internal sealed class WornLately : IDisposable
{
    private const int Most = 40;

    private readonly UnifiedMoxariController avatar;
    /// <summary>
    /// The same id under two features makes two entries.
    /// </summary>
    private readonly OrderedDictionary<(object Feature, string Id), Ref> things = [];
    /// <summary>
    /// Entries below this index were there at the start and stay until Dispose.
    /// </summary>
    private readonly int first;

    public WornLately(UnifiedMoxariController avatar)
    {
        this.avatar = avatar;
        Note();
        first = things.Count;
        avatar.Updated += OnUpdated;
        // An editor may end without being closed.
        avatar.Moxari.Disposed += Dispose;
    }

    public void Dispose()
    {
        avatar.Updated -= OnUpdated;
        avatar.Moxari.Disposed -= Dispose;
        foreach (var thing in things.Values) thing.Dispose();
        things.Clear();
    }

    private void OnUpdated()
    {
        Note();
        // With 12 from the start, a 53rd entry pushes out the one at index 12. Wearing something
        // again doesn't move its entry back.
        while (things.Count > first + Most)
        {
            things.GetAt(first).Value.Dispose();
            things.RemoveAt(first);
        }
    }

    private void Note()
    {
        Note(avatar.Outfit);
        Note(avatar.BlendShapes);
        Note(avatar.Materials);
        Note(avatar.Makeup);
        Note(avatar.MakeupColors);
        Note(avatar.Tattoos);
    }

    private void Note<TAsset>(IAssetsController<TAsset>? feature) where TAsset : class, IAsset
    {
        // Without a feature the loop is empty, so it can't be null inside.
        foreach (var id in feature?.EquippedAssetIds ?? [])
            if (!things.ContainsKey((feature!, id)) && feature!.TryGetEquippedAsset(id, out var asset)) things.Add((feature, id), asset);
    }

    private void Note<TAsset>(IAssetSlotsController<TAsset>? feature) where TAsset : class, IAsset
    {
        var slots = new List<string>();
        foreach (var id in feature?.EquippedAssetIds ?? [])
        {
            if (things.ContainsKey((feature!, id))) continue;
            slots.Clear();
            feature!.GetSlotIdsWhereEquipped(id, slots);
            // One slot is enough, as the key names none.
            if (slots.Count > 0 && feature.TryGetEquippedAsset(slots[0], out _, out var asset)) things.Add((feature, id), asset);
        }
    }
}
