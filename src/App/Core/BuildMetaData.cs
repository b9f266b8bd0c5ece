/*
 * Tells which product and version is running, from an asset in the built-in resources that is
 * loaded when a property is first read.
 */
using Moxaris.Engine.Resources;

namespace Moxaris.Core;

/// <summary>Which build this is.</summary>
public sealed class BuildMetaDataAsset : DataAsset
{
    public const string BuildMetaDataResourceFolderPath = "BuildMetadata";

    public string productName = "";
    public string version = "";
    public double buildUnixTimeStamp;
    public string platformVersionCode = "";
    public string bundleId = "";
}

/// <summary>Reads what is known of the running build.</summary>
public static class BuildMetaData
{
    private static BuildMetaDataAsset? instance;

    /// <summary>
    /// The fallback covers a missing asset or a null field. A field left at its initial empty text
    /// is passed on as it is.
    /// </summary>
    public static string PlatformVersionCode => Instance?.platformVersionCode ?? "Unknown Version Code";

    public static string ProductName => Instance?.productName ?? "Unknown Product Name";

    public static string Version => Instance?.version ?? "Unknown Version";

    public static double BuildUnixTimeStamp => Instance?.buildUnixTimeStamp ?? 0;

    public static string BundleId => Instance?.bundleId ?? "Unknown";

    /// <summary>
    /// A loaded asset is kept for later reads; after a load that gives null, the next read tries
    /// again.
    /// </summary>
    private static BuildMetaDataAsset? Instance =>
        instance ??= BuiltInResources.Load<BuildMetaDataAsset>(BuildMetaDataAsset.BuildMetaDataResourceFolderPath);
}
