namespace Moxaris.Accounts;

/// <summary>The app's name towards the identity provider, and the key that its requests for codes are signed with.</summary>
public sealed class TavrelAuthEncryptionParams : IAuthEncryptionParams
{
    public static TavrelAuthEncryptionParams Default { get; } = new();

    public string ClientName { get; set; } = "quill_forge";

    /// <summary>Comes with the build's settings.</summary>
    public string PrivateSigningKey { get; set; } = "";

    public IReadOnlyDictionary<string, string>? ExtraClientMetadata { get; set; }
}
