/*
 * Holds the slot and collision tables that the outfit rules consult, indexed once in the
 * constructor. Duplicates are reported to CrashReporter and resolved there, not thrown. The
 * dictionaries answer lookups by name, while the lists keep the given order, on which rules such
 * as EnsureAllAssetsAreCompatible depend to decide what stays.
 */
namespace Moxaris.Components.Avatars;

/// <summary>Which wearables of a species go together. Sets keep the order in which their names were given.</summary>
public sealed class OutfitSlotsData
{
    private readonly Dictionary<string, Slot> slotsByName = [];
    private readonly Dictionary<string, CollisionGroup> groupsByName = [];
    private readonly Dictionary<string, CollisionGroup> groupsBySlot = [];
    private readonly List<Slot> slots = [];
    private readonly List<CollisionGroup> groups = [];

    /// <summary>
    /// Null tables count as empty.
    /// </summary>
    public OutfitSlotsData(IEnumerable<Slot>? slots, IEnumerable<CollisionGroup>? collisionGroups)
    {
        foreach (var slot in slots ?? [])
        {
            // The first slot of a name wins, in the dictionary and in the list alike.
            if (slotsByName.TryAdd(slot.Name, slot)) this.slots.Add(slot);
            else CrashReporter.LogError($"The {slot.Name} slot is duplicated");
        }
        foreach (var group in collisionGroups ?? [])
        {
            if (!groupsByName.TryAdd(group.Name, group))
            {
                CrashReporter.LogError($"The {group.Name} collision group is duplicated");
                // Skips the whole group, so its slots are not assigned to it either.
                continue;
            }
            foreach (var slot in group.Slots)
            {
                if (groupsBySlot.TryGetValue(slot, out var earlier))
                    CrashReporter.LogError($"The {slot} slot is in two different collision groups: {earlier.Name} and {group.Name}");
                // Here the later group wins: a slot named in groups A and B is looked up as B.
                // Group A still lists it, so a rule that walks CollisionGroups meets it in both.
                groupsBySlot[slot] = group;
            }
            groups.Add(group);
        }
    }

    /// <param name="IncompatibleSlots">Can't be worn together with this one.</param>
    /// <param name="SuppressedSlots">Hidden while this one holds a wearable.</param>
    public readonly record struct Slot(string Name, IReadOnlyList<string> IncompatibleSlots, IReadOnlyList<string> SuppressedSlots);

    /// <summary>Slots whose wearables lie over each other in layers.</summary>
    public readonly record struct CollisionGroup(string Name, IReadOnlyList<string> Slots);

    public IReadOnlyList<Slot> Slots => slots;

    public IReadOnlyList<CollisionGroup> CollisionGroups => groups;

    /// <summary>
    /// On false the slot is a default value whose lists are null, so check the result before using
    /// them.
    /// </summary>
    public bool TryGetSlot(string slotName, out Slot slot) => slotsByName.TryGetValue(slotName, out slot);

    public bool TryGetCollisionGroup(string collisionGroupName, out CollisionGroup collisionGroup) =>
        groupsByName.TryGetValue(collisionGroupName, out collisionGroup);

    /// <summary>
    /// False for a slot that is in no group, which means that layers play no part for it.
    /// </summary>
    public bool TryGetCollisionGroupBySlotName(string slotName, out CollisionGroup collisionGroup) =>
        groupsBySlot.TryGetValue(slotName, out collisionGroup);
}
