namespace Moxaris.UI.Widgets;

/// <summary>
/// How far work of several steps is, as a bar shows it that moves evenly: it always goes on, and never back. The steps that
/// are over tell how quick this machine is with the others.
/// </summary>
/// <param name="usual">The seconds that each step usually takes.</param>
public sealed class WorkEstimate(params float[] usual)
{
    /// <summary>So many seconds of steps are over before their pace counts as much as the usual one.</summary>
    private const float Doubt = 1;

    /// <summary>Parts of a step tell its pace after so many seconds.</summary>
    private const float Measured = 0.5f;

    /// <summary>Seconds that are left at least, as long as the work isn't over.</summary>
    private const float Least = 0.3f;

    private int step;
    private float passed;
    private (float Took, float Usual) past;
    private (float Share, float Time) first, last;

    /// <summary>0 to 1, which it never reaches by itself.</summary>
    public float Share { get; private set; }

    private float Pace => (past.Took + Doubt) / (past.Usual + Doubt);

    /// <summary>The running step is over, however it went.</summary>
    public void Next()
    {
        // What is over at once had nothing to do, and what hung says little about the others.
        if (passed > usual[step] / 10) past = (past.Took + Math.Min(passed, 3 * usual[step]), past.Usual + usual[step]);
        step = Math.Min(step + 1, usual.Length - 1);
        (passed, first, last) = (0, default, default);
    }

    /// <summary>So many parts of the running step are done.</summary>
    public void Tell(int done, int all)
    {
        last = (Math.Min((float)done / all, 1), passed);
        if (first.Share == 0) first = last;
    }

    public void Pass(float seconds)
    {
        var left = LeftOfStep();
        for (var next = step + 1; next < usual.Length; next++) left += usual[next] * Pace;
        Share += (1 - Share) * Math.Min(seconds / Math.Max(left, Least), 0.5f);
        passed += seconds;
    }

    private float LeftOfStep()
    {
        var isMeasured = last.Time - first.Time >= Measured && last.Share > first.Share;
        var end = isMeasured ? last.Time + (1 - last.Share) * (last.Time - first.Time) / (last.Share - first.Share) : usual[step] * Pace;
        // What takes longer than it should may well take a good while yet.
        return passed <= end ? end - passed : 2 * (passed - end);
    }
}
