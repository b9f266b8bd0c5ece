using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>The prompts that a user can talk about.</summary>
public partial interface ITraitsApi : IApiAccessor
{
    [Operation("GET /traits/prompt?time_zone=timeZone", Credentials.WithoutKey)]
    GetPromptResponse? GetPrompt(string? timeZone = null);
}

/// <inheritdoc cref="ITraitsApi"/>
public partial class TraitsApi(Configuration? configuration = null) : RestApi(configuration), ITraitsApi;
