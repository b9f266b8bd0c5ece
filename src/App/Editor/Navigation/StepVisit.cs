namespace Moxaris.Customization.Framework;

/// <summary>
/// One visit of a step. However quickly the user comes and goes, its calls keep their order: initialised, started, stopped,
/// disposed. What fails in the step is reported and holds up nobody.
/// </summary>
internal sealed class StepVisit
{
    // Editors share their steps, so one that closes may still hold what the next one opens.
    private static readonly Dictionary<ICustomizationController, StepVisit> open = [];

    private readonly ICustomizationController step;
    private readonly Customizer editor;
    private bool isStarted, isOver;

    static StepVisit() => ProcessStatics.OnReset(open.Clear);

    private StepVisit(ICustomizationController step, Customizer editor) => (this.step, this.editor) = (step, editor);

    /// <summary>Whether the step lets the user in.</summary>
    public Task<bool> IsAccepted { get; private set; } = Task.FromResult(false);

    /// <summary>Joins the visit of a step that still initialises, and ends any other first.</summary>
    public static StepVisit Begin(ICustomizationConfig config, Customizer editor)
    {
        var step = config.CustomizationController ?? config;
        var earlier = open.GetValueOrDefault(step);
        if (earlier is { IsAccepted.IsCompleted: false } && earlier.editor == editor) return earlier;
        var visit = open[step] = new(step, editor);
        visit.IsAccepted = visit.Initialize(earlier);
        return visit;
    }

    /// <summary>Ends what is left of an editor's visits. Steps that still initialise are ended by who waits for them.</summary>
    public static void EndAll(Customizer editor)
    {
        foreach (var visit in open.Values.Where(visit => visit.editor == editor && visit.IsAccepted.IsCompleted).ToArray()) visit.End();
    }

    public void Start()
    {
        isStarted = true;
        CrashReporter.Guard(step.StartCustomization);
    }

    public void Stop()
    {
        if (!isStarted) return;
        isStarted = false;
        CrashReporter.Guard(step.StopCustomization);
    }

    /// <summary>For the visit of a step that has answered. Once is enough.</summary>
    public void End()
    {
        if (isOver) return;
        isOver = true;
        if (open.GetValueOrDefault(step) == this) open.Remove(step);
        Stop();
        if (IsAccepted.Result) CrashReporter.Guard(step.Dispose);
    }

    private async Task<bool> Initialize(StepVisit? earlier)
    {
        if (earlier != null)
        {
            await earlier.IsAccepted;
            earlier.End();
        }
        try
        {
            return await step.TryToInitialize(editor);
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
            return false;
        }
    }
}
