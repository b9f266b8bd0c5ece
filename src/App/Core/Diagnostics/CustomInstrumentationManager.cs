/*
 * Keeps track of named transactions and the spans below them, and passes the calls on to the
 * registered handlers, which do the measuring. The handlers are static, while the one manager
 * holds the running transactions, the running spans and the global tags. Initialize has to come
 * before the first use of Instance; otherwise a manager without tags is made and Initialize then
 * changes nothing. Transactions are known by name, spans by the id that starting them returns.
 */
namespace Moxaris.Core;

/// <summary>Takes the measurements: named transactions, and spans below them.</summary>
public interface ICustomInstrumentationHandler
{
    void StartTransaction(string name, string operation, string description, IReadOnlyDictionary<string, string?>? extraTags);

    void FinishTransaction(string transactionName);

    void FinishAllTransactions();

    void StartChildSpanUnderTransaction(string transactionName, string spanName, string spanId, object? spanDescription);

    void StartChildSpanUnderSpan(string rootSpanId, string spanName, string spanId, object? spanDescription);

    void FinishChildSpan(string spanId);

    void SetExtraData(string transactionName, string extraKey, string extraValue);

    /// <summary>Measures a span for as long as the operation runs.</summary>
    Task WrapAsyncTaskWithSpan(Func<Task> taskFunc, string transactionName, string spanName, object? description);
}

/// <summary>
/// Measures long operations and hands the measurements to every handler. There is one manager for the whole run.
/// </summary>
public sealed class CustomInstrumentationManager
{
    /// <summary>
    /// Static, so handlers can be added before there is a manager.
    /// </summary>
    private static readonly List<ICustomInstrumentationHandler> currentHandlers = [];
    private static CustomInstrumentationManager? instance;

    private readonly HashSet<string> runningTransactions = [];
    /// <summary>
    /// Kept in the order of starting, which is how the oldest span of a name is found. The
    /// transaction is null if the span was started below an unknown one.
    /// </summary>
    private readonly OrderedDictionary<string, (string Name, string? Transaction)> runningSpans = [];
    /// <summary>
    /// A tag whose function is null is still handed on, with a null value.
    /// </summary>
    private readonly Dictionary<string, Func<string?>?> globalTags;

    static CustomInstrumentationManager() => ProcessStatics.OnReset(() =>
    {
        currentHandlers.Clear();
        instance = null;
    });

    private CustomInstrumentationManager(Dictionary<string, Func<string?>?> globalTags) => this.globalTags = globalTags;

    public static CustomInstrumentationManager Instance
    {
        get
        {
            if (instance != null) return instance;
            Engine.Log.Info("CustomInstrumentationManager wasn't initialized, using default constructor!");
            return instance = new([]);
        }
    }

    /// <summary>Tags are read anew at the start of each transaction. Only the first call counts.</summary>
    public static void Initialize(Dictionary<string, Func<string?>?> globalTags) => instance ??= new(globalTags);

    /// <summary>Takes one handler of each type.</summary>
    public static void AddHandler(ICustomInstrumentationHandler handler)
    {
        var type = handler.GetType();
        if (currentHandlers.Exists(known => known.GetType() == type))
        {
            CrashReporter.LogError($"Trying to add a duplicated handler of type {type.FullName}.");
            return;
        }
        Log.Info($"Adding handler {type.FullName} to list of instrumentation handlers");
        currentHandlers.Add(handler);
    }

    /// <summary>
    /// A key that exists keeps its first function, and the answer is false.
    /// </summary>
    public bool AddGlobalTags(string key, Func<string?>? valFunc)
    {
        if (globalTags.TryAdd(key, valFunc)) return true;
        CrashReporter.LogError($"Trying to add a duplicated tag {key} into global tags");
        return false;
    }

    public void StartTransaction(string name, string operation, string description)
    {
        // Recorded before the handlers are looked at, so a duplicate start is reported even when
        // there are none.
        if (!runningTransactions.Add(name))
        {
            CrashReporter.LogError("Tried to start a transaction that was already running " + name);
            return;
        }
        // Without handlers the tag functions needn't run. A handler added later isn't told of
        // transactions that already run.
        if (currentHandlers.Count == 0) return;
        var tags = globalTags.Count == 0 ? null : globalTags.ToDictionary(tag => tag.Key, tag => tag.Value?.Invoke());
        foreach (var handler in currentHandlers) handler.StartTransaction(name, operation, description, tags);
    }

