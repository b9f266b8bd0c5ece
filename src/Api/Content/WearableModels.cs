/*
 * Carries user-made wearables as returned, created and updated, along with the lists that wrap
 * them. A WearableCreate goes out with the icon's bytes, and the resulting Wearable comes back
 * with an id and an icon address. Later changes go through WearableUpdate, which reaches the name,
 * description and thrift state but not the design.
 */
using Moxaris.Services.Client;

namespace Moxaris.Services.Model;

public class Wearable(
    string? fullAssetName = null, string? displayName = null, string? baseAssetName = null, string? category = null,
    List<string>? tags = null, string? iconUrl = null, string? description = null, string? wearableDefinition = null,
    string? createdBy = null, bool? thriftable = null) : ApiModel<Wearable>
{
    /// <summary>
    /// Set by neither constructor nor caller. Copy it into WearableUpdate.WearableId to change this
    /// wearable.
    /// </summary>
    public string? WearableId { get; private set; }
    public decimal? Created { get; private set; }
    public decimal? LastModified { get; private set; }
    public string FullAssetName { get; set; } = Required(fullAssetName);
    public string? DisplayName { get; set; } = displayName;
    /// <summary>The template that the wearable was made from.</summary>
    public string? BaseAssetName { get; set; } = baseAssetName;
    public string? Category { get; set; } = category;
    public List<string>? Tags { get; set; } = tags;
    public string? IconUrl { get; set; } = iconUrl;
    public string? Description { get; set; } = description;
    /// <summary>The design, a JSON document that only the app reads.</summary>
    public string WearableDefinition { get; set; } = Required(wearableDefinition);
    public string CreatedBy { get; set; } = Required(createdBy);
    public bool? Thriftable { get; set; } = thriftable;
}

/// <summary>
/// Here displayName comes before fullAssetName, the reverse of Wearable. Both are strings, so
/// swapped positional arguments compile unnoticed; use named ones.
/// </summary>
public class WearableCreate(
    string? displayName = null, string? fullAssetName = null, string? baseAssetName = null, string? category = null,
    List<string>? tags = null, byte[]? icon = null, string? description = null, string? wearableDefinition = null, string? createdBy = null,
    bool? thriftable = null) : ApiModel<WearableCreate>
{
    public string? WearableId { get; private set; }
    public string? DisplayName { get; set; } = displayName;
    /// <summary>Given when an existing wearable is saved again.</summary>
    public string? FullAssetName { get; set; } = fullAssetName;
    /// <summary>
    /// Mandatory when creating, although Wearable lets it be null. FullAssetName is the other way
    /// round: optional here and required there.
    /// </summary>
    public string BaseAssetName { get; set; } = Required(baseAssetName);
    public string? Category { get; set; } = category;
    public List<string>? Tags { get; set; } = tags;
    /// <summary>
    /// The array itself goes in the request, and Newtonsoft.Json writes byte arrays as Base64 text,
    /// so 3 bytes take 4 characters and a 30,000-byte icon takes 40,000.
    /// </summary>
    public byte[]? Icon { get; set; } = icon;
    public string? Description { get; set; } = description;
    public string WearableDefinition { get; set; } = Required(wearableDefinition);
    public string CreatedBy { get; set; } = Required(createdBy);
    public bool? Thriftable { get; set; } = thriftable;
}

public class WearableUpdate(
    string? wearableId = null, string? displayName = null, string? description = null, WearableUpdate.ThriftableEnum? thriftable = null)
    : ApiModel<WearableUpdate>
{
    public string WearableId { get; set; } = Required(wearableId);
    public string? DisplayName { get; set; } = displayName;
    public string? Description { get; set; } = description;
    /// <summary>
    /// An enum here but a bool in Wearable and WearableCreate, so map true to THRIFTABLE and false
    /// to NONTHRIFTABLE. Null states neither.
    /// </summary>
    public ThriftableEnum? Thriftable { get; set; } = thriftable;

    public enum ThriftableEnum
    {
        /// <summary>
        /// There is no EnumMember attribute, so a converter that writes names would send these
        /// identifiers as they stand, and renaming one would change the text sent.
        /// </summary>
        THRIFTABLE = 1,
        NONTHRIFTABLE,
    }
}

public class WearableUpdateList(List<WearableUpdate>? wearables = null) : ApiModel<WearableUpdateList>
{
    /// <summary>
    /// Several wearables can change in one request, and UpdateWearable answers with a WearableList
    /// of full records.
    /// </summary>
    public List<WearableUpdate> Wearables { get; set; } = Required(wearables);
}

public class WearableList(List<Wearable>? wearables = null) : ApiModel<WearableList>
{
    public List<Wearable> Wearables { get; set; } = Required(wearables);
}

public class WearableThriftList(
    List<Wearable>? wearables = null, decimal? count = null, string? nextCursor = null) : ApiModel<WearableThriftList>
{
    public List<Wearable> Wearables { get; set; } = Required(wearables);
    /// <summary>
    /// A nullable number apart from the list, so do not take it to be the same as Wearables.Count.
    /// </summary>
    public decimal? Count { get; set; } = count;
    public string? NextCursor { get; set; } = nextCursor;
}

/// <summary>
/// Message is a bool here and text in InlineResponse200, so the two replies cannot stand in for
/// each other. Null differs from false and needs its own handling.
/// </summary>
public class InlineResponse2001(bool? message = null) : ApiModel<InlineResponse2001>
{
    /// <summary>Whether the wearable can be thrifted.</summary>
    public bool? Message { get; set; } = message;
}
