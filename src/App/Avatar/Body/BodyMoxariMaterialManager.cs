/*
 * Lays materials, given by slot ID, over those that a build generated for the body. AddMaterial
 * and RemoveMaterial keep at most one per slot. A slot is active when FindPlace finds a generated
 * material for it, whose index is also the place in the renderer's SharedMaterials. Changes only
 * mark slots and IsAnyMaterialDirty; ApplyMaterials does the work. A build can change the places,
 * so RefreshSlotActiveStates has to run after it, and a forced ApplyMaterials puts clean slots on
 * again.
 */
using Moxaris.Characters;

namespace Moxaris.Components.Avatars;

/// <summary>Puts avatar materials in the place of the body's own ones, slot by slot, and again after every build.</summary>
internal sealed class BodyMoxariMaterialManager : IDisposable
{
    private readonly BodyMoxari moxari;
    private readonly SkinnedRenderer renderer;
    private readonly Dictionary<string, Slot> slots = [];
    private readonly List<IMoxariMaterial> moxariMaterials = [];

    /// <summary>
    /// moxari.Renderer is read once and kept, so it has to be set before this is made.
    /// </summary>
    public BodyMoxariMaterialManager(BodyMoxari moxari, IReadOnlyDictionary<string, string> mappedIdentifiers)
    {
        (this.moxari, renderer) = (moxari, moxari.Renderer!);
        foreach (var (slotId, identifier) in mappedIdentifiers) AddSlot(slotId, identifier);
        RefreshSlotActiveStates();
    }

    public IReadOnlyCollection<IMoxariMaterial> Materials => moxariMaterials;

    /// <summary>Something that shows waits to be put on.</summary>
    public bool IsAnyMaterialDirty { get; private set; }

    public void AddMaterial(IMoxariMaterial? material)
    {
        if (material == null)
        {
            LogError("tried to add a null material");
            return;
        }
        if (string.IsNullOrEmpty(material.SlotId))
        {
            LogError("invalid moxari material slot ID: " + (material.SlotId ?? "[null]"));
            return;
        }
        // A slot outside the mapping is made on demand, with its own ID as the text to look for in
        // material names.
        var slot = slots.GetValueOrDefault(material.SlotId) ?? AddSlot(material.SlotId, material.SlotId);
        if (slot.MoxariMaterial == material) return;
        if (slot.MoxariMaterial != null) moxariMaterials.Remove(slot.MoxariMaterial);
        moxariMaterials.Add(material);
        slot.SetMaterial(material);
        slot.SetActive(FindPlace(slot) >= 0);
        // SetMaterial marks the slot dirty without raising MaterialDirtied, and SetActive then
        // finds it dirty already, so the flag has to be raised here.
        IsAnyMaterialDirty |= slot.IsActive;
    }

    public void RemoveMaterial(IMoxariMaterial? material)
    {
        // A material that another has since replaced in its slot is left alone, so a late removal
        // can't clear its successor.
        if (material?.SlotId == null || !slots.TryGetValue(material.SlotId, out var slot) || slot.MoxariMaterial != material) return;
        moxariMaterials.Remove(material);
        slot.SetMaterial(null);
        slot.SetActive(FindPlace(slot) >= 0);
        // Only a build brings the body's own material back.
        if (slot.IsActive) moxari.SetBodyAvatarDirty();
    }

    public void ClearMaterialSlot(string slotId) => RemoveMaterial(slots.GetValueOrDefault(slotId)?.MoxariMaterial);

    public bool TryGetMaterial(string? slotId, out IMoxariMaterial? material)
    {
        material = slotId == null ? null : slots.GetValueOrDefault(slotId)?.MoxariMaterial;
        return material != null;
    }

    /// <summary>
    /// Gives what the renderer shows in the slot now, which may be the body's own material. True
    /// says only that the place exists; the entry may be null.
    /// </summary>
    public bool TryGetSharedMaterial(string? slotId, out Material? material)
    {
        material = null;
        if (slotId == null || !slots.TryGetValue(slotId, out var slot)) return false;
        var place = FindPlace(slot);
        if (place < 0 || place >= renderer.SharedMaterials.Length) return false;
        material = renderer.SharedMaterials[place];
        return true;
    }

