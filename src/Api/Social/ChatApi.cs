using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>A user's talk with the back end's assistant about one prompt.</summary>
public partial interface IChatApi : IApiAccessor
{
    [Operation("GET /chat/status/{promptId}", Credentials.WithoutKey)]
    GetChatStatusResponse? GetChatStatus(string? promptId);

    [Operation("POST /chat/{promptId}", Credentials.WithoutKey)]
    SendChatMessageResponse? SendChatMessage(SendChatMessage? body, string? promptId);
}

/// <inheritdoc cref="IChatApi"/>
public partial class ChatApi(Configuration? configuration = null) : RestApi(configuration), IChatApi;
