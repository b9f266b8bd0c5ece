using System.Security.Cryptography;
using System.Text;

namespace Moxaris.Utils;

/// <summary>Signs texts with a shared secret: HMAC-SHA-256 in lower-case hexadecimal digits.</summary>
public static class HmacSigningUtility
{
    public static Task<string> SignAsync(string message, string secretKey) => Task.Run(() => Sign(message, secretKey));

    /// <summary>The signatures in the order of the messages.</summary>
    public static async Task<List<string>> SignMultipleAsync(IEnumerable<string> messages, string secretKey) =>
        [.. await Task.WhenAll(messages.Select(message => SignAsync(message, secretKey)))];

    private static string Sign(string message, string secretKey) =>
        Convert.ToHexStringLower(HMACSHA256.HashData(Encoding.UTF8.GetBytes(secretKey), Encoding.UTF8.GetBytes(message)));
}
