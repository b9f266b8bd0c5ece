/*
 * Answers the helpdesk's requests from SQLite tables for contacts, tickets, files and notes. The
 * routes for contacts, tickets and files number their row with NextId and answer through Created,
 * whose id clients send back as text to link a ticket with its contact and picture. The upload is
 * a raw route: it checks its token itself, and SaveFileAsync stores the sent bytes before the
 * database write begins. DeleteReports later follows those links from the tickets that are left,
 * to find what no longer belongs to any.
 */
using System.Text.Json.Nodes;
using Dapper;
using Microsoft.AspNetCore.WebUtilities;
using Microsoft.Data.Sqlite;
using Microsoft.Net.Http.Headers;
using Moxaris.LocalServices.Http;
using Moxaris.LocalServices.Identity;
using Moxaris.LocalServices.Storage;

namespace Moxaris.LocalServices.Helpdesk;

/// <summary>Contacts, tickets, their files and notes. The test hooks list the tickets.</summary>
internal static class HelpdeskService
{
    /// <summary>
    /// The three first numbers count only while their table is empty; afterwards NextId goes on
    /// from the largest id. They lie apart, so early ids of different kinds differ.
    /// </summary>
    private const int FirstContact = 101;
    private const int FirstTicket = 201;
    private const int FirstFile = 301;

    /// <summary>
    /// Either member may be missing from the body. The handlers refuse missing properties, while
    /// missing associations are stored as null.
    /// </summary>
    private sealed record Creation(JsonObject? Properties, JsonNode? Associations);

    public static Service Service()
    {
        var service = new Service();
        service.Post("/crm/v3/objects/contacts", Needs.HelpdeskToken, call =>
        {
            var properties = call.Read<Creation>().Properties ?? throw Refusal.Unreadable("'properties' is missing");
            // Without an email this is null, which equals nothing in SQL, so the search below
            // finds no contact and no conflict arises.
            var email = properties["email"]?.ToString();
            // Asked for as long?, so that no row gives null and not 0.
            if (call.Db.QueryFirstOrDefault<long?>("select id from helpdesk_contacts where email = @email", new { email }) is { } known)
                throw new Refusal(409, $"Contact already exists. Existing ID: {known}");
            var id = NextId(call.Db, "helpdesk_contacts", FirstContact);
            call.Db.Execute("insert into helpdesk_contacts values (@id, @email, @text)", new { id, email, text = properties.ToJsonString(Json.Options) });
            return Created(id);
        });
        service.Post("/crm/v3/objects/tickets", Needs.HelpdeskToken, call =>
        {
            var ticket = call.Read<Creation>();
            var properties = ticket.Properties ?? throw Refusal.Unreadable("'properties' is missing");
            // The length is checked so that two missing or empty ids don't count as the same
            // person: "u1" with "u1" is refused, none with none passes.
            if (properties["reporterid"]?.ToString() is { Length: > 0 } reporter && reporter == properties["creatorid"]?.ToString())
                throw Refusal.Unreadable("Nobody can report themself");
            var id = NextId(call.Db, "helpdesk_tickets", FirstTicket);
            call.Db.Execute(
                "insert into helpdesk_tickets values (@id, @properties, @associations, @Now)",
                new { id, properties = properties.ToJsonString(Json.Options), associations = ticket.Associations?.ToJsonString(), call.Now });
            return Created(id);
        });
        service.Raw("POST", "/files/v3/files", async call =>
        {
            Tokens.Require(call.Http.Request, call.Backend.Options.HelpdeskToken);
            if (!call.Http.Request.HasFormContentType) throw Refusal.Unreadable("A form with a file is expected");
            // The upload goes to a path of its own first, as its id is known only once the row is
            // written, and a slow sender then holds up no database write.
            var arrival = call.Backend.Media.NewArrival();
            try
            {
                var name = await SaveFileAsync(call.Http.Request, arrival, call.Http.RequestAborted);
                return await call.Backend.Database.WriteAsync(db =>
                {
                    var id = NextId(db, "helpdesk_files", FirstFile);
                    // The content column stays empty; the bytes lie in the media folder under the
                    // id.
                    db.Execute("insert into helpdesk_files values (@id, @name, x'')", new { id, name });
                    call.Backend.Media.PlaceAttachment(arrival, id);
                    return Created(id);
                });
            }
            finally
            {
                // Runs after success and failure alike. File.Delete accepts a path where no file
                // is left.
                File.Delete(arrival);
            }
        });
        service.Post("/engagements/v1/engagements", Needs.HelpdeskToken, call =>
        {
            // The whole body is kept, because DeleteReports looks up the note's ticket in its
            // associations.
            call.Db.Execute("insert into helpdesk_notes (content) values (@content)", new { content = call.Read<JsonObject>().ToJsonString(Json.Options) });
            return new { };
        });
        return service;
    }

