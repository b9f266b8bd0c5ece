using System.Text;
using System.Text.RegularExpressions;
using Moxaris.Api.Web;
using Moxaris.Services.Client;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;
using static Moxaris.Api.Helpdesk.HubspotConfig;

namespace Moxaris.Api.Helpdesk;

/// <summary>
/// Brings what users report to the support team. What the helpdesk refuses, or never gets, fails for whoever called.
/// </summary>
public sealed partial class HubspotService(HubspotConfig config)
{
    private const string TicketPriority = "LOW";
    private const int TicketToContact = 16;

    /// <summary>Gives the contact's id, also of one who is known already. The empty text stands for one whom the helpdesk doesn't take.</summary>
    public async Task<string> CreateUserAsync(string? first, string? last, string? email)
    {
        var answer = await Post("/crm/v3/objects/contacts", "Create User", new
        {
            properties = new { company = "", email, firstname = first, lastname = last, phone = "", website = "" },
        });
        return answer.ResponseCode switch
        {
            201 => IdIn(answer),
            409 => Digits().Match(answer.Text).Value,
            0 => throw new HttpRequestException("The helpdesk didn't answer: " + answer.Error),
            _ => "",
        };
    }

    /// <summary>Files what a user wrote, with a picture if there is one.</summary>
    public async Task CreateTicketAsync(string? contactId, string? subject, string? description, string? filePath, string? reporterId)
    {
        var fileId = string.IsNullOrEmpty(filePath) ? "" : await UploadImage(filePath);
        var contact = new
        {
            to = new { id = contactId },
            types = new[] { new { associationCategory = "HUBSPOT_DEFINED", associationTypeId = TicketToContact } },
        };
        var answer = Accepted(await Post("/crm/v3/objects/tickets", "Create Ticket", new
        {
            properties = new
            {
                hs_pipeline = config.GetPipelineId(HubspotConfigType.Report),
                hs_pipeline_stage = config.GetPipelineStageId(HubspotConfigType.Report),
                hs_ticket_priority = TicketPriority,
                subject = subject ?? "",
                hs_file_upload = fileId,
                content = description ?? "",
                reporterid = reporterId ?? "",
            },
            associations = string.IsNullOrEmpty(contactId) ? [] : new[] { contact },
        }));
        if (fileId != "") await AttachFile(IdIn(answer), fileId);
    }

    public Task CreateFeedFlagTicketAsync(
        string? lookId, string? videoUrl, string? reporterId, string? reporterUsername, string? creatorId, string? creatorUsername)
    {
        creatorUsername = Or(creatorUsername, "(empty username)");
        creatorId = Or(creatorId, "(empty userId)");
        return Report(
            HubspotConfigType.LookFlag, "Create Feed Report Ticket", $"Look report against @{creatorUsername}",
            reporterId, reporterUsername, creatorId, creatorUsername,
            "Reporter:", $"@{reporterUsername}", $"(uuid: {reporterId}) ", "",
            "Creator:", $"@{creatorUsername} ", $"(uuid: {creatorId}) ", "",
            $"Look Id: {Or(lookId, "(empty lookId)")} ", $"Video URL: {videoUrl}");
    }

    public Task CreateReportUserTicketAsync(string? reporterId, string? reporterUsername, string? reportedId, string? reportedUsername)
    {
        reportedUsername = Or(reportedUsername, "(empty username)");
        reportedId = Or(reportedId, "(empty userId)");
        return Report(
            HubspotConfigType.ReportUser, "Create Report User Ticket", $"User profile report: @{reportedUsername}",
            reporterId, reporterUsername, reportedId, reportedUsername,
            "Reporter:", $"@{reporterUsername}", $"(uuid: {reporterId}) ", "",
            "Reported User:", $"@{reportedUsername} ", $"(uuid: {reportedId})");
    }

    /// <summary>What the helpdesk answers stands in the log, for whoever sets the pipelines up.</summary>
    public Task GetPipelineStages()
    {
        var request = new WebRequest(config.Address + "/crm/v3/pipelines///stages/");
        request.SetHeader("Accept", "application/json");
        return Send(request, "Get Pipeline Stages");
    }

    public static bool IsSuccessCode(int code) => code is 200 or 201 or 202 or 302;

    private async Task Report(
        HubspotConfigType kind, string step, string subject, string? reporterId, string? reporterUsername, string creatorId, string creatorUsername,
        params string[] lines)
    {
        var ticket = new
        {
            properties = new
            {
                hs_pipeline = config.GetPipelineId(kind),
                hs_pipeline_stage = config.GetPipelineStageId(kind),
                hs_ticket_priority = TicketPriority,
                subject,
                reporterid = reporterId ?? "",
                reporterusername = reporterUsername ?? "",
                creatorid = creatorId,
                creatorusername = creatorUsername,
                content = string.Join('\n', lines),
            },
        };
        ApiLog.Info("JSON: " + JsonConvert.SerializeObject(ticket));
        Accepted(await Post("/crm/v3/objects/tickets", step, ticket));
    }

    private async Task<string> UploadImage(string path)
    {
        using var form = new MultipartFormDataContent();
        // Even opening it can take its time, as on a share.
        var file = new ByteArrayContent(await Task.Run(() => File.ReadAllBytes(path)));
        file.Headers.ContentType = new("multipart/form-data");
        form.Add(file, "file", "Screenshot.png");
        form.Add(new StringContent("/test"), "folderPath");
        form.Add(new StringContent("""{"access":"PUBLIC_NOT_INDEXABLE"}"""), "options");

        var request = new WebRequest(config.Address + "/files/v3/files", "POST", await form.ReadAsByteArrayAsync());
        request.SetHeader("Content-Type", form.Headers.ContentType!.ToString());
        return IdIn(Accepted(await Send(request, "Upload File")));
    }

    /// <summary>The ticket stands by now and names the file, so a failure here is no reason to file it again.</summary>
    private Task AttachFile(string ticketId, string fileId) => Post("/engagements/v1/engagements", "Attach File", new
    {
        engagement = new { active = "true", type = "NOTE" },
        associations = new
        {
            contactIds = Array.Empty<string>(),
            companyIds = Array.Empty<string>(),
            dealIds = Array.Empty<string>(),
            ownerIds = Array.Empty<string>(),
            ticketIds = new[] { ticketId },
        },
        attachments = new[] { new { id = fileId } },
        metadata = new { body = "Attached Screenshot" },
    });

    private Task<WebRequest> Post(string path, string step, object body)
    {
        var json = Encoding.UTF8.GetBytes(JsonConvert.SerializeObject(body));
        var request = new WebRequest(config.Address + path, "POST", json);
        request.SetHeader("Accept", "application/json");
        request.SetHeader("Content-Type", "application/json");
        return Send(request, step);
    }

    private async Task<WebRequest> Send(WebRequest request, string step)
    {
        request.SetHeader("Authorization", "Bearer " + config.AccessToken);
        await request.Send();
        ApiLog.Info($"[HubspotService] {step} Response | Code: {request.ResponseCode} | Error: {request.Error} | Content: {request.Text}");
        return request;
    }

    private static WebRequest Accepted(WebRequest answer) =>
        IsSuccessCode((int)answer.ResponseCode) ? answer : throw new HttpRequestException("The helpdesk didn't take it: " + answer.Error);

    private static string IdIn(WebRequest answer) => answer.Text == "" ? "" : (string?)JObject.Parse(answer.Text)["id"] ?? "";

    private static string Or(string? text, string otherwise) => string.IsNullOrEmpty(text) ? otherwise : text;

    [GeneratedRegex("[0-9]+")]
    private static partial Regex Digits();
}
