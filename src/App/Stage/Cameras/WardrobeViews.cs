using Moxaris.Models;

namespace Moxaris.Stage;

public static class WardrobeViews
{
    /// <summary>From where small things are seen while people choose them. Null for what is seen well on whole people.</summary>
    public static MoxarisVirtualCameraCatalog? CloseView(this WardrobeSubcategory kind) => kind switch
    {
        WardrobeSubcategory.hair or WardrobeSubcategory.facialHair or WardrobeSubcategory.eyelashes or WardrobeSubcategory.hat
            or WardrobeSubcategory.glasses or WardrobeSubcategory.earrings or WardrobeSubcategory.mask => MoxarisVirtualCameraCatalog.HeadFrontFocusCamera,
        WardrobeSubcategory.watch or WardrobeSubcategory.bracelet => MoxarisVirtualCameraCatalog.LeftTopForearmFocusCamera,
        WardrobeSubcategory.shoes or WardrobeSubcategory.socks => MoxarisVirtualCameraCatalog.FrontFeetFocusCamera,
        WardrobeSubcategory.bag => MoxarisVirtualCameraCatalog.LowerBackFocusCamera,
        _ => null,
    };

    /// <summary>From where a bag is seen that is worn: not all are carried on the back.</summary>
    public static MoxarisVirtualCameraCatalog ViewOfBag(string asset) =>
        asset.Contains("belt", StringComparison.Ordinal) ? MoxarisVirtualCameraCatalog.LowerStomachFocusCamera
            : MoxarisVirtualCameraCatalog.LowerBackFocusCamera;
}