    /// <summary>The first file of the form, whose name it gives. Its other parts say what only the helpdesk itself needs.</summary>
    private static async Task<string> SaveFileAsync(HttpRequest request, string path, CancellationToken stop)
    {
        try
        {
            var boundary = HeaderUtilities.RemoveQuotes(MediaTypeHeaderValue.Parse(request.ContentType).Boundary).ToString();
            var form = new MultipartReader(boundary, request.Body);
            var name = "";
            // Reads on to the end after the file was found, so damage in a later part still
            // refuses the whole form.
            while (await form.ReadNextSectionAsync(stop) is { } part)
            {
                // A name that is set also means that the file is stored. Of a text field, a.png
                // and b.png, only a.png is kept.
                if (name != "" || part.AsFileSection() is not { FileStream: { } sent, FileName: { Length: > 0 } fileName }) continue;
                await using var file = File.Create(path);
                await Router.CopyAsync(sent, file, Router.LargestBody, stop);
                name = fileName;
            }
            return name != "" ? name : throw Refusal.Unreadable("The file is missing");
        }
        catch (Exception error) when (error is InvalidDataException or IOException or ArgumentException && !Database.IsDiskFull(error))
        {
            // A full disk is left out by the filter and goes on as it is, since the sender's form
            // is not to blame. The refusal for a missing file isn't caught here either.
            throw Refusal.Unreadable($"The form is damaged: {error.Message}");
        }
    }

    /// <summary>
    /// Takes the reports of people who are gone away, and all that no report names then: pictures, and people's names and addresses. Somebody may
    /// be about to write a report, so nothing new gets their numbers.
    /// </summary>
    public static void DeleteReports(SqliteConnection db, MediaFolder media)
    {
        // Tickets go first, as the other statements judge by those that are left. Contacts and
        // files are emptied, not deleted, so the largest id stays: if 102 is emptied, the next
        // contact is still 103. The ifnull matters: a single null in the list would make "not in"
        // true for no row, and nothing would be emptied.
        db.Execute(
            """
            delete from helpdesk_tickets
              where json_extract(properties, '$.reporterid') <> '' and json_extract(properties, '$.reporterid') not in (select userId from users);
            delete from helpdesk_notes where json_extract(content, '$.associations.ticketIds[0]') not in (select cast(id as text) from helpdesk_tickets);
            update helpdesk_contacts set email = null, properties = '{}'
              where cast(id as text) not in (select ifnull(json_extract(associations, '$[0].to.id'), '') from helpdesk_tickets);
            update helpdesk_files set name = '', content = x''
              where cast(id as text) not in (select ifnull(json_extract(properties, '$.hs_file_upload'), '') from helpdesk_tickets);
            """);
        // An empty name marks an emptied file, as uploads without a name are refused. Files from
        // earlier runs are listed again.
        foreach (var id in db.Query<long>("select id from helpdesk_files where name = ''")) media.DeleteAttachment(id);
    }

    /// <summary>
    /// The tuple is filled by position, so its members must follow the order of the table's
    /// columns.
    /// </summary>
    public static IEnumerable<object> Tickets(SqliteConnection db) =>
        db.Query<(long Id, string Properties, string? Associations, long Created)>("select * from helpdesk_tickets order by id desc").Select(ticket => new
        {
            Id = ticket.Id.ToString(),
            Properties = JsonNode.Parse(ticket.Properties),
            Associations = ticket.Associations is null ? null : JsonNode.Parse(ticket.Associations),
            ticket.Created,
        });

    /// <summary>
    /// On an empty table max(id) + 1 is null and first is taken: 101, then 102. The table's name
    /// becomes part of the SQL, as no parameter can stand for it; callers pass fixed names.
    /// </summary>
    private static long NextId(SqliteConnection db, string table, long first) =>
        db.ExecuteScalar<long>($"select coalesce(max(id) + 1, @first) from {table}", new { first });

    private static Answer Created(long id) => Answer.Json(new { Id = id.ToString() }, 201);
}
