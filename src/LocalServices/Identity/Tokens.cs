using System.Security.Cryptography;
using System.Text;
using Dapper;
using Microsoft.Data.Sqlite;
using Moxaris.LocalServices.Http;
using Moxaris.LocalServices.Storage;

namespace Moxaris.LocalServices.Identity;

/// <summary>Random texts handed out at sign-in; the database keeps only their hashes.</summary>
internal static class Tokens
{
    public const string Id = "id";
    public const string Access = "access";
    public const string Refresh = "refresh";

    private const long RefreshSeconds = 3650L * 24 * 3600;

    public static object Issue(SqliteConnection db, string userId, bool withRefreshToken)
    {
        var now = Clock.Now;
        var lifetime = db.Number("tokenSeconds");
        db.Execute("delete from tokens where userId = @userId and expires < @now", new { userId, now });
        return new
        {
            AccessToken = Create(db, userId, Access, now + lifetime),
            IdToken = Create(db, userId, Id, now + lifetime),
            RefreshToken = withRefreshToken ? Create(db, userId, Refresh, now + RefreshSeconds) : null,
            ExpiresIn = lifetime,
            TokenType = "Bearer",
        };
    }

    /// <summary>The user that a token belongs to; null when it is unknown, of another kind or expired.</summary>
    public static string? Owner(SqliteConnection db, string? token, string kind) => token is null ? null :
        db.QueryFirstOrDefault<string>(
            "select userId from tokens where hash = @hash and kind = @kind and expires > @now",
            new { hash = Hash(token), kind, now = Clock.Now });

    public static string Caller(SqliteConnection db, HttpRequest request, Needs needs)
    {
        var header = request.Headers.Authorization.ToString();
        const string scheme = "Bearer ";
        // The ID token may also come without the scheme word.
        var token = header.StartsWith(scheme, StringComparison.Ordinal) ? header[scheme.Length..]
            : needs == Needs.IdToken && header != "" ? header
            : throw new Refusal(401, "No token was sent");
        return Owner(db, token, needs == Needs.IdToken ? Id : Access) ?? throw new Refusal(401, "The token is not valid");
    }

    /// <summary>For what one secret opens, whoever sends it.</summary>
    public static void Require(HttpRequest request, string secret)
    {
        var sent = Encoding.UTF8.GetBytes(request.Headers.Authorization.ToString());
        if (!CryptographicOperations.FixedTimeEquals(sent, Encoding.UTF8.GetBytes("Bearer " + secret))) throw new Refusal(401, "The access token is not valid");
    }

    /// <summary>What the database keeps of a secret that was handed out.</summary>
    public static string Hash(string token) => Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(token)));

    private static string Create(SqliteConnection db, string userId, string kind, long expires)
    {
        var token = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(32));
        db.Execute("insert into tokens values (@hash, @userId, @kind, @expires)", new { hash = Hash(token), userId, kind, expires });
        return token;
    }
}
