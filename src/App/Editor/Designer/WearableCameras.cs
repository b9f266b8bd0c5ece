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
}
