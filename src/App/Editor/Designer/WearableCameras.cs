using System.Numerics;
using Moxaris.Stage;

namespace Moxaris.Customization.Designer;

/// <summary>Which view shows a garment best while it is designed.</summary>
public static class WearableCameras
{
    /// <param name="subcategory">In any case.</param>
    public static MoxarisVirtualCameraCatalog Of(string? subcategory) => subcategory?.ToLowerInvariant() switch
    {
        "hoodie" or "shirt" or "jacket" or "underweartop" => MoxarisVirtualCameraCatalog.UpperBodyFocusCamera,
        "dress" => MoxarisVirtualCameraCatalog.CloseUpFullBodyFocusCamera,
        "pants" or "shorts" or "skirt" => MoxarisVirtualCameraCatalog.LowerBodyFocusCamera,
        "shoes" => MoxarisVirtualCameraCatalog.FrontFeetFocusCamera,
        "earrings" or "glasses" or "hat" => MoxarisVirtualCameraCatalog.HeadFrontFocusCamera,
        _ => MoxarisVirtualCameraCatalog.FullBodyFocusCamera,
    };

    /// <summary>From where: caps show most of themselves from above, and shoes from their side.</summary>
    public static Vector3 DirectionOf(MoxarisVirtualCameraCatalog view) => view switch
    {
        MoxarisVirtualCameraCatalog.HeadFrontFocusCamera => new(0, 0.36f, 1),
        MoxarisVirtualCameraCatalog.FrontFeetFocusCamera => new(-1.3f, 0.8f, 0.8f),
        _ => Vector3.UnitZ,
    };
}
