using Dapper;
using Microsoft.Data.Sqlite;
using Moxaris.Limits;
using Moxaris.LocalServices.Helpdesk;
using Moxaris.LocalServices.Http;
using Moxaris.LocalServices.Storage;

namespace Moxaris.LocalServices.Accounts;

internal sealed class User
{
    public string UserId { get; init; } = "";
    public string PhoneNumber { get; init; } = "";
    public string? Email { get; init; }
    public string? Name { get; init; }
    public string? FirstName { get; init; }
    public string? LastName { get; init; }
    public string? Bio { get; init; }
    public string? Instagram { get; init; }
    public string? DollName { get; init; }
    public string? Birthday { get; init; }
    public long Created { get; init; }
    public long LastModified { get; init; }

    public string PictureUrl => PictureOf(UserId);

    public static string PictureOf(string userId) => MediaFolder.AddressOf(userId, "profile.png");
}

/// <summary>The one record of a user that all services read.</summary>
internal static class Users
{
    public static User Find(SqliteConnection db, string userId) => FindOrNull(db, userId) ?? throw Refusal.Unknown("user");

    public static User? FindOrNull(SqliteConnection db, string userId) =>
        db.QueryFirstOrDefault<User>("select * from users where userId = @userId", new { userId });

    public static User? FindByPhone(SqliteConnection db, string phoneNumber) =>
        db.QueryFirstOrDefault<User>("select * from users where phoneNumber = @phoneNumber", new { phoneNumber });

    public static User? FindByName(SqliteConnection db, string name) =>
        db.QueryFirstOrDefault<User>("select * from users where nameKey = @key", new { key = Key(name) });

    /// <summary>Some have a name from before there was a rule. They keep it.</summary>
    public static void Rename(Call call, string userId, string name)
    {
        if (!Usernames.IsValid(name) && Find(call.Db, userId).Name != name)
            throw Refusal.Unreadable($"A username has {Usernames.Shortest} to {Most.Username} letters of English, digits or underscores");
        if (FindByName(call.Db, name) is { } other && other.UserId != userId) throw new Refusal(409, "This user name is taken");
        call.Db.Execute(
            "update users set name = @name, nameKey = @key, lastModified = @now where userId = @userId",
            new { name, key = Key(name), now = call.Now, userId });
    }

    /// <summary>
    /// Everything of the user goes but what others took, the media and reports last: whatever ends this early leaves some, which go at the next
    /// start, never a half user.
    /// </summary>
    public static void Delete(Call call, string userId)
    {
        Names.ReadFolder(call, userId, userId);
        call.Db.Execute("delete from codes where phoneNumber = (select phoneNumber from users where userId = @userId)", new { userId });
        call.Db.Execute("delete from records where instr(properties, @userId)", new { userId });
        call.Db.Execute("delete from users where userId = @userId", new { userId });
        call.Db.Execute("delete from wearables where createdBy not in (select userId from users) and wearableId not in (select wearableId from thrifts)");
        call.Db.Execute("update names set document = null where userId = @userId and document not in (select wearableId from wearables)", new { userId });
        call.Backend.Database.Afterwards(db =>
        {
            Names.DeleteUnnamed(db, call.Backend.Media, "userId not in (select userId from users)");
            HelpdeskService.DeleteReports(db, call.Backend.Media);
            // Parts of deleted entries stay between the others. "vacuum" would move tables, which a rescue finds by their places.
            db.Execute("reindex;");
            Database.EmptyLog(db);
        });
    }

    /// <summary>By this, names are compared: letters may be large or small, and have their accents in themselves or behind them.</summary>
    // U+FFFE is no character: whoever has it in their name would end everybody's search.
    public static string Key(string name) => name.Replace('\uFFFE', ' ').Normalize().Trim().ToLowerInvariant();
}
