using Moxaris.Engine.Files;
using Moxaris.Engine.Tests;
using Moxaris.UI.Scroller;

namespace Moxaris.App.Tests;

/// <summary>Starts each test in a new world with an empty data folder, and collects what the app reports.</summary>
public abstract class AppTest : EngineTest
{
    protected AppTest()
    {
        ProcessStatics.Reset();
        // Lists are whole at once, however busy the machine is.
        OptimizedScroller.TimeForCells = double.PositiveInfinity;
        Folders.Data = Directory.CreateTempSubdirectory("moxaris-test-").FullName;
        CrashReporter.AddLogger(new Recorder(Reports));
    }

    /// <summary>What reached the crash reporter, each with its kind in front.</summary>
    protected List<string> Reports { get; } = [];

    /// <summary>Those that tell of something wrong.</summary>
    protected string[] Problems =>
        [.. Reports.Where(report => !report.StartsWith("breadcrumb", StringComparison.Ordinal) && !report.StartsWith("Log", StringComparison.Ordinal))];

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

    public override void Dispose()
    {
        ProcessStatics.Reset();
        base.Dispose();
        Engine.Recorders.Recorder.Finish();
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
