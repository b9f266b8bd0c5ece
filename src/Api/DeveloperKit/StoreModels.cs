/*
 * Holds what the store calls send and receive, as models built on ApiModel. The optional
 * constructor arguments only give the settable properties their first values. An update pairs one
 * operation with a list of items, so adding some items and removing others takes two requests.
 */
using Moxaris.Services.Client;

namespace Moxaris.SDKServices.Model;

public class Error(string? message = null) : ApiModel<Error>
{
    public string? Message { get; set; } = message;
}

public class ErrorMessage(string? error = null) : ApiModel<ErrorMessage>
{
    public string? Error { get; set; } = error;
}

public class MessageResponse(string? message = null) : ApiModel<MessageResponse>
{
    public string? Message { get; set; } = message;
}

public class ListStoresResponse(List<string>? storeIds = null) : ApiModel<ListStoresResponse>
{
    public List<string>? StoreIds { get; set; } = storeIds;
}

public class RegisterStoreResponse(string? storeId = null) : ApiModel<RegisterStoreResponse>
{
    public string? StoreId { get; set; } = storeId;
}

public class RegisterStoreRequest(string? ownerId = null) : ApiModel<RegisterStoreRequest>
{
    public string? OwnerId { get; set; } = ownerId;
}

public class StoreItem(string? itemId = null, string? itemType = null, string? definition = null) : ApiModel<StoreItem>
{
    /// <summary>
    /// Only the constructor's argument goes through Required; a later assignment doesn't.
    /// </summary>
    public string ItemId { get; set; } = Required(itemId);
    public string? ItemType { get; set; } = itemType;
    public string? Definition { get; set; } = definition;
}

public class ListStoreItemsResponse(List<StoreItem>? items = null) : ApiModel<ListStoreItemsResponse>
{
    public List<StoreItem>? Items { get; set; } = items;
}

public class StoreItemUpdate(string? itemId = null, string? itemType = null, string? definition = null) : ApiModel<StoreItemUpdate>
{
    /// <summary>
    /// Needed for a removal as well as an addition, since both use this type; ItemType and
    /// Definition may stay null.
    /// </summary>
    public string ItemId { get; set; } = Required(itemId);
    public string? ItemType { get; set; } = itemType;
    public string? Definition { get; set; } = definition;
}

public class StoreItemUpdates(
    StoreItemUpdates.OperationEnum? operation = null, List<StoreItemUpdate>? items = null) : ApiModel<StoreItemUpdates>
{
    public OperationEnum? Operation { get; set; } = operation;
    public List<StoreItemUpdate>? Items { get; set; } = items;

    public enum OperationEnum
    {
        /// <summary>
        /// Numbering starts at 1, so REMOVE is 2 and the default value 0 is no member. An operation
        /// that isn't set is null.
        /// </summary>
        ADD = 1,
        REMOVE,
    }
}

/// <summary>
/// Carries the store's id itself, because the path of GiftStoreItems holds the user.
/// </summary>
public class UserStoreItemUpdates(
    UserStoreItemUpdates.OperationEnum? operation = null, string? storeId = null, List<StoreItemUpdate>? items = null) : ApiModel<UserStoreItemUpdates>
{
    public OperationEnum? Operation { get; set; } = operation;
    public string? StoreId { get; set; } = storeId;
    public List<StoreItemUpdate>? Items { get; set; } = items;

    /// <summary>
    /// A type apart from StoreItemUpdates.OperationEnum, though names and numbers agree, so going
    /// from one to the other takes a cast.
    /// </summary>
    public enum OperationEnum
    {
        ADD = 1,
        REMOVE,
    }
}
