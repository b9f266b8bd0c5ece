/*
 * Shows a light and a label that tell whether an address in the developers' network answers. The
 * template builds both and attaches the component, and PingVPN makes one request and updates them;
 * nothing here repeats it.
 */
using Moxaris.Api.Web;
using Moxaris.Apps;
using Moxaris.Engine.Text;

namespace Moxaris.Developer.Tools;

/// <summary>Tells whether the network is there in which developers work.</summary>
public sealed class VPNStatus : Component
{
    [Authored] public Graphic imageStatus = null!;
    [Authored] public Text labelStatus = null!;

    public void UpdateStatus(bool connected) =>
        (imageStatus.Color, labelStatus.Content) = connected ? (new Color(0, 1, 0), "VPN On") : (new Color(1, 0, 0), "VPN Off");

    /// <exception cref="HttpRequestException">Nobody answers there.</exception>
    public async Task PingVPN()
    {
        // Set to off before the request, so the indicator is already right if the request throws.
        // The exception goes on to the caller.
        UpdateStatus(false);
        var answer = await Http.Client.GetStringAsync(AppSettings.DeveloperNetwork, Lifetime);
        // Only the arrival of an answer counts, not its text; even an empty one turns the light
        // green.
        UpdateStatus(answer != null);
    }
}

public static class VPNStatusTemplate
{
    /// <summary>In the upper right corner.</summary>
    public static VPNStatus VpnIndicator(this Area area)
    {
        var row = area.Row("VpnStatus", 6, alignment: ChildAlignment.MiddleRight);
        (row.Rect.AnchorMin, row.Rect.AnchorMax, row.Rect.Pivot) = (new(1), new(1), new(1));
        (row.Rect.SizeDelta, row.Rect.AnchoredPosition) = (new(96, StyleSheet.Touch), new(-StyleSheet.Margin, -StyleSheet.TopInset));
        // Transparent, like the label is empty, until UpdateStatus is first called.
        var light = row.Box("Light", Color.Clear, 5);
        new Area(light.Node, area.Colors).Sized(10, 10);
        var label = row.Label("Label", "", StyleSheet.Caption, area.Colors.SecondText);
        light.IsHitTarget = false;
        return row.Node.Add<VPNStatus>(set => (set.imageStatus, set.labelStatus) = (light, label));
    }
}
