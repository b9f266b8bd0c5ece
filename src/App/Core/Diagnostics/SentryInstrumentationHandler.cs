/*
 * Collects timed spans in memory and records a transaction with its whole tree of spans once it
 * finishes. Transactions are looked up by name and spans by the id their caller chose, while the
 * tree itself hangs in the Spans lists. A parent must be started before its children: under an
 * unknown name or id no span is made. FinishTransaction ends the open spans, takes the transaction
 * out of the lookup, ends it and hands it to the recorder.
 */
using Moxaris.Engine.Recorders;
using Newtonsoft.Json;

namespace Moxaris.Core;

/// <summary>Sends each finished transaction with its spans to the crash-reporting service.</summary>
public sealed class SentryInstrumentationHandler : ICustomInstrumentationHandler
{
    private static readonly Recorder sentry = new("sentry");

    private readonly Dictionary<string, Transaction> runningTransactions = [];
    private readonly Dictionary<string, Span> runningSpans = [];

    private class Span(string operation, string description)
    {
        /// <summary>
        /// Read when the object is made, so constructing a span starts its measurement.
        /// </summary>
        private readonly TimeSpan start = Clock.Elapsed;

        public string Operation => operation;

        public string Description => description;

        /// <summary>
        /// Null while the span is running.
        /// </summary>
        public double? Seconds { get; private set; }

        public List<Span> Spans { get; } = [];

        /// <summary>Ends what is still open, down to the last span.</summary>
        public void Finish()
        {
            // The first end counts: a span finished after 0.2 seconds keeps 0.2 when its parent
            // finishes later and walks down to it again.
            Seconds ??= (Clock.Elapsed - start).TotalSeconds;
            Spans.ForEach(span => span.Finish());
        }

        /// <summary>
        /// Looks through all levels below this span and compares by reference; a span doesn't
        /// contain itself.
        /// </summary>
        public bool Contains(Span span) => Spans.Exists(child => child == span || child.Contains(span));
    }

    private sealed class Transaction(string name, string operation, string description) : Span(operation, description)
    {
        public string Name => name;

        public Dictionary<string, string?> Tags { get; } = [];

        public Dictionary<string, string> Extra { get; } = [];
    }

    public void StartTransaction(string name, string operation, string description, IReadOnlyDictionary<string, string?>? extraTags)
    {
        var transaction = runningTransactions[name] = new(name, operation, description);
        foreach (var (tag, value) in extraTags ?? new Dictionary<string, string?>()) transaction.Tags[tag] = value;
    }

    public void FinishTransaction(string transactionName)
    {
        // Must come before the Remove, because it finds the transaction by name in the same
        // dictionary.
        FinishAllChildSpans(transactionName);
        if (!runningTransactions.Remove(transactionName, out var transaction)) return;
        transaction.Finish();
        sentry.Record("transaction", transaction);
    }

    public void FinishAllTransactions()
    {
        // Goes over a copy of the names, since FinishTransaction removes entries from the
        // dictionary.
        foreach (var name in runningTransactions.Keys.ToArray()) FinishTransaction(name);
    }

    public void StartChildSpanUnderTransaction(string transactionName, string spanName, string spanId, object? spanDescription)
    {
        if (runningTransactions.TryGetValue(transactionName, out var transaction))
            runningSpans[spanId] = StartChild(transaction, spanName, spanDescription);
    }

    public void StartChildSpanUnderSpan(string rootSpanId, string spanName, string spanId, object? spanDescription)
    {
        if (runningSpans.TryGetValue(rootSpanId, out var root)) runningSpans[spanId] = StartChild(root, spanName, spanDescription);
    }

    public void FinishChildSpan(string spanId)
    {
        if (runningSpans.Remove(spanId, out var span)) span.Finish();
    }

    /// <summary>The transaction itself goes on.</summary>
    public void FinishAllChildSpans(string rootTransactionName)
    {
        if (!runningTransactions.TryGetValue(rootTransactionName, out var transaction)) return;
        // Only the ids go, also those of nested spans. The spans stay in the tree and are recorded
        // with the transaction, and a later FinishChildSpan with such an id does nothing.
        foreach (var (id, span) in runningSpans.ToArray())
            if (transaction.Contains(span)) runningSpans.Remove(id);
        transaction.Spans.ForEach(span => span.Finish());
    }

    public void SetExtraData(string transactionName, string extraKey, string extraValue)
    {
        if (runningTransactions.TryGetValue(transactionName, out var transaction)) transaction.Extra[extraKey] = extraValue;
    }

    /// <summary>After a failure the span stays open until its transaction ends.</summary>
    public async Task WrapAsyncTaskWithSpan(Func<Task> taskFunc, string transactionName, string spanName, object? description)
    {
        if (!runningTransactions.TryGetValue(transactionName, out var transaction)) return;
        // This span gets no id in runningSpans, so it can't be a parent for
        // StartChildSpanUnderSpan or be ended by FinishChildSpan.
        var span = StartChild(transaction, spanName, description);
        await taskFunc();
        span.Finish();
    }

    private static Span StartChild(Span parent, string name, object? description)
    {
        // The description becomes JSON: a string comes out in quotes, and null as the word null.
        var span = new Span(name, JsonConvert.SerializeObject(description));
        parent.Spans.Add(span);
        return span;
    }
}
