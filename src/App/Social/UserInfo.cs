namespace Moxaris.Social;

/// <summary>Names one user in lists of people.</summary>
public record struct UserInfo(string? Username, string? UserId)
{
    public static UserInfo Empty { get; } = new("", "");

    public readonly bool HasUserId => !string.IsNullOrEmpty(UserId);

    public readonly bool HasUsername => !string.IsNullOrEmpty(Username);
}
