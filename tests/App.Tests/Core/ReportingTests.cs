/*
 * Checks what leaves the app through its crash loggers, its analytics, and the transactions and
 * spans that measure work. The constructor subscribes Remember to the static Recorder.Recorded
 * event, which adds a line of text to sent for each record, and tests compare those lines. Broken
 * and BrokenHook supply failures, to show that one bad logger or component does not stop the rest.
 * Where the console or the written files matter, the tests look at those instead.
 */
using Moxaris.Engine.Files;
using Moxaris.Engine.Recorders;
using Newtonsoft.Json.Linq;

namespace Moxaris.App.Tests.Core;

public sealed class ReportingTests : AppTest
{
    private readonly List<string> sent = [];

    /// <summary>
    /// The event is static and would keep this instance alive and listening after its test, so
    /// Dispose has to take the handler off again.
    /// </summary>
    public ReportingTests() => Recorder.Recorded += Remember;

    public override void Dispose()
    {
        Recorder.Recorded -= Remember;
        base.Dispose();
    }

    /// <summary>
    /// Values become JSON on a single line, so a test can compare a whole record as text, and the
    /// order of the properties counts. A record without values still ends in the space after the
    /// call.
    /// </summary>
    private void Remember(string service, string call, object? values) =>
        sent.Add($"{service} {call} {(values == null ? "" : JObject.FromObject(values).ToString(Newtonsoft.Json.Formatting.None))}");

    private sealed class Broken : ICrashLogger, IAnalyticsService
    {
        public void LogHandledException(Exception exception) => throw new NotSupportedException();

        public void LeaveBreadcrumb(string breadcrumb) => throw new NotSupportedException();

        public void SetUserId(string id) => throw new NotSupportedException();

        public void Log(string message, LogSeverity logSeverity) => throw new NotSupportedException();

        public void LogEvent(string eventName) => throw new NotSupportedException("analytics are down");

        public void LogEvent(string eventName, AnalyticProperties properties) => throw new NotSupportedException();

        public void SetIdentity(IdentityData identityData) => throw new NotSupportedException();

        public void ForgetIdentity() => throw new NotSupportedException();
    }

    private sealed class BrokenHook : Component
    {
        protected override void OnStart() => throw new InvalidOperationException("a hook broke");
    }

    [Fact]
    public void Reports_reach_every_logger_though_one_is_broken()
    {
        ProcessStatics.Reset();
        // The broken logger goes first, so the others get a report only if the loop goes on after
        // an exception.
        CrashReporter.AddLogger(new Broken());
        CrashReporter.AddLogger(new SentryLogger());
        // A second logger of the same type must not double the records: three reports below leave
        // three lines in sent.
        CrashReporter.AddLogger(new SentryLogger());
        // Anything recorded while the loggers were added is dropped, so that index 0 is the first
        // report.
        sent.Clear();

        CrashReporter.LogError("message");
        CrashReporter.Log(null, LogSeverity.Exception);
        CrashReporter.LogHandledException(new InvalidOperationException("broken"));

        // LogError reaches Sentry as level warning and LogSeverity.Exception as fatal. A null
        // message is sent as an empty text.
        Assert.Equal(["""sentry message {"message":"message","level":"warning"}""", """sentry message {"message":"","level":"fatal"}"""], sent[..2]);
        Assert.StartsWith("""sentry exception {"type":"System.InvalidOperationException","message":"broken",""", sent[2]);
        Assert.Equal(3, sent.Count);
        Assert.Equal(3, Log.Count);
    }

    [Fact]
    public void Events_carry_who_the_user_is()
    {
        AnalyticsReporter.AddReporter(new Broken());
        AnalyticsReporter.AddReporter(new MixpanelService());
        AnalyticsReporter.SetIdentity(new("id", "+1555", null, "2001-02-03"));
        var properties = new AnalyticProperties();
        properties.AddProperty("tag", "old");
        // The later value of a key replaces the earlier one, so only cozy is sent.
        properties.AddProperty("tag", "cozy");
        // The number is put into Properties without AddProperty, and the expected record does not
        // contain it.
        properties.Properties["number"] = 5;
        AnalyticsReporter.LogEvent(AnalyticEvents.FeedTagged, properties);

        // The identity comes before the event's own properties, and the part of it that is null is
        // left out altogether.
        Assert.Equal(
            """mixpanel track {"name":"FeedTagged","properties":{"cognitoId":"id","phoneNumber":"+1555","birthday":"2001-02-03","tag":"cozy"}}""", sent[^1]);

        AnalyticsReporter.ForgetIdentity();
        AnalyticsReporter.LogEvent(AnalyticEvents.FeedTagged);
        Assert.Equal("""mixpanel track {"name":"FeedTagged","properties":{}}""", sent[^1]);
    }

