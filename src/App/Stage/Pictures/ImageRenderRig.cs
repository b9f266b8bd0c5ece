using System.Numerics;
using Moxaris.Models;

namespace Moxaris.Stage;

/// <summary>How pictures of one kind are taken: their size, the camera, its light, and the pose.</summary>
/// <param name="Clip">The pose of everybody. Without one, all stand as they do by themselves, or as their look says.</param>
public sealed record ImageRenderRig(string FileName, (int Width, int Height) Resolution, Camera Camera, Node LightRig, Texture Background, string? Clip)
{
    /// <summary>Air around the avatar, in shares of what is shown.</summary>
    private const float Air = 0.1f;

    /// <summary>How many degrees the camera looks down, as one meets people.</summary>
    private const float Tilt = 4;

    /// <summary>Where the picture begins above the ground, in shares of the avatar's height; from its feet on for all of it.</summary>
    public float From { get; init; }

    /// <summary>The camera stands where those do that take the small pictures of scenes, however large the avatar is.</summary>
    public bool IsLikeScenes { get; init; }

    public (int Width, int Height) PreviewResolution => (Resolution.Width / 2, Resolution.Height / 2);

    public static ImageRenderRig Make(Node parent, string fileName, (int Width, int Height) resolution, string? clip = null, float from = 0)
    {
        var node = new Node(fileName, parent);
        var camera = new Node("Camera", node).Add<Camera>(camera => (camera.CullingMask, camera.Enabled) = (1 << Layers.OffScreen, false));
        return new(fileName, resolution, camera, RigLight.Make(node), MakeBackground(hasGround: from == 0), clip) { From = from };
    }

    /// <summary>Has the camera show the body's part that the picture is about, as large as it fits.</summary>
    public void Frame(Bounds body)
    {
        if (IsLikeScenes)
        {
            (Camera.FieldOfView, Camera.Node.LocalEuler, Camera.Node.Position) = (SceneThumbnail.ViewAngle, new(0, 180, 0), SceneThumbnail.Eye);
            return;
        }
        var bottom = body.Min.Y + From * body.Size.Y;
        var height = (body.Max.Y - bottom) * (1 + 2 * Air);
        var width = From > 0 ? 0 : Math.Max(body.Max.X, -body.Min.X) * 2 * (1 + Air);
        var shown = Math.Max(height, width * Resolution.Height / Resolution.Width);
        Camera.Show(new(0, (bottom + body.Max.Y) / 2, body.Center.Z), shown, Tilt);
    }

    /// <summary>Light above, a little darker below, with a soft shadow where the feet are.</summary>
    private static Texture MakeBackground(bool hasGround)
    {
        const float Ground = 0.085f;
        var (top, bottom, shade) = (Color.FromRgb(0xF3EEFF), Color.FromRgb(0xD2C4FB), Color.FromRgb(0x8F7BC8));
        var picture = new Texture(64, 96, "Background") { Wrap = WrapMode.Clamp };
        for (var y = 0; y < picture.Height; y++)
            for (var x = 0; x < picture.Width; x++)
            {
                var (across, up) = ((x + 0.5f) / picture.Width, (y + 0.5f) / picture.Height);
                var fromFeet = new Vector2((across - 0.5f) / 0.2f, (up - Ground) / 0.022f);
                var shadow = hasGround ? 0.6f * MathF.Exp(-fromFeet.LengthSquared()) : 0;
                picture.SetPixel(x, y, Color.Lerp(Color.Lerp(bottom, top, up), shade, shadow));
            }
        picture.Apply();
        return picture;
    }
}
