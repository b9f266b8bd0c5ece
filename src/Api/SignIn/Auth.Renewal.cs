using Moxaris.Api.Web;
using Moxaris.Services.Client;

namespace Moxaris.Services.Auth;

/// <summary>
/// Whoever asks with tokens that have expired is refused, as in the first seconds after a long sleep. They get new ones then, and ask again.
/// </summary>
public partial class Auth
{
    /// <summary>Those before: requests that were under way when they were renewed carry them.</summary>
    private Tokens? earlier;
    private Task? renewal;

    /// <summary>Gives a refused request newer tokens than those that it carries.</summary>
    private async Task<bool> RenewIn(HttpRequestMessage request)
    {
        var headers = request.Headers.NonValidated.Select(header => (header.Key, Text: header.Value.ToString())).ToList();
        var address = request.RequestUri!.OriginalString;
        bool IsCarried(Tokens? known) => known != null && (known.IsIn(address) || headers.Exists(header => known.IsIn(header.Text)));
        if (Array.Find([tokens, earlier], IsCarried) is not { } old || await Renew(old).ConfigureAwait(false) is not { } now) return false;
        request.RequestUri = ExactUri.Create(old.Replace(address, now));
        foreach (var (name, text) in headers.Where(header => old.IsIn(header.Text)))
        {
            request.Headers.Remove(name);
            request.Headers.TryAddWithoutValidation(name, old.Replace(text, now));
        }
        return true;
    }

    /// <summary>The same user's tokens after these, which all requests that are refused together wait for. Null when there are none.</summary>
    private async Task<Tokens?> Renew(Tokens old)
    {
        Task? running = null;
        lock (gate)
        {
            if (tokens.Id == old.Id) running = renewal ??= RefreshTokens();
        }
        try
        {
            if (running != null) await running.ConfigureAwait(false);
        }
        catch (System.Exception error)
        {
            ApiLog.Info($"[Auth] A refused request could not be given new tokens: {error.Message}");
        }
        lock (gate)
        {
            if (renewal == running) renewal = null;
            // Nobody speaks in the name of who came after.
            return tokens.Id != null && tokens.Id != old.Id && tokens.Session == old.Session ? tokens : null;
        }
    }

    /// <summary>The provider gets the token in the body, and refuses it in a way of its own.</summary>
    private async Task<T> Authorized<T>(Func<string?, Task<T>> ask)
    {
        var used = tokens;
        try
        {
            return await ask(used.Access).ConfigureAwait(false);
        }
        catch (NotAuthorizedException) when (used.Id != null)
        {
            if (await Renew(used).ConfigureAwait(false) is not { } newer) throw;
            return await ask(newer.Access).ConfigureAwait(false);
        }
    }

    /// <summary>Replaced as a whole, so that nobody reads a mixture of old and new.</summary>
    /// <param name="Session">The sign-in that they come from.</param>
    private sealed record Tokens(string? Access, string? Id, string? Refresh, DateTime ExpiresUtc, int Session)
    {
        public bool IsIn(string text) => Id != null && Access != null && (text.Contains(Id) || text.Contains(Access));

        public string Replace(string text, Tokens newer) => text.Replace(Id!, newer.Id).Replace(Access!, newer.Access);
    }
}
