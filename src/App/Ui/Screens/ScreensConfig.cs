namespace Moxaris.UI;

/// <summary>A screen that can be made: its id, and where its template lies.</summary>
public sealed record ScreenConfig(string screenName, [property: AssetPath.Attribute(typeof(Template))] string templatePath)
{
    public string GetTemplatePath => AssetPath.ConvertToResourcesPath(templatePath) ?? "";
}

public sealed class ScreensConfig : DataAsset
{
    /// <summary>So many screens are kept for their next visit; 0 keeps all.</summary>
    public ushort ScreenPoolThreshold { get; set; }

    public ScreenConfig[] Configs { get; set; } = [];
}

/// <summary>What the main scene gives the screen service to work with.</summary>
public sealed record ScreenComponents(ScreensConfig screensConfig, Canvas? screenCanvas, Graphic? transitionBackground);