    /// <summary>Puts on what changed, or everything.</summary>
    public void ApplyMaterials(bool forced)
    {
        Material?[] materials = [.. renderer.SharedMaterials];
        List<Material> replaced = [];
        foreach (var slot in slots.Values)
        {
            if (slot.MoxariMaterial is not { } wanted || !(slot.IsMaterialDirty || forced)) continue;
            // Cleared before the attempt: a slot without a place, or whose material throws, waits
            // for its next change or a forced pass.
            slot.IsMaterialDirty = false;
            var place = FindPlace(slot);
            if (place < 0 || place >= materials.Length) continue;
            try
            {
                var current = materials[place];
                wanted.OnApplyingMaterial(current);
                if (wanted.Material is not { } source || source == current) continue;
                if (current.IsAlive() && source.Shader == current.Shader)
                {
                    // With the same shader the values go into the material already on the
                    // renderer, so the array needn't be assigned.
                    current.CopyPropertiesFrom(source);
                    continue;
                }
                // A copy goes on, so that destroying it when it is replaced later doesn't touch
                // the source.
                materials[place] = new(source);
                if (current != null) replaced.Add(current);
            }
            catch (Exception exception)
            {
                LogError($"the material of the slot {slot.SlotId} could not be applied\n{exception}");
            }
        }
        // The renderer gets the new array before the old materials are destroyed, so it isn't left
        // holding destroyed ones.
        if (replaced.Count > 0) renderer.SharedMaterials = materials;
        foreach (var material in replaced) material.Destroy();
        IsAnyMaterialDirty = false;
    }

    public void RefreshSlotActiveStates()
    {
        foreach (var slot in slots.Values) slot.SetActive(FindPlace(slot) >= 0);
    }

    public void Dispose()
    {
        foreach (var slot in slots.Values) slot.SetMaterial(null);
        slots.Clear();
        moxariMaterials.Clear();
    }

    private Slot AddSlot(string slotId, string identifier)
    {
        var slot = slots[slotId] = new(slotId, identifier);
        slot.MaterialDirtied += () => IsAnyMaterialDirty = true;
        return slot;
    }

    // The first material of the current build whose name holds the slot's identifier shows the slot.
    private int FindPlace(Slot slot)
    {
        // Case counts: the identifier Head fits a source named Body_Head_01, but not body_head_01.
        foreach (var generated in moxari.Avatar.GeneratedMaterials)
            if (generated.Source.Name.Contains(slot.Identifier, StringComparison.Ordinal)) return generated.Index;
        return -1;
    }

    private static void LogError(string message) => CrashReporter.LogError($"[{nameof(BodyMoxariMaterialManager)}] {message}");

    internal sealed class Slot(string slotId, string identifier)
    {
        public string SlotId => slotId;

        public string Identifier => identifier;

        public IMoxariMaterial? MoxariMaterial { get; private set; }

        public bool IsMaterialDirty { get; set; }

        /// <summary>The renderer shows the slot at present.</summary>
        public bool IsActive { get; private set; }

        public event Action? MaterialDirtied;

        public void SetMaterial(IMoxariMaterial? material)
        {
            // The old material is let go first; otherwise its updates would go on marking this
            // slot.
            if (MoxariMaterial != null) MoxariMaterial.Updated -= OnMaterialUpdated;
            MoxariMaterial = material;
            if (material != null) material.Updated += OnMaterialUpdated;
            IsMaterialDirty = material != null;
        }

        public void SetActive(bool active)
        {
            if (IsActive == active) return;
            var wasDirty = IsMaterialDirty;
            // Going out of sight drops the mark, and coming back sets it for any material held,
            // since updates in between were ignored.
            IsMaterialDirty = active && MoxariMaterial != null;
            IsActive = active;
            if (IsMaterialDirty && !wasDirty) MaterialDirtied?.Invoke();
        }

        private void OnMaterialUpdated()
        {
            if (!IsActive) return;
            IsMaterialDirty = true;
            MaterialDirtied?.Invoke();
        }
    }
}
