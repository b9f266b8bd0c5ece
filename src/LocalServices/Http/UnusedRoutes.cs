/*
 * Registers routes that give a fixed answer and change no data, for three of the services. Nearly
 * all go through Service.Unused, which logs the request and returns the object given here. They
 * are ordinary routes otherwise: the Router still checks the token and {me} and limits the body.
 * ServiceTable calls the methods after the real routes are added, so that those are matched first.
 */
namespace Moxaris.LocalServices.Http;

/// <summary>Requests that the clients can make and the app never does: an answer of the right shape, without effect.</summary>
internal static class UnusedRoutes
{
    /// <summary>
    /// One empty list for all answers that have nothing to list; being empty, it can be shared
    /// between requests.
    /// </summary>
    private static readonly object[] None = [];
    private static readonly object Transaction = new { TxnId = "00000000-0000-0000-0000-000000000000" };

    /// <summary>
    /// The answers are made once, at registration, and each request gets the same object, so they
    /// must not depend on the caller or be changed.
    /// </summary>
    public static void AddToMain(Service main)
    {
        main.Unused("POST", "/statsig/segment/user", Needs.IdToken, new { Message = "ok" });
        main.Unused("POST", "/asset", Needs.IdToken, new { AssetName = "" });
        main.Unused("PUT", "/asset", Needs.IdToken, 1);
        main.Unused("GET", "/asset", Needs.IdToken, None);
        main.Unused("GET", "/asset/{guids}", Needs.IdToken, None);
        main.Unused("DELETE", "/asset/{guid}", Needs.IdToken, new { Message = "ok" });
        main.Unused("POST", "/things", Needs.IdToken, new { ThingId = "" });
        main.Unused("GET", "/things", Needs.IdToken, new { Things = None });
        main.Unused("POST", "/things/version", Needs.IdToken, new { Id = "", PresignedUrl = "" });
        main.Unused("GET", "/things/version/{thingId}", Needs.IdToken, new { Things = None });
        main.Unused("PATCH", "/things/version/{thingId}", Needs.IdToken, new { Message = "ok" });
        // Not an Unused route: it gives the body back as JSON and writes no line to the log. A
        // body that is not JSON is refused.
        main.Post("/log", Needs.IdToken, call => call.Read<System.Text.Json.Nodes.JsonObject>());
        main.Unused("GET", "/log", Needs.IdToken, None);
        // These five paths share one answer. Where a path has {me}, another user's id is still
        // turned away before it.
        foreach (var path in new[] { "/edition", "/wallet", "/edition/{wearableId}/mint", "/wallet/{me}", "/wallet/{me}/{receiverId}" })
            main.Unused("POST", path, Needs.IdToken, Transaction);
        main.Unused("GET", "/user/{me}/wallet", Needs.IdToken, new { Wallets = None, Payments = new { } });
        main.Unused("GET", "/user/{me}/payment", Needs.IdToken, new { PaymentAccountId = "" });
        main.Unused("POST", "/user/{me}/payment", Needs.IdToken, new { Message = "ok" });
        // The last segment takes any text, so this would also catch a DELETE for
        // "/user/{me}/payment" or any other path of that length. Real routes of that shape must be
        // registered earlier.
        main.Unused("DELETE", "/user/{me}/{walletId}", Needs.IdToken, new { Blockchain = "flow" });
    }

    /// <summary>
    /// Ids such as {feedId} are not looked up, so an unknown one gets the same answer as a known
    /// one.
    /// </summary>
    public static void AddToSocial(Service social)
    {
        social.Unused("POST", "/feed/{feedId}/save", Needs.AccessToken, new { });
        social.Unused("DELETE", "/feed/{feedId}/save", Needs.AccessToken, new { });
        social.Unused("GET", "/user/{me}/save/feed", Needs.AccessToken, new { Data = None });
        social.Unused("POST", "/user/{me}/contact", Needs.AccessToken, new { Contacts = None });
        // An Answer goes out as it is, while the other objects here are first turned into JSON.
        social.Unused("DELETE", "/user/{me}/social", Needs.AccessToken, Answer.Empty());
        social.Unused("GET", "/user/{me}/traits", Needs.AccessToken, new { Traits = None });
        social.Unused("POST", "/invite", Needs.AccessToken, new { Status = "pending" });
        social.Unused("PATCH", "/invite", Needs.AccessToken, new { Status = "unknown" });
        social.Unused("GET", "/chat/status/{promptId}", Needs.AccessToken, new { Status = "NOT_STARTED" });
        social.Unused("POST", "/chat/{promptId}", Needs.AccessToken, new { Status = "END", Ai = "" });
        social.Unused("GET", "/traits/prompt", Needs.AccessToken, new { Prompts = None });
    }

    /// <summary>
    /// The kit consists of these routes alone, so any other path on its host is a 404.
    /// </summary>
    public static void AddToDeveloperKit(Service kit)
    {
        kit.Unused("GET", "/store", Needs.AccessToken, new { StoreIds = None });
        kit.Unused("POST", "/store", Needs.AccessToken, new { StoreId = "" });
        kit.Unused("GET", "/store/{storeId}", Needs.AccessToken, new { Items = None });
        kit.Unused("PATCH", "/store/{storeId}", Needs.AccessToken, new { Items = None });
        kit.Unused("DELETE", "/store/{storeId}", Needs.AccessToken, new { Message = "ok" });
        kit.Unused("PATCH", "/user/{userId}/store", Needs.AccessToken, new { Items = None });
        kit.Unused("GET", "/dev/traits", Needs.AccessToken, new { Traits = None });
        kit.Unused("PATCH", "/dev/traits", Needs.AccessToken, new { Message = "ok" });
    }
}
