/*
 * Asks a web service which contract versions are published and which of them a user signed, and
 * records consent there. Requests go through Send, which turns failures into a log line and null;
 * Ask parses the answers on top of it. The published versions are kept in latest, and the answer
 * for one user at a time in signedUser and UserHasSignedLatest. ConfirmAgreementsForUser and
 * GetIfUserSignedLatestAgreements throw when the outcome stays unknown, while the other calls only
 * log.
 */
using Moxaris.Api.Web;
using Newtonsoft.Json;

namespace Moxaris.Clickwrap;

/// <summary>Where the agreements are published, and which of its groups is ours.</summary>
public sealed record ClickwrapSettings(string ClickwrapEndpoint, string MoxarisSiteAccessId,
    string MoxarisGroupKey, string MoxarisGroupId, bool UseTestMode = false);

/// <summary>
/// The values are indexes into latest, and consent is sent for each member, so a new one needs a
/// longer array there too.
/// </summary>
public enum Contract { TermsOfService = 0, PrivacyPolicy = 1 }

/// <summary>
/// The member names are sent as they stand in the query, so renaming one changes the request.
/// </summary>
public enum ContractEvent { displayed = 0, updated = 1, agreed = 2, visited = 3, sent = 4, disagreed = 5 }

/// <summary>Whether users have accepted the terms of service and the privacy policy as they stand today.</summary>
public interface IClickwrapService
{
    /// <summary>Of the user who was asked about last.</summary>
    bool UserHasSignedLatest { get; }

    /// <summary>Records that the user accepts both, if that isn't known yet.</summary>
    /// <exception cref="HttpRequestException">It could not be recorded.</exception>
    Task ConfirmAgreementsForUser(string? userId);

    /// <exception cref="HttpRequestException">Nobody can say so.</exception>
    Task<bool> GetIfUserSignedLatestAgreements(string userId);

    Task RetrieveAccepted(string userId);

    /// <summary>
    /// Compares with the versions held already; until RetrieveLatestContractVersions has succeeded
    /// once, the user counts as not having signed.
    /// </summary>
    Task RetrieveVersionsSigned(string userId);

    Task RetrieveLatestContractVersions();

    Task Event(string userId, ContractEvent eventType, Contract contract);
}

public sealed class ClickwrapPactSafeService(ClickwrapSettings settings) : IClickwrapService
{
    /// <summary>
    /// Indexed by Contract. An entry without a contract id means that nothing has been fetched yet.
    /// </summary>
    private readonly (string? Contract, string? Version)[] latest = new (string?, string?)[2];
    private string? signedUser;

    public bool UserHasSignedLatest { get; private set; }

    private bool AreContractsKnown => Array.TrueForAll(latest, latest => !string.IsNullOrEmpty(latest.Contract));

    public async Task ConfirmAgreementsForUser(string? userId)
    {
        // Both events must get through: if the terms are sent but the privacy policy fails, this
        // throws, and a retry sends both again unless the service reports them as signed by then.
        var isRecorded = !string.IsNullOrEmpty(userId) && await TryRetrieveVersionsSigned(userId)
            && (UserHasSignedLatest || Array.TrueForAll(
                await Task.WhenAll(Enum.GetValues<Contract>().Select(contract => TrySendEvent(userId, ContractEvent.agreed, contract))), sent => sent));
        if (!isRecorded) throw new HttpRequestException("The consent could not be recorded.");
    }

    public async Task<bool> GetIfUserSignedLatestAgreements(string userId)
    {
        // The request for the versions starts before the one for the signatures, so the two
        // overlap.
        if (!await TryRetrieveVersionsSigned(userId, RetrieveLatestContractVersions()) || !AreContractsKnown)
            throw new HttpRequestException("Nobody says whether the user accepted the terms.");
        return UserHasSignedLatest;
    }

    public Task RetrieveAccepted(string userId) =>
        Send("GET", $"retrieve?sid={settings.MoxarisSiteAccessId}&sig={Uri.EscapeDataString(userId)}&tm={settings.UseTestMode}", "retrieveAccepted");

