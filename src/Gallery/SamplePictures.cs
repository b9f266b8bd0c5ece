/*
 * Takes pictures of a toy and serves one picture over HTTP under addresses whose file name decides
 * how the answer turns out. Serve puts the handler before the present one and sets the picture,
 * Address makes the matching addresses, and SendAsync reads the outcome back from them. Take
 * stands apart from this and only needs a running scene.
 */
using System.Net;
using Moxaris.Api.Web;
using Moxaris.Engine.Animation;
using Moxaris.Engine.Graphics;
using Moxaris.Engine.Loop;
using Moxaris.Engine.Maths;
using Moxaris.Engine.Objects;

namespace Moxaris.Gallery;

/// <summary>Pictures for scenes that need some, and a host that hands them out well or badly.</summary>
internal sealed class SamplePictures : DelegatingHandler
{
    private const string Host = "pictures.moxaris.test";

    private static SamplePictures? running;
    /// <summary>
    /// There is one picture for all addresses, and the latest Serve replaces it. It needs at least
    /// 100 bytes, because the damaged answer leaves out that many from the start.
    /// </summary>
    private byte[] picture = [];

    private SamplePictures(HttpMessageHandler others) : base(others) { }

    /// <summary>Serves the picture under addresses that say how it goes: good, slow, missing, refused, damaged.</summary>
    public static void Serve(byte[] png)
    {
        if (Http.Handler != running) Http.Handler = running = new(Http.Handler);
        running.picture = png;
    }

    public static string Address(string how) => $"https://{Host}/{how}.png";

    /// <summary>A toy in front of a colour.</summary>
    public static async Task<Texture> Take(int width, int height, Color toyColor, Color background, float moment = 0)
    {
        // The stage is added if there is no floor yet, so the search below finds one. The floor
        // stays hidden and the fog off after the call.
        if (Scenes.Find("Floor") == null) Toy.AddStage(Color.White);
        Scenes.Find("Floor")!.IsActive = false;
        Atmosphere.Fog = FogKind.None;
        var toy = Toy.Add(null, toyColor);
        toy.Play("Idle", time: moment);
        toy.Update(0);
        // Switched off, as it is only used for the one Capture below.
        var camera = new Node("Camera") { LocalPosition = new(0, 1.05f, -5) }.Add<Camera>();
        (camera.FieldOfView, camera.Enabled) = (27, false);
        // The toy and the camera are in the scene for a frame before the capture, so the returned
        // task needs frames to go on.
        await Waits.NextFrame();
        var picture = camera.Capture(width, height, background);
        toy.Node.Destroy();
        camera.Node.Destroy();
        return picture;
    }

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken stop)
    {
        if (request.RequestUri!.Host != Host) return await base.SendAsync(request, stop);
        var how = Path.GetFileNameWithoutExtension(request.RequestUri.AbsolutePath);
        // After a minute the slow address gives the whole picture like a good one, unless the
        // request is cancelled first.
        if (how == "slow") await Task.Delay(TimeSpan.FromMinutes(1), stop);
        return how switch
        {
            "missing" => new(HttpStatusCode.NotFound),
            "refused" => new(HttpStatusCode.Forbidden),
            "damaged" => new() { Content = new ByteArrayContent(picture[100..]) },
            _ => new() { Content = new ByteArrayContent(picture) },
        };
    }
}
