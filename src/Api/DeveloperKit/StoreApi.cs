/*
 * Declares the store calls of the developer kit's back end, each with its HTTP verb and path in an
 * Operation attribute. A name in braces in the path matches a method parameter, while a body
 * parameter has no place there, so renaming a parameter means checking its path too.
 */
using Moxaris.SDKServices.Client;
using Moxaris.SDKServices.Model;
using Moxaris.Services.Client;
using Configuration = Moxaris.SDKServices.Client.Configuration;

namespace Moxaris.SDKServices.Api;

/// <summary>Stores of the developer kit and what they hold.</summary>
public partial interface IStoreApi : IApiAccessor
{
    [Operation("DELETE /store/{storeId}", Credentials.WithoutKey)]
    MessageResponse? DeleteStore(string? storeId);

    [Operation("GET /store", Credentials.WithoutKey)]
    ListStoresResponse? GetListStores();

    [Operation("GET /store/{storeId}", Credentials.WithoutKey)]
    ListStoreItemsResponse? GetStoreItems(string? storeId);

    /// <summary>
    /// The path names the user, so the store goes in the body's StoreId; UpdateStoreItems has the
    /// store in its path instead.
    /// </summary>
    [Operation("PATCH /user/{userId}/store", Credentials.WithoutKey)]
    ListStoreItemsResponse? GiftStoreItems(UserStoreItemUpdates? body, string? userId);

    [Operation("POST /store", Credentials.WithoutKey)]
    RegisterStoreResponse? RegisterStore();

    [Operation("PATCH /store/{storeId}", Credentials.WithoutKey)]
    ListStoreItemsResponse? UpdateStoreItems(StoreItemUpdates? body, string? storeId);
}

/// <inheritdoc cref="IStoreApi"/>
public partial class StoreApi(Configuration? configuration = null) : DeveloperKitApi(configuration), IStoreApi;
