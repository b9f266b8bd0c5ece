/*
 * Describes a stored avatar, in one class for requests and replies. AvatarId, Created and
 * LastModified have private setters and no constructor parameters, so a body built by a caller
 * leaves them null.
 */
using System.Runtime.Serialization;
using Moxaris.Services.Client;

namespace Moxaris.Services.Model;

public class Avatar(
    string? userId = null, Avatar.StatusEnum? status = null, Avatar.GenderEnum? gender = null, Avatar.DefTypeEnum? defType = null,
    string? definition = null) : ApiModel<Avatar>
{
    public string? AvatarId { get; private set; }
    /// <summary>
    /// Goes through Required even when the object is the body of UpdateAvatar, so a partial change
    /// still names the user.
    /// </summary>
    public string UserId { get; set; } = Required(userId);
    public decimal? Created { get; private set; }
    public decimal? LastModified { get; private set; }
    public StatusEnum? Status { get; set; } = status;
    public GenderEnum? Gender { get; set; } = gender;
    public DefTypeEnum? DefType { get; set; } = defType;
    /// <summary>The avatar itself, a JSON document that only the app reads.</summary>
    public string? Definition { get; set; } = definition;

    public enum StatusEnum
    {
        /// <summary>
        /// Numbered from 1, which gives Hidden 2 and Visible 3; an unset Status is null, not 0.
        /// </summary>
        [EnumMember(Value = "disabled")] Disabled = 1,
        [EnumMember(Value = "hidden")] Hidden,
        [EnumMember(Value = "visible")] Visible,
    }

    public enum GenderEnum
    {
        [EnumMember(Value = "male")] Male = 1,
        [EnumMember(Value = "female")] Female,
        [EnumMember(Value = "nonbinary")] Nonbinary,
    }

    public enum DefTypeEnum
    {
        [EnumMember(Value = "normal")] Normal = 1,
        [EnumMember(Value = "vip")] Vip,
    }
}
