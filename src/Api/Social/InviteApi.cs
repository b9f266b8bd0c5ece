using Moxaris.Services.Client;
using Moxaris.Services.Model;

namespace Moxaris.Services.Api;

/// <summary>Invites people by phone number.</summary>
public partial interface IInviteApi : IApiAccessor
{
    [Operation("POST /invite", Credentials.WithoutKey)]
    InviteUserResponse? CreateInviteLink(InviteUserRequest? body);

    [Operation("PATCH /invite", Credentials.WithoutKey)]
    InviteUserResponse? UpdateInviteLink(InviteUserUpdateRequest? body);
}

/// <inheritdoc cref="IInviteApi"/>
public partial class InviteApi(Configuration? configuration = null) : RestApi(configuration), IInviteApi;
