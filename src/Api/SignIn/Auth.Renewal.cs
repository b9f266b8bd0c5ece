using Moxaris.Services.Client;

namespace Moxaris.Services.Auth;

/// <summary>Whoever is about to ask with tokens that have run out, as in the first seconds after a long sleep, waits for new ones.</summary>
public partial class Auth
{
    private Task renewal = Task.CompletedTask;

    /// <summary>Ends once the tokens are good, or can't be renewed now.</summary>
    private async Task UntilGood()
    {
        Task running;
        lock (gate)
        {
            if (disposed || IdToken == null || tokens.ExpiresUtc > clock.GetUtcNow().UtcDateTime) return;
            running = renewal = renewal.IsCompleted ? RefreshTokens() : renewal;
        }
        try
        {
            await running.ConfigureAwait(false);
        }
        catch (System.Exception error)
        {
            ApiLog.Info($"[Auth] Tokens that have run out could not be renewed: {error.Message}");
        }
    }

    private async Task<T> AskAsUser<T>(Func<string?, Task<T>> ask)
    {
        await UntilGood().ConfigureAwait(false);
        var token = AccessToken;
        try
        {
            return await ask(token).ConfigureAwait(false);
        }
        catch (NotAuthorizedException)
        {
            Distrust(token);
            throw;
        }
    }

    /// <summary>A service that refuses a token knows more than the clock: somebody may have signed the user out elsewhere.</summary>
    private void Distrust(string? token)
    {
        lock (gate)
        {
            if (token == null || (token != tokens.Id && token != tokens.Access)) return;
            Expires = DateTime.MinValue;
        }
        _ = UntilGood();
    }

    /// <summary>Replaced as a whole, so that nobody reads a mixture of old and new.</summary>
    private sealed record Tokens(string? Access, string? Id, string? Refresh, DateTime ExpiresUtc);
}
