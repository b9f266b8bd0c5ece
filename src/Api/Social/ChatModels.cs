using System.Runtime.Serialization;
using Moxaris.Services.Client;
using Newtonsoft.Json;

namespace Moxaris.Services.Model;

public class SendChatMessage(string? input = null) : ApiModel<SendChatMessage>
{
    public string? Input { get; set; } = input;
}

public class SendChatMessageResponse(
    string? ai = null, SendChatMessageResponse.StatusEnum? status = null) : ApiModel<SendChatMessageResponse>
{
    public string? Ai { get; set; } = ai;
    public StatusEnum? Status { get; set; } = status;

    public enum StatusEnum
    {
        ACTIVE = 1,
        END,
        [EnumMember(Value = "NOT_STARTED")] NOTSTARTED,
    }
}

public class GetChatStatusResponse(
    GetChatStatusResponse.StatusEnum? status = null, string? lastAiMessage = null) : ApiModel<GetChatStatusResponse>
{
    public StatusEnum? Status { get; set; } = status;
    [JsonProperty("last_ai_message")]
    public string? LastAiMessage { get; set; } = lastAiMessage;

    public enum StatusEnum
    {
        ACTIVE = 1,
        END,
        [EnumMember(Value = "NOT_STARTED")] NOTSTARTED,
    }
}

public class GetPromptResponse(List<GetPromptResponsePrompts>? prompts = null) : ApiModel<GetPromptResponse>
{
    public List<GetPromptResponsePrompts>? Prompts { get; set; } = prompts;
}

public class GetPromptResponsePrompts(string? promptId = null, string? promptDescription = null) : ApiModel<GetPromptResponsePrompts>
{
    public string? PromptId { get; set; } = promptId;
    public string? PromptDescription { get; set; } = promptDescription;
}