    public Task RetrieveVersionsSigned(string userId) => TryRetrieveVersionsSigned(userId);

    public async Task RetrieveLatestContractVersions()
    {
        var published = await Ask<string>($"published?sid={settings.MoxarisSiteAccessId}&gkey={settings.MoxarisGroupKey}", "latestVersions");
        // Without an answer, or with fewer than two contracts, the versions fetched earlier stay
        // in use.
        if (published?.ToArray() is not { } contracts) return;
        if (contracts.Length < 2)
        {
            CrashReporter.LogError($"[Clickwrap] Update contract ids error. Only {contracts.Length} contract id's found.");
            return;
        }
        // Position decides: the first entry becomes the terms of service, the second the privacy
        // policy, and further ones are ignored.
        for (var i = 0; i < latest.Length; i++) latest[i] = (contracts[i].Key, contracts[i].Value);
    }

    public Task Event(string userId, ContractEvent eventType, Contract contract) => TrySendEvent(userId, eventType, contract);

    /// <param name="versions">What is asked for beside it, if that isn't known yet.</param>
    private async Task<bool> TryRetrieveVersionsSigned(string userId, Task? versions = null)
    {
        // What one user signed says nothing about another.
        if (signedUser != userId) (signedUser, UserHasSignedLatest) = (userId, false);
        var signed = await Ask<bool>(
            $"latest?sid={settings.MoxarisSiteAccessId}&sig={Uri.EscapeDataString(userId)}&gkey={settings.MoxarisGroupKey}&tm={settings.UseTestMode}",
            "signedVersions");
        // The comparison below reads latest, so the versions must have arrived first.
        if (versions != null) await versions;
        // Somebody else may have been asked about during the waiting; this answer must not
        // overwrite theirs.
        if (signed == null || signedUser != userId) return false;
        // A contract that the answer leaves out counts as unsigned: with ids a and b, an answer of
        // only a = true gives false.
        UserHasSignedLatest = Array.TrueForAll(latest, latest => latest.Contract != null && signed.GetValueOrDefault(latest.Contract));
        return true;
    }

    private async Task<bool> TrySendEvent(string userId, ContractEvent eventType, Contract contract)
    {
        // Fetched anew for each event, so that consent names the version published now; if that
        // fails, ids known from before are used.
        await RetrieveLatestContractVersions();
        if (!AreContractsKnown)
        {
            CrashReporter.LogError("[Clickwrap] Send event error. Empty contract IDs!");
            return false;
        }
        var (id, version) = latest[(int)contract];
        return await Send("POST",
            $"send?sid={settings.MoxarisSiteAccessId}&sig={Uri.EscapeDataString(userId)}&gid={settings.MoxarisGroupId}&cid={id}&vid={version}"
                + $"&et={eventType}&tm={settings.UseTestMode}&server_side=true", "eventSent") != null;
    }

    /// <summary>What is said of each contract, or null after a log line.</summary>
    private async Task<Dictionary<string, T>?> Ask<T>(string relativeUri, string responseType)
    {
        if (await Send("GET", relativeUri, responseType) is not { } body) return null;
        try
        {
            // An empty body or a JSON null gives null here without a log line.
            return JsonConvert.DeserializeObject<Dictionary<string, T>>(body);
        }
        catch (JsonException exception)
        {
            CrashReporter.LogError($"[Clickwrap] Send {responseType} error. {exception.Message}");
            return null;
        }
    }

    /// <summary>The answer, or null after a log line.</summary>
    private async Task<string?> Send(string method, string relativeUri, string responseType)
    {
        // Trimming lets the endpoint be set with or without a slash at its end.
        var request = new WebRequest($"{settings.ClickwrapEndpoint.TrimEnd('/')}/{relativeUri}", method);
        request.SetHeader("Content-Type", "application/json;charset=utf-8");
        if (await request.Send() == WebRequestResult.Success) return request.Text;
        CrashReporter.LogError($"[Clickwrap] Send {responseType} error. {request.Error}");
        return null;
    }
}
