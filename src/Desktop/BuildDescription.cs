using System.Reflection;
using Moxaris.Core;
using Moxaris.Engine.Resources;

namespace Moxaris.Desktop;

/// <summary>Tells the app which build it is.</summary>
internal static class BuildDescription
{
    public static void Register() => BuiltInResources.Add(BuildMetaDataAsset.BuildMetaDataResourceFolderPath, () =>
    {
        var program = Assembly.GetExecutingAssembly();
        return new BuildMetaDataAsset
        {
            productName = "Moxaris",
            version = program.GetName().Version!.ToString(3),
            buildUnixTimeStamp = new DateTimeOffset(File.GetLastWriteTimeUtc(Environment.ProcessPath!)).ToUnixTimeSeconds(),
            platformVersionCode = program.GetCustomAttribute<AssemblyInformationalVersionAttribute>()?.InformationalVersion ?? "",
            bundleId = "test.moxaris.app",
        };
    });
}