    [Fact]
    public void A_logger_of_texts_keeps_what_kind_each_was()
    {
        var logger = new CrashlyticsLogger();
        logger.Log("message", LogSeverity.Error);
        logger.LeaveBreadcrumb("crumb");
        Assert.Equal(["""crashlytics log {"message":"[Error] message"}""", """crashlytics log {"message":"[Breadcrumb] crumb"}"""], sent);

        var exception = new InvalidOperationException("broken");
        logger.LogHandledException(exception, new() { ["screen"] = "Feed" });
        Assert.Contains("""message":"broken","data":{"screen":"Feed"}""", sent[2]);
        // The exception object already carries the key screen from the first call, so adding it
        // again throws. That happens before anything is recorded, which is why the count stays at
        // three.
        Assert.Throws<ArgumentException>(() => logger.LogHandledException(exception, new() { ["screen"] = "Feed" }));
        Assert.Equal(3, sent.Count);
    }

    [Fact]
    public void The_app_starts_though_nothing_can_be_recorded()
    {
        // A plain file takes the name of the folder that the recorder writes to, so the folder
        // cannot be made. The test passes if neither call below throws.
        File.WriteAllText(Path.Combine(Folders.Data, "Records"), "in the way");
        CrashReporter.Initialize();
        CrashReporter.LogWarning("nobody hears it");
    }

    [Fact]
    public void After_the_start_the_engine_writes_nothing_to_the_console()
    {
        var console = Console.Error;
        var written = new StringWriter();
        Console.SetError(written);
        // The handler is set to the console on purpose: the text stays empty only if Initialize
        // replaces it. Console.Error belongs to the whole process and is put back before the
        // assertion.
        Engine.Log.Handler = Engine.Log.WriteToConsole;
        CrashReporter.Initialize();
        Engine.Log.Error("seen by nobody");
        Console.SetError(console);
        Assert.Equal("", written.ToString());
    }

    [Fact]
    public void What_nobody_handles_and_what_the_engine_warns_of_is_reported_once_and_stays_in_the_records()
    {
        ProcessStatics.Reset();
        var file = Path.Combine(Folders.Data, "log");
        // Initialize has to find the variable already set, since it names the log file. It is
        // cleared straight afterwards because it would otherwise hold for later tests in this
        // process.
        Environment.SetEnvironmentVariable("MOXARIS_LOG", file);
        CrashReporter.Initialize();
        Environment.SetEnvironmentVariable("MOXARIS_LOG", null);
        void BreakStep()
        {
            // The step takes itself off before it throws. Otherwise it would fail in each frame,
            // and the search for a single line per failure would find several.
            FrameLoop.Remove(FrameStep.End, BreakStep);
            throw new InvalidOperationException("a step broke");
        }

        FrameLoop.Add(FrameStep.End, BreakStep);
        new Node("Broken").Add<BrokenHook>();
        Engine.Log.Error("a file is damaged");
        // Fail throws only after a frame has passed, so the exception arises in a task that nobody
        // awaits and must be reported by Forget.
        Fail().Forget();
        Step(2);
        // Another part of the app writes the same records.
        new Recorder("sentry").Record("later");
        // Recording has to be finished before the files are read below.
        Recorder.Finish();

        var records = File.ReadAllText(Path.Combine(Folders.Data, "Records", "sentry.jsonl"));
        foreach (var failure in (string[])["a step broke", "a hook broke", "a task broke", "a file is damaged"])
        {
            // Each failure has one line in the log, which opens with a time such as 12:34:56.789
            // and the severity, and one line in the Sentry records.
            Assert.Matches(@"^\d\d:\d\d:\d\d\.\d\d\d (Error|Exception): ", Assert.Single(File.ReadAllLines(file), line => line.Contains(failure)));
            Assert.Single(records.Split('\n'), line => line.Contains(failure));
        }

        static async Task Fail()
        {
            await Waits.NextFrame();
            throw new InvalidOperationException("a task broke");
        }
    }

