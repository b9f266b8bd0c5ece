/*
 * Declares the calls that create, list, fetch, change and delete looks. Listing by user or status
 * comes in pages, while fetching by ids returns a plain LookList.
 */
using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>Saved looks: an avatar with its outfit, pose and scene.</summary>
public partial interface ILookApi : IApiAccessor
{
    [Operation("POST /look", Credentials.WithoutKey)]
    Look? CreateLook(LookCreate? body);

    [Operation("DELETE /look/{lookId}", Credentials.WithoutKey)]
    InlineResponse200? DeleteLookById(string? lookId);

    /// <summary>
    /// Start with a null nextCursor, then pass the NextCursor of each reply into the next call,
    /// with the same userId and status, until it comes back null or empty.
    /// </summary>
    [Operation("GET /look?userId&nextCursor&status", Credentials.WithoutKey)]
    LookListPagination? GetLooksBy(string? userId = null, string? nextCursor = null, string? status = null);

    [Operation("GET /look/{lookIds}", Credentials.WithoutKey)]
    LookList? GetLooksById(List<string>? lookIds);

    [Operation("PATCH /look/{lookId}", Credentials.WithoutKey)]
    Look? UpdateLookById(LookUpdate? body, string? lookId);
}

/// <inheritdoc cref="ILookApi"/>
public partial class LookApi(Configuration? configuration = null) : RestApi(configuration), ILookApi;
