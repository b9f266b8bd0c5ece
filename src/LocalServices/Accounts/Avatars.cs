/*
 * Lists, reads, creates, changes and deletes rows of the avatars table for signed-in callers. The
 * list and Find both add the condition in Reach.Avatars, so it decides what a caller gets to see.
 * Patch and Delete find the stored row first and pass its owner to call.Own before they write.
 * Post and Patch share Read, which parses and checks the body, and both call Names.Read once the
 * row is written.
 */
using Dapper;
using Moxaris.LocalServices.Http;
using Moxaris.LocalServices.People;
using Moxaris.LocalServices.Storage;

namespace Moxaris.LocalServices.Accounts;

/// <summary>
/// Serves as request body, table row and answer alike. All members can be null because a change may
/// leave out what it does not touch.
/// </summary>
internal sealed class Avatar
{
    public static readonly string[] Statuses = ["disabled", "hidden", "visible"];
    public static readonly string[] Genders = ["female", "male", "nonbinary"];
    public static readonly string[] DefinitionTypes = ["normal", "vip"];

    public string? AvatarId { get; set; }
    public string? UserId { get; set; }
    public string? Status { get; set; }
    public string? Gender { get; set; }
    public string? DefType { get; set; }
    public string? Definition { get; set; }
    public long? Created { get; set; }
    public long? LastModified { get; set; }
}

internal static class Avatars
{
    public static void AddTo(Service main)
    {
        // Without a userId in the query the caller's own avatars are listed. The rowid settles the
        // order of avatars created at the same time.
        main.Get("/avatar", Needs.IdToken, call => call.Db.Query<Avatar>(
            $"select * from avatars where userId = @userId and {Reach.Avatars} order by created, rowid",
            new { call.Me, userId = call.Query("userId") ?? call.Me }));
        main.Get("/avatar/{avatarId}", Needs.IdToken, Find);
        main.Post("/avatar", Needs.IdToken, call =>
        {
            var avatar = Read(call);
            // Id and times are set here over whatever the body held. The same object is then
            // stored and returned, so the caller learns the new id.
            avatar.AvatarId = Guid.NewGuid().ToString();
            avatar.Created = avatar.LastModified = call.Now;
            call.Db.Execute(
                """
                insert into avatars (avatarId, userId, status, gender, defType, definition, created, lastModified)
                values (@AvatarId, @UserId, @Status, @Gender, @DefType, @Definition, @Created, @LastModified)
                """, avatar);
            Names.Read(call, avatar.AvatarId);
            return avatar;
        });
        main.Patch("/avatar/{avatarId}", Needs.IdToken, call =>
        {
            // Read looks only at the owner named in the body, which the sender chooses, so the
            // owner of the stored row is checked as well.
            call.Own(Find(call).UserId);
            var avatar = Read(call);
            // The id of the route replaces that of the body. Otherwise the update could reach
            // another row than the one checked above.
            avatar.AvatarId = call["avatarId"];
            avatar.LastModified = call.Now;
            // A null keeps the old value: a body with only the status "hidden" changes status and
            // lastModified and leaves the rest. So no column can be emptied this way.
            var changed = call.Db.Execute(
                """
                update avatars set status = coalesce(@Status, status), gender = coalesce(@Gender, gender), defType = coalesce(@DefType, defType),
                  definition = coalesce(@Definition, definition), lastModified = @LastModified where avatarId = @AvatarId
                """, avatar);
            Names.Read(call, avatar.AvatarId);
            return changed;
        });
        main.Delete("/avatar/{avatarId}", Needs.IdToken, call =>
        {
            call.Own(Find(call).UserId);
            call.Db.Execute("delete from avatars where avatarId = @id", new { id = call["avatarId"] });
            return new { Message = "ok" };
        });
    }

    /// <summary>
    /// An avatar outside the caller's reach is answered just like one that does not exist.
    /// </summary>
    private static Avatar Find(Call call) =>
        call.Db.QueryFirstOrDefault<Avatar>($"select * from avatars where avatarId = @id and {Reach.Avatars}", new { id = call["avatarId"], call.Me })
        ?? throw Refusal.Unknown("avatar");

    private static Avatar Read(Call call)
    {
        var avatar = call.Read<Avatar>();
        call.Own(avatar.UserId);
        // One text that the app does not know would make the user's whole list unreadable.
        Refusal.UnlessKnown(avatar.Status, Avatar.Statuses);
        Refusal.UnlessKnown(avatar.Gender, Avatar.Genders);
        Refusal.UnlessKnown(avatar.DefType, Avatar.DefinitionTypes);
        return avatar;
    }
}