    [Fact]
    public void A_transaction_is_sent_with_its_spans_when_it_ends()
    {
        var screen = "first";
        // The tag is a function that is asked when the transaction starts: screen changes to
        // second before the end, yet first is sent.
        CustomInstrumentationManager.Initialize(new() { ["screenId"] = () => screen });
        CustomInstrumentationManager.AddHandler(new SentryInstrumentationHandler());
        var manager = CustomInstrumentationManager.Instance;
        manager.StartTransaction("load", "Startup", "");
        // A second start under a running name is reported as a problem and leaves the running
        // transaction in place, so one record comes out in the end.
        manager.StartTransaction("load", "Startup", "");
        screen = "second";
        var span = manager.StartChildSpanUnderTransaction("load", "login");
        manager.StartChildSpanUnderSpan(span, "token", "fresh");
        manager.FinishTransaction("load");
        // The span ended with its transaction, so its name no longer means it.
        manager.FinishChildSpanByName("login");

        var transaction = JObject.Parse(Assert.Single(sent)["sentry transaction ".Length..]);
        Assert.Equal("first", transaction["Tags"]!["screenId"]);
        // The description is kept as JSON, so the text fresh arrives with its own quotation marks.
        Assert.Equal("\"fresh\"", transaction.SelectToken("Spans[0].Spans[0].Description"));
        // Nobody finished this inner span. It has a duration because the end of the transaction
        // closes open spans at both levels.
        Assert.True((double)transaction.SelectToken("Spans[0].Spans[0].Seconds")! >= 0);
        Assert.Contains("Error Tried to start a transaction that was already running load", Problems);
        Assert.Contains("Error Tried to finish a span that doesn't exist: login", Problems);
    }

    [Fact]
    public void A_transaction_can_go_on_without_its_spans()
    {
        var handler = new SentryInstrumentationHandler();
        handler.StartTransaction("load", "", "", null);
        handler.StartChildSpanUnderTransaction("load", "login", "1", null);
        handler.FinishAllChildSpans("load");
        // Ending the spans sends nothing, since a record is made only when the transaction itself
        // ends.
        Assert.Empty(sent);
        // Span 1 has ended, so a child can no longer be put under it: late is missing from the
        // operations below, while body, started under the transaction, is there.
        handler.StartChildSpanUnderSpan("1", "late", "2", null);
        handler.StartChildSpanUnderTransaction("load", "body", "3", null);
        handler.FinishTransaction("load");

        var transaction = JObject.Parse(Assert.Single(sent)["sentry transaction ".Length..]);
        Assert.Equal(["login", "body"], transaction.SelectTokens("$..Spans[*].Operation").Select(name => (string)name!));
        // The login span stopped at FinishAllChildSpans and the transaction ran on, so its time
        // must be the shorter one.
        Assert.True((double)transaction.SelectToken("Spans[0].Seconds")! < (double)transaction["Seconds"]!);
    }

    [Fact]
    public void Measured_work_runs_once_and_its_failure_is_the_callers()
    {
        CustomInstrumentationManager.AddHandler(new SentryInstrumentationHandler());
        var manager = CustomInstrumentationManager.Instance;
        manager.StartTransaction("load", "", "");
        var runs = 0;
        async Task Work(bool fails)
        {
            runs++;
            await Waits.NextFrame();
            if (fails) throw new InvalidOperationException("no content");
        }

        Run(manager.WrapAsyncTaskWithSpan(() => Work(false), "load", "body"));
        // No transaction has this name. The work must run all the same, only without a span.
        Run(manager.WrapAsyncTaskWithSpan(() => Work(false), "unknown", "body"));
        // The exception reaches the caller unchanged, and the span face is still closed and sent
        // with the others.
        Assert.Throws<InvalidOperationException>(() => Run(manager.WrapAsyncTaskWithSpan(() => Work(true), "load", "face")));
        manager.FinishAllTransactions();

        Assert.Equal(3, runs);
        Assert.Equal(["body", "face"], JObject.Parse(sent[^1]["sentry transaction ".Length..])["Spans"]!.Select(span => (string)span["Operation"]!));
    }

    [Fact]
    public void A_device_without_its_services_is_told_and_starts_all_the_same()
    {
        Run(FirebaseInitializer.Initialize());
        Assert.True(FirebaseInitializer.IsInitialized);
        // An answer that reports trouble turns IsInitialized back to false, but the task still
        // ends without an exception, so the start can go on.
        FirebaseInitializer.CheckDependencies = () => Task.FromResult("Outdated");
        Run(FirebaseInitializer.Initialize());
        Assert.False(FirebaseInitializer.IsInitialized);
        Assert.Equal(["Error Could not resolve all Firebase dependencies: Outdated"], Problems);
    }

    [Fact]
    public void A_report_can_carry_data()
    {
        var logger = new SentryLogger();
        logger.SetCustomData("screen", "Feed");
        logger.LogHandledException(new InvalidOperationException("broken"), new() { ["look"] = "7" });
        // The tag is a record of its own, sent as soon as it is set. The context of the exception
        // holds only the data passed along with it.
        Assert.Equal("""sentry tag {"key":"screen","value":"Feed"}""", sent[^2]);
        Assert.Contains("""message":"broken","context":{"look":"7"}""", sent[^1]);
    }
}