    public void FinishTransaction(string transactionName)
    {
        runningTransactions.Remove(transactionName);
        // The loop runs over a copy because it removes entries. Spans still open are forgotten
        // here without a separate finish for each; handlers hear of the transaction's end alone.
        foreach (var (id, span) in runningSpans.ToArray())
            if (span.Transaction == transactionName) runningSpans.Remove(id);
        foreach (var handler in currentHandlers) handler.FinishTransaction(transactionName);
    }

    public void FinishAllTransactions()
    {
        runningTransactions.Clear();
        runningSpans.Clear();
        foreach (var handler in currentHandlers) handler.FinishAllTransactions();
    }

    /// <summary>Gives the id with which the span is finished.</summary>
    public string StartChildSpanUnderTransaction(string transactionName, string spanName, object? spanDescription = null)
    {
        // All handlers get the same id, so one call can finish the span in each of them.
        var id = Record(spanName, transactionName);
        foreach (var handler in currentHandlers)
            handler.StartChildSpanUnderTransaction(transactionName, spanName, id, spanDescription);
        return id;
    }

    /// <inheritdoc cref="StartChildSpanUnderTransaction"/>
    public string StartChildSpanUnderSpan(string rootSpanId, string spanName, object? spanDescription = null)
    {
        // The child takes over its parent's transaction, so finishing that transaction forgets
        // spans at any depth. An unknown or finished parent gives null; such a span stays recorded
        // until it is finished itself or everything is.
        var id = Record(spanName, runningSpans.GetValueOrDefault(rootSpanId).Transaction);
        foreach (var handler in currentHandlers) handler.StartChildSpanUnderSpan(rootSpanId, spanName, id, spanDescription);
        return id;
    }

    public void FinishChildSpan(string? spanId)
    {
        // A caller that holds no id may call this without a check.
        if (string.IsNullOrEmpty(spanId)) return;
        foreach (var handler in currentHandlers) handler.FinishChildSpan(spanId);
        runningSpans.Remove(spanId);
    }

    /// <summary>Finishes the oldest running span of that name.</summary>
    public void FinishChildSpanByName(string? spanName)
    {
        if (currentHandlers.Count == 0 || string.IsNullOrEmpty(spanName)) return;
        // If "Load" was started twice, the first call finishes the earlier span and the second
        // call the later one. When nothing matches, the default pair has a null key, which leads
        // to the error below.
        var id = runningSpans.FirstOrDefault(span => span.Value.Name == spanName).Key;
        if (id == null) CrashReporter.LogError("Tried to finish a span that doesn't exist: " + spanName);
        else FinishChildSpan(id);
    }

    public void SetExtraData(string transactionName, string extraKey, string extraValue)
    {
        foreach (var handler in currentHandlers) handler.SetExtraData(transactionName, extraKey, extraValue);
    }

    /// <summary>Runs the operation once, inside a span of every handler; its outcome is the caller's.</summary>
    public async Task WrapAsyncTaskWithSpan(Func<Task> taskFunc, string transactionName, string spanName, object? description = null)
    {
        // The handlers wait for this outcome instead of calling taskFunc, so the operation runs
        // once however many handlers there are.
        var outcome = new Completion();
        // Building the array calls every handler now, before the operation starts; a lazy query
        // would call them only after it had ended.
        Task[] spans = [.. currentHandlers.Select(handler =>
            handler.WrapAsyncTaskWithSpan(outcome.AsTask, transactionName, spanName, description))];
        try
        {
            await taskFunc();
            outcome.TrySetResult();
        }
        catch (Exception exception)
        {
            // The spans end with the same failure. Without this they would wait on an outcome that
            // never comes, and so would the finally block.
            outcome.TrySetException(exception);
            throw;
        }
        finally
        {
            // A handler passes the operation's failure on; the caller gets it once.
            await Task.WhenAll(spans).Settled();
        }
    }

    private string Record(string spanName, string? transactionName)
    {
        // A fresh id lets spans of the same name run side by side.
        var id = Guid.NewGuid().ToString();
        runningSpans.Add(id, (spanName, transactionName));
        return id;
    }
}
