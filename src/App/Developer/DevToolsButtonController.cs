using System.Numerics;
using Moxaris.Apps;
using Moxaris.Developer.Tools;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Input;

namespace Moxaris.Developer;

/// <summary>Opens and closes the developer menu over the app: F12, or two quick taps at the top of the screen.</summary>
public sealed class DevToolsButtonController : Component
{
    private const float DoubleTapDelay = 0.2f;

    /// <summary>From there on it is the top, as a share of the screen's height.</summary>
    private const float TapZoneFloor = 0.75f;

    /// <summary>Over all popups, below the passing notices.</summary>
    private const int Order = 800;

    private Node rootCanvas = null!;
    private VPNStatus vpnStatus = null!;
    private DynamicDevToolsScreen? screenInstance;
    private Node? selectedBelow;
    private float lastInputTime = float.MinValue;
    private Vector2 lastInputPlace;

    private bool IsOpen => screenInstance.IsAlive() && screenInstance.IsOpen;

    /// <summary>Adds all that developers have to the main scene.</summary>
    public static void AddToScene()
    {
        var canvas = Canvas.Make("Developer", sortingOrder: Order);
        FrameRateDisplay.AddToScene();
        var status = new Area(canvas.Node, StyleSheet.Light).VpnIndicator();
        status.Node.IsActive = false;
        canvas.Node.Add<DevToolsButtonController>(set => (set.rootCanvas, set.vpnStatus) = (canvas.Node, status));
    }

    public void OpenDevTools()
    {
        // Before the services are there, there is nothing to show.
        if (IsOpen || MoxarisSceneContext.Context.DevToolsStateService.Menu == null || DynamicDevToolsScreen.Instance is not { } screen) return;
        if (screenInstance != screen)
        {
            screenInstance = screen;
            screen.Node.SetParent(rootCanvas, keepWorldPlacement: false);
            screen.RectTransform.Fill();
        }
        TakeKeys();
        screen.Open();
        vpnStatus.Node.IsActive = true;
        vpnStatus.PingVPN().Forget();
        vpnStatus.Node.MoveLast();
    }

    protected override void OnCreated() => ServiceManager.RegisterSelf(this);

    protected override void OnUpdate()
    {
        if (IsOpen) TakeKeys();
        else if (vpnStatus.Node.IsActive) Return();
        if (Keyboard.IsDown(Key.F12))
        {
            if (IsOpen) screenInstance!.Close();
            else OpenDevTools();
        }
        else if (!IsOpen && Mouse.IsDown() && IsAtScreenTop() && DidDoubleTap()) OpenDevTools();
    }

    /// <summary>What is typed while the page is open isn't meant for what lies below.</summary>
    private void TakeKeys()
    {
        if (Pointers.Selected is not { } selected || selected.GetAbove<DynamicDevToolsScreen>() != null) return;
        selectedBelow = selected;
        Pointers.Selected = null;
    }

    /// <summary>The page is gone: whoever was writing below it goes on.</summary>
    private void Return()
    {
        vpnStatus.Node.IsActive = false;
        if (selectedBelow is { IsActiveInHierarchy: true }) Pointers.Selected = selectedBelow;
        selectedBelow = null;
    }

    private static bool IsAtScreenTop() => Mouse.Position.Y > TapZoneFloor * VirtualScreen.Height;

    // Quick presses of two different buttons aren't meant.
    private bool DidDoubleTap()
    {
        var (passed, distance) = (Clock.RealTime - lastInputTime, Vector2.Distance(Mouse.Position, lastInputPlace));
        (lastInputTime, lastInputPlace) = (Clock.RealTime, Mouse.Position);
        return passed < DoubleTapDelay && distance < StyleSheet.Touch;
    }
}
