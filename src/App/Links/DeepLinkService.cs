using Moxaris.Accounts;

namespace Moxaris.Service.DeepLink;

public static class DeepLinkAnalyticEvents
{
    public const string DeepLinkStacked = nameof(DeepLinkStacked);
    public const string DeepLinkOpened = nameof(DeepLinkOpened);
}

/// <summary>One of the app's own links, such as quillapp://follow/params?userid=7.</summary>
/// <param name="RawUrl">As it came; two equal ones are the same link.</param>
public sealed record UrlData(string RawUrl, string Action, IReadOnlyDictionary<string, string> Params);

public interface IDeepLinkAction
{
    UrlData UrlData { get; }

    /// <summary>Goes where the link leads.</summary>
    Task Process();
}

public interface IDeepLinkActionFactory
{
    IDeepLinkAction? CreateAction(string actionType, UrlData urlData);
}

/// <summary>Links that wait until somebody can follow them, the newest first.</summary>
public interface IDeepLinkService
{
    IDeepLinkAction? LastActionProcessed { get; }

    bool HasActionsToFire { get; }

    /// <summary>A link that is no link of ours is reported and left out, and so is one that waits already.</summary>
    void AddAction(string? url);

    /// <summary>Follows the newest link, unless somebody wants to stay where they are. False when there was none.</summary>
    Task<bool> FireLatestDeeplink();
}

public sealed class DeepLinkService(IDeepLinkActionFactory deepLinkActionFactory) : IDeepLinkService
{
    private const string ParametersMark = "/params?";

    private readonly Stack<IDeepLinkAction> actions = new();

    public IDeepLinkAction? LastActionProcessed { get; private set; }

    public bool HasActionsToFire => actions.Count > 0;

    /// <summary>Null when it can't be read. Values stand as they are, but for double quotes, which are dropped.</summary>
    public static UrlData? ProcessUrl(string? url)
    {
        try
        {
            var body = url!.Split("://")[1];
            if (body == "") return null;
            var parts = body.Split(ParametersMark);
            var parameters = new OrderedDictionary<string, string>();
            if (parts.Length > 1)
            {
                foreach (var pair in parts[1].Split('&').Select(pair => pair.Split('='))) parameters.Add(pair[0], pair[1].Replace("\"", ""));
            }
            return new(url, parts[0], parameters);
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            return null;
        }
    }

    public void AddAction(string? url)
    {
        if (actions.Any(action => action.UrlData.RawUrl == url)) CrashReporter.LogWarning("[DeepLinkService] duplicated URl to process: " + url);
        else if (ProcessUrl(url) is not { } data) CrashReporter.LogError("[DeepLinkService] failed to process url: " + url);
        else if (deepLinkActionFactory.CreateAction(data.Action, data) is not { } action)
            CrashReporter.LogError("[DeepLinkService] invalid instance action for the type: " + data.Action);
        else actions.Push(action);
    }

    public async Task<bool> FireLatestDeeplink()
    {
        if (!actions.TryPop(out var action)) return false;
        await action.Process();
        LastActionProcessed = action;
        return true;
    }
}

/// <summary>What following any link has in common. A link may come before the services that it needs.</summary>
public abstract class DeepLinkBaseAction(UrlData urlData) : IDeepLinkAction
{
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(10);
    private static DeepLinkBaseAction? newest;
    private int waysBefore;

    public virtual UrlData UrlData => urlData;

    protected static IScreenService Screens => ServiceManager.Need<IScreenService>();

    public virtual async Task Process()
    {
        var parameters = string.Concat(UrlData.Params.Select(parameter => $"  {parameter.Key}={parameter.Value}"));
        CrashReporter.Log($"Process DeepLink Action: {UrlData.Action} Params: {parameters}", LogSeverity.Log);
        if (ServiceManager.TryGet<IAccountService>()?.IsUserSignedIn() != true)
        {
            CrashReporter.LogError("User is not logged, process onBoarding first");
            return;
        }
        (newest, waysBefore) = (this, Screens.ChosenWays);
        if (await ProcessCustomActions())
        {
            AnalyticsReporter.LogEvent(DeepLinkAnalyticEvents.DeepLinkOpened, ("deeplink", UrlData.RawUrl));
            return;
        }
        CrashReporter.LogWarning("Deep link action was not properly processed, so we return the default screen");
        LinkVisits.SayNowhere();
    }

    /// <summary>False when it leads nowhere; the person stays where they are.</summary>
    protected abstract Task<bool> ProcessCustomActions();

    /// <summary>What must be known before people can be led there.</summary>
    /// <exception cref="TimeoutException">It takes too long; the person can go on.</exception>
    protected static Task<T> Find<T>(Task<T> answer) => answer.WaitAsync(patience);

    /// <summary>Whoever has chosen to go elsewhere meanwhile, or to follow another link, wants to be there.</summary>
    protected Task Go(Func<Task> way) => newest == this && Screens.ChosenWays == waysBefore
        ? Screens.LeaveBy(() => newest == this ? way() : Task.CompletedTask) : Task.CompletedTask;

    /// <summary>Opens a screen and hands it the link's parameters.</summary>
    /// <param name="tell">What it is to know when it comes in. Whoever is there already hears nothing.</param>
    protected async Task<bool> Open(string screenId, TransitionType transition, Action? tell = null)
    {
        if (Screens.GetScreen(screenId) == null) return false;
        await Go(() =>
        {
            if (Screens.CurrentScreenId != screenId) tell?.Invoke();
            return Screens.TransitionTo(screenId, transition);
        });
        if (Screens.GetScreen(screenId) is not { } screen) return false;
        if (Screens.CurrentScreenId == screenId && newest == this) await Find(screen.OnProcessDeepLink(UrlData.Params));
        return true;
    }
}
