using Moxaris.Engine.Files;

namespace Moxaris.App.Tests;

/// <summary>Starts each test in a new world with an empty data folder, and collects what the app reports and what the engine logs.</summary>
public abstract class AppTest : IDisposable
{
    protected AppTest()
    {
        FrameLoop.Reset();
        FrameLoop.Attach();
        ProcessStatics.Reset();
        Folders.Data = Directory.CreateTempSubdirectory("moxaris-test-").FullName;
        Engine.Log.Handler = (severity, message) => Log.Add($"{severity}: {message}");
        CrashReporter.AddLogger(new Recorder(Reports));
    }

    protected List<string> Log { get; } = [];

    /// <summary>What reached the crash reporter, each with its kind in front.</summary>
    protected List<string> Reports { get; } = [];

    /// <summary>Those that tell of something wrong.</summary>
    protected string[] Problems => [.. Reports.Where(report => !report.StartsWith("breadcrumb", StringComparison.Ordinal) && !report.StartsWith("Log", StringComparison.Ordinal))];

    protected static void Step(int frames = 1)
    {
        for (var i = 0; i < frames; i++) FrameLoop.Step();
    }

    /// <summary>Runs frames until it is so. What the pool, the disk and the services do meanwhile takes its time on a busy machine.</summary>
    protected static void Until(Func<bool> isReached)
    {
        for (var begun = Clock.Elapsed; !isReached();)
        {
            Assert.True((Clock.Elapsed - begun).TotalMinutes < 2, "It didn't come.");
            Step();
            if (isReached()) return;
            Thread.Sleep(1);
        }
    }

    /// <summary>Runs frames until the task has ended, and gives its result.</summary>
    protected static T Run<T>(Task<T> task)
    {
        Run((Task)task);
        return task.Result;
    }

    protected static void Run(Task task)
    {
        Until(() => task.IsCompleted);
        task.GetAwaiter().GetResult();
    }

    public virtual void Dispose()
    {
        ProcessStatics.Reset();
        FrameLoop.Reset();
        Directory.Delete(Folders.Data, recursive: true);
        GC.SuppressFinalize(this);
    }

    private sealed class Recorder(List<string> reports) : ICrashLogger
    {
        public void LogHandledException(Exception exception) => reports.Add($"exception {exception.Message}");

        public void LeaveBreadcrumb(string breadcrumb) => reports.Add($"breadcrumb {breadcrumb}");

        public void SetUserId(string id) => reports.Add($"user {id}");

        public void Log(string message, LogSeverity logSeverity) => reports.Add($"{logSeverity} {message}");
    }
}
