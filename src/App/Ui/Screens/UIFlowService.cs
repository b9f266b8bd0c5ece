namespace Moxaris.UI;

public enum FlowType { None = 0, SocialLoop = 1 }

/// <summary>Lets screens behave in another way for as long as the user is on a certain path.</summary>
public interface IUIFlowService
{
    FlowType CurrentFlow { get; }

    void ActivateFlow(FlowType flow);

    void SetDefaultFlow();
}

/// <summary>The behaviours that take the place of the screens' own ones.</summary>
public abstract class UIFlowBase
{
    protected UIFlowBase()
    {
        try
        {
            OverrideScreensToBehaviours();
        }
        catch (Exception exception)
        {
            CrashReporter.LogHandledException(exception);
        }
    }

    public Dictionary<string, BehaviourBase> ScreensToBehavioursMap { get; } = [];

    protected IScreenService? ScreenSvc => ServiceManager.TryGet<IScreenService>(this);

    public void ActivateFlow()
    {
        foreach (var (id, behaviour) in ScreensToBehavioursMap)
        {
            if (ScreenSvc?.GetScreen(id) is not Screen screen) continue;
            screen.Behaviour = behaviour;
            behaviour.OwnerScreen = screen;
        }
    }

    protected abstract void OverrideScreensToBehaviours();
}

/// <summary>The flows, each made when it is first needed and used again with whatever its behaviours remember.</summary>
public static class UIFlowDefinitions
{
    static UIFlowDefinitions() => ProcessStatics.OnReset(Flows.Clear);

    public static Dictionary<FlowType, Lazy<UIFlowBase>> Flows { get; } = [];
}

public sealed class UIFlowService(IScreenService screens) : IUIFlowService
{
    public FlowType CurrentFlow { get; private set; }

    public void ActivateFlow(FlowType flow)
    {
        if (flow == CurrentFlow) return;
        CurrentFlow = flow;
        RestoreDefaultBehaviours();
        if (flow == FlowType.None) return;
        if (UIFlowDefinitions.Flows.TryGetValue(flow, out var definition)) definition.Value.ActivateFlow();
        else CrashReporter.LogError($"UIFlowService: Key not found! {flow}");
    }

    public void SetDefaultFlow()
    {
        CurrentFlow = FlowType.None;
        RestoreDefaultBehaviours();
    }

    // A screen that is shown keeps what it has until it is left.
    private void RestoreDefaultBehaviours()
    {
        foreach (var id in ScreenName.All.Where(id => id != ScreenName.None))
        {
            try
            {
                screens.GetScreenFromScreenPool(id)?.RestoreDefaultBehaviour();
            }
            catch (Exception)
            {
                CrashReporter.LogWarning("Screen doesn't exist " + id);
            }
        }
    }
}
