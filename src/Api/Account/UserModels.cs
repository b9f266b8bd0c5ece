/*
 * Carries a user's record as the back end sends it, and the two bodies that change it: UserUpdate
 * for the preferred name and UserImageUpload for a picture.
 */
using System.Runtime.Serialization;
using Moxaris.Services.Client;

namespace Moxaris.Services.Model;

public class User(
    string? email = null, string? phoneNumber = null, string? username = null, string? preferredUsername = null) : ApiModel<User>
{
    /// <summary>
    /// Properties with a private setter are no constructor arguments: they stay null on a User that
    /// a caller makes.
    /// </summary>
    public string? UserId { get; private set; }
    public string? AccountStatus { get; private set; }
    public decimal? Created { get; private set; }
    public decimal? LastModified { get; private set; }
    public string? Email { get; set; } = email;
    public bool? EmailVerified { get; private set; }
    public string? PhoneNumber { get; set; } = phoneNumber;
    public bool? PhoneNumberVerified { get; private set; }
    public List<string>? Groups { get; private set; }
    public string? Username { get; set; } = username;
    public string? PreferredUsername { get; set; } = preferredUsername;
}

public class UserUpdate(string? preferredUsername = null) : ApiModel<UserUpdate>
{
    public string? PreferredUsername { get; set; } = preferredUsername;
}

public class UserImageUpload(byte[]? image = null, UserImageUpload.ImgTypeEnum imgType = 0) : ApiModel<UserImageUpload>
{
    public byte[] Image { get; set; } = Required(image);
    /// <summary>
    /// An omitted type leaves 0, for which the enum has no name.
    /// </summary>
    public ImgTypeEnum ImgType { get; set; } = imgType;

    public enum ImgTypeEnum
    {
        [EnumMember(Value = "avatar_profile")] Avatarprofile = 1,
    }
}
