using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>Invites people by phone number.</summary>
public interface IInviteApi : IApiAccessor
{
    InviteUserResponse? CreateInviteLink(InviteUserRequest? body);
    ApiResponse<InviteUserResponse> CreateInviteLinkWithHttpInfo(InviteUserRequest? body);
    Task<InviteUserResponse?> CreateInviteLinkAsync(InviteUserRequest? body);
    Task<ApiResponse<InviteUserResponse>> CreateInviteLinkAsyncWithHttpInfo(InviteUserRequest? body);

    InviteUserResponse? UpdateInviteLink(InviteUserUpdateRequest? body);
    ApiResponse<InviteUserResponse> UpdateInviteLinkWithHttpInfo(InviteUserUpdateRequest? body);
    Task<InviteUserResponse?> UpdateInviteLinkAsync(InviteUserUpdateRequest? body);
    Task<ApiResponse<InviteUserResponse>> UpdateInviteLinkAsyncWithHttpInfo(InviteUserUpdateRequest? body);
}

/// <inheritdoc cref="IInviteApi"/>
public class InviteApi(Configuration? configuration = null) : RestApi(configuration), IInviteApi
{
    private static class Operations
    {
        public static readonly Operation<InviteUserResponse> CreateInviteLink = new("POST /invite", "body", Credentials.WithoutKey);
        public static readonly Operation<InviteUserResponse> UpdateInviteLink = new("PATCH /invite", "body", Credentials.WithoutKey);
    }

    public InviteUserResponse? CreateInviteLink(InviteUserRequest? body) => Call(Operations.CreateInviteLink, body).Data;
    public ApiResponse<InviteUserResponse> CreateInviteLinkWithHttpInfo(InviteUserRequest? body) => Call(Operations.CreateInviteLink, body);
    public Task<InviteUserResponse?> CreateInviteLinkAsync(InviteUserRequest? body) => Data(CallAsync(Operations.CreateInviteLink, body));
    public Task<ApiResponse<InviteUserResponse>> CreateInviteLinkAsyncWithHttpInfo(InviteUserRequest? body) =>
        CallAsync(Operations.CreateInviteLink, body);

    public InviteUserResponse? UpdateInviteLink(InviteUserUpdateRequest? body) => Call(Operations.UpdateInviteLink, body).Data;
    public ApiResponse<InviteUserResponse> UpdateInviteLinkWithHttpInfo(InviteUserUpdateRequest? body) => Call(Operations.UpdateInviteLink, body);
    public Task<InviteUserResponse?> UpdateInviteLinkAsync(InviteUserUpdateRequest? body) => Data(CallAsync(Operations.UpdateInviteLink, body));
    public Task<ApiResponse<InviteUserResponse>> UpdateInviteLinkAsyncWithHttpInfo(InviteUserUpdateRequest? body) =>
        CallAsync(Operations.UpdateInviteLink, body);
}
