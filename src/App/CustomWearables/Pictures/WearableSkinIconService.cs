using System.Numerics;
using Moxaris.CustomWearables;
using Moxaris.CustomWearables.Service;
using Moxaris.Engine.Maths;

namespace Moxaris.UGCW.Basic;

/// <summary>Takes the pictures that stand for designs.</summary>
public sealed class WearableSkinIconService
{
    public const int IconResolutionXY = 256;

    /// <summary>Pixels that stay free at each edge.</summary>
    public const int IconPaddingXY = 2;

    private static readonly Quaternion turn = Rotation.FromEuler(14, 150, 0);

    private readonly PictureBooth booth = new();

    /// <summary>The garment alone, as large as it fits. The picture is the caller's; null when there is nothing to see.</summary>
    public Texture? RenderSkinIcon(string? wearableId, IWearableRender? render)
    {
        if (render?.Root is not { } root) return null;
        var seen = render.GetAlignedBounds(Quaternion.Inverse(turn));
        var height = Math.Max(seen.Size.X, seen.Size.Y) * IconResolutionXY / (IconResolutionXY - 2 * IconPaddingXY);
        return height > 0 ? booth.Take(root, wearableId + "_render", IconResolutionXY, height,
            Vector3.Transform(seen.Center with { Z = seen.Min.Z - 1 }, turn), turn) : null;
    }
}
