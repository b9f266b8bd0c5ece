namespace Moxaris.SocialFeeds;

/// <summary>The pager of the feed. What can't be done is logged and leaves it as it was.</summary>
public sealed class CustomScrollSnap : SnapPager
{
    /// <summary>Shows that panel at once.</summary>
    public override int StartingPanel
    {
        get => base.StartingPanel;
        set
        {
            base.StartingPanel = value;
            if (Panels.Count > 0) SetUp();
        }
    }

    public override void SetUp()
    {
        try
        {
            base.SetUp();
        }
        catch (Exception exception)
        {
            CrashReporter.LogError(exception.Message);
        }
    }

    public override void Add(Node panel, int index)
    {
        if (Panels.Count > 0 && (index < 0 || index > Panels.Count)) CrashReporter.LogError($"The index must be from 0 to {Panels.Count}.");
        else if (!ArrangesPanels) CrashReporter.LogError("Panels can only be added at run time when the pager arranges them itself.");
        else base.Add(panel, index);
    }

    public void ClearPanels() => Panels.Clear();
}
