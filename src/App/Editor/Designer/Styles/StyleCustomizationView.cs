namespace Moxaris.Customization.Designer;

/// <summary>The patterns and colours that an area can have, on a page each.</summary>
public sealed class StyleCustomizationView : Component
{
    public enum CustomizationOption { Pattern = 0, Color = 1 }
}
