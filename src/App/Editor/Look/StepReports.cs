namespace Moxaris.Customization.PluroEditor;

/// <summary>What reports call a step and what happens in it.</summary>
/// <param name="Name">In the messages of items that can't be had.</param>
/// <param name="Started">The event when somebody comes, if there is one.</param>
/// <param name="Span">Describes the time in the step. Without it, no times are taken.</param>
/// <param name="PickSpan">Describes the time with a picked item.</param>
public sealed record StepReports(string Name, string? Started, string? Stopped, string? Span = null, string? PickSpan = null);

/// <summary>Measures how long somebody stays in a step, and with each item that they pick there.</summary>
internal sealed class StepSpans(StepReports reports)
{
    private const string Transaction = "create_new_look";

    private string step = "", pick = "";

    private static CustomInstrumentationManager Times => CustomInstrumentationManager.Instance;

    public void Begin(string name)
    {
        if (reports.Span != null) step = Times.StartChildSpanUnderTransaction(Transaction, name, reports.Span);
    }

    public void BeginPick(string id)
    {
        if (reports.Span == null) return;
        var next = Times.StartChildSpanUnderSpan(step, id, reports.PickSpan);
        EndPick();
        pick = next;
    }

    public void EndPick()
    {
        Times.FinishChildSpan(pick);
        pick = "";
    }

    public void End()
    {
        EndPick();
        Times.FinishChildSpan(step);
        step = "";
    }
}
