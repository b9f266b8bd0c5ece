using System.Runtime.Serialization;
using Moxaris.Services.Client;

namespace Moxaris.Services.Model;

public class InviteUserRequest(string? inviteePhoneNumber = null) : ApiModel<InviteUserRequest>
{
    public string? InviteePhoneNumber { get; set; } = inviteePhoneNumber;
}

public class InviteUserUpdateRequest(string? inviterId = null, string? inviteId = null) : ApiModel<InviteUserUpdateRequest>
{
    public string? InviterId { get; set; } = inviterId;
    public string? InviteId { get; set; } = inviteId;
}

public class InviteUserResponse(
    string? inviteId = null, string? inviterId = null, string? inviteeId = null, string? inviteePhoneNumber = null,
    InviteUserResponse.StatusEnum? status = null, string? inviteLink = null, decimal? created = null) : ApiModel<InviteUserResponse>
{
    public string? InviteId { get; set; } = inviteId;
    public string? InviterId { get; set; } = inviterId;
    public string? InviteeId { get; set; } = inviteeId;
    public string? InviteePhoneNumber { get; set; } = inviteePhoneNumber;
    public StatusEnum? Status { get; set; } = status;
    public string? InviteLink { get; set; } = inviteLink;
    public decimal? Created { get; set; } = created;

    public enum StatusEnum
    {
        [EnumMember(Value = "pending")] Pending = 1,
        [EnumMember(Value = "accepted")] Accepted,
        [EnumMember(Value = "unknown")] Unknown,
    }
}

public class InviteUserUpdateResponse(
    string? inviteId = null, string? inviterId = null, string? inviteeId = null, string? inviteePhonenumber = null,
    InviteUserUpdateResponse.StatusEnum status = 0, decimal? created = null) : ApiModel<InviteUserUpdateResponse>
{
    public string InviteId { get; set; } = Required(inviteId);
    public string InviterId { get; set; } = Required(inviterId);
    public string? InviteeId { get; set; } = inviteeId;
    public string? InviteePhonenumber { get; set; } = inviteePhonenumber;
    public StatusEnum Status { get; set; } = status;
    public decimal? Created { get; set; } = Required(created);

    public enum StatusEnum
    {
        [EnumMember(Value = "pending")] Pending = 1,
        [EnumMember(Value = "accepted")] Accepted,
        [EnumMember(Value = "unknown")] Unknown,
    }
}
