using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Dapper;
using Microsoft.Data.Sqlite;
using Moxaris.LocalServices.Http;
using Moxaris.LocalServices.Storage;

namespace Moxaris.LocalServices.Identity;

/// <summary>The codes that would go out by SMS or e-mail: here they go to the log and to the developer panel.</summary>
internal static class OneTimeCodes
{
    private const string TestCode = "804297";
    private const long LimitSeconds = 600;

    /// <summary>Null when the phone got too many codes of late.</summary>
    public static string? Send(Call call, string phoneNumber)
    {
        var since = call.Now - LimitSeconds;
        // Those of the future were sent while the clock was ahead.
        call.Db.Execute("delete from codes where created <= @since or created > @Now", new { since, call.Now });
        call.Db.Execute("update sign_ins set code = null where code not in (select code from codes)");
        var recent = call.Db.ExecuteScalar<long>(
            "select count(*) from codes where phoneNumber = @phoneNumber", new { phoneNumber });
        if (recent >= call.Db.Number("codeLimit")) return null;

        var isTest = call.Db.ExecuteScalar<long>("select count(*) from test_phones where phoneNumber = @phoneNumber", new { phoneNumber }) > 0;
        var code = isTest ? TestCode : RandomNumberGenerator.GetInt32(1_000_000).ToString("D6", CultureInfo.InvariantCulture);
        call.Db.Execute("insert into codes values (@phoneNumber, @code, @now)", new { phoneNumber, code, now = call.Now });
        call.Backend.Options.Log($"One-time code for {phoneNumber}: {code}");
        call.Backend.Options.CodeSent(phoneNumber, code);
        return code;
    }

    public static string? Latest(SqliteConnection db, string? phoneNumber) => db.QueryFirstOrDefault<string>(
        "select code from codes where phoneNumber = @phoneNumber order by rowid desc limit 1", new { phoneNumber });

    /// <summary>
    /// The app signs its requests when it has a key. The key's bytes are those of its text, not those that the
    /// hexadecimal digits spell.
    /// </summary>
    public static bool IsSigned(Dictionary<string, string?> metadata, string phoneNumber, string key)
    {
        if (metadata.Keys.All(name => name == "medium")) return true;
        var message = $"{metadata.GetValueOrDefault("nonce")}_{phoneNumber}_{metadata.GetValueOrDefault("timestamp")}";
        var signature = Convert.ToHexStringLower(HMACSHA256.HashData(Encoding.UTF8.GetBytes(key), Encoding.UTF8.GetBytes(message)));
        return CryptographicOperations.FixedTimeEquals(
            Encoding.UTF8.GetBytes(signature), Encoding.UTF8.GetBytes(metadata.GetValueOrDefault("signature") ?? ""));
    }
}
