/*
 * Records what users did with the published contracts and answers from these records. Requests
 * pass Require first and name the user in "sig". "/send" adds a row for each event and changes
 * none, "/latest" looks for agreements to the current versions, and "/retrieve" lists the whole
 * history. AgreeToAll writes the same kind of row straight to a connection, without a request.
 */
using Dapper;
using Microsoft.Data.Sqlite;
using Moxaris.LocalServices.Accounts;
using Moxaris.LocalServices.Http;

namespace Moxaris.LocalServices.Agreements;

/// <summary>Which versions of the two contracts are current, and who has agreed to them.</summary>
internal static class AgreementService
{
    /// <summary>The app takes the first for the terms of service and the second for the privacy policy.</summary>
    public static readonly (string Contract, string Version)[] Published = [("10241", "64010f2b7c1e5a0012d3b901"), ("10242", "64010f2b7c1e5a0012d3b902")];

    /// <summary>
    /// All of these are stored, but only "agreed" counts in "/latest".
    /// </summary>
    private static readonly string[] Events = ["displayed", "updated", "agreed", "visited", "sent", "disagreed"];

    public static Service Service()
    {
        var service = new Service();
        service.Get("/published", Needs.Nothing, call =>
        {
            Require(call, "gkey");
            return Published.ToDictionary(contract => contract.Contract, contract => contract.Version);
        });
        service.Get("/latest", Needs.Nothing, call =>
        {
            Require(call, "gkey");
            // Contract and version are read by position, in the order of Published, so that the
            // pairs can be compared. Whoever agreed only to another version of a contract gets
            // false for it. Without "sig" no row matches, and all are false.
            var agreed = call.Db.Query<(string, string)>(
                "select contractId, versionId from agreements where userId = @userId and event = 'agreed'", new { userId = call.Query("sig") }).ToHashSet();
            return Published.ToDictionary(contract => contract.Contract, agreed.Contains);
        });
        service.Post("/send", Needs.Nothing, call =>
        {
            Require(call, "gid");
            // A missing contract or version becomes "" and matches nothing published. They are
            // compared as a pair, so the first contract with the version of the second is refused
            // too.
            var (contract, version, kind) = (call.Query("cid") ?? "", call.Query("vid") ?? "", call.Query("et"));
            if (!Events.Contains(kind)) throw Refusal.Unreadable($"Unknown event '{kind}'");
            if (!Published.Contains((contract, version))) throw Refusal.Unknown("contract or version");
            // Throws for an unknown user, so no event is stored without one.
            var user = Users.Find(call.Db, call.Query("sig") ?? "");
            call.Db.Execute("insert into agreements values (@UserId, @contract, @version, @kind, @Now)",
                new { user.UserId, contract, version, kind, call.Now });
            return Answer.Text("ok");
        });
        service.Get("/retrieve", Needs.Nothing, call =>
        {
            // This route asks for no group, so the parameter of the key is named in its place.
            Require(call, "sid");
            return Answer.Text(string.Join('\n', call.Db.Query<string>(
                "select contractId || ' ' || versionId || ' ' || event || ' ' || created from agreements where userId = @userId order by rowid",
                new { userId = call.Query("sig") })));
        });
        return service;
    }

    /// <summary>
    /// The values go in by position, as in "/send", so a change to the table's columns has to reach
    /// both statements.
    /// </summary>
    public static void AgreeToAll(SqliteConnection db, string userId, long time)
    {
        foreach (var (contract, version) in Published)
            db.Execute("insert into agreements values (@userId, @contract, @version, 'agreed', @time)", new { userId, contract, version, time });
    }

    /// <summary>Every request has the key of the site, and most name the group of contracts. Who sends it, nothing else says.</summary>
    private static void Require(Call call, string group)
    {
        if (call.Query("sid") != call.Backend.Options.AgreementsKey || string.IsNullOrEmpty(call.Query(group)))
            throw new Refusal(401, "The site's key or the group is missing");
    }
}
