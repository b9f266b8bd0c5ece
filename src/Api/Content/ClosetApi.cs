/*
 * Declares how a closet is read and changed: GetCloset returns the contents as separate lists,
 * with optional filters, and UpdateCloset sends a batch of moves and gets back a message, not the
 * new contents.
 */
using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>What a user holds.</summary>
public partial interface IClosetApi : IApiAccessor
{
    [Operation("GET /user/{userId}/closet?itemType&minSdkVersion&protocols*")]
    ClosetItemResponse? GetCloset(string? userId, string? itemType = null, string? minSdkVersion = null, List<string>? protocols = null);

    [Operation("PATCH /user/{userId}/closet")]
    MessageResponse? UpdateCloset(ClosetUpdate? body, string? userId);
}

/// <inheritdoc cref="IClosetApi"/>
public partial class ClosetApi(Configuration? configuration = null) : RestApi(configuration), IClosetApi;
